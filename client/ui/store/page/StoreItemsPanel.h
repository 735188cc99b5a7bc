#pragma once

#include "client/ui/store/StoreScreen.h"

class CardOffersTimer;
class StoreCardItem;

namespace engine {
class ScrollView;
}

// A ribbon over a row of tiles. It is as wide as they are, and hides without any.
class StoreItemShelf : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Tiles are made when they are first needed. What does not fit on the shelf is not shown.
    void Fill(int count, const std::function<void(int index, StoreCardItem&)>& setUp);
    // Those that show.
    std::vector<Ref<StoreCardItem>> Tiles() const;

private:
    Ref<SceneObject> m_tileTemplate;
    Ref<RectTransform> m_tiles;
    int m_capacity = 3;

    BOOST_DESCRIBE_CLASS(StoreItemShelf, (Component), (), (), (m_tileTemplate, m_tiles, m_capacity))
};

// The store's tab of daily items, with the time until they change and the price of changing them now.
class StoreItemsPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void RefreshPanel();
    // Every section is at the top.
    void ScrollToSection(StoreScreen::StoreSection);
    // For a card, a bat or a piece of gear that is on its shelf.
    void ShowItemPurchasePopup(const std::string& id, GachaItemType);
    std::vector<std::string> ItemsOnDisplay(GachaItemType) const;
    int GetPlayerCardOfferCount() const;

    void OnRefreshButtonPressed();

private:
    void OnWake() override;
    void OnEnable() override { RefreshPanel(); }

    void ShowRefreshCost();
    void FillShelves();
    void PurchaseRefresh();
    void CheckAllVisibility();
    // Those with a purchase popup of their own.
    std::vector<Ref<StoreCardItem>> TilesOfType(GachaItemType) const;

    Ref<CardOffersTimer> m_refreshTimer;
    Ref<Button> m_refreshButton;
    Ref<Text> m_refreshCostText;
    Ref<ScrollView> m_scroll;
    Ref<StoreItemShelf> m_playerCards, m_equipmentCards, m_ballTrails, m_bats, m_boosts, m_freeItem;

    BOOST_DESCRIBE_CLASS(StoreItemsPanel, (Component), (OnRefreshButtonPressed), (),
                         (m_refreshTimer, m_refreshButton, m_refreshCostText, m_scroll, m_playerCards, m_equipmentCards,
                          m_ballTrails, m_bats, m_boosts, m_freeItem))
};
