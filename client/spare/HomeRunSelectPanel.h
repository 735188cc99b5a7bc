#pragma once

#include "client/ui/collection/cosmetics/CustomizationScreen.h"

// Listing the celebrations marks the new ones as seen.
class HomeRunSelectPanel : public CosmeticSelectPanel {
    void Setup() override;

    BOOST_DESCRIBE_CLASS(HomeRunSelectPanel, (CosmeticSelectPanel), (), (), ())
};
