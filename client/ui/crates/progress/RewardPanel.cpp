/*
 * Works through a queue of rewards, showing one and waiting for its claim before it goes on.
 * Initialize fills the queue; TryPresent discards currencies that can't be read and starts the
 * routine Present on the owner. Once the button is pressed, ClaimReward takes the entry off the
 * queue and passes it to the crate screen or the header. The callback for a claimed reward may
 * call TryPresent for the next one; if none has taken over the panel a frame later, it closes.
 */
#include "client/ui/crates/progress/RewardPanel.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/Localization.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/modes/GameModeEndReward.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(RewardPanel);

using namespace GameServer;

namespace {

void Punch(Ref<Transform> part)
{
    Tweens::PunchScale(part, 0.2f, 0.5f);
}

// The front reward must have a currency. One with two stays at the front with the second, and
// leaves the queue with its last.
void RemoveFirstCurrency(std::deque<GrantedRewards>& rewards)
{
    CurrencyDict& currency = rewards.front().currency;
    // The key is copied, since a reference would point into the entry that is being removed.
    currency.Remove(std::string(currency.begin()->first));
    if (!rewards.front().HasCurrency())
        rewards.pop_front();
}

} // namespace

void RewardPanel::Initialize(const std::vector<GrantedRewards>& rewards, const Callback<>& onRewardClaimed,
                             const Callback<>& onClosed)
{
    m_onRewardClaimed = onRewardClaimed;
    m_onClosed = onClosed;
    m_rewards.assign(rewards.begin(), rewards.end());
    // Stays fixed while the queue shrinks, which is how UpdateProgress knows the position.
    m_rewardCount = rewards.size();
}

bool RewardPanel::TryPresent(Ref<Component> owner)
{
    // Has to come before the test for an empty queue, as it may remove the last reward.
    DropUnknownCurrencies();
    if (m_rewards.empty()) {
        Close();
        return false;
    }
    owner->StartRoutine(Present());
    return true;
}

void RewardPanel::Close()
{
    Owner()->SetActive(false);
    m_onClosed();
}

// Stops at the first entry that can be shown, so later ones are checked when their turn comes.
// UpdateReward and ClaimReward rely on it when they parse the front key.
void RewardPanel::DropUnknownCurrencies()
{
    while (!m_rewards.empty() && m_rewards.front().IsOnlyCurrency()) {
        const std::string& key = m_rewards.front().currency.begin()->first;
        if (TryParseEnum<CurrencyType>(key))
            return;
        // Logged before the removal, because the key refers into the entry that goes.
        Log::Error("Invalid currency type " + key);
        RemoveFirstCurrency(m_rewards);
    }
}

Routine RewardPanel::Present()
{
    UpdateReward(m_rewards.front());
    UpdateProgress();
    m_claimButton->Owner()->SetActive(false);
    Owner()->SetActive(false);
    co_await Seconds{0.75f};

    Tuning::gameplayAudioEvents()->PR_PrizeAppear.Play();
    Owner()->SetActive(true);
    Punch(m_winContainer);
    co_await Seconds{1};

    // Cleared just before the button appears, so that an earlier press can't claim this reward.
    m_claimNext = false;
    m_claimButton->Owner()->SetActive(true);
    Punch(m_claimButton);
    co_await Until([&] { return m_claimNext; });

    // The claim can lead straight back into TryPresent, whose new routine fills and hides this
    // same panel. The frame's wait gives it time to do so.
    ClaimReward();
    co_await NextFrame{};
    // The next presentation, if one has begun, has hidden it.
    if (Owner()->IsActiveSelf())
        Close();
}

void RewardPanel::UpdateReward(const GrantedRewards& reward)
{
    if (!reward.IsOnlyCurrency())
        return m_rewardContainer->Setup(reward.rewardId);
    const auto& [key, amount] = *reward.currency.begin();
    m_rewardContainer->Setup(ParseEnum<CurrencyType>(key), amount);
}

void RewardPanel::UpdateProgress()
{
    // With 3 rewards and 2 still queued this gives 3 - 2 + 1, the second of 3. Several currencies
    // of one reward share a number, since the reward stays queued until its last.
    m_progressText->SetText(m_rewardCount == 1 ? Localization::Get("EVENT_END_POPUP_YOUR_REWARDS")
                                               : Format(Localization::Get("EVENT_END_POPUP_REWARDS_COUNTER"),
                                                        m_rewardCount - m_rewards.size() + 1, m_rewardCount));
}

void RewardPanel::ClaimReward()
{
    // A copy, because the queue is changed before the key and amount are used. It is changed first
    // since the callback may present the new front at once.
    const GrantedRewards reward = m_rewards.front();
    if (!reward.IsOnlyCurrency()) {
        m_rewards.pop_front();
        const auto onRevealed = [claimed = m_onRewardClaimed](const OpenCrateScreen::GameState&,
                                                              const GrantedRewards&) { claimed(); };
        return OpenCrateScreen::Show(reward, onRevealed, PendingReward::Type::NoType);
    }
    const auto& [key, amount] = *reward.currency.begin();
    RemoveFirstCurrency(m_rewards);
    HeaderPanelWidget::PresentCurrencyChange(ParseEnum<CurrencyType>(key), amount,
                                             m_rewardContainer->GetTransform()->Position(), true);
    m_onRewardClaimed();
}
