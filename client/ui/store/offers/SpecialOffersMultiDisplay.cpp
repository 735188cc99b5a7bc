/*
 * Runs a slide show of offer thumbnails on one moving panel. Setup, called on open and on refresh,
 * hides the thumbnails and starts ShowOffers anew. Before each turn that routine collects the
 * current offers, then shows one, slides the panel in, waits in Stay and slides it out. It ends
 * when no offer is left, or with a lone one in view.
 */
#include "client/ui/store/offers/SpecialOffersMultiDisplay.h"

#include "client/rules/core/ServerTime.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(SpecialOffersMultiDisplay);

using namespace GameServer;

namespace {

constexpr float kSlideSeconds = 0.3f;
constexpr float kCheckSeconds = 0.5f;

} // namespace

void SpecialOffersMultiDisplay::OnFirstOpen()
{
    // Inactive ones are included, since thumbnails are switched off between their turns.
    m_offerMiniDisplay = Owner()->GetComponentsInChildren<MiniDisplayBase>(Inactive::Include);
    // Twice the panel's width: at 300 wide it hides 600 to the right, or 600 to the left with
    // animateFromLeft.
    const float away = 2 * GetRectTransform()->Size().x;
    m_startPos = GetRectTransform()->AnchoredPosition();
    m_hidePos = m_startPos + Vector2{animateFromLeft ? -away : away, 0};
}

void SpecialOffersMultiDisplay::Setup()
{
    for (const Ref<MiniDisplayBase>& thumbnail : m_offerMiniDisplay)
        thumbnail->Owner()->SetActive(false);
    m_showing.Stop();
    // A slide still under way could go on moving the panel against the new routine.
    Tweens::KillAll(GetRectTransform());
    if (Owner()->IsActiveInHierarchy())
        m_showing = StartRoutine(ShowOffers());
}

MiniDisplayBase::Offers SpecialOffersMultiDisplay::UpdateOffers() const
{
    MiniDisplayBase::Offers offers;
    for (const Ref<MiniDisplayBase>& thumbnail : m_offerMiniDisplay)
        if (!thumbnail->HideIfShopLocked || CalloutManager::StoreLockCheck())
            thumbnail->UpdateOffers(gamestate(), ServerTime::UtcNow(), offers);
    return offers;
}

Routine SpecialOffersMultiDisplay::ShowOffers()
{
    const Ref<RectTransform> panel = GetRectTransform();
    panel->SetAnchoredPosition(startWithAnim ? m_hidePos : m_startPos);
    if (startWithAnim)
        co_await Seconds{SpecialOfferMultiDisplayDelay};

    for (size_t index = 0;; ++index) {
        const MiniDisplayBase::Offers offers = UpdateOffers();
        if (offers.empty())
            break;
        // Wraps round, also when the list has shrunk since the last turn: index 3 with 2 offers
        // left becomes 1.
        index %= offers.size();
        const auto& [offerId, thumbnail] = offers[index];
        const Ref<RectTransform> shown = thumbnail->Show(gamestate(), offerId);
        // Skipped when the panel already stands in place, as on the first turn without
        // startWithAnim.
        if (panel->AnchoredPosition() != m_startPos)
            co_await Tweens::MoveAnchored(panel, Axes::X(m_startPos.x), kSlideSeconds).With(Ease::OutBack);
        // The routine ends here, so a lone offer stays until Setup runs again.
        if (offers.size() == 1)
            co_return;

        co_await Stay(offerId, thumbnail);
        co_await Tweens::MoveAnchored(panel, Axes::X(m_hidePos.x), kSlideSeconds).With(Ease::InBack);
        co_await Seconds{SpecialOfferMultiHideTime};
        shown->Owner()->SetActive(false);
    }
    panel->SetAnchoredPosition(m_hidePos);
}

Routine SpecialOffersMultiDisplay::Stay(std::string offerId, Ref<MiniDisplayBase> thumbnail)
{
    // At 10 seconds and steps of 0.5 this makes 20 checks. The first UpdateVisuals that returns
    // false ends the turn early.
    for (float elapsed = 0; elapsed < SpecialOfferMultiDisplayTime; elapsed += kCheckSeconds) {
        if (!thumbnail->UpdateVisuals(gamestate(), offerId, ServerTime::UtcNow()))
            break;
        co_await Seconds{kCheckSeconds};
    }
}
