#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"
#include "client/ui/social/chat/ChatCensor.h"
#include "client/ui/social/chat/ChatInterface.h"
#include "client/ui/social/chat/ChatMessageCache.h"
#include "platform/messaging/Messaging.h"

// The club chat's link to the realtime service. It takes its orders from ChatInterface, one in a frame, and hands all
// that it receives to it. The service's thread runs the handlers and the replay, which touch nothing of engine or kit.
class AblyInterface : public PersistentSingleton<AblyInterface> {
public:
    static constexpr const char* SYSTEM_MESSAGE_NAME = "_CLAN_SYSTEM_";
    static constexpr const char* NORMAL_MESSAGE_NAME = "_CLAN_NORMAL_";
    static constexpr const char* READ_RECEIPT_MESSAGE_NAME = "_CLAN_READ_";

    // Null while there is no link.
    platform::RealtimeClient* Client() const { return m_client.get(); }

private:
    using ChatMessage = ChatInterface::ChatMessage;
    using RealtimeClient = platform::RealtimeClient;
    using RealtimeMessage = platform::RealtimeMessage;

    enum class History { NotYet, Get };
    enum class Arrival { Live, FromHistory };

    void OnAwake() override;
    void OnUpdate() override;
    void OnQuit() override { Ably_Disconnect(); }
    void OnDestroy() override;

    void OnBootComplete();
    void GetChatTuning();
    void GetProfanityListFromNimbus();

    void GetAuthFromNimbus();
    void OnAuthAnswer(bool success, const JSONNode& answer);
    void ScheduleAuthRequest(int64_t seconds);
    bool HasValidToken() const;

    void ChatMessageHandler(const ChatMessage&);
    void ShowChannel(const std::string& channelName);
    void PublishWhenAttached();
    void PublishWhatWaits();
    void Ably_PublishToChannel(const ChatMessage&);

    bool HasClient() const;
    bool IsAttached() const;
    void Open(const std::string& channelName, History);
    Routine Ably_Connect(std::string channelName, History);
    void Ably_EnterChannel(const std::string& newChannelName);
    void Ably_GetChannelHistory();
    Routine ReplayWhenAttached();
    // Leaves the channel first.
    void Ably_Disconnect();
    int64_t GetRewindTime() const;
    RealtimeClient::Handlers HandlersFor(const std::string& channelName);

    // These run on the service's thread.
    RealtimeClient::Token GetNextToken() const;
    void Ably_MessageHandler(const RealtimeMessage&);
    void Replay(const RealtimeClient&, const std::string& channelName);
    void FetchHistory(const RealtimeClient&);
    void HandOver(const RealtimeMessage&, Arrival);

    // Not a Ref, which only the main thread may use. Both live to the end of the run, and the link ends before.
    ChatInterface* m_chat = nullptr;

    bool m_connectOnBoot = false;
    int64_t m_disabledRetryInterval = 0;
    int64_t m_refreshTokenOffset = 0;
    int m_retryAttempt = 1;
    bool m_tokenRequestRunning = false;
    CallbackId m_nextTokenRequest;

    mutable std::mutex m_tokenLock;
    RealtimeClient::Token m_token;
    ChatCensor m_censor;
    ChatMessageCache m_cache;
    // A message that came live says nothing of those before it.
    std::atomic<bool> m_lacksHistory = true;

    std::unique_ptr<RealtimeClient> m_client;
    // The one last entered.
    std::string m_channelName;
    RoutineHandle m_connecting;
    RoutineHandle m_historyTask;

    BOOST_DESCRIBE_CLASS(AblyInterface, (PersistentSingleton<AblyInterface>), (), (), ())
};
