/*
 * Lists the player's inbox messages and lets the player answer one. The cache listener stores the
 * data, and RefreshMsgList sorts it into rows, each with its own copy of a message. Tapping a row
 * picks the actions that suit the message's type and hands them to the one message widget that the
 * rows share. The actions go to the backend through ClubRequest, or just mark the message as read,
 * and both ways have the inbox fetched again.
 */
#include "client/ui/social/inbox/InboxPopupScreen.h"

#include "client/common/Localization.h"
#include "client/rules/core/commands/ClubCommands.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/InboxMessageDataExtension.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/social/clubs/ClubJoinRequestPopupScreen.h"
#include "client/ui/social/clubs/ClubRequest.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "engine/controls/Toggle.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

using namespace GameServer;

REGISTER_CLASS(InboxMessageWidget);
REGISTER_CLASS(InboxContentWidget);
REGISTER_CLASS(InboxPopupScreen);

namespace {

constexpr const char* kRequestTitle = "CLUB_JOIN_REQUEST_HANDLE_TITLE";
constexpr const char* kInviteTitle = "CLUB_CLUB_INVITE_HANDLE_TITLE";

// Forces the update so that the list follows the changed status without waiting for a poll.
void OnReadMessage(const InboxMessageData& message)
{
    gamestate()->ExecuteCommand(CommandApi::Club::InboxReadMsgNoRewards{.messageId = message.MsgId});
    QSDKLocalCache::ForceUpdate<InboxStateData>(false);
}

void AnswerRequest(const InboxMessageData& message, bool accept)
{
    // In a join request the sender is the player and the target is the club. An invite has the
    // club as its sender.
    const std::string clubId = message.TargetID;
    const std::string teamId = message.SenderID;
    // Captures copies, as this runs when the answer arrives and the message may be gone by then.
    const auto onSuccess = [=] {
        if (!accept)
            return Analytics::ClanJoinRequestDecline(clubId, teamId);
        Analytics::ClanJoinRequestAccept(clubId, teamId);
        // Counts for accepting alone; a declined request has returned above.
        ClubRequest::CountJoinForQuests();
    };
    const ClubRequest request{.title = kRequestTitle,
                              .message = accept ? "CLUB_JOIN_REQUEST_HANDLE_ACCEPT_SUCCESS"
                                                : "CLUB_JOIN_REQUEST_HANDLE_DECLINE_SUCCESS",
                              .clubId = clubId,
                              .playerId = teamId,
                              .onSuccess = onSuccess};
    GameNimbusRequests::HandleClanRequest(clubId, teamId, accept, request.AwaitAnswer());
}

void AcceptInvite(const InboxMessageData& message)
{
    const ClubRequest request{.title = kInviteTitle,
                              .message = "CLUB_CLUB_INVITE_HANDLE_ACCEPT_SUCCESS",
                              .clubId = message.SenderID,
                              .onSuccess = [clubId = message.SenderID] { Analytics::ClanInviteAccept(clubId); }};
    GameNimbusRequests::AcceptClanInvite(message.SenderID, request.AwaitAnswer());
}

// Sends no request to the club: declining shows its message at once and marks the invite as read.
void DeclineInvite(const InboxMessageData& message)
{
    GenericPopupScreen::Show(kInviteTitle, "CLUB_CLUB_INVITE_HANDLE_DECLINE_SUCCESS", false, false);
    Analytics::ClanInviteDecline(message.SenderID);
    OnReadMessage(message);
}

void ShowClub(const InboxMessageData& message)
{
    // The message holds little more than the club's id and name, so the popup starts from a
    // partial club. A missing name becomes an empty one.
    ClubJoinRequestPopupScreen::Show(ClubStateData::CreateDummyIncompleteClubStateData(
        message.SenderID, message.Payload.Parameters.ValueOr("ClanName", ""), std::nullopt));
}

// Wraps an action in a question: running the result opens the dialog, which is given the action to
// run on confirmation. The two texts are captured as pointers, so they must outlive the callback,
// as literals do.
Callback<> AfterAsking(const char* title, const char* question, const Callback<>& action)
{
    return [=] { GenericPopupScreen::DoubleConfirmationDialog(title, question, action, false); };
}

// Each has its own copy of the message: the row may show another by the time it runs.
InboxMessageWidget::Actions ActionsFor(const InboxMessageData& message)
{
    using enum InboxMessageType;
    switch (const InboxMessageType type = InboxMessageDataExtension::GetMessageType(message)) {
    case ClanJoinReq:
        // The order is accept, decline, detail. The detail action opens the sender's profile and
        // asks nothing first, as it changes nothing.
        return {AfterAsking(kRequestTitle, "CLUB_JOIN_REQUEST_HANDLE_ACCEPT_CONFIRM",
                            [=] { AnswerRequest(message, true); }),
                AfterAsking(kRequestTitle, "CLUB_JOIN_REQUEST_HANDLE_DECLINE_CONFIRM",
                            [=] { AnswerRequest(message, false); }),
                [=] { UserStatsScreen::Show(message.SenderID); }};
    case ClanInvite:
        return {AfterAsking(kInviteTitle, "CLUB_CLUB_INVITE_HANDLE_ACCEPT_CONFIRM", [=] { AcceptInvite(message); }),
                AfterAsking(kInviteTitle, "CLUB_CLUB_INVITE_HANDLE_DECLINE_CONFIRM", [=] { DeclineInvite(message); }),
                [=] { ShowClub(message); }};
    case ClanJoinReject:
        // Without a decline action the accept button reads as dismiss, and pressing it marks the
        // message as read.
        return {.accept = [=] { OnReadMessage(message); }, .detail = [=] { ShowClub(message); }};
    case ClanDonation:
    case TeamLeaderboardReward:
    case GameModeLeaderboardReward:
        Log::Error("[Inbox Message] Unhandled MessageType:" + EnumName(type));
        // The empty action is still set, so the dismiss button shows and the player can close the
        // message. It stays unread.
        return {.accept = [] {}};
    default:
        return {.accept = [=] { OnReadMessage(message); }};
    }
}

} // namespace

