#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

// A word that pops up between the plate and the mound, where nobody stands, and is soon gone: what the umpire calls
// when no door says it.
class UmpireCall : public Component {
public:
    static constexpr float kShownSeconds = 1.3f;

    // The reason stands in smaller type below the call.
    void Show(std::string_view term, float size = 1, std::string_view reason = {});

private:
    Tween m_flight;

    BOOST_DESCRIBE_CLASS(UmpireCall, (Component), (), (), ())
};
