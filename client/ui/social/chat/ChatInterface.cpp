#include "client/ui/social/chat/ChatInterface.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/core/ServerTime.h"
#include "engine/base/Enum.h"
#include "engine/core/RegisterClass.h"

#include <algorithm>

using namespace GameServer;
using enum ChatInterface::ChatMessageType;

REGISTER_CLASS(ChatInterface);

namespace {

constexpr float kRefreshInterval = 0.2f;

std::string TermOf(ChatInterface::ClanMessageType type)
{
    return "$CHAT_CLAN_" + EnumName(type);
}

std::string RankString(int rank)
{
    const auto known = static_cast<ClubMemberRank>(rank);
    return known == ClubMemberRank::COUNT ? std::to_string(rank) : EnumName(known);
}

bool IsConnectionNotice(const ChatInterface::ChatMessage& message)
{
    return message.messageType == CONNECTED || message.messageType == DISCONNECTED;
}

bool EntersChannel(const ChatInterface::ChatMessage& message)
{
    return message.messageType == SHOW || message.messageType == JOIN;
}

} // namespace

bool ChatInterface::IsClanMessageTerm(std::string_view term)
{
    return std::ranges::any_of(EnumValues<ClanMessageType>(), [&](auto type) { return TermOf(type) == term; });
}

void ChatInterface::OnAwake()
{
    EventManager::AddListener<GameEvents::NimbusBootFlowCompleteEvent>(this, &ChatInterface::OnBootComplete);
    EventManager::AddListener<MessageBoardOpenedEvent>(this, [this] { UnreadMessagesCount = 0; });
    EventManager::AddListener<MessageBoardClosedEvent>(this, [this] { MessageQueue.clear(); });
}

void ChatInterface::OnStart()
{
    m_isProfanityFilterEnabled = ProfanityFilter.IsEnabled();
    ProfanityFilter.onValueChanged.Add(this, [this](bool enabled) { m_isProfanityFilterEnabled = enabled; });
}

void ChatInterface::OnBootComplete()
{
    m_connectOnBoot = Plugin::CallQSDKFunction("GetChatTokenTuning").GetJSONNode()["ConnectOnBoot"].GetBool();
    StoreServerTimeDelta();
    CancelCall(m_clockRefresh);
    m_clockRefresh = CallRepeatedly(kRefreshInterval, kRefreshInterval, [this] { StoreServerTimeDelta(); });
}

void ChatInterface::OnFocus(bool focused)
{
    if (focused && m_serverDelta != 0)
        StoreServerTimeDelta();
}

void ChatInterface::StoreServerTimeDelta()
{
    m_serverDelta = ServerTime::ServerEpochWithoutOffset();
}

DateTime ChatInterface::ConcurrentTime_Now() const
{
    return ServerTime::DateTimeFromUnixTime(static_cast<double>(m_serverDelta));
}

std::string ChatInterface::CurrentPlayerId() const
{
    const std::scoped_lock lock(m_lock);
    return m_currentPlayerId;
}

void ChatInterface::SetCurrentPlayerId(std::string id)
{
    const std::scoped_lock lock(m_lock);
    m_currentPlayerId = std::move(id);
}

void ChatInterface::UISendMessage(ChatMessageType type, const std::string& senderName, ClubMemberRank rank,
                                  const std::string& fbId, const std::string& messageContent,
                                  const ProfilePictureData& picture)
{
    AddNewPendingSentMessage(type, {.senderName = senderName,
                                    .rank = static_cast<int>(rank),
                                    .fbId = fbId,
                                    .messageContent = messageContent,
                                    .profilePictureData = picture});
}

void ChatInterface::UISendClanMessage(ClanMessageType type, ClubMemberRank rank, const std::string& fbId,
                                      const std::string& senderName, const ProfilePictureData& picture,
                                      const std::string& targetMemberName, const std::string& targetMemberId)
{
    if (!m_connectOnBoot)
        return;
    AddNewPendingSentMessage(SYSTEM, {.playerId = targetMemberName,
                                      .senderName = senderName,
                                      .rank = static_cast<int>(rank),
                                      .fbId = fbId,
                                      .messageContent = TermOf(type),
                                      .profilePictureData = picture,
                                      .targetMemberId = targetMemberId});
}

void ChatInterface::UIChangeClanStatus(bool isJoining, const std::string& channelName)
{
    ClearReceivedMessages();
    m_newMessagesCount = 0;
    if (m_connectOnBoot)
        AddNewPendingSentMessage(isJoining ? JOIN : LEAVE, {.messageContent = channelName});
}

