#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/presentation/hud/BoostHUD.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/rules/core/state/BoostsStateData.h"
#include "client/rules/core/state/EquipmentStateData.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "engine/base/LiveObjects.h"
#include "engine/core/Scene.h"
#include "engine/render/Camera.h"
#include "tests/support/MatchStage.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Soak.h"

#include <gmock/gmock.h>

using GameServer::BatterStatKey;
using GameServer::CardFieldPosition;
using RandomExtensions::Choice;

namespace {

void DrawLineUp(GameServer::MatchPlayer& side, vtRandom& random)
{
    std::map<CardFieldPosition, std::vector<std::string>> cardsByPosition;
    for (const std::string& card : Tuning::cards()->GetAllCards())
        cardsByPosition[GameStage::State()->Cards().GetCardFieldPosition(card)].push_back(card);

    side.pitcher = Choice(random, cardsByPosition.extract(CardFieldPosition::Pitcher).mapped());
    side.pitcherLevel = random.Next(1, 11);
    side.battingOrder.clear();
    side.battingOrderLevels.clear();
    for (const auto& [position, cards] : cardsByPosition) {
        side.battingOrder.push_back(Choice(random, cards));
        side.battingOrderLevels.push_back(random.Next(1, 11));
    }
    RandomExtensions::Shuffle(random, side.battingOrder);
}

void DrawGearAndBoosts(vtRandom& random)
{
    auto opponent = GameStage::State()->Opponent()->GetGameStateData();
    std::vector<std::string> opponents;
    for (int slot = 0; slot < 4; ++slot) {
        const auto items = GameStage::State()->Equipment().GetAllEquipmentOfType(GameServer::EquipmentType{slot});
        opponents.push_back(Choice(random, items));
        if (const std::string own = Choice(random, items); !own.empty())
            RulesStage::Do("SetActiveEquipment", own);
    }
    opponent->Equipment->SetActiveEquipment(opponents);
    opponent->Equipment->SetActiveEquipmentLevels({random.Next(1, 11), 10, 1, 10});

    opponent->Boosts = GameServer::kNew;
    opponent->Boosts->Offensive = "power_surge";
    opponent->Boosts->Defensive = "iron_wall";
    for (const char* boost : {"power_surge", "iron_wall"}) {
        RulesStage::Do("Debug_GrantCurrency", "Premium", "100");
        RulesStage::Do("PurchaseBoost", boost, 4, false);
        RulesStage::Do("ActivateBoost", boost);
    }
}

void PressBoostsNowAndThen(MatchManager& match, vtRandom& random)
{
    if (random.Next(1000) == 0)
        match.HandleRemoteActivateBoost();
    if (random.Next(300) == 0 && match.MatchHud->boostHUD->IsActiveAndEnabled())
        match.MatchHud->boostHUD->OnBoostPressed();
}

bool MayScoreTwice(int side)
{
    EquipmentManager worn;
    worn.Setup();
    return worn.GetEquipment(EquipmentOperations::ChanceToScoreTwoPoints, side).Valid;
}

void ExpectBooksToAgree(const PostMatchData& result, int innings)
{
    for (const int side : {0, 1}) {
        const GameServer::MatchStats& own = result.playersMatchStats[side];
        const GameServer::MatchStats::PitcherStats& against = result.playersMatchStats[1 - side].pitcherStats;
        const int halves = static_cast<int>(own.pointsPerTurn.size());
        EXPECT_EQ(own.score, own.GetTurnTotalPoints());
        // What a helmet adds to a run is in no player's book.
        const int runners = own.GetBattersStatSum(BatterStatKey::RunsScored);
        EXPECT_GE(own.score, runners);
        EXPECT_LE(own.score, runners * (MayScoreTwice(side) ? 2 : 1));
        EXPECT_EQ(runners, own.GetBattersStatSum(BatterStatKey::RBI));
        EXPECT_EQ(runners, against.RunsAllowed());
        EXPECT_EQ(halves, against.InningsPitchCount());
        EXPECT_EQ(own.extraTurns, std::max(halves - innings, 0));
        EXPECT_EQ(against.Losses(), own.score > result.playersMatchStats[1 - side].score);
        // Every pitch has come to one end.
        EXPECT_EQ(against.PitchCount(), own.Hits() + own.GetBattersStatSum(BatterStatKey::Strikes) +
                                            own.GetBattersStatSum(BatterStatKey::OutCount));
    }
}

std::string StatsOf(const PostMatchData& result)
{
    const auto& [player, bot] = result.playersMatchStats;
    return WriteJson(player, Dialect::Rules).ToText() + WriteJson(bot, Dialect::Rules).ToText();
}

// With any cards, gear and boosts on both sides. Answers whether an ability fired.
bool PlayAnyMatch(MatchStage& game, int seed)
{
    vtRandom random(seed * 104'729);
    game.batter.timingError = 0.04f;
    game.Start({.seed = seed,
                .startingPlayer = seed % 2,
                .world = 1 + seed % 3,
                .bot = Choice(random, std::vector<std::string>{"easy_bot_1", "medium_bot_2", "hard_bot_3"}),
                .amend = [&](PreMatchData& record) {
                    DrawLineUp(record.players[0], random);
                    DrawLineUp(record.players[1], random);
                    DrawGearAndBoosts(random);
                }});
    bool hasFired = false;
    const auto isOver = [&] {
        hasFired |= AbilityManager::GetActiveAbilitiesCount() > 0;
        if (game.match)
            PressBoostsNowAndThen(*game.match, random);
        return !game.match;
    };
    EXPECT_TRUE(game.RunUntil(isOver, 3600));
    game.Frame(2);
    return hasFired;
}

TEST(WholeMatch, SoakAnyReachesItsEndWithBooksThatAgree)
{
    int withAbilities = 0;
    for (int seed = 1; seed <= SoakCount(3); ++seed) {
        SCOPED_TRACE(seed);
        MatchStage game(Player::Rich);
        const float physicsStep = Clock::PhysicsStep();
        withAbilities += PlayAnyMatch(game, seed);

        ExpectBooksToAgree(game.After(), 2);
        EXPECT_FALSE(game.After().tie());
        EXPECT_EQ(game.After().resultType, "normal");
        EXPECT_EQ(Scenes::Active()->Name(), "Master");
        EXPECT_EQ(Clock::TimeScale(), 1);
        EXPECT_EQ(Clock::PhysicsStep(), physicsStep);
    }
    EXPECT_GT(withAbilities, 0);
}

// A second one would draw the field over it from elsewhere.
TEST(WholeMatch, IsSeenByOneCamera)
{
    MatchStage game;
    game.Start({});
    game.AwaitPhase(MatchPhases::TURN_SETUP);
    const int fieldsLayer = game.match->Owner()->layer;
    EXPECT_EQ(std::ranges::count_if(Camera::All(), [&](const auto& camera) { return camera->Sees(fieldsLayer); }), 1);
}

TEST(WholeMatch, TheSameSeedAndTapsGiveTheSameOne)
{
    const auto play = [](int seed) {
        MatchStage game(Player::Rich);
        PlayAnyMatch(game, seed);
        return StatsOf(game.After());
    };
    const std::string first = play(5);
    EXPECT_NE(play(6), first);
    EXPECT_EQ(play(5), first);
    // To compare two builds by: --gtest_output=xml
    RecordProperty("stats", first);
}

TEST(WholeMatch, SoakOneAfterAnotherLeavesNoObjectsBehind)
{
    MatchStage game;
    game.batter.timingError = 0.04f;
    const auto play = [&] {
        game.Start({.innings = 1});
        game.PlayToEnd();
        game.Run(20);
        return CountLiveObjects();
    };
    play();
    const size_t afterTheSecond = play();
    // Pictures and sounds stay loaded, and some are first needed in the tenth match.
    constexpr size_t kLateAssets = 20;
    for (int match = 0; match < SoakCount(1); ++match)
        EXPECT_LE(play(), afterTheSecond + kLateAssets) << "after " << match + 3;
}

} // namespace
