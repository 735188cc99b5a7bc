#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace GameServer {

struct TuningData;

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

    // What a peer has sent, made safe to show and to play against: unknown ids are left out, numbers are held to what
    // the tuning allows, and starters fill the gaps of the line-up. An honest record comes back as it was.
    MatchPlayer Checked(const std::shared_ptr<const TuningData>&) const;

    static std::string CutName(std::string_view name);
};
BOOST_DESCRIBE_STRUCT(MatchPlayer, (),
                      (teamId, name, hasSeasonPass, trophies, trophiesPerWorld, pitcher, battingOrder, pitcherLevel,
                       battingOrderLevels, fieldersToAdd, equippedBat, emotes, activeEquipment, activeEquipmentLevels,
                       profilePicture, profilePortrait, activeHomeRun, activeBallTrail, activeBoosts))

} // namespace GameServer