void InboxMessageWidget::DisplayMessage(const std::string& title, const std::string& message, Actions actions)
{
    // Which actions are set decides the buttons: one without an action is hidden. A message
    // already read comes with none and shows no button at all.
    m_actions = std::move(actions);
    // The widget is reused, and without this the next message could not be answered.
    m_isClosing = false;
    Owner()->SetActive(true);
    m_titleText->SetText(title);
    m_messageText->SetText(message);
    m_acceptButtonText->SetText(Localization::Get(m_actions.decline ? "ACCEPT_TEXT" : "DISMISS_TEXT"));
    m_acceptButton->SetActive(static_cast<bool>(m_actions.accept));
    m_declineButton->SetActive(static_cast<bool>(m_actions.decline));
    m_detailButton->SetActive(static_cast<bool>(m_actions.detail));
    PanelMotion::PopIn(m_dialogPanel);
}

// Takes the action by value, so it stays valid if DisplayMessage replaces m_actions while it runs.
void InboxMessageWidget::Answer(Callback<> action)
{
    // The first tap finds false and goes on; a second during the closing animation finds true and
    // is dropped, so no request is sent twice.
    if (std::exchange(m_isClosing, true))
        return;
    // An opening animation still under way would otherwise compete with this one for the scale.
    Tweens::KillAll(m_dialogPanel);
    Tweens::Scale(m_dialogPanel, 0, 0.3f).With(Ease::InBack).OnComplete(this, [this] { Owner()->SetActive(false); });
    // Runs at once, while the widget takes another 0.3 seconds to shrink and switch off.
    action();
}

void InboxContentWidget::Setup(const InboxMessageData& message, InboxMessageStatus readStatus,
                               Ref<InboxMessageWidget> inboxWidget)
{
    m_msgData = message;
    m_readStatus = readStatus;
    m_inboxWidget = inboxWidget;
    m_contentText->SetText(InboxMessageDataExtension::GetShortBrief(message));
}