void ChatInterface::UIShowChatScreen(bool isShowing, const std::string& channelName)
{
    AwaitReplay(isShowing ? std::optional(channelName) : std::nullopt);
    ClearReceivedMessages();
    AddNewPendingSentMessage(isShowing ? SHOW : HIDE, {.messageContent = channelName});
    if (!isShowing)
        AddNewPendingSentMessage(READ_RECEIPT, {.senderName = CurrentPlayerId(), .messageContent = channelName});
    m_newMessagesCount = 0;
    IsChatOpen = isShowing;
}

void ChatInterface::AddNewPendingSentMessage(ChatMessageType type, ChatDisplayContent content)
{
    content.rankString = RankString(content.rank);
    if (type != SYSTEM)
        content.playerId = CurrentPlayerId();
    m_pendingSentMessages.push_back({ConcurrentTime_Now(), type, std::move(content)});
}

std::optional<ChatInterface::ChatMessage> ChatInterface::PeekPendingSentMessage() const
{
    if (!IsChatEnabled() || m_pendingSentMessages.empty())
        return std::nullopt;
    return m_pendingSentMessages.front();
}

std::optional<ChatInterface::ChatMessage> ChatInterface::GetPendingSentMessage()
{
    std::optional<ChatMessage> message = PeekPendingSentMessage();
    if (message)
        m_pendingSentMessages.pop_front();
    return message;
}

void ChatInterface::ClearPendingSentMessges()
{
    m_pendingSentMessages.erase(m_pendingSentMessages.begin(),
                                std::ranges::find_if(m_pendingSentMessages, EntersChannel));
}

void ChatInterface::OldMessageReceived(DateTime timestamp, ChatDisplayContent content)
{
    AddNewReceivedMessage({timestamp, OLDMESSAGE, std::move(content)});
}

void ChatInterface::NewMessageReceived(DateTime timestamp, ChatDisplayContent content)
{
    AddNewReceivedMessage({timestamp, NEWMESSAGE, std::move(content)});
    ++m_newMessagesCount;
}

void ChatInterface::SystemMessageReceived(DateTime timestamp, ChatDisplayContent content)
{
    AddNewReceivedMessage({timestamp, SYSTEM, std::move(content)});
}

void ChatInterface::ReadReceiptReceived(DateTime timestamp, ChatDisplayContent content)
{
    if (content.playerId == CurrentPlayerId())
        AddNewReceivedMessage({timestamp, READ_RECEIPT, std::move(content)});
}

void ChatInterface::ChatServiceConnected(const std::string& channelName)
{
    AddNewReceivedMessage({ConcurrentTime_Now(),
                           CONNECTED,
                           {.playerId = CurrentPlayerId(), .rankString = "0", .messageContent = channelName}});
}

void ChatInterface::ChatServiceDisconnected(const std::string& channelName)
{
    AddNewReceivedMessage({ConcurrentTime_Now(),
                           DISCONNECTED,
                           {.playerId = CurrentPlayerId(), .rankString = "0", .messageContent = channelName}});
}

void ChatInterface::AddNewReceivedMessage(ChatMessage message)
{
    if (message.messageType != SYSTEM)
        message.displayContent.targetMemberId.clear();
    const std::scoped_lock lock(m_lock);
    if (!m_awaitedReplay || IsConnectionNotice(message))
        m_pendingReceivedMessages.push_back(std::move(message));
}

void ChatInterface::ClearReceivedMessages()
{
    const std::scoped_lock lock(m_lock);
    m_pendingReceivedMessages.clear();
}

void ChatInterface::AwaitReplay(std::optional<std::string> channelName)
{
    const std::scoped_lock lock(m_lock);
    m_awaitedReplay = std::move(channelName);
}

bool ChatInterface::BeginReplay(const std::string& channelName)
{
    const std::scoped_lock lock(m_lock);
    if (m_awaitedReplay != channelName)
        return false;
    m_awaitedReplay.reset();
    return true;
}

std::optional<ChatInterface::ChatMessage> ChatInterface::TakeReceivedMessage()
{
    const bool isHeard = !UI_Show_Message.IsEmpty() || !chatMessageReceived.IsEmpty();
    const std::scoped_lock lock(m_lock);
    if (m_pendingReceivedMessages.empty() || !(isHeard || IsConnectionNotice(m_pendingReceivedMessages.front())))
        return std::nullopt;
    ChatMessage message = std::move(m_pendingReceivedMessages.front());
    m_pendingReceivedMessages.pop_front();
    return message;
}

// Late in the frame and one at a time: the board tells read from unread by this pace.
void ChatInterface::OnLateUpdate()
{
    if (!IsChatEnabled())
        return;
    const std::optional<ChatMessage> message = TakeReceivedMessage();
    if (!message)
        return;
    if (IsConnectionNotice(*message))
        return UI_Connected_To_Chat_Service(message->messageType == CONNECTED);
    UI_Show_Message(*message);
    chatMessageReceived(*message);
}
