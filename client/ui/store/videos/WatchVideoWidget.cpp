#include "client/ui/store/videos/WatchVideoWidget.h"

#include "client/rules/core/commands/RewardCommands.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/reveal/CoinRewardPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(WatchVideoWidget);

using namespace GameServer;

void WatchVideoWidget::VideoButtonStateHelper(bool show)
{
    m_videoUpdate.Stop();
    Owner()->SetActive(show);
    if (!show)
        return;
    Analytics::RecordUIView("FreeEnergyVideoButton");
    m_videoUpdate = StartRoutine(ShowMultiplier());
}

Routine WatchVideoWidget::ShowMultiplier()
{
    while (gamestate()->Ads().HasRewardToday()) {
        const float multiplier = gamestate()->Ads().GetRewardMultiplier();
        m_multiplierText->SetText(multiplier > 1 ? Format("{0}x", multiplier) : "");
        co_await Seconds{1};
    }
    // Another video would pay nothing.
    Owner()->SetActive(false);
}

void WatchVideoWidget::OnWatchVideoButton()
{
    RewardedVideo::Show("DefaultRewardedVideo", &OnAdCallback);
}

void WatchVideoWidget::OnAdCallback()
{
    Analytics::RecordUIClick(MenuManager::NameOfTopMenu(), "FreeEnergyVideoButton");
    const auto rewards = gamestate()->ExecuteCommand(CommandApi::GetAdViewReward{.rewardKey = "AdViewReward"});
    Analytics::watchVideoReward(rewards, "AdViewReward");
    RewardedVideo::ReportWatched();
    if (rewards)
        CoinRewardPopupScreen::Announce(rewards->currency, "DIALOG_CURRENCY_REWARD_VIDEO_MESSAGE");
}
