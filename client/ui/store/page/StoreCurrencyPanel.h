#pragma once

#include "client/rules/core/CurrencyType.h"
#include "client/ui/store/StoreScreen.h"

class FirstTimePurchaseBonusDisplayWidget;
class ItemPanel;

namespace engine {
class ScrollView;
}

// Beside the entry of a list of currency packs. Three upright tiles fill a row, and so do two wide ones.
class StoreTileShape : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // So that no row has a gap, the last ones are wide.
    void TakePlace(int index, int count);

private:
    Ref<RectTransform> m_picture, m_amounts;

    BOOST_DESCRIBE_CLASS(StoreTileShape, (Component), (), (), (m_picture, m_amounts))
};

// The store's lists of gems, coins and tokens, and what is free.
class StoreCurrencyPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Brings a part of the list to the middle. Without one it goes to the top.
    static void ScrollTo(Ref<ScrollView>, Ref<Component> target);

    void Refresh();
    void ScrollToSection(StoreScreen::StoreSection);
    void ShowTapJoyOfferwall();

    Event<> onPurchased;

private:
    using Keys = std::vector<std::string>;
    using ConfirmMethod = void (*)(const std::string& key);

    void OnEnable() override { Refresh(); }

    void AddIAPs(Ref<ItemPanel>, const Keys&, GameServer::CurrencyType);
    void AddCurrency(Ref<ItemPanel>, const Keys&, GameServer::CurrencyType, ConfirmMethod);
    static void AfterPurchase(Ref<StoreCurrencyPanel>);

    // The parent of each is its section.
    Ref<ItemPanel> m_eventTokensContainer, m_premiumTokensContainer, m_gemsContainer, m_coinsContainer;
    Ref<RectTransform> m_freeStuffContainer;
    Ref<Button> m_offerwallButton;
    Ref<FirstTimePurchaseBonusDisplayWidget> m_firstTimeGemBonusDisplay;
    Ref<ScrollView> m_scroll;

    BOOST_DESCRIBE_CLASS(StoreCurrencyPanel, (Component), (ShowTapJoyOfferwall), (),
                         (m_eventTokensContainer, m_premiumTokensContainer, m_gemsContainer, m_coinsContainer,
                          m_freeStuffContainer, m_offerwallButton, m_firstTimeGemBonusDisplay, m_scroll))
};
