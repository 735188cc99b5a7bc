#pragma once

#include "client/ui/social/chat/ChatInterface.h"
#include "client/ui/social/chat/ChatRow.h"

namespace engine {
class Text;
}

// The speech bubble of a club event, or of one or more messages of one team: the template ChatMessage.
class MessageWidget : public ChatRow {
public:
    using ChatMessage = ChatInterface::ChatMessage;

    void SetData(const ChatMessage&, bool isUser);
    void AddData(const ChatMessage&, bool isUser);
    void OnProfilePicClicked();

    const std::string& TeamID() const { return m_teamId; }
    // Both are the latest message's.
    DateTime Timestamp() const { return m_timestamp; }
    ChatInterface::ChatMessageType MessageType() const { return m_messageType; }
    // Of its whole text, in bytes.
    size_t Length() const;

private:
    void OnUpdate() override { SetTimestampText(); }

    static std::string EventText(const ChatInterface::ChatDisplayContent&);
    void TakeLatest(const ChatMessage&, bool isUser);
    void SetPlayerImage(const ChatInterface::ChatDisplayContent&, bool isUser);
    void SetTimestampText();

    Ref<Text> m_nameText;
    Ref<Text> m_positionText;
    Ref<Text> m_timestampText;
    Ref<Text> m_messageText;
    Ref<ProfilePicture> m_profilePicture;
    Ref<Graphic> m_headerBg;

    std::string m_teamId;
    std::string m_targetMemberID;
    DateTime m_timestamp;
    ChatInterface::ChatMessageType m_messageType{};

    BOOST_DESCRIBE_CLASS(MessageWidget, (ChatRow), (OnProfilePicClicked), (),
                         (m_nameText, m_positionText, m_timestampText, m_messageText, m_profilePicture, m_headerBg))
};
