#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/ClubFunctions.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

class Clubs : public testing::Test {
protected:
    RichPlayer player;
    const ClubFunctions clubs = player.api.Clubs();
    const int64_t start = ServerTime::ServerEpoch();
};

TEST_F(Clubs, TellTheirTermsAndTheirLeague)
{
    player.Do("UpdateClubLeaderboardLastViewed", 2);
    player.tuning->clans->ClubFeatureUnlockRequiredXPLevel = 6;
    // The league's clock does not follow.
    player.Do("Debug_TimeTravelAdd", 3600);

    const std::vector questions{
        ASK(clubs.IsUnlocked(), "true", "false"),
        ASK(clubs.CreateNewClubCost(), "{Regular:1000}"),
        ASK(clubs.JoinRequestCooldown(), "86400"),
        ASK(clubs.IsClubLeaderboardFeatureEnabled(), "true"),
        ASK(clubs.GetLeagueCount(), "5"),
        ASK(clubs.GetLeagueClientAssetId(4), "league_diamond"),
        ASK(clubs.GetLeagueClientAssetId(5), ""),
        ASK(clubs.GetLeagueClientAssetId(-1), ""),
        ASK(clubs.GetMedalsWinAmount(2), "4"),
        ASK(clubs.GetMedalsWinAmount(4), "LookupError"),
        ASK(clubs.GetClubLeaderboardTimeRemaining(start + 30).TotalSeconds(), "30.0"),
        ASK(clubs.GetClubLeaderboardTimeRemaining(start - 30).TotalSeconds(), "0.0"),
        ASK(clubs.GetLastViewedLeaderboardTime(), std::to_string(start), "0"),
        ASK(clubs.GetLastViewedLeague(), "2", "0"),
        ASK(clubs.CanViewContributions(), "true", "false"),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Clubs, TellWhatMayBeRequestedAndWhatSkippingTheWaitCosts)
{
    EXPECT_FALSE(clubs.CanRequestClanCooldownAgain());
    Plugin::CallQSDKFunction("ClanDonationRequest", "Pitcher1");
    player.Frame();
    player.Wait(TimeSpan::FromHours(4));

    const std::vector questions{
        ASK(clubs.GetAvailableDonationRarities().size(), "3", "0"),
        ASK(clubs.GetAvailableDonationForRarity(CardRarities::PRO), "4", "0"),
        ASK(clubs.GetAvailableDonationForRarity(CardRarities::LEGENDARY), "0"),
        ASK(clubs.GetCooldownForRarity(CardRarities::ROOKIE).TotalHours(), "8.0", "0.0"),
        ASK(clubs.CanRequestClanCooldownAgain(), "true", "false"),
        ASK(clubs.donation_cooldown_skip_cost(), "{Premium:20}", "{}"),
        ASK(clubs.GetDonationRewardForTimeout(start, "Pitcher1"), "{Premium:10}", "{}"),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Clubs, PayForTheFirstJoinOnlyWhatIsTunedAndEnabled)
{
    auto& incentive = player.tuning->clans->IncentivizeFirst;
    EXPECT_EQ(clubs.GetFirstJoinReward(), 25);
    incentive->Enabled = false;
    EXPECT_EQ(clubs.GetFirstJoinReward(), 0);
    *incentive = {.Enabled = true};
    EXPECT_EQ(clubs.GetFirstJoinReward(), 0);
    incentive.reset();
    EXPECT_EQ(clubs.GetFirstJoinReward(), 0);
}

} // namespace
} // namespace GameServer
