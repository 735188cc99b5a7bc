#include "tests/kit/crates/Shopping.h"

namespace kit::test {
namespace {

using namespace testing;

struct Crates : Test {
    template<class... Arguments>
    json::value Ask(std::string_view method, const Arguments&... arguments)
    {
        return kit.Ask("crates_manager", method, arguments...);
    }

    json::value States()
    {
        json::array states;
        for (int slot = 0; slot < 4; ++slot)
            states.push_back(Ask("get_match_win_slot_state", slot, kit.Now()));
        return states;
    }

    void FillSlots(int count)
    {
        while (count-- > 0)
            kit.Command("Debug_AddMatchWinCrate", "three", 0);
    }

    json::value Open(const char* crate)
    {
        kit.Command("Debug_GrantCrate", crate, false);
        return kit.Post();
    }

    int64_t CardsIn(const char* crate, int times)
    {
        for (int i = 0; i < times; ++i)
            kit.Command("Debug_GrantCrate", crate, false);
        return kit.Post().at("totalCardCount").as_int64();
    }

    Kit kit{{.tuning = R"({
        "rank": {"StartingCurrency": {"Premium": 50}},
        "ads": {"AdBonusCrateChance": 1.0, "MatchWinCrateSecondsToReduce": {
            "silver": {"Seconds": 400, "MaxAllowedSeconds": 600}}},
        "gacha": {"Gacha": {"pooled": {"pulls": 4, "items": [
            {"item": "glove_canvas", "type": "Equipment", "chance": 1, "amount": 2},
            {"item": "Fame", "type": "Currency", "chance": 0.5, "amount": [10, 10]},
            {"item": "Event1", "type": "Currency", "chance": 0.5, "amount": 1, "active": false}]}}},
        "kitrules": {
            "Crates": {"FirstMatchWinCrates": [{"Pool": "silver", "CrateKey": "quick"}], "ExtraCardsPerVideo": 2,
                "AdBonusCrate": "quick", "WildCardCrates": ["wild"], "GuaranteeLegendaryMax": 3},
            "Equipment": {"Crates": {"mixed": [1, 0, 2, 0]}},
            "WinTracks": {"ResetInterval": 86400, "Worlds": [{"Crates": [[1, "three"]]},
                {"Crates": [[1, "quick"]], "PaythroughCost": {"Premium": 30}}]}},
        "crates": {
            "CrateTypes": {
                "Free": {"WaitTime": 14400, "StartCrates": 1, "QueueSize": 2, "ByDivision": ["three", "quick"]},
                "HomeRun": {"ByDivision": ["three"]},
                "equipment_ad": {"WaitTime": 3600, "StartCrates": 1, "QueueSize": 1, "ByDivision": ["mixed"]}},
            "HomeRunCrateTarget": 3, "WinTrack": {"RewardThreshold": 2},
            "CardMultiplier": 1.5, "LeagueCardBonus": [0, 0.25],
            "CrateRules": {"DropProbabilityByRank": [[10, 1]], "ClubLeagueDropSchedule": {"4": [[20, 1]]}},
            "MatchWin": {"DropRates": [[1, "silver"]], "CrateKeyByPool": {"silver": ["quick", "three"]},
                "SkipCostByPool": {"silver": {"Premium": 30}}, "UnlockTimeByPool": {"silver": 3000}},
            "Crates": {
                "quick": {"IconAsset": "Free", "UnlockTimeOverride": 5, "SkipCostOverride": {"Premium": 1},
                    "Rewards": {"Currency": {"Fame": 1}}},
                "three": {"IconAsset": "Free", "UnlockTimeOverride": 0, "Rewards": {"Cards": {"Random": {"ROOKIE": 2}}}},
                "wild": {"IconAsset": "Free", "UnlockTimeOverride": 0}, "pooled": {"IconAsset": "Gold"},
                "mixed": {"IconAsset": "Free", "Rewards": {"Tokens": {"ProToken": 4},
                    "Cards": {"Random": {"ROOKIE": 4, "PRO": 2}, "ByCardId": [["Pitcher3", 1]]}}}}}})"_json}};
};

TEST_F(Crates, FreeCratesComeWithTimeUntilTheQueueIsFull)
{
    const auto secondsLeft = [&] { return Ask("get_time_until_next_crate", "Free", kit.Now(), 0).as_int64() / 1e7; };
    EXPECT_LT(secondsLeft(), 0);
    kit.Wait(kHour);
    EXPECT_EQ(Ask("get_crates_to_add_count", "Free", kit.Now()), R"({"count": 1, "remainder": 36000000000})"_json);
    kit.Command("AddFreeCrate");
    EXPECT_EQ(secondsLeft(), 3 * kHour);
    EXPECT_EQ(Ask("get_time_until_next_crate", "Free", kit.Now(), kit.Now() + kHour), 5 * kHour * 10'000'000);

    kit.Wait(kDay);
    kit.Command("AddFreeCrate");
    EXPECT_EQ(Ask("get_crate_current_queue_size", "Free"), 2);
    EXPECT_EQ(Ask("is_crate_slot_available", "Free", kit.Now()), 0);

    kit.Wait(kDay);
    kit.Command("OpenFreeCrate");
    EXPECT_EQ(secondsLeft(), 4 * kHour);
    EXPECT_EQ(kit.Balance("Fame"), 0);
    EXPECT_THAT(kit.Post("OpenFreeCrate"), Includes(R"({"rewardId": "quick", "currency": {"Fame": 1}})"_json));
    EXPECT_EQ(kit.Document("/GameData/User/CalloutState/OpenedFreeCrate"), true);
}

TEST_F(Crates, TheEquipmentCrateCostsAVideoAndItsWaitBeginsWhenItIsOpened)
{
    kit.Command("AddEquipmentAdCrate");
    kit.Wait(kDay);
    kit.Command("OpenEquipmentAdCrate");
    EXPECT_THAT(kit.Post(), Includes(R"({"rewardId": "mixed", "totalEquipmentCount": 3})"_json));
    EXPECT_EQ(kit.Ask("ads_manager", "get_total_video_ads_watched"), 1);

    ExpectRefused(kit, R"(["OpenEquipmentAdCrate"])"_json);
    ExpectRefused(kit, R"(["AddEquipmentAdCrate"])"_json);
    kit.Wait(kHour);
    kit.Command("AddEquipmentAdCrate");
    EXPECT_EQ(Ask("get_crate_current_queue_size", "equipment_ad"), 1);
}

TEST_F(Crates, ACrateOpenedJustBeforeAKillIsRevealedOnceAtTheHub)
{
    kit.Command("AddFreeCrate");
    kit.Command("OpenFreeCrate");
    kit.Relaunch();
    kit.Relaunch();
    EXPECT_EQ(kit.Post(), json::object());
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"), Includes(R"([{"type": 32, "crateKey": "quick"}])"_json));
    EXPECT_THAT(kit.ClaimAtHub(), Includes(R"([{"rewardId": "quick", "currency": {"Fame": 1}}])"_json));
    EXPECT_EQ(kit.Balance("Fame"), 1);
    EXPECT_EQ(Ask("get_crate_current_queue_size", "Free"), 0);
}

TEST_F(Crates, HomeRunsCountOnlyWhileTheirCrateWaits)
{
    PlayMatch(kit, false, 5);
    kit.Command("AddHomeRunCrate");
    PlayMatch(kit, false, 5, "PRACTICE");
    PlayMatch(kit, false, 2);
    ExpectRefused(kit, R"(["OpenHomeRunCrate"])"_json);

    PlayMatch(kit, false, 2);
    EXPECT_EQ(Ask("get_home_run_crate_progress"), 3);
    EXPECT_EQ(Ask("get_home_run_crate_actual_progress"), 4);
    kit.Command("OpenHomeRunCrate");
    EXPECT_EQ(kit.Post().at("rewardId"), "three");
    EXPECT_EQ(Ask("get_home_run_crate_actual_progress"), 0);
    EXPECT_LT(Ask("get_time_until_next_crate", "HomeRun", kit.Now(), 0).as_int64(), 0);
}

TEST_F(Crates, WinsFillTheEmptySlotsWithTheSetCratesFirst)
{
    EXPECT_EQ(PlayMatch(kit, false).at("matchWinCrateReward"), nullptr);
    EXPECT_EQ(PlayMatch(kit, true).at("matchWinCrateReward"), R"({"crateKey": "quick", "crateSlot": 0})"_json);
    EXPECT_EQ(PlayMatch(kit, true).at("matchWinCrateReward"), R"({"crateKey": "three", "crateSlot": 1})"_json);
    EXPECT_THAT(Ask("get_match_win_slot_crate", 0),
                Includes(R"({"PoolKey": "silver", "BaseUnlockTime": 5, "BaseSkipCost": {"Premium": 1}})"_json));
    EXPECT_EQ(Ask("get_match_win_total_unlock_time_for_slot", 1), 3000);

    FillSlots(2);
    EXPECT_EQ(Ask("get_owned_match_win_crates_count"), 4);
    EXPECT_EQ(PlayMatch(kit, true).at("matchWinCrateReward"), nullptr);
}

TEST_F(Crates, OneTimerRunsAtATimeAndVideosImproveItsCrate)
{
    FillSlots(2);
    EXPECT_EQ(States(), "[2, 2, 1, 1]"_json);
    kit.Command("StartMatchWinCrate", 1);
    kit.Command("StartMatchWinCrate", 0);
    EXPECT_EQ(States(), "[3, 4, 1, 1]"_json);
    EXPECT_EQ(Ask("get_started_match_win_timer_slots", kit.Now()), 1);

    for (int video = 0; video < 3; ++video) {
        kit.Command("ReduceMatchWinCrateTimer", 1);
        kit.Command("AddCardsToMatchWinCrate", 1);
    }
    kit.Wait(2399);
    EXPECT_EQ(Ask("get_time_left_for_slot", 1, kit.Now()), R"({"timeLeft": 1.0, "totalTime": 3000.0})"_json);
    ExpectRefused(kit, R"(["OpenMatchWinCrate", 1])"_json);

    kit.Wait(1);
    EXPECT_EQ(States(), "[2, 5, 1, 1]"_json);
    kit.Command("OpenMatchWinCrate", 1);
    EXPECT_EQ(kit.Post().at("totalCardCount"), 5);
    EXPECT_EQ(kit.Balance("Premium"), 50);
    EXPECT_EQ(States(), "[2, 1, 1, 1]"_json);
}

TEST_F(Crates, SkippingCostsItsShareOfTheTimeLeft)
{
    FillSlots(3);
    kit.Command("StartMatchWinCrate", 0);
    kit.Wait(1450);
    EXPECT_EQ(Ask("compute_skip_cost", 0, kit.Now()), R"({"Premium": 16})"_json);
    kit.Command("ForceOpenMatchWinCrate", 0);
    kit.Command("ForceOpenMatchWinCrate", 1);
    EXPECT_EQ(kit.Balance("Premium"), 4);
    ExpectRefused(kit, R"(["ForceOpenMatchWinCrate", 2])"_json);
    EXPECT_EQ(kit.Post("ForceOpenMatchWinCrate").at("totalCardCount"), 6);

    EXPECT_EQ(kit.Command("Debug_OpenMatchWinCrateSlot", 2, true).at("totalCardCount"), 3);
    EXPECT_EQ(kit.Balance("Premium"), 4);
}

TEST_F(Crates, WithADailyOfferCratesUnlockInLineEvenWhileThePlayerIsAway)
{
    FillSlots(4);
    kit.Command("StartMatchWinCrate", 0);
    ExpectRefused(kit, R"(["AddCrateToQueue", 1])"_json);
    kit.Command("DEBUG_StartDailyRewards", "daily_trainer");
    for (const int slot : {3, 2, 1, 3})
        kit.Command("AddCrateToQueue", slot);
    kit.Command("RemoveCrateFromQueue", 2);
    EXPECT_EQ(States(), "[4, 7, 6, 7]"_json);
    EXPECT_EQ(kit.Ask("dailyrewards_manager", "get_crate_queue_index", 1), 1);
    kit.Command("AddCrateToQueue", 2);

    kit.Wait(7000);
    EXPECT_EQ(kit.Ask("dailyrewards_manager", "is_crate_queue_update_required", kit.Now()), 1);
    kit.Command("UpdateQueuedCrates");
    EXPECT_EQ(kit.Ask("dailyrewards_manager", "is_crate_queue_update_required", kit.Now()), 0);
    EXPECT_EQ(States(), "[5, 4, 7, 5]"_json);
    EXPECT_EQ(Ask("get_time_remaining_for_match_win_timer_slot", 1, kit.Now()), 2000);

    kit.Command("ForceOpenMatchWinCrate", 1);
    EXPECT_EQ(Ask("get_time_remaining_for_match_win_timer_slot", 2, kit.Now()), 3000);
    EXPECT_EQ(States(), "[5, 1, 4, 5]"_json);

    FillSlots(1);
    kit.Command("AddCrateToQueue", 1);
    kit.Wait(3500);
    kit.Command("RemoveCrateFromQueue", 1);
    EXPECT_EQ(States(), "[5, 4, 5, 5]"_json);
}

TEST_F(Crates, TheBonusCrateComesOnceAndOnlyForAVideo)
{
    for (const bool watches : {false, true}) {
        FillSlots(1);
        kit.SetBalance("Premium", 30);
        kit.Command("ForceOpenMatchWinCrate", 0);
        EXPECT_EQ(kit.Post().at("canShowAdBonus"), true);
        EXPECT_EQ(Ask("get_ad_bonus_crate_source_keyword"), "ForceMatchWin");

        kit.Command("OpenAdBonusCrate", watches);
        kit.Command("OpenAdBonusCrate", true);
        kit.Post("OpenAdBonusCrate");
        EXPECT_EQ(kit.Balance("Fame"), watches ? 1 : 0);
        EXPECT_EQ(Ask("is_ad_bonus_crate_available"), 0);
        EXPECT_EQ(Ask("get_ad_bonus_crate_source_keyword"), "ForceMatchWin");
    }
}

TEST_F(Crates, PendingCratesOpenTogether)
{
    kit.EditSave(R"({"GameData": {"PendingCrates": {"Crates": [
        {"crate_key": "three", "division": 1, "extra_any_cards": 4, "limit_new_cards": false},
        {"crate_key": "quick"}]}}})"_json);
    EXPECT_EQ(Ask("has_pending_crates"), 1);
    kit.Command("ActuallyOpenPendingCrates");
    EXPECT_THAT(kit.Post(), Includes(R"({"totalCardCount": 7, "currency": {"Fame": 1}})"_json));
    EXPECT_EQ(Ask("has_pending_crates"), 0);
}

