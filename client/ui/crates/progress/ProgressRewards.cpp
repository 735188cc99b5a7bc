/*
 * Shows the steps and meters of reward tracks and claims a milestone's prize when its bubble is
 * pressed. A milestone keeps the game state and index from Setup, and the press uses both, so
 * Setup has to come first. A currency meter is started with BeginAt and then filled by FlyIn,
 * whose landing icons go through IncrementCurrency to the virtual UpdateProgressBar that a derived
 * meter draws with. The button for the video chain reads its numbers afresh whenever it is enabled
 * or refreshed.
 */
#include "client/ui/crates/progress/ProgressRewards.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/progression/logins/DailyLoginRewardsScreen.h"
#include "engine/base/Rounding.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(RewardMeterMilestone);
REGISTER_CLASS(RewardsButton);
REGISTER_CLASS(RewardProgressWidget);
REGISTER_CLASS(MysteryProgressReward);

using namespace GameServer;

void RewardMeterMilestone::Setup(const PrizeDisplay::GameState& gamestate, const PrizeDisplay::Prize& prize,
                                 bool claimed, int milestoneNumber, int rewardIndex, bool canClaim)
{
    m_gamestate = gamestate;
    m_rewardIndex = rewardIndex;
    m_prizeDisplay->Setup(prize, gamestate);
    m_milestoneNumber->SetText(std::to_string(milestoneNumber));
    SetClaimedState(claimed);
    m_bubbleBG->SetActive(!canClaim);
    m_glowBG->SetActive(canClaim);

    const Ref<Transform> picture = m_prizeDisplay->GetTransform();
    // An earlier Setup may have left a wobble running. It is ended before the rotation is reset,
    // since it would otherwise go on turning the picture, and a punch cut off midway would leave
    // it tilted.
    m_wobble.Kill();
    picture->SetLocalRotation({});
    // Five seconds of rest, then a punch of one second about the z axis, over and over until the
    // next Setup kills it.
    if (canClaim)
        m_wobble =
            Tweens::NewSequence().Wait(5).Append(Tweens::PunchRotation(picture, {0, 0, 10}, 1)).BoundTo(this).Forever();
}

// Touches the button and the claimed image alone; the glow and the wobble stay as the last Setup
// left them.
void RewardMeterMilestone::SetClaimedState(bool claimed)
{
    m_claimButton->SetInteractable(!claimed);
    m_claimedImage->SetActive(claimed);
}

void RewardMeterMilestone::OnBubblePressed()
{
    // Copied before the command runs, so that the header can go on showing the amounts from before
    // the claim.
    const CurrencyDict balance = m_gamestate->Currency().GetCopyOfBalance();
    const std::string id =
        m_gamestate->ExecuteCommand(CommandApi::ClaimRewardTrackReward{._rewardIndex = m_rewardIndex});
    // An empty id means that there is no pending reward to claim, and the header is left as it
    // was.
    if (id.empty())
        return;
    const std::optional<PendingReward> source = m_gamestate->ClaimPendingReward(id).rewardSource;
    HeaderPanelWidget::ShowOldBalance(balance);

    // Holds the game state and the source by value and not this milestone, so it does not depend
    // on the widget when the rewards arrive.
    const auto present = [gamestate = m_gamestate, source](const std::optional<GrantedRewards>& rewards) {
        GameServerManager::ProcessRewards(gamestate, rewards, source, "reward_track",
                                          gamestate->Ads().GetChainVideoRewardsCurrentRewardId());
    };
    RewardClaims::AwaitRewards("ClaimRewardTrackReward", present,
                               [] { HeaderPanelWidget::DoCurrencyPresentation(true); });
}

void RewardsButton::MarkFields(Marks<RewardsButton>& marks)
{
    marks[&RewardsButton::m_pip].EmptyByDefault();
}

void RewardsButton::OnRefresh()
{
    // A disabled button can skip the refresh, since OnEnable calls ShowProgress anyway.
    if (IsActiveAndEnabled())
        ShowProgress();
}

