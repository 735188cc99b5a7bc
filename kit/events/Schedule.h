#pragma once

#include "kit/core/Game.h"

#include <optional>

// The events that take turns by the calendar: tournaments and boss hunts.
namespace kit {

namespace EventKind {
constexpr Text kAny = "Invalid";
constexpr Text kElimination = "EliminationTournament";
constexpr Text kBatTournament = "BatTournament";
constexpr Text kBossHunt = "BossHunt";
constexpr Text kSeason = "SeasonTournament";
constexpr Text kClubBossHunt = "ClanBossHunt";
} // namespace EventKind

// One run of a row of the schedule. The key names its tuning and comes again; the id does not.
struct Event {
    std::string key;
    std::string id;
    std::string kind;
    int64_t start;
    int64_t end;
    std::string theme;

    operator json::value() const;
};

std::optional<Event> RunningEvent(const Game&, Text kind, int64_t time);
// Whether the player has played enough to take part.
bool IsUnlocked(const Game&, Text kind);
// The one that runs now, which needs no announcement any more. Refuses if none does, or if the player has not played
// enough to take part.
Event EnterEvent(Game&, Text kind);
bool IsRunning(const Game&, Text kind, Text id);
// Refuses unless the event with this id runs now.
void RequireRunning(const Game&, Text kind, Text id);
// Refuses a difficulty that the tuning lacks or that is above the team's level.
void RequireDifficulty(const Game&, const Node& difficulty);

// Whether a match's input names an event of this kind.
bool IsMatchOf(const Game&, const Node& input, Text kind);

// The player's record for a kind of event: "EventId", "EventKey" and what the kind adds.
Node Participation(const Game&, Text kind);
Edit Participation(Game&, Text kind);

} // namespace kit
