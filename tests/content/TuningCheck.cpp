#include "tests/content/TuningCheck.h"

#include "tests/content/Inspection.h"

#include <algorithm>
#include <cmath>
#include <ctime>
#include <map>

namespace content {
namespace {

using Names = std::set<std::string>;

const char* const kRoots =
    "crates cards rank match bots world tournaments seasontournaments gamemodes metagames opschedule "
    "eliminationtournament battournament bosshunt achievements ads catalog store specialoffers bats social "
    "client_config clubleagues_versioned clans game experiments deeplink energy equipment gamemodetournaments "
    "minigames boosts overrides dlc_android gacha kitrules";

const std::vector<std::string> kPositions = {"Pitcher",   "Catcher",   "FirstBase",   "SecondBase", "ThirdBase",
                                             "ShortStop", "LeftField", "CenterField", "RightField", "DesignatedHitter"};
const std::vector<std::string> kRarities = {"BEGINNER", "ROOKIE", "PRO", "ALLSTAR", "LEGENDARY"};

// clang-format off
const Names kCurrencies = {
    "Premium", "Regular", "XP", "Trophy", "Event1", "DailyQuestPoint", "WeeklyQuestPoint", "SeasonTicket",
    "RookieExchange", "ProExchange", "AllstarExchange", "RookieToken", "ProToken", "AllstarToken", "LegendaryToken",
    "RookieEquipmentExchange", "ProEquipmentExchange", "AllstarEquipmentExchange", "RookieEquipmentToken",
    "ProEquipmentToken", "AllstarEquipmentToken", "LegendaryEquipmentToken", "EventToken", "PremiumToken",
    "GenericToken", "Energy", "Fame"};
// clang-format on

// Members of these names are currency bags wherever they stand.
const Names kBagNames = {"Cost",           "Price",          "Currency",         "currency",
                         "Tokens",         "CurrencyRandom", "StartingCurrency", "SkipCostOverride",
                         "EntryCost",      "TicketCost",     "MatchCost",        "TournamentEntryCost",
                         "CreateCost",     "TokenRewards",   "CurrencyRewards",  "TokenChanceRewards",
                         "PaythroughCost", "RefreshCost",    "SkipCost",         "SkipTierCost",
                         "tokenCost",      "RewardPerCard",  "RaceRewardPot",    "PurchaseReward",
                         "DailyReward",    "TotalReward"};
const char* const kOtherBags =
    "cards/DuplicateCardConversionRate/* kitrules/Equipment/SurplusRates/* crates/MatchWin/SkipCostByPool/* "
    "ads/Rewards/* "
    "store/CurrencyConversionItems/*/Rewards achievements/Items/*/Progress/*/Rewards "
    "eliminationtournament/Tournaments/*/Difficulties/*/BuyBackCosts/* gamemodes/GameModes/*/EventBatSecialPrices/* "
    "metagames/Metagames/*/EventBatSecialPrices/*";

// What the client, the cheats or the kit ask for by name.
const char* const kNamedInCode[] = {
    "crates/CrateTypes/Free crates/CrateTypes/HomeRun crates/CrateTypes/equipment_ad",
    "crates/Crates/matchwin_silver_free crates/Crates/matchwin_golden_free crates/Crates/matchwin_golden_third_match",
    "crates/Crates/store_equipment_1 bats/BatConsumables/aimassist_bat ads/Rewards/AdViewReward/Energy",
    "cards/Cards/Pitcher6 cards/Cards/Catcher5 cards/Cards/FirstBase1 cards/Cards/SecondBase2 cards/Cards/ThirdBase1",
    "cards/Cards/ShortStop2 cards/Cards/LeftField2 cards/Cards/CenterField5 cards/Cards/RightField1",
    "cards/Cards/DesignatedHitter8 cards/Cards/SecondBase0",
    "achievements/Items/friendinvitessent achievements/Items/friendgiftssent",
    "social/Rewards/Connect social/Rewards/Invite social/Rewards/Gift social/Rewards/FirstTimeFollow",
    "seasontournaments/Seasons/*/Difficulty/Rookie",
    "kitrules/DailyOffers/*/PurchaseReward/Premium kitrules/DailyOffers/*/DailyReward/Premium",
    "kitrules/DailyOffers/*/TotalReward/Premium kitrules/DailyOffers/*/DailyReward/SeasonTicket",
    "kitrules/DailyOffers/*/TotalReward/SeasonTicket",
    "kitrules/SeasonPass/Tiers/*/Free kitrules/SeasonPass/Tiers/*/Premium",
};

struct Reference {
    const char* ids;
    const char* known;
    Names alsoAllowed = {};
};

const Reference kReferences[] = {
    {"crates/CrateTypes/*/ByDivision/* crates/MatchWin/CrateKeyByPool/*/* rank/TeamLevel/CrateRewards/* "
     "store/CrateItems/*/CrateKey catalog/**/Crates?/# gamemodes/GameModes/*/Thresholds/*/RewardCrateId "
     "eliminationtournament/**/RewardCrate? bosshunt/**/RewardCrate? tournaments/Tournaments/*/PlaceRewards/*/1 "
     "gamemodetournaments/Tournaments/*/PlaceRewards/*/1 seasontournaments/Tournaments/*/PlaceRewards/*/1 "
     "kitrules/**/RewardCrate? kitrules/**/CrateKey? kitrules/Crates/AdBonusCrate kitrules/Equipment/Crates/# "
     "kitrules/WinTracks/Worlds/*/Crates/*/1 kitrules/Crates/WildCardCrates/* kitrules/Crates/Choices/# gacha/Gacha/# "
     "kitrules/EventPacks/Tiers/*/rewardPack",
     "crates/Crates/#"},
    {"catalog/**/CrateKey? ads/**/CrateKey?", "crates/Crates/#", {""}},
    {"crates/MatchWin/DropRates/*/1 kitrules/Crates/FirstMatchWinCrates/*/Pool", "crates/MatchWin/CrateKeyByPool/#"},
    {"crates/MatchWin/DropRates/*/1", "crates/MatchWin/SkipCostByPool/#"},
    {"crates/MatchWin/DropRates/*/1", "crates/MatchWin/UnlockTimeByPool/#"},
    {"crates/MatchWin/DropRates/*/1", "ads/MatchWinCrateSecondsToReduce/#"},

    {"cards/CardsInOrder/* cards/CardsByPosition/*/* cards/StarterCards/* cards/PlayersInCrateBlacklist/* "
     "bots/PlayerBlacklist/* rank/PlayerBlacklist/*/*/0 crates/Crates/*/Rewards/Cards/ByCardId/*/0 "
     "crates/Crates/*/Rewards/Cards/ChanceCards/*/CardId",
     "cards/Cards/#"},
    {"cards/Cards/#", "cards/CardsInOrder/*"},
    {"cards/Cards/#", "cards/CardsByPosition/*/*"},
    {"bosshunt/BossHunts/*/GameplayData/Pitcher kitrules/ClubBossHunt/Events/*/*/Pitcher",
     "cards/CardsByPosition/Pitcher/*"},
    {"bosshunt/BossHunts/*/Difficulties/*/Pitcher", "cards/CardsByPosition/Pitcher/*", {""}},
    {"cards/CardsByPosition/Pitcher/*", "bots/BotAccuracyOverride/#"},

    {"crates/**/BatRewards?/# catalog/**/BatRewards?/# ads/**/BatRewards?/# kitrules/**/BatRewards?/# "
     "kitrules/Store/AimBat store/BatOffers/Bats/* store/BatOffers/FTUEFreeBats/# bats/**/Order?/* "
     "gamemodes/**/AvailableBats?/* gamemodes/**/BatBonuses?/# gamemodes/**/EventBatSecialPrices?/# "
     "metagames/**/AvailableBats?/* metagames/**/BatBonuses?/# metagames/**/EventBatSecialPrices?/# "
     "bosshunt/**/BatBonuses?/# battournament/Tournaments/*/BatBonusMapping/#",
     "bats/BatConsumables/#",
     {"season_bat"}},
    {"kitrules/Crates/Choices/*/Bats?/*", "bats/BatConsumables/#"},
    {"gacha/Gacha/*/items/*/item", "cards/Cards/# equipment/Equipment/# bats/BatConsumables/#", kCurrencies},
    {"bots/EquippedBatWeights/*/1", "bats/BatConsumables/# bats/DefaultBat/Id"},
    {"bats/BatConsumables/*/StatLevels/#", "bats/BatBoosts/#"},
    {"boosts/EnabledBoosts/* catalog/**/Boosts?/# ads/**/Boosts?/# kitrules/**/Boosts?/#", "boosts/Boosts/#"},
    {"store/JerseyOffers/Jerseys/*", "equipment/Equipment/#"},

    {"kitrules/Cosmetics/StarterEmotes/* kitrules/Store/CosmeticOffers/Emotes/*/Id kitrules/**/EmoteRewards?/* "
     "ads/**/EmoteRewards?/*",
     "kitrules/Cosmetics/Emotes/#"},
    {"kitrules/Store/CosmeticOffers/HomeRunCelebrations/*/Id kitrules/**/HomeRunRewards?/* ads/**/HomeRunRewards?/*",
     "kitrules/Cosmetics/HomeRunCelebrations/#"},
    {"kitrules/Store/CosmeticOffers/BallTrails/*/Id", "kitrules/Cosmetics/BallTrails/#"},
    {"kitrules/**/PortraitRewards?/* ads/**/PortraitRewards?/*", "kitrules/Cosmetics/Portraits/#"},

    {"store/CrateItemsPerDivision/*/* store/CardPackPriority/* kitrules/Store/MultiPull/#", "store/CrateItems/#"},
    {"store/CurrencyConversionItemsOnDisplay/*", "store/CurrencyConversionItems/#"},
    {"kitrules/Store/FreeItem/Items/*/Id", "cards/Cards/# equipment/Equipment/# bats/BatConsumables/#"},
    {"store/IAPItemsOnDisplay/* gamemodes/IAPItems/*/* kitrules/Bank/Product kitrules/DailyOffers/*/OfferId "
     "kitrules/SeasonPass/Products/*",
     "catalog/Items/#"},
    {"ads/AdPassOfferID specialoffers/**/IAP?", "catalog/Items/#", {""}},
    {"specialoffers/**/BundleId?", "store/CurrencyConversionItems/#", {""}},
    {"specialoffers/ActiveOffers/*", "specialoffers/SpecialOffers/#"},
    {"kitrules/SeasonPass/Offer kitrules/SeasonPass/AcceleratorOffer kitrules/Bank/Id", "specialoffers/ActiveOffers/*"},
    {"ads/ChainVideoRewards/ItemsPerDivision/*", "ads/ChainVideoRewards/Items/#"},
    {"achievements/ActiveAchievements/*", "achievements/Items/#"},

    {"seasontournaments/Seasons/*/Difficulty/*/Rounds/*/TournamentId", "seasontournaments/Tournaments/#"},
    {"gamemodes/Schedule/Schedules/*/Order/*", "gamemodes/GameModes/#"},
    {"metagames/Schedule/Schedules/*/Order/*", "metagames/Metagames/#"},
    {"kitrules/ClubBossHunt/Events/#", "bosshunt/BossHunts/#"},
};

// Lists that are read with the same index as their model.
const struct {
    const char* model;
    const char* lists;
} kParallelLists[] = {
    {"world/Worlds",
     "rank/MaxTrophies rank/EntryFee rank/TrophyRewards rank/WinXP rank/LossXP rank/MinPlayerRankByPos "
     "energy/StadiumEntryRequirements energy/CoinRewards store/CrateItemsPerDivision game/Gameplay/ExtraPitches "
     "ads/ChainVideoRewards/ItemsPerDivision crates/CrateTypes/*/ByDivision crates/MatchWin/CrateKeyByPool/* "
     "kitrules/WinTracks/Worlds"},
    {"rank/TeamLevel/XPLevels",
     "rank/TeamLevel/CrateRewards rank/TeamLevel/SalaryCap rank/TeamLevel/FielderCount energy/EnergyPerXPLevel"},
    {"store/BatOffers/MultipleOptions", "store/BatOffers/MultipleDiscount"},
    {"store/JerseyOffers/MultipleOptions", "store/JerseyOffers/MultipleDiscount"},
    {"crates/LeagueCardBonus",
     "tournaments/TournamentsByLeague gamemodetournaments/TournamentsByLeague seasontournaments/TournamentsByLeague "
     "clubleagues_versioned/TournamentsByLeague kitrules/Leagues/**/TopScoreByDivision? "
     "kitrules/ClubBossHunt/Events/*"},
    {"match/WallConfigs/0", "match/WallConfigs/* match/WallConfig/Walls/*"},
};

const struct {
    std::size_t length;
    const char* lists;
} kFixedLengths[] = {
    {2, "gamemodes/GameModes/*/BatBonuses/* metagames/Metagames/*/BatBonuses/*"},
    {3, "rank/TrophyRewards/* bots/BotAccuracyOverride/*/*/SwingChanceChange"},
    {4, "equipment/UpgradeRequirements kitrules/Equipment/ExchangeCostByRarity kitrules/Equipment/SurplusRates "
        "kitrules/Equipment/Crates/*"},
    {5, "cards/UpgradeRequirements cards/DuplicateCardConversionRate kitrules/Cards/ExchangeCostByRarity "
        "kitrules/Store/CardOffers/ByRarity bots/TrophyCountToManagerLevelMapping/*/card_level "
        "bots/TrophyCountToManagerLevelMapping/*/card_level_variance"},
    {5, "kitrules/Quests/DailyChests kitrules/Quests/WeeklyChests"},
    {7, "kitrules/Calendars/NewPlayer"},
    {10, "cards/StarterCards kitrules/Cosmetics/StarterEmotes"},
};

const char* const kNotEmpty =
    "world/Worlds/*/Bots store/IAPItemsOnDisplay store/CurrencyConversionItemsOnDisplay "
    "specialoffers/SpecialOffers/*/Offers battournament/Tournaments/*/BatBonusMapping/* "
    "bosshunt/BossHunts/*/Difficulties/*/Rewards eliminationtournament/Tournaments/*/Difficulties/*/BuyBackCosts "
    "bots/BotAccuracyOverride/* bots/TrophyCountToManagerLevelMapping/*/manager_level";

const char* const kAboveZero =
    "crates/CrateTypes/*/QueueSize store/CurrencyConversionItems/*/Cost/Premium "
    "store/CurrencyConversionItems/*/Rewards/Regular kitrules/Quests/*/Pool?/*/TargetCount kitrules/Bank/Max "
    "kitrules/Cards/ExchangeCostByRarity/* kitrules/Equipment/ExchangeCostByRarity/* "
    "kitrules/ClubBossHunt/Events/*/*/BossHealth kitrules/SeasonPass/TemporarySalaryCap "
    "opschedule/Schedule/*/Duration";

const struct {
    const char* lists;
    const char* weights;
} kWeightedLists[] = {
    {"crates/MatchWin/DropRates crates/CrateRules/DropProbabilityByRank crates/CrateRules/ClubLeagueDropSchedule/* "
     "bots/EquippedBatWeights tournaments/Difficulty/*/Seeding gamemodetournaments/Difficulty/*/Seeding "
     "seasontournaments/Difficulty/*/Seeding kitrules/WinTracks/Worlds/*/Crates",
     "*/0"},
    {"battournament/Tournaments/*/BatBonusMapping/* match/IntroWallDistribution/WallDistributions/* "
     "kitrules/Store/CardOffers/ByRarity",
     "*/Weight"},
    {"minigames/Pegball/Rewards", "*/weight"},
};

enum class Order { Rising, Falling };

const struct {
    const char* lists;
    const char* values;
    Order order;
} kOrderedLists[] = {
    {"rank/TeamLevel/XPLevels", "*", Order::Rising},
    {"battournament/Tournaments/*/BatBonusMapping/*", "*/Bonus", Order::Rising},
    {"bosshunt/BossHunts/*/Difficulties", "*/RequiredTeamLevel", Order::Rising},
    {"bosshunt/BossHunts/*/Difficulties/*/Rewards kitrules/ClubBossHunt/Events/*/*/Rewards", "*/BossHealth",
     Order::Rising},
    {"kitrules/SeasonPass/Tiers", "*/Tickets", Order::Rising},
    {"kitrules/Quests/DailyChests kitrules/Quests/WeeklyChests", "*/Points", Order::Rising},
    {"gamemodes/GameModes/*/Thresholds", "*/Points", Order::Falling},
    {"gamemodes/GameModes/*/BracketRewards", "*/Percentile", Order::Falling},
    {"metagames/Metagames/*/RewardThresholds", "*/Percent", Order::Falling},
};

const struct {
    int value;
    const char* numbers;
} kFixedValues[] = {
    {0, "rank/TeamLevel/XPLevels/0 world/Worlds/0/MinTrophyCount world/Worlds/1/MinTrophyCount"},
    // The first bracket takes in everybody.
    {1, "gamemodes/GameModes/*/BracketRewards/0/Percentile metagames/Metagames/*/RewardThresholds/0/Percent"},
};

const std::map<std::string, const char*> kEventsByKind = {
    {"EliminationTournament", "eliminationtournament/Tournaments/#"},
    {"BatTournament", "battournament/Tournaments/#"},
    {"BossHunt", "bosshunt/BossHunts/#"},
    {"SeasonTournament", "seasontournaments/Seasons/#"},
    {"ClanBossHunt", "kitrules/ClubBossHunt/Events/#"},
};

double Sum(const Entries& numbers)
{
    double sum = 0;
    for (const Entry& number : numbers)
        sum += number.Number();
    return sum;
}

void RequireKnown(Inspection& tuning, const Entries& ids, const std::string& known, const Names& alsoAllowed = {})
{
    const Names names = tuning.Texts(known);
    for (const Entry& id : ids)
        tuning.Require(names.contains(id.Text()) || alsoAllowed.contains(id.Text()), id, "is not in " + known);
}

void RequireLength(Inspection& tuning, const Entries& lists, std::size_t length)
{
    for (const Entry& list : lists)
        tuning.Require(list.Size() == length, list,
                       "has " + std::to_string(list.Size()) + " entries, not " + std::to_string(length));
}

void RequireOrder(Inspection& tuning, const Entries& numbers, Order order)
{
    for (std::size_t i = 1; i < numbers.size(); ++i) {
        const double step = numbers[i].Number() - numbers[i - 1].Number();
        if (order == Order::Rising)
            tuning.Require(step > 0, numbers[i], "is not above the one before");
        else
            tuning.Require(step < 0, numbers[i], "is not below the one before");
    }
}

void RequireDistinct(Inspection& tuning, const Entries& ids)
{
    Names seen;
    for (const Entry& id : ids)
        tuning.Require(seen.insert(id.Text()).second, id, "is used twice");
}

void CheckTables(Inspection& tuning)
{
    for (const Entry& root : tuning.All(kRoots))
        tuning.Require(root.value.is_object(), root, "is no object");
    for (const char* paths : kNamedInCode)
        tuning.All(paths);
    for (const Reference& reference : kReferences)
        RequireKnown(tuning, tuning.All(reference.ids), reference.known, reference.alsoAllowed);

    for (const auto& [model, lists] : kParallelLists)
        RequireLength(tuning, tuning.All(lists), tuning.One(model).Size());
    for (const auto& [length, lists] : kFixedLengths)
        RequireLength(tuning, tuning.All(lists), length);
    for (const Entry& list : tuning.All(kNotEmpty))
        tuning.Require(list.Size() > 0, list, "is empty");

    for (const Entry& number : tuning.All(kAboveZero))
        tuning.Require(number.Number() > 0, number, "is not above 0");
    for (const auto& [value, numbers] : kFixedValues)
        for (const Entry& number : tuning.All(numbers))
            tuning.Require(number.Number() == value, number, "is not " + std::to_string(value));
    for (const auto& [lists, weights] : kWeightedLists)
        for (const Entry& list : tuning.All(lists))
            tuning.Require(Sum(tuning.All(list, weights)) > 0, list, "has no weight");
    for (const auto& [lists, values, order] : kOrderedLists)
        for (const Entry& list : tuning.All(lists))
            RequireOrder(tuning, tuning.All(list, values), order);
}

void CheckKeys(Inspection& tuning)
{
    Entries bags = tuning.All(kOtherBags);
    for (const Entry& key : tuning.All("**/#")) {
        // Keys cross the kit's boundary joined by blanks.
        tuning.Require(key.Text().find(' ') == std::string::npos, key, "has a blank in its name");
        if (kBagNames.contains(key.Text()))
            bags.push_back(tuning.One(key.path));
    }
    for (const Entry& bag : bags)
        for (const Entry& key : tuning.All(bag, "#"))
            tuning.Require(kCurrencies.contains(key.Text()), key, "is no currency");

    const Entries questIds = tuning.All("kitrules/Quests/*/Pool?/*/Id");
    RequireDistinct(tuning, questIds);
    for (const Entry& id : questIds)
        tuning.Require(id.Text().find(' ') == std::string::npos, id, "has a blank in its name");
}

void CheckWorlds(Inspection& tuning)
{
    const Entries thresholds = tuning.All("world/Worlds/*/MinTrophyCount");
    for (std::size_t world = 0; world < thresholds.size(); ++world)
        tuning.All("clubleagues_versioned/Scoring/" + std::to_string(world));

    for (std::size_t world = 2; world < thresholds.size(); ++world) {
        RequireOrder(tuning, {thresholds[world - 1], thresholds[world]}, Order::Rising);
        const Entry most = tuning.One("rank/MaxTrophies/" + std::to_string(world - 1));
        tuning.Require(most.Number() >= thresholds[world].Number(), most, "does not open the next world");
    }
}

void CheckStartingCurrency(Inspection& tuning)
{
    const bool usesEnergy = tuning.One("energy/Enabled").value == true;
    const Entry fees = tuning.One(usesEnergy ? "energy/StadiumEntryRequirements" : "rank/EntryFee");
    const Entry balance = tuning.One(usesEnergy ? "rank/StartingCurrency/Energy" : "rank/StartingCurrency/Regular");
    tuning.Require(balance.Number() >= Sum(tuning.All(fees, "0 1")), balance,
                   "does not pay for the practice and the first match");
}

void CheckPosition(Inspection& tuning, std::size_t position)
{
    const Entry list = tuning.One("cards/CardsByPosition/" + kPositions[position]);
    bool hasBeginner = false;
    for (const Entry& id : tuning.All(list, "*")) {
        const Entry card = tuning.One("cards/Cards/" + id.Text());
        tuning.Require(tuning.One(card, "Position").Number() == position, id, "plays elsewhere");
        hasBeginner |= tuning.One(card, "Enabled").value == true && tuning.One(card, "Division").Number() == 0;
    }
    tuning.Require(hasBeginner, list, "has no enabled card of division 0");
    RequireKnown(tuning, tuning.All("cards/StarterCards/" + std::to_string(position)), list.path + "/*");
}

void CheckCards(Inspection& tuning)
{
    for (std::size_t position = 0; position < kPositions.size(); ++position)
        CheckPosition(tuning, position);
    RequireDistinct(tuning, tuning.All("cards/CardsInOrder/*"));

    double salary = 0;
    for (const Entry& id : tuning.All("cards/StarterCards/*"))
        salary += tuning.One("cards/Cards/" + id.Text() + "/SalaryCost").Number();
    const Entry cap = tuning.One("rank/TeamLevel/SalaryCap/0");
    tuning.Require(salary <= cap.Number(), cap, "is below the salary of the starter cards");
}

void CheckIndexes(Inspection& tuning)
{
    const struct {
        const char* indexes;
        const char* list;
    } tables[] = {
        {"cards/Cards/*/Division crates/Crates/*/Division seasontournaments/Seasons/*/Difficulty/*/MatchDivision",
         "world/Worlds"},
        {"cards/Cards/*/Rarity", "cards/UpgradeRequirements"},
        {"equipment/Equipment/*/Rarity", "equipment/UpgradeRequirements"},
        {"match/IntroWallDistribution/WallDistributions/*/*/WallIndexes/*", "match/WallConfigs"},
    };
    for (const auto& [indexes, list] : tables) {
        const std::size_t length = tuning.One(list).Size();
        for (const Entry& index : tuning.All(indexes))
            tuning.Require(index.Number() >= 0 && index.Number() < length, index,
                           std::string("is no index of ") + list);
    }
}

// The first world in which a crate can draw a card of each rarity.
std::map<std::string, double> FirstWorldByRarity(Inspection& tuning)
{
    const Names withheld = tuning.Texts("cards/PlayersInCrateBlacklist/*");
    std::map<std::string, double> firstWorlds;
    for (const Entry& card : tuning.All("cards/Cards/*")) {
        const double rarity = tuning.One(card, "Rarity").Number();
        const bool isDrawn = tuning.One(card, "Enabled").value == true && !withheld.contains(card.Name());
        if (!isDrawn || rarity < 0 || rarity >= kRarities.size())
            continue;
        const double world = tuning.One(card, "Division").Number();
        double& first = firstWorlds.emplace(kRarities[static_cast<std::size_t>(rarity)], world).first->second;
        first = std::min(first, world);
    }
    return firstWorlds;
}

void CheckCrates(Inspection& tuning)
{
    const auto firstWorlds = FirstWorldByRarity(tuning);
    for (const Entry& crate : tuning.All("crates/Crates/*")) {
        // Division 0 stands for the player's world, and a new player is in world 1.
        const double world = std::max(1.0, tuning.One(crate, "Division").Number());
        for (const Entry& rarity : tuning.All(crate, "Rewards/Cards/Random/#")) {
            const auto first = firstWorlds.find(rarity.Text());
            tuning.Require(first != firstWorlds.end() && first->second <= world, rarity, "has no card to draw");
            tuning.Require(rarity.Text() != "BEGINNER", rarity, "draws cards that cannot be upgraded");
        }
        for (const Entry& range : tuning.All(crate, "Rewards/CurrencyRandom/* Rewards/**/Grant?"))
            tuning.Require(tuning.One(range, "0").Number() <= tuning.One(range, "1").Number(), range,
                           "has its minimum above its maximum");
    }
}

void CheckBots(Inspection& tuning)
{
    for (const Entry& chances : tuning.All("bots/BotAccuracyOverride/*/*/HitChanceChange"))
        tuning.All(chances, "PERFECT_HIT PERFECT_MISS RANDOM_SWING EARLY_SWING LATE_SWING NO_SWING");
}

void CheckOffers(Inspection& tuning)
{
    RequireDistinct(tuning, tuning.All("catalog/Items/*/Product"));
    for (const Entry& offer : tuning.All("specialoffers/SpecialOffers/*/Offers/*"))
        tuning.Require(tuning.One(offer, "IAP").Text().empty() != tuning.One(offer, "BundleId").Text().empty(), offer,
                       "must sell either a product or a bundle");

    const std::string passGroup = "specialoffers/SpecialOffers/" + tuning.One("kitrules/SeasonPass/Offer").Text();
    for (const Entry& group : tuning.All("specialoffers/SpecialOffers/*")) {
        const Entry offers = tuning.One(group, "Offers");
        // The pass dialog shows the price of the product after the one that it sells.
        if (group.path == passGroup)
            tuning.Require(offers.Size() % 2 == 0, offers, "does not hold pairs");
        else
            tuning.Require(offers.Size() != 2, offers, "needs three products to be a multi-offer");

        // While an offer of such a name runs, the bat choice of a race marks its first bat as free.
        if (group.Name().starts_with("big_swing_bat"))
            tuning.Require(tuning.One("catalog/Items/" + tuning.One(offers, "0/IAP").Text() + "/Price").Number() == 0,
                           group, "does not begin with a free product");
    }

    const Entry accelerator = tuning.One("kitrules/SeasonPass/AcceleratorOffer");
    tuning.Require(accelerator.Text().find("accelerator") != std::string::npos, accelerator,
                   "lacks \"accelerator\" in its name");
}

// What the store asks for each thing by itself. A crate that it does not sell is worth its legends.
double WorthInGems(Inspection& tuning, const Entry& contents)
{
    const auto cost = [&](const std::string& item) { return tuning.One(item + "/Cost/Premium").Number(); };
    const auto costOfCrate = [&](const std::string& key) {
        for (const Entry& item : tuning.All("store/CrateItems/*"))
            if (tuning.One(item, "CrateKey").Text() == key)
                return cost(item.path);
        const double legends = tuning.One("crates/Crates/" + key + "/Rewards/Cards/ByCardId").Size();
        return legends * cost("kitrules/Store/CardOffers/ByRarity/4");
    };

    double gems = Sum(tuning.All(contents, "CurrencyRewards/Premium?"));
    gems +=
        Sum(tuning.All(contents, "CurrencyRewards/Regular?")) * cost("store/CurrencyConversionItems/coins_1000") / 1000;
    for (const Entry& crate : tuning.All(contents, "CrateKey"))
        gems += crate.Text().empty() ? 0 : costOfCrate(crate.Text());
    for (const Entry& crates : tuning.All(contents, "Crates/*"))
        gems += crates.Number() * costOfCrate(crates.Name());
    for (const Entry& bats : tuning.All(contents, "BatRewards/*"))
        gems += tuning.One(bats, "Count").Number() * cost("bats/BatConsumables/" + bats.Name());
    for (const Entry& boosts : tuning.All(contents, "Boosts?/*"))
        gems += boosts.Number() * cost("boosts/Boosts/" + boosts.Name());
    for (const Entry& day : tuning.All(contents, "DailyRewardsList?/*"))
        gems += WorthInGems(tuning, day);
    return gems;
}

// "2x value" must hold against the gems that the same money buys.
void CheckValueBadges(Inspection& tuning)
{
    const auto gemsForMoney = [&](double dollars) {
        double gemsPerDollar = 0;
        for (const std::string& key : tuning.Texts("store/IAPItemsOnDisplay/*")) {
            const Entry pack = tuning.One("catalog/Items/" + key);
            const double price = tuning.One(pack, "Price").Number();
            if (price <= dollars)
                gemsPerDollar = std::max(gemsPerDollar, tuning.One(pack, "CurrencyRewards/Premium").Number() / price);
        }
        return dollars * gemsPerDollar;
    };
    for (const Entry& offer : tuning.All("specialoffers/SpecialOffers/*/Offers/*")) {
        const std::string key = tuning.One(offer, "IAP").Text();
        if (key.empty())
            continue;
        const Entry product = tuning.One("catalog/Items/" + key);
        const Entry badge = tuning.One(offer, "ValueBadgeNumber");
        const double worth = WorthInGems(tuning, product);
        const double promised = std::max(badge.Number(), 1.0) * gemsForMoney(tuning.One(product, "Price").Number());
        // Season passes and the bank hold nothing that has a price.
        tuning.Require(worth == 0 || worth >= promised, badge,
                       "promises " + std::to_string(std::lround(promised)) + " gems' worth, and " + key + " holds " +
                           std::to_string(std::lround(worth)));
    }
}

// All three at once must hold no less than the three, and cost as much less as the badge says.
void CheckSavings(Inspection& tuning)
{
    for (const Entry& all : tuning.All("specialoffers/SpecialOffers/*/BuyAllOffer?")) {
        const auto sum = [&](const char* sold, const auto& amount) {
            double total = 0;
            for (const Entry& key : tuning.All(all.path.substr(0, all.path.rfind('/') + 1) + sold))
                total += amount(tuning.One("catalog/Items/" + key.Text()));
            return total;
        };
        const auto price = [&](const Entry& product) { return tuning.One(product, "Price").Number(); };
        const auto worth = [&](const Entry& product) { return WorthInGems(tuning, product); };
        const double saving = 100 * (1 - sum("BuyAllOffer/IAP", price) / sum("Offers/*/IAP", price));
        const Entry badge = tuning.One(all, "ValueBadgeNumber");
        tuning.Require(std::lround(saving) >= badge.Number(), badge, "is more than it saves");
        tuning.Require(sum("BuyAllOffer/IAP", worth) >= sum("Offers/*/IAP", worth), all, "holds less than its parts");
    }
}

// What a screen shows as it stands in the tuning, though it follows from other numbers.
void CheckShownSums(Inspection& tuning)
{
    for (const Entry& offer : tuning.All("kitrules/DailyOffers/*"))
        for (const Entry& total : tuning.All(offer, "TotalReward/*")) {
            const double atOnce = Sum(tuning.All(offer, "PurchaseReward/" + total.Name() + '?'));
            const double daily = Sum(tuning.All(offer, "DailyReward/" + total.Name() + '?'));
            tuning.Require(total.Number() == atOnce + daily * (tuning.One(offer, "TotalDays").Number() - 1), total,
                           "is not what the days add up to");
        }
    for (const Entry& items : tuning.All("gacha/Gacha/*/items")) {
        Entries chances = tuning.All(items, "*/chance");
        std::erase_if(chances, [](const Entry& chance) { return chance.Number() >= 1; });
        tuning.Require(chances.empty() || std::abs(Sum(chances) - 1) < 1e-6, items, "has chances that do not make 1");
    }
}

void CheckTournaments(Inspection& tuning, const std::string& root)
{
    const Entry document = tuning.One(root);
    RequireKnown(tuning, tuning.All(document, "TournamentsByLeague/*/Key"), root + "/Tournaments/#");
    RequireKnown(tuning, tuning.All(document, "Tournaments/*/Difficulty"), root + "/Difficulty/#");
    RequireKnown(tuning, tuning.All(document, "Tournaments/*/LeagueChangeThreshold"),
                 root + "/LeagueChangeThreshold/#");
    for (const char* archetypes : {"/TeamArchetypes/#", "/TeamArchetypes2/#"})
        RequireKnown(tuning, tuning.All(document, "Difficulty/*/Seeding/*/1"), root + archetypes);
    tuning.All(document, "TeamArchetypes2/*/MaxDivPct");

    const std::size_t botNames = tuning.One("bots/DynamicBotNames").Size();
    for (const Entry& teams : tuning.All(document, "Tournaments/*/NumTeams"))
        tuning.Require(teams.Number() - 1 <= botNames, teams, "needs more names than bots/DynamicBotNames has");
    for (const Entry& prizes : tuning.All(document, "Tournaments/*/PlaceRewards")) {
        const Entries places = tuning.All(prizes, "*/0");
        tuning.Require(!places.empty() && places.back().Number() == -1, prizes, "does not end with place -1");
    }
}

void CheckLeagues(Inspection& tuning)
{
    for (const char* root : {"tournaments", "gamemodetournaments", "seasontournaments"})
        CheckTournaments(tuning, root);

    const std::size_t leagues = tuning.One("crates/LeagueCardBonus").Size();
    for (const Entry& top : tuning.All("kitrules/Leagues/*/MaxDivision?"))
        tuning.Require(top.Number() + 1 == leagues, top, "is not the last league");
}

void CheckEvents(Inspection& tuning)
{
    for (const Entry& event : tuning.All("opschedule/Schedule/*")) {
        const Entry kind = tuning.One(event, "TuningType");
        const auto events = kEventsByKind.find(kind.Text());
        tuning.Require(events != kEventsByKind.end(), kind, "is no kind of event");
        if (events != kEventsByKind.end())
            RequireKnown(tuning, tuning.All(event, "TuningKey"), events->second);
    }

    for (const Entry& rounds : tuning.All("seasontournaments/Seasons/*/Difficulty/*/Rounds")) {
        std::string formats;
        for (const Entry& format : tuning.All(rounds, "*/Format"))
            if (format.Text() != "Qualifier" || formats != "Qualifier ")
                formats += format.Text() + ' ';
        tuning.Require(formats == "Qualifier Season Final ", rounds, "is not Qualifier, Season, Final");
    }

    for (const Entry& mode : tuning.All("gamemodes/GameModes/* metagames/Metagames/*"))
        RequireKnown(tuning, tuning.All(mode, "AvailableBats/*"), mode.path + "/BatBonuses/#", {"season_bat"});
}

void CheckRotations(Inspection& tuning)
{
    for (const Entry& rotation : tuning.All("gamemodes/Schedule metagames/Schedule bats/SeasonBatSchedule")) {
        RequireKnown(tuning, tuning.All(rotation, "ActiveSchedule"), rotation.path + "/Schedules/#");
        for (const Entry& schedule : tuning.All(rotation, "Schedules/*")) {
            tuning.Require(tuning.One(schedule, "Repeat").value == true, schedule, "does not repeat");
            tuning.Require(tuning.One(schedule, "Start").Number() <= std::time(nullptr), schedule, "has not started");
            tuning.Require(tuning.One(schedule, "Duration").Number() > 0, schedule, "has no duration");
            tuning.Require(tuning.One(schedule, "Order").Size() > 0, schedule, "has nothing to rotate");
        }
    }
}

// Each that shows a lock can be had: a trail in the store, and the others with the passes, where another of its kind
// comes in place of one that the player owns.
void CheckCosmetics(Inspection& tuning)
{
    RequireKnown(tuning, tuning.All("kitrules/Cosmetics/BallTrails/#"),
                 "kitrules/Store/CosmeticOffers/BallTrails/*/Id");
    const Entry tiers = tuning.One("kitrules/SeasonPass/Tiers");
    for (const std::string prize : {"EmoteRewards", "HomeRunRewards", "PortraitRewards"})
        tuning.Require(!tuning.All(tiers, "**/" + prize + "?").empty(), tiers, "has no " + prize);
}

void CheckQuests(Inspection& tuning)
{
    for (const Entry& set : tuning.All("kitrules/Quests/*"))
        for (const Entry& pool : tuning.All(set, "Pool?"))
            tuning.Require(pool.Size() >= tuning.One(set, "Count").Number(), pool, "has too few quests to draw from");
}

} // namespace

std::set<std::string> FindTuningFaults(const boost::json::value& documents)
{
    Inspection tuning(documents);
    for (const auto check : {CheckTables, CheckKeys, CheckIndexes, CheckWorlds, CheckStartingCurrency, CheckCards,
                             CheckCrates, CheckBots, CheckOffers, CheckValueBadges, CheckSavings, CheckShownSums,
                             CheckLeagues, CheckEvents, CheckRotations, CheckCosmetics, CheckQuests})
        check(tuning);
    return tuning.Faults();
}

} // namespace content
