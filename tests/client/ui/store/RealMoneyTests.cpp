#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/services/TimeLimit.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/startup/BootFlow.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/store/ConfirmPurchasePopupScreen.h"
#include "client/ui/store/DailyRewardsOfferScreen.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "client/ui/store/Purchases.h"
#include "engine/base/Files.h"
#include "engine/device/Folders.h"
#include "platform/purchasing/LocalAppStore.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/GameStage.h"
#include "tests/support/LocalService.h"
#include "tests/support/Offers.h"
#include "tests/support/Purchases.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

// Money is never lost and never counted twice.
namespace {

using namespace testing;
using Payment = Purchasing::LocalAppStore::Payment;

// The smallest pack, doubled for its first purchase.
constexpr int64_t kGems = 200;
constexpr auto kProduct = "diamondrally.gems_100";
constexpr auto kFailed = "The purchase was not completed";
constexpr auto kPending = "Purchase Pending";

Purchasing::LocalAppStore& Store()
{
    return Local<Purchasing::LocalAppStore>();
}

struct Buyer : GameStage {
    Buyer()
        : GameStage(Player::Calm)
    {}

    static int64_t Gems() { return State()->Currency().GetBalance("Premium"); }
    int64_t Gained() const { return Gems() - gemsAtFirst; }

    void AskToBuy(Payment payment = Payment::Sheet)
    {
        Store().payment = payment;
        PremiumCurrencyOfferPopupScreen::Show(Gems() + 1);
        Tap("$0.99");
    }

    void PayAndHoldTheReceipt()
    {
        AskToBuy();
        HoldTheReceipt();
    }

    // Pays, and lets the game go on until the receipt is on its way. The backend has not got it.
    void HoldTheReceipt()
    {
        See("Test Purchase");
        backend.holds = true;
        PayInTheSheet(*this);
        ASSERT_TRUE(RunUntil([] { return !backend.held.empty(); }));
        backend.PassOn();
        backend.holds = true;
        ASSERT_TRUE(RunUntil([] { return backend.requests.back().starts_with("RegisterIAP"); }));
    }

    void LoseTheReceipt()
    {
        backend.Answer(false, "", "offline");
        backend.PassOn();
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("RegisterIAP offline")));
    }

    void RestartAndCollect()
    {
        Restart();
        Run(2);
        EXPECT_FALSE(LoadingScreen::IsShowing());
        EXPECT_FALSE(State()->PendingRewards().HasPendingRewards(GameServer::PendingRewardType::IAP));
    }

    const int64_t gemsAtFirst = Gems();
};

void ShowThePackInTheStore(Buyer& game)
{
    ConfirmPurchasePopupScreen::ShowIAP(game.State()->IAPs().GetIAPProduct("gems_100"), {});
    ConfirmPurchasePopupScreen::SetSuccessIAPCallback([](const auto& key, const auto& result, Vector3 position) {
        Purchases::OnIAPPurchaseCallback(key, result, position, GameServer::CurrencyType::Premium);
    });
}

struct Ending {
    const char* name;
    void (*story)(Buyer&);
    // None for a purchase that went through.
    const char* message;
    int64_t gemsAfterRestart;
    size_t openAfterRestart = 0;
};

