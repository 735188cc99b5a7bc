/*
 * Supplies the hunt screens with their event, its art and the time it has left. The event is
 * stored once per kind of hunt when a screen is shown with arguments, and later screens of that
 * kind read it from there. Opening and refreshing both end in SetupScreen, so an override has to
 * bear being run repeatedly on the same screen.
 */
#include "client/ui/modes/boss/BossHuntMenu.h"

#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/modes/BossHuntTuning.h"
#include "engine/core/Engine.h"
#include "engine/text/Text.h"

using namespace GameServer;

BossHuntMenu::HuntEvent& BossHuntMenu::CurrentEvent(bool isClanEvent)
{
    // The bool is the index: false is 0, the solo hunt, and true is 1, the club's.
    return Service<std::array<HuntEvent, 2>>()[isClanEvent];
}

BossHuntFunctions BossHuntMenu::Hunt()
{
    return gamestate()->BossHunt();
}

void BossHuntMenu::ShowRefusal()
{
    GenericPopupScreen::Show("BOSS_HUNT_REFUSED_TITLE", "BOSS_HUNT_REFUSED_MESSAGE", false, false);
}

void BossHuntMenu::OnOpen()
{
    GameMenuBase::OnOpen();
    SetupScreen();
}

void BossHuntMenu::OnRefresh()
{
    GameMenuBase::OnRefresh();
    SetupScreen();
}

void BossHuntMenu::SetupScreen()
{
    const BossHuntTuning& visuals = *Visuals();
    m_background->SetSpriteName(visuals.eventBackground);
    m_border->SetSpriteName(visuals.eventBorder);
    // Hands the remembered state back in, so a refresh does not replace the picture of a beaten
    // boss with the usual banner.
    ShowBoss(m_isBossBeaten);
    m_title->SetText(visuals.EventThemeLoc());
}

void BossHuntMenu::ShowBoss(bool isBeaten)
{
    m_isBossBeaten = isBeaten;
    const BossHuntTuning& visuals = *Visuals();
    m_bannerImage->SetSpriteName(isBeaten ? visuals.FrontEndDisplayData.ResultsDisplay.WinData.ResultDisplayIcon
                                          : visuals.eventBanner);
}

Ref<BossHuntTuning> BossHuntMenu::Visuals() const
{
    return Tuning::GetBossHuntVisualTuning(Hunt().GetVisualKey(Current().key, IsClanEvent()));
}

TimeSpan BossHuntMenu::TimeLeft() const
{
    const OpEventInfo active = OpScheduler().GetActiveEventMode(Current().type);
    // The type alone would also match a later event of the same kind, hence the test of the id.
    const bool isRunning = active.IsValid() && active.modeId == Current().id;
    return isRunning ? std::max(TimeSpan(), OpScheduler::GetEventTimeLeft(active)) : TimeSpan();
}
