#pragma once

#include "kit/core/Game.h"

// The player's team and the made-up ones, as others see them. Each league has the same number of made-up teams, and all
// there is to know about one follows from its id, so none of them stands in the save.
namespace kit {

struct Team {
    std::string id;
    std::string name;
    std::string picture;
    std::string portrait;
    std::string facebookId;
    bool hasSeasonPass = false;
    int64_t league = 0;
    int64_t level = 0;
    int64_t trophies = 0;
};

// Refuses an unknown id.
Team TeamWithId(const Game&, Text id);
Ids TeamsOfLeague(const Game&, int64_t league);
// Different teams of the league, and the same ones for the same occasion.
Ids DrawTeams(const Game&, int64_t league, int64_t count, Text occasion);

// What a made-up team has scored by the given time in a stretch in which the keenest reach `top`. It never falls.
int64_t MadeUpScore(Text teamId, int64_t top, int64_t start, int64_t end, int64_t time);

} // namespace kit
