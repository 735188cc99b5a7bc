#pragma once

#include "client/rules/core/state/MessageData.h"
#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/GameMenuWidget.h"

class ItemPanel;
class PipWidget;

// The backend's news for all players, the unread first.
class NewsPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Refresh();
    // For every delivery of the inbox. The same list again changes nothing.
    void RefreshPanel(const std::shared_ptr<GameServer::InboxStateData>&);

private:
    Ref<ItemPanel> m_messagePanel;
    Ref<SceneObject> m_noMessagesText;

    std::shared_ptr<GameServer::InboxStateData> m_inboxData;

    BOOST_DESCRIBE_CLASS(NewsPanel, (Component), (), (), (m_messagePanel, m_noMessagesText))
};

// A row of the news.
class GlobalMsgContentWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Initialize(const GameServer::InboxGlobalMessageData&, GameServer::InboxMessageStatus);
    void OnViewDetailsButtonClick();

private:
    Ref<Text> m_contentText;
    Ref<PipWidget> m_unreadPip;

    GameServer::InboxGlobalMessageData m_messageData;

    BOOST_DESCRIBE_CLASS(GlobalMsgContentWidget, (Component), (OnViewDetailsButtonClick), (),
                         (m_contentText, m_unreadPip))
};

// The body of the MessageDisplayPopup.
class GlobalMessageWidget : public GameMenuWidget {
public:
    void DisplayMessage(const std::string& title, const std::string& text, bool showDetail,
                        const Callback<>& detailCallback, const std::string& buttonText);
    void OnDetailClicked() { m_detailCallback(); }

private:
    Ref<Text> m_titleText;
    Ref<Text> m_messageText;
    Ref<SceneObject> m_detailButton;
    Ref<Text> m_detailButtonText;
    Ref<RectTransform> m_dialogPanel;

    Callback<> m_detailCallback;

    BOOST_DESCRIBE_CLASS(GlobalMessageWidget, (GameMenuWidget), (OnDetailClicked), (),
                         (m_titleText, m_messageText, m_detailButton, m_detailButtonText, m_dialogPanel))
};

// One item of news in full. Its one large button runs the detail action and accepts the message.
class MessageDisplayPopup : public GamePopup<MessageDisplayPopup> {
public:
    static void DisplayMessage(const GameServer::InboxGlobalMessageData&, const std::string& title,
                               const std::string& text, bool showDetail, const Callback<>& detailCallback,
                               const std::string& buttonText);
    static void HideDisplay() { Close(); }

    void OnReadMessage();

private:
    Ref<GlobalMessageWidget> m_messageWidget;

    GameServer::InboxGlobalMessageData m_msgData;

    BOOST_DESCRIBE_CLASS(MessageDisplayPopup, (GamePopup), (), (), (m_messageWidget))
};
