#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/SeasonTournamentStateData.h"
#include "client/rules/competition/SimState.h"

#include <functional>

namespace GameServer {

class GameStateApi;

namespace SeasonTournamentSim {

using PointsForMatchResultFunctionDelegate = std::function<double(MatchResult, int scoreDiff, int division)>;

// Plays the whole round of every simulated team from the entry's seed, and counts the games that lie within
// `timeSinceStart` seconds of its start; without a time, those up to now. Final ranks must come out the same on every
// device, so no draw, no order of draws and no conversion between float, double and integer may change.
// Raises a LookupError where the tuning lacks a key, a weight or a bot's name.
std::shared_ptr<SimUtil::SimState>
UpdateTournamentLeaderboard(const GameStateApi&, const SeasonTournamentTuningData&, const SeasonTournamentEntry&,
                            const std::string& leaderboardId,
                            const PointsForMatchResultFunctionDelegate& pointsForResult,
                            std::optional<double> timeSinceStart, bool addUserScore);

} // namespace SeasonTournamentSim

} // namespace GameServer
