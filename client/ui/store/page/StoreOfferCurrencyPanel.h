#pragma once

#include "client/ui/store/StoreScreen.h"

// The one tab of the alternative layout: both panels fill one list, whose sections the tuning orders.
class StoreOfferCurrencyPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void ScrollToSection(StoreScreen::StoreSection);

    Ref<StoreOffersPanel> offers;
    Ref<StoreCurrencyPanel> currencies;

private:
    void OnWake() override;
    void OnEnable() override { ArrangeSections(); }

    void ArrangeSections();

    // The list. The names of its children are the keys of the tuning.
    Ref<SceneObject> m_sections;

    BOOST_DESCRIBE_CLASS(StoreOfferCurrencyPanel, (Component), (offers, currencies), (), (m_sections))
};
