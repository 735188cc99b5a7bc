#include "platform/match_service/MatchService.h"

#include "engine/base/Format.h"

#include <algorithm>
#include <chrono>
#include <utility>

namespace platform {

using namespace engine;

namespace {

constexpr int kFramesPerSecond = 60;
const TimeSpan kTimeToSayHello = TimeSpan::FromSeconds(10);
// A friend whose game is not even open is not on his way, and a bot need not be held back for him.
const TimeSpan kTimeToConnect = TimeSpan::FromSeconds(15);
const TimeSpan kTimeToTakeLeave = TimeSpan::FromSeconds(1);

// So that a flood from one side starves nobody else.
constexpr int kMostRequestsInAStep = 16;
constexpr int kMostDatagramsInAStep = 1024;

constexpr size_t kLongestName = 64;
// As they are written, so that the line which carries both to the opponent is not overlong.
constexpr size_t kLongestPlayerData = LineConnection::kLongestLine / 4;
constexpr size_t kLongestTeamInfo = LineConnection::kLongestLine / 2;

TimeSpan TimeOfFrames(int64_t frames)
{
    return TimeSpan::FromTicks(frames * TimeSpan::kTicksPerSecond / kFramesPerSecond);
}

// Names are printed, so they hold nothing that a terminal would obey.
const std::string& NameIn(const Json& request, std::string_view key)
{
    const std::string& name = request.At(key).AsText();
    const auto isPrintable = [](char letter) { return letter > ' ' && letter <= '~'; };
    if (name.empty() || name.size() > kLongestName || !std::ranges::all_of(name, isPrintable))
        throw FormatError(Format("{0} is no name.", key));
    return name;
}

void Tell(LineConnection& connection, std::string_view type, Json::Object members = {})
{
    members.emplace_back("Type", type);
    connection.Send(Json(std::move(members)).ToText());
}

} // namespace

MatchService::MatchService(const SocketAddress& address, Report report)
    : m_report(std::move(report))
    , m_listener(address)
    , m_relaySocket(UdpSocket::BoundTo(address))
{}

void MatchService::Step(TimeSpan now)
{
    m_now = now;
    m_isBehind = false;
    AcceptPlayers();
    for (Player& player : m_players)
        ReadRequests(player);
    // After the requests and before their answer: all that a paced game sent in its frame is relayed before its next.
    RelayDatagrams();
    DropDisconnected();
    DismissTheLonely();
    AdvanceMatches();
    ReleaseFrames();
}

void MatchService::RunUntil(const std::function<bool(TimeSpan now)>& isDone)
{
    const auto start = std::chrono::steady_clock::now();
    const TimeSpan before = m_now;
    for (;;) {
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
        Step(before + TimeSpan::FromSeconds(passed.count()));
        if (isDone(m_now))
            return;
        Sleep();
    }
}

void MatchService::TakeLeave()
{
    for (Match& match : m_matches)
        match.relay.CallDraw();
    const TimeSpan end = m_now + kTimeToTakeLeave;
    RunUntil([&](TimeSpan now) { return m_matches.empty() || now >= end; });
}

void MatchService::AcceptPlayers()
{
    for (size_t accepted = 0; accepted < kMostPlayers; ++accepted) {
        std::optional<LineConnection> connection = m_listener.Accept();
        if (!connection)
            return;
        if (m_players.size() < kMostPlayers)
            m_players.push_back({std::move(*connection), m_now});
    }
}

void MatchService::ReadRequests(Player& player)
{
    for (int count = 0; count < kMostRequestsInAStep; ++count) {
        const std::optional<std::string> line = player.connection.Receive();
        if (!line)
            return;
        try {
            Handle(player, Json::Parse(*line));
        } catch (const Error&) {
            player.connection.Close();
        }
    }
    m_isBehind = true;
}

void MatchService::Handle(Player& player, const Json& request)
{
    struct Handler {
        std::string_view type;
        void (MatchService::*handle)(Player&, const Json&);
    };
    static constexpr Handler kHandlers[] = {
        {"Hello", &MatchService::Greet},          {"Matchmake", &MatchService::StartSearch},
        {"Cancel", &MatchService::CancelSearch},  {"Ping", &MatchService::Ping},
        {"Server", &MatchService::TellRelayPort}, {"Frame", &MatchService::CountFrame},
    };

    const std::string_view type = request.At("Type").AsText();
    const auto handler = std::ranges::find(kHandlers, type, &Handler::type);
    if (handler == std::end(kHandlers) || (type == "Hello") != player.teamId.empty())
        throw FormatError("The request is unknown or out of turn.");
    (this->*handler->handle)(player, request);
}

void MatchService::Greet(Player& player, const Json& request)
{
    if (request.At("Version").AsInteger() != kVersion)
        throw FormatError("The game is of another version.");
    player.isPaced = request.At("Paced").AsBool();
    player.teamId = NameIn(request, "Team");
    if (const Json* game = request.Find("Game")) {
        // A game that is back after its line broke, of which the service may not have heard: it would meet itself.
        for (Player& other : m_players)
            if (other.gameId == game->AsInteger())
                other.connection.Close();
        player.gameId = game->AsInteger();
    }
    if (const Json* edition = request.Find("Edition"))
        player.edition = edition->AsText();
    Tell(player.connection, "Welcome");
}

void MatchService::StartSearch(Player& player, const Json& request)
{
    const Json& playerData = request.At("PlayerData");
    // The opponent can play without it.
    const Json* teamInfo = request.Find("TeamInfo");
    const bool isShort = teamInfo && teamInfo->ToText().size() <= kLongestTeamInfo;
    Search search{NameIn(request, "MatchType"), request.At("World").AsInteger(), playerData.AsText(),
                  isShort ? *teamInfo : Json()};
    Withdraw(player);

    const bool isTaken = m_matches.size() < kMostMatches && playerData.ToText().size() <= kLongestPlayerData;
    Tell(player.connection, "Matchmake", {{"Success", isTaken}, {"AdjustedScore", 0}});
    if (!isTaken)
        return;

    const auto waiting = std::ranges::find_if(m_players, [&](const Player& other) {
        return other.connection.IsOpen() && other.search && other.search->matchType == search.matchType &&
               other.search->world == search.world && other.edition == player.edition;
    });
    player.search = std::move(search);
    player.since = m_now;
    player.frames = 0;
    if (waiting != m_players.end())
        Pair(*waiting, player);
}

void MatchService::CancelSearch(Player& player, const Json&)
{
    // The request may have crossed the news of a match, whose other player need not wait for this one.
    const bool isInTime = player.search || (player.match && player.match->relay.State() == ControlMessage::kWaiting);
    Tell(player.connection, "Cancel", {{"Success", isInTime}});
    if (!isInTime)
        return;
    Withdraw(player);
    Tell(player.connection, "Cancelled", {{"Success", true}});
}

void MatchService::Ping(Player& player, const Json& request)
{
    const std::string& key = NameIn(request, "MatchID");
    const bool isRunning = player.match && !player.match->isReported && player.match->relay.Key() == key;
    Tell(player.connection, "Ping", {{"MatchID", key}, {"Success", isRunning}});
}

void MatchService::TellRelayPort(Player& player, const Json&)
{
    Tell(player.connection, "Server", {{"port", m_relaySocket.LocalAddress().port}});
}

void MatchService::CountFrame(Player& player, const Json&)
{
    if (!player.isPaced || player.waitsForGo)
        throw FormatError("The frame is out of turn.");
    ++player.frames;
    player.waitsForGo = true;
}

void MatchService::Pair(Player& first, Player& second)
{
    m_matches.push_back({.number = ++m_matchCount,
                         .relay = RelayedMatch(m_relaySocket, {first.teamId, second.teamId}),
                         .since = m_now,
                         .players = {&first, &second},
                         .isInRealTime = !first.isPaced || !second.isPaced});
    Match& match = m_matches.back();
    m_report(Format("Match {0}: {1} meets {2} in world {3}", match.number, first.teamId, second.teamId,
                    first.search->world));

    const int32_t seed = DrawNumber();
    for (const int seat : {0, 1}) {
        const Player& opponent = *match.players[1 - seat];
        LineConnection& connection = match.players[seat]->connection;
        Tell(connection, "Prematch",
             {{"MatchID", match.relay.Key()},
              {"StreamID", match.relay.StreamIdent()},
              {"ClientID", match.relay.ClientIdent(seat)},
              {"Seed", seed},
              {"OppTeamID", opponent.teamId},
              {"OppClientData", opponent.search->playerData},
              {"OppTeamInfo", opponent.search->teamInfo}});
        Tell(connection, "Matched", {{"Port", m_relaySocket.LocalAddress().port}});
    }
    for (Player* player : match.players) {
        player->search.reset();
        player->match = &match;
        player->frames = 0;
    }
}

void MatchService::Withdraw(Player& player)
{
    player.search.reset();
    if (Match* match = std::exchange(player.match, nullptr)) {
        match->relay.CallOff();
        std::ranges::replace(match->players, &player, nullptr);
    }
}

void MatchService::DropDisconnected()
{
    for (Player& player : m_players) {
        if (player.teamId.empty() && m_now - player.since >= kTimeToSayHello)
            player.connection.Close();
        if (!player.connection.IsOpen())
            Withdraw(player);
    }
    m_players.remove_if([](const Player& player) { return !player.connection.IsOpen(); });
}

void MatchService::DismissTheLonely()
{
    for (Player& player : m_players) {
        if (std::ranges::count(m_players, player.edition, &Player::edition) > 1)
            player.lastCompany = m_now;
        if (!player.search || m_now - std::max(player.since, player.lastCompany) < kTimeToConnect)
            continue;
        Withdraw(player);
        // An older game knows of no refusal.
        if (m_players.size() == 1 || player.edition.empty())
            Tell(player.connection, "Cancelled", {{"Success", true}});
        else
            Tell(player.connection, "Refused", {{"Error", "Other edition"}});
    }
}

void MatchService::RelayDatagrams()
{
    for (int count = 0; count < kMostDatagramsInAStep; ++count) {
        const std::optional<UdpSocket::Arrival> arrival = m_relaySocket.Receive();
        if (!arrival)
            return;
        for (Match& match : m_matches)
            if (match.relay.Receive(*arrival, ClockOf(match)))
                break;
    }
}

void MatchService::AdvanceMatches()
{
    for (auto match = m_matches.begin(); match != m_matches.end();) {
        // Without its paced players a match has no clock, and every time limit has passed.
        const TimeSpan clock = ClockOf(*match);
        match->relay.AdvanceTo(clock);
        if (!match->isReported && ControlMessage::IsTerminal(match->relay.State()))
            ReportEnd(*match);
        if (!match->relay.IsSpent() && clock != TimeSpan::Max()) {
            ++match;
            continue;
        }
        for (Player* player : match->players)
            if (player)
                player->match = nullptr;
        match = m_matches.erase(match);
    }
}

void MatchService::ReportEnd(Match& match)
{
    match.isReported = true;
    m_report(Format("Match {0}: {1}", match.number, match.relay.Outcome()));
    for (Player* player : match.players)
        if (player)
            Tell(player->connection, "MatchEnd", {{"Success", match.relay.State() != ControlMessage::kFailed}});
}

void MatchService::ReleaseFrames()
{
    for (Player& player : m_players) {
        const TimeSpan limit = player.match    ? ClockOf(*player.match)
                               : player.search ? m_now - player.since
                                               : TimeSpan::Max();
        if (player.waitsForGo && TimeOfFrames(player.frames) <= limit) {
            player.waitsForGo = false;
            Tell(player.connection, "Go");
        }
    }
}

TimeSpan MatchService::ClockOf(const Match& match) const
{
    TimeSpan clock = match.isInRealTime ? m_now - match.since : TimeSpan::Max();
    for (const Player* player : match.players)
        if (player && player->isPaced)
            clock = std::min(clock, TimeOfFrames(player->frames));
    return clock;
}

void MatchService::Sleep() const
{
    if (m_isBehind)
        return;
    std::vector<int> descriptors{m_listener.Descriptor(), m_relaySocket.Descriptor()};
    for (const Player& player : m_players)
        descriptors.push_back(player.connection.Descriptor());

    const bool holdsAFrame = std::ranges::any_of(m_players, &Player::waitsForGo);
    WaitForArrivals(descriptors, TimeSpan::FromMilliseconds(holdsAFrame ? 10 : m_matches.empty() ? 1000 : 100));
}

} // namespace platform
