#pragma once

#include "tests/kit/Kit.h"

namespace kit::test {

// Free of charge. Answers what "EndMatch" does.
inline json::value PlayMatch(Kit& kit, bool wins, int64_t homeRuns = 0, std::string_view type = "BOT")
{
    kit.Command("StartMatch", "Rival", "match", type, 1, "default_bat", "", true);
    const json::object batter{{"cardId", "Catcher0"}, {"stats", {0, 0, 0, 0, 0, homeRuns, 0, 0, 0, 0, 0, 0}}};
    const json::object own{{"score", wins ? 2 : 0}, {"battersStats", json::object{{"Catcher0", batter}}}};
    const json::object report{{"userMatchStats", own}, {"opponentMatchStats", json::object{{"score", 1}}}};
    return kit.Command("EndMatch", json::serialize(report), "");
}

// The client's steps up to the pending entry. Answers what "CompleteIAP" does.
inline json::value Purchase(Kit& kit, std::string_view product)
{
    const json::value storeId = kit.Tuning("catalog", "/Items").at(product).at("Product");
    const std::string token = "token-" + std::to_string(kit.Document("/GameData/IAPLog").as_array().size());
    kit.Command("InitiatePurchase", storeId, product);
    kit.Request("RegisterIAP", "user", storeId, "receipt", token, "{}", "USD", "$1", true);
    return kit.Command("CompleteIAP", storeId);
}

// The command's name and its arguments, as a JSON list. Answers what the command does.
inline json::value ExpectRefused(Kit& kit, const json::value& call)
{
    const json::value before = kit.Document();
    const json::array& parts = call.as_array();
    const json::value answer =
        kit.CallWith("Command_" + std::string(parts.front().as_string()), {parts.begin() + 1, parts.end()});
    EXPECT_TRUE(kit.Document() == before) << call << " changed the document";
    return answer;
}

} // namespace kit::test
