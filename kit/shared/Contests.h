#pragma once

#include "kit/shared/Rotation.h"

// The rotating game modes and the race, as far as their leaderboards and the videos need them.
namespace kit {

enum class Contest { GameMode, Race };

// One turn of a contest's rotation. Its key is the one in the tuning.
struct ContestRun : Cycle {
    std::string id;
};

// The tuning of its modes, by their keys.
Node ModesOf(const Game&, Contest);
Node RotationOf(const Game&, Contest);
// The turn that runs at the time (now, if none is given) or, during the pause, the one that has just ended. None
// while the contest is switched off, before its first turn and once its schedule is over.
std::optional<ContestRun> LatestRun(const Game&, Contest, std::optional<int64_t> time = {});
// The same, but none during the pause.
std::optional<ContestRun> CurrentRun(const Game&, Contest, std::optional<int64_t> time = {});
// Where each day of the run ends. The last one is the end of the run.
std::vector<int64_t> DayEnds(const Cycle&);
// From 0.
int64_t DayOfRun(const Cycle&, int64_t time);

// What the player has done in a run. Joining makes the record, and forgets the oldest.
Node RunRecord(const Game&, Contest, Text runId);
Edit JoinRun(Game&, Contest, Text runId);
// Those that still have a record, the oldest first.
std::vector<ContestRun> JoinedRuns(const Game&, Contest);

// Whether a match that began in the run still goes on. It counts, even if the run is over by now.
bool IsBeingPlayed(const Game&, Contest, const ContestRun&);

// The player's score on each day of a game mode's run, or the one score of a race. Empty if the player took no part.
std::vector<int64_t> OwnScores(const Game&, Contest, Text runId);

} // namespace kit
