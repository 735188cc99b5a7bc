/*
 * Draws the reward tiers of the event pack as markers on a bar and moves the bar with the purchase
 * count. In EventPackLadder, DisplayPackProgress places the markers and stores their thresholds,
 * and ShowCount derives the text, the bar and the marker states from them, first directly and then
 * for each step of the tween. The popup and the widget feed a ladder from the game state, and
 * again on each UpdateEventPack event. They differ in what is counted up: one purchase at most in
 * the popup, the count kept by EventRewardsUtil in the widget.
 */
#include "client/ui/store/page/EventPackProgress.h"

#include "client/common/Localization.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EventRewardsFunction.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/store/page/StoreCardPacksPanel.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(EventPackLadder);
REGISTER_CLASS(EventPackProgressPopupScreen);
REGISTER_CLASS(EventCardPackWidget);

using namespace GameServer;

namespace {

constexpr float kFirstMarker = 0.05f;
constexpr float kLastMarker = 0.95f;
constexpr float kCountDelay = 1;
constexpr float kCountSeconds = 0.3f;

// Five tiers stand at 0.05, 0.25, 0.5, 0.75 and 0.95. A lone tier takes the first branch and
// stands at 0.05.
float PositionOf(int tier, int tiers)
{
    if (tier == 0)
        return kFirstMarker;
    return tier == tiers - 1 ? kLastMarker : static_cast<float>(tier) / static_cast<float>(tiers - 1);
}

// -1 below the first.
int TierAt(const std::vector<int>& thresholds, float count)
{
    // The number of thresholds met, less one, is an index only if the thresholds ascend. With 0,
    // 10 and 30, a count of 12 meets two and gives tier 1.
    return static_cast<int>(std::ranges::count_if(thresholds, [&](int threshold) { return count >= threshold; })) - 1;
}

// From marker to marker in equal steps, and full at the last.
float BarValueAt(const std::vector<int>& thresholds, float count)
{
    const int tiers = std::ssize(thresholds);
    const int tier = TierAt(thresholds, count);
    // Also covers an empty list, for which TierAt gives -1. With a lone tier the bar stays here
    // even once that tier is reached.
    if (tier < 0 || tiers == 1)
        return kFirstMarker;
    // Has to come before the share is worked out, which reads the threshold after this one.
    if (tier == tiers - 1)
        return 1;
    // With thresholds 0, 10, 30, 50 and 80, a count of 20 is halfway from tier 1 to tier 2, so the
    // bar stands at 0.375, between 0.25 and 0.5. In an ascending list equal neighbours cannot make
    // the divisor 0, since TierAt picks the last of them.
    const float share = (count - thresholds[tier]) / (thresholds[tier + 1] - thresholds[tier]);
    return Lerp(PositionOf(tier, tiers), PositionOf(tier + 1, tiers), share);
}

} // namespace

void EventPackLadder::OnWake()
{
    // Listening starts before the raise, so that a timer event sent in answer is not missed.
    EventManager::AddListener(this, &EventPackLadder::OnTimer);
    EventManager::Raise(EventRewardsUtil::ReturnEventTimer());
}

void EventPackLadder::DisplayPackProgress(const EventRewardTierInfo& data, int purchasesToAnimate,
                                          Callback<> onAnimated)
{
    // A count still running would go on calling ShowCount with old numbers against the new
    // thresholds.
    m_animation.Kill();
    EventManager::Raise(EventRewardsUtil::ReturnEventTimer());
    PlaceMarkers(data);

    // A renewal may have set the count back since those purchases.
    const float start = std::max(data._purchaseCount - purchasesToAnimate, 0);
    ShowCount(start);
    // Has to follow ShowCount, which works out the tier at the start. HasReachedAnotherTier
    // compares the two later: from 9 to 10 purchases with a threshold at 10, they end up
    // different.
    m_startingTier = m_currentTier;
    // With nothing to animate, the count is already final and onAnimated is not called.
    if (purchasesToAnimate > 0)
        m_animation = Tweens::Number(start, data._purchaseCount, kCountSeconds, {this, &EventPackLadder::ShowCount})
                          .Delay(kCountDelay)
                          .OnComplete(onAnimated);
}

