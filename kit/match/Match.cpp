// A match from its fee to its prize. "MatchInput" stands in the document for as long as it runs.

#include "kit/collection/Bats.h"
#include "kit/core/Rule.h"
#include "kit/match/Energy.h"
#include "kit/match/Records.h"
#include "kit/match/Trophies.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Player.h"
#include "kit/shared/Rewards.h"
#include "kit/shared/Wallet.h"

namespace kit {
namespace {

constexpr Text kTrackingFlags[] = {
    "shouldTrackUserStats", "shouldTrackPlayerStats",   "shouldTrackTrophies",      "shouldTrackMedals",
    "shouldWager",          "shouldTrackSpecialOffers", "shouldTrackMatchwinCrate", "shouldTrackHomerunCrate",
};

// Each hint shows at one exact number of matches, and is over once that is passed.
constexpr struct Prompt {
    Text flag, matches;
} kPrompts[] = {{"MatchPrompt", "MatchPromptMatches"}, {"MatchPrompt2", "MatchPrompt2Matches"}};

Node Input(const Game& game)
{
    return game.Data("MatchInput");
}

// The hub books such a match as lost. Walking out of a practice is no loss.
bool HasMatchInProgress(const Game& game)
{
    return Input(game).Exists() && Input(game)["matchType"].Text() != "PRACTICE";
}

Bag EntryFee(const Game& game, int64_t world)
{
    if (UsesEnergy(game))
        return {{"Energy", game.Tuning("energy")["StadiumEntryRequirements"][world].Int()}};
    return {{"Regular", game.Tuning("rank")["EntryFee"][world].Int()}};
}

// What the winner takes.
Bag Pot(const Game& game, int64_t world)
{
    if (UsesEnergy(game))
        return {{"Regular", game.Tuning("energy")["CoinRewards"][world].Int()}};
    return EntryFee(game, world) * game.Tuning("kitrules")["Match"]["WinPayoutFactor"].Int();
}

int64_t CoinsAtStake(const Game& game)
{
    return Input(game)["shouldWager"].Bool(false) ? Input(game)["wager"]["Regular"].Int(0) : 0;
}

// The type is a set of names, such as "PRACTICE, BOT".
bool Counts(Text type)
{
    return type.find("PRACTICE") == Text::npos && type.find("TUTORIAL") == Text::npos;
}

template<bool opensAnyWorld>
json::object StartMatch(Game& game, Text opponent, Text id, Text type, int64_t world, Text bat, Text eventKey,
                        bool skipsFee)
{
    Require(game.Tuning("world")["Worlds"][world].Exists(), "No such world");
    const Edit input = game.Data("MatchInput");
    input.Set({{"opponentId", opponent},
               {"matchId", id},
               {"matchType", type},
               {"divisionIndex", world},
               {"wager", Counts(type) ? Pot(game, world) : Bag()},
               {"tournamentId", ""},
               {"opLeaderboardId", ""},
               {"opKey", eventKey},
               {"opType", "Invalid"}});
    for (const Text flag : kTrackingFlags)
        input[flag].Set(Counts(type));

    // The client offers a practice without a look at the balance.
    Bag fee = Counts(type) ? EntryFee(game, world) : Bag();
    bool isWorldOpen = opensAnyWorld || world <= CurrentWorld(game) || !Counts(type);
    Announce(game, MatchStarting{input, fee, isWorldOpen});
    Require(isWorldOpen, "The world is still closed");
    RefillEnergy(game);
    const Bag cost = skipsFee ? Bag() : Pay(game, fee);
    game.Kit("MatchStake").Set(cost["Regular"]);
    game.Kit("MatchStart").Set(game.Now());
    UseBat(game, bat);
    return {{"cost", cost}, {"matchInput", input}};
}

MatchEnded::Result ResultOf(const Node& side, const Node& other)
{
    const int64_t lead = side["score"].Int() - other["score"].Int();
    return lead > 0 ? MatchEnded::Win : lead < 0 ? MatchEnded::Loss : MatchEnded::Draw;
}

struct Prize {
    int64_t coins = 0;
    int64_t trophies = 0;
    int64_t xp = 0;

