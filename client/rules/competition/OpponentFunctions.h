#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/MatchRecord.h"
#include "client/rules/competition/OpponentFacade.h"
#include "client/rules/core/random/vtRandom.h"
#include "engine/data/Json.h"

namespace GameServer {

class GameStateApi;
struct MatchPlayer;
struct MatchResults;
struct MatchmakeTeamData;

// Builds an opponent and takes it through a match. `userApi` is the player's view. After an error the document is half
// built and must be built anew.
class OpponentFunctions : public OpponentFacade<OpponentFunctions> {
public:
    using CardIds = std::vector<std::string>;

    using OpponentFacade::Create;
    using OpponentFacade::OpponentFacade;

    // Starts the document anew, as a bot with the starter cards.
    void Create() const;
    // A bot that suits the player. A loadout is by field position, and takes the place of the drawn deck.
    void CreateNewBotGameState(const std::optional<CardIds>& loadout, const GameStateApi& userApi, int oppDivision,
                               int oppTeamLevel, const std::optional<MatchRecord>& record, bool canUseSpecialBat,
                               int currentGamesPlayed) const;
    static void SetBotName(int oppDivision, OpponentStateData&, vtRandom&, const TuningData&,
                           float& higherTeamLevelChance, float& lowerTeamLevelChance);

    // The team's cache entry keeps this document for its profile: build the next opponent in a new one.
    void CreateOpponentFromMatchmakeResult(const std::shared_ptr<MatchmakeTeamData>&, bool useGhostTeamName,
                                           int worldIndex, const GameStateApi& userApi, int currentMatchCount) const;
    // A live opponent: first what the backend knows of it, then what it says of itself. Of that, only what passes
    // MatchPlayer::Checked is taken.
    void AssignMatchmakeTeamData(const MatchmakeTeamData&, const GameStateApi& userApi) const;
    void UpdateMatchmakeMatchPlayerData(const MatchPlayer&, const GameStateApi& userApi) const;
    void AssignUnknownPlayerIdentity(std::string userId) const;

    // False, and nothing changes, for an empty name. A long one is cut.
    bool UpdatePlayerName(std::string_view name) const;
    // With a card that the opponent does not own, it logs an error and changes nothing.
    void SetDeckContents(const CardIds& cardIds) const;
    void Debug_GiveMatchCurrency(int divisionIndex) const;

    // `opponentId` is the player's name, as the opponent's opponent.
    void StartMatchForOpponent(std::string opponentId, std::string_view equippedBat, const Json& matchInput) const;
    // The player's results, as the opponent sees them.
    MatchResults EndMatchForOpponent(const MatchResults& userMatchResults) const;

private:
    void AddBatTournamentBonus(MatchResults&) const;
};

} // namespace GameServer
