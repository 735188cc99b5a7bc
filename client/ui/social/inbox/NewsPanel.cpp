#include "client/ui/social/inbox/NewsPanel.h"

#include "client/common/Localization.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/commands/ClubCommands.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKManager.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"
#include "engine/text/Text.h"

using namespace GameServer;

REGISTER_CLASS(NewsPanel);
REGISTER_CLASS(GlobalMsgContentWidget);
REGISTER_CLASS(GlobalMessageWidget);
REGISTER_CLASS(MessageDisplayPopup);

namespace {

// News is younger than the game's texts, so what is no term shows as it came.
std::string Translated(const std::string& text)
{
    return Translations::Find(text).value_or(text);
}

bool HasRewards(const InboxGlobalMessageData& message)
{
    return !message.Payload.Parameters.Rewards.empty();
}

bool IsRead(const InboxGlobalMessageData& message)
{
    return Registry::inbox_manager.Call("IsMessageRead", message.MsgId).GetBool();
}

void ReadOnce(const InboxGlobalMessageData& message)
{
    if (IsRead(message))
        return;
    const auto state = gamestate();
    if (HasRewards(message)) {
        const auto rewards =
            state->ExecuteCommand(CommandApi::Club::InboxReadMsgGrantedRewards{.messageId = message.MsgId});
        GameServerManager::ProcessRewards(state, rewards, std::nullopt, {}, {}, {}, "IAP_TITLE_COMPLETE_25000_COIN");
    } else {
        state->ExecuteCommand(CommandApi::Club::InboxReadMsgNoRewards{.messageId = message.MsgId});
    }
    QSDKLocalCache::ForceUpdate<InboxStateData>(false);
}

std::vector<InboxGlobalMessageData> News(bool isRead)
{
    return QSDKManager::GetGlobalMessages(isRead).value_or(std::vector<InboxGlobalMessageData>());
}

} // namespace

void NewsPanel::RefreshPanel(const std::shared_ptr<InboxStateData>& data)
{
    if (std::exchange(m_inboxData, data) != data)
        Refresh();
}

void NewsPanel::Refresh()
{
    if (!Owner()->IsActiveInHierarchy())
        return;
    std::vector<InboxGlobalMessageData> messages = News(false);
    const int unreadCount = static_cast<int>(messages.size());
    std::ranges::copy_if(News(true), std::back_inserter(messages),
                         [](const InboxGlobalMessageData& each) { return !each.Payload.Parameters.HideOnRead; });

    m_noMessagesText->SetActive(messages.empty());
    m_messagePanel->Owner()->SetActive(!messages.empty());
    if (messages.empty())
        return;
    m_messagePanel->PopulateCount(static_cast<int>(messages.size()), [&](int index, Ref<SceneObject> row) {
        row->GetComponent<GlobalMsgContentWidget>()->Initialize(
            messages[index], index < unreadCount ? InboxMessageStatus::Unread : InboxMessageStatus::Read);
    });
}

void GlobalMsgContentWidget::Initialize(const InboxGlobalMessageData& message, InboxMessageStatus readStatus)
{
    m_messageData = message;
    m_contentText->SetText(Translated(message.Payload.Title));
    m_unreadPip->Setup(readStatus == InboxMessageStatus::Unread ? 1 : 0);
}

void GlobalMsgContentWidget::OnViewDetailsButtonClick()
{
    // Reading it sorts the list anew, and gives this row another message.
    const InboxGlobalMessageData message = m_messageData;
    const InboxGlobalMessageParameters& parameters = message.Payload.Parameters;
    const bool keepUnread = HasRewards(message) || parameters.ReadOnConfirm;
    if (!keepUnread)
        ReadOnce(message);

    // What was claimed or confirmed before leaves the button nothing to do but to follow a link.
    const std::string& url = parameters.URL_ANDROID;
    const bool hasAction = !url.empty() || (keepUnread && !IsRead(message));
    const auto openLink = [url] {
        if (!url.empty())
            Application::OpenAddress(url);
    };
    MessageDisplayPopup::DisplayMessage(message, Translated(message.Payload.Title), Translated(message.Payload.Body),
                                        hasAction, openLink, Translated(parameters.ConfirmButton));
}

void GlobalMessageWidget::DisplayMessage(const std::string& title, const std::string& text, bool showDetail,
                                         const Callback<>& detailCallback, const std::string& buttonText)
{
    Owner()->SetActive(true);
    m_titleText->SetText(title);
    m_messageText->SetText(text);
    m_detailButton->SetActive(showDetail);
    m_detailButtonText->SetText(buttonText.empty() ? Localization::Get("DETAIL_INFO_TEXT") : buttonText);
    m_detailCallback = detailCallback;
    PanelMotion::PopIn(m_dialogPanel);
}

void MessageDisplayPopup::DisplayMessage(const InboxGlobalMessageData& message, const std::string& title,
                                         const std::string& text, bool showDetail, const Callback<>& detailCallback,
                                         const std::string& buttonText)
{
    const Ref<MessageDisplayPopup> popup = Open();
    popup->m_msgData = message;
    const auto accept = [popup, detailCallback] {
        detailCallback();
        popup->OnReadMessage();
    };
    popup->m_messageWidget->DisplayMessage(title, text, showDetail, accept, buttonText);
}

void MessageDisplayPopup::OnReadMessage()
{
    if (HasRewards(m_msgData))
        HideDisplay();
    ReadOnce(m_msgData);
}