TEST_F(Crates, AWinTrackPaysForWinsOrGemsAndStartsAnewEachDay)
{
    PlayMatch(kit, true);
    PlayMatch(kit, false);
    ExpectRefused(kit, R"(["ClaimWinTrackCrate", 1])"_json);
    PlayMatch(kit, true);
    EXPECT_EQ(Ask("get_win_track_paythrough_cost", 1), json::object());
    kit.Command("ClaimWinTrackCrate", 1);
    EXPECT_EQ(kit.Post("ClaimWinTrackCrate").at("rewardId"), "quick");

    kit.Command("PaythroughWinTrackCrate", 1);
    ExpectRefused(kit, R"(["PaythroughWinTrackCrate", 1])"_json);
    kit.Post("PaythroughWinTrackCrate");
    EXPECT_EQ(kit.Balance("Fame"), 2);
    EXPECT_EQ(kit.Balance("Premium"), 20);

    PlayMatch(kit, true);
    kit.Wait(kDay);
    PlayMatch(kit, true);
    EXPECT_EQ(Ask("get_win_track_progress", 1), 1);
    PlayMatch(kit, true);
    kit.Wait(kDay);
    kit.Command("ResetWinTracks");
    EXPECT_EQ(Ask("get_win_track_progress", 1), 0);
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values").as_array(),
                Contains(Includes(R"({"type": 32, "crates": {"quick": 1}})"_json)));
    EXPECT_EQ(Ask("get_win_track_reset_time", kit.Now()), kit.Now() + 12 * kHour);
    EXPECT_EQ(Ask("get_next_win_track_crate_key", 0), "three");
}

