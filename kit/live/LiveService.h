#pragma once

#include "kit/core/Value.h"
#include "kit/live/ServiceConnection.h"

namespace kit {

// The game's side of the match service, whose protocol platform/match_service/MatchService.h describes. All that comes
// of a call reaches the client from a later Update. Without a connection each request fails, and the client goes on to
// a bot.
class LiveService {
public:
    // As the client numbers them.
    enum class State { NotInitialized, Disconnected, Connected, Authenticated };

    // A call of the client that is due.
    struct Notice {
        Text callback;
        std::vector<Value> arguments;
    };

    // Makes the service that the environment names, if any, the only host in the game's tuning.
    static void Announce(json::object& tuningRoots);

    void Initialize(Text address, int64_t port, bool isSecure);
    void Connect(Text teamId);
    void Disconnect(Text reason);
    void Request(Text type, json::object members = {});
    State GetState() const { return m_state; }
    // What the last opponent's game has told of their team. Null for any other team.
    const json::object* OpponentInfo(Text teamId) const;

    // Once a frame. A paced game waits here until the service lets the frame go on.
    std::vector<Notice> Update();

private:
    template<class Work>
    void DisconnectOnError(Work);
    void ReadMessages();
    void KeepPace();
    void Take(json::object message);

    State m_state = State::NotInitialized;
    std::string m_address;
    int64_t m_port = 0;
    bool m_isPaced = false;
    // By which the service knows a game that is back before its old line is known to be dead.
    int64_t m_gameId = 0;
    std::optional<ServiceConnection> m_connection;
    std::vector<Notice> m_notices;
    std::string m_opponentId;
    json::value m_opponentInfo;
};

} // namespace kit
