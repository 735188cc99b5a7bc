#include "tests/kit/Kit.h"

namespace kit::test {
namespace {

using namespace testing;

// Figures of the tests' own, over whatever the content says. A card can use 5 copies, a piece of equipment 1.
json::value SmallGame()
{
    json::value tuning = R"({
        "rank": {"TeamLevel": {"XPLevels": [0, 10, 30, 60], "CrateRewards": ["", "coins", "coins", ""]}},
        "bats": {"SeasonBatSchedule": {"ActiveSchedule": "test", "Schedules": {"test": {"Repeat": true,
            "Start": "2025-01-06T13:00:00+01:00", "Duration": 60, "Interval": 40, "Order": ["ash", "birch"]}}},
            "BatConsumables": {"ash": {}, "birch": {}}},
        "cards": {
            "Cards": {
                "near": {"Rarity": 2, "Division": 1}, "far": {"Rarity": 2, "Division": 3},
                "banned": {"Rarity": 2, "Division": 1}, "off": {"Rarity": 2, "Division": 1, "Enabled": false},
                "plain": {"Rarity": 1, "Division": 1}, "star": {"Rarity": 4, "Division": 3}},
            "PlayersInCrateBlacklist": ["banned"],
            "DuplicateCardConversionRate": [{}, {"RookieExchange": 1}, {"Fame": 10}, {}, {}]},
        "equipment": {"Equipment": {"cap": {"Rarity": 0, "Enabled": true, "EquipmentType": "Helmet"}}},
        "kitrules": {"Cards": {"ExchangeCostByRarity": [0, 4]}, "Equipment": {"Crates": {"mixed": [2]},
            "SurplusRates": [{"Fame": 3}]}, "Crates": {"Choices": {"pick": {"Rarity": 2, "Amount": 3}}},
            "Cosmetics": {"SurplusRate": {"Fame": 9, "Premium": 0}, "Portraits": {"oak": {}, "elm": {}, "fir": {}},
                "Emotes": {"wink": {}}, "HomeRunCelebrations": {"sparks": {}}, "BallTrails": {"smoke": {}}}},
        "boosts": {"Boosts": {"wind": {"Enabled": false}}},
        "crates": {"Crates": {
            "coins": {"IconAsset": "Free", "Rewards": {"Currency": {"Fame": 1}}},
            "legend": {"IconAsset": "Gold", "Rewards": {"Cards": {"Random": {"LEGENDARY": 1}}}},
            "mixed": {"IconAsset": "Gold", "Rewards": {
                "Cards": {"Random": {"PRO": 7}, "ByCardId": [["plain", 2]], "ChanceCards": [
                    {"Chance": 1, "CardId": "plain", "Grant": [1, 1]}, {"Chance": 0, "CardId": "star", "Grant": [1, 1]}]},
                "Tokens": {"ProToken": 2}, "BatRewards": {"ash": 1},
                "ChanceTokens": [{"Chance": 1, "Token": "ProToken", "Grant": [3, 3]}]}},
            "pick": {"IconAsset": "Free", "Rewards": {}},
            "range": {"IconAsset": "Free", "Rewards": {"CurrencyRandom": {"Event1": [1, 3]}}}}}})"_json;

    json::object& cards = tuning.at("cards").as_object();
    cards["UpgradeRequirements"] = json::array(5, R"([{"Duplicates": 0}, {"Duplicates": 2}, {"Duplicates": 3}])"_json);
    tuning.at("equipment").as_object()["UpgradeRequirements"] =
        json::array(4, R"([{"Duplicates": 0}, {"Duplicates": 1}])"_json);
    for (auto& card : cards["Cards"].as_object())
        card.value().as_object().insert({{"Enabled", true}, {"Position", 0}, {"SalaryCost", 1}});

