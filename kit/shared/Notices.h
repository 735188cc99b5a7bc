#pragma once

#include "kit/core/Bag.h"
#include "kit/core/Game.h"

// How features hear of each other without knowing each other. A listener runs inside the command that announces, so
// what it writes is saved or undone with the rest, and it may refuse the command. Listeners must not count on their
// order.
namespace kit {

struct Rewards;

// The document is complete: new or repaired, and with all that was still queued granted.
struct SessionStarted {};

// For quests and achievements: "MatchesWon", "HomeRuns", "CratesOpened", "CardsUpgraded" and so on.
struct StatCounted {
    Text key;
    int64_t amount = 1;
};

// Earned or spent, by whatever means.
struct BalanceChanged {
    Text currency;
    int64_t change;
};

struct TeamLevelReached {
    int64_t level;
};

struct RewardsGranted {
    const Rewards& rewards;
};

struct VideoWatched {};

// Before the fee is taken. The event that the match belongs to may change the fee, complete the input, and
// open a stadium of its own.
struct MatchStarting {
    Edit input;
    Bag& fee;
    bool& isWorldOpen;
};

// After the match has booked its own results, and before the answer goes out.
struct MatchEnded {
    enum Result { Win, Draw, Loss };
    // The counter of each result, wherever a record of matches is kept.
    static constexpr Text kCounters[] = {"Wins", "Draws", "Losses"};

    // "MatchInput", with the flags that say what counts for this match.
    Node input;
    // Both sides' statistics, as the client sent them.
    Node own;
    Node opponent;
    Result result;
    int64_t world;
    int64_t homeRuns;
    // What the match itself paid, or took in trophies.
    Bag earned;
    // Holds every key of the answer already. A listener replaces the ones that are its own.
    json::object& answer;
    // The client's counts of the whole match, such as "DoubleHomeRuns". It may have sent none.
    Node statistics;
};

// A purchase with real money, before its pending entry is made.
struct PurchaseCompleted {
    // An item of the catalog, whose key is the product's.
    Node product;
    // What the entry will hold.
    Rewards& rewards;
};

struct SeasonPassGranted {};

// The player is still a member.
struct ClubLeaving {};

// Listens for the life of the library: `const Listener<MatchEnded> kCountMatch{CountMatch};`
template<class Notice>
struct Listener {
    using Function = void (*)(Game&, const Notice&);

    explicit Listener(Function function) { All().push_back(function); }

    static std::vector<Function>& All()
    {
        static std::vector<Function> functions;
        return functions;
    }
};

template<class Notice>
void Announce(Game& game, const Notice& notice)
{
    for (const auto hear : Listener<Notice>::All())
        hear(game, notice);
}

} // namespace kit
