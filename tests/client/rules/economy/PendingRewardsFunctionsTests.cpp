/*
 * Collects one pending reward from a purchase and one from a login, then looks them up by type and
 * by id. The game is restarted between the two, so the purchase has to survive the restart while
 * the login reward is added afterwards.
 */
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using enum PendingRewardType;

TEST(PendingRewards, AreFoundByTypeAndByIdAlsoAfterARestart)
{
    RulesStage player;
    const PendingRewardsFunctions pending = player.api.PendingRewards();
    EXPECT_FALSE(pending.HasPendingRewards(Any));
    player.Do("InitiatePurchase", "diamondrally.starter_pack", "starter_pack");
    Plugin::CallQSDKFunction("RegisterIAP", "user", "diamondrally.starter_pack", "receipt", "token", "", "", "", "");
    player.Frame();
    player.Do("CompleteIAP", "diamondrally.starter_pack");
    player.Restart();
    // The id is taken from the command's own answer, because the expected texts below have to name
    // it.
    const std::string login = player.Do("GrantFirstTimeActiveDailyReward").GetJSONNode()["pendingRewardId"].GetString();

    // Types work as a mask: IAP | XP finds the purchase alone, and an empty type finds nothing. An
    // id counts only together with a fitting type, so the login id is not found as IAP.
    const std::vector questions{
        ASK(pending.GetPendingRewardsCount(Any), "2", "0"),
        ASK(pending.GetPendingRewardsCount(IAP | XP), "1", "0"),
        ASK(pending.HasPendingRewards(LoginReward), "true", "false"),
        ASK(pending.GetPendingRewardsByType(Any), "[starter_pack," + login + "]", "[]"),
        ASK(pending.GetPendingRewardsByType(PendingRewardType()), "[]"),
        ASK(pending.HasPendingRewardsByTypeAndRewardId(login, LoginReward), "true", "false"),
        ASK(pending.HasPendingRewardsByTypeAndRewardId(login, IAP), "false"),
        ASK(pending.GetPendingRewardData("starter_pack").value_or(PendingReward()).bats, "{thunder_bat:5}", "{}"),
        ASK(pending.GetPendingRewardData("hat"), "null"),
        ASK(pending.GetPendingRewardIAPResult("starter_pack"),
            "{specialOfferKey:starter_pack,pendingRewardId:starter_pack,iapTuningKey:starter_pack,DollarCost:1.99}",
            "null"),
        ASK(pending.GetPendingRewardIAPResult(login), "null"),
    };
    ExpectAnswers(player, questions);

    // Two entries share an id. Lookup by id returns the first, but a search by type and id goes on
    // to the second.
    FakeAnswer("get_values", R"([{"id": "twin", "type": 2}, {"id": "twin", "type": 4}])");
    EXPECT_EQ(pending.GetPendingRewardData("twin").value().type, IAP);
    EXPECT_TRUE(pending.HasPendingRewardsByTypeAndRewardId("twin", XP));
}

} // namespace
} // namespace GameServer
