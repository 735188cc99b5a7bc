#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "client/common/SerializableDictionary.h"
#include "client/ui/framework/visuals/RowIndex.h"
#include "engine/base/Enum.h"
#include "engine/core/Object.h"
#include "engine/math/Color.h"

namespace engine {
class Material;
class Mesh;
class Sprite;
} // namespace engine

// How the things look that a player wins, buys and upgrades. A member with "Loc" in its name is a term.

// Tuning::crateVisual()
class CrateVisualTuning : public Asset {
public:
    static constexpr auto DefaultVisualKey = "Free";

    struct RewardVisual {
        std::string Id;
        std::string NameLoc;
        // The texts of these two name sprites.
        std::string spriteAssetLoc;
        std::string spriteSmallLoc;
        Color bgColor = Colors::kWhite;
        FMODEventWrapper stinger;

        BOOST_DESCRIBE_CLASS(RewardVisual, (), (Id, NameLoc, spriteAssetLoc, spriteSmallLoc, bgColor, stinger), (), ())
    };

    void OnLoaded() override;

    // Null for a blank id and for an unknown one.
    RewardVisual* GetRewardVisuals(const std::string& id) const;
    // By the crate's key. Null for an unknown crate, too.
    RewardVisual* OfCrate(const std::string& crateKey) const;
    RewardVisual* DefaultRewardVisual() const { return GetRewardVisuals(DefaultVisualKey); }

    std::vector<RewardVisual> rewardVisuals;

private:
    RowIndex<RewardVisual> m_ById;

    BOOST_DESCRIBE_CLASS(CrateVisualTuning, (Asset), (rewardVisuals), (), ())
};

// Tuning::batVisual()
class BatVisualTuning : public Asset {
public:
    struct BatVisual {
        const std::string& iconName() const { return _icon; }
        // Empty when the bat names none.
        Ref<Mesh> batMesh() const;
        Ref<Material> batMaterial() const;

        std::string key;
        std::string titleLoc;
        std::string descriptionLoc;
        std::string _icon;
        FMODRandomProgrammerEventWrapper batUnlockedSoundEvent;
        std::string _batMesh;
        std::string _batMaterial;

        BOOST_DESCRIBE_CLASS(BatVisual, (),
                             (key, titleLoc, descriptionLoc, _icon, batUnlockedSoundEvent, _batMesh, _batMaterial), (),
                             ())
    };

    struct BatStatVisual {
        std::string key;
        // With a place for the stat's level, and for its value in percent.
        std::string titleLoc;
        std::string descriptionLoc;
        Ref<Sprite> icon;

        BOOST_DESCRIBE_CLASS(BatStatVisual, (), (key, titleLoc, descriptionLoc, icon), (), ())
    };

    void OnLoaded() override;

    // These throw vtKeyNotFoundException for an unknown id.
    BatVisual& GetVisual(const std::string& id) const { return *m_batsById.At(id); }
    const BatStatVisual& GetStatVisual(const std::string& id) const { return *m_statsById.At(id); }

    std::vector<BatVisual> batVisuals;
    std::vector<BatStatVisual> batStatVisuals;

private:
    RowIndex<BatVisual> m_batsById;
    RowIndex<BatStatVisual> m_statsById;

    BOOST_DESCRIBE_CLASS(BatVisualTuning, (Asset), (batVisuals, batStatVisuals), (), ())
};

// Tuning::storeVisual()
class StoreVisualTuning : public Asset {
public:
    enum class ColorKey { InStock, InsufficientStock };
    BOOST_DESCRIBE_NESTED_ENUM(ColorKey, InStock, InsufficientStock)

    struct StoreVisual {
        std::string key;
        std::string titleLoc;
        // These two may be empty.
        std::string descriptionLoc;
        std::string badgeLoc;
        std::string icon;

        BOOST_DESCRIBE_CLASS(StoreVisual, (), (key, titleLoc, descriptionLoc, badgeLoc, icon), (), ())
    };

    void OnLoaded() override;

    // Throws vtKeyNotFoundException for an unknown id.
    const StoreVisual& GetVisual(const std::string& id) const { return *m_ById.At(id); }
    const SerializableDictionary<ColorKey, Color>& ColorByID() const { return m_colorByID; }

    std::vector<StoreVisual> storeVisuals;

private:
    SerializableDictionary<ColorKey, Color> m_colorByID;
    RowIndex<StoreVisual> m_ById;

    BOOST_DESCRIBE_CLASS(StoreVisualTuning, (Asset), (storeVisuals), (), (m_colorByID))
};

// Tuning::attributeVisual(): what an upgrade shows for each stat that has grown.
class AttributeVisualTuning : public Asset {
public:
    struct AttributeVisual {
        std::string highlightText() const;

        std::string backgroundSprite;
        std::string highlightTextKey;

        BOOST_DESCRIBE_CLASS(AttributeVisual, (), (backgroundSprite, highlightTextKey), (), ())
    };

    // Every name but "Batting" and "Fielding" is that of a pitch.
    const AttributeVisual& GetAttributeVisual(const std::string& attName, bool getAbility) const;

    AttributeVisual batting, fielding, pitching, ability;

private:
    BOOST_DESCRIBE_CLASS(AttributeVisualTuning, (Asset), (batting, fielding, pitching, ability), (), ())
};
