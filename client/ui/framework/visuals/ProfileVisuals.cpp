#include "client/ui/framework/visuals/ProfileVisuals.h"

#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"

REGISTER_CLASS(LeagueVisualTuning);
REGISTER_CLASS(AchievementsVisualTuning);
REGISTER_CLASS(CountryVisualTuning);
REGISTER_CLASS(EmoteVisualTuning);
REGISTER_CLASS(PortraitFrameVisualTuning);
REGISTER_CLASS(PennantVisualTuning);

namespace {

constexpr auto kNoCountry = "Unable to find nation visual for key {0}! Did you add it to CountryVisualTuning?";
constexpr auto kNoEmote = "Unable to find emote for visual key {0}";
constexpr auto kNoFrame = "Unable to find portrait frame for key {0}! Did you add it to PortraitFrameVisualTuning?";
constexpr auto kNoPennant = "Unable to find pennant for key {0}! Did you add it to PennantVisualTuning?";

template<class Row>
Row& Require(const vtDictionary<std::string, Row*>& rows, const std::string& key, std::string_view complaint)
{
    if (Row* row = rows.ValueOr(key, nullptr))
        return *row;
    throw LookupError(Format(complaint, key));
}

} // namespace

std::string LeagueVisualTuning::Data::DisplayName() const
{
    return Translations::Text(Name);
}

void LeagueVisualTuning::OnLoaded()
{
    m_ById.Rebuild(rewardVisuals, &Data::Id);
}

std::string AchievementsVisualTuning::AchievementVisual::GetTitle() const
{
    return Translations::Text(titleLoc);
}

std::string AchievementsVisualTuning::AchievementVisual::GetDescription() const
{
    return Translations::Text(descriptionLoc);
}

void AchievementsVisualTuning::OnLoaded()
{
    m_ById.Rebuild(achievementsVisual, &AchievementVisual::key);
}

void CountryVisualTuning::OnLoaded()
{
    m_ById.Clear();
    m_RegionById.Clear();
    for (SerializableRegionVisual& region : RegionVisuals) {
        m_ById.Add(region.Id, &region);
        m_RegionById.Add(region.Id, &region);
    }
    m_ById.AddUnique(CountryVisuals, &SerializableCountryVisual::Id);
}

const CountryVisualTuning::SerializableCountryVisual&
CountryVisualTuning::GetCountryData(const std::string& visualKey) const
{
    return Require(m_ById, visualKey == "ANY" ? DefaultCountry : visualKey, kNoCountry);
}

bool CountryVisualTuning::HasCountryInRegion(const std::string& region, const std::string& country) const
{
    return IsRegion(region) && IndexOf(m_RegionById.At(region)->countriesInside, country) >= 0;
}

void EmoteVisualTuning::OnLoaded()
{
    m_soundById.Clear();
    for (SerializableSpriteEmoteVisual& emote : SpriteEmotes)
        m_soundById.Add(emote.emoteSprite, &emote.audioEvent);
    for (SerializableTextEmoteVisual& emote : TextEmotes)
        m_soundById.Add(emote.Id, &emote.audioEvent);
}

std::optional<std::string> EmoteVisualTuning::TryGetEmoteSpriteName(const std::string& key) const
{
    return m_soundById.Contains(key) ? std::optional(key) : std::nullopt;
}

std::string EmoteVisualTuning::GetEmoteSpriteName(const std::string& key) const
{
    Require(m_soundById, key, kNoEmote);
    return key;
}

FMODEventWrapper& EmoteVisualTuning::GetEmoteAudioEvent(const std::string& key) const
{
    return Require(m_soundById, key, kNoEmote);
}

void PortraitFrameVisualTuning::OnLoaded()
{
    m_ById.Clear();
    m_ById.AddUnique(PortraitFrames, &SerializableFrameVisual::portraitFrameSprite);
}

const std::string& PortraitFrameVisualTuning::GetPortraitFrameSpriteName(const std::string& visualKey) const
{
    return Require(m_ById, visualKey, kNoFrame).portraitFrameSprite;
}

void PennantVisualTuning::OnLoaded()
{
    m_ById.Clear();
    m_ById.AddUnique(PennantSprites, &SerializablePennantVisual::seasonPassName);
}

const std::string& PennantVisualTuning::GetPennantSpriteName(const std::string& visualKey) const
{
    return Require(m_ById, visualKey, kNoPennant).pennantSprite;
}
