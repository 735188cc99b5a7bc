#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/BatTournament.h"
#include "client/rules/core/TuningFacade.h"

namespace GameServer {

// The event in which some bats add a bonus to a match's coins. An unknown tournament raises a vtKeyNotFoundException.
class BatTournamentFunctions : public TuningFacade<BatTournamentFunctions> {
public:
    using TuningFacade::TuningFacade;

    const std::string& GetVisualKey(std::string_view tournamentKey) const;
    // Only this one takes an unknown tournament, and answers none.
    std::optional<std::vector<std::string>> GetParticipatingBats(std::string_view tournamentKey) const;
    bool ShouldShowIntroPopup(std::string_view activeTournamentId) const;

    // Draws a factor on the coins; 0 for a bat that takes no part. The backend can repeat a `serverRandom` draw.
    float GetBatBonusCoins(std::string_view tournamentKey, std::string_view batId, bool serverRandom) const;
    float GetBatBonusCoinsMin(std::string_view tournamentKey, std::string_view batId) const;
    float GetBatBonusCoinsMax(std::string_view tournamentKey, std::string_view batId) const;
    // From the most frequent to the rarest.
    std::vector<float> GetBatBonuses(std::string_view tournamentKey, std::string_view batId) const;
    BatTournament::RewardGroup GetBatBonusRewardLevel(std::string_view tournamentKey, std::string_view batId,
                                                      float reward) const;

private:
    const std::vector<BatTournament::BatBonusData>* FindTiers(std::string_view tournamentKey,
                                                              std::string_view batId) const;
};

} // namespace GameServer
