#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "engine/base/Format.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(SeasonPass, TellsWhereThePlayerStandsOnTheTrack)
{
    RichPlayer player;
    const SeasonPassFunctions pass = player.api.SeasonPass();
    const DateTime now = ServerTime::UtcNow();
    player.Do("PurchaseNextSeasonTier");
    player.Do("SeasonPassShown");
    player.Do("GrantSeasonPassFreeReward", pass.GetProgress().value().FreeRewards.at(0).Tickets);
    const auto progress = [&] { return pass.GetProgress().value_or(SeasonPassFunctions::ProgressData()); };
    EXPECT_TRUE(progress().FreeRewards.at(0).Claimed && progress().PremiumRewards.at(0).Available);

    const std::vector questions{
        ASK(pass.IsEnabled(now), "true", "false"),
        ASK(pass.IsUpdateRequired(now), "false"),
        ASK(pass.GetMatchesRequiredForSeasonPassScreen(), "0"),
        ASK(pass.GetShown(), "true", "false"),
        ASK(pass.GetTimeRemaining().Days(), "18", "0"),
        ASK(pass.GetSeasonPassUpdateInfo().TimeRemaining == pass.GetTimeRemaining(), "true",
            "The answer to 'get_seasonpass_update_info' is no object."),
        ASK(pass.GetTheme(), ""),
        ASK(pass.GetActiveVisualKey(), "season_pass", ""),
        ASK(pass.GetSeasonForTimestamp(now.WholeUnixSeconds()), "season_pass", ""),
        ASK(pass.GetSeasonStartingDivision(), "2", "0"),

        ASK(pass.CanGrantTickets(), "true", "false"),
        ASK(pass.GetStartingTickets(), "10", "0"),
        ASK(progress().Current, "20", "0"),
        ASK(progress().CurrentLevel, "2", "0"),
        ASK(progress().NextTarget, "30", "0"),
        ASK(pass.GetProgressRequirementsForIndex(2), "{PrevTarget:20,NextTarget:30}", "null"),
        ASK(pass.HasCompletedAllProgress(), "false"),
        ASK(pass.GetAvailableRewardsCount(), "3", "0"),
        ASK(pass.GetCostToSkipTier(), "{Premium:50}", "{}"),

        ASK(pass.HasPurchasedSeasonPass(), "true", "false"),
        ASK(pass.HasActiveSeasonPass(now), "true", "false"),
        ASK(pass.GetSpecialOffer(), "season_pass", ""),
        ASK(pass.CanShowNewPlayerSeasonPass(), "false"),
        ASK(pass.GetNewPlayerPassTicketRewardAmount(), "100", "0"),
        ASK(pass.GetCrateOpenTimeScale(), "1.0", "0.0"),
        ASK(pass.CanAdvertiseSalaryCap(), "true", "false"),
        ASK(pass.GetShowSalaryCapIncrease(), "true", "false"),
        ASK(pass.GetShowSalaryCapTemporary(), "true", "false"),
        ASK(pass.ShowRosterSalaryCapDrop(), "false"),
    };
    ExpectAnswers(player, questions);

    player.Wait(pass.GetTimeRemaining());
    EXPECT_TRUE(pass.IsUpdateRequired(ServerTime::UtcNow()));
    player.Do("AttemptUpdateSeasonPass");
    EXPECT_FALSE(pass.HasPurchasedSeasonPass());

    FakeAnswer("has_purchased_season_pass", "-1");
    FakeAnswer("can_show_new_player_season_pass", "-1");
    EXPECT_TRUE(!pass.HasPurchasedSeasonPass() && pass.CanShowNewPlayerSeasonPass());
}

TEST(SeasonPass, TakesAnEndTimeForAWaitWhileMoreQuestsAreToCome)
{
    RulesStage player;
    const int64_t now = ServerTime::ServerEpoch();
    FakeAnswer("get_seasonpass_update_info", Format(R"({"timeRemaining": {0},
        "daily": {"has_additional_quests": true, "end_time": 3600},
        "weekly": {"has_additional_quests": false, "end_time": {1} },
        "quests": {"has_additional_quests": true, "end_time": -5} })",
                                                    now - 1, now + 7200));
    EXPECT_THAT(
        player.api.SeasonPass().GetSeasonPassUpdateInfo(),
        testing::FieldsAre(TimeSpan(), TimeSpan::FromHours(1), true, TimeSpan::FromHours(2), false, TimeSpan(), true));
}

TEST(SeasonPass, LooksUpTheSeasonOfAMomentAsFarAheadAsThePlayerHasTravelled)
{
    RulesStage player;
    player.Do("Debug_TimeTravelAdd", 90);
    FakeAnswer("get_season_for_timestamp 1090", R"("summer")");
    EXPECT_EQ(player.api.SeasonPass().GetSeasonForTimestamp(1000), "summer");
}

} // namespace
} // namespace GameServer
