#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

// A word that pops up between the plate and the mound, where nobody stands, and is soon gone: what the umpire calls
// when no door says it.
class UmpireCall : public Component {
public:
    static constexpr float kShownSeconds = 1.3f;

    // What to say when the ball has passed a batter. His bat reaches to the end of its way, so whoever has swung by
    // then was early.
    static std::string_view WhyMissed(bool hasSwung) { return hasSwung ? "UMPIRE_EARLY" : "UMPIRE_LATE"; }

    // The reason stands in smaller type below the call.
    void Show(std::string_view term, float size = 1, std::string_view reason = {});

private:
    Tween m_flight;

    BOOST_DESCRIBE_CLASS(UmpireCall, (Component), (), (), ())
};
