/*
 * Fills one chat bubble, either with a club event or with the messages of one team. SetData starts
 * the bubble with picture, name, rank and text, and AddData appends more text below without
 * touching the other three. Both go through TakeLatest, so time, side and colours follow the
 * newest message, while the age text is worked out anew on every update. The ids kept here decide
 * whose stats a click on the picture opens.
 */
#include "client/ui/social/chat/MessageWidget.h"

#include "client/common/Localization.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"
#include "engine/ui/LayoutGroup.h"

using namespace GameServer;
using enum ChatInterface::ChatMessageType;

REGISTER_CLASS(MessageWidget);

void MessageWidget::SetData(const ChatMessage& message, bool isUser)
{
    const ChatInterface::ChatDisplayContent& content = message.displayContent;
    const bool isEvent = message.messageType == SYSTEM;
    m_teamId = content.playerId;
    TakeLatest(message, isUser);
    SetPlayerImage(content, isUser);

    // The club's list says who is what, not the sender. An event has only its target's id.
    const ClubMemberData* sender = isEvent ? nullptr : FindMember(m_teamId);
    // A sender who isn't in the list still gets the name that the message carries, and RankText
    // then receives null.
    m_nameText->SetText(PlainText(sender ? sender->Name : content.senderName));
    m_positionText->SetText(RankText(sender));
    m_messageText->SetText(isEvent ? EventText(content) : PlainText(content.messageContent));
}

void MessageWidget::AddData(const ChatMessage& message, bool isUser)
{
    TakeLatest(message, isUser);
    // The old text is taken back as it stands and just the new part goes through PlainText, so
    // nothing is converted twice. The content is taken as typed text, not as an event's key.
    m_messageText->SetText(m_messageText->GetText() + "\n" + PlainText(message.displayContent.messageContent));
}

size_t MessageWidget::Length() const
{
    return m_messageText->GetText().size();
}

std::string MessageWidget::EventText(const ChatInterface::ChatDisplayContent& content)
{
    // Numbered first and then filled in one pass, so that a name is never taken for a placeholder.
    std::string format = Localization::Get(content.messageContent);
    // For example, "{SenderName} promoted {TargetName}" becomes "{0} promoted {1}".
    for (const auto& [name, number] :
         {std::pair{"{SenderName}", "{0}"}, {"{TargetName}", "{1}"}, {"{RankName}", "{2}"}})
        format = Replace(format, name, number);
    // A target who isn't in the club's list is shown by the message's player id instead of a name.
    const ClubMemberData* target = FindMember(content.targetMemberId);
    return Format(format, PlainText(content.senderName), PlainText(target ? target->Name : content.playerId),
                  ClubDisplay::RankText(content.rank));
}

void MessageWidget::TakeLatest(const ChatMessage& message, bool isUser)
{
    m_timestamp = message.timestamp;
    m_messageType = message.messageType;
    m_targetMemberID = message.displayContent.targetMemberId;
    // Reads m_timestamp, so it has to follow the assignment above, or the bubble would show the
    // previous message's age until the next update.
    SetTimestampText();
    SetAlignment(m_messageType == SYSTEM ? Side::Middle : isUser ? Side::Right : Side::Left);

    const auto& colors = Tuning::uiVisual()->chat;
    // An own message of any other type gets the normal colour, and in the header too isUser counts
    // for new messages only.
    const bool isOwnAndNew = isUser && m_messageType == NEWMESSAGE;
    SetEntryColor(isOwnAndNew ? colors.playerMessageBgColor : colors.normalMessageBgColor);
    if (m_messageType == NEWMESSAGE)
        m_headerBg->SetColor(isUser ? colors.playerMessageHeaderColor : colors.newMessageHeaderColor);
    else
        m_headerBg->SetColor(m_messageType == SYSTEM ? colors.systemMessageHeaderColor : colors.oldMessageHeaderColor);
}

void MessageWidget::SetPlayerImage(const ChatInterface::ChatDisplayContent& content, bool isUser)
{
    if (isUser)
        return m_profilePicture->SetupForSide(0, gamestate());
    const ClubMemberData* sender = FindMember(content.playerId);
    ProfilePictureData record = content.profilePictureData;
    record.FacebookID = content.fbId;
    // The player id is tried first, then the target's. If neither is in the list, null goes along
    // with the message's own picture record.
    ShowOthersPicture(*m_profilePicture, sender ? sender : FindMember(content.targetMemberId), record);
}

void MessageWidget::SetTimestampText()
{
    m_timestampText->SetText(AgeText(Clock::UtcNow() - m_timestamp));
}

void MessageWidget::OnProfilePicClicked()
{
    // An event leads to its target, any other message to its sender. Without an id the click does
    // nothing.
    if (const std::string& teamId = m_messageType == SYSTEM ? m_targetMemberID : m_teamId; !teamId.empty())
        UserStatsScreen::Show(teamId, ClubStateData::Instance);
}
