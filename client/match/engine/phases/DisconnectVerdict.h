#pragma once

#include "client/Prelude.h"

#include <cstdint>
#include <optional>
#include <string>

// What one side knows when the link to its opponent has failed.
struct DisconnectFacts {
    bool playerLeftTheApp = false;
    // To the match service, and to the relay.
    bool isSignedIn = false;
    bool isConnected = false;
    // By the relay: a team's id, or "draw".
    std::optional<std::string> announcedWinner;
    std::string ownTeamId;
};

struct DisconnectVerdict {
    static DisconnectVerdict On(const DisconnectFacts&);

    // The side that loses. With none, the scores decide.
    std::optional<uint16_t> faultIndex;
    std::string resultType;
    std::string detail;
};
