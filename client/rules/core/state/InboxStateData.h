/*
 * Defines the messages of the inbox and the filter for fetching them. A message is a common head
 * plus a payload, both put together from templates so that other kinds can reuse them.
 * InboxStateData is itself the list of messages, while its filter is static and so outlives any
 * one list.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

// What messages of all kinds begin with. MessageData.h has the kinds that the session fetches on demand.
struct IMessageData {
    std::string MsgId;
    std::string SenderID;
    std::string TargetID;

    const std::string& MessageId() const { return MsgId; }
};
BOOST_DESCRIBE_STRUCT(IMessageData, (), (MsgId, SenderID, TargetID))

template<class PayloadType>
struct MessageOf : IMessageData {
    PayloadType Payload;

    // Described inside the class, since the macro for use after a struct cannot name a template.
    BOOST_DESCRIBE_CLASS(MessageOf, (IMessageData), (Payload), (), ())
};

template<class ParametersType>
struct TitledPayload {
    std::string Category;
    ParametersType Parameters;
    std::string Title;
    std::string Body;
    int64_t Timestamp = 0;

    BOOST_DESCRIBE_CLASS(TitledPayload, (), (Category, Parameters, Title, Body, Timestamp), (), ())
};

using InboxMessagePayload = TitledPayload<vtDictionary<std::string, std::string>>;
using InboxMessageData = MessageOf<InboxMessagePayload>;

BOOST_DEFINE_ENUM_CLASS(InboxMessageStatus, Unread, Read)

struct InboxStateData : std::vector<InboxMessageData> {
    // Which messages the next fetch asks for.
    static InboxMessageStatus DisplayFilter;

    static void ShowRead() { DisplayFilter = InboxMessageStatus::Read; }
    static void ShowUnread() { DisplayFilter = InboxMessageStatus::Unread; }
    // Runs on reset, so a choice to show read messages does not survive it.
    static void Reload() { ShowUnread(); }
};

} // namespace GameServer
