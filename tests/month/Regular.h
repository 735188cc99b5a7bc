#pragma once

#include "tests/month/Diary.h"
#include "tests/support/MatchStage.h"

#include <set>

// A sensible player of human timing, who comes for twenty minutes each day and pays nothing. He sees what Onlooker
// sees, does all by taps, and knows no more than what he remembers.
class Regular : private MatchStage {
public:
    Regular(float timingError, int seed);

    // Throws when he is stuck, with what the screen shows.
    Day PlayDay();

private:
    // One of the things that he may want at the hub. Answers whether he has found something to do.
    struct Wish {
        const char* name;
        bool (Regular::*fulfil)();
        // In seconds: how soon he thinks of it again.
        double pause;
    };
    static const Wish kWishes[];

    // As it shows on a tile. One that he does not own has no level.
    struct Card {
        int Worth() const { return 3 * cost + 2 * level; }

        Vector2 place;
        int cost = 0;
        int level = 0;
        bool hasCopies = false;
    };

    void LearnToPlay();
    void Act();
    void StandAtThePlate();
    bool ChooseAtTheHub();
    void Answer();

    bool OpenCrates();
    bool StartCrateTimer();
    bool CollectRewards();
    bool ClaimQuests();
    bool ClaimPass();
    bool ImproveTeam();
    void ImprovePosition(const std::string& place);
    void UpgradeBench();
    bool VisitStore();
    void BuyPlayers();
    bool VisitClub();
    bool ReadMail();
    bool LookAtLeague();
    bool PlayPegball();
    bool PlayEvent();
    bool PlayMatch();

    bool IsAtTheHub() const;
    std::vector<Vector2> Places(std::string_view path) const;
    std::vector<Card> Cards(std::string_view path) const;
    int NumberOn(std::string_view path) const;
    std::pair<int, int> TeamCost() const;
    void Settle(std::string_view label);
    // The number or word on a badge below the objects on this path.
    bool HasBadge(std::string_view path) const;
    bool Await(const std::function<bool()>& happens, double patience);
    // Gives it a moment to come, and himself one to see what has come of it.
    bool Try(std::string_view label, double patience = 1.5);
    void TapAt(Vector2);
    void Swipe();
    void Pass(double seconds);
    void Leave();
    void Return();

    Day m_day;
    int m_seed;
    // Today. Later he goes by the badges.
    bool m_hasLookedAtTeam = false;
    // Today.
    size_t m_eventsPlayed = 0;
    bool m_isSavingForEvent = false;
    const char* m_deed = "arriving";
    double m_played = 0;
    std::map<std::string, double> m_nextThought;
    std::map<std::string, int> m_vainTaps;
};