void RewardsButton::ShowProgress()
{
    const auto state = gamestate();
    const AdFunctions ads = state->Ads();
    // The refresh comes before the id is read, because the id decides below whether the button can
    // be pressed.
    if (!ads.HasChainRewardVideosActive())
        state->ExecuteCommand(CommandApi::RefreshChainVideoRewards());
    const std::string chainId = ads.GetChainVideoRewardsCurrentRewardId();
    GetComponent<Button>()->SetInteractable(!chainId.empty());

    // Without a chain the pip gets zero and the text keeps its last words. With 2 of 5 claimed the
    // text begins with 2/5 and the pip gets 3; a claimed count above the total gives 0, not a
    // negative number.
    int left = 0;
    if (!chainId.empty()) {
        const int total = ads.GetTotalChainVideoRewardItemReward(chainId);
        const int claimed = ads.GetTotalChainVideoRewardsClaimed();
        m_rewardText->SetText(Format("{0}/{1} {2}", claimed, total, Localization::Get("WORLD_SELECT_REWARDS_HEADER")));
        left = std::max(total - claimed, 0);
    }
    if (m_pip)
        m_pip->Setup(left);
}

void RewardsButton::OnClick()
{
    DailyLoginRewardsScreen::Show(DailyLoginRewardsScreen::TabScreen::VideoRewards);
}

void RewardProgressWidget::MarkFields(Marks<RewardProgressWidget>& marks)
{
    marks[&RewardProgressWidget::m_sliderNextGoal].EmptyByDefault();
}

// The increment effect stays on from here until HideEffects, which FlyIn calls at the end of its
// sequence.
void RewardProgressWidget::BeginAt(int64_t amount)
{
    m_flight.Kill();
    m_currencyAmount = static_cast<double>(amount);
    UpdateProgressBar(amount);
    m_incrementParticleEffect->Owner()->SetActive(true);
    m_incrementParticleEffect->Play();
}

// The count goes on from the amount that BeginAt stored, not from startValue, so BeginAt has to be
// called with the same start beforehand.
Sequence RewardProgressWidget::FlyIn(int64_t startValue, int64_t endValue, std::optional<Vector3> startPosition)
{
    constexpr int64_t kMostIcons = 100;
    // Besides skipping a flight without gain, this keeps the icon count at one or more, so the
    // division for the share is never by zero.
    if (endValue <= startValue)
        return Tweens::NewSequence();

    const Vector3 origin = startPosition.value_or(m_currencyImage->GetTransform()->Position());
    m_explosionParticleEffect->Owner()->SetActive(true);
    m_explosionParticleEffect->GetTransform()->SetPosition(origin);
    m_explosionParticleEffect->Play();

    // A gain of 30 sends 30 icons worth 1 each; a gain of 250 sends 100 icons worth 2.5 each.
    const int64_t icons = std::min(kMostIcons, endValue - startValue);
    const float share = static_cast<float>(endValue - startValue) / static_cast<float>(icons);
    // The closing update draws endValue itself, because shares that are not whole can add up to
    // slightly less and be cut to a lower number.
    const Sequence burst = RectTransformExtension::TweenExplodeAndSeek(
        m_currencyImage->GetTransform(),
        {.startPosition = origin,
         .count = icons,
         .seekTime = 1,
         .onItemReachedTarget = {this, [this, share] { IncrementCurrency(share); }},
         .onAnimationComplete = {this, [this, endValue] { UpdateProgressBar(endValue); }},
         .parent = Owner()->GetComponentInParents<Canvas>()->Owner()});
    // Kept in the member so that a later BeginAt can kill it while icons are still under way.
    m_flight = Tweens::NewSequence()
                   .Call([] { Tuning::menuAudio()->hubScreen.passticketsTally.Play(); })
                   .Append(burst)
                   .Call(this, [this] { HideEffects(); });
    return m_flight;
}

void RewardProgressWidget::HideEffects()
{
    m_explosionParticleEffect->Owner()->SetActive(false);
    m_incrementParticleEffect->Owner()->SetActive(false);
}

void RewardProgressWidget::IncrementCurrency(double change)
{
    // The fraction is carried in the sum and cut only for display: from 10, with a share of 2.5,
    // the bar gets 12, 15 and then 17.
    m_currencyAmount += change;
    UpdateProgressBar(RoundTowardZero<int64_t>(m_currencyAmount));
}

void MysteryProgressReward::Setup(int dayIndex, bool claimed, const PrizeDisplay::GameState& gamestate,
                                  const std::optional<PrizeDisplay::LoginRewards>& reward)
{
    // The prize and the crate icon exclude each other, so a widget that is set up again switches
    // cleanly between them.
    m_prizeDisplay->Owner()->SetActive(reward.has_value());
    m_cardPackIcon->SetEnabled(!reward);
    if (reward) {
        m_prizeDisplay->Setup(*reward, gamestate);
        // Comes after Setup, so that the amount ends up hidden whatever Setup did with it.
        m_prizeDisplay->ShowAmount(false);
    }
    m_dayText->SetText(std::to_string(dayIndex));
    m_checkMark->Owner()->SetActive(claimed);
}
