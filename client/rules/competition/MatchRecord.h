#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/MatchResult.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct MatchRecord {
    int Wins = 0;
    int Losses = 0;
    int Draws = 0;
    int GoalsConceded = 0;
    int GoalsScored = 0;
    // For display, as of the last UpdateStrings.
    std::string RecordStr = "0-0";
    std::string GoalDifferentialStr = "0";

    // Both stop at the ends of the range, for the counts may be a peer's.
    int GamesPlayed() const;
    int GoalDifferential() const;
    void UpdateStrings();

    // How often that result came. A value that is no result raises a LookupError, here and below.
    int operator[](MatchResult) const;
    int operator[](std::string_view resultName) const;

    // These update the texts.
    void Set(MatchResult, int count);
    MatchRecord& Add(MatchResult, int goalsScored, int goalsConceded);
    MatchRecord& Add(const MatchRecord&);

    static void MarkFields(Marks<MatchRecord>&);
};
BOOST_DESCRIBE_STRUCT(MatchRecord, (), (Wins, Losses, Draws, GoalsConceded, GoalsScored))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::MatchRecord>();
