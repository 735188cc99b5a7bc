#include "tests/kit/events/Events.h"

namespace kit::test {
namespace {

using namespace testing;

Options WithBoss()
{
    return WithEvent("BossHunt", "boss", R"({"bosshunt": {"VideoBoostData": {"MaxBoostTime": 500},
        "BossHunts": {"boss": {"GameplayData": {"BossHealth": 100}, "Difficulties": {"Rookie": {
            "RequiredTeamLevel": 0, "EntryCost": {"Event1": 1},
            "Rewards": [{"BossHealth": 0, "RewardCrate": "gold"}, {"BossHealth": 50, "RewardCrate": "silver"},
                        {"BossHealth": 75, "RewardCrate": "bronze"}]}}}}}})"_json);
}

json::value Hunt(Kit& kit)
{
    return kit.Ask("game_modes_core", "get_participating_game_mode", "BossHunt");
}

std::vector<std::string> Attack(Kit& kit, double damage, bool isClubHunt = false)
{
    kit.Command("StartBossHuntMatch", isClubHunt);
    kit.Command("FinishBossHuntMatch", damage, isClubHunt);
    return PackagedCrates(kit, "FinishBossHuntMatch");
}

TEST(BossHunt, DamagePaysEachThresholdOnce)
{
    Kit kit(WithBoss());
    kit.Command("EnterBossHuntEvent", RunningEventId(kit), "boss", "Rookie");
    EXPECT_THAT(Attack(kit, 100), IsEmpty()) << "the match was not paid for";

    kit.SetBalance("Event1", 4);
    EXPECT_THAT(Attack(kit, 25), ElementsAre("bronze"));
    EXPECT_THAT(Attack(kit, 24.5), IsEmpty());
    kit.Command("EnterBossHuntEvent", RunningEventId(kit), "boss", "Rookie");
    EXPECT_EQ(Hunt(kit).at("RemainingBossHealth"), 51);
    EXPECT_THAT(Attack(kit, 900), ElementsAre("silver", "gold"));
    EXPECT_THAT(Attack(kit, 900), IsEmpty());
    EXPECT_EQ(Hunt(kit).at("RemainingBossHealth"), 0);
    EXPECT_EQ(kit.Balance("Event1"), 1);

    kit.Command("Debug_ClearBossHuntState");
    EXPECT_EQ(Hunt(kit).at("EventId"), "");
}

TEST(BossHunt, AMatchThatWasOverCountsThoughTheProgramEndedBeforeItsResults)
{
    Kit kit(WithBoss());
    kit.SetBalance("Event1", 4);
    kit.Command("EnterBossHuntEvent", RunningEventId(kit), "boss", "Rookie");
    for (const bool isOver : {false, true}) {
        kit.Command("StartBossHuntMatch", 0);
        if (isOver)
            kit.Command("DecideBossHuntMatch", 30);
        kit.Relaunch();
        EXPECT_EQ(Hunt(kit).at("RemainingBossHealth"), isOver ? 70 : 100);
        EXPECT_EQ(kit.Ask("game_modes_manager", "has_boss_hunt_match_in_progress"), isOver ? 0 : 1);
    }
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"),
                Includes(R"([{"type": 32, "crateKey": "bronze"}])"_json));
    EXPECT_THAT(Attack(kit, 20), ElementsAre("silver"));
}

TEST(BossHunt, WhoseDifficultyAnUpdateDropsMayChooseAnother)
{
    Kit kit(WithBoss());
    kit.Command("EnterBossHuntEvent", RunningEventId(kit), "boss", "Rookie");
    json::value rules = kit.Tuning("bosshunt");
    json::value& difficulties = rules.at_pointer("/BossHunts/boss/Difficulties");
    difficulties = {{"New", difficulties.at("Rookie")}, {"Rookie", nullptr}};
    kit.InstallUpdate({{"bosshunt", rules}});
    kit.Command("EnterBossHuntEvent", RunningEventId(kit), "boss", "New");
    EXPECT_THAT(Hunt(kit), Includes(R"({"Difficulty": "New", "RemainingBossHealth": 100})"_json));
}

TEST(BossHunt, VideosGiveOneSecondChanceAMatchAndALimitedBoost)
{
    Kit kit(WithBoss());
    kit.SetBalance("Event1", 2);
    kit.Command("EnterBossHuntEvent", RunningEventId(kit), "boss", "Rookie");
    for (const char* answer : {"WatchBossHuntSecondChanceAd", "DismissBossHuntSecondChanceAd"}) {
        kit.Command("StartBossHuntMatch", 0);
        EXPECT_EQ(kit.Command("ShouldShowBossHuntSecondChanceAd").at("shouldShow"), 1);
        kit.Command(answer);
        EXPECT_EQ(kit.Command("ShouldShowBossHuntSecondChanceAd").at("shouldShow"), 0);
    }
    for (const int64_t secondsLeft : {200, 400, 500}) {
        kit.Command("AddVideoDamageBoostTime", 2'000'000'000);
        EXPECT_EQ(Hunt(kit).at("VideoBoostEndTime"), kit.Now() + secondsLeft);
    }
    EXPECT_EQ(kit.Ask("ads_manager", "get_total_video_ads_watched"), 4);
}

Options WithClubBosses(const char* memberMatches)
{
    json::value tuning = R"({"kitrules": {"ClubBossHunt": {
        "MinimumContribution": 2, "MemberDamagePerMille": [10, 10], "Events": {"row": [{
            "BossHealth": 100, "MascotCount": 2, "EntryCost": {"Regular": 1},
            "Rewards": [{"BossHealth": 0, "RewardCrate": "gold"}, {"BossHealth": 50, "RewardCrate": "bronze"}]}]}}}})"_json;
    tuning.at_pointer("/kitrules/ClubBossHunt").as_object()["MemberMatches"] = json::parse(memberMatches);
    return WithEvent("ClanBossHunt", "row", tuning);
}