    Bag Currency() const { return {{"Regular", coins}, {"Trophy", trophies}}; }
};

// Without a winner each side takes its own stake back.
int64_t CoinsFor(const Game& game, MatchEnded::Result result)
{
    if (result == MatchEnded::Draw)
        return game.Kit("MatchStake").Int(0);
    return result == MatchEnded::Win ? CoinsAtStake(game) : 0;
}

Prize PrizeFor(const Game& game, MatchEnded::Result result, int64_t trophiesInWorld)
{
    const Node input = Input(game);
    const Node rank = game.Tuning("rank");
    const int64_t world = input["divisionIndex"].Int();

    Prize prize{.coins = CoinsFor(game, result)};
    if (input["shouldTrackTrophies"].Bool())
        prize.trophies = TrophiesThatFit(game, world, trophiesInWorld, rank["TrophyRewards"][world][result].Int());
    if (input["shouldTrackUserStats"].Bool())
        prize.xp = rank[result == MatchEnded::Win ? "WinXP" : "LossXP"][world].Int();
    return prize;
}

json::object Describe(const Node& input, const Prize& own, const Prize& opponent, const TeamLevelChange& level)
{
    return {{"matchUID", input["matchId"]},
            {"matchType", input["matchType"]},
            {"matchDivisionIndex", input["divisionIndex"]},
            {"rewards", CurrencyRecord(own.Currency())},
            {"xpGained", level.xpGained},
            {"teamLevelChange", level.levels},
            {"PendingRewardId", level.pendingRewardId},
            {"opponent", {{"rewards", CurrencyRecord(opponent.Currency())}, {"medals", 0}}},
            {"opXpGained", opponent.xp},
            {"medals", 0},
            {"matchWinCrateReward", nullptr},
            {"bonusRewardOffer", nullptr},
            {"regainTrophyOffer", nullptr},
            {"popularGearOffer", ""},
            {"boostsWinRate", json::object()},
            {"tournamentData", nullptr},
            {"opTournamentData", nullptr},
            {"batTournamentData", nullptr},
            {"challengeCoins", 0}};
}

void Book(Game& game, const MatchEnded& match)
{
    game.Data("MatchResult")["AllMatchesPlayed"].Add(1);
    if (match.input["shouldTrackUserStats"].Bool())
        BookRecords(game, match);
    if (match.input["shouldTrackPlayerStats"].Bool())
        BookCareers(game, match.own);
    for (const auto& [flag, matches] : kPrompts)
        if (GamesPlayed(game) > game.Tuning("kitrules")["Match"][matches].Int())
            SetCallout(game, flag);
}

// What the match counts if the player leaves before he sees its results.
bool DecideMatch(Game& game, const Node& report)
{
    const Edit input = game.Data("MatchInput");
    Require(input.Exists(), "No match is running");
    input["decision"].Set(json::array{report["userMatchStats"], report["opponentMatchStats"]});
    return true;
}

json::object EndMatch(Game& game, const Node& report, const std::optional<Node>& statistics)
{
    const Edit input = game.Data("MatchInput");
    Require(input.Exists(), "No match is running");
    const int64_t world = input["divisionIndex"].Int();
    const Node own = report["userMatchStats"];
    const Node opponent = report["opponentMatchStats"];
    const MatchEnded::Result result = ResultOf(own, opponent);

    const Prize prize = PrizeFor(game, result, TrophiesInWorld(game, world));
    const Prize opponentPrize = PrizeFor(game, ResultOf(opponent, own), report["opponentTrophyWorldProgress"].Int(0));
    Earn(game, {{"Regular", prize.coins}});
    EarnTrophies(game, world, prize.trophies);
    json::object answer = Describe(input, prize, opponentPrize, EarnTeamXp(game, prize.xp));

    const MatchEnded match{input,
                           own,
                           opponent,
                           result,
                           world,
                           CountHomeRuns(own),
                           prize.Currency(),
                           answer,
                           statistics.value_or(Node("the statistics", nullptr))};
    Book(game, match);
    Announce(game, match);
    input.Erase();
    return answer;
}

void StartFreeMatch(Game& game, int64_t world, Text bat, Text eventKey)
{
    StartMatch<true>(game, "debug", "debug", "debug", world, bat, eventKey, true);
}

json::object PlayMatch(Game& game, Text /*opponent*/, Text /*id*/, Text /*type*/, const Node& report)
{
    if (!HasMatchInProgress(game))
        StartFreeMatch(game, report["divisionIndex"].Int(), "", report["opKey"].Text(""));
    return EndMatch(game, report, std::nullopt);
}

const Module<"match_manager"> kManager{
    {"has_match_in_progress", HasMatchInProgress},
    {"get_coins_wager_win_amount", CoinsAtStake},
    {"get_match_world_index", [](const Game& game) { return Input(game)["divisionIndex"].Int(CurrentWorld(game)); }},
    {"get_match_input_op_key", [](const Game& game) { return Input(game)["opKey"].Text(""); }},
    {"get_match_input_should_track_trophies",
     [](const Game& game) { return Input(game)["shouldTrackTrophies"].Bool(false); }},
    {"get_match_input_decision", [](const Game& game) { return Input(game)["decision"].Json(); }},
};

const Commands kCommands{
    {"StartMatch", StartMatch<false>},
    {"DecideMatch", DecideMatch},
    {"EndMatch", EndMatch},
    {"Debug_StartMatch", StartFreeMatch},
    {"Debug_PlayMatch", PlayMatch},
    {"Debug_GiveMatchCurrency", [](Game& game, int64_t world) { Earn(game, EntryFee(game, world)); }},
};

} // namespace
} // namespace kit
