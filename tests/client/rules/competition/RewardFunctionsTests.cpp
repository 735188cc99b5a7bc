#include "client/rules/competition/RewardFunctions.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/random/pyRandom.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/GrantedRewards.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

using namespace RewardFunctions;

TEST(RewardFunctions, ACardIsNewOnceAndMustExist)
{
    const CardsTuningData tuning{.Cards = {{"ace", {}}}};
    CardsStateData cards;
    GrantedRewards granted;
    EXPECT_TRUE(GrantCard(cards, tuning, "ace", 1, granted).isNew);
    EXPECT_FALSE(GrantCard(cards, tuning, "ace", 1, granted).isNew);
    EXPECT_THAT([&] { GrantCards(cards, tuning, {{"ace", 3}, {"ghost", 1}}, granted); },
                ThrowsMessage<InvalidCommandException>("Card 'ghost' doesn't exist in tuning."));

    EXPECT_THAT(cards.Owned.Keys(), ElementsAre("ace"));
    EXPECT_EQ(cards.Owned.At("ace").Duplicates, 5);
    EXPECT_EQ(granted.cardsMap.At("ace").count, 5);
}

TEST(RewardFunctions, ARarityThatIsMaxedOutStillOffersItsCards)
{
    const RulesStage stage;
    CardsTuningData& tuning = *stage.tuning->cards;
    tuning.CardsInOrder = {"Pitcher0", "Pitcher1", "Pitcher2", "Catcher1", "Catcher2", "Pitcher3", "Pitcher4"};
    tuning.PlayersInCrateBlacklist = {"Catcher2"};
    for (const char* maxed : {"Pitcher0", "Pitcher1", "Pitcher3"})
        stage.Do("Debug_GrantCards", maxed, 1'000'000);

    const auto available = GetAvailableCardsByRarity(stage.api.Cards(), tuning, {{"Catcher1", {}}}, {"Pitcher2"}, 1);
    EXPECT_THAT(available, ElementsAre(FieldsAre(IsEmpty(), IsEmpty()),
                                       FieldsAre(ElementsAre("Pitcher2", "Catcher1"), ElementsAre("Catcher1")),
                                       FieldsAre(ElementsAre("Pitcher3"), ElementsAre("Pitcher3")), _, _));

    pyRandom::Initialize(KitStage::kTeamId, std::make_shared<pyRandom::Seeds>());
    CardIds left = available[2].all;
    EXPECT_EQ(TakeRandomCard(tuning, left, "Cards"), "Pitcher3");
    EXPECT_THROW(TakeRandomCard(tuning, left, "Cards"), InvalidCommandException);
}

} // namespace
} // namespace GameServer
