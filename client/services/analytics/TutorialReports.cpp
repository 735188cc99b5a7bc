/*
 * Reports the steps of the tutorial and its start and end. The last step is kept in the Memory
 * service, which outlasts a reboot, and NextStep derives the following one from it. The turn
 * reports use this to number themselves, while other callers name their step. Start and end also
 * go to Firebase, and the end to attribution and Adjust as well.
 */
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/services/analytics/AdjustEvents.h"
#include "client/services/analytics/Firebase.h"
#include "client/services/analytics/Reports.h"
#include "platform/attribution/Attribution.h"

using namespace Reports;
using platform::EventLog;

namespace {

// Relies on FtueStep being numbered without gaps in the order of play. A new step has to be
// inserted at its place in that order.
FtueStep NextStep()
{
    const std::optional<FtueStep> last = Service<Memory>().lastFtueStep;
    return last ? static_cast<FtueStep>(static_cast<int>(*last) + 1) : FtueStep::video_start;
}

} // namespace

void Analytics::ftueStart()
{
    Firebase::LogEvent(EventLog::EventTutorialBegin);
}

void Analytics::ftueStep(FtueStep step, std::initializer_list<std::pair<Text, int>> data)
{
    Log::Info(Format("ftueStep {0}", step));
    // With step 4 last, another 4 or anything lower is logged as an error, while 5 or a later step
    // passes. The record is written either way, and the step becomes the last one.
    if (step < NextStep())
        Log::Error(Format("FTUE Steps out of order.  Last step: '{0}' Current step: '{1}'", NextStep(), step));

    Entry record("FTUEStep", ToText(step));
    for (const auto& [key, value] : data)
        record.AddParameter(key, value);
    record.Record();
    Service<Memory>().lastFtueStep = step;
}

void Analytics::ftueComplete()
{
    Record("FTUEComplete", "");
    Firebase::LogEvent(EventLog::EventTutorialComplete);
    // The attribution call is not covered by Record, so it gets a Guard; an error there still lets
    // the Adjust event go out.
    Guard([] { platform::Attribution::Current().Event("FTUEComplete"); });
    FireAdjustEvent(AdjustEvents::CompleteFtue);
}

void Analytics::debugFtueReset()
{
    Service<Memory>().lastFtueStep.reset();
}

void Analytics::logTurnStart()
{
    Guard([] {
        if (Tutorial::IsActive())
            ftueStep(NextStep());
    });
}

void Analytics::logTurnEnd(int userScore, int opponentScore)
{
    Guard([&] {
        if (Tutorial::IsActive())
            ftueStep(NextStep(), {{"user", userScore}, {"opp", opponentScore}});
    });
}

// Nothing calls this, since no lesson of the tutorial is about the ramps.
void Analytics::TutorialRampsHit(const std::array<int, 3>& hits)
{
    // The array runs from right to left: {5, 1, 0} means 5 hits on the right ramp, 1 in the middle
    // and none on the left.
    if (IsInitialized())
        Record("TutorialRampsHit", "tutorial",
               {{"hit_ramp_left", hits[2]}, {"hit_ramp_middle", hits[1]}, {"hit_ramp_right", hits[0]}});
}

void Analytics::TutorialGuideTriggered(TutorialGuide guide)
{
    if (IsInitialized())
        Record("Tutorial" + ToText(guide), "tutorial");
}
