/*
 * Keeps one realtime client for the club's channel and moves chat traffic both ways through it.
 * Boot loads the tuning, a token and the word lists, and may open the channel at once; after that
 * OnUpdate works off the queue of ChatInterface. Opening waits for a valid token, then creates the
 * client, attaches and perhaps replays history. Received messages pass m_cache, which drops
 * repeats, and HandOver, which sorts them by name. The token, the cache and the censor are used
 * from two threads and have a lock each.
 */
#include "client/ui/social/chat/AblyInterface.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/EventManager.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/core/ServerTime.h"
#include "client/session/GameNimbusRequests.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/data/JsonMapping.h"

#include <algorithm>

using namespace GameServer;
using enum ChatInterface::ChatMessageType;
using platform::RealtimeClient;
using platform::RealtimeMessage;

REGISTER_CLASS(AblyInterface);

namespace {

// Overlap for the rewind, so that a message near the last receipt is not lost; what comes twice is
// dropped by its id.
constexpr int64_t kAdditionalSecondsToRewind = 10;
constexpr int kMaxRetries = 5;
constexpr int64_t kMaxRetryInterval = 60;
// For a token that is due for renewal as soon as it comes.
constexpr int64_t kFallbackRenewalSeconds = 900;

JSONNode Ask(const std::string& function)
{
    return Plugin::CallQSDKFunction(function).GetJSONNode();
}

std::vector<std::string> TextsOf(const JSONNode& list)
{
    std::vector<std::string> texts;
    for (int64_t index = 0; index < list.GetChildCount(); ++index)
        texts.push_back(list[index].GetString());
    return texts;
}

// A club with the id 42 has the channel "clan:42"; without an id there is no channel to open.
std::optional<std::string> CurrentClubsChannel()
{
    const std::optional<std::string> clubId = Plugin::CallQSDKFunction("GetCurrentClan").TryGetString();
    return clubId ? std::optional("clan:" + *clubId) : std::nullopt;
}

// Null for an order.
const char* WireNameOf(ChatInterface::ChatMessageType type)
{
    switch (type) {
    case NEWMESSAGE:
        return AblyInterface::NORMAL_MESSAGE_NAME;
    case SYSTEM:
        return AblyInterface::SYSTEM_MESSAGE_NAME;
    case READ_RECEIPT:
        return AblyInterface::READ_RECEIPT_MESSAGE_NAME;
    default:
        return nullptr;
    }
}

// Anybody in the club can send anything, so what cannot be read is no error of the game's.
std::optional<ChatInterface::ChatDisplayContent> ReadContent(const RealtimeMessage& message)
{
    try {
        const Json data = Json::Parse(message.data);
        if (!data.IsObject())
            data.ThrowExpected("an object");
        auto content = ReadJson<ChatInterface::ChatDisplayContent>(data, Dialect::Engine);
        if (message.name == AblyInterface::SYSTEM_MESSAGE_NAME &&
            !ChatInterface::IsClanMessageTerm(content.messageContent))
            throw FormatError("It names no club event");
        return content;
    } catch (const Error& error) {
        Log::Warning(Format("[Chat] Skipped message {0}: {1}", message.id, error.what()));
        return std::nullopt;
    }
}

} // namespace

void AblyInterface::OnAwake()
{
    m_chat = &*ChatInterface::Instance();
    EventManager::AddListener<GameEvents::NimbusBootFlowCompleteEvent>(this, &AblyInterface::OnBootComplete);
}

void AblyInterface::OnDestroy()
{
    // The handlers capture this, so the link must end before the members go.
    Ably_Disconnect();
    PersistentSingleton::OnDestroy();
}

void AblyInterface::OnBootComplete()
{
    // It may be another team's boot, which must neither hear the last one's club nor speak in it.
    Ably_Disconnect();
    m_chat->ClearPendingSentMessges();
    // Emptied before the tuning sets a new size, since each add drops one message at most and
    // would not shrink a fuller cache.
    m_cache.Reset();

    GetChatTuning();
    GetAuthFromNimbus();
    GetProfanityListFromNimbus();
    // This only attaches; the replay waits until ShowChannel asks for it.
    if (const std::optional<std::string> channelName = m_connectOnBoot ? CurrentClubsChannel() : std::nullopt)
        Open(*channelName, History::NotYet);
}

