#include "client/rules/competition/BatTournamentFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/random/pyRandom.h"
#include "client/rules/core/tuning/TuningData.h"

namespace GameServer {

const std::string& BatTournamentFunctions::GetVisualKey(std::string_view tournamentKey) const
{
    return m_tuning->battournament->Tournaments.At(tournamentKey).VisualKey;
}

std::optional<std::vector<std::string>>
BatTournamentFunctions::GetParticipatingBats(std::string_view tournamentKey) const
{
    const auto* tournament = m_tuning->battournament->Tournaments.Find(tournamentKey);
    return tournament ? std::optional(tournament->BatBonusMapping.Keys()) : std::nullopt;
}

bool BatTournamentFunctions::ShouldShowIntroPopup(std::string_view activeTournamentId) const
{
    const JSONNode participation = Registry::game_modes_core.Call("get", "ParticipatingBatTournament").GetJSONNode();
    return participation["EventId"].GetString() != activeTournamentId;
}

float BatTournamentFunctions::GetBatBonusCoins(std::string_view tournamentKey, std::string_view batId,
                                               bool serverRandom) const
{
    const auto* tiers = FindTiers(tournamentKey, batId);
    if (!tiers)
        return 0;

    RandomExtensions::Distribution<float> bonuses;
    for (const auto& [weight, bonus] : *tiers)
        bonuses.emplace_back(weight, bonus);
    vtRandom random;
    const std::vector<float> drawn = serverRandom ? pyRandom::DiscretePDF(tournamentKey, bonuses, 1)
                                                  : RandomExtensions::DiscretePDF(random, bonuses, 1);
    return First(drawn);
}

float BatTournamentFunctions::GetBatBonusCoinsMin(std::string_view tournamentKey, std::string_view batId) const
{
    const auto* tiers = FindTiers(tournamentKey, batId);
    return tiers ? First(*tiers).Bonus : 0;
}

float BatTournamentFunctions::GetBatBonusCoinsMax(std::string_view tournamentKey, std::string_view batId) const
{
    const auto* tiers = FindTiers(tournamentKey, batId);
    return tiers ? Last(*tiers).Bonus : 0;
}

std::vector<float> BatTournamentFunctions::GetBatBonuses(std::string_view tournamentKey, std::string_view batId) const
{
    std::vector<float> bonuses;
    if (const auto* tiers = FindTiers(tournamentKey, batId))
        for (const auto& tier : *tiers)
            bonuses.push_back(tier.Bonus);
    return bonuses;
}

BatTournament::RewardGroup BatTournamentFunctions::GetBatBonusRewardLevel(std::string_view tournamentKey,
                                                                          std::string_view batId, float reward) const
{
    using enum BatTournament::RewardGroup;

    const auto* tiers = FindTiers(tournamentKey, batId);
    if (!tiers)
        return None;
    if (reward == First(*tiers).Bonus)
        return GroupA;
    return reward == Last(*tiers).Bonus ? GroupC : GroupB;
}

const std::vector<BatTournament::BatBonusData>* BatTournamentFunctions::FindTiers(std::string_view tournamentKey,
                                                                                  std::string_view batId) const
{
    return m_tuning->battournament->Tournaments.At(tournamentKey).BatBonusMapping.Find(batId);
}

} // namespace GameServer