const Ending kEndings[] = {
    {"Paid", [](Buyer& game) { game.AskToBuy(), PayInTheSheet(game); }, nullptr, kGems},
    {"Cancelled", [](Buyer& game) { game.AskToBuy(), CancelInTheSheet(game); }, kFailed, 0},
    {"CancelledWithTheBackKey", [](Buyer& game) { game.AskToBuy(), game.See("no money is taken"), game.PressBack(); },
     kFailed, 0},
    {"PaidAfterLongThought", [](Buyer& game) { game.AskToBuy(), game.Run(121), PayInTheSheet(game); }, nullptr, kGems},
    {"Declined", [](Buyer& game) { game.AskToBuy(Payment::Declined); }, kFailed, 0},
    {"Deferred", [](Buyer& game) { game.AskToBuy(Payment::Deferred); }, kPending, 0, 1},
    {"DeferredAndApproved",
     [](Buyer& game) {
         game.AskToBuy(Payment::Deferred);
         game.Run(5);
         Store().ApproveDeferredPayments();
         game.Run(1);
     },
     kPending, kGems},
    {"ReceiptRefused", [](Buyer& game) { game.AskToBuy(Payment::PaidWithBadReceipt); }, kFailed, 0, 1},
    {"NoConnection",
     [](Buyer& game) {
         game.PayAndHoldTheReceipt();
         // Were this taken for a refusal, nothing would keep the transaction open.
         RulesStage::Do("FailPurchase", kProduct);
         game.LoseTheReceipt();
     },
     kPending, kGems},
    {"NoAnswerFromTheBackend", [](Buyer& game) { game.PayAndHoldTheReceipt(), game.Run(61); }, kPending, kGems},
    {"NoAnswerFromTheStore", [](Buyer& game) { game.AskToBuy(Payment::Never), game.Run(35); }, kPending, 0},
    {"CompletionRefused",
     [](Buyer& game) {
         game.PayAndHoldTheReceipt();
         backend.Answer(true, R"({"Error": 0})", "0");
         backend.PassOn();
     },
     kFailed, kGems},
    {"BoughtAgainWhileOpen",
     [](Buyer& game) {
         game.PayAndHoldTheReceipt();
         game.LoseTheReceipt();
         game.Tap("OK");
         game.Run(0.5);
         game.AskToBuy(Payment::Paid);
         game.Run(0.5);
         EXPECT_TRUE(game.State()->IAPs().HasInitiatedPurchase(kProduct));
     },
     kPending, kGems},
    {"TappedTwice",
     [](Buyer& game) {
         PremiumCurrencyOfferPopupScreen::Show(game.Gems() + 1);
         for (int tap = 0; tap < 2; ++tap)
             PremiumCurrencyOfferPopupScreen::Instance()->OnBuyButtonPressed();
         PayInTheSheet(game);
     },
     nullptr, kGems},
};

struct RealMoney : TestWithParam<Ending> {};

TEST_P(RealMoney, EndsInAMessageAndPaysOnceOrStaysOpen)
{
    const Ending& ending = GetParam();
    Buyer game;
    ending.story(game);
    game.Run(1);
    EXPECT_FALSE(LoadingScreen::IsShowing() || game.Sees("Test Purchase") || game.Sees("Need More Gems?"));
    if (ending.message)
        game.See(ending.message);
    EXPECT_EQ(game.Gained(), ending.message ? 0 : kGems);

    game.RestartAndCollect();
    EXPECT_EQ(game.Gained(), ending.gemsAfterRestart);
    EXPECT_EQ(Store().OpenTransactions(), ending.openAfterRestart);
}

INSTANTIATE_TEST_SUITE_P(, RealMoney, ValuesIn(kEndings), [](const auto& info) { return info.param.name; });

TEST(RealMoneyStopped, AtEachFrameFromPaymentToClaimPaysExactlyOnce)
{
    bool wasThrough = false;
    for (int frames = 0; !wasThrough; ++frames) {
        ASSERT_LT(frames, 20);
        Buyer game;
        PremiumCurrencyOfferPopupScreen::Show(game.Gems() + 1);
        Store().payment = Payment::Paid;
        PremiumCurrencyOfferPopupScreen::Instance()->OnBuyButtonPressed();
        ASSERT_TRUE(game.RunUntil([] { return Store().OpenTransactions() == 1; }));
        game.Frame(frames);
        wasThrough = !LoadingScreen::IsShowing();

        game.RestartAndCollect();
        EXPECT_EQ(game.Gained(), kGems) << frames;
        EXPECT_EQ(Store().OpenTransactions(), 0u) << frames;
    }
}

