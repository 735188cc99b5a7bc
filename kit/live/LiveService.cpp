#include "kit/live/LiveService.h"

#include "kit/core/Errors.h"

#include <algorithm>
#include <cstdlib>
#include <random>
#include <utility>

namespace kit {
namespace {

// The kit's start has no arguments for these. The first two name the service; the third is what this game must have in
// common with an opponent's; the fourth is set for a game that runs on the simulated clock.
constexpr const char* kAddressVariable = "DIAMOND_RALLY_SERVICE_ADDRESS";
constexpr const char* kPortVariable = "DIAMOND_RALLY_SERVICE_PORT";
constexpr const char* kEditionVariable = "DIAMOND_RALLY_SERVICE_EDITION";
constexpr const char* kPacedVariable = "DIAMOND_RALLY_SERVICE_PACED";

constexpr int kProtocolVersion = 1;
constexpr int kMostMessagesInAFrame = 64;
// How long a paced game waits for the service, and so for its opponent's frame, before it goes on alone.
constexpr std::chrono::seconds kPatience{60};

struct Message {
    Text type;
    Text callback;
    // Where the client expects the relay's address, which is the one by which this game reaches the service.
    Text addressKey = {};
};

constexpr Message kMessages[] = {
    {"Server", "Vireo_Server_Request_Callback", "ip"},
    {"Matchmake", "Vireo_Matchmake_Callback"},
    {"Cancel", "Vireo_Cancel_Matchmaking_Callback"},
    {"Ping", "Vireo_Match_Ping_Callback"},
    {"Prematch", "Vireo_Event_Prematch"},
    {"Matched", "Vireo_Event_Matched", "PublicIP"},
    {"MatchEnd", "Vireo_Event_Match_End"},
    {"Cancelled", "Vireo_Event_MatchmakingCancelled"},
    {"Refused", "Vireo_Event_MatchmakingError"},
};

const Message& MessageOfType(Text type)
{
    const auto message = std::ranges::find(kMessages, type, &Message::type);
    if (message == std::end(kMessages))
        throw Error("The service sent a message of an unknown type");
    return *message;
}

Text TextIn(const json::object& message, Text key)
{
    const json::value* text = message.if_contains(key);
    return text && text->is_string() ? Text(text->get_string()) : Text();
}

std::vector<Value> AnswerOf(json::object data, Text error = {})
{
    return {JsonAnswer(std::move(data)), ToValue(!error.empty()), ToValue(error)};
}

} // namespace

void LiveService::Announce(json::object& tuningRoots)
{
    const char* address = std::getenv(kAddressVariable);
    const char* port = std::getenv(kPortVariable);
    if (!address || !port)
        return;
    tuningRoots.at("game").as_object()["VireoHosts"] = json::array{json::object{{"Key", "local"},
                                                                                {"Enabled", true},
                                                                                {"VireoHostId", "local"},
                                                                                {"VireoHost", address},
                                                                                {"VireoPort", ParseInt(port)},
                                                                                {"VireoSecure", false}}};
}

void LiveService::Initialize(Text address, int64_t port, bool isSecure)
{
    m_connection.reset();
    m_state = State::NotInitialized;
    if (isSecure)
        return m_notices.push_back({"HandleVireoFatalError", {ToValue("The match service has no secure connection")}});

    m_address = address;
    m_port = port;
    m_isPaced = std::getenv(kPacedVariable) != nullptr;
    m_gameId = std::random_device()();
    m_state = State::Disconnected;
    m_notices.push_back({"Initialize_Vireo_Created"});
}

template<class Work>
void LiveService::DisconnectOnError(Work work)
{
    try {
        work();
    } catch (const Error& error) {
        Disconnect(error.what());
    }
}

void LiveService::Connect(Text teamId)
{
    if (m_state != State::Disconnected)
        return;
    m_state = State::Connected;
    const char* edition = std::getenv(kEditionVariable);
    DisconnectOnError([&] {
        m_connection.emplace(m_address, m_port);
        m_connection->Send({{"Type", "Hello"},
                            {"Version", kProtocolVersion},
                            {"Team", teamId},
                            {"Game", m_gameId},
                            {"Edition", edition ? edition : ""},
                            {"Paced", m_isPaced}});
    });
}

void LiveService::Disconnect(Text reason)
{
    if (m_state < State::Connected)
        return;
    m_connection.reset();
    m_state = State::Disconnected;
    m_notices.push_back({"Initialize_Vireo_Disconnect", {ToValue(reason)}});
}

void LiveService::Request(Text type, json::object members)
{
    members["Type"] = type;
    if (m_state == State::Authenticated)
        DisconnectOnError([&] { m_connection->Send(members); });
    if (m_state != State::Authenticated)
        m_notices.push_back({MessageOfType(type).callback, AnswerOf({{"Success", false}}, "Offline")});
}

const json::object* LiveService::OpponentInfo(Text teamId) const
{
    return teamId == m_opponentId ? m_opponentInfo.if_object() : nullptr;
}

std::vector<LiveService::Notice> LiveService::Update()
{
    if (m_connection)
        DisconnectOnError([this] { m_isPaced ? KeepPace() : ReadMessages(); });
    return std::exchange(m_notices, {});
}

void LiveService::ReadMessages()
{
    for (int count = 0; count < kMostMessagesInAFrame; ++count) {
        std::optional<json::object> message = m_connection->Receive();
        if (!message)
            return;
        Take(std::move(*message));
    }
}

void LiveService::KeepPace()
{
    m_connection->Send({{"Type", "Frame"}});
    for (int count = 0; count < kMostMessagesInAFrame; ++count) {
        std::optional<json::object> message = m_connection->Receive(kPatience);
        if (!message)
            break;
        if (TextIn(*message, "Type") == "Go")
            return;
        Take(std::move(*message));
    }
    throw Error("The service does not keep pace");
}

void LiveService::Take(json::object message)
{
    if (TextIn(message, "Type") == "Welcome") {
        m_state = State::Authenticated;
        m_notices.push_back({"Initialize_Vireo_Connected", {m_address + ':' + std::to_string(m_port)}});
        m_notices.push_back({"Initialize_Vireo_Authenticated", {JsonAnswer({{"Paced", m_isPaced}})}});
        return;
    }

    const Message& kind = MessageOfType(TextIn(message, "Type"));
    message.erase("Type");
    if (kind.type == "Prematch") {
        m_opponentId = TextIn(message, "OppTeamID");
        m_opponentInfo = std::exchange(message["OppTeamInfo"], nullptr);
    }
    if (!kind.addressKey.empty())
        message[kind.addressKey] = m_address;
    m_notices.push_back({kind.callback, AnswerOf(std::move(message))});
}

} // namespace kit
