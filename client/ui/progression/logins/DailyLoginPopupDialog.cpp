#include "client/ui/progression/logins/DailyLoginPopupDialog.h"

#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/progression/logins/LoginCalendar.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

#include <algorithm>

REGISTER_CLASS(DailyLoginPopupDialog);

bool DailyLoginPopupDialog::GetShouldShow()
{
    return std::ranges::any_of(LoginCalendar::DaysOf(LoginCalendar::Current()), LoginCalendar::CanClaim);
}

void DailyLoginPopupDialog::OnOpen()
{
    GamePopup::OnOpen();
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(GameServer::CurrencyType::GenericToken));
    const LoginCalendar::Kind kind = LoginCalendar::Current();
    m_titleText->SetText(Localization::Get(kind == LoginCalendar::Kind::NewPlayer ? "DAILY_REWARDS_NEW_LOGIN_TAB"
                                                                                  : "DAILY_REWARDS_DAILY_LOGIN_TAB"));
    m_calendar->Setup(kind, false);
    StartRoutine(Arrive());
}

Routine DailyLoginPopupDialog::Arrive()
{
    co_await PanelMotion::PopIn(m_dialogPanel);
    co_await NextFrame{};
    m_calendar->ScrollToClaimable();
}

// It is on top again when its claim has been answered.
void DailyLoginPopupDialog::OnRefresh()
{
    Close();
}

void DailyLoginPopupDialog::OnClose()
{
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent(""));
    GamePopup::OnClose();
}

void DailyLoginPopupDialog::OnClaimPressed()
{
    m_calendar->ClaimToday();
}
