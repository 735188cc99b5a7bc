#pragma once

#include "client/rules/core/state/InboxStateData.h"
#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/GameMenuWidget.h"

class ItemPanel;

namespace engine {
class Toggle;
}

// One message in full, over the list.
class InboxMessageWidget : public GameMenuWidget {
public:
    // A button shows for each action that is given.
    struct Actions {
        Callback<> accept;
        Callback<> decline;
        Callback<> detail;
    };

    void DisplayMessage(const std::string& title, const std::string& message, Actions);
    void OnAcceptClicked() { Answer(m_actions.accept); }
    void OnDeclineClicked() { Answer(m_actions.decline); }
    void OnDetailClicked() { m_actions.detail(); }
    void OnCloseClicked() { Answer({}); }

private:
    void Answer(Callback<> action);

    Ref<Text> m_titleText;
    Ref<Text> m_messageText;
    Ref<SceneObject> m_acceptButton;
    Ref<SceneObject> m_declineButton;
    Ref<SceneObject> m_detailButton;
    Ref<RectTransform> m_dialogPanel;
    Ref<Text> m_acceptButtonText;

    Actions m_actions;
    bool m_isClosing = false;

    BOOST_DESCRIBE_CLASS(InboxMessageWidget, (GameMenuWidget),
                         (OnAcceptClicked, OnDeclineClicked, OnDetailClicked, OnCloseClicked), (),
                         (m_titleText, m_messageText, m_acceptButton, m_declineButton, m_detailButton, m_dialogPanel,
                          m_acceptButtonText))
};

// A row of the inbox.
class InboxContentWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const GameServer::InboxMessageData&, GameServer::InboxMessageStatus, Ref<InboxMessageWidget>);
    void OnViewDetailsButtonClick();

private:
    Ref<Text> m_contentText;

    Ref<InboxMessageWidget> m_inboxWidget;
    GameServer::InboxMessageData m_msgData;
    GameServer::InboxMessageStatus m_readStatus{};

    BOOST_DESCRIBE_CLASS(InboxContentWidget, (Component), (OnViewDetailsButtonClick), (), (m_contentText))
};

// The player's club and system messages. Those with a reward go to the MessageRewardScreen instead.
class InboxPopupScreen : public GamePopup<InboxPopupScreen> {
    void OnEnable() override;
    void OnDisable() override;
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void OnUnreadToggleValueChanged(bool isOn);
    void OnInboxDataUpdate(const std::shared_ptr<GameServer::InboxStateData>&);
    void Populate();
    void RefreshMsgList();

    Ref<RectTransform> m_dialogPanel;
    Ref<InboxMessageWidget> m_messageInbox;
    Ref<ItemPanel> m_messagePanel;
    Ref<SceneObject> m_emptyDisplay;
    Ref<Toggle> m_unreadToggle;

    std::shared_ptr<GameServer::InboxStateData> m_inboxData;

    BOOST_DESCRIBE_CLASS(InboxPopupScreen, (GamePopup), (), (),
                         (m_dialogPanel, m_messageInbox, m_messagePanel, m_emptyDisplay, m_unreadToggle))
};
