#include "client/rules/competition/BotBuilder.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/OpponentFunctions.h"
#include "client/rules/competition/OpponentReadFunctions.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/state/BatStateData.h"
#include "client/rules/core/state/CardsStateData.h"
#include "client/rules/core/state/TrophyStateData.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "client/rules/core/util/Debug.h"
#include "engine/base/Lists.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Soak.h"

#include <gmock/gmock.h>

#include <numeric>
#include <set>

namespace GameServer {
namespace {

using namespace testing;

using CardIds = std::vector<std::string>;

struct Bots : Test, RulesStage {
    Bots() { Util::Debug::output = {}; }

    // Time is the seed, so each frame has another bot.
    void Build(int world, int gamesPlayed = 9, const std::optional<CardIds>& loadout = {})
    {
        Frame();
        OpponentFunctions(bot, tuning).CreateNewBotGameState(loadout, api, world, playerLevel, {}, true, gamesPlayed);
    }

    void ExpectLegalDeck(int world) const
    {
        const CardIds deck = cards.ActiveDeckCards();
        ASSERT_EQ(deck.size(), 10u);
        for (int position = 0; position < 10; ++position) {
            const std::string& id = deck[position];
            const CardsTuningData::CardDef& card = tuning->cards->Cards.At(id);
            EXPECT_TRUE(card.Enabled && card.Position == position && card.Division <= world) << id;
            EXPECT_THAT(bot->Cards->Owned.At(id).Level,
                        AllOf(Ge(1), Le(catalogue.GetCardMax(catalogue.GetCardRarity(id)))));
        }
        EXPECT_EQ(cards.BattingOrder(), CardIds(deck.begin() + 1, deck.end()));
        EXPECT_THAT(cards.GetTeamLevel(), AllOf(Ge(0), Lt(catalogue.GetTeamLevelCount())));
    }

    int Salaries() const { return catalogue.GetSalaryCostForDeck(cards.ActiveDeckCards()); }

