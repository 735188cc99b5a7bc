#include "client/rules/competition/GameEventFunctions.h"
#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/OpScheduleTuningData.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

#include <set>

namespace GameServer {
namespace {

using namespace testing;

using enum OpsTuningType;

// The stage begins half a day before the end of a season tournament, which a boss hunt follows.
struct OperatedEvents : Test, RulesStage {
    const OpScheduleFunctions events = api.OpSchedule();
    OpScheduler scheduler = OpScheduler::Update(ServerTime::UtcNow(), events.GetSchedule());
};

TEST_F(OperatedEvents, OneRunsAndTheOthersFollowInOrder)
{
    const OpEventInfo running = scheduler.GetActiveEventMode(Invalid);
    EXPECT_EQ(running.modeType, SeasonTournament);
    EXPECT_EQ(events.GetTuningType(running.modeKey), SeasonTournament);
    EXPECT_FALSE(scheduler.GetActiveEventMode(BossHunt).IsValid());
    EXPECT_EQ(scheduler.GetNextUpcomingEventMode(Invalid).startTime, running.endTime);

    const std::vector<OpEventInfo>& sorted = scheduler.GetEventModeScheduleSorted(true, true, Invalid);
    ASSERT_EQ(sorted.size(), events.GetSchedule().size() + 1);
    EXPECT_EQ(sorted.front().modeId, running.modeId);
    scheduler.GetEventModeScheduleSorted(false, true, BossHunt);
    EXPECT_THAT(sorted, ElementsAre(testing::Field(&OpEventInfo::modeKey, "bosshunt_001"),
                                    testing::Field(&OpEventInfo::modeKey, "bosshunt_000")));
    EXPECT_THAT(OpScheduler().GetEventModeScheduleSorted(true, false, BossHunt), IsEmpty());
}

TEST_F(OperatedEvents, EachComesToAPlayerWhoHasTimeOnOneDayOfTheWeek)
{
    std::set<OpsTuningType> met;
    for (int week = 0; week < 23; ++week) {
        met.insert(scheduler.GetActiveEventMode(Invalid).modeType);
        Wait(TimeSpan::FromDays(7));
    }
    EXPECT_THAT(met,
                UnorderedElementsAre(BossHunt, ClanBossHunt, SeasonTournament, EliminationTournament, BatTournament));
}

TEST_F(OperatedEvents, TheTimeLeftEndsInTheSmallestSpan)
{
    const OpEventInfo event = scheduler.GetNextUpcomingEventMode(BossHunt);
    EXPECT_EQ(scheduler.GetEventTimeLeftToStart(event), TimeSpan::FromHours(12));
    Wait(scheduler.GetEventTimeLeft(event));
    EXPECT_EQ(scheduler.GetEventTimeLeft(event), TimeSpan());
    Wait(TimeSpan::FromSeconds(1));
    EXPECT_EQ(scheduler.GetEventTimeLeft(event), TimeSpan::Min());
    EXPECT_EQ(scheduler.GetEventTimeLeft({}), TimeSpan::Min());
}

TEST_F(OperatedEvents, OnlyGamesPlayedLockAKind)
{
    using Unlock = OpScheduleFunctions::Unlock;
    tuning->opschedule->Unlock = {{"BossHunt", {"LOCKED", "[gp]", 2}}, {"BatTournament", {"LOCKED", "[level]", 9}}};
    EXPECT_EQ(events.IsUnlocked(BatTournament), (Unlock{true, "LOCKED", "[level]", 9}));
    EXPECT_EQ(events.IsUnlocked("not_scheduled"), (Unlock{true, "", "", 0}));

    for (const auto& [isUnlocked, left] : {std::pair{false, 1}, {true, 0}, {true, -1}}) {
        WinMatch();
        EXPECT_EQ(events.IsUnlocked("bosshunt_000"), (Unlock{isUnlocked, "LOCKED", "[gp]", left}));
        EXPECT_EQ(events.MatchesUntilUnlock(BossHunt), left);
    }
}

TEST_F(OperatedEvents, EachAnnouncementIsShownOnce)
{
    const GameEventFunctions dialogs = api.GameEvents();
    Do("ViewedNewActiveEventDialog", "run");
    Do("ViewedBossHuntEventUnlocked", "kind");
    EXPECT_FALSE(dialogs.ShouldShowNewActiveEventDialog("run") || dialogs.ShouldShowNewEventTypeDialog("kind"));
    EXPECT_TRUE(dialogs.ShouldShowNewActiveEventDialog("kind") && dialogs.ShouldShowNewEventTypeDialog("run"));
}

} // namespace
} // namespace GameServer
