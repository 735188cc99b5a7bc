#pragma once

#include "client/session/GameNimbusRequests.h"

// The club's standing in its hunt, as last told. The backend's lists may be of any length.
struct ClubHunt {
    using State = GameNimbusRequests::ClanBossHuntState;

    // The player is in the club with which the hunt was entered.
    static bool IsWithOriginalClub();

    // Afterwards the mail brings what has not been claimed.
    bool IsRunning() const;
    int BossCount() const;
    int BossHealth() const;
    // BossCount once all are beaten.
    int GetCurrentBossIndex() const;
    int GetCurrentBossHealth() const { return HealthOf(GetCurrentBossIndex()); }
    // 0 for a boss that is beaten or does not exist.
    int HealthOf(int bossIndex) const;
    int64_t DamageBy(const std::string& teamId) const;
    int64_t MatchesOfPlayer() const;
    // Rewards are only for members who have played enough.
    bool HasPlayedEnough() const;
    // Those that the club has earned with that boss, and the player has not claimed.
    int RewardsWaiting(int bossIndex) const;
    int ClaimableRewards() const;

    State state;
    std::string difficulty;
};