void EventPackLadder::PlaceMarkers(const EventRewardTierInfo& data)
{
    const CrateFunctions crates = gamestate()->Crates();
    const int tiers = std::ssize(data._tierInfoList);
    // Both lists are refilled together in tier order, as ShowCount uses one index for the two.
    m_packs.clear();
    m_thresholds.clear();
    m_markers->PopulateCount(tiers, [&](int index, Ref<SceneObject> object) {
        const EventRewardTierInfo::TierInfo& tier = data._tierInfoList[index];
        const Ref<CardPackProgressHandle> marker = object->GetComponent<CardPackProgressHandle>();
        object->SetName(tier.rewardPack + "_Handle");
        object->FindChild("upgrade")->SetActive(index > 0);
        marker->Progress = PositionOf(index, tiers);
        // Both anchors get the same x, so the marker keeps its share of the parent's width at any
        // size.
        marker->GetRectTransform()->SetAnchorMin({marker->Progress, 0.5f});
        marker->GetRectTransform()->SetAnchorMax({marker->Progress, 0.5f});
        // It is reached anew, with its sound, each time that the ladder shows.
        marker->SetState(CardPackProgressHandle::State::AHEAD);
        marker->SetPackImage(crates.GetCrateIconAssetId(tier.rewardPack));
        marker->SetScore(tier.purchaseThreshold);
        // Counted from the end: of four tiers the first marker gets 3 and the last gets 0.
        marker->SetTier(tiers - 1 - index);
        m_packs.push_back(marker);
        m_thresholds.push_back(tier.purchaseThreshold);
    });
}

void EventPackLadder::ShowCount(float count)
{
    using enum CardPackProgressHandle::State;
    // The tween passes fractions. At 9.7 the text still says 9, while the bar moves smoothly.
    m_purchasedCountText->SetText(Format(Localization::Get("PACKS_OPEN_COUNTER"), RoundTowardZero(count)));
    m_scoreSlider->SetProgress(BarValueAt(m_thresholds, count));
    m_currentTier = TierAt(m_thresholds, count);
    // With m_currentTier at 1, marker 0 ends as PAST, marker 1 as CURRENT and the later ones as
    // AHEAD. At -1 all of them are AHEAD.
    for (int tier = 0; tier < std::ssize(m_packs); ++tier) {
        m_packs[tier]->SetState(tier > m_currentTier ? AHEAD : CURRENT);
        // One that is past was reached too, and so is heard with the others.
        if (tier < m_currentTier)
            m_packs[tier]->SetState(PAST);
    }
}

void EventPackProgressPopupScreen::Show(bool isPresentation)
{
    const Ref<EventPackProgressPopupScreen> popup = Open();
    if (!popup)
        return;
    popup->m_dialog->Show("EVENT_PACK_PROGRESS_TITLE", "EVENT_PACK_PROGRESS_DESC", false, false);
    popup->m_dialog->SetOnConfirmButtonBackground(GenericPopupDialog::ButtonBackgroundColor::Yellow);
    popup->DisplayPackProgress(isPresentation);
}

void EventPackProgressPopupScreen::DisplayPackProgress(bool isPresentation)
{
    // Without event data the ladder is drawn from a default tier info, not left with its old
    // markers.
    const EventRewardTierInfo data = gamestate()->EventRewards().GetEventCardPackData().value_or(EventRewardTierInfo());
    m_ladder->DisplayPackProgress(data, isPresentation ? 1 : 0);
}

void EventPackProgressPopupScreen::OnOpen()
{
    DialogScreen::OnOpen();
    EventManager::AddListener(this, &EventPackProgressPopupScreen::OnRenewed);
}

void EventPackProgressPopupScreen::OnClose()
{
    DialogScreen::OnClose();
    EventManager::RemoveListener(this, &EventPackProgressPopupScreen::OnRenewed);
    // A display with nothing to animate sets both tiers alike, so after a renewal, or outside a
    // presentation, no effect is raised.
    if (m_ladder->HasReachedAnotherTier())
        EventManager::Raise(StoreCardPacksPanel::ShowEventCardFX());
}

void EventCardPackWidget::OnOpen()
{
    DisplayPackProgress();
    EventManager::AddListener(this, &EventCardPackWidget::OnRenewed);
}

void EventCardPackWidget::DisplayPackProgress()
{
    const std::optional<EventRewardTierInfo> data = gamestate()->EventRewards().GetEventCardPackData();
    // Without data, or while the rewards are locked, the ladder, the texts and the pip keep what
    // they showed before.
    if (!data || !gamestate()->EventRewards().IsUnlocked())
        return;
    // The purchase count is reset at the end of the count-up, so that purchases are not written
    // off before they have been shown.
    m_ladder->DisplayPackProgress(*data, EventRewardsUtil::PurchaseProgressCount(),
                                  [] { EventManager::Raise(EventRewardsUtil::EventRewardResetPurchaseCountEvent()); });

    const bool canAfford = gamestate()->Currency().CanAfford(gamestate()->EventRewards().GetEventCardPackCost());
    m_buttonPip->SetActive(canAfford);
    m_descriptionText->SetText(
        Localization::Get(canAfford ? "EVENT_PACK_PROGRESS_DESC" : "EVENT_PACK_PROGRESS_NO_TOKENS"));
    m_buttonText->SetText(Localization::Get(canAfford ? "BUY_PACK" : "VIEW_PACKS"));
}

void EventCardPackWidget::BuyPackClicked()
{
    // The button leads to the store in both cases, also when it reads VIEW_PACKS because no pack
    // can be afforded.
    StoreScreen::AttemptShow(false, StoreScreen::StoreSection::EventPack);
}
