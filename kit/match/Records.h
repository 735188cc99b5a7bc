#pragma once

#include "kit/shared/Notices.h"

namespace kit {

// In a batter's row, as the client sends it.
namespace BatterColumn {
constexpr int64_t kHomeRuns = 5;
constexpr int64_t kRunsBattedIn = 6;
constexpr int64_t kGrandSlams = 8;
} // namespace BatterColumn

int64_t CountHomeRuns(const Node& side);
// The wins and losses, the streak, the history and the all-time records.
void BookRecords(Game&, const MatchEnded&);
// Adds one side's statistics to the careers of its cards, and counts the match for each card of the deck.
void BookCareers(Game&, const Node& side);

} // namespace kit
