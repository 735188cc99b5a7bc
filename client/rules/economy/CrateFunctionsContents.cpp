// What a crate is and holds, and the odds of its cards.

#include "client/rules/core/Registry.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/core/util/Debug.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"

namespace GameServer {

using Registry::crates_manager;

// The division is used as the index as it stands. The returned reference points into the tuning,
// so it must not outlive the tuning that `m_tuning` shares.
const std::string& CrateFunctions::GetCrateKeyForDivision(std::string_view crateType, int division) const
{
    return At(m_tuning->crates->CrateTypes.At(crateType).ByDivision, division);
}

const std::string& CrateFunctions::GetCrateOverrideLoc(std::string_view crateKey) const
{
    return m_tuning->crates->Crates.At(crateKey).OverrideLoc;
}

// A crate whose own division is 0 gives the player's current world when the flag is set. In world
// 3 it gives 3 with the flag and 0 without it, while a crate of division 2 gives 2 either way.
int CrateFunctions::GetDivisionForCrateKey(std::string_view crateKey, bool adjustForPlayerDivision) const
{
    const auto* crate = m_tuning->crates->Crates.Find(crateKey);
    if (!crate)
        return -1;
    if (crate->Division == 0 && adjustForPlayerDivision)
        return TrophyFunctions(m_tuning).GetCurrentWorldIndex();
    return crate->Division;
}

std::string CrateFunctions::GetCrateIconAssetId(std::string_view crateKey) const
{
    const auto* crate = m_tuning->crates->Crates.Find(crateKey);
    return crate ? crate->IconAsset : "";
}

std::string CrateFunctions::GetCrateBonusType(std::string_view crateId) const
{
    return crates_manager.Call("get_crate_bonus_type", crateId).GetString();
}

std::pair<std::string, int> CrateFunctions::GetCratePoolAndDivisionFromCrateKey(std::string_view crateKey) const
{
    // Counts the pools passed over, not the key's position inside a pool's list. With two pools, a
    // key listed in the second gives 1, and a key listed in neither gives an empty name and 2.
    int place = 0;
    for (const auto& [pool, crateKeys] : m_tuning->crates->MatchWin->CrateKeyByPool) {
        if (IndexOf(crateKeys, crateKey) >= 0)
            return {pool, place};
        ++place;
    }
    return {"", place};
}

// `At` raises for an unknown crate, so a method that must not raise checks the id before it comes
// here. A known crate without rewards gives an empty record, which spares the callers a null
// check.
const CrateTuningData::CrateRewards& CrateFunctions::RewardsOf(std::string_view crateId) const
{
    // Static because the method returns a reference, which has to stay valid after the call.
    static const CrateTuningData::CrateRewards kNothing;
    const auto& rewards = m_tuning->crates->Crates.At(crateId).Rewards;
    return rewards ? *rewards : kNothing;
}

bool CrateFunctions::CheckIsTuned(std::string_view crateId) const
{
    if (m_tuning->crates->Crates.Contains(crateId))
        return true;
    Util::Debug::LogError(Format("Cannot get crate tuning for pool '{0}'.", crateId));
    return false;
}

GrantedRewards CrateFunctions::GetCrateGuaranteedRewards(std::string_view crateId) const
{
    // Has to come before `RewardsOf`, which would raise for this id instead of giving an empty
    // preview.
    if (!m_tuning->crates->Crates.Contains(crateId)) {
        Util::Debug::LogError(Format("Invalid crate id '{0}' used to access tuning", crateId));
        return {};
    }

    const CrateTuningData::CrateRewards& contents = RewardsOf(crateId);
    // Only what is certain goes into the preview. Random currency, chance tokens and chance cards
    // are left out, and have their own getters.
    GrantedRewards preview{.currency = contents.Currency,
                           .rewardId = std::string(crateId),
                           .crateVisualKey = GetCrateIconAssetId(crateId)};
    // Tokens go into the same bag as the currencies here, whereas the separate getters report the
    // two apart.
    for (const auto& [token, amount] : contents.Tokens)
        preview.currency.Set(token, amount);
    for (const auto& [batId, count] : contents.BatRewards)
        preview.AddBat(batId, count);
    for (const auto& [cardId, count] : GetGuaranteedCardsByCardId(crateId))
        preview.AddCard(cardId, false, count);
    return preview;
}

void CrateFunctions::GetCrateTokenGuaranteedReward(std::string_view crateId, CurrencyDict& tokens) const
{
    // For an unknown crate the caller's bag stays as it was, and the log is the only sign.
    if (CheckIsTuned(crateId))
        tokens.AddCurrency(RewardsOf(crateId).Tokens);
}

std::vector<CrateTuningData::ChanceTokenData> CrateFunctions::GetChanceTokens(std::string_view crateId) const
{
    if (!CheckIsTuned(crateId))
        return {};
    return RewardsOf(crateId).ChanceTokens;
}

void CrateFunctions::GetCrateCurrencyGuaranteedReward(std::string_view crateId, CurrencyDict& currency) const
{
    currency.AddCurrency(RewardsOf(crateId).Currency);
}

void CrateFunctions::GetCrateCurrencyRandomReward(std::string_view crateId, CurrencyDict& currency) const
{
    // A change of 0 brings the key in without altering an amount that the bag already holds. The
    // range itself is not read.
    for (const auto& [key, range] : RewardsOf(crateId).CurrencyRandom)
        currency.ChangeCurrency(key, 0);
}

void CrateFunctions::GetCrateBatRewards(std::string_view crateId, vtDictionary<std::string, int>& batRewards) const
{
    // A crate without bats leaves the caller's map alone. One map passed for several crates
    // therefore ends with the bats of the last crate that had some, not with their sum.
    if (const auto& bats = RewardsOf(crateId).BatRewards; !bats.empty())
        batRewards = bats;
}

std::vector<std::pair<std::string, int>> CrateFunctions::GetGuaranteedCardsByCardId(std::string_view crateId) const
{
    // Rewards can exist without a card section, which gives an empty list just as a crate without
    // rewards does.
    if (const auto& cards = RewardsOf(crateId).Cards)
        return cards->ByCardId;
    return {};
}

std::vector<CrateTuningData::ChanceCardsData> CrateFunctions::GetChanceCards(std::string_view crateId) const
{
    if (const auto& cards = RewardsOf(crateId).Cards)
        return cards->ChanceCards;
    return {};
}

int CrateFunctions::GetTotalCardCount(std::string_view crateId, bool includeTokens) const
{
    // The total is worked out by `crates_manager`, not summed here from the tuning.
    return crates_manager.Call("get_total_card_count", crateId, includeTokens).GetInt();
}

std::optional<GuaranteedCards> CrateFunctions::GetGuaranteedCardsByRarity(std::string_view crateId) const
{
    return crates_manager.Call("get_guaranteed_cards_by_rarity", crateId).GetRecord<GuaranteedCards>();
}

std::vector<GuaranteedEquipments::Equipment> CrateFunctions::GetGuaranteedEquipments(std::string_view crateId) const
{
    const Answer answer = crates_manager.Call("get_guaranteed_equipments", crateId);
    // An answer without a record becomes an empty list. The vector is returned by value, so it
    // does not depend on the temporary record.
    return answer.GetRecord<GuaranteedEquipments>().value_or(GuaranteedEquipments()).Equipments;
}

bool CrateFunctions::ContainsCardRarity(int division, CardRarities rarity) const
{
    // The rarity travels as the text of its number, so an enum value of 2 is sent as "2", while
    // the division is sent as a number.
    return crates_manager.Call("contains_card_rarity", division, ToText(static_cast<int>(rarity))).GetBool();
}

double CrateFunctions::GetLeagueCardBonus(int leagueIndex) const
{
    return At(m_tuning->crates->LeagueCardBonus, leagueIndex);
}

double CrateFunctions::GetLeagueCardBonus() const
{
    // The league is looked up at each call, so the bonus follows the player when the league
    // changes.
    return GetLeagueCardBonus(TeamLeaderboardStateData::GetCurrentLeagueIndex());
}

const CrateFunctions::DropTable* CrateFunctions::GetDropTableForLeague(int leagueIndex) const
{
    // The schedule is keyed by text, so league 3 is sought under "3". A table that is found
    // belongs to the tuning, and the caller must not free it.
    return m_tuning->crates->CrateRules->ClubLeagueDropSchedule.Find(ToText(leagueIndex));
}

int CrateFunctions::GetGuaranteeLegenedaryCount() const
{
    return crates_manager.Call("get_guarantee_legendary_count").GetInt();
}

int CrateFunctions::GetGuaranteeLegenedaryMax() const
{
    return crates_manager.Call("get_guarantee_legendary_max").GetInt();
}

} // namespace GameServer
