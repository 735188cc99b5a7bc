// Turns what other features announce into the counters that quests and achievements can name.

#include "kit/shared/Notices.h"

namespace kit {
namespace {

void CountMatch(Game& game, const MatchEnded& match)
{
    if (!match.input["shouldTrackUserStats"].Bool())
        return;
    Announce(game, StatCounted{"MatchesPlayed"});
    if (match.result == MatchEnded::Win)
        Announce(game, StatCounted{"MatchesWon"});
    if (match.homeRuns > 0)
        Announce(game, StatCounted{"HomeRuns", match.homeRuns});
}

// "RegularEarned", "PremiumSpent" and so on.
void CountCurrency(Game& game, const BalanceChanged& notice)
{
    const std::string key = std::string(notice.currency) + (notice.change > 0 ? "Earned" : "Spent");
    Announce(game, StatCounted{key, std::abs(notice.change)});
}

const Listener<MatchEnded> kCountMatch{CountMatch};
const Listener<BalanceChanged> kCountCurrency{CountCurrency};

} // namespace
} // namespace kit
