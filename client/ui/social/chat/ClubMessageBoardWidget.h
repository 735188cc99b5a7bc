#pragma once

#include "client/rules/core/CurrencyDict.h"
#include "client/rules/economy/DonationRequest.h"
#include "client/session/GameServerManager.h"
#include "client/ui/social/chat/ChatInterface.h"
#include "engine/core/Component.h"

class MessageWidget;
class TimerText;

namespace engine {
class Button;
class ScrollView;
class TextInput;
} // namespace engine

namespace GameServer {
struct ClanDonationsData;
}

// The club's message board: its chat, its notices from the inbox and its members' requests for cards, in one list by
// time. Its template, ClubMessageBoard, fills its parent. ClubMessageBoardDonations.cpp has the half about cards.
class ClubMessageBoardWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;
    using DonationRequest = GameServer::DonationRequest;

    // Each time that its tab is chosen, once the board is active. After being covered it does so by itself.
    void SetupScreen(GameState);

    void OnChatButtonPressed();
    void AttemptToSendMessage();
    void OnRequestCardsPressed();
    // Asks first.
    void DonateCard(const DonationRequest&, int64_t amount, const std::string& requestTeamId);

private:
    using ChatMessage = ChatInterface::ChatMessage;

    // In their order within one second: a notice may hold a prize, and must not be out of sight above the requests.
    enum class RowKind { Donation, Notice, Chat };

    struct Row {
        DateTime timestamp;
        RowKind kind;
        Ref<SceneObject> object;
    };

    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

    void RegisterToChat();
    void UnregisterToChat();
    void OnChatServiceConnected(bool connected);
    void ShowMessage(const ChatMessage&);
    void TakeMessage();
    void ShowSegment(ChatInterface::ChatMessageType);
    void AddMessageToDisplayList(const ChatMessage&);
    bool ShouldAppendMessage(const ChatMessage&) const;
    void OnEndEdit(const std::string& message);
    void ShowTypingPanel(bool);

    void OnClubStateData(const std::shared_ptr<GameServer::ClubStateData>&);
    void OnInboxStateData(const std::shared_ptr<GameServer::InboxStateData>&) { ListNotices(); }
    void ListNotices();
    void AddClanInboxMessage(const GameServer::ClanChatMessageData&);

    Ref<SceneObject> AddRow(Ref<SceneObject> rowTemplate, RowKind, DateTime);
    void ClearRows(RowKind);
    void ScrollToNewest();

    void OnDonationsDataUpdate(const std::shared_ptr<GameServer::ClanDonationsData>&);
    void AddClubDonationMessage(const std::string& requestTeamId, const DonationRequest&);
    void RefreshDonations();
    TimeSpan CooldownOf(const std::string& cardId) const;
    TimeSpan TimeLeftOf(const DonationRequest&) const;
    bool CanUseRequestButton() const;
    Routine UpdateRequestCardButton();
    void ShowRequestCooldown();

    void ConfirmRequest(const std::string& cardId, const Callback<>& closeCardChoice);
    void OnDonationRequestSuceeded(const std::string& cardId);
    void OfferSkip();
    std::string SkipOfferText() const;
    GameServer::CurrencyDict SkipPrice() const;
    std::string SkipPriceLabel(std::string_view format) const;
    void OnConfirmSkipRequestCooldown();
    void OnCooldownSkipped();
    void ConfirmDonation(const std::string& cardId, int64_t amount, const std::string& requestTeamId);
    void RefreshSuccesfullDonation(const std::string& requestTeamId, int64_t amount);
    void RefreshUnsuccesfulDonation(const std::string& requestTeamId, const std::string& error);

    Ref<TextInput> m_messageInputField;
    Ref<ScrollView> m_messageScroll;
    Ref<SceneObject> m_messageList;
    // Shows while the channel is connected.
    Ref<SceneObject> m_messageInputFieldContainer;
    // The buttons and the input, which give way to the blocker.
    Ref<SceneObject> m_controls;
    Ref<SceneObject> m_screen_blocker;
    Ref<SceneObject> m_emptyBoard;
    Ref<SceneObject> m_loadingSpinner;
    Ref<SceneObject> m_messagePanel;
    Ref<SceneObject> m_messageButtonsPanel;
    Ref<Button> m_requestCardButton;
    Ref<TimerText> m_requestCardText;
    Ref<SceneObject> m_messageTemplate;
    Ref<SceneObject> m_donationMessageTemplate;
    Ref<SceneObject> m_seasonPassPurchasedTemplate;
    Ref<SceneObject> m_genericClanInboxTemplate;

    GameState m_gamestate;
    std::string m_playerId;
    bool m_isSetUp = false;
    bool m_registered = false;
    // Once the player is out of the club.
    bool m_pauseMessages = false;
    std::string m_lastChannelName;
    CallbackId m_spinnerTimeOut;
    CallbackId m_inboxRetry;

    // Held back until it is known whether the player has read them.
    std::vector<ChatMessage> m_currentMessagesSegment;
    // Earliest first, like the list's children.
    std::vector<Row> m_currentMessages;
    Ref<MessageWidget> m_lastMessage;

    std::shared_ptr<GameServer::ClanDonationsData> m_donationData;
    // The player's own request, while it runs.
    std::optional<DonationRequest> m_activeDonation;
    bool m_skipCooldownPopupOpen = false;

    BOOST_DESCRIBE_CLASS(ClubMessageBoardWidget, (Component),
                         (OnChatButtonPressed, AttemptToSendMessage, OnRequestCardsPressed), (),
                         (m_messageInputField, m_messageScroll, m_messageList, m_messageInputFieldContainer, m_controls,
                          m_screen_blocker, m_emptyBoard, m_loadingSpinner, m_messagePanel, m_messageButtonsPanel,
                          m_requestCardButton, m_requestCardText, m_messageTemplate, m_donationMessageTemplate,
                          m_seasonPassPurchasedTemplate, m_genericClanInboxTemplate))
};
