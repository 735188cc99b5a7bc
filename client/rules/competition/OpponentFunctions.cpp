#include "client/rules/competition/OpponentFunctions.h"

#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/competition/BotBuilder.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/MatchPlayer.h"
#include "client/rules/competition/OpponentReadFunctions.h"
#include "client/rules/competition/OpponentSetup.h"
#include "client/rules/competition/RewardFunctions.h"
#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/GameStateApi.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/commands/MatchResults.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/rules/core/state/BatStateData.h"
#include "client/rules/core/state/BoostsStateData.h"
#include "client/rules/core/state/CosmeticsStateData.h"
#include "client/rules/core/state/EmotesStateData.h"
#include "client/rules/core/state/EquipmentStateData.h"
#include "client/rules/core/state/MatchInputStateData.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/core/state/SeasonPassStateData.h"
#include "client/rules/core/state/TrophyStateData.h"
#include "client/rules/core/state/UserData.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/data/JsonMapping.h"

namespace GameServer {

namespace {

// From its division on, until the next row's.
constexpr struct BotTier {
    int firstDivision;
    float higherTeamLevelChance;
    float lowerTeamLevelChance;
    // The others are named like a player who has not chosen a name.
    float botNameChance;
} kBotTiers[] = {
    {0, 0, 0.5f, 0},
    {2, 0.3f, 0.3f, 0.5f},
    {4, 0.5f, 0.2f, 0.9f},
    {6, 0, 0, 1},
};

const BotTier& TierOf(int division)
{
    const BotTier* tier = kBotTiers;
    for (const BotTier& candidate : kBotTiers)
        if (candidate.firstDivision <= division)
            tier = &candidate;
    return *tier;
}

// What is certain takes no draw.
bool Happens(vtRandom& random, float chance)
{
    return chance >= 1 || (chance > 0 && random.NextFloat() < chance);
}

template<class Value>
void TakeIfSent(Value& own, const Value& sent)
{
    if (!sent.empty())
        own = sent;
}

// Another player's game wrote the team's record, and may know things that this one does not.
void DropUnknownLooks(const std::shared_ptr<OpponentStateData>& opponent,
                      const std::shared_ptr<const TuningData>& tuning)
{
    const auto equipment = OpponentEquipmentFunctions::Create(opponent, tuning);
    const MatchPlayer known = MatchPlayer{.activeEquipment = equipment.GetAllEquipment(),
                                          .activeEquipmentLevels = equipment.GetAllEquipmentLevels(),
                                          .profilePicture = opponent->User->ProfilePicture,
                                          .profilePortrait = opponent->User->ProfilePortrait,
                                          .activeHomeRun = opponent->Cosmetics->ActiveHomeRun,
                                          .activeBallTrail = opponent->Cosmetics->ActiveBallTrail}
                                  .Checked(tuning);
    opponent->Equipment->SetActiveEquipment(known.activeEquipment);
    opponent->Equipment->SetActiveEquipmentLevels(known.activeEquipmentLevels);
    opponent->User->ProfilePicture = known.profilePicture;
    opponent->User->ProfilePortrait = known.profilePortrait;
    opponent->Cosmetics->ActiveHomeRun = known.activeHomeRun;
    opponent->Cosmetics->ActiveBallTrail = known.activeBallTrail;
}

// A profile's deck may be out of date, and gear favours cards by their place in the deck, which goes by position.
void TakeLineUp(CardsStateData& cards, const MatchPlayer& peer, const CardFunctions& catalogue)
{
    std::vector<std::string> deck = cards.ActiveBattingOrder = peer.battingOrder;
    deck.push_back(peer.pitcher);
    for (size_t place = 0; place < deck.size(); ++place) {
        CardsStateData::Card card = cards.Owned.ValueOr(deck[place], {});
        card.CardId = deck[place];
        card.Level = place < peer.battingOrder.size() ? peer.battingOrderLevels[place] : peer.pitcherLevel;
        cards.Owned.Set(deck[place], card);
    }
    SortBy(deck, [&](const std::string& cardId) { return catalogue.GetCardFieldPosition(cardId); });
    At(cards.Decks, cards.ActiveDeck) = deck;
}

} // namespace

void OpponentFunctions::Create() const
{
    m_opGs->Init(*m_tuning);
    m_opGs->User->Id = "bot";
    m_opGs->User->AnalyticsId = "botid";
    m_opGs->Currency->AddToBalance(m_tuning->rank->StartingCurrency);
    OpponentSetup::ResetBattingOrder(*m_opGs);

    CardsStateData& cards = *m_opGs->Cards;
    GrantedRewards granted;
    for (const std::string& cardId : m_tuning->cards->StarterCards)
        RewardFunctions::GrantCard(cards, *m_tuning->cards, cardId, 1, granted);

    CardIds& deck = At(cards.Decks, cards.ActiveDeck);
    const CardFunctions catalogue(m_tuning);
    for (int position = 0; position < static_cast<int>(CardFieldPosition::Count); ++position) {
        const CardIds& candidates = catalogue.GetCardListForPosition(static_cast<CardFieldPosition>(position));
        const auto owned = std::ranges::find_if(candidates, [&](const auto& id) { return cards.Owned.Contains(id); });
        if (owned != candidates.end())
            deck.push_back(*owned);
    }
    cards.ActiveBattingOrder = deck;
}

void OpponentFunctions::CreateNewBotGameState(const std::optional<CardIds>& loadout, const GameStateApi& userApi,
                                              int oppDivision, int oppTeamLevel,
                                              const std::optional<MatchRecord>& /*record*/, bool canUseSpecialBat,
                                              int currentGamesPlayed) const
{
    Create();
    BotBuilder(*m_opGs, m_tuning, userApi, oppDivision)
        .Build(loadout, oppTeamLevel, canUseSpecialBat, currentGamesPlayed);
}

void OpponentFunctions::SetBotName(int oppDivision, OpponentStateData& opGs, vtRandom& random, const TuningData& tuning,
                                   float& higherTeamLevelChance, float& lowerTeamLevelChance)
{
    const BotTier& tier = TierOf(oppDivision);
    higherTeamLevelChance = tier.higherTeamLevelChance;
    lowerTeamLevelChance = tier.lowerTeamLevelChance;
    opGs.User->Id = Happens(random, tier.botNameChance) ? RandomExtensions::Choice(random, tuning.bots->DynamicBotNames)
                                                        : Format("Player_{0:D10}", random.Next(1073741823, 2147483647));
}

void OpponentFunctions::CreateOpponentFromMatchmakeResult(const std::shared_ptr<MatchmakeTeamData>& team,
                                                          bool useGhostTeamName, int worldIndex,
                                                          const GameStateApi& userApi, int currentMatchCount) const
{
    if (!team)
        throw InvalidCommandException("Matchmaking named no team.");

    if (m_tuning->bots->GenerateBotData) {
        CreateNewBotGameState({}, userApi, worldIndex, userApi.Cards().GetTeamLevel(), {},
                              userApi.Bats().CanEquipSpecialBats(), currentMatchCount);
        OpponentSetup::TakeIdentity(*m_opGs, *team);
        OpponentSetup::TakeEmotes(*m_opGs, *team);
    } else {
        TeamInfoFunctions(m_tuning).CreateGameState(*team, userApi, m_opGs);
        // Its profile shows this document from now on. A bot's would hide all that the team has done.
        TeamInfoFunctions::UpdateLeaderboardTeamInfo(team, m_opGs);
    }
    DropUnknownLooks(m_opGs, m_tuning);

    if (useGhostTeamName)
        return;
    vtRandom random;
    float unusedChance = 0;
    SetBotName(worldIndex, *m_opGs, random, *m_tuning, unusedChance, unusedChance);
}

void OpponentFunctions::AssignMatchmakeTeamData(const MatchmakeTeamData& team, const GameStateApi& userApi) const
{
    OpponentSetup::TakeSquad(*m_opGs, team);
    OpponentSetup::TakeIdentity(*m_opGs, team);
    DropUnknownLooks(m_opGs, m_tuning);
    OpponentSetup::FundEntryFees(*m_opGs, userApi);
}

void OpponentFunctions::UpdateMatchmakeMatchPlayerData(const MatchPlayer& matchPlayer, const GameStateApi&) const
{
    const MatchPlayer peer = matchPlayer.Checked(m_tuning);
    TakeIfSent(m_opGs->User->Id, peer.name);
    TakeIfSent(m_opGs->User->ProfilePicture, peer.profilePicture);
    TakeIfSent(m_opGs->User->ProfilePortrait, peer.profilePortrait);
    TakeIfSent(m_opGs->Emotes->Active, peer.emotes);
    TakeIfSent(m_opGs->Cosmetics->ActiveHomeRun, peer.activeHomeRun);
    TakeIfSent(m_opGs->Cosmetics->ActiveBallTrail, peer.activeBallTrail);
    m_opGs->SeasonPass->SeasonPassPurchased = peer.hasSeasonPass;

    TakeIfSent(m_opGs->Trophies->TrophyProgressByWorld, peer.trophiesPerWorld);
    if (peer.trophies != 0)
        m_opGs->Trophies->Max = peer.trophies;
    m_opGs->Currency->balance.Set("Trophy", m_opGs->Trophies->Max);

    TakeLineUp(*m_opGs->Cards, peer, CardFunctions(m_tuning));
    TakeIfSent(m_opGs->Bats->ActiveBat, peer.equippedBat);
    m_opGs->Equipment->SetActiveEquipment(peer.activeEquipment);
    m_opGs->Equipment->SetActiveEquipmentLevels(peer.activeEquipmentLevels);
    if (!peer.activeBoosts.empty()) {
        m_opGs->Boosts->Offensive = peer.activeBoosts[0];
        m_opGs->Boosts->Defensive = peer.activeBoosts[1];
    }
}

void OpponentFunctions::AssignUnknownPlayerIdentity(std::string userId) const
{
    m_opGs->User->Id = std::move(userId);
    m_opGs->Trophies->TrophyProgressByWorld.clear();
    m_opGs->Trophies->Max = 0;
}

bool OpponentFunctions::UpdatePlayerName(std::string_view name) const
{
    if (name.empty())
        return false;
    m_opGs->User->Id = MatchPlayer::CutName(name);
    m_opGs->User->HasChangedName = true;
    return true;
}

void OpponentFunctions::SetDeckContents(const CardIds& cardIds) const
{
    CardsStateData& cards = *m_opGs->Cards;
    for (const std::string& cardId : cardIds) {
        if (!cards.Owned.Contains(cardId)) {
            Util::Debug::LogError("[OpponentFunctions] SetDeckContents - Card " + cardId + " not owned.");
            return;
        }
    }
    At(cards.Decks, cards.ActiveDeck) = cardIds;
}

void OpponentFunctions::Debug_GiveMatchCurrency(int divisionIndex) const
{
    const MatchFunctions match(m_tuning);
    m_opGs->Currency->balance.ChangeCurrency(match.GetEntryFeeCurrencyType(), match.GetEntryFee(divisionIndex));
}

void OpponentFunctions::StartMatchForOpponent(std::string opponentId, std::string_view equippedBat,
                                              const Json& matchInput) const
{
    m_opGs->MatchInput =
        std::make_shared<MatchInputStateData>(ReadJson<MatchInputStateData>(matchInput, Dialect::Plain));
    m_opGs->MatchInput->opponentId = std::move(opponentId);
    OpponentBatFunctions(m_opGs, m_tuning).TryConsumeBatAndEquip(equippedBat);
}

MatchResults OpponentFunctions::EndMatchForOpponent(const MatchResults& userMatchResults) const
{
    MatchResults results = userMatchResults;
    results.rewards = std::exchange(results.opponent.rewards, {});
    results.medals = results.opponent.medals;
    results.matchWinCrateReward.reset();
    results.bonusRewardOffer.reset();
    results.regainTrophyOffer.reset();
    results.tournamentData.reset();

    m_opGs->Currency->AddToBalance(results.rewards.currency);
    // The bonus is on the coins won, so only a winner has one.
    const bool hasWon = results.rewards.currency.ValueOr("Regular", 0) > 0;
    if (hasWon && m_opGs->MatchInput && m_opGs->MatchInput->opType == OpsTuningType::BatTournament)
        AddBatTournamentBonus(results);
    return results;
}

void OpponentFunctions::AddBatTournamentBonus(MatchResults& results) const
{
    const MatchInputStateData& input = *m_opGs->MatchInput;
    const std::string& bat = m_opGs->Bats->LastUsedBat;
    const BatTournamentFunctions tournament(m_tuning);
    const float bonus = tournament.GetBatBonusCoins(input.opKey, bat, false);
    const auto coins = RoundTowardZero<int64_t>(bonus * static_cast<float>(input.wager.ValueOr("Regular", 0)) + 0.5f);

    results.batTournamentData = {.batId = bat,
                                 .batRewardBonus = bonus,
                                 .bonusCoins = coins,
                                 .rewardGroup = tournament.GetBatBonusRewardLevel(input.opKey, bat, bonus)};
    results.rewards.currency.ChangeCurrency("Regular", coins);
    m_opGs->MatchResult->allTimeRecords.CoinsWon += coins;
}

} // namespace GameServer