    // Nothing of the content's own may come out of a crate.
    for (const auto& [root, list] : {std::pair{"cards", "Cards"}, {"equipment", "Equipment"}}) {
        const json::value theirs = json::parse(ReadFile(ProgramFolder() / "content/tuning" / root += ".json"));
        for (const auto& item : theirs.at(list).as_object())
            tuning.at(root).at(list).as_object()[item.key()] = json::object{{"Enabled", false}};
    }
    return tuning;
}

struct Rewards : Test {
    void SetPending(const json::value& entries)
    {
        kit.EditSave({{"GameData", {{"PendingRewards", {{"pending", entries}}}}}});
    }

    json::value Receive(json::value contents)
    {
        contents.as_object().insert({{"id", "gift"}, {"type", 32}});
        SetPending(json::array(1, contents));
        kit.Command("ClaimPendingReward", "gift");
        return kit.Post("ClaimPendingReward");
    }

    json::value Open(const char* crate)
    {
        kit.Command("Debug_GrantCrate", crate, false);
        return kit.Post("Debug_GrantCrate");
    }

    Kit kit{{.tuning = SmallGame()}};
};

TEST_F(Rewards, EveryKindReachesTheDocumentAndTheAnswer)
{
    json::value answer = Receive(R"({"currency": {"Fame": 4}, "cards": {"near": 2, "plain": 1},
        "equipment": {"cap": 1}, "bats": {"ash": 3}, "boosts": {"wind": 2}, "emotes": {"wink": 1},
        "portraits": {"oak": 1}, "homeRuns": {"sparks": 1}, "ballTrails": {"smoke": 1}, "salaryCapIncrease": 2,
        "clubMedals": 6, "crates": {"coins": 2}, "crateVisualKeyOverride": "Own"})"_json);

    EXPECT_EQ(answer.as_object().erase("receipt"), 1);
    EXPECT_EQ(answer,
              R"({"currency": {"Fame": 6}, "rewardId": "coins", "crateVisualKey": "Own", "canShowAdBonus": false,
        "cards": {"near": {"isNew": true, "count": 2}, "plain": {"isNew": true, "count": 1}},
        "equipment": {"cap": {"isNew": true, "count": 1}}, "bats": {"ash": 3}, "boosts": {"wind": 2},
        "emotes": {"wink": 1}, "portraits": {"oak": 1}, "homeRuns": {"sparks": 1}, "ballTrails": {"smoke": 1},
        "salaryCapIncrease": 2, "clubmedals": 6, "grantedCardsOrder": ["plain", "near"], "grantedEquipmentOrder": ["cap"],
        "totalCardCount": 3, "totalEquipmentCount": 1, "totalBats": 3, "totalEmotes": 1, "totalPortraits": 1,
        "totalHomeRuns": 1, "totalBallTrails": 1})"_json);
    EXPECT_THAT(kit.Document(), Includes(R"({
        "GameData": {"Currency": {"balance": {"Fame": 6}}, "Bats": {"Owned": {"ash": 3}},
            "Cards": {"Owned": {"near": {"CardId": "near", "Level": 1, "Duplicates": 2}}}},
        "KitData": {"Equipment": {"Owned": {"cap": {"Level": 1, "Duplicates": 1, "New": true}}}, "Queue": [],
            "Boosts": {"Purchases": {"wind": 2}}, "Cards": {"AdditionalSalaryCap": 2}, "ClubMedals": 6,
            "Cosmetics": {"Emotes": {"New": ["wink"]}, "Portraits": {"Owned": ["oak"]},
                "HomeRunCelebrations": {"Owned": ["sparks"]}, "BallTrails": {"Owned": ["smoke"]}}}})"_json));
}

