#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/MatchRecord.h"

#include <memory>

namespace GameServer::SimUtil {

// The standings of one simulated leaderboard.
struct SimState {
    struct Entry {
        double points = 0;
        MatchRecord record;
    };

    std::string leaderboardId;
    // Best first.
    std::vector<std::shared_ptr<Entry>> sortedTable;
    // Not always in the table.
    std::shared_ptr<Entry> userEntry;

    // From 1, and -1 for a row that is not in the table.
    int GetRank(const std::shared_ptr<Entry>& entry) const
    {
        const auto row = std::ranges::find(sortedTable, entry);
        return row == sortedTable.end() ? -1 : static_cast<int>(row - sortedTable.begin()) + 1;
    }
};

} // namespace GameServer::SimUtil
