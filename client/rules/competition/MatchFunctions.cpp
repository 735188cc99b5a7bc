#include "client/rules/competition/MatchFunctions.h"

#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/random/pyRandom.h"
#include "client/rules/core/tuning/EnergyTuningData.h"
#include "client/rules/core/tuning/MatchTuningData.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"

namespace GameServer {

namespace {

template<class Value>
Value ForExtraInning(const std::vector<Value>& values, int extraInning)
{
    return extraInning <= 0 || values.empty() ? 0 : values[std::min<size_t>(extraInning, values.size()) - 1];
}

// One for every so many runs; none while that is not tuned.
int WallSteps(int runs, int runsPerStep)
{
    return runsPerStep < 1 ? 0 : RoundDown(static_cast<float>(runs) / static_cast<float>(runsPerStep));
}

template<class Record>
Record AskForRecord(std::string_view method)
{
    return ParamExtensions::As<Record>(Registry::match_manager.Call(method)).value_or(Record());
}

} // namespace

bool MatchFunctions::IsUsingEnergySystem() const
{
    return m_tuning->energy->Enabled;
}

std::string MatchFunctions::GetEntryFeeCurrencyType() const
{
    return IsUsingEnergySystem() ? "Energy" : "Regular";
}

int MatchFunctions::GetEntryFee(int divisionIndex) const
{
    return At(IsUsingEnergySystem() ? m_tuning->energy->StadiumEntryRequirements : m_tuning->rank->EntryFee,
              divisionIndex);
}

bool MatchFunctions::CanAffordEntryFee(int divisionIndex) const
{
    return CurrencyFunctions().CanAfford(GetEntryFeeCurrencyType(), GetEntryFee(divisionIndex));
}

int MatchFunctions::GetTrophyWinAmount(int worldIndex) const
{
    return At(At(m_tuning->rank->TrophyRewards, worldIndex), 0);
}

int MatchFunctions::GetTrophyDrawAmount(int worldIndex) const
{
    return At(At(m_tuning->rank->TrophyRewards, worldIndex), 1);
}

int MatchFunctions::GetTrophyLoseAmount(int worldIndex) const
{
    return At(At(m_tuning->rank->TrophyRewards, worldIndex), 2);
}

int MatchFunctions::GetCoinsWinAmount(int worldIndex) const
{
    return IsUsingEnergySystem() ? At(m_tuning->energy->CoinRewards, worldIndex) : 2 * GetEntryFee(worldIndex);
}

int MatchFunctions::GetXPWinAmount(int worldIndex) const
{
    return At(m_tuning->rank->WinXP, worldIndex);
}

int MatchFunctions::GetXPLossAmount(int worldIndex) const
{
    return At(m_tuning->rank->LossXP, worldIndex);
}

MatchFunctions::NextPvpMatchMode MatchFunctions::GetNextPvpMatchMode() const
{
    const bool isPvp = Registry::match_manager.Call("get_next_pvp_match_mode").GetBool();
    Util::Debug::Log("PVP RESULT: " + ToText(isPvp));
    return isPvp ? NextPvpMatchMode::Pvp : NextPvpMatchMode::Bot;
}

const std::vector<std::string>& MatchFunctions::GetBotNames() const
{
    return m_tuning->bots->DynamicBotNames;
}

const decltype(BotsTuningData::BotAccuracyOverride)& MatchFunctions::GetBotOverrides() const
{
    return m_tuning->bots->BotAccuracyOverride;
}

int MatchFunctions::GetInningsPerMatch() const
{
    return m_tuning->match->InningsPerMatch;
}

int MatchFunctions::GetNumberOfHitDoors() const
{
    return m_tuning->match->NumberOfHitDoors;
}

int MatchFunctions::GetNumLoadedBasesForExtraInning(int extraInning) const
{
    return ForExtraInning(m_tuning->match->ExtraInningLoadedBases, extraInning);
}

float MatchFunctions::GetHitWallScaleForExtraInning(int extraInning) const
{
    return ForExtraInning(m_tuning->match->ExtraInningHitWallScale, extraInning);
}

bool MatchFunctions::ShouldUseWallConfigPool(int scoreDiff, int totalLifetimeHits) const
{
    const auto& pool = m_tuning->match->WallConfig;
    return pool && scoreDiff < pool->MaxScoreDiff && totalLifetimeHits < pool->MaxLifetimeHits;
}

const MatchFunctions::WallLayouts& MatchFunctions::GetWallConfigs() const
{
    return m_tuning->match->WallConfig->Walls;
}

bool MatchFunctions::ShouldReverseLeftHanded() const
{
    return m_tuning->match->WallConfig->ReverseForLeftHanded;
}

bool MatchFunctions::IsIntroWallConfigsEnabled() const
{
    return m_tuning->match->IntroWallDistribution->Enabled;
}

bool MatchFunctions::ShouldIntroReverseLeftHanded() const
{
    return m_tuning->match->IntroWallDistribution->ReverseForLeftHanded;
}

bool MatchFunctions::UseIntroWallConfigs(int matchCount, int scoreDiff, bool isBot) const
{
    const auto& intro = m_tuning->match->IntroWallDistribution;
    if (!intro || !intro->Enabled || scoreDiff >= intro->MaxScoreDiff)
        return false;
    return matchCount < std::ssize(intro->WallDistributions) && (!isBot || intro->BotsUseSameWalls);
}

int MatchFunctions::GetIntroWallConfigIndex(int baseIndex, int scoreDiff, bool isBot) const
{
    const auto& intro = m_tuning->match->IntroWallDistribution;
    if (!intro || baseIndex >= std::ssize(intro->WallDistributions))
        return 0;
    if (isBot && !intro->BotsUseSameWallsWithScore)
        return baseIndex;

    const int lead = isBot ? -scoreDiff : scoreDiff;
    if (lead >= 0)
        return baseIndex + WallSteps(lead, intro->MatchScoreBoostUp);
    // Only the player is helped when trailing.
    return isBot ? baseIndex : std::max(baseIndex - WallSteps(-lead, intro->MatchScoreBoostDown), 0);
}

std::optional<MatchFunctions::WallLayouts> MatchFunctions::GetIntroWallConfigs(int matchCount, bool serverRandom) const
{
    const auto& intro = m_tuning->match->IntroWallDistribution;
    if (!intro || matchCount >= std::ssize(intro->WallDistributions))
        return std::nullopt;

    RandomExtensions::Distribution<std::vector<int>> choices;
    for (const auto& choice : At(intro->WallDistributions, matchCount))
        choices.emplace_back(choice.Weight, choice.WallIndexes);
    vtRandom random;
    const auto drawn = serverRandom ? pyRandom::DiscretePDF("WallConfigs", choices, 1)
                                    : RandomExtensions::DiscretePDF(random, choices, 1);
    if (drawn.empty() || drawn.front().empty())
        return std::nullopt;

    WallLayouts layouts;
    for (const int index : drawn.front())
        layouts.push_back(At(m_tuning->match->WallConfigs, index));
    return layouts;
}

bool MatchFunctions::HasMatchInProgress() const
{
    return Registry::match_manager.Call("has_match_in_progress").GetBool();
}

int MatchFunctions::GetMatchWorldIndex() const
{
    return Registry::match_manager.Call("get_match_world_index").GetInt();
}

std::string MatchFunctions::GetCurrentMatchOpKey() const
{
    return Registry::match_manager.Call("get_match_input_op_key").GetString();
}

bool MatchFunctions::ShouldShowTrophies() const
{
    return Registry::match_manager.Call("get_match_input_should_track_trophies").GetBool();
}

int64_t MatchFunctions::GetCoinsWagerWinAmount() const
{
    return Registry::match_manager.Call("get_coins_wager_win_amount").GetLong();
}

std::optional<std::pair<MatchStats, MatchStats>> MatchFunctions::GetDecision() const
{
    return ParamExtensions::As<std::pair<MatchStats, MatchStats>>(
        Registry::match_manager.Call("get_match_input_decision"));
}

std::pair<int64_t, int64_t> MatchFunctions::GetTrophyWorldProgress(int worldIndex) const
{
    const int64_t most = At(m_tuning->rank->MaxTrophies, worldIndex);
    return {Registry::trophies_manager.Call("get_trophy_progress_for_world", worldIndex).GetLong(), most};
}

MatchRecord MatchFunctions::GetMatchRecord() const
{
    return AskForRecord<MatchRecord>("get_match_result");
}

int MatchFunctions::AllMatchesPlayed() const
{
    return Registry::match_manager.Call("get_all_matches_played").GetInt();
}

int MatchFunctions::GetCurrentWinStreak() const
{
    return Registry::match_result_core.Call("get", "WinStreak").GetInt();
}

int MatchFunctions::GetCurrentMatchHistory() const
{
    return Registry::match_result_core.Call("get", "MatchHistory").GetInt();
}

int MatchFunctions::GetCombinedPitcherStats(MatchStats::PitcherStats::StatKey stat, CardRarities minimumRarity) const
{
    return Registry::match_manager
        .Call("get_combined_pitcher_stats", static_cast<int>(stat), static_cast<int>(minimumRarity))
        .GetInt();
}

MatchStats::BatterStats MatchFunctions::GetBatterStatRow(const std::string& cardId) const
{
    const CareerStats career = BatterCareer();
    return {cardId, GetStatRow(cardId, career, career.statKeys, MatchStats::BatterStats_GetStatKeyStrings())};
}

MatchStats::PitcherStats MatchFunctions::GetPitcherStatRow(const std::string& cardId) const
{
    const CareerStats career = PitcherCareer();
    return {cardId, GetStatRow(cardId, career, career.statKeys, MatchStats::PitcherStats_GetStatKeyStrings())};
}

std::vector<int> MatchFunctions::GetStatRow(std::string_view cardId, const CareerStats& career,
                                            const std::vector<std::string>& keys,
                                            const std::vector<std::string>& enumKeys)
{
    std::vector<int> row;
    FixupStatRow(career.playerStats.ValueOr(cardId, {}), keys, enumKeys, row);
    return row;
}

void MatchFunctions::InitStatKeys(MatchResultStateData& state)
{
    InitStatKeys(state.pitcherCareerStats, MatchStats::PitcherStats_GetStatKeyStrings());
    InitStatKeys(state.batterCareerStats, MatchStats::BatterStats_GetStatKeyStrings());
}

void MatchFunctions::InitStatKeys(CareerStats& career, const std::vector<std::string>& statKeys)
{
    if (!career.statKeys.empty() && career.statKeys != statKeys) {
        for (auto& [cardId, row] : career.playerStats)
            row = GetStatRow(cardId, career, career.statKeys, statKeys);
    }
    career.statKeys = statKeys;
}

void MatchFunctions::UpdateSumStats(MatchResultStateData& state)
{
    UpdateSumStats(state.pitcherCareerStats);
    UpdateSumStats(state.batterCareerStats);
}

void MatchFunctions::UpdateSumStats(CareerStats& career)
{
    career.playerStatsSum.assign(career.statKeys.size(), 0);
    for (const auto& [cardId, row] : career.playerStats)
        for (size_t column = 0; column < std::min(row.size(), career.statKeys.size()); ++column)
            career.playerStatsSum[column] += row[column];
}

MatchFunctions::AllTimeRecords MatchFunctions::Records() const
{
    return AskForRecord<AllTimeRecords>("get_all_time_records");
}

MatchFunctions::CareerStats MatchFunctions::BatterCareer() const
{
    return AskForRecord<CareerStats>("get_batter_career_stats");
}

MatchFunctions::CareerStats MatchFunctions::PitcherCareer() const
{
    return AskForRecord<CareerStats>("get_pitcher_career_stats");
}

} // namespace GameServer
