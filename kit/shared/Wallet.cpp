#include "kit/shared/Wallet.h"

#include "kit/core/Errors.h"
#include "kit/core/Rule.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Player.h"

#include <algorithm>

namespace kit {
namespace {

Node XpLevels(const Game& game)
{
    return game.Tuning("rank")["TeamLevel"]["XPLevels"];
}

int64_t ChangeBalance(Game& game, Text currency, int64_t amount, int64_t limit = INT64_MAX)
{
    const int64_t balance = Balance(game, currency);
    const int64_t change = std::clamp(amount, -balance, std::max<int64_t>(limit - balance, 0));
    if (change == 0)
        return 0;
    game.Data("Currency")["balance"][currency].Add(change);
    Announce(game, BalanceChanged{currency, change});
    return change;
}

// The client builds this id too.
std::string AddLevelReward(Game& game, int64_t level)
{
    const std::string crate = game.Tuning("rank")["TeamLevel"]["CrateRewards"][level].Text();
    if (crate.empty())
        return "";
    return AddPending(game, PendingType::XP, {.crates = {{crate, 1}}}, std::to_string(level) + '_' + crate).id;
}

json::value GrantCurrency(Game& game, const Ids& currencies, const Ids& amounts)
{
    if (currencies.size() != amounts.size())
        throw Error("Each currency needs one amount");
    Rewards rewards;
    for (size_t i = 0; i < currencies.size(); ++i)
        rewards.currency.Add(currencies[i], ParseInt(amounts[i]));
    return Grant(game, rewards);
}

const Module<"currencies_core"> kCore{
    {"get_dict", [](const Game& game) { return game.Data("Currency")["balance"]; }},
};

const Module<"currencies_manager"> kManager{
    {"get_balance", Balance},
    {"get_trophy_count", [](const Game& game) { return Balance(game, "Trophy"); }},
    {"use_gacha_tokens", [](const Game& game) { return game.Tuning("kitrules")["Cards"]["UseGachaTokens"].Bool(); }},
};

const Commands kCheats{
    {"Debug_GrantCurrency", GrantCurrency},
    {"Debug_AddTeamXP", [](Game& game, int64_t xp) { EarnTeamXp(game, xp); }},
};

} // namespace

int64_t Balance(const Game& game, Text currency)
{
    return game.Data("Currency")["balance"][currency].Int();
}

bool CanAfford(const Game& game, const Bag& price)
{
    return std::ranges::all_of(
        price, [&](const Bag::Entry& part) { return part.amount >= 0 && part.amount <= Balance(game, part.key); });
}

Bag Pay(Game& game, const Bag& price)
{
    Require(CanAfford(game, price), "The player cannot pay");
    Earn(game, price * -1);
    return price;
}

Bag Earn(Game& game, const Bag& amounts)
{
    Bag earned;
    for (const auto& [currency, amount] : amounts)
        earned.Add(currency,
                   currency == "XP" ? EarnTeamXp(game, amount).xpGained : ChangeBalance(game, currency, amount));
    return earned;
}

void SetBalance(Game& game, Text currency, int64_t amount)
{
    Earn(game, {{std::string(currency), amount - Balance(game, currency)}});
}

TeamLevelChange EarnTeamXp(Game& game, int64_t xp)
{
    // The client takes the team to be at its top only while the balance equals the last level's.
    const int64_t gained = ChangeBalance(game, "XP", xp, XpLevels(game).AtOrLast(INT64_MAX).Int());
    TeamLevelChange change = UpdateTeamLevel(game);
    change.xpGained = gained;
    return change;
}

TeamLevelChange UpdateTeamLevel(Game& game)
{
    const Node levels = XpLevels(game);
    const Edit progress = game.Data("Cards")["CardUpgradeProgress"]["XP"];
    const auto nextTarget = [&] { return levels.AtOrLast(TeamLevel(game) + 1).Int(); };

    TeamLevelChange change;
    while (TeamLevel(game) + 1 < levels.Size() && Balance(game, "XP") >= nextTarget()) {
        const int64_t level = progress["Level"].Add(1);
        const std::string id = AddLevelReward(game, level);
        if (change.pendingRewardId.empty())
            change.pendingRewardId = id;
        ++change.levels;
        Announce(game, TeamLevelReached{level});
    }
    progress["NextLevelTarget"].Set(nextTarget());
    return change;
}

} // namespace kit
