#pragma once

#include "client/ui/framework/GameMenu.h"

class LoginCalendar;

// Greets a player who has a day of the calendar to claim.
class DailyLoginPopupDialog : public GamePopup<DailyLoginPopupDialog>, public IHideBackButton {
public:
    static bool GetShouldShow();

    void OnClaimPressed();

private:
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;
    Routine Arrive();

    Ref<Transform> m_dialogPanel;
    Ref<Text> m_titleText;
    Ref<LoginCalendar> m_calendar;

    BOOST_DESCRIBE_CLASS(DailyLoginPopupDialog, (GamePopup), (OnClaimPressed), (),
                         (m_dialogPanel, m_titleText, m_calendar))
};