TEST_F(Rewards, AreToldOfAgainButNotGrantedAgainUntilThePlayerHasSeenThem)
{
    json::value told = Receive(R"({"bats": {"ash": 3}, "currency": {"Fame": 1}})"_json);
    for (int launch = 0; launch < 2; ++launch) {
        ASSERT_TRUE(kit.Relaunch());
        const json::array atHub = kit.ClaimAtHub();
        ASSERT_EQ(atHub.size(), 1);
        EXPECT_EQ(atHub[0].at("bats"), told.at("bats"));
        told = atHub[0];
    }
    kit.Command("ConfirmSeenReward", told.at("receipt"));
    ASSERT_TRUE(kit.Relaunch());
    EXPECT_THAT(kit.ClaimAtHub(), IsEmpty());
    EXPECT_EQ(kit.Document("/GameData/Bats/Owned/ash"), 3);
    EXPECT_EQ(kit.Balance("Fame"), 1);
}

TEST_F(Rewards, CopiesBeyondTheTopLevelArePaidOut)
{
    kit.EditSave(R"({"GameData": {"Cards": {"Owned": {"near": {"Level": 2, "Duplicates": 1}}}}})"_json);
    EXPECT_THAT(Receive(R"({"cards": {"near": 5}, "equipment": {"cap": 3}})"_json), Includes(R"({
        "cards": {"near": {"isNew": false, "count": 2}}, "totalCardCount": 5, "totalEquipmentCount": 3,
        "maxdupecardreward": {"near": {"reward_amount": {"Fame": 30}, "count": 3}},
        "maxdupeequipmentreward": {"cap": {"reward_amount": {"Fame": 6}, "count": 2}}, "currency": {"Fame": 36}})"_json));
    EXPECT_EQ(kit.Document("/GameData/Cards/Owned/near/Duplicates"), 3);
    EXPECT_EQ(kit.Balance("Fame"), 36);
}

TEST_F(Rewards, AnotherLookComesForOneThatIsOwnedAndCurrencyOnceThereIsNone)
{
    json::array owned;
    for (const json::value all = kit.Tuning("kitrules", "/Cosmetics/Portraits"); const auto& portrait : all.as_object())
        if (portrait.key() != "elm" && portrait.key() != "fir")
            owned.emplace_back(portrait.key());
    kit.EditSave({{"KitData", {{"Cosmetics", {{"Portraits", {{"Owned", owned}}}}}}}});
    EXPECT_THAT(Receive(R"({"portraits": {"oak": 1, "elm": 1}})"_json),
                Includes(R"({"portraits": {"elm": 1, "fir": 1}, "totalPortraits": 2, "currency": {}})"_json));
    EXPECT_THAT(Receive(R"({"portraits": {"oak": 1}})"_json),
                Includes(R"({"totalPortraits": 0, "currency": {"Fame": 9}})"_json));
}

// Of "plain" 5 copies are useful, and 4 more buy a card of the next rarity.
TEST_F(Rewards, SurplusCopiesAndTokensFillABarThatBuysTheNextRarity)
{
    EXPECT_THAT(Receive(R"({"cards": {"plain": 8}})"_json), Includes(R"({"totalCardCount": 8, "currency": {},
        "cards": {"plain": {"count": 5}},
        "maxdupecardreward": {"plain": {"reward_amount": {"RookieExchange": 3}, "count": 3}}})"_json));
    EXPECT_EQ(kit.Balance("RookieExchange"), 3);

    EXPECT_THAT(Receive(R"({"currency": {"RookieToken": 6}})"_json), Includes(R"({"currency": {},
        "maxdupecardreward": {"RookieToken": {"count": 6}},
        "exchangecardrewards": {"RookieToken": {"exchange_card": "near", "count": 2, "isNew": true}}})"_json));
    EXPECT_EQ(kit.Balance("RookieExchange"), 1);
    EXPECT_EQ(kit.Document("/GameData/Cards/Owned/near/Duplicates"), 2);
}

TEST_F(Rewards, TheSeasonsBatFollowsItsRotation)
{
    for (const auto& [seconds, bat] : {std::pair{99, "ash"}, {1, "birch"}, {100, "ash"}}) {
        kit.Wait(seconds);
        EXPECT_EQ(Receive(R"({"bats": {"season_bat": 1}})"_json).at("bats"), (json::object{{bat, 1}}));
    }
}

