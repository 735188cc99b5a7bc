#pragma once

#include "kit/shared/Notices.h"

namespace kit {

int64_t CountHomeRuns(const Node& side);
// The wins and losses, the streak and the all-time records.
void BookRecords(Game&, const MatchEnded&);
// Adds one side's statistics to the careers of its cards.
void BookCareers(Game&, const Node& side);

} // namespace kit
