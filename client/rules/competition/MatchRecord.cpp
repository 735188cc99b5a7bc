#include "client/rules/competition/MatchRecord.h"

#include "engine/base/Error.h"

#include <algorithm>
#include <climits>

namespace GameServer {

namespace {

int MatchRecord::* CounterOf(MatchResult result)
{
    switch (result) {
    case MatchResult::Win:
        return &MatchRecord::Wins;
    case MatchResult::Draw:
        return &MatchRecord::Draws;
    case MatchResult::Loss:
        return &MatchRecord::Losses;
    default:
        throw LookupError("Invalid Match Result Value passed");
    }
}

int Saturated(int64_t sum)
{
    return static_cast<int>(std::clamp<int64_t>(sum, INT_MIN, INT_MAX));
}

} // namespace

int MatchRecord::GamesPlayed() const
{
    return Saturated(int64_t{Wins} + Losses + Draws);
}

int MatchRecord::GoalDifferential() const
{
    return Saturated(int64_t{GoalsScored} - GoalsConceded);
}

void MatchRecord::UpdateStrings()
{
    RecordStr = std::to_string(Wins) + "-" + std::to_string(Losses);
    GoalDifferentialStr = (GoalDifferential() > 0 ? "+" : "") + std::to_string(GoalDifferential());
}

int MatchRecord::operator[](MatchResult result) const
{
    return this->*CounterOf(result);
}

int MatchRecord::operator[](std::string_view resultName) const
{
    return (*this)[ParseEnum<MatchResult>(resultName)];
}

void MatchRecord::Set(MatchResult result, int count)
{
    this->*CounterOf(result) = count;
    UpdateStrings();
}

MatchRecord& MatchRecord::Add(MatchResult result, int goalsScored, int goalsConceded)
{
    MatchRecord match{.GoalsConceded = goalsConceded, .GoalsScored = goalsScored};
    match.*CounterOf(result) = 1;
    return Add(match);
}

MatchRecord& MatchRecord::Add(const MatchRecord& other)
{
    Wins += other.Wins;
    Losses += other.Losses;
    Draws += other.Draws;
    GoalsConceded += other.GoalsConceded;
    GoalsScored += other.GoalsScored;
    UpdateStrings();
    return *this;
}

void MatchRecord::MarkFields(Marks<MatchRecord>& marks)
{
    marks.Computed("GamesPlayed", &MatchRecord::GamesPlayed);
    marks.Computed("GoalDifferential", &MatchRecord::GoalDifferential);
    marks.AfterReading(&MatchRecord::UpdateStrings);
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::MatchRecord>();