void AblyInterface::GetChatTuning()
{
    const JSONNode tuning = Ask("GetChatTokenTuning");
    m_disabledRetryInterval = tuning.Get("TokenAuthentication", "DisabledRetryInterval").GetLong();
    m_refreshTokenOffset = tuning.Get("TokenAuthentication", "RefreshTokenOffset").GetLong();
    m_cache.SetMaxSize(tuning["MessageCacheMaxSize"].GetLong());
    m_connectOnBoot = tuning["ConnectOnBoot"].GetBool();
}

void AblyInterface::GetProfanityListFromNimbus()
{
    const JSONNode lists = Ask("GetProfanityList");
    m_censor.SetWordLists(
        {TextsOf(lists["Whitelist"]), TextsOf(lists["Blacklist"]), TextsOf(lists["BlacklistPatterns"])});
}

void AblyInterface::GetAuthFromNimbus()
{
    // One request at a time: the boot, the timer and Ably_Connect can all ask, and the flag falls
    // only in OnAuthAnswer.
    if (std::exchange(m_tokenRequestRunning, true))
        return;
    GameNimbusRequests::ChatAuth(
        {this, [this](bool success, const JSONNode& answer, const std::string&) { OnAuthAnswer(success, answer); }});
}

void AblyInterface::OnAuthAnswer(bool success, const JSONNode& answer)
{
    m_tokenRequestRunning = false;
    // Drops a timer that still waits when the request came from elsewhere, or two chains of
    // renewals would run side by side.
    CancelCall(m_nextTokenRequest);
    m_chat->SetIsChatEnabled(success && answer["Enabled"].GetBool());
    // Failures wait 2, 4, 8, 16 and 32 seconds. The sixth in a row finds the attempt at 6, sets no
    // timer and resets the count, so the next request must come from a boot or from Ably_Connect.
    if (!success && m_retryAttempt > kMaxRetries) {
        m_retryAttempt = 1;
        return;
    }
    if (!success)
        return ScheduleAuthRequest(std::min(int64_t{1} << m_retryAttempt++, kMaxRetryInterval));
    if (!m_chat->IsChatEnabled())
        return ScheduleAuthRequest(m_disabledRetryInterval);

    const int64_t expires = answer["Expires"].GetLong();
    RealtimeClient::Token token{answer["Token"].GetString(),
                                ServerTime::DateTimeFromUnixTime(static_cast<double>(expires))};
    {
        const std::scoped_lock lock(m_tokenLock);
        m_token = std::move(token);
    }
    // With 3600 seconds to live and an offset of 300, the renewal comes in 3300. With only 200 to
    // live the result is -100 and the fallback of 900 applies, so that requests do not follow one
    // another without a pause.
    const int64_t untilRenewal = expires - m_chat->ConcurrentTime_NowEpoch() - m_refreshTokenOffset;
    ScheduleAuthRequest(untilRenewal < 0 ? kFallbackRenewalSeconds : untilRenewal);
    m_retryAttempt = 1;
}

void AblyInterface::ScheduleAuthRequest(int64_t seconds)
{
    m_nextTokenRequest = CallLater(static_cast<float>(seconds), [this] { GetAuthFromNimbus(); });
}

RealtimeClient::Token AblyInterface::GetNextToken() const
{
    // The service's thread asks here while OnAuthAnswer may be storing a new token, so text and
    // expiry are copied together.
    const std::scoped_lock lock(m_tokenLock);
    return m_token;
}

bool AblyInterface::HasValidToken() const
{
    const RealtimeClient::Token token = GetNextToken();
    return !token.text.empty() && token.expires.WholeUnixSeconds() > ServerTime::ServerEpochWithoutOffset();
}

void AblyInterface::OnUpdate()
{
    // Only peeks, since a message must stay at the head until the channel is attached. That also
    // holds back the orders behind it, so a LEAVE cannot overtake a message.
    const std::optional<ChatMessage> next = m_chat->PeekPendingSentMessage();
    if (!next)
        return;
    if (WireNameOf(next->messageType))
        PublishWhenAttached();
    else
        ChatMessageHandler(*m_chat->GetPendingSentMessage());
}

void AblyInterface::ChatMessageHandler(const ChatMessage& order)
{
    switch (order.messageType) {
    case SHOW:
        return ShowChannel(order.displayContent.messageContent);
    case JOIN:
        return Open(order.displayContent.messageContent, History::Get);
    case HIDE:
        // With connect on boot the link outlives the closed board, and messages are still
        // received.
        if (m_connectOnBoot && HasClient())
            return;
        // The read receipt stands behind this order.
        PublishWhatWaits();
        [[fallthrough]];
    case LEAVE:
        m_chat->ClearPendingSentMessges();
        return Ably_Disconnect();
    default:
        Log::Error("[Chat] Unexpected Message Type: " + EnumName(order.messageType));
    }
}

