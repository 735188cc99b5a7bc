#include "tests/kit/events/Events.h"

namespace kit::test {
namespace {

using namespace testing;

TEST(EventSchedule, RowsRepeatAndAreListedByStart)
{
    Kit kit({.tuning = R"({"opschedule": {"Schedule": [
        {"Active": true, "StartTime": 1500, "Duration": 100, "Repeat": 0, "TuningKey": "once", "TuningType": "BossHunt"},
        {"Active": false, "StartTime": 1000, "Duration": 9000, "Repeat": 0, "TuningKey": "off", "TuningType": "BossHunt"},
        {"Active": true, "StartTime": 1000, "Duration": 200, "Repeat": 1000, "TuningKey": "again",
         "TuningType": "BatTournament", "Theme": "winter"}]}})"_json});
    const auto idOf = [&](const char* method, double time, const char* kind) {
        const json::value event = kit.Ask("op_scheduler", method, time, kind);
        return event.is_null() ? "" : event.at("mode_id");
    };

    const struct {
        double time;
        const char *kind, *running, *next;
    } kCases[] = {
        {999.5, "Invalid", "", "again_1000"}, {1000, "Invalid", "again_1000", "once_1500"},
        {1200, "Invalid", "", "once_1500"},   {1599, "Invalid", "once_1500", "again_2000"},
        {3100, "BossHunt", "", ""},           {3100, "BatTournament", "again_3000", "again_4000"},
    };
    for (const auto& [time, kind, running, next] : kCases) {
        EXPECT_EQ(idOf("get_active_event_mode", time, kind), running) << time;
        EXPECT_EQ(idOf("get_next_upcoming_event_mode", time, kind), next) << time;
    }
    EXPECT_THAT(kit.Ask("op_scheduler", "get_event_mode_schedule_sorted", 1, 1, "Invalid", 1100.0), Includes(R"([
        {"mode_key": "again", "mode_type": "BatTournament", "start_time": 1000, "end_time": 1200},
        {"mode_id": "once_1500"}, {"mode_id": "again_2000"}])"_json));
    EXPECT_EQ(kit.Ask("op_scheduler", "get_event_mode_schedule_sorted", 1, 0, "Invalid", 1300.0), json::array());
    EXPECT_EQ(kit.Ask("op_scheduler", "get_active_theme", 1100.0), "winter");
    EXPECT_EQ(kit.Ask("op_scheduler", "get_active_theme", 1550.0), "");
}

TEST(EventSchedule, EachDialogShowsOnce)
{
    Kit kit;
    for (const auto& [command, question] :
         {std::pair("ViewedNewActiveEventDialog", "should_show_new_active_event_dialog"),
          std::pair("ViewedBossHuntEventUnlocked", "should_show_new_event_type_dialog")}) {
        EXPECT_EQ(kit.Ask("game_events_manager", question, "GameMode"), 1) << command;
        kit.Command(command, "GameMode");
        EXPECT_EQ(kit.Ask("game_events_manager", question, "GameMode"), 0) << command;
        EXPECT_EQ(kit.Ask("game_events_manager", question, "other"), 1) << command;
    }
}

TEST(EventSchedule, ANewPlayerCannotEnterALockedEvent)
{
    Options options = WithEvent("BossHunt", "bosshunt_000");
    options.tuning.at("opschedule").at("Unlock") = R"({"BossHunt": ["LOCKED", "[gp]", 1]})"_json;
    Kit kit(options);
    const auto enter = [&] {
        kit.Command("EnterBossHuntEvent", RunningEventId(kit), "bosshunt_000", "Rookie");
        return kit.Ask("game_modes_core", "get_participating_game_mode", "BossHunt").at("EventId");
    };

    const auto isNews = [&] {
        return kit.Ask("game_events_manager", "should_show_new_active_event_dialog", RunningEventId(kit)) == 1;
    };
    const auto countsItsBats = [&] {
        return !kit.Ask("bats_manager", "get_active_event_participating_bats", kit.Now()).as_array().empty();
    };

    EXPECT_EQ(enter(), "");
    EXPECT_TRUE(isNews());
    EXPECT_FALSE(countsItsBats()) << "the store would praise them";
    StartEventMatch(kit, "");
    EndEventMatch(kit, 0, 1);
    EXPECT_EQ(enter(), json::value(RunningEventId(kit)));
    EXPECT_FALSE(isNews());
    EXPECT_TRUE(countsItsBats());
}

} // namespace
} // namespace kit::test
