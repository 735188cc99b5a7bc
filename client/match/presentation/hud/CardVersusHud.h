#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// Batter and pitcher face each other at the start of an at-bat. The HUD takes the cards back.
class CardVersusHud : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void ForceHide();
    Routine I_DoVsPresentation(Ref<RectTransform> card1, Ref<RectTransform> card2);
    Routine I_DoExitVsPresentation();

    // One for each side.
    std::vector<Ref<Transform>> cardPivots, banners, outAnchors;
    Ref<Transform> vsContainer;

private:
    BOOST_DESCRIBE_CLASS(CardVersusHud, (Component), (cardPivots, banners, outAnchors, vsContainer), (), ())
};
