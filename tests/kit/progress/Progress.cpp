#include "tests/kit/progress/Progress.h"

#include "tests/kit/crates/Shopping.h"

namespace kit::test {

json::value Collect(Kit& kit, const json::value& commandAnswer)
{
    EXPECT_NE(commandAnswer, kNoPendingReward);
    kit.Command("ClaimPendingReward", commandAnswer.at("pendingRewardId"));
    return kit.Post("ClaimPendingReward");
}

json::value CollectAtHub(Kit& kit)
{
    constexpr int64_t kSupportType = 32;
    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", kSupportType), 1);
    for (const json::value entries = kit.Ask("pending_rewards_core", "get_values");
         const auto& entry : entries.as_array())
        if (entry.at("type") == kSupportType)
            return Collect(kit, {{"pendingRewardId", entry.at("id")}});
    return nullptr;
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
    return {{"pendingRewardId", Purchase(kit, key).at("iapTuningKey")}};
}

void Travel(Kit& kit, int64_t seconds)
{
    kit.Command("Debug_TimeTravelAdd", seconds);
}

} // namespace kit::test
