#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/MatchRecord.h"

#include <memory>

namespace GameServer::SimUtil {

struct SimTeam {
    std::string name;
    // Only the player's team has these three.
    std::string profilePicture;
    std::string profilePortrait;
    bool hasSeasonPass = false;
    int trophyCount = 0;
};

// The standings of one simulated leaderboard.
struct SimState {
    struct Entry {
        // More points come first. The player wins a tie, but not one at 0, which takes no playing.
        struct SortByRecord {
            const Entry* userEntry = nullptr;

            // Negative when `a` comes first.
            int Compare(const Entry& a, const Entry& b) const;
        };

        static constexpr int kNoTeamInfo = -1;

        SimTeam team;
        double points = 0;
        MatchRecord record;
        // The place and the id of the cached team that lends the row its face. The player's row has none.
        int teamInfoIndex = kNoTeamInfo;
        std::string teamInfoKey;

        std::string ToString() const;
    };

    std::string leaderboardId;
    // Best first.
    std::vector<std::shared_ptr<Entry>> sortedTable;
    // Not always in the table.
    std::shared_ptr<Entry> userEntry;

    // From 1, and -1 for a row that is not in the table.
    int GetRank(const std::shared_ptr<Entry>&) const;
    // Simulated teams with equal points keep their order.
    void UpdateSortedTable(bool addUserEntry);
};

} // namespace GameServer::SimUtil
