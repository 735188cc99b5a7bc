/*
 * Fills the cells and rows of the reward track and moves the ticket bar through its tiers. A row
 * passes its two rewards to a free and a premium cell, and each cell shows its reward as claimed,
 * available or locked. The progress widget keeps a level with the ticket bounds of that level. It
 * is first wound back to the balance from before a gain, and then climbs tier by tier as the shown
 * value rises.
 */
#include "client/ui/progression/pass/SeasonPassWidgets.h"

#include "client/common/BuildConfig.h"
#include "client/common/Localization.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/cosmetics/EffectInfoScreens.h"
#include "client/ui/collection/lineup/BatInfoPopupDialog.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "engine/base/Log.h"
#include "engine/controls/Slider.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(SeasonPassRewardWidget);
REGISTER_CLASS(SeasonPassRowWidget);
REGISTER_CLASS(SeasonPassProgressWidget);

using namespace GameServer;

namespace {

// Gives "40, AVAILABLE" for an open reward at 40 tickets, and just "40" when neither flag is set.
std::string DebugState(const SeasonPassRowWidget::Reward& reward)
{
    return Format("{0}{1}{2}", reward.Tickets, reward.Available ? ", AVAILABLE" : "",
                  reward.Claimed ? ", CLAIMED" : "");
}

} // namespace

void SeasonPassRewardWidget::Setup(const PrizeDisplay::GameState& gamestate, const Reward& reward)
{
    m_rewards = reward.Rewards;
    m_rewardDisplay->Setup(reward.Rewards, gamestate);
    m_claimed->SetActive(reward.Claimed);
    m_available->SetActive(reward.Available);
    m_locked->SetActive(!reward.Claimed && !reward.Available);
    // Reads back the locked marker set one line earlier, so the order matters. Only a reward that
    // is still locked can be inspected.
    m_inspectButton->SetInteractable(m_locked->IsActiveSelf());
}

// Changes just two markers, without reading the game state. For a reward that was available, Setup
// has already switched off the locked marker and the inspect button.
void SeasonPassRewardWidget::SetClaimed()
{
    m_claimed->SetActive(true);
    m_available->SetActive(false);
}

void SeasonPassRewardWidget::PressedInspectButton()
{
    // Opens one info screen at most, for the first kind found: crate, then bat, then home run
    // effect. Other rewards open nothing.
    if (!m_rewards.CrateKey.empty())
        CardPackDetailsPopupScreen::Show(m_rewards.CrateKey);
    else if (!m_rewards.BatRewards.empty())
        BatInfoPopupScreen::Show(m_rewards.BatRewards.begin()->first);
    else if (!m_rewards.HomeRunRewards.empty())
        HomeRunEffectInfoScreen::Show(m_rewards.HomeRunRewards.front());
}

void SeasonPassRowWidget::Setup(const PrizeDisplay::GameState& gamestate, const Reward& freeReward,
                                const Reward& premiumReward, int index, bool showLock)
{
    // Both sides of a tier are expected to cost the same; a mismatch is only logged and the row is
    // filled anyway.
    if (freeReward.Tickets != premiumReward.Tickets)
        Log::Info(Format("TICKET COUNTS DONT MATCH {0} : {1}", freeReward.Tickets, premiumReward.Tickets));
    free->Setup(gamestate, freeReward);
    premium->Setup(gamestate, premiumReward);
    m_indexText->SetText(std::to_string(index + 1));
    // The free side alone decides the colour, so a locked premium reward does not make a reached
    // tier look unreached.
    m_indexBG->SetColor(freeReward.Claimed || freeReward.Available ? m_indexAvailableColor : m_indexUnavailableColor);
    m_lockIcon->SetActive(showLock);
    if (BuildConfig::IsDevBuild())
        m_debugText->SetText(
            Format("DEBUG: FREE: {0}. PREMIUM: {1}.", DebugState(freeReward), DebugState(premiumReward)));
}

void SeasonPassProgressWidget::SetCurrentCurrency(int64_t amount)
{
    const auto progress = gamestate()->SeasonPass().GetProgress().value_or(SeasonPassFunctions::ProgressData());
    m_maxLevel = static_cast<int>(progress.FreeRewards.size());
    m_level = progress.CurrentLevel;
    m_prevTarget = progress.PrevTarget;
    m_nextTarget = progress.NextTarget;
    // The stored level belongs to the full balance, while the amount may predate a gain. With
    // bounds 100 to 150 and an amount of 80, this steps down until the lower bound is 80 or less,
    // or level 0 is reached.
    while (amount < m_prevTarget && m_level > 0)
        GoToLevel(m_level - 1);
    BeginAt(amount);
}

Sequence SeasonPassProgressWidget::StartPresentCurrencyChange(int64_t startValue, int64_t endValue,
                                                              std::optional<Vector3> startPosition)
{
    // The level has to be wound back first, because UpdateProgressBar only ever climbs.
    SetCurrentCurrency(startValue);
    return FlyIn(startValue, endValue, startPosition);
}

void SeasonPassProgressWidget::UpdateProgressBar(int64_t currentValue)
{
    // One update can cross several tiers. The level rises on each pass even when no new bounds are
    // found, so the loop ends at the top level at the latest.
    while (currentValue >= m_nextTarget && m_level < m_maxLevel)
        GoToLevel(m_level + 1);

    const bool isComplete = m_level >= m_maxLevel;
    // With bounds 100 and 150, a value of 120 reads 20/50. Past the last tier, 1 of 1 gives a full
    // bar without using the bounds.
    const int64_t needed = isComplete ? 1 : m_nextTarget - m_prevTarget;
    const int64_t collected = isComplete ? 1 : currentValue - m_prevTarget;
    m_progressSlider->SetRange(0, static_cast<float>(needed));
    m_progressSlider->SetValue(static_cast<float>(collected));
    m_totalSliderProgress->SetText(isComplete ? Localization::Get("SEASON_PASS_COMPLETE")
                                              : Format("{0}/{1}", collected, needed));
    m_sliderNextGoal->SetText(std::to_string(std::min(m_level + 1, m_maxLevel)));
}

// Keeps the previous bounds when the level has none of its own.
void SeasonPassProgressWidget::GoToLevel(int level)
{
    m_level = level;
    if (const auto targets = gamestate()->SeasonPass().GetProgressRequirementsForIndex(level)) {
        m_prevTarget = targets->PrevTarget;
        m_nextTarget = targets->NextTarget;
    }
}