TEST_F(Rewards, EachTeamLevelLeavesItsCrateAndXpEndsAtTheTop)
{
    kit.Command("Debug_AddTeamXP", 30);
    EXPECT_EQ(kit.Document("/GameData/Cards/CardUpgradeProgress/XP"), R"({"Level": 2, "NextLevelTarget": 60})"_json);
    EXPECT_THAT(kit.Command("Debug_GrantCurrency", "XP", "100"), Includes(R"({"currency": {"XP": 30}})"_json));
    EXPECT_EQ(kit.Document("/GameData/Cards/CardUpgradeProgress/XP"), R"({"Level": 3, "NextLevelTarget": 60})"_json);

    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"),
                Includes(R"([{"id": "1_coins", "type": 4, "crateKey": "coins"}, {"id": "2_coins"}])"_json));
    kit.Command("ClaimPendingReward", "2_coins");
    EXPECT_EQ(kit.Post().at("currency"), R"({"Fame": 1})"_json);
}

TEST_F(Rewards, ABalanceStopsAtZeroAndKeepsItsKey)
{
    kit.SetBalance("Fame", 5);
    EXPECT_EQ(kit.Command("Debug_GrantCurrency", "Fame", "-9").at("currency"), R"({"Fame": -5})"_json);
    EXPECT_EQ(kit.Ask("currencies_core", "get_dict").at("Fame"), 0);
}

TEST_F(Rewards, AnEntryIsClaimedOnceAndTheOlderOfTwoFirst)
{
    SetPending(
        R"([{"id": "pack", "type": 2, "currency": {"Fame": 1}}, {"id": "pack", "type": 2, "currency": {"Fame": 10}},
                   {"id": "both", "type": 4352}])"_json);
    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", 4096, json::object()), 1);

    EXPECT_THAT(kit.Command("ClaimPendingReward", "pack"),
                Includes(R"({"rewardSource": {"currency": {"Fame": 1}}})"_json));
    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", 2 | 256, json::object()), 2);
    kit.Command("ClaimPendingReward", "pack");
    EXPECT_EQ(kit.Command("ClaimPendingReward", "pack"), json::object());
    EXPECT_EQ(kit.Post().at("currency"), R"({"Fame": 11})"_json);
}

TEST_F(Rewards, AStartLeavesForTheHubWhatNoScreenWouldClaimAnyMore)
{
    constexpr int64_t kAbandoned = 1 | 8 | 16 | 128 | 256 | 512 | 2048 | 16384;
    json::array entries;
    for (int64_t type = 1; type <= 16384; type *= 2)
        entries.push_back({{"id", std::to_string(type)}, {"type", type}, {"currency", json::object{{"Fame", type}}}});
    SetPending(entries);
    kit.Relaunch();

    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", kAbandoned), 0);
    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", 32), 9);
    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", ~0), 15);
    EXPECT_EQ(kit.Post(), json::object());
}

TEST_F(Rewards, AnUnknownCardFailsItsCommandAndNotEveryPost)
{
    json::value crates = kit.Tuning("crates");
    crates.at_pointer("/Crates/mixed/Rewards/Cards/ByCardId/0/0") = "nobody";
    WriteFile(kit.folder / "tuning/crates.json", json::serialize(crates));
    EXPECT_EQ(Receive(R"({"crates": {"mixed": 1}})"_json), json::object());
    EXPECT_THAT(kit.TakeErrors(), Contains(HasSubstr("tuning.cards.Cards.nobody")));
    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", 32), 1);
}

TEST_F(Rewards, AChoiceWaitsUntilOneOfItsTwoIsPicked)
{
    kit.EditSave(R"({"GameData": {"Trophies": {"CurrentWorldIndex": 3}}})"_json);
    const json::value answer = Open("pick");
    const std::string id = answer.at("choiceCards").as_object().begin()->key();

    EXPECT_EQ(kit.Command("ClaimPendingChoiceReward", id, "star"), json::object());
    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", 8192), 1);
    kit.Command("ClaimPendingChoiceReward", id, "far");
    EXPECT_EQ(kit.Post().at("cards"), R"({"far": {"isNew": true, "count": 3}})"_json);
    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", 8192), 0);
}