TEST_F(Crates, WhereAnUpdateDropsOneAnotherTakesItsPlaceWithAllThatWasDoneForIt)
{
    FillSlots(2);
    kit.Command("StartMatchWinCrate", 1);
    kit.EditSave(R"({
        "GameData": {"Crates": {"AdBonusCrateKey": "three", "CrateQueues": {"Free": {"crates": ["three"]}}}},
        "KitData": {"WinTracks": {"Worlds": [{"Progress": 0, "Key": "quick"}, {"Progress": 2, "Key": "three"}]}}})"_json);
    json::value slot = Ask("get_match_win_slot_crate", 1);
    kit.InstallUpdate(R"({"kitrules": {"WinTracks": {"Worlds": [{"Crates": [[1, "quick"]]}]}},
        "crates": {"Crates": {"three": null}, "CrateTypes": {"Free": {"ByDivision": ["quick"]}},
            "MatchWin": {"CrateKeyByPool": {"silver": ["mixed"]}}}})"_json);

    slot.at("Key") = "mixed";
    EXPECT_EQ(Ask("get_match_win_slot_crate", 1), slot);
    EXPECT_EQ(States(), "[3, 4, 1, 1]"_json);
    for (const char* command : {"OpenAdBonusCrate", "OpenFreeCrate", "ClaimWinTrackCrate"}) {
        kit.Command(command, 1);
        EXPECT_EQ(kit.Post(command).at("rewardId"), "quick") << command;
    }
}

