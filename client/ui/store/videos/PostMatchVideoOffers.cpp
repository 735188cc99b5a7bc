#include "client/ui/store/videos/PostMatchVideoOffers.h"

#include "client/common/BehaviourExtensions.h"
#include "client/common/Localization.h"
#include "client/rules/core/commands/MatchCommands.h"
#include "client/rules/core/commands/RewardCommands.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/reveal/CoinRewardPopupScreen.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(RegainMatchTrophiesSpecialOfferPopupScreen);
REGISTER_CLASS(DoubleMatchRewardsSpecialOfferPopupScreen);

using namespace GameServer;
using RegainTrophies = RegainMatchTrophiesSpecialOfferPopupScreen;
using DoubleRewards = DoubleMatchRewardsSpecialOfferPopupScreen;

namespace {

constexpr auto kRegainTrophies = "RegainTrophies";

void Grow(Ref<Transform> dialog, Button& watchVideoButton)
{
    watchVideoButton.SetInteractable(true);
    dialog->SetLocalScale({});
    Tweens::Scale(dialog, 1, 0.3f).With(Ease::OutBack);
}

Tween Shrink(Ref<Transform> dialog, Button& watchVideoButton)
{
    watchVideoButton.SetInteractable(false);
    return Tweens::Scale(dialog, 0, 0.2f).With(Ease::InBack);
}

// The network may report a watched video only after its end. Until then the offer cannot be declined.
void Watch(const char* placementName, Ref<Button> watchVideoButton, const Callback<>& onWatched)
{
    watchVideoButton->SetInteractable(false);
    RewardedVideo::Show(placementName, onWatched,
                        {watchVideoButton.Get(), [watchVideoButton] { watchVideoButton->SetInteractable(true); }});
}

} // namespace

void RegainTrophies::Show(const Callback<>& callback)
{
    Open()->SetupScreen(callback);
}

void RegainTrophies::SetupScreen(const Callback<>& callback)
{
    const AdFunctions ads = gamestate()->Ads();
    m_callback = callback;
    m_reward = ads.GetPostGameAdOfferRewardCategory(kRegainTrophies);
    const int64_t trophies = m_reward.ValueOr(CurrencyType::Trophy, 0);
    m_topDescription->SetText(Format(Localization::Get("REGAIN_TROPHY_MESSAGE_1"), trophies));
    m_bottomDescription->SetText(
        Format(Localization::Get("REGAIN_TROPHY_MESSAGE_2"), ads.GetMaxTrophiesRewardedFromAfterMatchAd()));
    if (trophies >= 1)
        return Grow(m_dialogContainer, *m_watchVideoButton);
    Log::Warning("RegainMatchTrophiesSpecialOfferPopupScreen: no trophies to regain");
    BehaviourExtensions::Yield(this, [this] { Finish(); });
}

void RegainTrophies::OnCancelButtonClosed()
{
    if (!m_watchVideoButton->IsInteractable())
        return;
    gamestate()->ExecuteCommand(CommandApi::DismissPostGameVideoRewardCategory{.category = kRegainTrophies});
    CloseAnimated();
}

void RegainTrophies::OnWatchAdButtonClicked()
{
    Watch(kRegainTrophies, m_watchVideoButton, [reward = m_reward] { OnAdCallback(reward); });
}

void RegainTrophies::OnAdCallback(const CurrencyDict& reward)
{
    gamestate()->ExecuteCommand(CommandApi::ClaimPostMatchTrophyReward());
    CoinRewardPopupScreen::Show(CurrencyType::Trophy, reward.ValueOr(CurrencyType::Trophy, 0),
                                "THANKS_FOR_WATCHING_TEXT");
    if (const Ref<RegainTrophies> popup = Instance())
        CoinRewardPopupScreen::SetOnCloseAction({popup.Get(), &RegainTrophies::CloseAnimated});
    Analytics::regainTrophyMatchReward(reward);
    RewardedVideo::ReportWatched();
}

void RegainTrophies::CloseAnimated()
{
    Shrink(m_dialogContainer, *m_watchVideoButton).OnComplete(this, [this] { Finish(); });
}

void RegainTrophies::Finish()
{
    const Callback<> callback = std::exchange(m_callback, {});
    Close();
    callback();
}

void DoubleRewards::Show(const OnDoubleRewardClosed& callback)
{
    Open()->SetupScreen(callback);
}

void DoubleRewards::SetupScreen(const OnDoubleRewardClosed& callback)
{
    m_callback = callback;
    m_grantedReward.reset();
    m_handledDismiss = false;

    const AdFunctions ads = gamestate()->Ads();
    const int64_t coins = ads.GetPostGameAdOfferReward().ValueOr(CurrencyType::Regular, 0);
    const int percent = RoundTowardZero(ads.GetPostGameAdOfferMultiplier() * 100);
    m_currencyBonusText->SetText(Format(Localization::Get("MATCH_BONUS_OFFER_TEXT"), coins));
    m_multiplierText->SetText(Format(Localization::Get("MATCH_BONUS_MULTIPLIER_TEXT"), percent));
    m_descriptionText->SetText(Format(Localization::Get("MATCH_BONUS_OFFER_DESC"), percent));
    Grow(m_dialogContainer, *m_watchVideoButton);
}

void DoubleRewards::OnCancelButtonClosed()
{
    if (!m_watchVideoButton->IsInteractable())
        return;
    gamestate()->ExecuteCommand(CommandApi::DismissPostGameVideoReward());
    CloseAnimated();
}

void DoubleRewards::OnWatchAdButtonClicked()
{
    Watch("DoubleMatchRewards", m_watchVideoButton, &OnAdCallback);
}

void DoubleRewards::OnAdCallback()
{
    const auto rewards = gamestate()->ExecuteCommand(CommandApi::ClaimPostGameVideoReward());
    const Ref<DoubleRewards> popup = Instance();
    if (popup && !rewards)
        popup->CloseAnimated();
    if (popup && rewards) {
        popup->m_grantedReward = rewards->currency;
        CoinRewardPopupScreen::Show(CurrencyType::Regular, rewards->currency.ValueOr(CurrencyType::Regular, 0),
                                    "THANKS_FOR_WATCHING_TEXT");
        CoinRewardPopupScreen::SetOnCloseAction({popup.Get(), &DoubleRewards::CloseAnimated});
    }
    Analytics::adDoubleMatchReward(rewards);
    RewardedVideo::ReportWatched();
}

void DoubleRewards::CloseAnimated()
{
    m_handledDismiss = true;
    Shrink(m_dialogContainer, *m_watchVideoButton).OnComplete(this, [] { Close(); });
}

void DoubleRewards::OnClose()
{
    GameMenu::OnClose();
    if (!m_handledDismiss)
        gamestate()->ExecuteCommand(CommandApi::DismissPostGameVideoReward());
    std::exchange(m_callback, {})(std::exchange(m_grantedReward, {}));
}
