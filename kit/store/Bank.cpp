// The bank fills as the player plays, and a special offer sells what it holds.

#include "kit/core/Rule.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Rewards.h"
#include "kit/store/SpecialOffers.h"

#include <algorithm>

namespace kit {
namespace {

Node Rules(const Game& game)
{
    return game.Tuning("kitrules")["Bank"];
}

bool IsOpen(const Game& game)
{
    return IsOfferActive(game, Rules(game)["Id"].Text());
}

json::object Describe(const Game& game)
{
    const int64_t balance = game.Kit("Bank")["Balance"].Int();
    json::array milestones;
    int64_t reached = 0;
    for (const Node& milestone : Rules(game)["Milestones"].Children()) {
        if (balance >= milestone["value"].Int())
            reached = milestone.Index();
        milestones.push_back({{"percent", milestone["percent"].Number()},
                              {"multiplier", milestone["multiplier"].Number()},
                              {"value", milestone["value"].Int()}});
    }
    // The client shows the first milestone as the locked one.
    return {{"active", IsOpen(game) ? 1 : 0},  {"balance", balance},
            {"max", Rules(game)["Max"].Int()}, {"offer_index", 0},
            {"active_milestone", reached},     {"purchaseable", IsOpen(game) && reached > 0},
            {"milestones", milestones}};
}

void Deposit(Game& game, const MatchEnded& match)
{
    if (!match.input["shouldTrackSpecialOffers"].Bool() || !IsOpen(game))
        return;
    const Edit balance = game.Kit("Bank")["Balance"];
    const int64_t gain = Rules(game)[match.result == MatchEnded::Win ? "GainPerWin" : "GainPerLoss"].Int();
    balance.Set(std::min(balance.Int() + gain, Rules(game)["Max"].Int()));
}

void PayOutIfBought(Game& game, const PurchaseCompleted& purchase)
{
    if (purchase.product.Key() != Rules(game)["Product"].Text())
        return;
    const Edit bank = game.Kit("Bank");
    purchase.rewards.currency.Add(Rules(game)["Currency"].Text(), bank["Balance"].Int());
    bank["Balance"].Set(0);
    bank["Bought"].Add(1);
}

const Defaults kDefaults{R"({"KitData": {"Bank": {"Balance": 0, "Bought": 0}}})"};
const Listener<MatchEnded> kDeposit{Deposit};
const Listener<PurchaseCompleted> kPayOut{PayOutIfBought};

const Module<"bank_manager"> kManager{
    {"get_active", [](const Game& game) { return IsOpen(game) ? Ids{Rules(game)["Id"].Text()} : Ids(); }},
    {"get_client_data", Describe},
    {"get_purchase_count", [](const Game& game) { return game.Kit("Bank")["Bought"].Int(); }},
};

} // namespace
} // namespace kit
