/*
 * Orders the rows of a leaderboard and reads ranks from that order.
 */
#include "client/rules/competition/SimState.h"

#include "engine/base/Format.h"
#include "engine/base/Lists.h"

namespace GameServer::SimUtil {

int SimState::Entry::SortByRecord::Compare(const Entry& a, const Entry& b) const
{
    if (a.points != b.points)
        return a.points > b.points ? -1 : 1;
    // The player is recognised by address, not by name. This is -1 when `a` is the player, 1 when
    // `b` is, and 0 between two others.
    const int userFirst = (&b == userEntry) - (&a == userEntry);
    return a.points == 0 ? -userFirst : userFirst;
}

std::string SimState::Entry::ToString() const
{
    return Format("{0}|{1}|{2}|{3}", record.RecordStr, record.GoalDifferentialStr, points, team.name);
}

int SimState::GetRank(const std::shared_ptr<Entry>& entry) const
{
    const int index = IndexOf(sortedTable, entry);
    return index < 0 ? -1 : index + 1;
}

void SimState::UpdateSortedTable(bool addUserEntry)
{
    // Removing the row first lets repeated calls refresh the table without listing the player
    // twice.
    RemoveFirst(sortedTable, userEntry);
    if (addUserEntry)
        sortedTable.push_back(userEntry);
    const Entry::SortByRecord sorter{userEntry.get()};
    std::ranges::stable_sort(sortedTable, [&](const auto& a, const auto& b) { return sorter.Compare(*a, *b) < 0; });
}

} // namespace GameServer::SimUtil
