#pragma once

#include "client/Prelude.h"
#include "client/common/NotYetBuilt.h"
#include "engine/core/Component.h"

// The button that tells of a crate's perks.
class PerksInfoWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetCrateKey(const std::string&) { NotYetBuilt("PerksInfoWidget.SetCrateKey"); }

private:
    BOOST_DESCRIBE_CLASS(PerksInfoWidget, (Component), (), (), ())
};
