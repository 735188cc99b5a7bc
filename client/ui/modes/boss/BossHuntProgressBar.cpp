/*
 * Draws a boss's bar with the reward crates along it, and moves it on after a match. Fill, crate
 * positions and the test for a passed crate share one scale, the part of the health that is gone,
 * from 0 to 1. Setup places the crates and then sets the bar, which settles which crates are
 * visible; AnimateProgress starts from there and lights crates on its way. For a boss in a club's
 * series, the player's number of claims decides about the crates instead of the bar.
 */
#include "client/ui/modes/boss/BossHuntProgressBar.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(BossHuntRewardItemWidget);
REGISTER_CLASS(BossHuntRewardListLayoutWidget);
REGISTER_CLASS(BossHuntProgressBarWidget);

using namespace GameServer;
using enum BossHuntRewardItemWidget::State;

namespace {

constexpr float kSecondsForWholeBar = 10;
// The bar's own fraction is reached by another calculation than a marker's, and may fall just short of it.
constexpr float kTolerance = 1e-6f;

BossHuntFunctions HuntRules()
{
    return gamestate()->BossHunt();
}

float ShareGone(int health, int totalHealth)
{
    // With 750 of 1000 left, 0.25 is gone. A total of 0, as there may be without an entry, gives
    // an empty bar instead of a division by zero.
    return totalHealth > 0 ? 1 - static_cast<float>(health) / static_cast<float>(totalHealth) : 0;
}

BossHuntFunctions::Rewards RewardsOf(const std::string& eventKey, const std::string& difficulty, bool isClanEvent)
{
    // Before an entry no difficulty is selected. The rules are then not asked, and the bar has no
    // crates.
    if (difficulty.empty())
        return {};
    return isClanEvent ? HuntRules().GetClanRewards(eventKey, difficulty)
                       : HuntRules().GetRewards(eventKey, difficulty);
}

} // namespace

int ClaimedRewardsOfBoss(int64_t claimed, int bossIndex, int rewardsPerBoss)
{
    // Takes off the claims that belong to earlier bosses and holds the rest to one boss. With 7
    // claims and 3 rewards per boss, the bosses 0 to 3 get 3, 3, 1 and 0.
    return static_cast<int>(std::clamp<int64_t>(claimed - bossIndex * rewardsPerBoss, 0, rewardsPerBoss));
}

void BossHuntRewardItemWidget::SetReward(const std::string& rewardId)
{
    m_rewardId = rewardId;
    const CrateVisualTuning& visuals = *Tuning::crateVisual();
    const auto* visual = visuals.OfCrate(rewardId);
    // A crate without a visual of its own gets the default picture.
    rewardImage->SetSprite(LocalizationUtility::GetObjectTranslation<Sprite>(
        (visual ? visual : visuals.DefaultRewardVisual())->spriteSmallLoc));
}

void BossHuntRewardItemWidget::SetState(State newState)
{
    m_currentState = newState;
    glowImage->Owner()->SetActive(newState == REWARDED);
    // A rewarded crate skips this line and so keeps its own visibility. That works because
    // LightPassedCards, which sets this state, does so just for crates that are UNCLAIMED and thus
    // already shown.
    if (newState != REWARDED)
        return Owner()->SetActive(newState == UNCLAIMED);
    // Starts the glow at no size, so that it springs out; the easing overshoots a little before it
    // settles at 1.
    glowImage->GetTransform()->SetLocalScale({});
    Tweens::Scale(glowImage->GetTransform(), 1, 0.3f).With(Ease::OutBack);
}

void BossHuntRewardItemWidget::OnClick()
{
    CardPackDetailsPopupScreen::Show(m_rewardId);
}

void BossHuntRewardListLayoutWidget::Populate(const std::string& eventId, const std::string& eventKey,
                                              const std::string& difficulty, bool isClanEvent)
{
    const int total = HuntRules().GetBossHealth(eventKey, difficulty, isClanEvent);
    const bool hasEntered = !HuntRules().GetSelectedDifficulty(eventId, isClanEvent).empty();
    // A player who has not entered sees the boss at full health, with the crates still to be won.
    const int health = hasEntered ? HuntRules().GetRemainingBossHealth(eventId, isClanEvent) : total;

    m_itemWidgets.clear();
    itemPanel->Populate(RewardsOf(eventKey, difficulty, isClanEvent), [&](const auto& reward, Ref<SceneObject> item) {
        const Ref<BossHuntRewardItemWidget> marker = item->GetComponent<BossHuntRewardItemWidget>();
        // A reward due at 600 of 1000 health sits at 0.4 of the bar.
        marker->progressValue = ShareGone(reward.BossHealth, total);
        // By its anchors, since a row in a list does not know its width yet.
        RectTransform& rect = *marker->GetRectTransform();
        rect.SetAnchorMin({marker->progressValue, rect.AnchorMin().y});
        rect.SetAnchorMax({marker->progressValue, rect.AnchorMax().y});
        marker->SetReward(reward.RewardCrate);
        // Reaching the exact health is enough: a crate due at 600 is still ahead at 601 and gone
        // at 600.
        marker->SetState(reward.BossHealth < health ? UNCLAIMED : CLAIMED);
        m_itemWidgets.push_back(marker);
    });
    // UpdateClanCardStates treats a crate's index as its place in the order of claiming, so the
    // crates have to run from the first to the last reached.
    SortBy(m_itemWidgets, [](Ref<BossHuntRewardItemWidget> marker) { return marker->progressValue; });
}

