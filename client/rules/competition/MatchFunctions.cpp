#include "client/rules/competition/MatchFunctions.h"

#include "client/rules/competition/StatKeys.h"

namespace GameServer {

namespace {

template<class StatKey>
std::vector<std::string> StatKeyNames()
{
    std::vector<std::string> names;
    for (const StatKey key : EnumValues<StatKey>())
        if (key != StatKey::Count)
            names.push_back(EnumName(key));
    return names;
}

int ValueAt(const std::vector<int>& row, int column)
{
    return column >= 0 && column < std::ssize(row) ? row[column] : 0;
}

} // namespace

void MatchFunctions::InitStatKeys(MatchResultStateData& state)
{
    InitStatKeys(state.pitcherCareerStats, StatKeyNames<PitcherStatKey>());
    InitStatKeys(state.batterCareerStats, StatKeyNames<BatterStatKey>());
}

void MatchFunctions::InitStatKeys(CareerStats& career, const std::vector<std::string>& statKeys)
{
    if (!career.statKeys.empty() && career.statKeys != statKeys) {
        for (auto& [cardId, row] : career.playerStats) {
            const std::vector<int> oldRow = std::exchange(row, {});
            for (const std::string& key : statKeys)
                row.push_back(ValueAt(oldRow, career.FindStatIndexByName(key)));
        }
    }
    career.statKeys = statKeys;
}

void MatchFunctions::UpdateSumStats(MatchResultStateData& state)
{
    UpdateSumStats(state.pitcherCareerStats);
    UpdateSumStats(state.batterCareerStats);
}

void MatchFunctions::UpdateSumStats(CareerStats& career)
{
    career.playerStatsSum.assign(career.statKeys.size(), 0);
    for (const auto& [cardId, row] : career.playerStats)
        for (int column = 0; column < std::ssize(career.statKeys); ++column)
            career.playerStatsSum[column] += ValueAt(row, column);
}

} // namespace GameServer