TEST(RealMoneyStopped, BeforeTheStoreHeardOfTheConfirmationPaysNoSecondTime)
{
    Buyer game;
    game.PayAndHoldTheReceipt();
    const Files::Path ledger = Folders::EngineFile("app-store.json");
    const std::string unconfirmed = Files::ReadText(ledger);
    backend.PassOn();
    game.Run(1);
    ASSERT_EQ(game.Gained(), kGems);

    Files::WriteText(ledger, unconfirmed);
    game.RestartAndCollect();
    EXPECT_EQ(game.Gained(), kGems);
    EXPECT_EQ(Store().OpenTransactions(), 0u);
}

TEST(RealMoneyStopped, ByARebootEndsTheWait)
{
    Buyer game;
    game.AskToBuy(Payment::Never);
    // The limit would be up during the boot.
    game.Run(TimeLimit::kForService - 0.1f);
    BootFlow::StartReboot();
    game.Frame(2);
    game.AwaitBoot();
    game.Run(121);
    EXPECT_FALSE(game.Sees(kPending));
    game.AskToBuy(Payment::Paid);
    game.Run(1);
    EXPECT_EQ(game.Gained(), kGems);
}

TEST(RealMoneyRoad, AnApprovedPurchaseIsHandedOutToWhoStandsAtTheHub)
{
    Buyer game;
    game.AskToBuy(Payment::Deferred);
    game.Tap("OK");
    game.Run(1);
    Store().ApproveDeferredPayments();
    game.See("Reward!");
    EXPECT_EQ(game.Gained(), kGems);
}

TEST(RealMoneyRoad, ASilentRebootKeepsTheWait)
{
    Buyer game;
    game.AskToBuy();
    game.See("Test Purchase");
    BootFlow::RefreshingAttempt();
    game.Frame();
    ASSERT_FALSE(BootFlow::BootComplete);
    game.AwaitBoot();
    PayInTheSheet(game);
    game.Run(1);
    EXPECT_FALSE(LoadingScreen::IsShowing());
    EXPECT_EQ(game.Gained(), kGems);
}

TEST(RealMoneyStopped, ByARebootBetweenReceiptAndAnswerPaysOnceTheRulesAreBack)
{
    Buyer game;
    game.PayAndHoldTheReceipt();
    BootFlow::StartReboot();
    game.Frame(2);
    ASSERT_FALSE(GameServerManager::IsReady());
    backend.PassOn();
    game.AwaitBoot();
    game.RestartAndCollect();
    EXPECT_EQ(game.Gained(), kGems);
    EXPECT_EQ(Store().OpenTransactions(), 0u);
}

TEST(RealMoneyRoad, ThePlayerMayLeaveTheScreenThatAskedForThePayment)
{
    const struct {
        const char* price;
        void (*show)(Buyer&);
        int64_t gems;
    } askers[] = {
        {"$0.99", [](Buyer& game) { PremiumCurrencyOfferPopupScreen::Show(game.Gems() + 1); }, kGems},
        {"$0.99", &ShowThePackInTheStore, kGems},
        {"$1.99", [](Buyer&) { SpecialOfferPurchasePopupScreen::Show("starter_pack", -1, true, {}); }, 500},
        {"$9.99", [](Buyer&) { DailyRewardsOfferScreen::Show(DailyRewardManagerType::Coach); }, 500},
    };
    for (const auto& [price, show, gems] : askers) {
        Buyer game;
        Offers::Start("starter_pack");
        show(game);
        game.Tap(price);
        game.See("Test Purchase");
        HubScreen::Show();
        PayInTheSheet(game);
        game.Run(2);
        EXPECT_FALSE(LoadingScreen::IsShowing()) << price;
        EXPECT_EQ(game.Gained(), gems) << price;
    }
}