void JoinAndEnter(Kit& kit, const char* club)
{
    kit.Command("Debug_AddTeamXP", 1000);
    EXPECT_EQ(kit.Request("UpdateClan", "Join", club, json::serialize(json::object{{"ClanId", club}})).error, "0");
    kit.Command("EnterClanBossHuntEvent");
}

json::value ClubState(Kit& kit)
{
    return kit.Request("GetClanBossHuntState").node.at("ClanBossHuntState");
}

json::value Claim(Kit& kit)
{
    kit.Command("ClaimClanBossHuntNextReward");
    return kit.Post("ClaimBossHuntNextReward").as_object()["rewardId"];
}

// The crates of each message about a hunt that is over.
json::value Mailed(Kit& kit)
{
    kit.Request("RetrieveInbox", 0, false);
    json::array crates;
    const json::value messages = kit.Call("Inbox_GetRewardMessages", false);
    for (const json::value& message : messages.as_array())
        if (message.at_pointer("/Payload/Title") == "INBOX_CLUB_HUNT_TITLE")
            crates.push_back(message.at_pointer("/Payload/Parameters/Rewards/crates"));
    return crates;
}

TEST(ClubBossHunt, RewardsFollowTheClubsDamageAndStayWithTheFirstClub)
{
    Kit kit(WithClubBosses("[0, 0]"));
    kit.Command("EnterClanBossHuntEvent");
    EXPECT_EQ(ClubState(kit).at("EventKey"), "") << "no club";
    JoinAndEnter(kit, "club_willow");
    EXPECT_THAT(kit.Ask("game_modes_core", "get_participating_game_mode", "ClanBossHunt"),
                Includes({{"EventId", RunningEventId(kit)}, {"Difficulty", "0"}}));
    EXPECT_EQ(kit.Ask("game_modes_manager", "get_clan_boss_hunt_difficulty_key_for_division", "row", 4), "0");
    EXPECT_EQ(kit.Ask("game_modes_manager", "get_clan_boss_health", "row", "0"), 100);

    Attack(kit, 60, true);
    EXPECT_EQ(Claim(kit), nullptr) << "one match is too few";
    Attack(kit, 70, true);
    const json::value state = ClubState(kit);
    EXPECT_THAT(state, Includes(R"({"EventKey": "row", "TotalContributions": [100, 30],
        "ContributionRecord": [{"Contribution": 60}, {"Contribution": 70}]})"_json));
    EXPECT_EQ(state.at("Contributors").at(kit.TeamId()),
              R"({"PointContributions": [100, 30], "ContributionCount": [2, 0]})"_json);
    EXPECT_THAT((std::vector{Claim(kit), Claim(kit), Claim(kit)}), ElementsAre("bronze", "gold", nullptr));

    kit.Request("UpdateClan", "Leave");
    kit.Command("LeftClanDuringBossRush");
    JoinAndEnter(kit, "club_harbor");
    Attack(kit, 100, true);
    Attack(kit, 100, true);
    EXPECT_EQ(ClubState(kit).at("TotalContributions"), "[100, 100]"_json);
    EXPECT_EQ(kit.Ask("game_modes_manager", "get_left_clan_during_boss_rush"), 1);
    EXPECT_EQ(Claim(kit), nullptr);

    kit.Wait(10 * kDay);
    kit.Command("EnterClanBossHuntEvent");
    EXPECT_EQ(kit.Ask("game_modes_manager", "get_left_clan_during_boss_rush"), 0);
    EXPECT_EQ(kit.Ask("game_modes_manager", "get_clan_boss_hunt_claimed_rewards"), 0);
}

TEST(ClubBossHunt, WhatIsUnclaimedAtItsEndComesOnceThroughTheInbox)
{
    Kit kit(WithClubBosses("[0, 0]"));
    JoinAndEnter(kit, "club_willow");
    Attack(kit, 100, true);
    Attack(kit, 50, true);
    EXPECT_EQ(Claim(kit), "bronze");
    EXPECT_EQ(Mailed(kit), "[]"_json);

    kit.Command("StartBossHuntMatch", true);
    kit.Wait(7 * kDay);
    EXPECT_EQ(Mailed(kit), R"([{"gold": 1, "bronze": 1}])"_json);
    EXPECT_EQ(Claim(kit), nullptr);

    kit.Command("FinishBossHuntMatch", 50, true);
    kit.Wait(4 * kDay);
    kit.Command("EnterClanBossHuntEvent");
    kit.Relaunch();
    EXPECT_EQ(Mailed(kit), R"([{"gold": 1, "bronze": 1}, {"gold": 1}])"_json);
}

