#include "client/rules/competition/OpponentReadFunctions.h"

#include "client/rules/core/state/BatStateData.h"
#include "client/rules/core/state/CardsStateData.h"
#include "client/rules/core/state/CosmeticsStateData.h"
#include "client/rules/core/state/EmotesStateData.h"
#include "client/rules/core/state/EquipmentStateData.h"
#include "client/rules/core/state/MatchInputStateData.h"
#include "client/rules/core/state/SeasonPassStateData.h"
#include "client/rules/core/state/SocialStateData.h"
#include "client/rules/core/state/TrophyStateData.h"
#include "client/rules/core/state/UserData.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "engine/base/Lists.h"

namespace GameServer {

std::string OpponentBatFunctions::TryConsumeBatAndEquip(std::string_view equippedBat) const
{
    const BatFunctions catalogue(m_tuning);
    const std::string& defaultBat = catalogue.GetDefaultBat(false);
    BatStateData& bats = *m_opGs->Bats;

    const bool isConsumed = equippedBat != defaultBat && m_tuning->bats->BatConsumables.Contains(equippedBat) &&
                            bats.ConsumeBat(equippedBat, 1);
    bats.LastUsedBat = isConsumed ? equippedBat : defaultBat;
    if (!isConsumed || !bats.CanConsumeBat(bats.LastUsedBat, 1))
        bats.SetActiveBat(defaultBat);
    return bats.LastUsedBat;
}

std::string OpponentBatFunctions::GetActiveBat() const
{
    return m_opGs->Bats->ActiveBat;
}

int OpponentCardFunctions::GetTeamLevel() const
{
    return m_opGs->Cards->CardUpgradeProgress.XP.Level;
}

std::vector<std::string> OpponentCardFunctions::ActiveDeckCards() const
{
    return At(m_opGs->Cards->Decks, m_opGs->Cards->ActiveDeck);
}

std::vector<std::string> OpponentCardFunctions::GetSavedBattingOrder() const
{
    return m_opGs->Cards->ActiveBattingOrder;
}

std::vector<std::string> OpponentCardFunctions::BattingOrder() const
{
    std::vector<std::string> order = GetSavedBattingOrder();
    if (order.empty())
        for (const int position : m_opGs->Cards->BattingOrder)
            order.push_back(GetActiveCardByPosition(static_cast<CardFieldPosition>(position)));
    return order;
}

std::string OpponentCardFunctions::GetActiveCardByPosition(CardFieldPosition position) const
{
    const std::vector<std::string> deck = ActiveDeckCards();
    return At(deck, static_cast<int>(position));
}

int OpponentCardFunctions::GetCardLevel(std::string_view cardId) const
{
    return m_opGs->Cards->Owned.ValueOr(cardId, {}).Level;
}

int OpponentCardFunctions::GetFielderCountFromTeamLevel() const
{
    return CardFunctions(m_tuning).GetFielderCountFromTeamLevel(GetTeamLevel());
}

std::string OpponentCosmeticsFunctions::GetActive(CosmeticType type) const
{
    if (type == CosmeticType::HomeRunCelebrations)
        return m_opGs->Cosmetics->ActiveHomeRun;
    if (type == CosmeticType::BallTrails)
        return m_opGs->Cosmetics->ActiveBallTrail;
    throw ArgumentError("Unable to GetActive for unsupported cosmetic type " + EnumName(type) + ".");
}

std::vector<std::string> OpponentEmotesFunctions::GetActiveEmotes() const
{
    return m_opGs->Emotes->Active;
}

std::string OpponentEquipmentFunctions::GetEquipmentByType(EquipmentType type) const
{
    return m_opGs->Equipment->ActiveEquipment.At(type);
}

int OpponentEquipmentFunctions::GetEquipmentLevelByType(EquipmentType type) const
{
    return m_opGs->Equipment->ActiveEquipmentLevels.At(type);
}

std::pair<int64_t, int64_t> OpponentMatchFunctions::GetTrophyWorldProgress(int worldIndex) const
{
    const int64_t most = At(m_tuning->rank->MaxTrophies, worldIndex);
    const std::vector<int64_t>& progress = m_opGs->Trophies->TrophyProgressByWorld;
    return {worldIndex < std::ssize(progress) ? progress[worldIndex] : 0, most};
}

bool OpponentMatchFunctions::HasMatchInProgress() const
{
    return m_opGs->MatchInput && m_opGs->MatchInput->matchType != "PRACTICE";
}

MatchRecord OpponentMatchFunctions::GetMatchRecord() const
{
    return m_opGs->MatchResult->result;
}

IMatchFunctions::AllTimeRecords OpponentMatchFunctions::Records() const
{
    return m_opGs->MatchResult->allTimeRecords;
}

IMatchFunctions::CareerStats OpponentMatchFunctions::BatterCareer() const
{
    return m_opGs->MatchResult->batterCareerStats;
}

IMatchFunctions::CareerStats OpponentMatchFunctions::PitcherCareer() const
{
    return m_opGs->MatchResult->pitcherCareerStats;
}

bool OpponentSeasonPassFunctions::HasPurchasedSeasonPass() const
{
    return m_opGs->SeasonPass->SeasonPassPurchased;
}

std::string OpponentSocialFunctions::GetFacebookId() const
{
    return m_opGs->Social->social_ids.ValueOr("facebook", "");
}

int64_t OpponentTrophyFunctions::GetTrophyCount() const
{
    return m_opGs->Currency->balance.ValueOr("Trophy", 0);
}

std::vector<int64_t> OpponentTrophyFunctions::GetTrophyProgressByWorld() const
{
    return m_opGs->Trophies->TrophyProgressByWorld;
}

std::string OpponentUserFunctions::GetName() const
{
    return m_opGs->User->Id;
}

std::pair<ProfileType, std::string> OpponentUserFunctions::GetProfilePicture() const
{
    return UserFunctions::ParseProfilePicture(m_opGs->User->ProfilePicture);
}

std::string OpponentUserFunctions::GetProfilePortrait() const
{
    return m_opGs->User->ProfilePortrait;
}

std::string OpponentUserFunctions::GetAnalyticsId() const
{
    return m_opGs->User->AnalyticsId;
}

bool OpponentUserFunctions::HasChangedName() const
{
    return m_opGs->User->HasChangedName;
}

} // namespace GameServer
