#include "tests/kit/progress/Progress.h"

namespace kit::test {

json::value Collect(Kit& kit, const json::value& commandAnswer)
{
    EXPECT_NE(commandAnswer, kNoPendingReward);
    kit.Command("ClaimPendingReward", commandAnswer.at("pendingRewardId"));
    return kit.Post("ClaimPendingReward");
}

json::value PlayFreeMatch(Kit& kit, int64_t scored, int64_t conceded, int64_t homeRuns, std::string_view type)
{
    const json::object batter{{"stats", json::array{0, 0, 0, 0, 0, homeRuns}}};
    const json::object own{{"score", scored}, {"battersStats", json::object{{"Catcher0", batter}}}};
    const json::object report{{"userMatchStats", own}, {"opponentMatchStats", json::object{{"score", conceded}}}};
    kit.Command("StartMatch", "Rival", "match", type, 1, kit.Ask("bats_manager", "get_active_bat"), "", true);
    return kit.Command("EndMatch", json::serialize(report), "");
}

json::value BuyProduct(Kit& kit, std::string_view key)
{
    const json::value storeId = kit.Tuning("catalog", "/Items").at(key).at("Product");
    kit.Command("InitiatePurchase", storeId, key);
    kit.Command("CompleteIAP", storeId);
    return {{"pendingRewardId", key}};
}

void Travel(Kit& kit, int64_t seconds)
{
    kit.Command("Debug_TimeTravelAdd", seconds);
}

} // namespace kit::test
