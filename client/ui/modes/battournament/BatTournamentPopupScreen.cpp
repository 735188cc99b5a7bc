#include "client/ui/modes/battournament/BatTournamentPopupScreen.h"

#include "client/common/Localization.h"
#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/ServerTime.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/modes/Tournaments.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BatTournamentPopupScreen);

using namespace GameServer;

void BatTournamentPopupScreen::Show(const std::string& eventKey, const std::string& eventId, OpsTuningType eventType)
{
    // The next event may have begun since the caller looked.
    const OpEventInfo event = ActiveEvent::Any();
    const bool isRunning = event.modeId == eventId && event.modeType == eventType;
    const TimeSpan left = isRunning ? std::max(OpScheduler::GetEventTimeLeft(event), TimeSpan()) : TimeSpan();
    Open()->Init(eventKey, ServerTime::UtcNow() + left);
}

void BatTournamentPopupScreen::Init(const std::string& eventKey, DateTime end)
{
    const BatTournamentFunctions rules = gamestate()->BatTournament();
    const std::vector<std::string> bats = rules.GetParticipatingBats(eventKey).value_or(std::vector<std::string>());
    if (bats.size() < 2)
        throw Error(Format("The bat tournament '{0}' does not have two bats.", eventKey));

    const auto show = [&](const std::string& bat, Ref<Text> name, Ref<DynamicImage> picture, Ref<Text> bonus) {
        BatDisplay::Show(bat, name, picture);
        bonus->SetText(Format("{0}-{1}%", RoundTowardZero(rules.GetBatBonusCoinsMin(eventKey, bat) * 100),
                              RoundTowardZero(rules.GetBatBonusCoinsMax(eventKey, bat) * 100)));
    };
    show(bats[0], m_bat1Text, m_bat1Image, m_bat1Bonus);
    show(bats[1], m_bat2Text, m_bat2Image, m_bat2Bonus);
    m_presentation->StartTweenPresentation(true);

    m_timeLeft.Stop();
    m_timeLeft = StartRoutine(ShowTimeLeft(end));
}

Routine BatTournamentPopupScreen::ShowTimeLeft(DateTime end)
{
    co_await Tournaments::CountDown(m_timeLeftText, end, Localization::Get("BAT_TOURNAMENT_ENDS_IN"));
    Tournaments::ShowTimeUp();
}
