#pragma once

#include "client/Prelude.h"

#include <cstdint>
#include <string>
#include <vector>

namespace GameServer {

// One side of a match, as the set-up carries it and as a peer describes itself.
struct MatchPlayer {
    std::string teamId;
    std::string name;
    bool hasSeasonPass = false;
    int64_t trophies = 0;
    std::vector<int64_t> trophiesPerWorld;
    std::string pitcher;
    std::vector<std::string> battingOrder;
    int pitcherLevel = 1;
    std::vector<int> battingOrderLevels;
    int fieldersToAdd = 0;
    std::string equippedBat;
    std::vector<std::string> emotes;
    // In the order of EquipmentType.
    std::vector<std::string> activeEquipment;
    std::vector<int> activeEquipmentLevels;
    std::string profilePicture;
    std::string profilePortrait;
    std::string activeHomeRun;
    std::string activeBallTrail;
    // The offensive one, then the defensive one.
    std::vector<std::string> activeBoosts;
};

} // namespace GameServer
