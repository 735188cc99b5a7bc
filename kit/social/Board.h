#pragma once

#include "kit/core/Game.h"

// What the boards of teams and of clubs have in common. The rules are one member of the tuning's "Leagues".
namespace kit {

struct Week {
    int64_t start;
    int64_t end;
    // From 1.
    int64_t number;
};

Node LeagueRules(const Game&, Text kind);
Week WeekAt(const Game&, int64_t time);
int64_t DivisionAfter(const Node& rules, int64_t division, int64_t rank);
// The times and lines of a board's document, still without rows.
json::object BoardFrame(const Node& rules, int64_t start, int64_t end);

// One board of teams, with the player on it.
struct Round {
    std::string id;
    int64_t start = 0;
    // Most rounds count as one long day.
    std::vector<int64_t> dayEnds;
    int64_t division = 0;
    std::vector<int64_t> ownScores;
    // On the rivals' scores, for a mode that counts in larger numbers than the rules of its board.
    int64_t scoreFactor = 1;

    static Round FromJson(const Node&);
    operator json::value() const;

    int64_t End() const { return dayEnds.back(); }
    int64_t OwnScore() const;
};

int64_t FinalRank(const Game&, const Node& rules, const Round&);
json::object DescribeBoard(const Game&, const Node& rules, const Round&, int64_t time);

} // namespace kit
