#include "client/ui/store/videos/ChainVideoRewards.h"

#include "client/common/Localization.h"
#include "client/rules/core/commands/RewardCommands.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/ads/AdButton.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/ui/crates/progress/ProgressRewards.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(ChainVideoRewardWidget);
REGISTER_CLASS(ChainVideoRewardsPanel);
REGISTER_CLASS(ChainVideoRewardsScreen);
REGISTER_CLASS(ChainVideoRewardsMiniDisplay);

using namespace GameServer;

namespace {

// Their own screens count these up.
bool HasPointsOrTickets(const CurrencyDict& currency)
{
    return currency.HasCurrency(CurrencyType::WeeklyQuestPoint) ||
           currency.HasCurrency(CurrencyType::DailyQuestPoint) || currency.HasCurrency(CurrencyType::SeasonTicket);
}

} // namespace

void ChainVideoRewardWidget::SetRewards(const LoginRewardData::LoginRewards& reward)
{
    m_rewardItems->Populate(PrizeDisplay::GetMultiplePrizes(reward, gamestate()),
                            [](const PrizeDisplay::Prize& prize, Ref<SceneObject> item) {
                                item->GetComponent<PrizeDisplay>()->Setup(prize, gamestate());
                            });
}

void ChainVideoRewardWidget::SetClaimed(bool claimed)
{
    m_watchVideoButton->Owner()->SetActive(!claimed);
    m_claimedBanner->SetActive(claimed);
}

void ChainVideoRewardWidget::SetEnabled(bool enabled)
{
    m_overrideShader->ApplyOverride(!enabled);
    m_watchVideoButton->SetInteractable(enabled);
    m_watchVideoButton->GetComponent<AdButton>()->Interactable = enabled;
}

void ChainVideoRewardWidget::SetPressedCallback(int index, const Callback<int>& callback)
{
    m_buttonIndex = index;
    m_onPressedCallback = callback;
}

void ChainVideoRewardsPanel::Setup(const GameState& gamestate)
{
    m_gamestate = gamestate;
    m_infoCallout->Owner()->SetActive(false);
    if (IsBusy())
        return;
    Refresh();
    StartTimer();
}

void ChainVideoRewardsPanel::OnEnable()
{
    m_infoCallout->Owner()->SetActive(false);
    if (m_gamestate)
        StartTimer();
}

void ChainVideoRewardsPanel::Refresh()
{
    const AdFunctions ads = m_gamestate->Ads();
    if (!ads.HasChainRewardVideosActive())
        m_gamestate->ExecuteCommand(CommandApi::RefreshChainVideoRewards());

    const std::string chainId = ads.GetChainVideoRewardsCurrentRewardId();
    const auto& rewards = ads.GetChainVideoRewardItemReward(chainId);
    const int left = ads.GetTotalChainVideoRewardItemReward(chainId) - ads.GetTotalChainVideoRewardsClaimed();
    const bool goesInOrder = left <= ads.GetChainVideoNumberOfAdsInOrderAtEnd();
    bool isNextFound = false;
    m_rewardsContainer->PopulateCount(static_cast<int>(rewards.size()), [&](int index, Ref<SceneObject> item) {
        const Ref<ChainVideoRewardWidget> widget = item->GetComponent<ChainVideoRewardWidget>();
        const bool claimed = ads.GetChainVideoRewardClaimed(index);
        widget->SetRewards(rewards[index]);
        widget->SetClaimed(claimed);
        widget->SetEnabled(!claimed && !(goesInOrder && std::exchange(isNextFound, true)));
        widget->SetPressedCallback(index, {this, &ChainVideoRewardsPanel::OnAdButtonClicked});
    });
    RefreshBanner(chainId);
}

// The slider's handle finds each milestone its place.
void ChainVideoRewardsPanel::RefreshBanner(const std::string& chainId)
{
    for (const Ref<RewardMeterMilestone>& old :
         m_milestoneContainer->Owner()->GetComponentsInChildren<RewardMeterMilestone>())
        old->Owner()->Destroy();

    const AdFunctions ads = m_gamestate->Ads();
    const auto& track = ads.GetChainVideoRewardTrackRewards(chainId);
    const int videos = ads.GetTotalChainVideoRewardsClaimed();
    m_milestoneSlider->SetRange(0, static_cast<float>(track.at(track.size() - 1).WatchRequirement));
    for (int index = 0; index < std::ssize(track); ++index) {
        const int needed = track[index].WatchRequirement;
        const auto prizes = PrizeDisplay::GetMultiplePrizes(track[index].Reward, m_gamestate);
        if (prizes.empty())
            continue;
        m_milestoneSlider->SetValue(static_cast<float>(needed));
        const Ref<RewardMeterMilestone> milestone = Instantiate(m_milestoneTemplate, m_milestoneContainer->Owner());
        milestone->Owner()->SetActive(true);
        milestone->GetTransform()->SetPosition(m_milestoneSlider->GetHandleRect()->Position());
        const bool claimed = ads.GetRewardTrackItemClaimed(index);
        milestone->Setup(m_gamestate, prizes.front(), claimed, needed, index, !claimed && videos >= needed);
    }
    m_milestoneSlider->SetValue(static_cast<float>(videos));
}

void ChainVideoRewardsPanel::StartTimer()
{
    m_timerRoutine.Stop();
    if (IsActiveAndEnabled())
        m_timerRoutine = StartRoutine(ShowTimeLeft());
}