void AblyInterface::ShowChannel(const std::string& channelName)
{
    // Only an open link to this same channel is kept. Any other case starts over, and Open then
    // asks for the history itself.
    if (!m_connectOnBoot || !HasClient() || channelName != m_channelName)
        return Open(channelName, History::Get);

    // A closed board has heard nothing of the link.
    if (IsAttached())
        m_chat->ChatServiceConnected(channelName);
    else
        m_chat->ChatServiceDisconnected(channelName);
    Ably_GetChannelHistory();
}

void AblyInterface::PublishWhenAttached()
{
    if (IsAttached())
        return Ably_PublishToChannel(*m_chat->GetPendingSentMessage());
    // HasClient is false while Ably_Connect still waits for a token, so the routine is checked
    // too; otherwise each frame would restart it.
    if (HasClient() || m_connecting.IsRunning())
        return;

    // Nothing would ever attach, and the orders behind this message would wait for good. That happens to a player who
    // was let into the club while playing.
    if (const std::optional<std::string> channelName = CurrentClubsChannel())
        Open(*channelName, History::Get);
    else
        m_chat->GetPendingSentMessage();
}

// Unlike OnUpdate it can send several messages in one call, because the disconnect follows at
// once. It stops at the first order, or when the channel is not attached.
void AblyInterface::PublishWhatWaits()
{
    const auto isMessage = [](const std::optional<ChatMessage>& next) { return next && WireNameOf(next->messageType); };
    while (IsAttached() && isMessage(m_chat->PeekPendingSentMessage()))
        Ably_PublishToChannel(*m_chat->GetPendingSentMessage());
}

// The callers have checked that the type has a wire name. The message has left the queue by now,
// so a failed send is not tried again.
void AblyInterface::Ably_PublishToChannel(const ChatMessage& message)
{
    Guard([&] {
        m_client->Publish({.name = WireNameOf(message.messageType),
                           .data = WriteJson(message.displayContent, Dialect::Engine).ToText(),
                           .timestamp = m_chat->ConcurrentTime_Now()});
    });
}

bool AblyInterface::HasClient() const
{
    return m_client && m_client->GetConnectionState() != RealtimeClient::ConnectionState::Failed;
}

bool AblyInterface::IsAttached() const
{
    return m_client && m_client->GetConnectionState() == RealtimeClient::ConnectionState::Connected &&
           m_client->GetChannelState() == RealtimeClient::ChannelState::Attached;
}

void AblyInterface::Open(const std::string& channelName, History history)
{
    Ably_Disconnect();
    m_connecting = StartRoutine(Ably_Connect(channelName, history));
}

// The name is taken by value, since the routine goes on when the caller's string may be gone.
Routine AblyInterface::Ably_Connect(std::string channelName, History history)
{
    // The renewal waits in game time, which stands still while the machine sleeps.
    if (!HasValidToken())
        GetAuthFromNimbus();
    // There is no time limit: if the requests fail, this waits until a later token comes or
    // Ably_Disconnect stops it.
    co_await Until([this] { return HasValidToken(); });

    m_chat->ChatServiceDisconnected({});
    m_client = platform::Messaging::Current().CreateClient(HandlersFor(channelName));
    Guard([&] { m_client->Connect(); });
    Guard([&] { Ably_EnterChannel(channelName); });
    if (history == History::Get)
        Ably_GetChannelHistory();
}

void AblyInterface::Ably_EnterChannel(const std::string& newChannelName)
{
    const bool isAnother = std::exchange(m_channelName, newChannelName) != newChannelName;
    // Without a cache a plain attach is made, and Replay must fetch the history itself.
    if (!m_cache.MessageCacheExists()) {
        m_lacksHistory = true;
        return m_client->Attach(newChannelName);
    }
    // The other channel's messages must not be replayed here. ClearMessageCache keeps the time of
    // the last receipt, which GetRewindTime needs next.
    if (isAnother) {
        m_cache.ClearMessageCache();
        m_lacksHistory = false;
    }
    m_client->Attach(Format("[?rewind={0}s]", GetRewindTime()) + newChannelName);
}

int64_t AblyInterface::GetRewindTime() const
{
    // A last receipt at 1000 and a now of 1060 give 60 + 10, a rewind of 70 seconds. The time is
    // read without a check, so it must be set.
    return m_chat->ConcurrentTime_NowEpoch() - *m_cache.LastMessageReceivedEpoch() + kAdditionalSecondsToRewind;
}

