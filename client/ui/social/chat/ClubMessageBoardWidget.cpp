/*
 * Keeps chat, inbox notices and requests for cards as rows of one list in order of time. Chat
 * events only fill ChatInterface's queue; OnUpdate takes one message from it in a frame and holds
 * it in m_currentMessagesSegment until it can be shown as read or new. Rows go in through AddRow
 * and out through ClearRows, which keep m_currentMessages in step with the list's children.
 * OnEnable listens to the cached data, SetupScreen joins the chat and fills the list, and
 * OnDisable stops listening and leaves the chat.
 */
#include "client/ui/social/chat/ClubMessageBoardWidget.h"

#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/state/ClanDonationsData.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKManager.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/hub/RoutineTaskManager.h"
#include "client/ui/social/chat/ClanChatMessageWidget.h"
#include "client/ui/social/chat/MessageWidget.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubsScreen.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/TextInput.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Preferences.h"

#include <algorithm>

using namespace GameServer;
using enum ChatInterface::ChatMessageType;

REGISTER_CLASS(ClubMessageBoardWidget);

namespace {

constexpr double kSecondsWithinOneBubble = 30;
// Each message that it takes lays all of it out anew.
constexpr size_t kLongestBubble = 4000;
constexpr float kInboxRetrySeconds = 2;
constexpr auto kHasSentKey = "FirstTimeSendAClubChatMsg";

// An unclaimed prize is listed for ever.
bool IsListed(const ClanChatMessageData& notice, const std::string& playerId)
{
    // Only a notice that has been read can run out, and a default _expiresat means that it has no
    // end.
    if (notice.ReadStatus && notice._expiresat != DateTime() && notice._expiresat <= Clock::UtcNow())
        return false;
    // The player's own notices are left out, unless their ShowSender parameter is true.
    return notice.SenderID != playerId || notice.Payload.Parameters.ValueOr("ShowSender", Param()).GetBool();
}

} // namespace

void ClubMessageBoardWidget::OnEnable()
{
    // A player who left from another page has not been removed, and is about to see the search.
    m_pauseMessages = !ClubStateData::Instance;
    m_playerId = QSDKManager::GetTeamId();
    // Cleared first, or each time the board is enabled would add one more handler.
    m_messageInputField->onEndEdit.Clear();
    m_messageInputField->onEndEdit.Add(this, &ClubMessageBoardWidget::OnEndEdit);

    QSDKLocalCache::Listen<ClanDonationsData>({this, &ClubMessageBoardWidget::OnDonationsDataUpdate});
    QSDKLocalCache::ForceUpdate<ClanDonationsData>(true);
    QSDKLocalCache::Listen<InboxStateData>({this, &ClubMessageBoardWidget::OnInboxStateData});
    QSDKLocalCache::ForceUpdate<InboxStateData>(true);
    QSDKLocalCache::Listen<ClubStateData>({this, &ClubMessageBoardWidget::OnClubStateData});
    QSDKLocalCache::ForceUpdate<ClubStateData>(true);
}

void ClubMessageBoardWidget::OnDisable()
{
    QSDKLocalCache::Release<ClanDonationsData>({this, &ClubMessageBoardWidget::OnDonationsDataUpdate});
    QSDKLocalCache::Release<InboxStateData>({this, &ClubMessageBoardWidget::OnInboxStateData});
    QSDKLocalCache::Release<ClubStateData>({this, &ClubMessageBoardWidget::OnClubStateData});
    CancelCall(m_inboxRetry);
    UnregisterToChat();
    // Makes OnUpdate set the board up again once it is active; m_gamestate is kept for that.
    m_isSetUp = false;
}

