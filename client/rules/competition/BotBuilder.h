#pragma once

#include "client/Prelude.h"
#include "client/rules/core/random/vtRandom.h"
#include "client/rules/core/tuning/BotsTuningData.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/GrantedRewards.h"

namespace GameServer {

class GameStateApi;
struct OpponentStateData;

// Turns a fresh bot into a match for the player. One generator makes every draw, in the order of the steps.
class BotBuilder {
public:
    using CardIds = std::vector<std::string>;

    BotBuilder(OpponentStateData& bot, std::shared_ptr<const TuningData>, const GameStateApi& player, int division);

    void Build(const std::optional<CardIds>& loadout, int playerTeamLevel, bool canUseSpecialBat, int gamesPlayed);

private:
    // The cards that may play one position.
    struct Candidates {
        CardIds cheapest;
        // By ascending salary.
        CardIds upgrades;
    };

    void ChooseNameAndTeamLevel(int playerTeamLevel, int gamesPlayed);
    void TakeLoadout(const CardIds&);
    void DrawDeck();
    std::vector<Candidates> FindCandidates() const;
    Candidates CandidatesFor(CardFieldPosition, int64_t playerMaxTrophies) const;
    bool IsBlacklisted(const std::string& cardId, int64_t playerMaxTrophies) const;
    void FieldCheapestCards(std::vector<Candidates>&);
    int SalaryCap() const;
    void UpgradeWithinCap(std::vector<Candidates>&);
    void DrawCardLevels();
    void Field(int position, const std::string& cardId);
    void SaveDeck();
    void DrawTrophies();
    void DrawBat();

    OpponentStateData& m_bot;
    const Section<const TuningData> m_tuning;
    const GameStateApi& m_player;
    const CardFunctions m_cards;
    const int m_division;
    const int64_t m_playerTrophies;
    const CardIds m_playerDeck;
    // The levels tuned for the player's trophies. Null when the bot follows the player's own levels instead.
    const BotsTuningData::DivisionToLevelBucket* const m_bucket;

    vtRandom m_random;
    CardIds m_deck;
    GrantedRewards m_granted;
};

} // namespace GameServer