void BossHuntRewardListLayoutWidget::UpdateCardStates(float progressValue)
{
    for (const Ref<BossHuntRewardItemWidget>& marker : m_itemWidgets)
        marker->SetState(progressValue < marker->progressValue ? UNCLAIMED : CLAIMED);
}

void BossHuntRewardListLayoutWidget::UpdateClanCardStates(int currentBarIndex)
{
    // The number of crates on the bar serves as the rewards per boss, so Populate has to come
    // first.
    const int count = static_cast<int>(m_itemWidgets.size());
    const int claimedHere = ClaimedRewardsOfBoss(HuntRules().GetClanClaimedRewards(), currentBarIndex, count);
    // With 2 claims for this boss, the first two crates are hidden and the others shown.
    for (int i = 0; i < count; ++i)
        m_itemWidgets[i]->SetState(i < claimedHere ? CLAIMED : UNCLAIMED);
}

void BossHuntRewardListLayoutWidget::LightPassedCards(float progressValue)
{
    for (const Ref<BossHuntRewardItemWidget>& marker : m_itemWidgets) {
        const bool isPassed = progressValue + kTolerance >= marker->progressValue;
        // A hidden crate that the bar has not reached is shown again, so that it can be lit in its
        // turn. A REWARDED crate fits neither branch, so its sound plays once, however many steps
        // follow.
        if (marker->GetState() == CLAIMED && !isPassed) {
            marker->SetState(UNCLAIMED);
        } else if (marker->GetState() == UNCLAIMED && isPassed) {
            marker->SetState(REWARDED);
            Tuning::menuAudio()->eventresults.bosshuntPrizeSting.Play();
        }
    }
}

void BossHuntProgressBarWidget::Setup(const std::string& eventKey, const std::string& eventId, bool isClanEvent,
                                      int index)
{
    const std::string difficulty = HuntRules().GetSelectedDifficulty(eventId, isClanEvent);
    // The crates have to be in place before SetProgress below, which sets their states.
    rewardsList->Populate(eventId, eventKey, difficulty, isClanEvent);
    // Also before SetProgress, which chooses by this index between the club's claims and the bar.
    m_currentBarIndex = index;
    SetProgress(HuntRules().GetRemainingBossHealth(eventId, isClanEvent),
                HuntRules().GetBossHealth(eventKey, difficulty, isClanEvent), isClanEvent);
}

void BossHuntProgressBarWidget::SetProgress(int currentHealth, int totalHealth, bool isClanEvent)
{
    // Kept for AnimateProgress, which gets the new health alone. SetProgress must therefore have
    // run before it.
    m_totalBossHealth = totalHealth;
    const float progress = ShareGone(currentHealth, totalHealth);
    // An animation still running would go on to overwrite the value set next.
    healthProgressBar->ClearAnimations();
    healthProgressBar->SetProgress(progress);
    healthProgressText->SetText(Format("<sprite name=heart> {0:N0}/{1:N0}", currentHealth, totalHealth));
    // The bar of a match's results has no place in the club's series, and shows what lies ahead.
    if (isClanEvent && m_currentBarIndex >= 0)
        rewardsList->UpdateClanCardStates(m_currentBarIndex);
    else
        rewardsList->UpdateCardStates(progress);
}

float BossHuntProgressBarWidget::AnimateProgress(int newHealth)
{
    const auto step = [this](ProgressSlider& bar) {
        // Turns the bar's fraction back into health: 0.25 of a boss with 1000 reads as 250.
        const float gone = bar.GetCurrentProgress() * static_cast<float>(m_totalBossHealth);
        healthProgressText->SetText(Format("<sprite name=sword> {0:N0}/{1:N0}", RoundHalfUp(gone), m_totalBossHealth));
        rewardsList->LightPassedCards(bar.GetCurrentProgress());
    };
    Tuning::menuAudio()->eventresults.bosshuntPrizeBaranimate.Play();
    // The new health may be below zero after a club's match. At -50 of 1000 the difference would
    // be 1050, and is held at 1000, a full bar.
    return healthProgressBar->AnimateProgress(std::clamp(m_totalBossHealth - newHealth, 0, m_totalBossHealth),
                                              m_totalBossHealth, kSecondsForWholeBar, {}, {this, step});
}
