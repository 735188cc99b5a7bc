/*
 * Opens event packs and checks their price, their count and the moment they expire. Tokens are
 * granted before the packs are opened, since the packs are priced in EventToken.
 */
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/EventRewardsFunction.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(EventRewards, GetBetterWithEachPackUntilTheyExpire)
{
    RichPlayer player;
    const EventRewardsFunction packs = player.api.EventRewards();
    player.Do("Debug_GrantCurrency", "EventToken", "1000");
    player.Do("OpenEventRewardCrate", 5);
    const DateTime end = packs.GetEventPackExpireTime();
    const TimeSpan second = TimeSpan::FromSeconds(1);
    EXPECT_GT(end, ServerTime::UtcNow());

    // Five packs at once cost 450 instead of 5 * 100. The reset is due at the end itself, not a
    // second before. The remaining time has no floor here: one second past the end it is minus one
    // second.
    const std::vector questions{
        ASK(packs.IsUnlocked(), "true", "false"),
        ASK(packs.GetEventCardPack(), "event_pack_big", ""),
        ASK(packs.GetEventCardPackCost(), "{EventToken:100}", "{}"),
        ASK(packs.GetEventCardPackData().value()._purchaseCount, "5", "rewards_node is null"),
        ASK(packs.GetMultiPullInfo().Get("Cost", "EventToken").GetInt(), "450", "0"),
        ASK(packs.ShouldResetEventPack(end - second), "false", "true"),
        ASK(packs.ShouldResetEventPack(end), "true"),
        ASK(packs.GetCardOffersTimeRemaining(end + second) == -second, "true", "false"),
    };
    ExpectAnswers(player, questions);
}

} // namespace
} // namespace GameServer