Routine ChainVideoRewardsPanel::ShowTimeLeft()
{
    const std::string format = Localization::Get("VIDEO_CHAIN_REFRESH") + " <color=#E64E37>{0}</color>";
    while (true) {
        // The timer has promised the next chain, so it comes without a tap.
        if (!m_gamestate->Ads().HasChainRewardVideosActive() && !IsBusy() &&
            MenuManager::GetTopMenu() == Owner()->GetComponentInParents<Menu>())
            Refresh();
        if (const TimeSpan left = m_gamestate->Ads().GetCurrentChainRewardTimeLeft(); left >= TimeSpan())
            m_timerText->SetTime(left, {.formatStringForFinalResult = format});
        else
            m_timerText->SetText("");
        co_await Seconds{0.5f};
    }
}

void ChainVideoRewardsPanel::OnInfoButtonPressed()
{
    m_videoRewardsInfoButtonCalloutRoutine.Stop();
    m_infoCallout->Show(m_infoCallout->GetTransform()->Position(), Localization::Get("RV_REWARD_METER_DESCRIPTION"));
    m_videoRewardsInfoButtonCalloutRoutine = StartRoutine(HideInfoLater());
}

Routine ChainVideoRewardsPanel::HideInfoLater()
{
    co_await Seconds{2};
    m_infoCallout->Owner()->SetActive(false);
}

void ChainVideoRewardsPanel::OnAdButtonClicked(int rewardIndex)
{
    const AdFunctions ads = m_gamestate->Ads();
    if (IsBusy())
        return;
    // The chain ran out while it was on show, and the reward is gone with it.
    if (!ads.HasChainRewardVideosActive())
        return Refresh();

    m_isWatchingAd = true;
    const auto& rewards = ads.GetChainVideoRewardItemReward(ads.GetChainVideoRewardsCurrentRewardId());
    if (HasPointsOrTickets(rewards.at(rewardIndex).Currency))
        HeaderPanelWidget::DoCurrencyPresentation(false);
    const Ref<ChainVideoRewardsPanel> panel = this;
    const auto onNoReward = [panel] {
        if (panel)
            panel->m_isWatchingAd = false;
        HeaderPanelWidget::DoCurrencyPresentation(true);
    };
    RewardedVideo::Show("ChainRewards", [panel, rewardIndex] { AdSuccessCallback(panel, rewardIndex); }, onNoReward);
}

void ChainVideoRewardsPanel::AdSuccessCallback(Ref<ChainVideoRewardsPanel> panel, int rewardIndex)
{
    const auto onEnd = [panel] {
        RewardedVideo::ReportWatched();
        HeaderPanelWidget::DoCurrencyPresentation(true);
        if (!panel)
            return;
        panel->m_isAcceptingReward = false;
        panel->Setup(gamestate());
    };
    if (panel) {
        panel->m_isWatchingAd = false;
        panel->m_isAcceptingReward = true;
    }
    if (!gamestate()->Ads().HasChainRewardVideosLeft()) {
        gamestate()->ExecuteCommand(CommandApi::IncrementTotalVideoAdsWatched());
        return onEnd();
    }
    try {
        Claim(rewardIndex, onEnd);
    } catch (const Error&) {
        Log::Exception(std::current_exception());
        RewardClaims::ShowNetworkError();
        onEnd();
    }
}

void ChainVideoRewardsPanel::Claim(int rewardIndex, const Callback<>& onEnd)
{
    const CurrencyDict oldBalance = gamestate()->Currency().GetCopyOfBalance();
    const std::string chainId = gamestate()->Ads().GetChainVideoRewardsCurrentRewardId();
    const std::string id =
        gamestate()->ExecuteCommand(CommandApi::ClaimNextChainVideoReward{.rewardIndex = rewardIndex});
    const std::optional<PendingReward> source = gamestate()->ClaimPendingReward(id).rewardSource;
    HeaderPanelWidget::ShowOldBalance(oldBalance);

    const auto present = [=](const std::optional<GrantedRewards>& rewards) {
        const int lastIndex = gamestate()->Ads().GetTotalChainVideoRewardItemReward(chainId) - 1;
        Analytics::adChainReward(chainId, rewardIndex, rewards, lastIndex);
        GameServerManager::ProcessRewards(gamestate(), rewards, source, "daily_adreward", chainId);
    };
    RewardClaims::AwaitRewards("ClaimNextChainVideoReward", present, onEnd);
}

void ChainVideoRewardsScreen::OnOpen()
{
    GameMenu::OnOpen();
    m_rewardsPanel->Setup(gamestate());
}

void ChainVideoRewardsScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    m_rewardsPanel->Setup(gamestate());
}

bool ChainVideoRewardsMiniDisplay::UpdateVisuals(const GameState& gamestate, const std::string&, DateTime)
{
    const AdFunctions ads = gamestate->Ads();
    const bool hasVideosLeft = ads.HasChainRewardVideosLeft();
    m_chainRewardsTextTitle->Owner()->SetActive(hasVideosLeft);
    m_timerContainer->SetActive(!hasVideosLeft);
    if (!hasVideosLeft)
        m_chainRewardsTextTimer->SetTime(std::max(ads.GetCurrentChainRewardTimeLeft(), TimeSpan()));
    return hasVideosLeft;
}

void ChainVideoRewardsMiniDisplay::OnPressed()
{
    ChainVideoRewardsScreen::Show();
}