void ClubMessageBoardWidget::SetupScreen(GameState gamestate)
{
    m_gamestate = std::move(gamestate);
    m_isSetUp = true;
    m_skipCooldownPopupOpen = false;
    m_loadingSpinner->SetActive(true);
    // A time-out left from an earlier set-up would hide the new spinner too soon.
    CancelCall(m_spinnerTimeOut);
    m_spinnerTimeOut = CallLater(m_gamestate->Game().ClubsScreenTimeToSearchUntilFailure(),
                                 [this] { m_loadingSpinner->SetActive(false); });

    // Only a board that registers anew gets its messages again.
    UnregisterToChat();
    RegisterToChat();
    ShowTypingPanel(false);

    ClearRows(RowKind::Chat);
    m_currentMessagesSegment.clear();
    // Its row has just been destroyed; without this the next message could be added to it.
    m_lastMessage = nullptr;
    ListNotices();
    OnDonationsDataUpdate(m_donationData);
    ScrollToNewest();

    StopAllRoutines();
    StartRoutine(RoutineTaskManager::CheckClanDonationInbox());
    StartRoutine(UpdateRequestCardButton());
}

void ClubMessageBoardWidget::RegisterToChat()
{
    const Ref<ChatInterface> chat = ChatInterface::Instance();
    if (!chat || !ClubDisplay::OwnClub())
        return;
    // What is left from an earlier registration comes again with the replay, and would be shown
    // twice.
    chat->MessageQueue.clear();
    chat->SetCurrentPlayerId(m_playerId);
    chat->UI_Connected_To_Chat_Service.Add(this, &ClubMessageBoardWidget::OnChatServiceConnected);
    chat->UI_Show_Message.Add(this, &ClubMessageBoardWidget::ShowMessage);
    // Kept for UnregisterToChat, since the club may be gone by the time the channel is left.
    m_lastChannelName = ClubDisplay::OwnClub()->ClanChatChannelName();
    // Comes after the handlers are added, so that no message of the channel goes by unheard.
    chat->UIShowChatScreen(true, m_lastChannelName);
    m_registered = true;
}

void ClubMessageBoardWidget::UnregisterToChat()
{
    const Ref<ChatInterface> chat = ChatInterface::Instance();
    // The flag is cleared even when the chat is gone, and a second call does nothing.
    if (!std::exchange(m_registered, false) || !chat)
        return;
    chat->UI_Connected_To_Chat_Service.Remove(this, &ClubMessageBoardWidget::OnChatServiceConnected);
    chat->UI_Show_Message.Remove(this, &ClubMessageBoardWidget::ShowMessage);
    chat->UIShowChatScreen(false, m_lastChannelName);
}

void ClubMessageBoardWidget::OnChatServiceConnected(bool connected)
{
    Log::Warning(Format("[Chat] Ably Connection: {0}", connected));
    if (const auto club = ClubDisplay::OwnClub())
        Analytics::ClanChatConnected(club->ClanId);
    m_messageInputFieldContainer->SetActive(connected);
}

void ClubMessageBoardWidget::ShowMessage(const ChatMessage& message)
{
    if (!m_pauseMessages)
        ChatInterface::Instance()->MessageQueue.push_back(message);
}

void ClubMessageBoardWidget::OnUpdate()
{
    if (!m_isSetUp && m_gamestate)
        SetupScreen(m_gamestate);
    // The back key tells nobody, and the next dialog must not get the offer's text.
    if (m_skipCooldownPopupOpen && !GenericPopupScreen::Instance()->Owner()->IsActiveInHierarchy())
        m_skipCooldownPopupOpen = false;

    if (const Ref<ChatInterface> chat = ChatInterface::Instance()) {
        m_screen_blocker->SetActive(!chat->IsChatEnabled());
        m_controls->SetActive(chat->IsChatEnabled());
        TakeMessage();
    }
    m_emptyBoard->SetActive(m_currentMessages.empty());
}

// A replay brings one message in every frame. So what stands before one of the player's receipts has been read, and
// what is still held in the first frame that brings nothing is new.
void ClubMessageBoardWidget::TakeMessage()
{
    std::deque<ChatMessage>& queue = ChatInterface::Instance()->MessageQueue;
    if (queue.empty())
        return ShowSegment(NEWMESSAGE);

    m_loadingSpinner->SetActive(false);
    ChatMessage message = std::move(queue.front());
    queue.pop_front();
    // With A, B, a receipt and C in the queue, the first two frames hold A and B, the third shows
    // both as old, the fourth holds C, and the fifth finds the queue empty and shows C as new. The
    // receipt itself makes no row.
    if (message.messageType == READ_RECEIPT)
        ShowSegment(OLDMESSAGE);
    else
        m_currentMessagesSegment.push_back(std::move(message));
}

