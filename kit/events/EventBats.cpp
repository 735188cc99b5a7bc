// Bats that count for more in an event, and the bat tournament, which is about nothing else.

#include "kit/core/Rule.h"
#include "kit/events/Prizes.h"
#include "kit/events/Schedule.h"
#include "kit/shared/Contests.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Wallet.h"
#include "kit/social/Clubs.h"

namespace kit {
namespace {

enum RewardGroup { Lowest = 1, Middle, Highest };

Node BonusTiersByBat(const Game& game, Text eventKey)
{
    return game.Tuning("battournament")["Tournaments"][eventKey]["BatBonusMapping"];
}

// The store praises them, so an event that the player cannot enter has none.
Ids BatsWithBonus(const Game& game, int64_t now)
{
    const auto event = RunningEvent(game, EventKind::kAny, now);
    if (!event || !IsUnlocked(game, event->kind))
        return {};
    if (event->kind == EventKind::kClubBossHunt && !OwnClub(game).Exists())
        return {};
    if (event->kind == EventKind::kBatTournament)
        return BonusTiersByBat(game, event->key).Keys();
    if (event->kind == EventKind::kBossHunt || event->kind == EventKind::kClubBossHunt)
        return game.Tuning("bosshunt")["BossHunts"][event->key]["GameplayData"]["BatBonuses"].Keys();
    return {};
}

// A missing node while the contest pauses.
Node SpecialPrices(const Game& game, Contest contest)
{
    return ModesOf(game, contest)[CurrentRun(game, contest).value_or(ContestRun()).key]["EventBatSecialPrices"];
}

json::object PurchaseSpecialBat(Game& game, Text bat, Text source)
{
    Require(source == "GameMode" || source == "Metagame", "No such source");
    const Node prices = SpecialPrices(game, source == "Metagame" ? Contest::Race : Contest::GameMode);
    const Node price = prices[!prices.Has(bat) && bat == SeasonBat(game) ? kSeasonBat : bat];
    Require(price.Exists(), "The bat is not on offer");
    // The player takes it in his hand at once, so there is nothing to reveal.
    Pay(game, Bag(price));
    Grant(game, {.bats = {{std::string(bat), 1}}});
    return {{"Success", true}};
}

void JoinBatTournament(Game& game, Text id, Text key)
{
    const auto event = RunningEvent(game, EventKind::kBatTournament, game.Now());
    Require(event && event->id == id && event->key == key, "The event does not run");
    Participation(game, event->kind).Set({{"EventId", id}, {"EventKey", key}});
}

void PayBatBonus(Game& game, const MatchEnded& match)
{
    if (match.result != MatchEnded::Win || !IsMatchOf(game, match.input, EventKind::kBatTournament))
        return;
    const std::string key = match.input["opKey"].Text();
    const std::string bat = game.Data("Bats")["LastUsedBat"].Text();
    const Node tiers = BonusTiersByBat(game, key)[bat];
    if (tiers.Size() == 0)
        return;

    const Node tier = game.Pool(key).Weighted(tiers, "Weight");
    const double bonus = tier["Bonus"].Number();
    // In 32 bits and half up, as the client works out the opponent's.
    const auto coins = static_cast<int64_t>(static_cast<float>(bonus) * match.earned["Regular"] + 0.5f);
    AddMatchEarnings(game, match, {{"Regular", coins}});
    game.Data("MatchResult")["allTimeRecords"]["CoinsWon"].Add(coins);

    const int group = tier.Index() == 0 ? Lowest : tier.Index() == tiers.Size() - 1 ? Highest : Middle;
    match.answer["batTournamentData"] = {
        {"batId", bat}, {"batRewardBonus", bonus}, {"bonusCoins", coins}, {"rewardGroup", group}};
}

const Module<"bats_manager"> kBats{{"get_active_event_participating_bats", BatsWithBonus}};

const Commands kCommands{
    {"PurchaseSpecialBatOffer", PurchaseSpecialBat, R"({"Success": false})"},
    {"UpdateBatTournamentMode", JoinBatTournament},
};

const Listener<MatchEnded> kPayBatBonus{PayBatBonus};

} // namespace
} // namespace kit
