/*
 * Carries match records from an older layout to the present one, and finds a stat's column by its
 * name. A second Fixup changes nothing, because the first one empties the array that it tests.
 */
#include "client/rules/core/state/MatchResultStateData.h"

#include "engine/base/Lists.h"

namespace GameServer {

namespace {

void MovePair(std::optional<std::vector<int>>& pair, int& player, int& opponent)
{
    // [7, 3] gives player 7 and opponent 3. A shorter array leaves both numbers as they were, but
    // is dropped as well.
    if (pair && pair->size() >= 2) {
        player = (*pair)[0];
        opponent = (*pair)[1];
    }
    pair.reset();
}

} // namespace

void MatchResultStateData::AllTimeRecords::Fixup()
{
    // This array stands for the older layout as a whole: without it the other two pairs are not
    // looked at.
    if (!TotalPointsInAMatch)
        return;
    MovePair(TotalPointsInAMatch, TotalPointsInAMatchPlayer, TotalPointsInAMatchOpponent);
    MovePair(BestMatchScoreDifferential, BestMatchScoreDifferentialPlayer, BestMatchScoreDifferentialOpponent);
    MovePair(WorstMatchScoreDifferential, WorstMatchScoreDifferentialPlayer, WorstMatchScoreDifferentialOpponent);
}

int MatchResultStateData::CareerStats::FindStatIndexByName(std::string_view name) const
{
    return IndexOf(statKeys, name);
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::MatchResultStateData>();
