#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/math/Vector.h"
#include "engine/tween/Tween.h"

// A word that pops up over the field and is soon gone: what the umpire calls when no door says it.
class UmpireCall : public Component {
public:
    // Between the plate and the mound, where nobody stands.
    static constexpr Vector3 kBeforePlate{0, 0.2f, -0.05f};
    static constexpr float kShownSeconds = 1.3f;

    void Show(std::string_view term, Vector3 place, float size = 1);

private:
    Tween m_flight;

    BOOST_DESCRIBE_CLASS(UmpireCall, (Component), (), (), ())
};