void ClubMessageBoardWidget::ShowSegment(ChatInterface::ChatMessageType type)
{
    // Taken out of the member at once, so that no message is shown twice; with nothing held the
    // loop does nothing.
    for (ChatMessage& message : std::exchange(m_currentMessagesSegment, {})) {
        // A system message keeps its type, by which ShouldAppendMessage gives it a bubble of its
        // own.
        if (message.messageType != SYSTEM)
            message.messageType = type;
        Guard([&] { AddMessageToDisplayList(message); }, this);
    }
}

void ClubMessageBoardWidget::AddMessageToDisplayList(const ChatMessage& message)
{
    // Messages that were held when the pause began are dropped here, as ShowMessage drops the
    // later ones.
    if (m_pauseMessages)
        return;
    const bool isUser = message.displayContent.playerId == m_playerId;
    if (ShouldAppendMessage(message))
        return m_lastMessage->AddData(message, isUser);
    m_lastMessage = AddRow(m_messageTemplate, RowKind::Chat, message.timestamp)->GetComponent<MessageWidget>();
    m_lastMessage->SetData(message, isUser);
}

// Joins messages that one member writes in a row. With the last bubble's time at 10:00:00, a
// message of 10:00:30 still goes into it and one of 10:00:31 starts another. The length is tested
// before adding, so the last message taken can carry a bubble past kLongestBubble.
bool ClubMessageBoardWidget::ShouldAppendMessage(const ChatMessage& message) const
{
    return message.messageType != SYSTEM && m_lastMessage && m_lastMessage->MessageType() != SYSTEM &&
           m_lastMessage->TeamID() == message.displayContent.playerId &&
           (message.timestamp - m_lastMessage->Timestamp()).TotalSeconds() <= kSecondsWithinOneBubble &&
           m_lastMessage->Length() < kLongestBubble;
}

void ClubMessageBoardWidget::OnChatButtonPressed()
{
    ShowTypingPanel(true);
    m_messageInputField->Focus();
}

// If pressing the button has already ended the edit, the field is empty by now and OnEndEdit drops
// the blank text, so nothing is sent twice.
void ClubMessageBoardWidget::AttemptToSendMessage()
{
    OnEndEdit(m_messageInputField->GetText());
}

void ClubMessageBoardWidget::OnEndEdit(const std::string& typed)
{
    // Emptied first, since hiding the field ends its edit once more.
    const std::string message = typed;
    // From here on only the copy will do, since typed may refer to the field's own text.
    m_messageInputField->SetText("");
    const Ref<ChatInterface> chat = ChatInterface::Instance();
    const auto club = ClubDisplay::OwnClub();
    if (IsBlank(message) || !chat || !club || !club->isInClub(m_playerId))
        return;

    chat->UISendMessage(NEWMESSAGE, m_gamestate->User().GetName(), club->GetRank(m_playerId),
                        m_gamestate->Social().GetFacebookId(), message, m_gamestate->User().GetProfilePictureData());
    if (Preferences::GetInt(kHasSentKey) == 0) {
        Preferences::SetInt(kHasSentKey, 1);
        Analytics::ClanChatMessageSentForFirstTime(club->ClanId);
    }
    ShowTypingPanel(false);
    ScrollToNewest();
}

void ClubMessageBoardWidget::ShowTypingPanel(bool show)
{
    m_messagePanel->SetActive(show);
    m_messageButtonsPanel->SetActive(!show);
}

