#include "tests/content/AssetCheck.h"

#include "client/rules/core/CurrencyType.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/Resources.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"
#include "engine/localisation/Translations.h"
#include "engine/render/Sprite.h"
#include "tests/content/Inspection.h"

#include <cmath>

namespace content {
namespace {

struct Listing {
    const char* ids;
    const char* rows;
};

const Listing kListings[] = {
    {"cards/Cards/#", "CardTuning/**/id?"},
    {"CardTuning/**/id?", "cards/Cards/#"},
    {"equipment/Equipment/#", "EquipmentTuning/**/id?"},
    {"EquipmentTuning/**/id?", "equipment/Equipment/#"},
    {"bats/BatConsumables/# bats/BatConsumables/*/VisualKey bats/DefaultBat/VisualKey "
     "bats/DefaultOpponentBat/VisualKey",
     "BatVisualTuning/batVisuals/*/key"},
    {"boosts/Boosts/#", "BoostTuning/Boosts/*/ID"},
    {"bats/BatBoosts/*/VisualKey", "BatVisualTuning/batStatVisuals/*/key"},
    {"crates/Crates/*/IconAsset bats/**/CrateVisualKey? kitrules/**/CrateVisualKey?",
     "CrateVisualTuning/rewardVisuals/*/Id"},
    {"catalog/Items/*/VisualKey store/CurrencyConversionItems/*/VisualKey", "StoreVisualTuning/storeVisuals/*/key"},
    {"tournaments/**/clientId? gamemodetournaments/**/clientId? seasontournaments/**/clientId?",
     "LeagueVisualTuning/rewardVisuals/*/Id"},
    {"clubleagues_versioned/**/clientId?", "ClubLeagueVisualTuning/rewardVisuals/*/Id"},
    {"kitrules/Clubs/MadeUp/*/Emblem/ForegroundId", "LogoDesignTuning/LogoForegroundImages/*/Id"},
    {"kitrules/Clubs/MadeUp/*/Emblem/BackgroundId", "LogoDesignTuning/LogoBackgroundImages/*/Id"},
    {"kitrules/Clubs/MadeUp/*/Location kitrules/Clubs/Regions/# kitrules/Clubs/Regions/*/*",
     "CountryVisualTuning/RegionVisuals/*/Id CountryVisualTuning/CountryVisuals/*/Id"},
    {"achievements/Items/*/VisualKey", "AchievementsVisualTuning/achievementsVisual/*/key"},
    {"kitrules/Cosmetics/Emotes/# kitrules/Cosmetics/Emotes/*/VisualKey",
     "EmoteVisualTuning/SpriteEmotes/*/emoteSprite"},
    {"kitrules/Cosmetics/BallTrails/*/VisualKey", "BallTrailEffectTuning/Effects/*/Id"},
    {"kitrules/Cosmetics/HomeRunCelebrations/*/VisualKey", "HomeRunEffectTuning/HomeRunEffects/*/Id"},
    {"kitrules/Cosmetics/Portraits/*/VisualKey", "PortraitFrameVisualTuning/PortraitFrames/*/portraitFrameSprite"},
    {"kitrules/SeasonPass/VisualKey", "PennantVisualTuning/PennantSprites/*/seasonPassName"},
    {"kitrules/SeasonPass/VisualKey", "#"},
    {"kitrules/Account/Country kitrules/**/Location? CountryVisualTuning/RegionVisuals/*/countriesInside/*",
     "CountryVisualTuning/**/Id?"},
    {"gamemodes/GameModes/#", "GameModeTuning/gameModes/*/tuningId"},
    {"battournament/Tournaments/*/VisualKey", "BatTournamentTuning/Visuals/*/Id"},
    {"eliminationtournament/Tournaments/*/VisualKey", "EliminationTournamentTuning/Visuals/*/Id"},
    {"eliminationtournament/Tournaments/*/Difficulties/#", "EliminationTournamentTuning/**/Difficulty?"},
    {"EliminationTournamentTuning/**/pitcherCard? EliminationTournamentTuning/**/battingCards?/*", "CardTuning/**/id?"},
    {"seasontournaments/Seasons/*/Difficulty/#", "season_series/Difficulties/*/Difficulty"},
    {"season_series/sceneName", "WorldTuning/Worlds/*/fieldScene"},
    {"bosshunt/BossHunts/bosshunt_000/Difficulties/#", "boss_bear/Difficulties/*/Difficulty"},
    {"bosshunt/BossHunts/bosshunt_001/Difficulties/#", "boss_robot/Difficulties/*/Difficulty"},
    {"boss_bear/Difficulties/*/Difficulty boss_robot/Difficulties/*/Difficulty boss_polar/Difficulties/*/Difficulty",
     "HuntMatch/DifficultySeteup/*/Difficulty"},
    // Each has a file of its own.
    {"bosshunt/BossHunts/*/VisualKey seasontournaments/Seasons/*/VisualKey", "#"},
    {"specialoffers/**/VisualKey?", "#"},
};

// The rows that code asks for by name.
const Listing kNamedByCode[] = {
    {"Free HomeRun equipment_ad bat_generic AdBonus first second third participation event_coins event_gray event_red "
     "event_blue",
     "CrateVisualTuning/rewardVisuals/*/Id"},
    {"Club_0", "ClubLeagueVisualTuning/rewardVisuals/*/Id"},
    {"BEGINNER ROOKIE PRO ALLSTAR LEGENDARY", "UIVisualTuning/rarity/rarities/*/rarity"},
};

constexpr auto kPictures =
    "CardTuning/**/cardSprite? EquipmentTuning/**/cardSpriteSmall? EquipmentTuning/RarityBGSprites/*/cardBGSpriteSmall "
    "WorldTuning/Worlds/*/worldIcon WorldTuning/Worlds/*/worldBackground BatVisualTuning/batVisuals/*/_icon "
    "BatVisualTuning/batStatVisuals/*/icon StoreVisualTuning/storeVisuals/*/icon "
    "LeagueVisualTuning/rewardVisuals/*/spriteAsset ClubLeagueVisualTuning/rewardVisuals/*/spriteAsset "
    "LogoDesignTuning/**/icon? "
    "BallTrailEffectTuning/**/effectIcon? HomeRunEffectTuning/**/effectIcon? "
    "AttributeVisualTuning/**/backgroundSprite? CountryVisualTuning/**/flagSprite? "
    "EmoteVisualTuning/SpriteEmotes/*/emoteSprite PortraitFrameVisualTuning/PortraitFrames/*/portraitFrameSprite "
    "PennantVisualTuning/PennantSprites/*/pennantSprite UIVisualTuning/currency/currencies/*/sprite "
    "UIVisualTuning/currency/currencies/*/cardSprite UIVisualTuning/rarity/rarities/*/tokenSprite "
    "UIVisualTuning/GameMode/PennantRaceRulesImage UIVisualTuning/GameMode/HomeRunBlastRulesImage "
    "UIVisualTuning/BigSwingRace/TrackWidget/SmallTierIcons/* UIVisualTuning/BigSwingRace/TrackWidget/LargeTierIcons/* "
    "season_series/eventBorders season_series/eventBackground "
    "season_pass/EventBanner season_pass/EventBorders season_pass/EventBackground season_pass/MascotImage "
    "*/TitleImage? */HubTitleImage? */BannerImage? */BorderImage? */BackgroundImage?";

constexpr auto kTerms =
    "BoostTuning/Boosts/*/TitleLoc BoostTuning/Boosts/*/DescLoc Abilities/*/1/abilityNameKey "
    "Abilities/*/1/abilityDescriptionKey HuntAbilities/*/1/abilityNameKey "
    "EquipmentTuning/**/Name? EquipmentTuning/**/Description? EquipmentEffects/*/1/statName "
    "WorldTuning/Worlds/*/LocName world/Worlds/*/Name world/Worlds/*/Description "
    "CrateVisualTuning/rewardVisuals/*/NameLoc BatVisualTuning/**/titleLoc? BatVisualTuning/**/descriptionLoc? "
    "StoreVisualTuning/storeVisuals/*/titleLoc StoreVisualTuning/**/descriptionLoc? StoreVisualTuning/**/badgeLoc? "
    "kitrules/Quests/*/Pool?/*/Name kitrules/Quests/*/Pool?/*/Description "
    "LeagueVisualTuning/rewardVisuals/*/Name ClubLeagueVisualTuning/rewardVisuals/*/Name "
    "AchievementsVisualTuning/achievementsVisual/*/titleLoc "
    "AchievementsVisualTuning/achievementsVisual/*/descriptionLoc AttributeVisualTuning/**/highlightTextKey? "
    "CountryVisualTuning/**/countryNameLoc? kitrules/Cosmetics/Emotes/*/TextLoc "
    "UIVisualTuning/currency/currencies/*/LocId UIVisualTuning/rarity/rarities/*/LocTitle "
    "UIVisualTuning/rarity/rarities/*/tokenLocTitle season_pass/NameLoc "
    "season_series/**/TitleLoc? season_series/Rounds/*/DescLoc EliminationTournamentTuning/**/LocName? "
    "specialoffers/**/Title? specialoffers/**/HubTitle? specialoffers/**/Message? specialoffers/**/Description? "
    "*/eventFluffLocId? */eventThemeLocId? */eventBossNameLocId?";

constexpr auto kTermsOfPictures =
    "CrateVisualTuning/rewardVisuals/*/spriteAssetLoc CrateVisualTuning/rewardVisuals/*/spriteSmallLoc "
    "GameModeTuning/gameModes/*/eventIcon GameModeTuning/gameModes/*/hubScreenIcon "
    "BatTournamentTuning/Visuals/*/eventBanner BatTournamentTuning/Visuals/*/eventIcon_Mini "
    "EliminationTournamentTuning/Visuals/*/DisplayData/EventBanner "
    "EliminationTournamentTuning/Visuals/*/DisplayData/EventHubButton "
    "*/eventBanner? */eventButton? **/RewardDisplayImagesLoc?/*";

constexpr auto kModels = "CardTuning/**/headMesh? CardTuning/**/bodyMesh? CardTuning/**/headMaterial? "
                         "EquipmentTuning/**/_equipmentMaterial? BatVisualTuning/batVisuals/*/_batMesh "
                         "BatVisualTuning/batVisuals/*/_batMaterial";

bool IsPicture(const std::string& name)
{
    return static_cast<bool>(Resources::Find<Sprite>(name));
}

bool IsAsset(const std::string& reference)
{
    try {
        return static_cast<bool>(Service<AssetLibrary>().Resolve(reference));
    } catch (const std::exception&) {
        return false;
    }
}

void RequireRows(Inspection& in, const std::vector<std::string>& ids, const char* rows)
{
    const std::set<std::string> listed = in.Texts(rows);
    for (const std::string& id : ids)
        in.Require(listed.contains(id), {rows, nullptr}, "lacks " + id);
}

void CheckRows(Inspection& in)
{
    for (const auto& [ids, rows] : kListings) {
        const std::set<std::string> listed = in.Texts(rows);
        for (const Entry& id : in.All(ids))
            in.Require(listed.contains(id.Text()), id, std::string("is not in ") + rows);
    }
    for (const auto& [ids, rows] : kNamedByCode)
        RequireRows(in, Split(ids, " "), rows);

    std::vector<std::string> currencies;
    for (const GameServer::CurrencyType currency : EnumValues<GameServer::CurrencyType>())
        if (currency != GameServer::CurrencyType::Count)
            currencies.push_back(EnumName(currency));
    RequireRows(in, currencies, "UIVisualTuning/currency/currencies/*/currencyType");
}

void CheckWhatRowsName(Inspection& in)
{
    for (const Entry& name : in.All(kPictures))
        in.Require(IsPicture(name.Text()), name, "is no picture");
    for (const Entry& term : in.All(kTerms))
        in.Require(Translations::Find(term.Text()).has_value(), term, "has no text");
    for (const Entry& term : in.All(kTermsOfPictures))
        in.Require(IsPicture(Translations::Text(term.Text())), term, "has no text that names a picture");
    for (const Entry& name : in.All(kModels))
        in.Require(IsAsset((name.path.ends_with("Mesh") ? "Mesh:" : "Material:") + name.Text()), name, "is no asset");
}

void CheckCards(Inspection& in)
{
    std::set<std::string> names;
    for (const Entry& id : in.All("CardTuning/**/id?")) {
        const std::string term = "PLAYER_NAME_" + ToUpper(id.Text());
        const std::string name = Translations::Text(term);
        in.Require(!name.empty() && names.insert(name).second, id, "has no name of its own in " + term);
    }
    for (const Entry& card : in.All("CardTuning/*/*"))
        in.All(card, card.path.starts_with("CardTuning/pitcher/")
                         ? "cardSpriteSmall pitchingAttributes/0/pitch pitchingAttributes/*/pitchEffectiveness/0"
                         : "cardSpriteSmall battingAttributes/doorChances/0 battingAttributes/hitDoorSize/0 "
                           "fieldingAttributes/fielderSizePercentage/0");

    // On the field, too, a player has the skin and the hair of his portrait.
    for (const Entry& card : in.All("CardTuning/*/*")) {
        const std::string portrait = in.One(card, "cardSprite").Text();
        const Entry colours = in.One("portraits/sprites/" + portrait + "/palettes");
        const Entry head = in.One(card, "headMaterial");
        in.Require(head.Text() == "Heads#" + in.One(colours, "0").Text() + "_" + in.One(colours, "1").Text(), head,
                   "is not the head of " + portrait);
    }
}

void CheckNumbersOfAbilities(Inspection& in)
{
    constexpr const char* kWords[] = {"no ", "one ", "two ", "three "};
    for (const Entry& ability : in.All("Abilities/*/1")) {
        const std::string text = ToLower(Translations::Text(in.One(ability, "abilityDescriptionKey").Text()));
        const auto requireSaid = [&](const Entry& number, const std::string& words) {
            in.Require(text.find(words) != text.npos, number, "is not what its text says");
        };
        for (const Entry& count : in.All(ability, "doorsToChange? numberOfFieldersToClear? fieldersToAdd?"))
            // More are all that there are.
            if (count.Number() < std::size(kWords))
                requireSaid(count, kWords[static_cast<size_t>(count.Number())]);
        for (const Entry& speed : in.All(ability, "speedModifier?"))
            requireSaid(speed, std::to_string(std::lround(std::abs(1 - speed.Number()) * 100)) + '%');
    }
}

// A world is known by its place in both lists, and a match finds it by its field.
void CheckWorlds(Inspection& in)
{
    std::set<std::string> fields;
    for (const Entry& world : in.All("world/Worlds/*")) {
        const Entry row = in.One("WorldTuning/Worlds/" + world.Name());
        in.Require(in.One(row, "Id").Text() == in.One(world, "Id").Text(), row, "is not " + world.path);
        in.Require(fields.insert(in.One(row, "fieldScene").Text()).second, row, "shares its field");
    }
}

} // namespace

std::set<std::string> FindAssetFaults(const boost::json::value& documents)
{
    Inspection in(documents);
    CheckRows(in);
    CheckWhatRowsName(in);
    CheckCards(in);
    CheckNumbersOfAbilities(in);
    CheckWorlds(in);
    return in.Faults();
}

} // namespace content
