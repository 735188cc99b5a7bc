/*
 * Plays one new player through a match, a crate, a login reward and a purchase, then restarts and
 * looks for the same state. Each step adds what it should have earned or cost to `expected`, and
 * the books are compared after it: the test's sum, the live game state and the stored team
 * document have to agree. Match changes must also arrive as balance events, while rewards decided
 * by the backend are added silently. The steps build on each other, since the crate slot comes
 * from the match that was won.
 */
#include "client/common/CoroutineManager.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/IAPCommands.h"
#include "client/rules/core/commands/LoginRewardsCommands.h"
#include "client/rules/core/state/CardsStateData.h"
#include "client/rules/core/state/GameStateData.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/QSDKManager.h"
#include "client/session/RewardClaims.h"
#include "platform/purchasing/Product.h"
#include "tests/client/session/PlayerStage.h"

namespace {

using namespace GameServer;
using namespace testing;

struct WholeRoad : PlayerStage {
    // Looks the document up anew on each call, so a value kept from before a step or a restart
    // does not follow later changes.
    static Json GameData() { return JSONNode::GetJSONDocRoot("Team", kTeamId)["GameData"].ToJson(); }

    // The balance that the test has added up is the facade's, and the facade says what the team's document says.
    void ExpectTheBooksToAgree(const char* step)
    {
        // The same checks run after many steps; the trace puts the step's name into a failure
        // message.
        SCOPED_TRACE(step);
        const auto document = ReadJson<GameStateData>(GameData(), Dialect::Rules);
        // Zeros are removed on both sides, so a currency spent down to 0 equals one that was never
        // listed.
        EXPECT_EQ(gamestate->Currency().GetCopyOfBalance().RemoveZeros(), expected.RemoveZeros());
        EXPECT_EQ(document.Currency->balance.RemoveZeros(), expected.RemoveZeros());
        EXPECT_EQ(gamestate->Match().GetMatchRecord().Wins, document.MatchResult->result.Wins);
        EXPECT_EQ(gamestate->Match().HasMatchInProgress(), static_cast<bool>(document.MatchInput));
        for (const auto& [id, card] : document.Cards->Owned)
            EXPECT_EQ(gamestate->Cards().GetCardDuplicateCount(id), card.Duplicates) << id;
        // Expected events must have been taken by ExpectOneChange before this point. One left over
        // means the balance changed without the test knowing of it.
        EXPECT_THAT(TakeChanges(), IsEmpty());
    }

    void ExpectOneChange(const CurrencyDict& change)
    {
        // An all-zero change would let the step pass without proving that anything was paid or
        // earned.
        ASSERT_THAT(change.RemoveZeros(), Not(IsEmpty()));
        EXPECT_THAT(TakeChanges(), ElementsAre(change.RemoveZeros()));
        expected = expected + change;
    }

    // What the backend decides comes with a post, and the screens show it without a balance event.
    GrantedRewards Claim(const std::string& pendingId)
    {
        // Stays empty until the callback runs, which tells a claim that never finished from one
        // that brought nothing.
        std::optional<GrantedRewards> granted;
        CoroutineManager::StartCoroutine(GameServerManager::ClaimReward(
            pendingId, gamestate, "test", "", [&](const GrantedRewards& rewards) { granted = rewards; }));
        EXPECT_TRUE(RunUntil([&] { return granted.has_value(); }));
        // Added directly rather than through ExpectOneChange, because the next comparison of the
        // books insists that no balance event was raised.
        expected = expected + granted.value().currency;
        return *granted;
    }

    void WinAgainstABot()
    {
        gamestate->CreateBotOpponent(std::nullopt, 1);
        // The cost is a positive amount and the event reports the difference, hence the sign: a
        // cost of 10 has to show as -10.
        ExpectOneChange(StartMatch().value().cost * -1);
        ExpectTheBooksToAgree("a match starts");

        const MatchResults results = EndMatch(5, 2).value().player;
        ASSERT_TRUE(RunUntil([&] { return !posts.empty(); }));
        // Currency and experience have to arrive in one event, so XP is added to the rewards
        // before comparing.
        ExpectOneChange(results.rewards.currency + CurrencyDict{{"XP", results.xpGained}});
        EXPECT_EQ(gamestate->Match().Wins(), 1);
        // Kept for OpenTheCrate, which therefore has to run after this; `value()` throws if the
        // win brought no crate.
        crateSlot = results.matchWinCrateReward.value().crateSlot;
    }

