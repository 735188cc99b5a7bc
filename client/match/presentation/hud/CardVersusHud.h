#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// Batter and pitcher face each other at the start of an at-bat. So far only what the match calls.
class CardVersusHud : public Component {
public:
    void ForceHide();
    Routine I_DoVsPresentation(Ref<RectTransform> card1, Ref<RectTransform> card2);
    Routine I_DoExitVsPresentation();

    BOOST_DESCRIBE_CLASS(CardVersusHud, (Component), (), (), ())
};
