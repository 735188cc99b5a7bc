#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/BatBonus.h"
#include "engine/core/Object.h"

// One game mode, as its designer describes it. So far only what the start of a match writes and reports.
class GameModeData : public Asset {
public:
    struct PitchRoundScoreType {};

    std::string fieldScene;
    std::string gameModeTuningKey;
    // Of the bat that the player takes into the match.
    std::optional<GameServer::BatBonus> batBonus;
    // Of the running event.
    std::string gameModeId;

    BOOST_DESCRIBE_CLASS(GameModeData, (Asset), (fieldScene), (), ())
};

class HomerunDerbyGameModeData : public GameModeData {
public:
    std::vector<PitchRoundScoreType> rounds;

    BOOST_DESCRIBE_CLASS(HomerunDerbyGameModeData, (GameModeData), (), (), ())
};

class PennantRaceGameModeData : public GameModeData {
public:
    int highestScorePossible = 0;

    BOOST_DESCRIBE_CLASS(PennantRaceGameModeData, (GameModeData), (highestScorePossible), (), ())
};
