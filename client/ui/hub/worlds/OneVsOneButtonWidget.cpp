#include "client/ui/hub/worlds/OneVsOneButtonWidget.h"

#include "client/common/Localization.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/modes/BatTournamentTuning.h"
#include "engine/core/RegisterClass.h"

using namespace GameServer;

REGISTER_CLASS(OneVsOneButtonWidget);

void OneVsOneButtonWidget::Restart()
{
    if (!Owner()->IsActiveInHierarchy())
        return;
    m_updateRoutine.Stop();
    m_updateRoutine = StartRoutine(KeepUpToDate());
}

Routine OneVsOneButtonWidget::KeepUpToDate()
{
    const DateTime raceEnd = gamestate()->Metagame().GetActiveEndTime();
    const TimerOptions endsIn{.formatStringForFinalResult = Localization::Get("BAT_BLITZ_ENDS_IN")};
    OpEventInfo event;
    while (true) {
        const DateTime now = ServerTime::UtcNow();
        if (!event.IsRunning(now))
            event = ActiveEvent::Unlocked();

        if (raceEnd > now && !Tutorial::IsActive()) {
            ShowOnly(m_bigSwingRaceContainer);
            m_bigSwingRaceTimerText->SetTime(raceEnd - now, endsIn);
        } else if (event.IsRunning(now) && event.modeType == OpsTuningType::BatTournament) {
            ShowOnly(m_batBlitzContainer);
            const std::string visualKey = gamestate()->BatTournament().GetVisualKey(event.modeKey);
            m_batBlitzImage->SetSpriteName(
                Localization::Get(Tuning::batTournament()->GetVisual(visualKey).eventBanner));
            m_batBlitzTimerText->SetTime(event.endTime - now, endsIn);
        } else {
            ShowOnly(m_baseContainer);
        }
        co_await Seconds{1};
    }
}

void OneVsOneButtonWidget::ShowOnly(Ref<SceneObject> look)
{
    for (const Ref<SceneObject> each : {m_baseContainer, m_batBlitzContainer, m_bigSwingRaceContainer})
        each->SetActive(each == look);
}
