#include "engine/base/Files.h"
#include "engine/data/Json.h"
#include "tests/content/AssetCheck.h"
#include "tests/content/TuningCheck.h"
#include "tests/support/Stage.h"

#include <boost/json/parse.hpp>
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

namespace json = boost::json;

namespace content {
namespace {

std::filesystem::path ContentFolder()
{
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
}

json::value ReadTuning()
{
    json::object documents;
    for (const auto& file : std::filesystem::directory_iterator(ContentFolder() / "tuning")) {
        const std::string text = engine::Files::ReadText(file.path());
        // Names the line of a fault, and a key that stands twice.
        EXPECT_NO_THROW(engine::Json::ParseAuthored(text)) << file.path().filename();
        documents[file.path().stem().string()] = json::parse(text);
    }
    return documents;
}

json::value ReadTuningAndTables()
{
    json::value documents = ReadTuning();
    for (const auto& file : std::filesystem::recursive_directory_iterator(ContentFolder() / "resources")) {
        if (file.path().extension() != ".asset" && file.path().filename() != "portraits.recipes")
            continue;
        std::ifstream stream(file.path());
        documents.get_object()[file.path().stem().string()] = json::parse(stream, {}, {.allow_comments = true});
    }
    return documents;
}

// Sets the value at `path` to the JSON `text`, or removes it when there is no text.
void Change(json::value& documents, const std::string& path, const char* text)
{
    const std::size_t slash = path.rfind('/');
    json::value& parent = slash == std::string::npos ? documents : documents.at_pointer('/' + path.substr(0, slash));
    const std::string name = path.substr(slash + 1);

    if (parent.is_object() && text)
        parent.get_object()[name] = json::parse(text);
    else if (parent.is_object())
        parent.get_object().erase(name);
    else if (text)
        parent.at(std::stoul(name)) = json::parse(text);
    else
        parent.as_array().erase(&parent.at(std::stoul(name)));
}

TEST(Tuning, HasNoFault)
{
    for (const std::string& fault : FindTuningFaults(ReadTuning()))
        ADD_FAILURE() << fault;
}

struct Damage {
    const char* path;
    const char* value;
    const char* complaint;
    // Where the fault shows, when that is not the damaged place.
    const char* at = path;
};

constexpr const char* kRemoved = nullptr;

const Damage kDamages[] = {
    {"deeplink", kRemoved, "is missing"},
    {"overrides", "[]", "is no object"},
    {"social/Rewards/Gift", kRemoved, "is missing"},
    {"boosts/Boosts/long ball", "{}", "has a blank"},
    {"clans/CreateCost/Coins", "5", "is no currency"},
    {"ads/Rewards/AdViewReward/Gems", "5", "is no currency"},

    {"energy/CoinRewards/0", kRemoved, "entries, not", "energy/CoinRewards"},
    {"rank/TrophyRewards/1", "[12, -8]", "has 2 entries, not 3"},
    {"clubleagues_versioned/Scoring/1", kRemoved, "is missing"},
    {"world/Worlds/1/MinTrophyCount", "10", "is not 0"},
    {"world/Worlds/3/MinTrophyCount", "1", "is not above the one before"},
    {"world/Worlds/1/Bots", "[]", "is empty"},
    {"rank/MaxTrophies/1", "1", "does not open the next world"},
    {"rank/TeamLevel/XPLevels/2", "1", "is not above the one before"},
    {"rank/StartingCurrency/Energy", "1", "does not pay"},

    {"cards/CardsInOrder/0", "\"Nobody\"", "\"Nobody\" is not in cards/Cards"},
    {"cards/CardsInOrder/0", kRemoved, "is not in cards/CardsInOrder", "cards/Cards/Pitcher0"},
    {"cards/Cards/Catcher0/Position", "2", "plays elsewhere", "cards/CardsByPosition/Catcher/0"},
    {"cards/Cards/Catcher0/Enabled", "false", "has no enabled card", "cards/CardsByPosition/Catcher"},
    {"cards/Cards/Catcher1/Rarity", "5", "is no index of cards/UpgradeRequirements"},
    {"cards/StarterCards/0", "\"Catcher0\"", "is not in cards/CardsByPosition/Pitcher"},
    {"cards/Cards/Catcher0/SalaryCost", "999", "is below the salary", "rank/TeamLevel/SalaryCap/0"},

    {"rank/TeamLevel/CrateRewards/3", "\"lost\"", "\"lost\" is not in crates/Crates"},
    {"kitrules/Calendars/NewPlayer/0/Rewards/CrateKey", "\"lost\"", "\"lost\" is not in crates/Crates"},
    {"crates/CrateTypes/Free/QueueSize", "0", "is not above 0"},
    {"ads/MatchWinCrateSecondsToReduce", "{}", "is not in ads/", "crates/MatchWin/DropRates/0/1"},
    {"crates/MatchWin/DropRates", "[[0, \"silver\"]]", "has no weight"},
    {"crates/Crates/free_1/Rewards/CurrencyRandom/Regular", "[9, 1]", "minimum above"},
    {"crates/Crates/free_1/Rewards/Cards/Random/LEGENDARY", "1", "has no card to draw"},
    {"crates/Crates/free_1/Rewards/Cards/Random/BEGINNER", "1", "cannot be upgraded"},

    {"store/BatOffers/Bats/0", "\"default_bat\"", "is not in bats/BatConsumables"},
    {"bats/BatConsumables/aimassist_bat/StatLevels/Luck", "1", "is not in bats/BatBoosts"},
    {"bots/BotAccuracyOverride/Pitcher0", kRemoved, "is not in bots/", "cards/CardsByPosition/Pitcher/0"},
    {"bots/BotAccuracyOverride/Pitcher0/PITCH_FASTBALL/HitChanceChange/NO_SWING", kRemoved, "is missing"},

    {"specialoffers/SpecialOffers/starter_pack/Offers/0/IAP", "\"lost\"", "is not in catalog/Items"},
    {"specialoffers/SpecialOffers/starter_pack/Offers/0", "{\"IAP\": \"\", \"BundleId\": \"\"}", "must sell"},
    {"specialoffers/SpecialOffers/starter_pack/Offers", "[{}, {}]", "needs three products"},
    {"specialoffers/SpecialOffers/starter_pack/Offers/0/ValueBadgeNumber", "5", "gems' worth, and starter_pack holds"},
    {"specialoffers/SpecialOffers/grand_slam/BuyAllOffer/ValueBadgeNumber", "40", "is more than it saves"},
    {"catalog/Items/grand_slam_all/Crates", "{}", "holds less than its parts",
     "specialoffers/SpecialOffers/grand_slam/BuyAllOffer"},
    {"kitrules/DailyOffers/0/DailyReward/Premium", "60", "is not what the days add up to",
     "kitrules/DailyOffers/0/TotalReward/Premium"},
    {"gacha/Gacha/event_pack/items/0/chance", "0.3", "do not make 1", "gacha/Gacha/event_pack/items"},
    {"specialoffers/SpecialOffers/season_pass/Offers", "[{}, {}, {}]", "does not hold pairs"},
    {"specialoffers/SpecialOffers/big_swing_bats", R"({"Offers": [{"IAP": "aurora_bats"}]})", "a free product"},
    {"kitrules/SeasonPass/AcceleratorOffer", "\"season_pass\"", "lacks \"accelerator\""},
    {"catalog/Items/ad_pass/Product", "\"diamondrally.gems_100\"", "is used twice"},

    {"tournaments/TournamentsByLeague/0/Key", "\"lost\"", "is not in tournaments/Tournaments"},
    {"tournaments/Tournaments/weekly_gold/PlaceRewards", "[[5, \"gold\"]]", "does not end with place -1"},
    {"tournaments/Tournaments/weekly_gold/NumTeams", "5000", "needs more names"},
    {"seasontournaments/TeamArchetypes2/keen/MaxDivPct", kRemoved, "is missing"},
    {"kitrules/Leagues/Weekly/MaxDivision", "9", "is not the last league"},

    {"opschedule/Schedule/0/TuningKey", "\"eltournament_000\"", "is not in bosshunt/BossHunts"},
    {"opschedule/Schedule/0/TuningType", "\"Picnic\"", "is no kind of event"},
    {"seasontournaments/Seasons/seasontournament_000/Difficulty/Rookie/Rounds", "[{\"Format\": \"Final\"}]",
     "is not Qualifier, Season, Final"},
    {"gamemodes/GameModes/pennant_race/Thresholds/1/Points", "99999", "is not below the one before"},
    {"gamemodes/GameModes/pennant_race/AvailableBats/0", "\"aimassist_bat\"", "/BatBonuses/#"},
    {"metagames/Metagames/big_swing_race/RewardThresholds/0/Percent", "0.9", "is not 1"},
    {"gamemodes/Schedule/ActiveSchedule", "\"lost\"", "is not in gamemodes/Schedule/Schedules"},
    {"gamemodes/Schedule/Schedules/default/Repeat", "false", "does not repeat", "gamemodes/Schedule/Schedules/default"},
    {"metagames/Schedule/Schedules/default/Start", "99999999999", "has not started",
     "metagames/Schedule/Schedules/default"},

    {"kitrules/SeasonPass/TemporarySalaryCap", "0", "is not above 0"},
    {"kitrules/Store/CosmeticOffers/BallTrails/0", kRemoved, "is not in kitrules/Store",
     "kitrules/Cosmetics/BallTrails/trail_flame"},
    {"kitrules/SeasonPass/Tiers/9/Premium/HomeRunRewards", kRemoved, "has no HomeRunRewards",
     "kitrules/SeasonPass/Tiers"},
    {"kitrules/Quests/Daily/Pool/0/TargetCount", "0", "is not above 0"},
    {"kitrules/Quests/Daily/Count", "99", "has too few quests", "kitrules/Quests/Daily/Pool"},
    {"kitrules/Calendars/NewPlayer/6", kRemoved, "has 6 entries, not 7", "kitrules/Calendars/NewPlayer"},
};

const Damage kDamagesToTables[] = {
    {"crates/Crates/gold/IconAsset", "\"Platinum\"", "is not in CrateVisualTuning"},
    {"CardTuning/catcher/8", kRemoved, "is not in CardTuning", "cards/Cards/Catcher8"},
    {"CardTuning/catcher/0/id", "\"Catcher9\"", "has no name of its own"},
    {"CardTuning/catcher/0/battingAttributes", kRemoved, "is missing"},
    {"CardTuning/catcher/0/headMaterial", "\"Heads#green\"", "is no asset"},
    {"CardTuning/catcher/0/cardSprite", "\"card_catcher2\"", "is not the head of", "CardTuning/catcher/0/headMaterial"},
    {"UIVisualTuning/currency/currencies/0", kRemoved, "lacks Premium",
     "UIVisualTuning/currency/currencies/*/currencyType"},
    {"BoostTuning/Boosts/0/TitleLoc", "\"LOST\"", "\"LOST\" has no text"},
    {"BatVisualTuning/batVisuals/2/_icon", "\"oak_bat\"", "is no picture"},
    {"EquipmentTuning/Gloves/1/Description", "\"LOST\"", "has no text"},
    {"CrateVisualTuning/rewardVisuals/0/spriteSmallLoc", "\"MAX_TEXT\"", "names a picture"},
    {"bosshunt/BossHunts/bosshunt_000/VisualKey", "\"boss_moose\"", "is not in #"},
    {"boss_bear/FrontEndDisplayData/RewardDisplayImagesLoc/0", "\"Art/LOST\"", "names a picture"},
    {"WorldTuning/Worlds/1", kRemoved, "is not world/Worlds/1"},
    {"Abilities/6/1/numberOfFieldersToClear", "1", "is not what its text says"},
    {"Abilities/17/1/speedModifier", "0.9", "is not what its text says"},
};

void ExpectEachToBeNamed(std::span<const Damage> damages, const json::value& sound,
                         std::set<std::string> (*findFaults)(const json::value&))
{
    using namespace testing;
    for (const Damage& damage : damages) {
        json::value documents = sound;
        Change(documents, damage.path, damage.value);
        EXPECT_THAT(findFaults(documents),
                    Contains(AllOf(StartsWith(std::string(damage.at) + ": "), HasSubstr(damage.complaint))))
            << "after damaging " << damage.path;
    }
}

TEST(TuningCheck, NamesThePlaceAndTheKindOfEachDamage)
{
    ExpectEachToBeNamed(kDamages, ReadTuning(), FindTuningFaults);
}

TEST(Tables, HaveARowAPictureAndATextForEveryIdOfTheTuning)
{
    const engine::Stage stage(engine::Stage::Content::Shipped);
    for (const std::string& fault : FindAssetFaults(ReadTuningAndTables()))
        ADD_FAILURE() << fault;
}

TEST(AssetCheck, NamesThePlaceAndTheKindOfEachDamage)
{
    const engine::Stage stage(engine::Stage::Content::Shipped);
    ExpectEachToBeNamed(kDamagesToTables, ReadTuningAndTables(), FindAssetFaults);
}

} // namespace
} // namespace content
