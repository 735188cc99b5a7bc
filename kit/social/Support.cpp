// Gifts from customer support, which on this machine only a hand can write into the save.

#include "kit/core/Rule.h"
#include "kit/shared/Pending.h"
#include "kit/store/Purchases.h"

namespace kit {
namespace {

// The hub fetches friends' messages as updates.
json::object CheckForItems(const Game& game)
{
    return {{"HasRewards", game.Data("SupportItems")["Grants"].Size() > 0},
            {"HasUpdates", game.Data("Social")["Messages"].Size() > 0}};
}

// "Crate" and "IAP" are pairs of a key and a count.
Rewards ContentsOf(Game& game, const Node& grant)
{
    Rewards rewards{.currency = Bag(grant["Currency"]), .cards = Bag(grant["Cards"])};
    rewards.crates.Add(grant["Crate"][0].Text(""), grant["Crate"][1].Int(0));
    for (int64_t count = grant["IAP"][1].Int(0); count > 0; --count)
        rewards += ProductContents(game, grant["IAP"][0].Text());
    return rewards;
}

void Consume(Game& game)
{
    for (const Node& grant : game.Data("SupportItems")["Grants"].Children())
        AddPending(game, PendingType::Support, ContentsOf(game, grant));
    game.Data("SupportItems").Erase();
}

const Requests kRequests{{"CheckForSupportItems", CheckForItems}};
// A server would copy the grants into the document now. Here they stand in it already.
const Functions kFunctions{{"CommandGetSupportItems", [] {}}};
const Commands kCommands{{"ConsumeSupportItems", Consume}};

} // namespace
} // namespace kit