TEST_F(Rewards, OfAChoiceThatWasPutOffAnUpdateLeavesWhatItStillKnows)
{
    SetPending(R"([
        {"id": "open", "type": 8192, "choiceCards": [{"choice1": "near", "choice2": "far", "amount": 2}]},
        {"id": "cards", "type": 8192, "choiceCards": [{"choice1": "retired", "choice2": "far", "amount": 2}]},
        {"id": "bats", "type": 8192, "choiceBats": [{"choice1": "comet_bat", "choice2": "retired", "amount": 1}]},
        {"id": "none", "type": 8192, "choiceCards": [{"choice1": "retired", "choice2": "lost", "amount": 2}]}])"_json);
    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", 8192), 1);
    const json::array delivered = kit.ClaimAtHub();
    ASSERT_THAT(delivered, SizeIs(3));
    EXPECT_EQ(delivered[1].at("cards"), R"({"far": {"isNew": true, "count": 2}})"_json);
    EXPECT_EQ(delivered[2].at("bats"), R"({"comet_bat": 1})"_json);
    EXPECT_EQ(kit.Document("/KitData/Withheld/cards"), R"({"lost": 2})"_json);
}

TEST_F(Rewards, OfWhatWaitsAnUpdateHidesOnlyWhatItDrops)
{
    SetPending(R"([
        {"id": "bought", "type": 32, "bats": {"retired": 30, "ash": 2}, "boosts": {"retired": 5},
            "emotes": {"retired": 1}, "ballTrails": {"retired": 1}},
        {"id": "told", "type": 1, "answer": {"equipment": {"retired": {"isNew": true, "count": 1}}, "bats": {"ash": 1}}},
        {"id": "told all", "type": 1, "answer": {"cards": {"retired": {"isNew": true, "count": 1}}}}])"_json);
    const json::array delivered = kit.ClaimAtHub();
    ASSERT_THAT(delivered, SizeIs(2));
    EXPECT_EQ(delivered[0].at("bats"), R"({"ash": 2})"_json);
    EXPECT_FALSE(delivered[0].as_object().contains("boosts"));
    EXPECT_EQ(delivered[1], R"({"bats": {"ash": 1}})"_json);

    kit.InstallUpdate(
        R"({"bats": {"BatConsumables": {"retired": {}}}, "boosts": {"Boosts": {"retired": {"Enabled": false}}}})"_json);
    EXPECT_THAT(kit.ClaimAtHub(), Contains(Includes(R"({"bats": {"retired": 30}, "boosts": {"retired": 5}})"_json)));
}

TEST_F(Rewards, ACrateHoldsWhatItsTuningPromisesFromTheCardsWithinReach)
{
    const json::value answer = Open("mixed");
    EXPECT_THAT(answer, Includes(R"({"rewardId": "mixed", "crateVisualKey": "Gold", "bats": {"ash": 1},
        "grantedCardsOrder": ["plain", "near"], "cards": {"plain": {"count": 3}}, "totalCardCount": 10,
        "totalEquipmentCount": 2, "currency": {"ProToken": 5}})"_json));
    // No legend is within reach, but the crate promised one.
    EXPECT_EQ(Open("legend").at("grantedCardsOrder"), R"(["star"])"_json);
}