    void OpenTheCrate()
    {
        gamestate->ExecuteCommand(CommandApi::Crates::StartMatchWinCrate{.slotIndex = crateSlot});
        // Game time passes between starting the crate and opening it; the two commands have to
        // address the same slot.
        Wait(TimeSpan::FromHours(9));
        gamestate->ExecuteCommand(CommandApi::Crates::OpenMatchWinCrate{.slotIndex = crateSlot});

        QSDKManager::Rewards held;
        QSDKManager::WaitForPendingCrateOpenResult("OpenMatchWinCrate",
                                                   [&](bool, auto& rewards, auto&) { held = rewards; });
        ASSERT_TRUE(RunUntil([&] { return held.has_value(); }));
        // The state is reloaded before the rewards are confirmed as seen and added to the expected
        // balance, so the comparison that follows reads the state after the crate.
        GameServerManager::LoadGameState(false, false);
        RewardClaims::ConfirmSeen(*held);
        EXPECT_GT(held->totalCardCount, 0);
        expected = expected + held->currency;
    }

    void ClaimTheLoginReward()
    {
        using namespace CommandApi::LoginRewardsCommands;
        gamestate->ExecuteCommand(AttemptUpdateRewards{});
        EXPECT_FALSE(Claim(gamestate->ExecuteCommand(GrantFirstTimeActiveDailyReward{})).Empty());
    }

    void BuyGems()
    {
        using namespace CommandApi::IAP;
        // The same product id links starting, registering and completing the purchase, which
        // happen in this order.
        const std::string product = "diamondrally.gems_100";
        ASSERT_TRUE(
            gamestate->ExecuteCommand(InitiatePurchase{.productId = product, .iapTuningKey = "gems_100"}).success);

        bool isRegistered = false;
        // `isValid.value()` throws when no verdict was given; an answer of false leaves the wait
        // below unfinished and fails the test.
        GameNimbusRequests::RegisterIAP(
            {.definition = {product}, .receipt = R"({"Store": "Local", "TransactionID": "1", "Payload": "paid"})"},
            [&](std::optional<bool> isValid) { isRegistered = isValid.value(); });
        ASSERT_TRUE(RunUntil([&] { return isRegistered; }));
        // `expected` has not been touched since the last step, so registering alone must not
        // credit anything; the gems come with the claim.
        ExpectTheBooksToAgree("a purchase is registered");

        // Completing the purchase yields the key under which its reward is pending, and Claim
        // takes that key as its id.
        const std::string pendingId = gamestate->ExecuteCommand(CompleteIAP{.productId = product}).value().iapTuningKey;
        EXPECT_GE(Claim(pendingId).currency.ValueOr("Premium", 0), 100);
    }

    CurrencyDict expected = gamestate->Currency().GetCopyOfBalance();
    int crateSlot = -1;
};

TEST_F(WholeRoad, ANewPlayerWinsOpensClaimsBuysAndFindsItAllAfterARestart)
{
    EXPECT_EQ(gamestate->Match().GamesPlayed(), 0);
    ExpectTheBooksToAgree("a new player");

    WinAgainstABot();
    ExpectTheBooksToAgree("the match ends");
    OpenTheCrate();
    ExpectTheBooksToAgree("a crate opens");
    ClaimTheLoginReward();
    ExpectTheBooksToAgree("a reward is claimed");
    BuyGems();
    ExpectTheBooksToAgree("the purchase is claimed");

    // Copied before the restart, so that the cards read afterwards are compared with what was
    // stored then.
    const Json cards = GameData().At("Cards");
    Restart();
    Listen();
    ExpectTheBooksToAgree("the game restarts");
    EXPECT_EQ(GameData().At("Cards"), cards);
    EXPECT_EQ(gamestate->Match().Wins(), 1);
    // The login reward and the purchase were claimed and the crate confirmed, so none of them may
    // be pending again after loading.
    EXPECT_FALSE(gamestate->PendingRewards().HasPendingRewards(PendingRewardType::Any));
    EXPECT_THAT(posts, ElementsAre(true));
}

} // namespace
