#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/ClanTuningData.h"
#include "client/rules/economy/CardRarities.h"
#include "engine/base/TimeSpan.h"

namespace GameServer {

// Nothing of a club is asked of both sides alike.
class IClubFunctions {
public:
    virtual ~IClubFunctions() = default;
};

// The terms of clubs, their league and their donations. Who is in the player's club, ClubStateData tells. The kit and
// the tuning call clubs clans.
class ClubFunctions final : public TuningFacade<ClubFunctions>, public IClubFunctions {
public:
    static constexpr int MaxNameCharacterLimit = 20;
    static constexpr int MaxDescriptionCharacterLimit = 150;

    using TuningFacade::TuningFacade;

    int ClubFeatureUnlockRequiredXPLevel() const { return m_tuning->clans->ClubFeatureUnlockRequiredXPLevel; }
    bool IsUnlocked() const;
    const CurrencyDict& CreateNewClubCost() const { return m_tuning->clans->CreateCost; }
    int64_t JoinRequestCooldown() const { return m_tuning->clans->JoinRequestCooldown; }
    // In premium currency.
    int64_t GetFirstJoinReward() const;

    // The league.
    bool IsClubLeaderboardFeatureEnabled() const;
    int GetLeagueCount() const;
    // Empty for an index that is no league's.
    std::string GetLeagueClientAssetId(int leagueIndex) const;
    // Raises a LookupError for a world that the scoring lacks.
    int64_t GetMedalsWinAmount(int worldIndex) const;
    // Until that time in unix seconds, by the clock that ignores the cheats' time travel. Never negative.
    TimeSpan GetClubLeaderboardTimeRemaining(int64_t endTime) const;
    int64_t GetLastViewedLeaderboardTime() const;
    int64_t GetLastViewedLeague() const;
    bool CanViewContributions() const;

    // The rarities that a member may ask for, each with its number of cards.
    std::vector<std::pair<CardRarities, int64_t>> GetAvailableDonationRarities() const;
    int64_t GetAvailableDonationForRarity(CardRarities) const;
    // How long a request blocks the next one.
    TimeSpan GetCooldownForRarity(CardRarities) const;
    // Whether the player may pay to skip that wait.
    bool CanRequestClanCooldownAgain() const;
    CurrencyDict donation_cooldown_skip_cost() const;
    // Against its name: the price of skipping what is left of the wait of a request made at that time.
    CurrencyDict GetDonationRewardForTimeout(int64_t startTime, std::string_view cardId) const;
};

} // namespace GameServer
