#include "kit/shared/Inbox.h"

#include "kit/core/Rule.h"

namespace kit {
namespace {

// The client reads the parameters of this document as a map of texts.
json::value WithTextParameters(json::value message)
{
    for (auto& parameter : message.at("Payload").at("Parameters").as_object())
        if (!parameter.value().is_string())
            parameter.value() = json::serialize(parameter.value());
    return message;
}

json::array RetrieveInbox(const Game& game, bool isRead)
{
    json::array messages;
    for (const Node& message : game.Kit("Inbox").Children())
        if (message["ReadStatus"].Bool() == isRead)
            messages.push_back(WithTextParameters(message));
    return messages;
}

const PolledDocuments kDocuments{{"RetrieveInbox", RetrieveInbox}};

} // namespace

std::string AddMessage(Game& game, const Message& message)
{
    const std::string id = game.NewId("message");
    const json::object payload{{"Category", message.category},
                               {"Title", message.title},
                               {"Body", message.body},
                               {"Parameters", message.parameters},
                               {"Timestamp", game.RealNow()}};
    game.Kit("Inbox").Append({{"MsgId", id},
                              {"SenderID", message.sender},
                              {"TargetID", game.TeamId()},
                              {"Payload", payload},
                              {"ReadStatus", false}});
    return id;
}

} // namespace kit
