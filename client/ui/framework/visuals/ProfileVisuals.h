#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "client/ui/framework/visuals/RowIndex.h"
#include "engine/core/Object.h"
#include "engine/math/Color.h"

#include <optional>

// How the things look that a player or a club shows to others. A look-up throws a LookupError for an unknown key.

// Tuning::leagueVisual() and Tuning::clubLeagueVisual()
class LeagueVisualTuning : public Asset {
public:
    struct Data {
        std::string DisplayName() const;

        std::string Id;
        // A term.
        std::string Name;
        std::string spriteAsset;
        Color bgColor = Colors::kWhite;

        BOOST_DESCRIBE_CLASS(Data, (), (Id, Name, spriteAsset, bgColor), (), ())
    };

    void OnLoaded() override;

    const Data& GetData(const std::string& id) const { return *m_ById.At(id); }

    std::vector<Data> rewardVisuals;

private:
    RowIndex<Data> m_ById;

    BOOST_DESCRIBE_CLASS(LeagueVisualTuning, (Asset), (rewardVisuals), (), ())
};

// Tuning::achievementsVisual()
class AchievementsVisualTuning : public Asset {
public:
    struct AchievementVisual {
        std::string GetTitle() const;
        std::string GetDescription() const;

        std::string key;
        std::string titleLoc;
        std::string descriptionLoc;

        BOOST_DESCRIBE_CLASS(AchievementVisual, (), (key, titleLoc, descriptionLoc), (), ())
    };

    void OnLoaded() override;

    const AchievementVisual& GetVisual(const std::string& id) const { return *m_ById.At(id); }

    std::vector<AchievementVisual> achievementsVisual;

private:
    RowIndex<AchievementVisual> m_ById;

    BOOST_DESCRIBE_CLASS(AchievementsVisualTuning, (Asset), (achievementsVisual), (), ())
};

// Tuning::countryVisualTuning()
class CountryVisualTuning : public Asset {
public:
    struct SerializableCountryVisual {
        std::string Id;
        std::string flagSprite;
        std::string countryNameLoc;

        BOOST_DESCRIBE_CLASS(SerializableCountryVisual, (), (Id, flagSprite, countryNameLoc), (), ())
    };

    struct SerializableRegionVisual : SerializableCountryVisual {
        std::vector<std::string> countriesInside;

        BOOST_DESCRIBE_CLASS(SerializableRegionVisual, (SerializableCountryVisual), (countriesInside), (), ())
    };

    void OnLoaded() override;

    // A country or a region. "ANY" is the default country.
    const SerializableCountryVisual& GetCountryData(const std::string& visualKey) const;
    // The regions, then the countries.
    std::vector<std::string> GetCountries() const { return m_ById.Keys(); }
    // These two answer for any key.
    bool IsRegion(const std::string& key) const { return m_RegionById.Contains(key); }
    bool HasCountryInRegion(const std::string& region, const std::string& country) const;

    std::vector<SerializableRegionVisual> RegionVisuals;
    std::vector<SerializableCountryVisual> CountryVisuals;
    std::string DefaultCountry = "international";

private:
    RowIndex<SerializableCountryVisual> m_ById;
    RowIndex<SerializableRegionVisual> m_RegionById;

    BOOST_DESCRIBE_CLASS(CountryVisualTuning, (Asset), (RegionVisuals, CountryVisuals, DefaultCountry), (), ())
};

// Tuning::emoteVisual()
class EmoteVisualTuning : public Asset {
public:
    struct SerializableSpriteEmoteVisual {
        std::string emoteSprite;
        FMODEventWrapper audioEvent;

        BOOST_DESCRIBE_CLASS(SerializableSpriteEmoteVisual, (), (emoteSprite, audioEvent), (), ())
    };

    struct SerializableTextEmoteVisual {
        std::string Id;
        FMODEventWrapper audioEvent;

        BOOST_DESCRIBE_CLASS(SerializableTextEmoteVisual, (), (Id, audioEvent), (), ())
    };

    void OnLoaded() override;

    // An emote's key is the name of its sprite, or its text. The first answers none for an unknown one.
    std::optional<std::string> TryGetEmoteSpriteName(const std::string& key) const;
    std::string GetEmoteSpriteName(const std::string& key) const;
    FMODEventWrapper& GetEmoteAudioEvent(const std::string& key) const;

    std::vector<SerializableSpriteEmoteVisual> SpriteEmotes;
    std::vector<SerializableTextEmoteVisual> TextEmotes;

private:
    vtDictionary<std::string, FMODEventWrapper*> m_soundById;

    BOOST_DESCRIBE_CLASS(EmoteVisualTuning, (Asset), (SpriteEmotes, TextEmotes), (), ())
};

// Tuning::portraitFrameVisual()
class PortraitFrameVisualTuning : public Asset {
public:
    struct SerializableFrameVisual {
        // Its key, too.
        std::string portraitFrameSprite;

        BOOST_DESCRIBE_CLASS(SerializableFrameVisual, (), (portraitFrameSprite), (), ())
    };

    void OnLoaded() override;

    const std::string& GetPortraitFrameSpriteName(const std::string& visualKey) const;

    std::vector<SerializableFrameVisual> PortraitFrames;

private:
    RowIndex<SerializableFrameVisual> m_ById;

    BOOST_DESCRIBE_CLASS(PortraitFrameVisualTuning, (Asset), (PortraitFrames), (), ())
};

// Tuning::pennantVisualTuning(): the badge that a club's pennant has for the season in which it was won.
class PennantVisualTuning : public Asset {
public:
    struct SerializablePennantVisual {
        std::string seasonPassName;
        std::string pennantSprite;

        BOOST_DESCRIBE_CLASS(SerializablePennantVisual, (), (seasonPassName, pennantSprite), (), ())
    };

    void OnLoaded() override;

    const std::string& GetPennantSpriteName(const std::string& visualKey) const;

    std::vector<SerializablePennantVisual> PennantSprites;

private:
    RowIndex<SerializablePennantVisual> m_ById;

    BOOST_DESCRIBE_CLASS(PennantVisualTuning, (Asset), (PennantSprites), (), ())
};
