#include "client/ui/modes/GameModeEndPopup.h"

#include "client/common/Localization.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/core/commands/ClubCommands.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/modes/GameModeEndReward.h"
#include "client/ui/modes/GameModeTuning.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(GameModeEndPopup);
REGISTER_CLASS(MetagameEndPopup);

using namespace GameServer;

namespace {

using Amounts = std::vector<std::pair<CurrencyType, int64_t>>;

// One that this version does not know is granted all the same, but cannot be shown.
Amounts KnownCurrencies(const GrantedRewards& rewards)
{
    Amounts amounts;
    for (const auto& [key, amount] : rewards.currency)
        if (const auto type = TryParseEnum<CurrencyType>(key))
            amounts.emplace_back(*type, amount);
    return amounts;
}

bool IsCrate(const GrantedRewards& rewards)
{
    return !rewards.Empty() && !rewards.HasCurrency();
}

} // namespace

const GameModeLeaderboardMessageParameters& EventEndPopup::Parameters() const
{
    return m_messages.front().Payload.Parameters;
}

void EventEndPopup::SetupScreen(const GameModeLeaderboardMessageData& data)
{
    if (std::ranges::count(m_messages, data.MsgId, &GameModeLeaderboardMessageData::MsgId) == 0)
        m_messages.push_back(data);
    Begin();
}

void EventEndPopup::OnRefresh()
{
    GamePopupBase::OnRefresh();
    Begin();
}

// Also after a screen has covered it, which ends its routines.
void EventEndPopup::Begin()
{
    if (!m_steps.IsRunning() && !m_messages.empty())
        m_steps = StartRoutine(ClaimRewardsRoutine());
}

void EventEndPopup::ShowResult()
{
    const GameModeLeaderboardMessageParameters& result = Parameters();
    m_rankText->SetText(LocalizationUtility::GetPositionText(result.FinalPlacing.Rank));
    m_scoreText->SetText("<sprite name=CurrencyFame> " + ToText(result.FinalPlacing.Score, "N0"));
    // An update may have dropped either since.
    const std::string& key = result.GameModeKey;
    const auto* race = gamestate()->Metagame().Tuning().Metagames.Find(key);
    const GameModeTuning& modes = *Tuning::gameModes();
    const bool isMode = modes.ById.Contains(key);
    const std::string title = race ? race->Title : isMode ? modes.GetGameModeName(key) : "";
    m_eventImage->SetSpriteName(race ? "Art/" + race->Icon : isMode ? modes.GetLargePictureName(key) : "");
    m_titleText->SetText(Localization::Get(title.empty() ? "EVENT_END_POPUP_TITLE" : title));
}

Routine EventEndPopup::ClaimRewardsRoutine()
{
    for (; !m_messages.empty(); m_messages.pop_front()) {
        if (!m_granted)
            co_await PresentRewards();
        co_await AwaitPress("CLOSE_TEXT");
        m_granted.reset();
    }
    OnCloseButtonClicked();
}

Routine EventEndPopup::PresentRewards()
{
    const GrantedRewards promised = Parameters().Rewards.value_or(GrantedRewards());
    const Amounts amounts = KnownCurrencies(promised);
    const bool hasReward = !amounts.empty() || IsCrate(promised);
    m_reward->Owner()->SetActive(false);
    m_claimButton->SetActive(false);
    m_rewardsContainer->SetActive(hasReward);
    m_noRewardsText->SetActive(!hasReward);
    Guard([&] { ShowResult(); });
    co_await Seconds{1};
    if (!hasReward)
        co_return;

    if (amounts.empty())
        m_reward->Setup(promised.rewardId);
    else
        m_reward->Setup(amounts.front().first, amounts.front().second);
    co_await Offer();
    if (IsCrate(*m_granted))
        OpenCrateScreen::Show(m_granted, {}, PendingReward::Type::NoType);
    else
        co_await PresentCurrencies();
}

// The first has been offered already.
Routine EventEndPopup::PresentCurrencies()
{
    const Ref<Transform> reward = m_reward->GetTransform();
    const Amounts amounts = KnownCurrencies(*m_granted);
    m_reward->Owner()->SetActive(!amounts.empty());
    for (size_t i = 0; i < amounts.size(); ++i) {
        if (i > 0)
            co_await Tweens::Scale(reward, 0, 0.2f).With(Ease::OutExpo);
        m_reward->Setup(amounts[i].first, amounts[i].second);
        if (i > 0)
            co_await Offer();
        PanelMotion::Punch(reward, 1.2f, 0.125f);
        HeaderPanelWidget::PresentCurrencyChange(amounts[i].first, amounts[i].second, reward->Position(), true);
    }
}

Routine EventEndPopup::Offer()
{
    m_reward->Owner()->SetActive(true);
    m_reward->GetTransform()->SetLocalScale({});
    co_await Tweens::Scale(m_reward->GetTransform(), 1, 0.2f).With(Ease::OutBack);
    co_await AwaitPress("EVENT_END_POPUP_CLAIM");
}

Routine EventEndPopup::AwaitPress(std::string labelTerm)
{
    m_claimNext = false;
    m_claimLabel->SetText(Localization::Get(labelTerm));
    m_claimButton->SetActive(true);
    co_await Until([&] { return m_claimNext; });
    m_claimButton->SetActive(false);
}

void EventEndPopup::OnClaimButtonPressed()
{
    if (!m_granted)
        Claim();
    m_claimNext = true;
}

void EventEndPopup::Claim()
{
    const std::string& id = m_messages.front().MsgId;
    const std::optional<GrantedRewards> rewards =
        id == "debug" ? Parameters().Rewards
                      : gamestate()->ExecuteCommand(CommandApi::Club::InboxReadMsgGrantedRewards{.messageId = id});
    m_granted = rewards.value_or(GrantedRewards());
    Analytics::ClaimEventRewardPopup(Parameters().GameModeKey, Parameters().EventId, rewards);
}

void EventEndPopup::OnBackPressed()
{
    if (m_claimButton->IsActiveSelf())
        OnClaimButtonPressed();
}