void AblyInterface::Ably_GetChannelHistory()
{
    m_historyTask.Stop();
    m_historyTask = StartRoutine(ReplayWhenAttached());
}

Routine AblyInterface::ReplayWhenAttached()
{
    co_await Until([this] { return IsAttached(); });
    // The service's thread gets a copy of the name, because the main thread changes m_channelName
    // when it enters another channel.
    m_client->Dispatch([this, &client = *m_client, channelName = m_channelName] { Replay(client, channelName); });
}

void AblyInterface::Ably_Disconnect()
{
    // The routines stop first, because both use m_client. m_channelName and the cache stay, so
    // that opening the same channel again can do with a rewind.
    m_connecting.Stop();
    m_historyTask.Stop();
    if (m_client)
        Guard([this] { m_client->Detach(); });
    m_client.reset();
}

RealtimeClient::Handlers AblyInterface::HandlersFor(const std::string& channelName)
{
    const auto connectionChanged = [=, this](RealtimeClient::ConnectionState state, const std::string& reason) {
        if (state != RealtimeClient::ConnectionState::Connected)
            m_chat->ChatServiceDisconnected(channelName);
        if (state == RealtimeClient::ConnectionState::Failed)
            throw Error("[Chat] " + reason);
    };
    const auto channelChanged = [=, this](RealtimeClient::ChannelState state) {
        if (state == RealtimeClient::ChannelState::Attached)
            m_chat->ChatServiceConnected(channelName);
        else
            m_chat->ChatServiceDisconnected(channelName);
    };
    return {[this] { return GetNextToken(); }, connectionChanged, channelChanged,
            [this](const RealtimeMessage& message) { Ably_MessageHandler(message); }};
}

void AblyInterface::Ably_MessageHandler(const RealtimeMessage& message)
{
    // A rewind can bring messages that are already cached; those are refused here and not handed
    // over twice.
    if (m_cache.AddToMessageCache(message, m_chat->ConcurrentTime_NowEpoch()))
        HandOver(message, Arrival::Live);
}

void AblyInterface::Replay(const RealtimeClient& client, const std::string& channelName)
{
    // A failed fetch leaves m_lacksHistory set, so the next replay tries again, and this one goes
    // on with what the cache holds.
    if (m_lacksHistory)
        Guard([&] { FetchHistory(client); });
    if (!m_chat->BeginReplay(channelName))
        return;
    for (const RealtimeMessage& message : m_cache.GetCachedMessages())
        HandOver(message, Arrival::FromHistory);
}

void AblyInterface::FetchHistory(const RealtimeClient& client)
{
    const std::vector<RealtimeMessage> newestFirst = client.History();
    m_cache.ClearMessageCache();
    // Goes from oldest to newest, as the cache drops from the front: with room for 3, messages 1
    // to 5 leave 3, 4 and 5.
    for (auto message = newestFirst.rbegin(); message != newestFirst.rend(); ++message)
        m_cache.AddToMessageCache(*message, m_chat->ConcurrentTime_NowEpoch());
    m_lacksHistory = false;
}

void AblyInterface::HandOver(const RealtimeMessage& message, Arrival arrival)
{
    std::optional<ChatInterface::ChatDisplayContent> content = ReadContent(message);
    if (!content)
        return;
    if (!message.timestamp)
        Log::Warning(Format("[Chat] {0} from {1} does not have a timestamp",
                            arrival == Arrival::Live ? "Message" : "History Message", content->playerId));
    const DateTime now = m_chat->ConcurrentTime_Now();
    const DateTime time = message.timestamp.value_or(now);

    if (message.name == SYSTEM_MESSAGE_NAME)
        return m_chat->SystemMessageReceived(time, std::move(*content));
    if (message.name == READ_RECEIPT_MESSAGE_NAME)
        return m_chat->ReadReceiptReceived(time, std::move(*content));
    if (message.name != NORMAL_MESSAGE_NAME)
        return Log::Error("[Chat] Unexpected Message Name: " + message.name);

    if (m_chat->IsProfanityFilterEnabled())
        content->messageContent = m_censor.CensorMessage(content->messageContent);
    // A live message is new while it is less than 60 seconds old. One without a timestamp counts
    // as new even in a replay, as it is given the present time.
    if (!message.timestamp || (arrival == Arrival::Live && now - time < TimeSpan::FromMinutes(1)))
        m_chat->NewMessageReceived(time, std::move(*content));
    else
        m_chat->OldMessageReceived(time, std::move(*content));
}
