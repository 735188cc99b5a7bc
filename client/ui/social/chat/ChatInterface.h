#pragma once

#include "client/Prelude.h"
#include "client/common/EventManager.h"
#include "client/common/GenericSetting.h"
#include "client/common/Singleton.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/state/MessageData.h"

#include <atomic>
#include <deque>
#include <mutex>

// Between the club's screens and the chat client: what waits to be sent, and what was received and waits for the main
// thread. One message a frame goes each way.
class ChatInterface : public PersistentSingleton<ChatInterface> {
public:
    enum class ChatMessageType {
        OLDMESSAGE,
        NEWMESSAGE,
        SYSTEM,
        // These two are only received.
        CONNECTED,
        DISCONNECTED,
        // These four are orders to the chat client.
        SHOW,
        HIDE,
        JOIN,
        LEAVE,
        READ_RECEIPT,
    };
    BOOST_DESCRIBE_NESTED_ENUM(ChatMessageType, OLDMESSAGE, NEWMESSAGE, SYSTEM, CONNECTED, DISCONNECTED, SHOW, HIDE,
                               JOIN, LEAVE, READ_RECEIPT)

    enum class ClanMessageType {
        COMMANDER_SWAP,
        PROMOTED,
        DEMOTED,
        JOINED,
        KICKED,
        LEFT,
        BANNED,
        MOTD_REMOVED,
        MOTD_UPDATED,
    };
    BOOST_DESCRIBE_NESTED_ENUM(ClanMessageType, COMMANDER_SWAP, PROMOTED, DEMOTED, JOINED, KICKED, LEFT, BANNED,
                               MOTD_REMOVED, MOTD_UPDATED)

    // As JSON, the data of a message on the wire. In one that was received, all of it is only what a peer claims.
    struct ChatDisplayContent {
        // In a club event, the name of the member whom it is about.
        std::string playerId;
        std::string senderName;
        int rank = 0;
        std::string rankString;
        std::string fbId;
        // The typed text, the term of a club event, or else a channel's name.
        std::string messageContent;
        GameServer::ProfilePictureData profilePictureData;
        std::string targetMemberId;

        BOOST_DESCRIBE_CLASS(ChatDisplayContent, (),
                             (playerId, senderName, rank, rankString, fbId, messageContent, profilePictureData,
                              targetMemberId),
                             (), ())
    };

    // The first clears UnreadMessagesCount, the second the MessageQueue.
    struct MessageBoardOpenedEvent : EventManager::BaseEvent {};
    struct MessageBoardClosedEvent : EventManager::BaseEvent {};

    struct ChatMessage {
        DateTime timestamp;
        ChatMessageType messageType = ChatMessageType::OLDMESSAGE;
        ChatDisplayContent displayContent;
    };

    static inline BoolSetting ProfanityFilter{"ChatProfanityFilter", true};

    static bool IsClanMessageTerm(std::string_view);

    // For screens.
    void UISendMessage(ChatMessageType, const std::string& senderName, GameServer::ClubMemberRank,
                       const std::string& fbId, const std::string& messageContent,
                       const GameServer::ProfilePictureData&);
    // This and the next queue nothing without the tuning's "ConnectOnBoot". Join before the notice, and leave after it.
    void UISendClanMessage(ClanMessageType, GameServer::ClubMemberRank, const std::string& fbId,
                           const std::string& senderName, const GameServer::ProfilePictureData&,
                           const std::string& targetMemberName = {}, const std::string& targetMemberId = {});
    void UIChangeClanStatus(bool isJoining, const std::string& channelName);
    void UIShowChatScreen(bool isShowing, const std::string& channelName);
    // Since the board was last hidden or the club changed. What comes while it shows is read at once.
    int GetUnreadMessagesCount() const { return IsChatOpen ? 0 : m_newMessagesCount.load(); }

    // For the chat client, on the main thread. Both give nothing while chat is disabled.
    std::optional<ChatMessage> PeekPendingSentMessage() const;
    std::optional<ChatMessage> GetPendingSentMessage();
    // Up to the next order to enter a channel, which belongs to a later visit.
    void ClearPendingSentMessges();

    // All that follows is for any thread.
    void OldMessageReceived(DateTime, ChatDisplayContent);
    void NewMessageReceived(DateTime, ChatDisplayContent);
    void SystemMessageReceived(DateTime, ChatDisplayContent);
    // Only the player's own count.
    void ReadReceiptReceived(DateTime, ChatDisplayContent);
    void ChatServiceConnected(const std::string& channelName);
    void ChatServiceDisconnected(const std::string& channelName);
    // A board that has just opened takes no message until its replay begins, or it would get some twice and out of
    // order. False if no board waits for this channel's.
    bool BeginReplay(const std::string& channelName);

    // The server's clock in whole seconds, at most 0.2 s old.
    DateTime ConcurrentTime_Now() const;
    int64_t ConcurrentTime_NowEpoch() const { return m_serverDelta; }
    bool IsChatEnabled() const { return m_isChatEnabled; }
    void SetIsChatEnabled(bool enabled) { m_isChatEnabled = enabled; }
    bool IsProfanityFilterEnabled() const { return m_isProfanityFilterEnabled; }
    std::string CurrentPlayerId() const;
    void SetCurrentPlayerId(std::string);

    // These are for the main thread only. A received message waits until one of the first two has a handler.
    Event<const ChatMessage&> UI_Show_Message;
    Event<const ChatMessage&> chatMessageReceived;
    Event<bool /*connected*/> UI_Connected_To_Chat_Service;
    // The board's own, between its handler and its update.
    std::deque<ChatMessage> MessageQueue;
    bool IsChatOpen = false;
    int UnreadMessagesCount = 0;

private:
    void OnAwake() override;
    void OnStart() override;
    void OnLateUpdate() override;
    void OnFocus(bool focused) override;

    void OnBootComplete();
    void StoreServerTimeDelta();
    void AddNewPendingSentMessage(ChatMessageType, ChatDisplayContent);
    void AddNewReceivedMessage(ChatMessage);
    void ClearReceivedMessages();
    void AwaitReplay(std::optional<std::string> channelName);
    std::optional<ChatMessage> TakeReceivedMessage();

    bool m_connectOnBoot = false;
    CallbackId m_clockRefresh;
    std::deque<ChatMessage> m_pendingSentMessages;

    std::atomic<bool> m_isChatEnabled = false;
    std::atomic<bool> m_isProfanityFilterEnabled = true;
    std::atomic<int64_t> m_serverDelta = 0;
    std::atomic<int> m_newMessagesCount = 0;

    // Guards the three below.
    mutable std::mutex m_lock;
    std::deque<ChatMessage> m_pendingReceivedMessages;
    std::optional<std::string> m_awaitedReplay;
    std::string m_currentPlayerId;

    BOOST_DESCRIBE_CLASS(ChatInterface, (PersistentSingleton<ChatInterface>), (), (), ())
};
