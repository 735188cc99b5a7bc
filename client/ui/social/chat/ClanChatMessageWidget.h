#pragma once

#include "client/rules/core/state/MessageData.h"
#include "client/ui/social/chat/ChatRow.h"

class PlayerNameWidget;
class PrizeDisplay;

namespace engine {
class Button;
class Text;
} // namespace engine

// A club's notice from the inbox, perhaps with a reward: the template ChatNotice.
class ClanChatMessageWidget : public ChatRow {
public:
    void SetContent(const GameServer::ClanChatMessageData&);
    void RewardSelected();
    void OnProfilePicClicked();

protected:
    virtual void SetMessageText(const std::string& senderName, bool isUser);

    Ref<Text> m_messageText;

private:
    void OnUpdate() override { SetTimestampText(); }

    void SetColor(bool isRead);
    void SetSender(bool isUser);
    void SetReward();
    void SetTimestampText();

    Ref<PlayerNameWidget> m_nameText;
    Ref<Text> m_positionText;
    Ref<Text> m_timestampText;
    Ref<ProfilePicture> m_profilePicture;
    // Shows in the place of the picture.
    Ref<SceneObject> m_clubIcon;
    Ref<Graphic> m_headerBg;
    Ref<PrizeDisplay> m_prizeDisplayReward;
    Ref<Button> m_claimPrizeButton;
    // Holds those two.
    Ref<SceneObject> m_reward;

    GameServer::ClanChatMessageData m_clanMessage;

    BOOST_DESCRIBE_CLASS(ClanChatMessageWidget, (ChatRow), (RewardSelected, OnProfilePicClicked), (m_messageText),
                         (m_nameText, m_positionText, m_timestampText, m_profilePicture, m_clubIcon, m_headerBg,
                          m_prizeDisplayReward, m_claimPrizeButton, m_reward))
};

// A club mate has bought the season pass: the template ChatSeasonPassNotice.
class ClanChatSeasonPassBoughtMessageWidget : public ClanChatMessageWidget {
public:
    void OnPurchasePressed();

private:
    void SetMessageText(const std::string& senderName, bool isUser) override;

    Ref<SceneObject> m_purchase;

    BOOST_DESCRIBE_CLASS(ClanChatSeasonPassBoughtMessageWidget, (ClanChatMessageWidget), (OnPurchasePressed), (),
                         (m_purchase))
};