    int playerLevel = 5;
    BotsTuningData& bots = *tuning->bots;
    RankTuningData& rank = *tuning->rank;
    const std::shared_ptr<OpponentStateData> bot = std::make_shared<OpponentStateData>();
    const OpponentCardFunctions cards{bot, tuning};
    const OpponentUserFunctions user = OpponentUserFunctions::Create(bot);
    const CardFunctions catalogue = api.Cards();
};

TEST_F(Bots, SoakEveryTrophyCountMeetsALegalBot)
{
    const int64_t allTrophies = std::accumulate(rank.MaxTrophies.begin(), rank.MaxTrophies.end(), int64_t{0});
    // Each grant is saved, which is slow: only the long run takes every count.
    const int64_t step = std::max<int64_t>(allTrophies / SoakCount(160), 1);
    for (int64_t trophies = 0; trophies <= allTrophies && !HasFailure(); trophies += step) {
        SCOPED_TRACE(trophies);
        ASSERT_EQ(api.Trophies().GetTrophyCount(), trophies);
        const int world = api.Trophies().GetCurrentWorldIndex();
        for (int round = 0; round < 2; ++round) {
            Build(world);
            ExpectLegalDeck(world);
            const int64_t count = OpponentTrophyFunctions(bot, tuning).GetTrophyCount();
            const std::vector<int64_t>& progress = bot->Trophies->TrophyProgressByWorld;
            EXPECT_THAT(count, AllOf(Ge(trophies / 3), Le(std::min(2 * trophies, allTrophies))));
            EXPECT_EQ(std::accumulate(progress.begin(), progress.end(), int64_t{0}), count);
            EXPECT_THAT(progress, Pointwise(Le(), rank.MaxTrophies));
            EXPECT_EQ(bot->Trophies->CurrentWorldIndex, count > 0 ? api.Trophies().GetWorldIndex(count) : 0);
        }
        Do("Debug_GrantCurrency", "Trophy", std::to_string(step));
    }
}

TEST_F(Bots, TheEdgesOfTheTuningStillGiveALegalDeck)
{
    const std::pair<const char*, std::function<void()>> edges[] = {
        {"as shipped", [] {}},
        {"no blacklists", [&] { rank.PlayerBlacklist.clear(); }},
        {"no bats", [&] { bots.EquippedBatWeights.clear(); }},
        {"no least rarities", [&] { std::ranges::fill(rank.MinPlayerRankByPos, vtDictionary<std::string, int>()); }},
        {"levels beyond the top",
         [&] { bots.TrophyCountToManagerLevelMapping = {{0, {99}, {50, 50, 50, 50, 50}, {1, 1, 1, 1, 1}}}; }},
        {"no card levels", [&] { bots.TrophyCountToManagerLevelMapping = {{0, {-3}}}; }},
        {"no mapping", [&] { bots.ShouldDoTrophyToManagerLevelMapping = false; }},
        {"every card banned", [&] { bots.PlayerBlacklist = tuning->cards->CardsInOrder; }},
    };
    for (const auto& [edge, change] : edges) {
        change();
        for (const int world : {0, static_cast<int>(rank.MaxTrophies.size()) - 1}) {
            SCOPED_TRACE(testing::Message() << edge << ", world " << world);
            Build(world);
            ExpectLegalDeck(world);
        }
    }
    EXPECT_EQ(cards.ActiveDeckCards(), catalogue.ActiveDeckCards()) << "only the beginners are left";
}

TEST_F(Bots, NamesAndTeamLevelsGoByDivision)
{
    bots.ShouldDoTrophyToManagerLevelMapping = false;
    bots.DynamicBotNames = {"Robots"};
    rank.MinPlayerRankByPos.resize(7);
    const struct {
        int division;
        std::set<int> levels;
        std::set<bool> hasBotName;
    } cases[] = {
        {1, {4, 5}, {false}},
        {2, {5, 6}, {false, true}},
        {5, {5, 6}, {false, true}},
        {6, {5}, {true}},
    };
    for (const auto& expected : cases) {
        std::set<int> levels;
        std::set<bool> hasBotName;
        for (int round = 0; round < 60; ++round) {
            Build(expected.division);
            levels.insert(cards.GetTeamLevel());
            hasBotName.insert(user.GetName() == "Robots");
            EXPECT_THAT(user.GetName(), MatchesRegex("Robots|Player_[0-9]{10}"));
        }
        EXPECT_EQ(levels, expected.levels) << expected.division;
        EXPECT_EQ(hasBotName, expected.hasBotName) << expected.division;
    }

    Build(1, 2);
    EXPECT_EQ(user.GetName() + " " + user.GetAnalyticsId(), "WESLEY SECOND_OPPONENT");
    EXPECT_EQ(cards.GetTeamLevel(), playerLevel);
}

TEST_F(Bots, TheirLevelsComeFromTheBucketOfThePlayersTrophies)
{
    const std::vector<int> none(5, 0);
    bots.TrophyCountToManagerLevelMapping = {
        {0, {1}, std::vector(5, 2), none}, {500, {7}, std::vector(5, 4), none}, {1000, {12}, std::vector(5, 6), none}};
    for (const auto& [more, teamLevel, cardLevel] : {std::tuple{"499", 1, 2}, {"1", 7, 4}, {"700", 12, 6}}) {
        Do("Debug_GrantCurrency", "Trophy", more);
        Build(1);
        EXPECT_EQ(cards.GetTeamLevel(), teamLevel);
        EXPECT_EQ(cards.GetCardLevel(cards.BattingOrder()[3]), cardLevel);
    }

    bots.ShouldDoTrophyToManagerLevelMapping = false;
    Do("Debug_GrantCards", "Pitcher0", 10);
    Do("LevelUpCard", "Pitcher0");
    Build(0);
    EXPECT_EQ(cards.GetCardLevel("Catcher0"), 2) << "no better than the player's best card";
}

TEST_F(Bots, UpgradesCostMoreAndStayUnderTheCap)
{
    Build(1);
    EXPECT_THAT(Salaries(), AllOf(Gt(30), Le(40))) << "against a beginner";

    bots.ShouldDoTrophyToManagerLevelMapping = false;
    rank.MinPlayerRankByPos.resize(9);
    tuning->cards->CardsByPosition.At("Pitcher") = {"Pitcher7", "Pitcher1"};
    tuning->cards->CardsByPosition.At("Catcher") = {"Catcher1", "Catcher2"};
    playerLevel = 2;
    for (int round = 0; round < 20; ++round) {
        Build(8);
        EXPECT_THAT(Salaries(), AllOf(Ge(46), Le(catalogue.GetSalaryCap(playerLevel))));
        EXPECT_EQ(cards.GetActiveCardByPosition(CardFieldPosition::Pitcher), "Pitcher7") << "the first to be tried";
        EXPECT_EQ(cards.GetActiveCardByPosition(CardFieldPosition::Catcher), "Catcher1") << "the other costs the same";
    }
}

TEST_F(Bots, EveryDrawComesInItsTurn)
{
    for (auto& [position, ids] : tuning->cards->CardsByPosition)
        ids = {position + "1"};
    tuning->cards->CardsByPosition.At("Catcher") = {"Catcher1", "Catcher2"};
    rank.MinPlayerRankByPos[2] = {};
    bots.DynamicBotNames = {"Ants", "Bees", "Cats"};
    bots.TrophyCountToManagerLevelMapping = {{0, {3, 4, 5}, std::vector(5, 4), std::vector(5, 2)}};
    bots.EquippedBatWeights = {{1, "maple_bat"}, {1, "comet_bat"}};
    Do("Debug_GrantCurrency", "Trophy", "100");

    for (int round = 0; round < 10; ++round) {
        Build(2);
        vtRandom twin;
        const bool hasBotName = twin.NextFloat() < 0.5f;
        EXPECT_EQ(user.GetName(), hasBotName ? bots.DynamicBotNames[twin.Next(3)]
                                             : "Player_" + std::to_string(twin.Next(1073741823, 2147483647)));
        EXPECT_EQ(cards.GetTeamLevel(), twin.Next(3, 6));

        // Ten for the shuffle and ten for the cheapest cards. Only the catcher has an upgrade to draw.
        for (int draw = 0; draw < 20; ++draw)
            twin.Next();
        bool hasUpgrade = true;
        for (int attempt = 0; attempt < 30; ++attempt)
            if (twin.Next(0, 10) == 1 && std::exchange(hasUpgrade, false))
                twin.Next();

        for (const std::string& id : cards.ActiveDeckCards())
            EXPECT_EQ(cards.GetCardLevel(id), twin.Next(2, 7)) << id;
        EXPECT_EQ(bot->Trophies->Max, static_cast<int>(twin.NextGauss(100.0f, 10.0f)));
        EXPECT_EQ(bot->Bats->ActiveBat, bots.EquippedBatWeights[twin.Next(2)].second);
    }
}

TEST_F(Bots, ABannedCardReturnsWhenThePlayerHasPassedItsTrophies)
{
    tuning->cards->CardsByPosition.At("Pitcher") = {"Pitcher0", "Pitcher1", "Pitcher3"};
    rank.MinPlayerRankByPos[2] = {{"Pitcher", static_cast<int>(CardRarities::PRO)}};
    rank.PlayerBlacklist[2] = {{"Pitcher3", 10}};
    for (const auto& [more, pitcher] : {std::pair{"10", "Pitcher0"}, {"1", "Pitcher3"}}) {
        Do("Debug_GrantCurrency", "Trophy", more);
        Build(2);
        EXPECT_EQ(cards.GetActiveCardByPosition(CardFieldPosition::Pitcher), pitcher);
    }
}

TEST_F(Bots, ALoadoutTakesThePlaceOfTheDrawnDeck)
{
    bots.EquippedBatWeights = {{0, "default_bat"}, {1, "maple_bat"}};
    CardIds expected = catalogue.ActiveDeckCards();
    expected[0] = "Pitcher7";
    expected[1] = "Catcher8";
    Build(0, 9, CardIds{"Pitcher7", "Catcher8"});

    EXPECT_EQ(cards.ActiveDeckCards(), expected);
    EXPECT_EQ(cards.GetCardLevel("Pitcher7"), 1);
    EXPECT_EQ(bot->Currency->balance,
              (CurrencyDict{{"Trophy", 0}, {api.Match().GetEntryFeeCurrencyType(), 1073741823}}));
    EXPECT_EQ(bot->Bats->ActiveBat, "maple_bat");
    EXPECT_THAT(OpponentEmotesFunctions(bot, tuning).GetActiveEmotes(), Not(IsEmpty()));
    EXPECT_THROW(Build(0, 9, CardIds{"ghost"}), InvalidCommandException);
}

} // namespace
} // namespace GameServer
