#include "tests/kit/events/Events.h"

namespace kit::test {

Options WithEvent(std::string_view kind, std::string_view key, json::value tuning)
{
    const json::object row{{"Active", true},      {"StartTime", kStartTime}, {"Duration", 6 * kDay},
                           {"Repeat", 10 * kDay}, {"TuningKey", key},        {"TuningType", kind}};
    tuning.as_object()["opschedule"] = {{"Schedule", json::array(1, row)}, {"Unlock", nullptr}};
    return {.tuning = tuning};
}

void MoveEvent(Kit& kit)
{
    json::value rows = kit.Tuning("opschedule", "/Schedule");
    rows.at(0).at("StartTime").as_int64() -= kDay;
    kit.InstallUpdate({{"opschedule", json::object{{"Schedule", rows}}}});
}

std::string RunningEventId(Kit& kit)
{
    return kit.Ask("op_scheduler", "get_active_event_mode", kit.Now(), "Invalid").at("mode_id").as_string().c_str();
}

json::value StartEventMatch(Kit& kit, std::string_view eventKey, std::string_view bat)
{
    return kit.Command("StartMatch", "Rivals", "match", "EVENT", 1, bat, eventKey, 0);
}

json::value EndEventMatch(Kit& kit, int64_t scored, int64_t conceded)
{
    const json::object report{{"userMatchStats", json::object{{"score", scored}}},
                              {"opponentMatchStats", json::object{{"score", conceded}}}};
    return kit.Command("EndMatch", json::serialize(report), "");
}

std::vector<std::string> PackagedCrates(Kit& kit, std::string_view reason)
{
    std::vector<std::string> keys;
    const json::object answer = kit.Post(reason).as_object();
    if (answer.contains("packaged"))
        for (const json::value& package : answer.at("packaged").as_array())
            keys.emplace_back(package.at("rewardId").as_string());
    return keys;
}

} // namespace kit::test
