#include "client/services/links/RatingsPopupScreen.h"

#include "client/common/AppInfo.h"
#include "client/services/HelpShiftManager.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"
#include "engine/device/Preferences.h"

REGISTER_CLASS(RatingsPopupScreen);

bool RatingsPopupScreen::ShouldShow()
{
    return Preferences::GetInt(PREF_KEY_FOR_RATING) == 0 &&
           Preferences::GetText(PREF_KEY_FOR_VERSION_WHEN_RATING) != AppInfoBase::Instance().VERSION_NUMBER();
}

void RatingsPopupScreen::AttemptShow(int wins)
{
    constexpr auto kWinsWhenAsked = "WINS_WHEN_ASKED_FOR_RATINGS";
    constexpr int kWinsBetween = 10;
    if (!ShouldShow() || wins < Preferences::GetInt(kWinsWhenAsked) + kWinsBetween)
        return;
    Preferences::SetInt(kWinsWhenAsked, wins);
    Show();
}

void RatingsPopupScreen::OnRatingYesBtnClicked()
{
    Hide();
    Preferences::SetInt(PREF_KEY_FOR_RATING, 1);
    Application::OpenAddress(AppInfoBase::Instance().GetAppRatingURL());
}

void RatingsPopupScreen::OnFeedbackYesBtnClicked()
{
    Hide();
    HelpShiftManager::ShowConversation();
}

void RatingsPopupScreen::OnFeedbackNoBtnClicked()
{
    Preferences::SetText(PREF_KEY_FOR_VERSION_WHEN_RATING, AppInfoBase::Instance().VERSION_NUMBER());
    Hide();
}

void RatingsPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    ShowPage(considerRatingDialog);
}

void RatingsPopupScreen::ShowPage(Ref<SceneObject> page)
{
    considerRatingDialog->SetActive(page == considerRatingDialog);
    provideFeedbackDialog->SetActive(page == provideFeedbackDialog);
}
