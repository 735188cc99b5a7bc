#pragma once

#include "client/rules/economy/GrantedRewards.h"
#include "client/ui/crates/reveal/RevealCallback.h"
#include "client/ui/framework/GameMenu.h"

#include <string>

class ItemPanel;

// The way to a card's details. It promises an upgrade only when the player has the copies.
class CardUpgradePromptButton : public Component {
public:
    void SetCardId(std::string cardId);
    void OnUpgradeButtonClicked();

    Ref<SceneObject> upgradeButton;
    Ref<SceneObject> detailsButton;

private:
    std::string m_cardId;

    BOOST_DESCRIBE_CLASS(CardUpgradePromptButton, (Component), (upgradeButton, detailsButton, OnUpgradeButtonClicked),
                         (), ())
};

class CardUpgradeSwapButton : public Component {
public:
    static void MarkFields(Marks<CardUpgradeSwapButton>&);

    void SetCardIdAndGameState(std::string cardId, std::shared_ptr<GameServerManager::GameStateApi>, bool isNew);
    void OnSwapButtonClicked();
    Ref<Transform> GetCalloutLocation() const { return calloutLocation ? calloutLocation : GetTransform(); }

    Ref<SceneObject> newCardBadge;
    Ref<Transform> calloutLocation;

private:
    std::string m_cardId;
    std::shared_ptr<GameServerManager::GameStateApi> m_gamestate;

    BOOST_DESCRIBE_CLASS(CardUpgradeSwapButton, (Component), (newCardBadge, calloutLocation, OnSwapButtonClicked), (),
                         ())
};

// After a reveal: the cards that the player can put into the line-up or upgrade right away. With none it closes.
class CardUpgradePromptScreen : public GameMenu<CardUpgradePromptScreen> {
public:
    using CardIds = std::vector<std::string>;

    static void Show(CardIds newCardIds, CardIds swapCardIds, CardIds upgradeCardIds);
    // Empty for -1, and while the screen does not exist.
    static Ref<RectTransform> GetBlockingArea(int index);

    // The next skip offers the bonus crate, if there is one, and that takes the callback over.
    void AttemptShowAdBonus(RevealCallback onScreenClosed, GameServer::GrantedRewards);
    void OnSkipButton();

    Ref<ItemPanel> itemPanel;
    // Also those that the player had before.
    bool ShowAllCards = true;
    bool ShowCardsInsufficientFunds = false;
    std::vector<Ref<RectTransform>> blockingAreas;

private:
    struct Groups {
        CardIds newCardIds;
        CardIds swapCardIds;
        CardIds upgradeCardIds;
    };

    void OnRefresh() override;
    void OnClose() override;

    void SetupScreen(Groups);
    void AddOwnedCards(Groups&) const;
    bool IsUpgradeReady(const std::string& cardId) const;
    // Each card once, in the first group that keeps it. Remembers the groups.
    CardIds SortedAndFilteredCardIds(const Groups&);
    void AddItem(const std::string& cardId, Ref<SceneObject> item);
    Routine DelayCalloutCheck(Ref<SceneObject> item);
    void OfferAdBonus();

    Groups m_cached;
    bool m_attemptShowAdBonus = false;
    GameServer::GrantedRewards m_result;
    RevealCallback m_onScreenClosed;

    BOOST_DESCRIBE_CLASS(CardUpgradePromptScreen, (GameMenu),
                         (itemPanel, ShowAllCards, ShowCardsInsufficientFunds, blockingAreas, OnSkipButton), (), ())
};