TEST_F(Crates, ThePreviewIsWhatACrateHoldsAndTheLeaguesAddTheirShares)
{
    EXPECT_EQ(Ask("get_guaranteed_cards_by_rarity", "mixed"), R"({"TotalCards": 13, "TotalEquipmentCards": 3, "Cards": [
        {"CardType": 0, "Count": 6, "Rarity": 1}, {"CardType": 0, "Count": 4, "Rarity": 2},
        {"CardType": 1, "Count": 1, "Rarity": 0}, {"CardType": 1, "Count": 2, "Rarity": 2}]})"_json);
    EXPECT_EQ(Ask("get_total_card_count", "mixed", true), 17);
    EXPECT_THAT(Open("mixed"), Includes(R"({"totalCardCount": 10, "totalEquipmentCount": 3})"_json));
    EXPECT_EQ(Ask("contains_card_rarity", 0, "4"), 0);
    EXPECT_EQ(Ask("contains_card_rarity", 3, "4"), 1);

    kit.EditSave(R"({"GameData": {"WeeklyLeagueIndex": 1}})"_json);
    EXPECT_THAT(CardsIn("three", 40), AllOf(Gt(140), Lt(160)));
    kit.EditSave(R"({"KitData": {"Club": {"Attributes": {"Division": 4}}}})"_json);
    EXPECT_THAT(CardsIn("three", 40), AllOf(Gt(290), Lt(310)));
}

