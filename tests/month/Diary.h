#pragma once

#include "client/Prelude.h"

#include <array>
#include <map>
#include <set>

// What one day has brought. It is read from the rules, which the player himself does not see.
struct Day {
    // As the player stands at this moment.
    static Day Now();

    // One line, with what has changed since the day before.
    std::string Describe(const Day& before) const;

    int number = 0;
    int64_t trophies = 0;
    int world = 0;
    int64_t xp = 0;
    int level = 0;
    int mostLevels = 0;
    int64_t coins = 0;
    int64_t gems = 0;
    int64_t energy = 0;
    int passTier = 0;
    int wins = 0;
    int matches = 0;
    // By rarity: how many cards he owns, and the sum of their levels.
    std::array<int, 5> cards{};
    std::array<int, 5> cardLevels{};
    // Upgrades that he could have paid.
    int upgradesLeft = 0;
    std::set<std::string> features;
    // What each match belonged to, and its score.
    std::vector<std::pair<std::string, std::string>> games;
    // The minutes that he gave to each of his wishes.
    std::map<std::string, double> deeds;
    double minutesPlayed = 0;
    // Of the twenty minutes, what he had no use for.
    double minutesIdle = 0;
};
