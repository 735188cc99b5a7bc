#pragma once

#include "engine/data/Json.h"
#include "platform/match_service/RelayedMatch.h"

#include <functional>
#include <list>

namespace platform {

// Pairs two players who wait for the same world, and relays their match. It is meant for friends: it has no accounts
// and no ratings, and believes whatever team id it is told.
//
// A game's kit speaks to it over TCP, one JSON object to a line, each with its "Type":
//
//   Hello {Version, Team, Game, Edition,       Welcome
//     Paced}
//   Matchmake {MatchType, World, PlayerData,   Matchmake {Success, AdjustedScore}; then Prematch {MatchID, StreamID,
//     TeamInfo}                                ClientID, Seed, OppTeamID, OppClientData, OppTeamInfo}, Matched {Port},
//                                              MatchEnd
//   Cancel                                     Cancel {Success}, Cancelled
//   Ping {MatchID}                             Ping {MatchID, Success}
//   Server                                     Server {port}
//   Frame                                      Go
//
// A search also hears Cancelled when no other game has been connected for long enough, and Refused {Error} when only
// games of other editions have: each game works out the match for itself, and those would not agree with it. Whoever
// says anything else is disconnected. The match itself goes over UDP, on the same port.
//
// A paced game runs on a simulated clock, and asks before each frame whether it may go on. It may unless it is ahead
// of its opponent. So two of them play as fast as the slower one can, and their match keeps its time limits by their
// frames. One that waits for an opponent, or plays against a game in a window, is held to real time.
class MatchService {
public:
    using TimeSpan = engine::TimeSpan;
    using Json = engine::Json;
    using Report = std::function<void(const std::string& line)>;

    static constexpr int kVersion = 1;
    static constexpr size_t kMostPlayers = 64;
    static constexpr size_t kMostMatches = 32;

    // Throws a SocketError when the address is taken. The report hears when a match is made, and how it ends.
    MatchService(const SocketAddress&, Report);

    SocketAddress Address() const { return m_listener.LocalAddress(); }

    // Does all that has arrived or is due, without waiting.
    void Step(TimeSpan now);
    // Steps by the real clock and sleeps in between. The condition is asked at least once a second.
    void RunUntil(const std::function<bool(TimeSpan now)>& isDone);
    // Ends every match with a draw, and stays for a moment so that the players hear of it.
    void TakeLeave();

private:
    struct Search {
        std::string matchType;
        int64_t world = 0;
        std::string playerData;
        Json teamInfo;
    };

    struct Match;

    struct Player {
        LineConnection connection;
        // When it connected or began its search, and its frames since that search or its match began.
        TimeSpan since;
        int64_t frames = 0;
        // Empty until it has said hello.
        std::string teamId;
        // Each game draws its own, while two may play with copies of one team.
        std::optional<int64_t> gameId;
        // Of its program and content. Older games name none.
        std::string edition;
        // When a game of its edition was last connected. One that starts anew is back in a moment.
        TimeSpan lastCompany;
        bool isPaced = false;
        bool waitsForGo = false;
        std::optional<Search> search;
        Match* match = nullptr;
    };

    struct Match {
        int number = 0;
        RelayedMatch relay;
        TimeSpan since;
        // Null for one that has gone.
        std::array<Player*, 2> players{};
        bool isInRealTime = false;
        bool isReported = false;
    };

    void AcceptPlayers();
    void ReadRequests(Player&);
    void Handle(Player&, const Json& request);
    void Greet(Player&, const Json& request);
    void StartSearch(Player&, const Json& request);
    void CancelSearch(Player&, const Json& request);
    void Ping(Player&, const Json& request);
    void TellRelayPort(Player&, const Json& request);
    void CountFrame(Player&, const Json& request);
    void Pair(Player&, Player&);
    void Withdraw(Player&);
    void DropDisconnected();
    void DismissTheLonely();
    void RelayDatagrams();
    void AdvanceMatches();
    void ReportEnd(Match&);
    void ReleaseFrames();
    TimeSpan ClockOf(const Match&) const;
    void Sleep() const;

    Report m_report;
    LineListener m_listener;
    UdpSocket m_relaySocket;
    std::list<Player> m_players;
    std::list<Match> m_matches;
    int m_matchCount = 0;
    // What has arrived may not all have been read.
    bool m_isBehind = false;
    TimeSpan m_now;
};

} // namespace platform
