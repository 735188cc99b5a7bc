#include "client/session/InboxMessageDataExtension.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/localisation/Translations.h"
#include "engine/text/PlainText.h"

namespace InboxMessageDataExtension {

namespace {

using enum InboxMessageType;

void LogUnhandled(const std::string& type)
{
    Log::Error("[Inbox Message] Unhandled MessageType:" + type);
}

InboxMessageType TypeOfCategory(const std::string& category)
{
    const std::optional<InboxMessageType> type = TryParseEnum<InboxMessageType>(category);
    if (!type && !category.empty())
        LogUnhandled(category);
    return type.value_or(Message);
}

std::string ValueOf(std::string_view key, const vtDictionary<std::string, std::string>& parameters)
{
    if (const std::string* value = parameters.Find(key)) {
        // A club's name may begin with a "$" too, and is no term.
        const auto term = value->starts_with('$') ? Translations::Find(*value) : std::nullopt;
        return term.value_or(PlainText(*value));
    }
    Log::Error(
        Format("[LOC String Replacement] Unknown Key: {0}. Known keys: {1}", key, Join(parameters.Keys(), ", ")));
    return std::string(key);
}

} // namespace

InboxMessageType GetMessageType(const GameServer::InboxMessageData& message)
{
    return TypeOfCategory(message.Payload.Category);
}

InboxMessageType GetMessageType(const GameServer::InboxRewardMessageData& message)
{
    return TypeOfCategory(message.Payload.Category);
}

std::string GetShortBrief(const GameServer::InboxMessageData& message)
{
    switch (const InboxMessageType type = GetMessageType(message)) {
    case ClanJoinReq:
        return Format(Translations::Text("CLUB_JOIN_REQUESTRECEIVED_TITLE"));
    case ClanInvite:
        return Format(Translations::Text("CLUB_INVITE_REQUESTRECEIVED_TITLE"));
    case ClanJoinReject:
        return Format(Translations::Text("CLUB_JOIN_REQUESTDENIED_TITLE"));
    case FirstClanJoin:
    case ClanKicked:
    case ClanRank:
    case Message:
    case ServerRewards:
        return Translations::Text(message.Payload.Title);
    default:
        LogUnhandled(EnumName(type));
        return message.Payload.Title;
    }
}

std::string GetDetail(const GameServer::InboxMessageData& message)
{
    const InboxMessageType type = GetMessageType(message);
    if (EnumTableOf<InboxMessageType>().IsNamed(static_cast<int>(type)))
        return FillLOC(Translations::Text(message.Payload.Body), message.Payload.Parameters);
    LogUnhandled(EnumName(type));
    return message.Payload.Body;
}

std::string FillLOC(std::string_view text, const vtDictionary<std::string, std::string>& parameters)
{
    std::string filled;
    for (size_t brace; (brace = text.find_first_of("{}")) != text.npos; text.remove_prefix(brace + 1)) {
        const std::string_view run = text.substr(0, brace);
        filled += text[brace] == '{' ? std::string(run) : ValueOf(run, parameters);
    }
    return filled.append(text);
}

} // namespace InboxMessageDataExtension
