#pragma once

#include "tests/kit/Kit.h"

namespace kit::test {

// From kStartTime to the end of its league week.
constexpr int64_t kRestOfWeek = 6 * kDay + 12 * kHour;

json::value PlayLeagueMatch(Kit&, bool wins, std::string_view type = "BOT");
// The unread messages of a list such as "ClanDonation".
json::array Unread(Kit&, const std::string& list);

} // namespace kit::test
