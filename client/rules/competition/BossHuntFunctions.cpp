#include "client/rules/competition/BossHuntFunctions.h"

#include "client/rules/competition/GameEventFunctions.h"
#include "client/rules/core/OpsTuningType.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/TuningData.h"
#include "engine/base/Lists.h"

namespace GameServer {

namespace {

JSONNode Participation(bool isClanEvent)
{
    const OpsTuningType kind = isClanEvent ? OpsTuningType::ClanBossHunt : OpsTuningType::BossHunt;
    return Registry::game_modes_core.Call("get_participating_game_mode", EnumName(kind)).GetJSONNode();
}

} // namespace

std::string BossHuntFunctions::GetParticipatingHuntId(bool isClanEvent) const
{
    return Participation(isClanEvent)["EventId"].GetString();
}

std::string BossHuntFunctions::GetParticipatingHuntKey(bool isClanEvent) const
{
    return Participation(isClanEvent)["EventKey"].GetString();
}

std::string BossHuntFunctions::GetParticipatingHuntDifficulty(bool isClanEvent) const
{
    return Participation(isClanEvent)["Difficulty"].GetString();
}

int BossHuntFunctions::GetCurrentBossHealth(bool isClanEvent) const
{
    return Participation(isClanEvent)["RemainingBossHealth"].GetInt();
}

bool BossHuntFunctions::HasMatchInProgress() const
{
    return Registry::game_modes_manager.Call("has_boss_hunt_match_in_progress").GetBool();
}

bool BossHuntFunctions::ShouldShowIntroPopup(std::string_view id) const
{
    return GetParticipatingHuntId(false) != id;
}

std::string BossHuntFunctions::GetSelectedDifficulty(std::string_view id, bool isClanEvent) const
{
    return GetParticipatingHuntId(isClanEvent) == id ? GetParticipatingHuntDifficulty(isClanEvent) : "";
}

int BossHuntFunctions::GetRemainingBossHealth(std::string_view id, bool isClanEvent) const
{
    return GetParticipatingHuntId(isClanEvent) == id ? GetCurrentBossHealth(isClanEvent) : -1;
}

bool BossHuntFunctions::ShouldShowEventUnlockedDialog(std::string_view eventKey) const
{
    return Hunt(eventKey).ShowEventUnlocked && GameEventFunctions(m_tuning).ShouldShowNewEventTypeDialog(eventKey);
}

std::vector<std::string> BossHuntFunctions::GetAllDifficulties(std::string_view eventKey) const
{
    const BossHunt::BossHuntData* hunt = FindHunt(eventKey);
    if (!hunt)
        return {};
    std::vector<std::string> keys = hunt->Difficulties.Keys();
    SortBy(keys, [&](const std::string& key) { return hunt->Difficulties.At(key).RequiredTeamLevel; });
    return keys;
}

int BossHuntFunctions::GetRequiredTeamLevelForDifficulty(std::string_view eventKey, std::string_view difficulty) const
{
    return FindHunt(eventKey) ? Difficulty(eventKey, difficulty).RequiredTeamLevel : 0;
}

int BossHuntFunctions::GetRequiredTeamLevelToUnlockEvent(std::string_view eventKey) const
{
    const std::vector<std::string> difficulties = GetAllDifficulties(eventKey);
    return difficulties.empty() ? -1 : GetRequiredTeamLevelForDifficulty(eventKey, difficulties.front());
}

CurrencyDict BossHuntFunctions::GetMatchCostForDifficulty(std::string_view eventKey, std::string_view difficulty,
                                                          bool isClanEvent) const
{
    if (!isClanEvent)
        return FindHunt(eventKey) ? Difficulty(eventKey, difficulty).EntryCost : CurrencyDict();
    return Registry::game_modes_manager.Call("get_clan_match_cost_for_difficulty", eventKey, difficulty).GetCurrency();
}

std::string BossHuntFunctions::GetVisualKey(std::string_view eventKey, bool isClanEvent) const
{
    return Registry::game_modes_manager.Call("get_boss_hunt_visual_key", eventKey, isClanEvent).GetString();
}

int BossHuntFunctions::GetTotalBossHealth(std::string_view eventKey) const
{
    return Hunt(eventKey).GameplayData->BossHealth;
}

int BossHuntFunctions::GetBossHealth(std::string_view eventKey, std::string_view difficulty, bool isClanEvent) const
{
    if (isClanEvent)
        return Registry::game_modes_manager.Call("get_clan_boss_health", eventKey, difficulty).GetInt();
    return GetTotalBossHealth(eventKey);
}

std::string BossHuntFunctions::GetPitcher(std::string_view eventKey, std::string_view difficulty,
                                          bool isClanEvent) const
{
    if (isClanEvent)
        return Registry::game_modes_manager.Call("get_clan_boss_hunt_pitcher", eventKey, difficulty).GetString();
    const std::string& pitcher = Difficulty(eventKey, difficulty).Pitcher;
    return pitcher.empty() ? Hunt(eventKey).GameplayData->Pitcher : pitcher;
}

int BossHuntFunctions::GetPitcherLevel(std::string_view eventKey, std::string_view difficulty, bool isClanEvent) const
{
    if (isClanEvent)
        return Registry::game_modes_manager.Call("get_clan_boss_hunt_pitcher_level", eventKey, difficulty).GetInt();
    const std::optional<int> level = Difficulty(eventKey, difficulty).PitcherLevel;
    return level ? *level : Hunt(eventKey).GameplayData->PitcherLevel;
}

int BossHuntFunctions::GetBaseBatDamage(std::string_view eventKey) const
{
    return Hunt(eventKey).GameplayData->BaseBatDamage;
}

int BossHuntFunctions::GetBatBonusDamage(std::string_view eventKey, std::string_view batId) const
{
    return GetActiveBoostDamageAmount() + Hunt(eventKey).GameplayData->BatBonuses.ValueOr(batId, 0);
}

std::string BossHuntFunctions::GetFeaturedBat(std::string_view eventKey) const
{
    std::string featured;
    int best = 0;
    for (const auto& [batId, bonus] : Hunt(eventKey).GameplayData->BatBonuses) {
        if (bonus > best) {
            featured = batId;
            best = bonus;
        }
    }
    return featured;
}

std::vector<std::string> BossHuntFunctions::GetParticipatingBats(std::string_view eventKey) const
{
    const BossHunt::BossHuntData* hunt = FindHunt(eventKey);
    return hunt && hunt->GameplayData ? hunt->GameplayData->BatBonuses.Keys() : std::vector<std::string>();
}

const BossHuntFunctions::Rewards& BossHuntFunctions::GetRewards(std::string_view eventKey) const
{
    return GetRewards(eventKey, GetParticipatingHuntDifficulty(false));
}

const BossHuntFunctions::Rewards& BossHuntFunctions::GetRewards(std::string_view eventKey,
                                                                std::string_view difficulty) const
{
    static const Rewards kNone;
    return FindHunt(eventKey) ? Difficulty(eventKey, difficulty).Rewards : kNone;
}

std::vector<std::string> BossHuntFunctions::GetRewardCratesWithinDamageTresholds(std::string_view eventKey,
                                                                                 std::string_view difficulty,
                                                                                 float minHealth, float maxHealth) const
{
    std::vector<std::string> crates;
    for (const auto& reward : Difficulty(eventKey, difficulty).Rewards)
        if (const auto health = static_cast<float>(reward.BossHealth); minHealth <= health && health < maxHealth)
            crates.push_back(reward.RewardCrate);
    return crates;
}

std::pair<std::string, int> BossHuntFunctions::GetNextRewardForCurrentBossHunt() const
{
    const Rewards& rewards = GetRewards(GetParticipatingHuntKey(false));
    if (rewards.empty())
        return {};

    const int health = GetCurrentBossHealth(false);
    const BossHunt::BossHuntRewardData* next = &rewards.back();
    for (const auto& reward : rewards)
        // The crate at which the health stands has been earned.
        if (reward.BossHealth < std::max(health, 1))
            next = &reward;
    return {next->RewardCrate, health - next->BossHealth};
}

const BossHunt::VideoData& BossHuntFunctions::GetVideoBoostData() const
{
    return *m_tuning->bosshunt->VideoBoostData;
}

DateTime BossHuntFunctions::GetParticipatingHuntVideoBoostEndTime() const
{
    return ServerTime::DateTimeFromUnixTime(Participation(false)["VideoBoostEndTime"].GetDouble());
}

TimeSpan BossHuntFunctions::GetRemainingVideoBoostTime() const
{
    return std::max(TimeSpan(), GetParticipatingHuntVideoBoostEndTime() - ServerTime::UtcNow());
}

int BossHuntFunctions::GetActiveBoostDamageAmount() const
{
    return GetRemainingVideoBoostTime() > TimeSpan() ? GetBoostDamageAmount() : 0;
}

std::string BossHuntFunctions::GetClanDifficultyKeyForDivision(std::string_view eventKey, int64_t leagueDivision) const
{
    return Registry::game_modes_manager.Call("get_clan_boss_hunt_difficulty_key_for_division", eventKey, leagueDivision)
        .GetString();
}

std::optional<ClanBossHuntTuning> BossHuntFunctions::GetClanBossHuntTuning(std::string_view eventKey,
                                                                           std::string_view difficulty) const
{
    return ParamExtensions::As<ClanBossHuntTuning>(
        Registry::game_modes_manager.Call("get_clan_boss_hunt_tuning", eventKey, difficulty));
}

int64_t BossHuntFunctions::GetClanEventMascotCount(std::string_view eventKey, std::string_view difficulty) const
{
    return Registry::game_modes_manager.Call("get_clan_boss_hunt_mascot_count", eventKey, difficulty).GetLong();
}

double BossHuntFunctions::GetClanBossHuntDamageIncreasePerHealthBarPercent() const
{
    return Registry::game_modes_manager.Call("get_clan_boss_hunt_damage_increase_per_health_bar_percent").GetDouble();
}

BossHuntFunctions::Rewards BossHuntFunctions::GetClanRewards(std::string_view eventKey,
                                                             std::string_view difficulty) const
{
    return Registry::game_modes_manager.Call("get_clan_boss_hunt_rewards", eventKey, difficulty)
        .GetList<BossHunt::BossHuntRewardData>();
}

int64_t BossHuntFunctions::GetClanClaimedRewards() const
{
    return Registry::game_modes_manager.Call("get_clan_boss_hunt_claimed_rewards").GetLong();
}

int64_t BossHuntFunctions::GetMinimumContributionAmount() const
{
    return Registry::game_modes_manager.Call("get_minimum_contribution_amount").GetLong();
}

std::string BossHuntFunctions::GetClanOriginalClanId() const
{
    return Registry::game_modes_manager.Call("get_clan_boss_hunt_original_clan_id").GetString();
}

bool BossHuntFunctions::GetHasLeftOriginalClan() const
{
    return Registry::game_modes_manager.Call("get_left_clan_during_boss_rush").GetBool();
}

const BossHunt::BossHuntData* BossHuntFunctions::FindHunt(std::string_view eventKey) const
{
    return m_tuning->bosshunt->BossHunts.Find(eventKey);
}

const BossHunt::BossHuntData& BossHuntFunctions::Hunt(std::string_view eventKey) const
{
    return m_tuning->bosshunt->BossHunts.At(eventKey);
}

const BossHunt::BossHuntDifficultyData& BossHuntFunctions::Difficulty(std::string_view eventKey,
                                                                      std::string_view difficulty) const
{
    return Hunt(eventKey).Difficulties.At(difficulty);
}

} // namespace GameServer
