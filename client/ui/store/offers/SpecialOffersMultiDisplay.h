/*
 * Declares a panel that shows one offer thumbnail at a time, with its timings, its two resting
 * positions and the handle of the routine that moves it.
 */
#pragma once

#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/framework/MiniDisplayBase.h"
#include "engine/math/Vector.h"

// The hub's panel that slides the thumbnails below it in and out, one after another. A lone one stays.
class SpecialOffersMultiDisplay : public GameMenuWidget {
public:
    // Seconds that a thumbnail stays in view when there are others to follow.
    float SpecialOfferMultiDisplayTime = 10;
    // Seconds before the first slide, waited only with startWithAnim.
    float SpecialOfferMultiDisplayDelay = 3;
    // Seconds out of view between two thumbnails.
    float SpecialOfferMultiHideTime = 1.5f;
    bool animateFromLeft = false;
    bool startWithAnim = true;

private:
    void OnFirstOpen() override;
    void OnOpen() override { Setup(); }
    void OnRefresh() override { Setup(); }

    void Setup();
    MiniDisplayBase::Offers UpdateOffers() const;
    Routine ShowOffers();
    Routine Stay(std::string offerId, Ref<MiniDisplayBase>);

    std::vector<Ref<MiniDisplayBase>> m_offerMiniDisplay;
    // Anchored positions in view and out of view, both taken at the first open.
    Vector2 m_startPos, m_hidePos;
    RoutineHandle m_showing;

    BOOST_DESCRIBE_CLASS(SpecialOffersMultiDisplay, (GameMenuWidget),
                         (SpecialOfferMultiDisplayTime, SpecialOfferMultiDisplayDelay, SpecialOfferMultiHideTime,
                          animateFromLeft, startWithAnim),
                         (), ())
};
