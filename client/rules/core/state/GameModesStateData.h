/*
 * Holds what a player has going in the game modes and events. Game modes sit in a dictionary, so
 * several can be under way at once, while the elimination tournament, the bat tournament and the
 * boss hunt have room for one each. The types carry no logic; the descriptions below list their
 * fields by name, so a new field has to be added there as well to be seen.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/base/DateTime.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct GameModesStateData {
    struct ParticipatingGameModeStateData {
        // Packed as bits, so an element cannot be bound to a plain bool reference.
        std::vector<bool> ClaimedThresholds;
        std::string GameModeKey;
        int FreeEntryCount = 0;
        // A plain number, unlike the DateTime fields of the other types.
        int64_t EndTime = 0;
    };

    struct ParticipatingEliminationTournamentStateData {
        std::string EventId;
        std::string EventKey;
        std::string Difficulty;
        int Wins = 0;
        int Losses = 0;
        int BuyBackCount = 0;
        bool Forfeited = false;
        DateTime StartTime;
    };

    struct ParticipatingBatTournamentStateData {
        std::string EventId;
        std::string EventKey;
    };

    struct ParticipatingBossHuntStateData {
        std::string EventId;
        std::string EventKey;
        std::string Difficulty;
        int RemainingBossHealth = 0;
        DateTime VideoBoostEndTime;
    };

    vtDictionary<std::string, ParticipatingGameModeStateData> ParticipatingGameModes;
    // Held by value, so it exists even when no tournament has been entered; its EventId is then
    // empty.
    ParticipatingEliminationTournamentStateData ParticipatingEliminationTournament;
    ParticipatingBatTournamentStateData ParticipatingBatTournament;
    ParticipatingBossHuntStateData ParticipatingBossHunt;
    vtDictionary<std::string, std::string> UIDByGameModeType;
};
BOOST_DESCRIBE_STRUCT(GameModesStateData::ParticipatingGameModeStateData, (),
                      (ClaimedThresholds, GameModeKey, FreeEntryCount, EndTime))
BOOST_DESCRIBE_STRUCT(GameModesStateData::ParticipatingEliminationTournamentStateData, (),
                      (EventId, EventKey, Difficulty, Wins, Losses, BuyBackCount, Forfeited, StartTime))
BOOST_DESCRIBE_STRUCT(GameModesStateData::ParticipatingBatTournamentStateData, (), (EventId, EventKey))
BOOST_DESCRIBE_STRUCT(GameModesStateData::ParticipatingBossHuntStateData, (),
                      (EventId, EventKey, Difficulty, RemainingBossHealth, VideoBoostEndTime))
BOOST_DESCRIBE_STRUCT(GameModesStateData, (),
                      (ParticipatingGameModes, ParticipatingEliminationTournament, ParticipatingBatTournament,
                       ParticipatingBossHunt, UIDByGameModeType))

} // namespace GameServer
