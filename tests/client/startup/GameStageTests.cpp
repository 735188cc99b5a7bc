#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/LoginRewardsFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "tests/support/GameStage.h"

#include <gmock/gmock.h>

namespace {

using namespace GameServer;
using testing::IsEmpty;

// Other tests rely on it: each of these would put a popup over their story.
TEST(GameStage, NothingWaitsForACalmOrARichPlayer)
{
    for (const Player player : {Player::Calm, Player::Rich}) {
        SCOPED_TRACE(player == Player::Calm ? "Calm" : "Rich");
        GameStage game(player);
        const auto state = game.State();
        EXPECT_GT(state->Match().GamesPlayed(), 2);
        EXPECT_FALSE(state->Match().HasMatchInProgress());
        EXPECT_EQ(state->LoginRewards().GetAvailableFirstDayRewardsCount(), 0);
        EXPECT_TRUE(state->SeasonPass().GetShown());
        EXPECT_EQ(state->Cards().GetNewCardToDisplay(), "");
        EXPECT_FALSE(state->Crates().HasPendingCrates());
        EXPECT_THAT(state->PendingRewards().GetPendingRewardsByType(static_cast<PendingReward::Type>(~0)), IsEmpty());
        EXPECT_TRUE(QSDKManager::GetRewardMessages(false).value().empty());
        EXPECT_TRUE(QSDKManager::GetGlobalMessages(false).value().empty());

        std::vector<std::string> forMoney, forGems, offers;
        state->Store().ShouldDisplaySpecialOffers(Clock::UtcNow(), forMoney, forGems, offers);
        EXPECT_THAT(offers, IsEmpty());
        EXPECT_THAT(state->Store().GetSalesOffersToTrigger(Clock::UtcNow()), IsEmpty());
    }
}

} // namespace
