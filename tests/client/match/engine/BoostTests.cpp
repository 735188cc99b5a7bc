#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/cards/BoostTuning.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/core/state/BoostsStateData.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "tests/support/MatchStage.h"

#include <gmock/gmock.h>

using GameEvents::Match::BoostActivateEvent;
using GameServer::BoostType;
using testing::ElementsAre, testing::IsEmpty;

namespace {

// The player has two offensive boosts, and the opponent one of each kind.
struct BoostTest : MatchStage, testing::Test {
    BoostTest()
        : MatchStage(Player::Rich)
    {}

    void OpenFirstWindow(int seed = 1)
    {
        Start({.seed = seed, .amend = [](PreMatchData& record) {
                   record.players[0].battingOrder[0] = "Catcher0";
                   auto& boosts = State()->Opponent()->GetGameStateData()->Boosts = GameServer::kNew;
                   boosts->Offensive = "power_surge";
                   boosts->Defensive = "iron_wall";
               }});
        AwaitAtBat();
    }

    void AwaitAtBat()
    {
        const auto atBats = [&] { return match->Stats(0).GetBattersStatSum(GameServer::BatterStatKey::AtBatCount); };
        ASSERT_TRUE(RunUntil([&, before = atBats()] { return atBats() > before; }));
    }

    static Ref<AbilityData> AbilityOf(std::string_view boost)
    {
        return Tuning::boostTuning()->TryGetValue(boost)->Ability;
    }

    static void Give(CardTuning::SerializableCard& card, Ref<AbilityData> ability, float chance)
    {
        card.abilityData = ability;
        card.abilityProcPercentage.upgradeValues = {chance};
    }

    std::vector<int> Boosted() const
    {
        std::vector<int> sides;
        for (const MatchManager::BoostAbility& boost : match->BoostAbilities)
            sides.push_back(boost.PlayerID);
        return sides;
    }
};

TEST_F(BoostTest, EachSideBoostsOnceInAnInningHoweverOftenItAsks)
{
    OpenFirstWindow();
    const auto askTwice = [&] {
        for (int i = 0; i < 2; ++i) {
            EventManager::Raise(BoostActivateEvent(0, AbilityOf("power_surge")));
            match->HandleRemoteActivateBoost();
        }
        ASSERT_TRUE(RunUntil([&] { return match->CurrentMatchPhase == MatchPhases::TURN; }));
    };
    // In the middle of an at-bat, so that both wait for the next to be presented.
    Pitch({ScoreTypes::STRIKE});
    AwaitPhase(MatchPhases::TURN_SETUP);
    askTwice();
    EXPECT_THAT(Boosted(), ElementsAre(1, 0));
    EXPECT_THAT(TakeErrors(), ElementsAre("Failed to use power_surge at inning 1"));
    EXPECT_EQ(State()->Boosts().GetBoostPurchases("power_surge"), 1);
    EXPECT_FALSE(match->IsBoostPhaseActive());

    Pitch({ScoreTypes::STRIKE});
    askTwice();
    EXPECT_THAT(Boosted(), ElementsAre(1, 0));
    TakeErrors();

    Pitch({ScoreTypes::SINGLE});
    AwaitRelease();
    EXPECT_THAT(Boosted(), IsEmpty());
}

TEST_F(BoostTest, ABoostThatWasPressedTooLateWaitsUntilItsOwnerBatsAgain)
{
    using enum ScoreTypes;
    OpenFirstWindow();
    Pitch({OUT, OUT, STRIKE});
    AwaitPhase(MatchPhases::TURN_SETUP);
    EventManager::Raise(BoostActivateEvent(0, AbilityOf("power_surge")));
    Pitch({OUT});
    AwaitRelease();
    EXPECT_TRUE(match->IsBotTurn());
    EXPECT_THAT(Boosted(), ElementsAre(0));
    Pitch({OUT, OUT, OUT});
    AwaitRelease();
    EXPECT_TRUE(match->IsPlayerTurn());
    EXPECT_THAT(Boosted(), IsEmpty());
}

TEST_F(BoostTest, ABoostIsRefusedExactlyWhenThePressersOwnCardIsAboutToDoTheSame)
{
    const Ref<AbilityData> ability = CreateAsset<AbilityData>();
    Give(Tuning::cards()->pitcher[0], ability, 50);
    Give(Tuning::cards()->catcher[0], ability, 50);
    std::set<std::vector<int>> seen;
    for (int seed = 1; seed <= 40 && seen.size() < 2; ++seed) {
        vtRandom rolls = NetDeterministicRandomSources(seed, {}).TriggerAbility;
        const bool pitcherFires = rolls.Next(0, 101) <= 50;
        const bool batterFires = rolls.Next(0, 101) <= 50;
        const std::vector accepted{pitcherFires ? 0 : 1};
        if (pitcherFires == batterFires || !seen.insert(accepted).second)
            continue;

        OpenFirstWindow(seed);
        EventManager::Raise(BoostActivateEvent(0, ability));
        EventManager::Raise(BoostActivateEvent(1, ability));
        EXPECT_EQ(Boosted(), accepted);
        EventManager::Raise(GameEvents::DebugQuitEvent());
        PlayToEnd();
    }
    EXPECT_EQ(seen.size(), 2u);
}

} // namespace