TEST(ClubBossHunt, WhatIsUnclaimedComesOnceAlsoWhenANewCalendarHasAnotherHunt)
{
    Kit kit(WithClubBosses("[0, 0]"));
    JoinAndEnter(kit, "club_willow");
    Attack(kit, 100, true);
    Attack(kit, 50, true);
    kit.Relaunch();
    EXPECT_EQ(Mailed(kit), "[]"_json) << "it still runs";

    MoveEvent(kit);
    kit.Command("EnterClanBossHuntEvent");
    kit.Wait(7 * kDay);
    kit.Relaunch();
    EXPECT_EQ(Mailed(kit), R"([{"gold": 1, "bronze": 2}])"_json);
}

TEST(ClubBossHunt, WhatIsUnclaimedComesOnceAlsoWhenAnUpdateLacksTheHunt)
{
    Kit kit(WithClubBosses("[0, 0]"));
    JoinAndEnter(kit, "club_willow");
    Attack(kit, 100, true);
    Attack(kit, 50, true);
    const json::value asInAnOlderSave = R"({"KitData": {"ClubBossHunt": {"Bosses": null}}})"_json;
    kit.EditSave(asInAnOlderSave);
    kit.InstallUpdate(R"({"opschedule": {"Schedule": []},
                          "kitrules": {"ClubBossHunt": {"Events": {"row": null}}}})"_json);
    EXPECT_EQ(Mailed(kit), R"([{"gold": 1, "bronze": 2}])"_json);
    kit.EditSave(asInAnOlderSave);
    EXPECT_EQ(ClubState(kit).at("EventKey"), "");
}

TEST(ClubBossHunt, WhoLeavesTheClubIsGivenWhatWaitsAndWinsNothingTwice)
{
    for (const bool hasClaimed : {false, true}) {
        Kit kit(WithClubBosses("[0, 0]"));
        JoinAndEnter(kit, "club_willow");
        Attack(kit, 100, true);
        Attack(kit, 50, true);
        if (hasClaimed) {
            EXPECT_EQ(Claim(kit), "bronze");
        }
        kit.Request("UpdateClan", "Leave");
        kit.Command("LeftClanDuringBossRush");
        const json::value crates{{"gold", 1}, {"bronze", hasClaimed ? 1 : 2}};
        EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values").as_array(),
                    Contains(Includes({{"type", 32}, {"crates", crates}})));

        JoinAndEnter(kit, "club_harbor");
        Attack(kit, 100, true);
        Attack(kit, 100, true);
        EXPECT_EQ(Claim(kit), hasClaimed ? json::value() : "gold") << "the last of the row, if he was not warned";
        EXPECT_EQ(Claim(kit), nullptr);
    }
}

TEST(ClubBossHunt, TheMembersPlayAsTheEventGoesBy)
{
    Kit kit(WithClubBosses("[2, 2]"));
    JoinAndEnter(kit, "club_willow");
    kit.Wait(3 * kDay);
    const json::array early = ClubState(kit).at("ContributionRecord").as_array();
    kit.Wait(3 * kDay);
    kit.Relaunch();
    const json::value state = ClubState(kit);
    const json::array& all = state.at("ContributionRecord").as_array();

    const size_t mates = state.at("Contributors").as_object().size() - 1;
    EXPECT_EQ(all.size(), 2 * mates);
    EXPECT_EQ(state.at("TotalContributions").at(0), 2 * mates);
    ASSERT_THAT(early.size(), AllOf(Gt(0), Lt(all.size())));
    EXPECT_TRUE(std::equal(early.begin(), early.end(), all.begin()));
}

TEST(ClubBossHunt, WhoWatchesItIsToldOfEachMatchOfAMember)
{
    Kit kit(WithClubBosses("[2, 2]"));
    JoinAndEnter(kit, "club_willow");
    const size_t before = ClubState(kit).at("ContributionRecord").as_array().size();
    std::vector<size_t> told;
    for (int hour = 0; hour < 24; ++hour) {
        kit.callbacks.clear();
        kit.Wait(kHour);
        kit.Update();
        for (const json::array& callback : kit.callbacks)
            if (callback.at(0) == "Vireo_Event_Broadcast" && callback.at(1).at("id") == "clan_boss_hunt")
                told.push_back(callback.at(1).at_pointer("/payload/ContributionRecord").as_array().size());
    }
    ASSERT_THAT(told, Not(IsEmpty()));
    EXPECT_GT(told.front(), before);
    EXPECT_EQ(told.back(), ClubState(kit).at("ContributionRecord").as_array().size());
}

} // namespace
} // namespace kit::test