void ClubMessageBoardWidget::OnClubStateData(const std::shared_ptr<ClubStateData>&)
{
    const std::shared_ptr<ClubStateData> club = ClubStateData::Instance;
    // For a member nothing changes. Without a club, a pause already set means that this was dealt
    // with, so the popup does not come again at each update.
    if (club ? club->isInClub(m_playerId) : m_pauseMessages)
        return;
    m_pauseMessages = true;
    if (!club && ClubsScreen::IsOnTop())
        GenericPopupScreen::Show("REMOVED_FROM_CLUB_TITLE", "REMOVED_FROM_CLUB_BODY", false, false);
    if (!club)
        return;
    if (club->IsPlayerBanned(m_playerId))
        GenericPopupScreen::Show("$MSG_CLAN_BANNED_TITLE", "$MSG_CLAN_BANNED_BODY", false, false);
    else
        GenericPopupScreen::Show("$MSG_CLAN_KICKED_TITLE", "$MSG_CLAN_KICKED_BODY", false, false);
}

void ClubMessageBoardWidget::ListNotices()
{
    // Until the club state is there, this asks for it and tries again after kInboxRetrySeconds,
    // leaving the old rows in place. Cancelling first keeps a single retry waiting, though inbox
    // updates and set-ups call this too.
    if (!ClubStateData::Instance) {
        QSDKLocalCache::ForceUpdate<ClubStateData>(true);
        CancelCall(m_inboxRetry);
        m_inboxRetry = CallLater(kInboxRetrySeconds, [this] { ListNotices(); });
        return;
    }
    ClearRows(RowKind::Notice);
    for (const ClanChatMessageData& notice : QSDKManager::Instance()->GetClanChatMessages(false))
        if (IsListed(notice, m_playerId))
            Guard([&] { AddClanInboxMessage(notice); }, this);
}

void ClubMessageBoardWidget::AddClanInboxMessage(const ClanChatMessageData& notice)
{
    const bool isAboutPass = notice.Payload.ChatMessageType == "SeasonPassPurchasedWidget";
    const Ref<SceneObject> rowTemplate = isAboutPass ? m_seasonPassPurchasedTemplate : m_genericClanInboxTemplate;
    // Weeks of talk would hide a prize that waits, so it stays the last row until it is claimed.
    const bool isPrizeWaiting = !notice.ReadStatus && notice.Payload.Parameters.Contains("Rewards");
    // The greatest time sorts after the rows of chat. Once the notice is read, the next
    // ListNotices puts it back at its own time.
    AddRow(rowTemplate, RowKind::Notice, isPrizeWaiting ? DateTime::Max() : notice.Payload.Timestamp)
        ->GetComponent<ClanChatMessageWidget>()
        ->SetContent(notice);
}

// Within one second the kinds keep an order of their own, so that rows which are made anew do not change places.
Ref<SceneObject> ClubMessageBoardWidget::AddRow(Ref<SceneObject> rowTemplate, RowKind kind, DateTime timestamp)
{
    const Row row{timestamp, kind, Instantiate(rowTemplate, m_messageList)};
    const auto order = [](const Row& any) { return std::pair(any.timestamp, any.kind); };
    // upper_bound goes past equal rows, so two of the same time and kind stay in the order they
    // came. A notice of 12:00 lands after the requests and notices of 12:00 and before the chat of
    // 12:00.
    const auto place = std::ranges::upper_bound(m_currentMessages, order(row), {}, order);
    // The row's index is the same in the vector and among the children. It has to be taken before
    // the insertion, which invalidates place.
    row.object->SetSiblingIndex(static_cast<int>(place - m_currentMessages.begin()));
    m_currentMessages.insert(place, row);
    return row.object;
}

// Other kinds keep their rows and their order. A caller that clears the chat must also reset
// m_lastMessage, which may point at a destroyed row.
void ClubMessageBoardWidget::ClearRows(RowKind kind)
{
    for (const Row& row : m_currentMessages)
        if (row.kind == kind)
            row.object->Destroy();
    std::erase_if(m_currentMessages, [&](const Row& row) { return row.kind == kind; });
}

void ClubMessageBoardWidget::ScrollToNewest()
{
    m_messageScroll->SetNormalizedPosition(Axis::Vertical, 0);
}