TEST(RealMoneyRoad, AnOlderPaymentIsNoAnswerToTheOneThatThePlayerWaitsFor)
{
    Buyer game;
    game.AskToBuy(Payment::Deferred);
    game.Tap("OK");
    game.Run(0.5);
    PremiumCurrencyOfferPopupScreen::Show(game.Gems() + 1);
    game.See("Pending");
    EXPECT_FALSE(game.CanTap("#buyButton"));

    Store().payment = Payment::Sheet;
    PremiumCurrencyOfferPopupScreen::Show(game.Gems() + 101);
    game.Tap("$1.99");
    Store().ApproveDeferredPayments();
    game.Run(1);
    EXPECT_TRUE(LoadingScreen::IsShowing());
    PayInTheSheet(game);
    game.Run(2);
    EXPECT_EQ(game.Gained(), 500 + kGems);
}

TEST(RealMoneyRoad, NothingStartsOffline)
{
    Buyer game;
    while (NetworkConnectionManager::Instance()->IsOnline(false))
        NetworkConnectionManager::Instance()->IncrementConnectionFailureCounter();
    game.AskToBuy(Payment::Paid);
    game.Run(1);
    EXPECT_FALSE(LoadingScreen::IsShowing() || game.State()->IAPs().HasInitiatedPurchase(kProduct));
    EXPECT_EQ(game.Gained(), 0);
}

TEST(RealMoneyRoad, AStoreThatFailedToStartSellsNothing)
{
    Buyer game;
    Purchasing::AppStore::Install(std::make_unique<Purchasing::LocalAppStore>());
    Store().SetNextReply("Initialize", {.outcome = platform::StandIn::Outcome::Refused});
    BootFlow::StartReboot();
    game.Frame(2);
    game.AwaitBoot();
    PremiumCurrencyOfferPopupScreen::Show(game.Gems() + 1);
    game.Run(1);
    EXPECT_THAT(game.TakeErrors(), ElementsAre(HasSubstr("Purchasing failed to initialize")));
    game.See("...");
    PremiumCurrencyOfferPopupScreen::Instance()->OnBuyButtonPressed();
    EXPECT_FALSE(LoadingScreen::IsShowing() || game.State()->IAPs().HasInitiatedPurchase(kProduct));
}

TEST(RealMoneyRoad, AFailedClaimIsNoSuccessAndPaysAfterTheReboot)
{
    Buyer game;
    Offers::Start("starter_pack");
    SpecialOfferPurchasePopupScreen::Show("starter_pack", -1, true, [](const auto& rewards) { EXPECT_FALSE(rewards); });
    game.Tap("$1.99");
    game.HoldTheReceipt();
    backend.PassOn();
    backend.holds = true;
    ASSERT_TRUE(game.RunUntil([] { return !backend.held.empty(); }));
    backend.Answer(false, "", "offline");
    backend.PassOn();
    game.Run(1);
    EXPECT_FALSE(LoadingScreen::IsShowing());
    game.See("Connection Lost", 1);
    EXPECT_THAT(game.TakeErrors(), ElementsAre(HasSubstr("PostBulkCommands offline")));

    game.RestartAndCollect();
    EXPECT_EQ(game.Gained(), 500);
    EXPECT_EQ(game.State()->Bats().GetBatCount("thunder_bat"), 5);
}

TEST(RealMoneyRoad, PricesWaitForTheStoreAndFollowTheLastProduct)
{
    Buyer game;
    Purchasing::AppStore::Install(std::make_unique<Purchasing::LocalAppStore>());
    Store().SetNextReply("Initialize", {.frames = 300});
    BootFlow::StartReboot();
    game.Frame(2);
    game.AwaitBoot();
    PremiumCurrencyOfferPopupScreen::Show(game.Gems() + 1000);
    PremiumCurrencyOfferPopupScreen::Show(game.Gems() + 1);
    game.See("...");
    EXPECT_FALSE(game.CanTap("#buyButton"));
    game.See("$0.99");
}

} // namespace
