#include "client/ui/store/VantorIAPManager.h"
#include "platform/purchasing/LocalAppStore.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/LocalService.h"
#include "tests/support/SessionStage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using Payment = Purchasing::LocalAppStore::Payment;

constexpr auto kCatalog = R"({"Products": {
    "gems_100": {"Active": true, "Cost": {"USD": 0.99}},
    "gems_250": {"Active": true, "Cost": {"USD": 1.99}},
    "retired": {"Active": false, "Cost": {"USD": 1}},
    "mixed": {"Active": true, "Cost": {"USD": 1, "Premium": 5}}}})";

struct Ear : Component, Vantor::IIAPListener {
    void OnPurchaseComplete(bool success, const JSONNode&) override { heard.push_back(success); }
    std::vector<bool> heard;
};

struct PurchaseWrapper : Test, SessionStage {
    PurchaseWrapper()
    {
        Clock::SetTimeScale(0.5f);
        store.payment = Payment::Paid;
        manager->AddListener(ear->Owner());
        manager->OnShowLoading = [this](const std::string& signal) { story.push_back("show " + signal); };
        manager->OnCloseLoading = [this](const std::string& signal) { story.push_back("close " + signal); };
        manager->OnPurchaseFailure = [this](const auto& product) { story.push_back("failed " + product.ToString()); };
        manager->Initialize(JSONNode::ParseJSON(kCatalog), false);
        Frame();
    }

    void Buy(const std::string& id)
    {
        manager->InitiatePurchase(id, [=, this](bool success, const JSONNode& grants) {
            story.push_back(Format("{0} {1} {2}", id, success, grants["currency"]["Premium"].GetLong()));
        });
    }

    Purchasing::LocalAppStore& store = Local<Purchasing::LocalAppStore>();
    const engine::Ref<Vantor::IAPManager> manager = Add<Vantor::IAPManager>();
    const engine::Ref<Ear> ear = Add<Ear>();
    std::vector<std::string> story;
};

TEST_F(PurchaseWrapper, SellsWhatIsActiveAndCostsOnlyDollars)
{
    EXPECT_EQ(manager->GetProductPrice(std::string("diamondrally.gems_250")), "$1.99");
    EXPECT_FALSE(manager->HasProduct(std::string("retired")) || manager->HasProduct(std::string("mixed")));
}

TEST_F(PurchaseWrapper, ASecondPurchaseIsRefusedAndLeavesTheFirstAlone)
{
    Buy("gems_100");
    Buy("gems_250");
    Frame();
    EXPECT_EQ(Clock::TimeScale(), 0);
    Frame(8);
    EXPECT_THAT(story, ElementsAre("show Purchase: gems_100", "gems_250 False 0", "failed gems_250",
                                   "close Purchase: gems_100", "gems_100 True 200"));
    EXPECT_THAT(ear->heard, ElementsAre(false, true));
    EXPECT_EQ(Clock::TimeScale(), 0.5f);
    EXPECT_EQ(store.OpenTransactions(), 0u);
    EXPECT_THAT(TakeErrors(), ElementsAre("Purchase failed: gems_250 ExistingPurchasePending"));
}

TEST_F(PurchaseWrapper, AReceiptThatDidNotArriveStaysOpenAndARefusedOneDoesNot)
{
    backend.holds = true;
    Buy("gems_100");
    for (int request = 0; request < 2; ++request) {
        Frame(2);
        backend.Answer(false, "", "offline");
    }
    backend.PassOn();
    store.payment = Payment::PaidWithBadReceipt;
    Frame(2);
    Buy("gems_250");
    Frame(8);
    EXPECT_THAT(TakeErrors(), IsSupersetOf({"Purchase failed: gems_100 Unknown", "Purchase failed: gems_250 Unknown"}));
    EXPECT_EQ(store.OpenTransactions(), 1u);

    Clock::SetTimeScale(2);
    manager->Restore();
    Frame(8);
    EXPECT_THAT(ear->heard, ElementsAre(false, false, true));
    EXPECT_EQ(store.OpenTransactions(), 0u);
    EXPECT_EQ(Clock::TimeScale(), 2);
}

TEST_F(PurchaseWrapper, ASilentBackendDoesNotStopTheGameForGood)
{
    backend.holds = true;
    Buy("gems_100");
    Stage::Run(31);
    EXPECT_THAT(TakeErrors(), ElementsAre("Purchase failed: gems_100 Unknown"));
    EXPECT_THAT(story, Contains("close Purchase: gems_100"));
    EXPECT_EQ(Clock::TimeScale(), 0.5f);
    EXPECT_EQ(store.OpenTransactions(), 1u);
}

TEST_F(PurchaseWrapper, SellsNothingForAMinuteOffline)
{
    manager->SimulateOffline();
    Buy("gems_100");
    Stage::Run(61);
    EXPECT_THAT(story, ElementsAre("gems_100 False 0", "failed gems_100"));
    EXPECT_THAT(TakeErrors(), ElementsAre("Purchase failed: gems_100 PurchasingUnavailable"));
    EXPECT_TRUE(manager->Initialized());
}

} // namespace
