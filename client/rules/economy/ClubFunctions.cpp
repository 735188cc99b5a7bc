/*
 * Answers what a club costs, grants and allows, and how its league and donations stand for the
 * player. Fixed terms are read from the tuning, while the player's own standing is asked of
 * clan_manager and team_manager on each call, with nothing cached here. Kit calls that depend on
 * the present get the client's time in unix seconds; the leaderboard countdown takes its time from
 * another clock. The donation allowances arrive as one list, which the lookup by rarity then
 * searches.
 */
#include "client/rules/economy/ClubFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/rules/core/tuning/ClubLeagueTuningData.h"
#include "client/rules/economy/CardFunctions.h"

namespace GameServer {

using Registry::clan_manager;
using Registry::team_manager;
using ServerTime::ClientTimeToUnixTime;

// The level comes through a temporary CardFunctions on the same tuning. Reaching the required
// level is enough: 5 of 5 unlocks.
bool ClubFunctions::IsUnlocked() const
{
    return CardFunctions(m_tuning).GetTeamLevel() >= ClubFeatureUnlockRequiredXPLevel();
}

// The incentive and its rewards are optional, so each is tested before it is read. No incentive, a
// disabled one, one without rewards and one without premium currency all give 0.
int64_t ClubFunctions::GetFirstJoinReward() const
{
    const auto& incentive = m_tuning->clans->IncentivizeFirst;
    if (!incentive || !incentive->Enabled || !incentive->Rewards)
        return 0;
    return incentive->Rewards->currency.ValueOr(CurrencyType::Premium, 0);
}

bool ClubFunctions::IsClubLeaderboardFeatureEnabled() const
{
    return ClanLeaderboardStateData::Enabled;
}

int ClubFunctions::GetLeagueCount() const
{
    return static_cast<int>(m_tuning->clubleagues_versioned->TournamentsByLeague.size());
}

std::string ClubFunctions::GetLeagueClientAssetId(int leagueIndex) const
{
    if (leagueIndex < 0 || leagueIndex >= GetLeagueCount())
        return {};
    return m_tuning->clubleagues_versioned->TournamentsByLeague[leagueIndex].clientId;
}

// Scoring is keyed by text, so world 3 is looked up as "3".
int64_t ClubFunctions::GetMedalsWinAmount(int worldIndex) const
{
    return m_tuning->clubleagues_versioned->Scoring.At(std::to_string(worldIndex));
}

// Raising the end to at least now comes before the subtraction. With now at 130, an end of 160
// leaves 30 seconds and an end of 100 leaves 130 - 130 = 0.
TimeSpan ClubFunctions::GetClubLeaderboardTimeRemaining(int64_t endTime) const
{
    const int64_t now = ServerTime::ServerEpochWithoutOffset();
    return TimeSpan::FromSeconds(static_cast<double>(std::max(endTime, now) - now));
}

int64_t ClubFunctions::GetLastViewedLeaderboardTime() const
{
    return team_manager.Call("get_club_leaderboard_last_viewed_time").GetLong();
}

int64_t ClubFunctions::GetLastViewedLeague() const
{
    return team_manager.Call("get_club_leaderboard_last_viewed_league").GetLong();
}

bool ClubFunctions::CanViewContributions() const
{
    return clan_manager.Call("can_view_contribution", ClientTimeToUnixTime()).GetBool();
}

// Each child is a pair of rarity number and card count. The number is cast as it is, so the kit
// must count in the order of CardRarities, where 1 is ROOKIE.
std::vector<std::pair<CardRarities, int64_t>> ClubFunctions::GetAvailableDonationRarities() const
{
    const JSONNode pairs = clan_manager.Call("get_available_donation_rarities").GetJSONNode();
    std::vector<std::pair<CardRarities, int64_t>> allowances;
    for (int index = 0; index < pairs.GetChildCount(); ++index)
        allowances.emplace_back(static_cast<CardRarities>(pairs.Get(index, 0).GetInt()), pairs.Get(index, 1).GetLong());
    return allowances;
}

// Fetches the whole list on each call. A result of 0 can mean a rarity that is not listed as well
// as one listed with 0 cards.
int64_t ClubFunctions::GetAvailableDonationForRarity(CardRarities rarity) const
{
    for (const auto& [allowed, cards] : GetAvailableDonationRarities())
        if (allowed == rarity)
            return cards;
    return 0;
}

TimeSpan ClubFunctions::GetCooldownForRarity(CardRarities rarity) const
{
    return clan_manager.Call("get_cooldown_for_rarity", static_cast<int>(rarity)).GetSeconds();
}

bool ClubFunctions::CanRequestClanCooldownAgain() const
{
    return clan_manager.Call("can_request_clan_donation_cooldown_again", ClientTimeToUnixTime()).GetBool();
}

CurrencyDict ClubFunctions::donation_cooldown_skip_cost() const
{
    return clan_manager.Call("get_donation_cooldown_skip_cost").GetCurrency();
}

CurrencyDict ClubFunctions::GetDonationRewardForTimeout(int64_t startTime, std::string_view cardId) const
{
    return clan_manager.Call("get_donation_reward_for_timeout", startTime, cardId).GetCurrency();
}

} // namespace GameServer