TEST_F(Crates, TheFirstCardsAreOfDifferentPlayers)
{
    std::set<std::string> players;
    for (int crate = 0; crate < 3; ++crate) {
        const json::value answer = Open("three");
        for (const auto& card : answer.at("cards").as_object())
            players.insert(card.key());
    }
    EXPECT_GE(players.size(), 3);
}

TEST_F(Crates, AWildCardCrateKeepsItsPromiseOfALegend)
{
    EXPECT_EQ(Ask("get_crate_bonus_type", "wild"), "WildCard");
    EXPECT_EQ(CardsIn("wild", 2), 0);
    Open("three");
    EXPECT_EQ(Ask("get_guarantee_legendary_count"), 2);
    const std::string card(Open("wild").at("grantedCardsOrder").at(0).as_string());
    EXPECT_EQ(kit.Tuning("cards", "/Cards/" + card + "/Rarity"), 4);
    EXPECT_EQ(Ask("get_guarantee_legendary_count"), 0);
}

TEST_F(Crates, APoolTakesThePlaceOfItsCratesContents)
{
    EXPECT_EQ(Ask("crate_uses_gacha", "pooled"), 1);
    EXPECT_EQ(kit.Ask("gacha_manager", "has_pool", "three"), 0);
    EXPECT_THAT(kit.Ask("gacha_manager", "dump_pool", "pooled"), Includes(R"({"pulls": 4, "items": [
        {"active": true, "featured": false, "chance": 1.0}, {"amount": [10, 10]}, {"active": false}]})"_json));
    EXPECT_EQ(Ask("get_guaranteed_equipments", "pooled"),
              R"({"Equipments": [{"EquipmentID": "glove_canvas", "Count": 2}]})"_json);
    EXPECT_THAT(Open("pooled"),
                Includes(R"({"crateVisualKey": "Gold", "totalEquipmentCount": 2, "currency": {"Fame": 30}})"_json));

    kit.Command("Debug_GrantGacha", "pooled", false);
    EXPECT_THAT(kit.Post(), Includes(R"({"totalEquipmentCount": 2, "currency": {"Fame": 30}})"_json));
}

TEST_F(Crates, RefusalsChangeNothing)
{
    const json::value calls = R"([["OpenFreeCrate"], ["OpenEquipmentAdCrate"], ["OpenAdBonusCrate", 1],
        ["StartMatchWinCrate", 0], ["StartMatchWinCrate", 9], ["OpenMatchWinCrate", -1], ["ForceOpenMatchWinCrate", 0],
        ["ReduceMatchWinCrateTimer", 0], ["AddCardsToMatchWinCrate", 4], ["DEBUG_AddCrateToQueue", 0],
        ["ClaimWinTrackCrate", 7], ["PaythroughWinTrackCrate", 0], ["PaythroughWinTrackCrate", -1],
        ["Debug_GrantGacha", "three", 0]])"_json;
    for (const json::value& call : calls.as_array())
        ExpectRefused(kit, call);
}

TEST(ContentCrates, EveryOneOpens)
{
    Kit kit;
    kit.Command("Debug_GrantAllCrates", false);
    EXPECT_EQ(kit.Post("FinishGameModeMatch").at("packaged").as_array().size(),
              kit.Tuning("crates", "/Crates").as_object().size());
}

} // namespace
} // namespace kit::test
