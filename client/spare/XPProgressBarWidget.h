#pragma once

#include "client/ui/collection/XPProgressButton.h"

// A bar that only shows what it is told.
class XPProgressBarWidget : public XPBar {
public:
    static void MarkFields(Marks<XPProgressBarWidget>&);

    void SetDisplayValues(const GameState& gamestate) { Show(Values::Of(gamestate)); }
    void DoXPAddedAnimation(const GameState&, int xpAdded);

    Ref<Transform> animateFromPos;

private:
    BOOST_DESCRIBE_CLASS(XPProgressBarWidget, (XPBar), (animateFromPos), (), ())
};
