#include "kit/events/Prizes.h"

#include "kit/shared/PostQueue.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {

void EnqueueCrate(Game& game, Text key)
{
    if (!key.empty())
        Enqueue(game, {.crates = {{std::string(key), 1}}});
}

void AddMatchEarnings(Game& game, const MatchEnded& match, const Bag& amounts)
{
    json::value& told = match.answer.at("rewards").at("currency");
    Bag total(Node("the match's rewards", told));
    total += Earn(game, amounts);
    told = ToJson(total);
}

std::vector<Node> ByFallingHealth(const Node& rewards)
{
    std::vector<Node> sorted = rewards.Children();
    std::ranges::stable_sort(sorted, std::greater(), [](const Node& reward) { return reward["BossHealth"].Int(); });
    return sorted;
}

} // namespace kit
