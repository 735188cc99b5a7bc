#pragma once

#include "platform/wire/Sockets.h"
#include "tests/peers/ChildProcess.h"

// What a peer does once the second pitch is over.
enum class Conduct { PlaysOn, Forfeits, IsKilled, SendsNonsense };

struct PeerPlan {
    std::string name;
    // Of its cards, its gear and its thumb.
    int seed = 1;
    double framesPerSecond = 60;
    bool abilitiesAlwaysFire = false;
    Conduct conduct = Conduct::PlaysOn;
};

// The time for which a peer runs between two of its parent's words.
constexpr int kTurnsPerSecond = 10;

// A whole game in this process: it draws a team, looks for an opponent at that service and plays the match. It tells
// its parent what it sees, in words that do not depend on the side, and an empty line at the end of each turn. Its last
// note is the verdict: "won normal 3:1", its own runs first.
void PlayAsPeer(const PeerPlan&, const platform::SocketAddress& service, Pipe& parent);
