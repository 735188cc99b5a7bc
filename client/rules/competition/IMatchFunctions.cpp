#include "client/rules/competition/IMatchFunctions.h"

#include "engine/base/Lists.h"

namespace GameServer {

namespace {

using Keys = std::vector<std::string>;

Keys StoredKeys(const IMatchFunctions::CareerStats& career, const Keys& presentKeys)
{
    return career.statKeys.empty() ? presentKeys : career.statKeys;
}

template<class Row>
Row SumRow(const IMatchFunctions::CareerStats& career, const Keys& presentKeys)
{
    Row sum("team", {});
    IMatchFunctions::FixupStatRow(career.playerStatsSum, StoredKeys(career, presentKeys), presentKeys, sum.stats);
    return sum;
}

} // namespace

IMatchFunctions::Scores IMatchFunctions::GetMostTotalPointsInAMatch() const
{
    const AllTimeRecords records = Records();
    return {records.TotalPointsInAMatchPlayer, records.TotalPointsInAMatchOpponent};
}

IMatchFunctions::Scores IMatchFunctions::GetBestScoreDifferential() const
{
    const AllTimeRecords records = Records();
    return {records.BestMatchScoreDifferentialPlayer, records.BestMatchScoreDifferentialOpponent};
}

IMatchFunctions::Scores IMatchFunctions::GetWorstScoreDifferential() const
{
    const AllTimeRecords records = Records();
    return {records.WorstMatchScoreDifferentialPlayer, records.WorstMatchScoreDifferentialOpponent};
}

Keys IMatchFunctions::GetBatterStatKeys() const
{
    return StoredKeys(BatterCareer(), MatchStats::BatterStats_GetStatKeyStrings());
}

Keys IMatchFunctions::GetPitcherStatKeys() const
{
    return StoredKeys(PitcherCareer(), MatchStats::PitcherStats_GetStatKeyStrings());
}

MatchStats::BatterStats IMatchFunctions::GetBattersStatRowSum() const
{
    return SumRow<MatchStats::BatterStats>(BatterCareer(), MatchStats::BatterStats_GetStatKeyStrings());
}

MatchStats::PitcherStats IMatchFunctions::GetPitchersStatRowSum() const
{
    return SumRow<MatchStats::PitcherStats>(PitcherCareer(), MatchStats::PitcherStats_GetStatKeyStrings());
}

void IMatchFunctions::FixupStatRow(const std::vector<int>& stats, const Keys& keys, const Keys& enumKeys,
                                   std::vector<int>& statRow)
{
    for (const std::string& key : enumKeys) {
        const int column = IndexOf(keys, key);
        statRow.push_back(column >= 0 && column < std::ssize(stats) ? stats[column] : 0);
    }
}

} // namespace GameServer
