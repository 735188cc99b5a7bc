#pragma once

#include "client/rules/economy/GrantedRewards.h"
#include "client/ui/crates/reveal/RevealCallback.h"
#include "client/ui/framework/GameMenu.h"

class DynamicImage;
class ItemPanel;
class TestInventoryIcon;
class TokenExchangeWidget;
class TokenItemWidget;

// The player spends the card tokens of one rarity as duplicates of cards, then those of the next rarity.
class TokenConvertPopupScreen : public GamePopup<TokenConvertPopupScreen>, public IHideBackButton {
public:
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // For the lowest rarity of which the player has a token and a card that can take it. True when it has opened, and
    // so owes the callback, which gets the rewards. A caller without any passes {}.
    static bool AttemptToShowTokenConversion(const GameState&, const GameServer::GrantedRewards&,
                                             const RevealCallback& onScreenClosed);
    static void Show(GameServer::CurrencyType tokenType, const GameServer::GrantedRewards&,
                     const RevealCallback& onScreenClosed);

    int GetTokensRemaining() const { return m_maxTokens; }
    // Moves as many as there are, and answers the card's new total.
    int AttemptToAddTokens(const std::string& cardId, int currentTotal, int delta);
    void OnItemSelected(const std::string& cardId);

    void OnRandomClicked();
    void OnOkButtonClicked() override;
    void OnCloseButtonClicked() override;
    void OnBackPressed() override;

private:
    void OnRefresh() override;

    void SetupScreen();
    std::vector<Ref<TokenExchangeWidget>> RowsWithRoom() const;
    vtDictionary<std::string, int> PlacedTokens() const;
    void UpdateButtonStates(bool enabled);
    Routine AnimateTokenConversion();
    Routine AnimToTarget(Ref<Transform> effectIcon, Ref<Transform> target, int numTokens, float animDuration);

    Ref<Text> m_titleText;
    Ref<Text> m_messageText;
    Ref<TokenItemWidget> m_tokenItemDisplay;
    Ref<ItemPanel> m_cardsPanel;
    Ref<Button> m_continueButton;
    Ref<Button> m_pickRandomButton;
    Ref<SceneObject> m_presentationOverlay;

    GameServer::CurrencyType m_tokenType{};
    // Held, and not yet placed.
    int m_maxTokens = 0;
    vtDictionary<std::string, int> m_appliedTokens;
    vtDictionary<std::string, Ref<TokenExchangeWidget>> m_cardsToWidget;
    GameServer::GrantedRewards m_grantedRewards;
    RevealCallback m_onScreenClosed;
    RoutineHandle m_conversion;

    BOOST_DESCRIBE_CLASS(TokenConvertPopupScreen, (GamePopup), (OnRandomClicked), (),
                         (m_titleText, m_messageText, m_tokenItemDisplay, m_cardsPanel, m_continueButton,
                          m_pickRandomButton, m_presentationOverlay))
};

// One card in that popup, with the tokens that are placed on it.
class TokenExchangeWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const TokenConvertPopupScreen::GameState&, Ref<TokenConvertPopupScreen>, const std::string& cardId);
    void SetSelected(bool);
    void AddTokens(int count);
    void SubTokens(int count) { MoveTokens(-count); }
    int GetAppliedTokenCount() const { return m_currentCardsCount; }
    bool HasRoom() const { return m_maxDuplicates > 0; }

    void OnSelect();
    void OnAddPressed() { AddTokens(m_tuningDelta); }
    void OnSubPressed() { SubTokens(m_tuningDelta); }

    // Tokens fly to it, and look like it.
    Ref<DynamicImage> tokenIcon;
    bool SelectionFinalized = false;

private:
    void MoveTokens(int delta);
    void UpdateButtonStates();

    Ref<TestInventoryIcon> m_playerCard;
    Ref<Button> m_selectButton, m_addButton, m_subButton;
    Ref<Text> m_addButtonText, m_subButtonText, m_appliedTokensText;

    TokenConvertPopupScreen::GameState m_gamestate;
    Ref<TokenConvertPopupScreen> m_tokenConvertScreen;
    std::string m_cardId;
    int m_currentCardsCount = 0;
    // How many more the card can take.
    int m_maxDuplicates = 0;
    // How many a press moves. Below 1 there are no buttons, and a press on the card moves all.
    int m_tuningDelta = 0;

    BOOST_DESCRIBE_CLASS(TokenExchangeWidget, (Component), (tokenIcon, OnSelect, OnAddPressed, OnSubPressed), (),
                         (m_playerCard, m_selectButton, m_addButton, m_subButton, m_addButtonText, m_subButtonText,
                          m_appliedTokensText))
};
