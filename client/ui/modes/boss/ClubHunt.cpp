#include "client/ui/modes/boss/ClubHunt.h"

#include "client/backend_kit/Plugin.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/session/GameStateApi.h"
#include "client/ui/modes/boss/BossHuntProgressBar.h"

#include <numeric>

namespace {

GameServer::BossHuntFunctions Hunt()
{
    return gamestate()->BossHunt();
}

} // namespace

bool ClubHunt::IsWithOriginalClub()
{
    const auto& club = GameServer::ClubStateData::Instance;
    return club && club->ClanId == Hunt().GetClanOriginalClanId();
}

bool ClubHunt::IsRunning() const
{
    return GameServer::OpScheduler().GetActiveEventMode(GameServer::OpsTuningType::ClanBossHunt).modeKey ==
           state.EventKey;
}

int ClubHunt::BossCount() const
{
    return static_cast<int>(Hunt().GetClanEventMascotCount(state.EventKey, difficulty));
}

int ClubHunt::BossHealth() const
{
    return Hunt().GetBossHealth(state.EventKey, difficulty, true);
}

int ClubHunt::GetCurrentBossIndex() const
{
    int index = 0;
    while (index < BossCount() && HealthOf(index) == 0)
        ++index;
    return index;
}

int ClubHunt::HealthOf(int bossIndex) const
{
    if (bossIndex >= BossCount())
        return 0;
    const int full = std::max(BossHealth(), 0);
    const int64_t dealt = bossIndex < std::ssize(state.TotalContributions) ? state.TotalContributions[bossIndex] : 0;
    return full - static_cast<int>(std::clamp<int64_t>(dealt, 0, full));
}

int64_t ClubHunt::DamageBy(const std::string& teamId) const
{
    const auto* member = state.Contributors.Find(teamId);
    return member ? std::reduce(member->PointContributions.begin(), member->PointContributions.end()) : 0;
}

int64_t ClubHunt::MatchesOfPlayer() const
{
    const auto* player = state.Contributors.Find(Plugin::GetTeamId());
    return player ? std::reduce(player->ContributionCount.begin(), player->ContributionCount.end()) : 0;
}

bool ClubHunt::HasPlayedEnough() const
{
    return MatchesOfPlayer() >= Hunt().GetMinimumContributionAmount();
}

int ClubHunt::RewardsWaiting(int bossIndex) const
{
    const auto rewards = Hunt().GetClanRewards(state.EventKey, difficulty);
    const int health = HealthOf(bossIndex);
    const auto earned = std::ranges::count_if(rewards, [&](const auto& reward) { return reward.BossHealth >= health; });
    const int claimed =
        ClaimedRewardsOfBoss(Hunt().GetClanClaimedRewards(), bossIndex, static_cast<int>(rewards.size()));
    return std::max(static_cast<int>(earned) - claimed, 0);
}

int ClubHunt::ClaimableRewards() const
{
    int count = 0;
    for (int boss = 0; HasPlayedEnough() && boss < BossCount(); ++boss)
        count += RewardsWaiting(boss);
    return count;
}
