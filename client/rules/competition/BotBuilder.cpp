#include "client/rules/competition/BotBuilder.h"

#include "client/rules/competition/OpponentFunctions.h"
#include "client/rules/competition/OpponentSetup.h"
#include "client/rules/competition/RewardFunctions.h"
#include "client/rules/core/GameStateApi.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/rules/core/state/BatStateData.h"
#include "client/rules/core/state/BoostsStateData.h"
#include "client/rules/core/state/EmotesStateData.h"
#include "client/rules/core/state/TrophyStateData.h"
#include "client/rules/core/state/UserData.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "client/rules/core/tuning/GameTuningData.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"

namespace GameServer {

namespace {

using namespace RandomExtensions;

constexpr int kPositions = static_cast<int>(CardFieldPosition::Count);
constexpr int kLeastSalaryCap = 40;
constexpr int kUpgradeAttempts = 3 * kPositions;
constexpr int kFirstDivisionWithoutBeginners = 2;
constexpr int kFirstDivisionWithOwnCap = 4;
constexpr int kFirstDivisionWithPitcherUpgrade = 8;

// How many levels a card's rarity is worth. Without tuned levels, a bot's cards gather around the sum below.
constexpr std::array kRarityLevelMap{0, 0, 3, 6, 9};
constexpr int kUsualNormalizedLevel = 8;

// The player's first four opponents are always the same.
constexpr struct {
    const char* name;
    const char* analyticsId;
} kFirstOpponents[] = {
    {"OTIS", "FIRST_OPPONENT"},
    {"WESLEY", "SECOND_OPPONENT"},
    {"CALEB", "THIRD_OPPONENT"},
    {"NEAL", "FOURTH_OPPONENT"},
};

const BotsTuningData::DivisionToLevelBucket* BucketFor(const BotsTuningData& bots, int64_t trophies)
{
    if (!bots.ShouldDoTrophyToManagerLevelMapping)
        return nullptr;
    const auto& buckets = bots.TrophyCountToManagerLevelMapping;
    const auto* chosen = &Last(buckets);
    for (size_t i = 0; i + 1 < buckets.size(); ++i)
        if (buckets[i].trophy_bucket <= trophies && trophies < buckets[i + 1].trophy_bucket)
            chosen = &buckets[i];
    return chosen;
}

// Unlike std::clamp it takes a range that is empty, and then gives its lower end.
template<class Number>
Number Within(Number value, Number lowest, Number highest)
{
    return std::max(lowest, std::min(value, highest));
}

} // namespace

BotBuilder::BotBuilder(OpponentStateData& bot, std::shared_ptr<const TuningData> tuning, const GameStateApi& player,
                       int division)
    : m_bot(bot)
    , m_tuning(std::move(tuning))
    , m_player(player)
    , m_cards(m_tuning)
    , m_division(division)
    , m_playerTrophies(player.Trophies().GetTrophyCount())
    , m_playerDeck(player.Cards().ActiveDeckCards())
    , m_bucket(BucketFor(*m_tuning->bots, m_playerTrophies))
    , m_deck(m_playerDeck)
{}

void BotBuilder::Build(const std::optional<CardIds>& loadout, int playerTeamLevel, bool canUseSpecialBat,
                       int gamesPlayed)
{
    ChooseNameAndTeamLevel(playerTeamLevel, gamesPlayed);
    if (loadout)
        TakeLoadout(*loadout);
    else
        DrawDeck();
    SaveDeck();
    // Its pitcher's face, until it is given another team's.
    m_bot.User->ProfilePicture = m_deck.front();
    DrawTrophies();
    OpponentSetup::FundEntryFees(m_bot, m_player);
    if (canUseSpecialBat)
        DrawBat();
    m_bot.Emotes->SetDefault();
    m_bot.Boosts->SetDefault();
}

void BotBuilder::ChooseNameAndTeamLevel(int playerTeamLevel, int gamesPlayed)
{
    float higherChance = 0;
    float lowerChance = 0;
    if (gamesPlayed >= 1 && gamesPlayed <= std::ssize(kFirstOpponents)) {
        m_bot.User->Id = kFirstOpponents[gamesPlayed - 1].name;
        m_bot.User->AnalyticsId = kFirstOpponents[gamesPlayed - 1].analyticsId;
    } else {
        OpponentFunctions::SetBotName(m_division, m_bot, m_random, *m_tuning, higherChance, lowerChance);
    }

    int level = playerTeamLevel;
    if (m_bucket)
        level = Choice(m_random, m_bucket->manager_level);
    else if (const float draw = m_random.NextFloat(); draw < higherChance)
        ++level;
    else if (draw < lowerChance)
        --level;
    m_bot.Cards->CardUpgradeProgress.XP.Level = Within(level, 0, m_cards.GetTeamLevelCount() - 1);
}

void BotBuilder::TakeLoadout(const CardIds& loadout)
{
    for (int position = 0; position < std::ssize(loadout); ++position)
        Field(position, loadout[position]);
}

void BotBuilder::DrawDeck()
{
    std::vector<Candidates> candidates = FindCandidates();
    FieldCheapestCards(candidates);
    UpgradeWithinCap(candidates);
    DrawCardLevels();
}

std::vector<BotBuilder::Candidates> BotBuilder::FindCandidates() const
{
    const int64_t playerMaxTrophies = m_player.Trophies().GetMaxTrophyCount();
    std::vector<Candidates> candidates;
    for (int position = 0; position < kPositions; ++position)
        candidates.push_back(CandidatesFor(static_cast<CardFieldPosition>(position), playerMaxTrophies));
    return candidates;
}

BotBuilder::Candidates BotBuilder::CandidatesFor(CardFieldPosition position, int64_t playerMaxTrophies) const
{
    const int minRarity = At(m_tuning->rank->MinPlayerRankByPos, m_division).ValueOr(EnumName(position), 0);
    CardIds eligible = m_cards.GenerateCardsAvailableAtDivisionForPosition(
        m_division, position, m_division >= kFirstDivisionWithoutBeginners, false);
    std::erase_if(eligible, [&](const std::string& cardId) {
        return static_cast<int>(m_cards.GetCardRarity(cardId)) < minRarity || IsBlacklisted(cardId, playerMaxTrophies);
    });
    if (eligible.empty()) {
        Util::Debug::Log("cheapestByPosition.Count == 0 adding " + EnumName(position));
        return {.cheapest = m_cards.GenerateCardsAvailableAtDivisionForPosition(m_division, position, false, true)};
    }

    SortBy(eligible, [&](const std::string& cardId) { return m_cards.GetCardSalaryCost(cardId); });
    std::string cheapest = TakeAt(eligible, 0);
    return {.cheapest = {std::move(cheapest)}, .upgrades = std::move(eligible)};
}

bool BotBuilder::IsBlacklisted(const std::string& cardId, int64_t playerMaxTrophies) const
{
    bool isListed = IndexOf(m_tuning->bots->PlayerBlacklist, cardId) >= 0;
    if (const auto& byDivision = m_tuning->rank->PlayerBlacklist; m_division < std::ssize(byDivision))
        for (const auto& [listedId, untilTrophies] : byDivision[m_division])
            isListed |= listedId == cardId && playerMaxTrophies <= untilTrophies;
    if (isListed)
        Util::Debug::Log(Format("{0} blacklisted from Div{1} MaxTrophy = {2}", cardId, m_division, playerMaxTrophies));
    return isListed;
}

void BotBuilder::FieldCheapestCards(std::vector<Candidates>& candidates)
{
    CardIds mine = m_playerDeck;
    Shuffle(m_random, mine);
    for (const std::string& cardId : mine) {
        const CardFieldPosition position = m_cards.GetCardFieldPosition(cardId);
        CardIds& cheapest = At(candidates, static_cast<int>(position)).cheapest;
        Util::Debug::Log(Format("TakeItem {0} Count={1}", position, cheapest.size()));
        Field(static_cast<int>(position), TakeItem(m_random, cheapest));
    }
}

// Against a beginner the bot spends no more than the player does.
int BotBuilder::SalaryCap() const
{
    const int playerCost = m_cards.GetSalaryCostForDeck(m_playerDeck);
    const bool followsPlayer = m_bucket ? playerCost < m_cards.GetSalaryCap(0) : m_division < kFirstDivisionWithOwnCap;
    if (followsPlayer)
        return std::max(playerCost, kLeastSalaryCap);
    return m_cards.GetSalaryCap(m_tuning->game->UseStadiumSalaryCap ? m_bot.Trophies->CurrentWorldIndex
                                                                    : m_bot.Cards->CardUpgradeProgress.XP.Level);
}

void BotBuilder::UpgradeWithinCap(std::vector<Candidates>& candidates)
{
    int room = SalaryCap() - m_cards.GetSalaryCostForDeck(m_deck);
    for (int attempt = 0; attempt < kUpgradeAttempts; ++attempt) {
        const bool isPitchersTurn = attempt == 0 && m_division >= kFirstDivisionWithPitcherUpgrade;
        const int position = isPitchersTurn ? 0 : m_random.Next(0, kPositions);
        if (candidates[position].upgrades.empty())
            continue;

        const std::string cardId = TakeItem(m_random, candidates[position].upgrades);
        const int raise = m_cards.GetCardSalaryCost(cardId) - m_cards.GetCardSalaryCost(At(m_deck, position));
        if (raise >= 1 && raise <= room) {
            Field(position, cardId);
            room -= raise;
        }
    }
}

void BotBuilder::DrawCardLevels()
{
    const bool isTuned = m_bucket && !m_bucket->card_level.empty();
    int playersBest = 0;
    if (!isTuned)
        for (const std::string& cardId : m_playerDeck)
            playersBest = std::max(playersBest, m_player.Cards().GetCardLevel(cardId));

    for (const std::string& cardId : m_deck) {
        const int rarity = static_cast<int>(m_cards.GetCardRarity(cardId));
        const int topLevel = m_cards.GetCardMax(static_cast<CardRarities>(rarity));
        int& level = m_bot.Cards->Owned.At(cardId).Level;
        if (isTuned) {
            const int usual = At(m_bucket->card_level, rarity);
            const int variance = At(m_bucket->card_level_variance, rarity);
            level = m_random.Next(Within(usual - variance, 1, topLevel), Within(usual + variance, 1, topLevel) + 1);
        } else {
            const int usual = kUsualNormalizedLevel - At(kRarityLevelMap, rarity);
            level = Within(usual + RoundHalfToEven(m_random.NextGauss(0.0f, 1.0f)), 1, std::min(playersBest, topLevel));
        }
    }
}

void BotBuilder::Field(int position, const std::string& cardId)
{
    RewardFunctions::GrantCard(*m_bot.Cards, *m_tuning->cards, cardId, 1, m_granted);
    At(m_deck, position) = cardId;
}

void BotBuilder::SaveDeck()
{
    CardsStateData& cards = *m_bot.Cards;
    At(cards.Decks, cards.ActiveDeck) = m_deck;
    cards.ActiveBattingOrder = m_deck;
    std::erase_if(cards.ActiveBattingOrder, [&](const std::string& cardId) {
        return m_cards.GetCardFieldPosition(cardId) == CardFieldPosition::Pitcher;
    });
}

void BotBuilder::DrawTrophies()
{
    const auto mean = static_cast<float>(m_playerTrophies);
    int64_t left = std::max<int64_t>(RoundTowardZero<int64_t>(m_random.NextGauss(mean, mean * 0.1f)), 0);

    // The worlds fill in their order, and what none has room for is dropped.
    TrophyStateData& trophies = *m_bot.Trophies;
    trophies.TrophyProgressByWorld.clear();
    for (const int64_t room : m_tuning->rank->MaxTrophies) {
        const int64_t inWorld = std::min(left, room);
        trophies.TrophyProgressByWorld.push_back(inWorld);
        trophies.Max += inWorld;
        left -= inWorld;
    }
    if (trophies.Max > 0)
        trophies.CurrentWorldIndex = TrophyFunctions(m_tuning).GetWorldIndex(trophies.Max);
    m_bot.Currency->SetBalance({{"Trophy", trophies.Max}});
}

void BotBuilder::DrawBat()
{
    for (const std::string& batId : DiscretePDF(m_random, m_tuning->bots->EquippedBatWeights, 1)) {
        if (batId != m_tuning->bats->DefaultBat->Id)
            m_bot.Bats->AddBats(batId, 1, false);
        m_bot.Bats->SetActiveBat(batId);
    }
}

} // namespace GameServer
