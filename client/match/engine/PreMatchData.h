#pragma once

#include "client/Prelude.h"
#include "client/match/engine/MatchPhases.h"
#include "client/match/engine/MatchType.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/MatchPlayer.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/OpsTuningType.h"
#include "engine/base/DateTime.h"
#include "engine/base/Ref.h"

#include <array>

class BotData;
class GameModeData;

// What the menus hand to a match. Every match resets and refills the one that the GameManager holds.
class PreMatchData {
public:
    using NextPvpMatchMode = GameServer::MatchFunctions::NextPvpMatchMode;

    struct ClanBossHuntInfo {
        int currentBossIndex = 0;
        std::string clanLeague;
        float damageIncreasePerHealthBarPercent = 0;
        float healthHighlightPercent = 0;
        float healthHighlightPercentIncreasePerBar = 0;
    };

    struct BossHuntInfo {
        int totalBossHealth = 0;
        int currentBossHealth = 0;
        int baseDamage = 0;
        int bonusDamage = 0;
        ClanBossHuntInfo clanBossInfo;
    };

    // Asks the rules.
    PreMatchData();

    // As new, but for `debugOnlinePvpMatch`, `opsEventId` and `opsEventEndTime`.
    PreMatchData& Reset();
    // As new, on the practice field, where the player bats first.
    void FaceTrainer(MatchType);
    // As new, for an event in which only the designated hitter bats. It chooses its field and its pitcher.
    PreMatchData& EnterEvent(const std::string& batId);
    void UpdateMatchUID();

    // Never before the player has won a trophy.
    bool IsOnlinePvp() const;
    void AssertDebugOnlinePvpMatch() { debugOnlinePvpMatch = true; }
    void RetractDebugOnlinePvpMatch() { debugOnlinePvpMatch = false; }
    void AssertOnlinePvpMatchmakingFail() { onlinePvpMatchmakingFail = true; }
    float MatchMakingDuration() const { return matchMakingEndTime - matchMakingStartTime; }

    // The pitcher and then the batting order, with spaces between them.
    std::string GetDeckString(int playerIndex) const;
    std::string GetDeckLevelsString(int playerIndex) const;

    MatchType matchType = MatchType::DEBUG;
    bool isVersusMatch = false;
    int worldId = -1;
    int crateSlotsAvailable = 0;
    std::string levelId = "unknown";
    // Real seconds since the start.
    float matchMakingStartTime = 0;
    float matchMakingEndTime = 0;
    float PlayerHitWallMultiplier = 1;
    float PitchSpeedMultiplier = 1;
    // The side that bats first.
    uint16_t startingPlayerIndex = 0;
    uint16_t inningsPerMatch = 0;
    Ref<BotData> botData;
    bool debugBotMatch = false;
    bool usingVireo = false;
    int vireoAdjustedScore = -1;
    bool debugOnlinePvpMatch = false;
    bool onlinePvpMatchmakingFail = false;
    NextPvpMatchMode nextPvpMatchMode = NextPvpMatchMode::Pvp;
    // The player, then the opponent.
    std::array<GameServer::MatchPlayer, 2> players{{{.name = "you"}, {.name = "opponent"}}};
    std::string fieldScene;
    MatchPhases startingMatchPhase = MatchPhases::SETUP;
    // Empty outside of the game modes.
    Ref<GameModeData> gameModeData;
    // Online it is also the key of the link: a log gets only its Pvp::Digest.
    std::string matchUID;
    GameServer::CurrencyDict matchCost;
    std::string opsTuningKey;
    std::string opsEventId;
    GameServer::OpsTuningType opsTuningType = GameServer::OpsTuningType::Invalid;
    DateTime opsEventEndTime = DateTime::FromUnixSeconds(0);
    BossHuntInfo bossHuntInfo;
};