void InboxContentWidget::OnViewDetailsButtonClick()
{
    // ClubRequest updates this flag from the backend's answers, so a row may outlast the feature.
    if (!ClubStateData::Enabled)
        return GenericPopupScreen::Show("ERROR", "CLUB_FEATURE_DISABLED", false, false);
    m_inboxWidget->DisplayMessage(
        InboxMessageDataExtension::GetShortBrief(m_msgData), InboxMessageDataExtension::GetDetail(m_msgData),
        m_readStatus == InboxMessageStatus::Read ? InboxMessageWidget::Actions() : ActionsFor(m_msgData));
}

void InboxPopupScreen::OnEnable()
{
    QSDKLocalCache::Listen<InboxStateData>({this, &InboxPopupScreen::OnInboxDataUpdate});
}

void InboxPopupScreen::OnDisable()
{
    QSDKLocalCache::Release<InboxStateData>({this, &InboxPopupScreen::OnInboxDataUpdate});
}

void InboxPopupScreen::OnFirstOpen()
{
    GamePopup::OnFirstOpen();
    // Added on the first opening, as adding it on each would run the handler several times per
    // change.
    m_unreadToggle->onValueChanged.Add(this, &InboxPopupScreen::OnUnreadToggleValueChanged);
}

void InboxPopupScreen::OnOpen()
{
    QSDKLocalCache::UpdateData<InboxStateData>(false);
    GamePopup::OnOpen();
    Populate();
}

void InboxPopupScreen::OnRefresh()
{
    QSDKLocalCache::UpdateData<InboxStateData>(false);
    GamePopup::OnRefresh();
    Populate();
}

void InboxPopupScreen::OnClose()
{
    GamePopup::OnClose();
    // The next opening starts with the toggle on the unread messages.
    m_unreadToggle->SetOn(true);
}

void InboxPopupScreen::OnUnreadToggleValueChanged(bool isOn)
{
    if (isOn)
        InboxStateData::ShowUnread();
    else
        InboxStateData::ShowRead();
    // Or the list, and the badges that count it, would show the other kind until the next poll.
    QSDKLocalCache::ForceUpdate<InboxStateData>(false);
}

void InboxPopupScreen::OnInboxDataUpdate(const std::shared_ptr<InboxStateData>& data)
{
    // Stores the new data and compares the old pointer with it. The same object again causes no
    // redraw, while a new one does even if its messages are equal.
    if (std::exchange(m_inboxData, data) != data)
        RefreshMsgList();
}

void InboxPopupScreen::Populate()
{
    // A message left open from before would otherwise cover the fresh list.
    m_messageInbox->Owner()->SetActive(false);
    PanelMotion::PopIn(m_dialogPanel);
    RefreshMsgList();
}

void InboxPopupScreen::RefreshMsgList()
{
    const bool isEmpty = !m_inboxData || m_inboxData->empty();
    m_emptyDisplay->SetActive(isEmpty);
    m_messagePanel->Owner()->SetActive(!isEmpty);
    if (isEmpty)
        return;

    // Sorts a copy, because the cached data is shared with other listeners.
    std::vector<InboxMessageData> messages = *m_inboxData;
    // Oldest first: times 300, 100, 200 come out as 100, 200, 300. Equal times keep their order.
    std::ranges::stable_sort(messages, {}, [](const InboxMessageData& each) { return each.Payload.Timestamp; });
    const InboxMessageStatus status = InboxStateData::DisplayFilter;
    const int count = static_cast<int>(messages.size());
    // The filter applies to the whole list, so it is all read or all unread. Five messages are
    // reported as 0 unread and 5 read under the read filter, otherwise as 5 and 0.
    const int read = status == InboxMessageStatus::Read ? count : 0;
    Analytics::ClanViewInbox(count - read, read);
    m_messagePanel->Populate(messages, [&](const InboxMessageData& message, Ref<SceneObject> row) {
        row->GetComponent<InboxContentWidget>()->Setup(message, status, m_messageInbox);
    });
}