TEST_F(Rewards, WhatHasLeftTheTuningLocksNobodyOutAndComesBackWithIt)
{
    const int64_t before = kit.Balance("Fame");
    kit.EditSave(R"({
        "GameData": {"PendingRewards": {"pending": [
            {"id": "abandoned", "type": 512, "crates": {"gone": 1}, "currency": {"Fame": 1}},
            {"id": "bought", "type": 2, "crates": {"gone": 1, "coins": 1}, "equipment": {"lost_cap": 1}}]}},
        "KitData": {"LastQueued": 1, "Queue": [{"Number": 1, "Rewards": {"cards": {"retired": 1}}}]}})"_json);
    EXPECT_EQ(kit.ClaimAtHub().size(), 2);
    EXPECT_EQ(kit.Balance("Fame"), before + 2);

    json::value crates = kit.Tuning("crates");
    crates.at("Crates").as_object()["gone"] = json::value(crates.at("Crates").at("coins"));
    WriteFile(kit.folder / "tuning/crates.json", json::serialize(crates));
    kit.Relaunch();
    kit.Relaunch();
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"), Includes(R"([{"crates": {"gone": 2}}])"_json));
}

TEST_F(Rewards, DrawsReachBothEndsOfARangeAndRepeatFromTheSameSeed)
{
    const auto drawMany = [&] {
        kit.Command("Debug_SetRandomSeedBase", "base");
        std::string amounts;
        while (amounts.size() < 25)
            amounts += json::serialize(Open("range").at("currency").at("Event1"));
        return amounts;
    };
    const std::string amounts = drawMany();
    EXPECT_THAT(amounts, AllOf(MatchesRegex("[1-3]+"), HasSubstr("1"), HasSubstr("3")));
    EXPECT_EQ(drawMany(), amounts);
}

TEST_F(Rewards, APostDeliversWhatWasQueuedBeforeItWhenItAnswers)
{
    kit.Command("Debug_GrantCrate", "coins", true);
    kit.Command("Debug_GrantCrate", "coins", false);
    kit.Call("PostBulkCommands", 1, "OpenFreeCrate");
    kit.Command("Debug_GrantCrate", "legend", false);
    EXPECT_EQ(kit.Balance("Fame"), 0);

    EXPECT_THAT(kit.Post(), Includes(R"({"rewardId": "legend", "canShowAdBonus": false})"_json));
    EXPECT_THAT(kit.replies.find(1)->second.node,
                Includes(R"({"currency": {"Fame": 2}, "totalCardCount": 0, "canShowAdBonus": true})"_json));
    EXPECT_EQ(kit.Balance("Fame"), 2);
    EXPECT_EQ(kit.Post(), json::object());
}

TEST_F(Rewards, TheEndOfAnEventMatchGetsOnePackageForEachCrate)
{
    kit.Command("Debug_GrantCrate", "legend", false);
    kit.Command("Debug_GrantCrate", "coins", false);
    EXPECT_THAT(kit.Post("FinishBossHuntMatch"),
                Includes(R"({"packaged": [{"rewardId": "legend"}, {"rewardId": "coins"}]})"_json));
}

TEST_F(Rewards, PostsThatCannotShowThemLeaveThemForTheNextStart)
{
    kit.Command("Debug_GrantCrate", "coins", false);

    EXPECT_EQ(kit.Post("AppDidLoseFocus"), json::object());
    _QSDK_NimbusBulkCommandQueue_PostCommandsNoCallback("AnyReason", "");
    _QSDK_NimbusBulkCommandQueue_SetNetworkPaused(true);
    EXPECT_EQ(kit.Post(), json::object());
    _QSDK_NimbusBulkCommandQueue_SetNetworkPaused(false);
    kit.Call("DebugCommandError", "GameError");
    EXPECT_FALSE(kit.Request("PostBulkCommands", "OpenFreeCrate").success);
    EXPECT_THAT(kit.TakeErrors(), ElementsAre(HasSubstr("HandleNimbusError")));
    kit.Call("NimbusBulkCommand_BlockQueue", true);
    EXPECT_FALSE(kit.Request("PostBulkCommands", "OpenFreeCrate").success);
    EXPECT_EQ(kit.Balance("Fame"), 0);

    kit.Boot();
    EXPECT_EQ(kit.Post(), json::object());
    EXPECT_THAT(kit.ClaimAtHub(), Includes(R"([{"rewardId": "coins", "currency": {"Fame": 1}}])"_json));
}

} // namespace
} // namespace kit::test
