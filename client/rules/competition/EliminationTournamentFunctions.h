#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/EliminationTournamentTuningData.h"

namespace GameServer {

// The ladder of matches that the player climbs until too many are lost. A key or an index that the tuning lacks raises
// a LookupError.
class EliminationTournamentFunctions : public TuningFacade<EliminationTournamentFunctions> {
public:
    using TuningFacade::TuningFacade;

    int GetLossesAllowed(std::string_view tournamentKey) const;
    const std::string& GetVisualKey(std::string_view tournamentKey) const;
    int GetDifficultyCount(std::string_view tournamentKey) const;
    std::vector<std::string> GetAllDificulties(std::string_view tournamentKey) const;

    const CurrencyDict& GetTournamentEntryCost(std::string_view tournamentKey, std::string_view difficulty) const;
    int GetRequiredTeamLevelForDifficulty(std::string_view tournamentKey, std::string_view difficulty) const;
    int GetTotalMatchesCount(std::string_view tournamentKey, std::string_view difficulty) const;
    std::vector<std::string> GetAllMatchRewardCrate(std::string_view tournamentKey, std::string_view difficulty) const;
    const std::string& GetMatchRewardCrate(std::string_view tournamentKey, std::string_view difficulty,
                                           int index) const;
    int GetTotalAllowedBuyBacks(std::string_view tournamentKey, std::string_view difficulty) const;
    // The last tuned cost repeats.
    const CurrencyDict& GetBuyBackCost(std::string_view tournamentKey, std::string_view difficulty, int index) const;

    // Of the player's last run, which may be over. Empty or 0 before the first.
    std::string GetCurrentSelectedEventId() const;
    std::string GetCurrentSelectedEventKey() const;
    std::string GetCurrentSelectedDifficulty() const;
    int GetWins() const;
    int GetLoses() const;
    int GetBuyBackCount() const;
    bool HasForfeited() const;
    bool IsParticipatingInEvent(std::string_view tournamentId) const;
    bool HasToBuyBack(std::string_view eventId) const;

private:
    const EliminationTournamentTuningData::TournamentData& Tournament(std::string_view tournamentKey) const;
    const EliminationTournamentTuningData::TournamentDifficultyData& Ladder(std::string_view tournamentKey,
                                                                            std::string_view difficulty) const;
};

} // namespace GameServer
