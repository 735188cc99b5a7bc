#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/rules/economy/EventRewardsFunction.h"
#include "client/services/ads/TapJoyManager.h"
#include "client/session/GameStateApi.h"
#include "client/startup/BootFlow.h"
#include "client/ui/crates/packs/GachaCard.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/currency/EnergyHeader.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/hub/callouts/CalloutTuning.h"
#include "client/ui/store/StoreItemPurchasePopupScreen.h"
#include "client/ui/store/offers/SpecialOfferDialog.h"
#include "client/ui/store/page/EventPackProgress.h"
#include "client/ui/store/page/StoreCardPacksPanel.h"
#include "client/ui/store/page/StoreCurrencyPanel.h"
#include "client/ui/store/page/StoreItemsPanel.h"
#include "client/ui/store/page/StoreOffersPanel.h"
#include "engine/controls/PageSnap.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/Scene.h"
#include "engine/onlooker/Onlooker.h"
#include "engine/ui/Image.h"
#include "platform/ads/LocalAdNetwork.h"
#include "platform/offerwall/LocalOfferwall.h"
#include "tests/support/Balance.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/GameStage.h"
#include "tests/support/LocalService.h"
#include "tests/support/Offers.h"
#include "tests/support/Purchases.h"
#include "tests/support/RulesStage.h"
#include "tests/support/ServiceCalls.h"
#include "tests/support/Sounds.h"
#include "tests/support/TopScreen.h"

namespace {

using namespace GameServer;
using namespace testing;
using engine::Ref;
using Section = StoreScreen::StoreSection;
using Group = StoreOfferGroup;
using Video = platform::LocalAdNetwork::Video;

struct Shopper : GameStage {
    explicit Shopper(Player player = Player::Rich)
        : GameStage(player)
    {
        // The rich player's shelves were stocked before gear was open.
        if (player == Player::Rich)
            RulesStage::Do("RefreshCardOffers", true);
    }

    static CurrencyDict Wallet() { return State()->Currency().GetCopyOfBalance(); }
    static void SetBalance(const std::string& currency, int64_t amount)
    {
        RulesStage::Do("Debug_GrantCurrency", currency, std::to_string(amount - Balance(currency)));
    }

    static std::pair<std::string, StoreFunctions::OfferData> FirstOffer(Group group)
    {
        return *State()->Store().GetAllCardOffersData().GetOfferGroup(group).Offers.begin();
    }

    template<class Panel>
    static Ref<Panel> Showing()
    {
        return StoreScreen::Instance()->Owner()->GetComponentInChildren<Panel>();
    }

    void Enter(Section section)
    {
        StoreScreen::Show(false, section, false);
        Run(1);
    }

    // A part of the first tile of a shelf.
    void TapOnShelf(const std::string& shelf, const std::string& part)
    {
        const Ref<SceneObject> list = Showing<engine::ScrollView>()->content->Owner()->Child(0);
        StoreCurrencyPanel::ScrollTo(Showing<engine::ScrollView>(), list->FindChild(shelf)->GetRectTransform());
        Tap("#" + shelf + "/" + part);
    }

    // And declines what is offered after it.
    void WatchTheReveal()
    {
        ASSERT_TRUE(RunUntil([] { return TopScreen() == "OpenCrateScreen"; }, 5)) << TopScreen();
        ASSERT_TRUE(RunUntil([] {
            OpenCrateScreen::Instance()->OnClaimClick();
            return TopScreen() != "OpenCrateScreen";
        }));
        Run(1);
        while (TopScreen() == "TokenConvertPopupScreen") {
            Tap("Surprise Me");
            Run(3);
        }
        while (TopScreen() == "AdBonusCrateScreen" || TopScreen() == "CardUpgradePromptScreen") {
            PressBack();
            Run(1);
        }
    }
};

TEST(StorePage, EachSectionLandsOnItsTabInBothLayouts)
{
    const std::tuple<Section, const char*, const char*> landings[] = {
        {Section::None, "Could be inside", "Daily Gems"},
        {Section::BatOffers, "New items in", "New items in"},
        {Section::CosmeticDeals, "New items in", "New items in"},
        {Section::FreePack, "Free Crate", "Free Crate"},
        {Section::RegularOffers, "10,000", "10,000"},
        {Section::EventPack, "Event Pack", "Event Pack"},
        {Section::DailyRewardOffers, "The Trainer", "The Trainer"},
        {Section::FreeStuff, "See Offers", "See Offers"},
    };
    Shopper game;
    for (const bool isCombined : {false, true}) {
        StoreScreen::Instance()->isABTest = isCombined;
        for (const auto& [section, standard, combined] : landings) {
            game.Enter(section);
            const char* expected = isCombined ? combined : standard;
            EXPECT_TRUE(game.Sees(expected)) << expected << " is missing. " << engine::Onlooker().Describe();
        }
        EXPECT_NE(game.CanTap("Deals"), game.CanTap("Currency"));
    }
    game.PressBack();
    game.Run(1);
    EXPECT_EQ(TopScreen(), "HubScreen");
}

TEST(StorePage, TheAgentGreetsOnceAVisitAndKnowsANewcomer)
{
    Shopper game(Player::Calm);
    const auto greetings = [&] {
        TakePlayedSounds();
        StoreScreen::Show(true, Section::None, false);
        game.Run(1);
        std::vector<std::string> sounds = TakePlayedSounds();
        std::erase_if(sounds, [](const std::string& path) { return path.find("SalesAgent") == path.npos; });
        return sounds;
    };
    EXPECT_THAT(greetings(), ElementsAre(EndsWith("VO_IntroFTUE")));
    EXPECT_THAT(greetings(), IsEmpty());
    game.Tap("Home");
    game.Run(1);
    EXPECT_THAT(greetings(), ElementsAre(EndsWith("VO_Intro")));
}

TEST(StorePage, AfterFourGamesTheMascotLeadsToTheFreeCrateAndBackHome)
{
    Shopper game(Player::Calm);
    Tuning::callouts()->ById.At("FreeCrate").requiredMatchesToShow = game.State()->Match().GamesPlayed();
    Tuning::callouts()->ById.At("ReturnToHub").requiredMatchesToShow = game.State()->Match().GamesPlayed();
    RulesStage::Do("Debug_ResetCallouts");
    GameServerManager::LoadGameState(false, false);
    // Their dialog follows the crate, and the way home waits for it.
    RulesStage::Do("Debug_GrantCurrency", "RookieToken", "2");

    game.Enter(Section::None);
    EXPECT_FALSE(game.CanTap("Items"));
    game.Tap("OPEN FREE");
    game.WatchTheReveal();
    EXPECT_EQ(game.State()->Crates().GetCrateCurrentQueueSize("Free"), 0);
    game.See("Next free crate in");
    EXPECT_FALSE(game.CanTap("Items"));
    game.Tap("Home");
}

TEST(StorePacks, APackCostsWhatItsButtonSays)
{
    Shopper game;
    game.SetBalance("Premium", 300);
    game.Enter(Section::FreePack);
    game.Tap("#cardPacksPanel/rightArrow");
    game.See("Silver Crate");
    EXPECT_THAT(game.Showing<StoreCardPacksPanel>()->Owner()->GetComponentsInChildren<GachaCard>(), SizeIs(3));

    for (const auto& [button, price, left, leastCoins] :
         {std::tuple{"OPEN 1", "50", 250, 150}, {"OPEN 5", "225", 25, 750}}) {
        const int64_t coins = Balance("Regular");
        game.Tap(button);
        game.See(price);
        game.Tap("Yes");
        game.WatchTheReveal();
        EXPECT_EQ(Balance("Premium"), left);
        EXPECT_GE(Balance("Regular"), coins + leastCoins);
    }

    const CurrencyDict wallet = game.Wallet();
    game.Tap("OPEN 5");
    game.See("X 200");
    game.Tap("Get More");
    game.See("$0.99");
    EXPECT_EQ(game.Wallet(), wallet);
}

TEST(StorePacks, ARefusedPackIsNotCelebrated)
{
    Shopper game;
    game.Enter(Section::FreePack);
    game.Tap("#cardPacksPanel/rightArrow");
    game.Tap("OPEN 1");
    game.SetBalance("Premium", 0);
    game.Tap("Yes");
    game.See("Nothing was taken");
}

TEST(StorePacks, EventPacksGetBetterWithTheFifthAndBeginAnewWhenTheirTimeIsUp)
{
    Shopper game;
    game.SetBalance("EventToken", 250);
    for (int pack = 0; pack < 4; ++pack)
        RulesStage::Do("OpenEventRewardCrate", 1);
    game.Enter(Section::EventPack);
    game.Tap("Progress");
    game.See("Packs opened: 4");
    EXPECT_NEAR(MenuManager::GetTopMenu()->Owner()->GetComponentInChildren<ProgressBar>()->progress, 0.77, 0.001);
    game.Tap("OK");

    game.Tap("OPEN 1");
    game.Tap("Yes");
    game.WatchTheReveal();
    game.See("Packs opened: 5");
    game.Tap("OK");
    TakePlayedSounds();
    game.Tap("Progress");
    EXPECT_THAT(TakePlayedSounds(), IsSupersetOf({EndsWith("Tier02Sting"), EndsWith("Tier01Sting")}))
        << "each tier that was reached, at every showing";
    game.Tap("OK");
    EXPECT_EQ(Balance("EventToken"), 0);
    EXPECT_EQ(Scenes::FindComponent<DynamicCurrencyHeaderWidget>()->GetCurrencyType(), CurrencyType::EventToken)
        << "the header counts what the pack costs, also after a reveal";
    game.Tap("OPEN 1");
    game.See("X 100");
    game.Tap("Play Events");
    game.See("Packs opened: 4");
    game.See("Packs opened: 5");
    game.Run(1);
    EXPECT_EQ(EventRewardsUtil::PurchaseProgressCount(), 0);

    game.Tap("View Packs");
    game.See("Event Pack");
    game.Wait(TimeSpan::FromDays(7));
    game.Run(2);
    game.Tap("OPEN 1");
    game.See("X 50");
}

TEST(StorePacks, ARenewalThatDoesNotHelpIsTriedOnlyNowAndThen)
{
    Shopper game;
    int renewals = 0;
    const auto listener = EventManager::AddListener<EventRewardsUtil::UpdateEventPack>([&] { ++renewals; });
    FakeAnswer("get_event_pack_expire_time", "0");
    game.Run(15);
    listener.Remove();
    EXPECT_EQ(renewals, 2);
}

TEST(StoreItems, EachTileSellsItsAmountForItsPrice)
{
    Shopper game;
    const auto state = game.State();
    game.SetBalance("Regular", 100'000);
    game.SetBalance("Premium", 10'000);
    const auto offers = state->Store().GetAllCardOffersData();
    Group gear = Group::Jerseys;
    for (const Group group : {Group::Helmets, Group::Gloves})
        gear = offers.GetOfferGroup(group).Offers.empty() ? gear : group;

    using Count = std::function<int64_t(const std::string&)>;
    const std::tuple<const char*, Group, Count> shelves[] = {
        {"playerCards", Group::PlayerCards, [&](auto& id) { return state->Cards().GetCardDuplicateCount(id); }},
        {"bats", Group::Bats, [&](auto& id) { return state->Bats().GetBatCount(id); }},
        {"boosts", Group::Boosts, [&](auto& id) { return state->Boosts().GetBoostPurchases(id); }},
        {"equipmentCards", gear, [&](auto& id) { return state->Equipment().GetEquipmentData(id)->Duplicates; }},
    };
    game.Enter(Section::CardOffers);
    for (const auto& [shelf, group, count] : shelves) {
        SCOPED_TRACE(shelf);
        const auto [id, offer] = game.FirstOffer(group);
        const auto [currency, price] = *offer.Cost.begin();
        const int64_t owned = count(id);
        const int64_t balance = Balance(currency);
        game.TapOnShelf(shelf, "buyButton");
        game.See("Buy it for");
        game.Tap("Yes");
        game.WatchTheReveal();
        EXPECT_EQ(count(id), owned + offer.Amount);
        EXPECT_EQ(Balance(currency), balance - price);
        EXPECT_EQ(game.FirstOffer(group).second.CurrentStock, offer.CurrentStock - 1);
    }
}

TEST(StoreItems, EveryTileShowsAPictureOfWhatItSells)
{
    Shopper game;
    game.Enter(Section::CardOffers);
    const auto tiles = game.Showing<StoreItemsPanel>()->Owner()->GetComponentsInChildren<StoreCardItem>();
    EXPECT_THAT(tiles, SizeIs(Ge(12)));
    for (const Ref<StoreCardItem>& tile : tiles) {
        if (tile->GetGachaItemType() == GachaItemType::Boost)
            continue; // It has a badge, which is never without its picture.
        const auto pictures = tile->Owner()->GetComponentsInChildren<DynamicImage>();
        EXPECT_TRUE(std::ranges::any_of(pictures, [](auto& picture) { return bool(picture->image()->ShownSprite()); }))
            << tile->ItemID();
    }
}

TEST(StoreItems, WithoutTheMeansOrAfterARefusalNothingChanges)
{
    Shopper game;
    game.Enter(Section::CardOffers);
    for (const char* shelf : {"playerCards", "bats", "boosts", "equipmentCards"}) {
        SCOPED_TRACE(shelf);
        game.SetBalance("Regular", 100'000);
        game.SetBalance("Premium", 10'000);
        game.TapOnShelf(shelf, "buyButton");
        game.SetBalance("Regular", 0);
        game.SetBalance("Premium", 0);
        const CurrencyDict wallet = game.Wallet();
        TakePlayedSounds();
        game.Tap("Yes");
        game.See("Nothing was taken");
        EXPECT_THAT(TakePlayedSounds(), Each(Not(AnyOf(HasSubstr("PurchaseSuccess"), HasSubstr("SpendGems")))));
        game.Tap("OK");

        game.TapOnShelf(shelf, "buyButton");
        game.Tap("Get More");
        game.See("$0.99");
        EXPECT_EQ(game.Wallet(), wallet);
        game.Tap("Items");
    }
}

TEST(StoreItems, TheFreeItemIsClaimedOnceAndThenForEachWatchedVideo)
{
    Shopper game(Player::Calm);
    Video& video = Local<platform::LocalAdNetwork>().video;
    game.Tap("Store");
    game.Tap("Items");
    game.Tap("Claim");
    game.WatchTheReveal();

    video = Video::None;
    game.Tap("Watch");
    game.See("There are no videos");
    game.Tap("OK");
    video = Video::ClosedEarly;
    game.Tap("Watch");
    game.Run(3);
    EXPECT_EQ(TopScreen(), "StoreScreen");

    video = Video::Watched;
    for (int left = 2; left > 0; --left) {
        game.Tap("Watch");
        game.WatchTheReveal();
    }
    game.See("0 left");
    EXPECT_FALSE(game.CanTap("Watch") || game.CanTap("Claim"));
}

TEST(StoreItems, TheFreeItemsPopupGivesNoOtherOnceTheNextIsFree)
{
    Shopper game(Player::Calm);
    game.Enter(Section::CardOffers);
    game.TapOnShelf("freeItem", "picture");
    game.Run(1);
    game.Wait(TimeSpan::FromDays(2));
    RulesStage::Do("RefreshCardOffers", false);
    game.Tap("#StoreItemPurchasePopupScreen/claimButton");
    game.See("This offer is no longer available.");
    game.Tap("OK");
    game.Tap("Claim");
    game.WatchTheReveal();
}

TEST(StoreItems, ThePopupSellsACardInPlaceUntilItIsSoldOut)
{
    Shopper game;
    game.SetBalance("Regular", 100'000);
    game.SetBalance("Premium", 10'000);
    const auto [id, offer] = game.FirstOffer(Group::PlayerCards);
    const auto [currency, price] = *offer.Cost.begin();
    const int64_t balance = Balance(currency);
    game.Enter(Section::CardOffers);
    game.TapOnShelf("playerCards", "picture");
    for (int left = offer.CurrentStock; left > 0; --left) {
        game.Tap("#priceOverrideShader");
        game.Tap("Yes");
        game.Run(1);
    }
    game.Tap("#priceOverrideShader");
    game.Run(1);
    EXPECT_EQ(TopScreen(), "StoreItemPurchasePopupScreen");
    EXPECT_EQ(Balance(currency), balance - price * offer.CurrentStock);

    game.PressBack();
    game.See("0 left");
}

TEST(StoreItems, OnlyWhatWasBoughtAndNotSeenIsRevealedInTheNextSession)
{
    Shopper game;
    game.Enter(Section::CardOffers);
    game.TapOnShelf("playerCards", "picture");
    game.Tap("#priceOverrideShader");
    game.Tap("Yes");
    game.Run(1);
    game.Restart();
    game.Run(2);
    EXPECT_EQ(TopScreen(), "HubScreen") << "the popup has counted the copies up";

    game.Enter(Section::CardOffers);
    game.TapOnShelf("boosts", "buyButton");
    game.Tap("Yes");
    game.Run(1);
    game.Restart();
    game.WatchTheReveal();
}

TEST(StoreItems, ThePopupsArrowsStepAlongTheShelf)
{
    Shopper game;
    game.Enter(Section::CardOffers);
    game.TapOnShelf("playerCards", "picture");
    game.Run(1);
    EXPECT_FALSE(game.CanTap("#LeftArrow"));
    game.Tap("#RightArrow");
    game.Run(1);
    const StoreFunctions::CardOffersData offers = game.State()->Store().GetAllCardOffersData();
    game.See(PlayerNameOrId(offers.GetOfferGroup(Group::PlayerCards).Offers.Keys().at(1)));
    EXPECT_TRUE(game.CanTap("#LeftArrow"));
}

TEST(StoreItems, AnOrdinaryBatAfterTheAimBatComesFromTheShelf)
{
    Shopper game;
    game.SetBalance("Regular", 100'000);
    game.SetBalance("Premium", 10'000);
    int followUps = 0;
    const int aimBats = game.State()->Bats().GetBatCount("aimassist_bat");
    game.Enter(Section::BatOffers);
    StoreItemPurchasePopupScreen::ShowAimBat("aimassist_bat", [&](const auto&, const auto&) { ++followUps; });
    game.Tap("#priceOverrideShader");
    game.Tap("Yes");
    game.WatchTheReveal();
    EXPECT_EQ(game.State()->Bats().GetBatCount("aimassist_bat"), aimBats + 1);

    const int stock = game.FirstOffer(Group::Bats).second.CurrentStock;
    game.TapOnShelf("bats", "picture");
    game.Tap("#priceOverrideShader");
    game.Tap("Yes");
    game.WatchTheReveal();
    EXPECT_EQ(game.FirstOffer(Group::Bats).second.CurrentStock, stock - 1);
    EXPECT_EQ(TopScreen(), "StoreItemPurchasePopupScreen");
    EXPECT_EQ(followUps, 1);
}

TEST(StoreItems, ATrailIsBoughtFromItsPreviewAndThenSoldOut)
{
    Shopper game(Player::Calm);
    game.SetBalance("Premium", 1000);
    const std::string trail = game.State()->Store().GetCosmeticOfferIdForIndex(CosmeticType::BallTrails, 1);
    const int64_t price =
        game.State()->Store().GetCosmeticOfferPriceForIndex(CosmeticType::BallTrails, 1).At("Premium");
    const auto openSecondTrail = [&] {
        game.TapOnShelf("ballTrails", "picture");
        game.Tap("#RightArrow");
        game.Run(2);
    };
    game.Enter(Section::CardOffers);
    openSecondTrail();
    game.Tap("#BallTrailEffectPurchaseScreen/buyButton");
    game.SetBalance("Premium", 0);
    game.Tap("Yes");
    game.See("Nothing was taken");
    game.Tap("OK");

    game.SetBalance("Premium", 1000);
    game.Tap("#BallTrailEffectPurchaseScreen/buyButton");
    game.Tap("Yes");
    game.See("Owned");
    EXPECT_TRUE(game.State()->Cosmetics().IsOwned(CosmeticType::BallTrails, trail));
    EXPECT_EQ(Balance("Premium"), 1000 - price);

    openSecondTrail();
    game.See("Sold Out");
    EXPECT_FALSE(game.CanTap("Sold Out"));
}

TEST(StoreItems, ATrailIsNotSoldOnceAnotherHasItsPlace)
{
    Shopper game(Player::Calm);
    game.SetBalance("Premium", 1000);
    game.Enter(Section::CardOffers);
    game.TapOnShelf("ballTrails", "picture");
    game.Run(2);
    game.Tap("#BallTrailEffectPurchaseScreen/buyButton");
    game.See("Yes");
    game.Wait(TimeSpan::FromDays(1));
    RulesStage::Do("RefreshCardOffers", false);
    game.Tap("Yes");
    game.See("This offer is no longer available.");
    EXPECT_EQ(Balance("Premium"), 1000);
}

TEST(StoreItems, NewOffersCanBeBoughtExceptInTheLastFiveMinutes)
{
    Shopper game;
    game.SetBalance("Premium", 25);
    ServiceCalls calls;
    game.Enter(Section::CardOffers);
    const auto impressions = Contains(HasSubstr("StoreItemImpression"));
    EXPECT_THAT(calls.Take(), impressions);
    game.Tap("#refreshButton");
    game.Tap("Yes");
    game.Run(1);
    EXPECT_EQ(Balance("Premium"), 15);
    EXPECT_THAT(calls.Take(), Not(impressions));

    game.Tap("#refreshButton");
    game.See("Yes");
    game.Wait(TimeSpan::FromDays(1));
    RulesStage::Do("RefreshCardOffers", false);
    game.Tap("Yes");
    game.Run(1);
    EXPECT_EQ(Balance("Premium"), 15) << "new ones have come by themselves";

    game.Wait(game.State()->Store().GetCardOffersTimeRemaining(ServerTime::UtcNow()) - TimeSpan::FromSeconds(304));
    game.Run(2);
    EXPECT_TRUE(game.CanTap("#refreshButton"));
    game.Run(4);
    EXPECT_FALSE(game.CanTap("#refreshButton"));
}

TEST(StoreCurrencies, GemsAndCoinsArriveAsShown)
{
    Shopper game(Player::Calm);
    const int64_t gems = Balance("Premium");
    const int64_t coins = Balance("Regular");
    game.Tap("#gems/plusButton");
    game.See("200");
    game.Tap("$0.99");
    game.Tap("#ConfirmPurchasePopupScreen/buyButton");
    PayInTheSheet(game);
    game.Run(5);
    EXPECT_EQ(Balance("Premium"), gems + 200);
    game.SeeNo("200");

    game.Tap("Packs");
    game.Tap("#coins/plusButton");
    game.Tap("80");
    game.Tap("#ConfirmPurchasePopupScreen/buyButton");
    game.Run(3);
    EXPECT_EQ(Balance("Premium"), gems + 120);
    EXPECT_EQ(Balance("Regular"), coins + 10'000);
    EXPECT_EQ(game.Showing<engine::ScrollView>()->NormalizedPosition().y, 1) << "it begins anew";
}

TEST(StoreCurrencies, AnOfferwallMayFailWhileAnAnswerClosesTheStore)
{
    Shopper game;
    Local<platform::LocalOfferwall>().SetNextReply("RequestContent", {platform::StandIn::Outcome::Never});
    StoreScreen::AttemptShow(true, Section::FreeStuff);
    game.Tap("#offerwall/button");
    GenericPopupScreen::DoubleConfirmationDialog("Question", "Again?", &BootFlow::StartReboot, false);
    game.Tap("OK");
    // Its message takes the place of the question, whose answer is still on its way.
    TapJoyManager::Instance()->ShowOfferwall({});
    game.Frame(2);
    game.AwaitBoot();
}

TEST(StoreOffers, AnOfferThatIsAskedForIsPagedToInBothLayouts)
{
    Shopper game;
    for (const char* offer : {"starter_pack", "aurora_bats", "MultiDayOffer"})
        Offers::Start(offer);
    const StoreFunctions store = game.State()->Store();
    std::vector<std::string> offers = store.GetActiveIAPSalesOffers(ServerTime::UtcNow());
    std::erase_if(offers, [&](const std::string& id) { return store.IsOfferHidden(id); });
    ASSERT_GE(offers.size(), 3u);

    for (const bool isCombined : {false, true}) {
        StoreScreen::Instance()->isABTest = isCombined;
        for (const auto& [id, page] : {std::pair{offers[2], 2}, {offers[1], 1}, {"unknown", 0}}) {
            StoreScreen::OpenToSpecialOffer(false, id, -1);
            game.Run(1);
            EXPECT_EQ(game.Showing<engine::PageSnap>()->Page(), page) << id;
            EXPECT_THAT(StoreScreen::Instance()->Owner()->GetComponentsInChildren<SpecialOfferDialog>(), SizeIs(1));
        }
    }
}

TEST(StoreOffers, ATripleOfferHasOnePageOnWhichItUnlocksStepByStep)
{
    Shopper game(Player::Calm);
    Offers::Start("aurora_bats");
    Offers::Start("triple_play");
    StoreScreen::OpenToSpecialOffer(false, "triple_play", -1);
    game.Run(1);
    const StoreFunctions store = game.State()->Store();
    const std::vector<std::string> offers = store.GetActiveIAPSalesOffers(ServerTime::UtcNow());
    EXPECT_EQ(game.Showing<engine::PageSnap>()->PageCount(),
              std::ranges::count_if(offers, [&](const std::string& id) { return !store.IsOfferHidden(id); }));

    EXPECT_FALSE(game.CanTap("$1.99"));
    game.Tap("Free");
    game.WatchTheReveal();
    EXPECT_EQ(TopScreen(), "StoreScreen");
    EXPECT_TRUE(game.CanTap("$1.99"));
}

TEST(StoreOffers, AnOfferThatRunsOutMakesRoomForTheNext)
{
    Shopper game(Player::Calm);
    Offers::Start("starter_pack");
    Offers::Start("aurora_bats");
    StoreScreen::OpenToSpecialOffer(false, "aurora_bats", -1);
    game.See("Light up the scoreboard!");
    EXPECT_FALSE(game.Sees("A flying start!"));
    game.Wait(TimeSpan::FromDays(2));
    game.Run(3);
    EXPECT_TRUE(game.Sees("A flying start!"));
}

TEST(StoreOffers, TheyComeAndGoWithoutMovingWhatIsReadBelow)
{
    Shopper game(Player::Calm);
    StoreScreen::Instance()->isABTest = true;
    game.Enter(Section::PremiumOffers);
    const Ref<SceneObject> gems = game.Showing<engine::ScrollView>()->content->Owner()->FindChild("Gems");
    const Vector3 place = gems->GetTransform()->Position();
    for (const char* offer : {"starter_pack", "aurora_bats"}) {
        Offers::Start(offer);
        game.Run(3);
        EXPECT_EQ(gems->GetTransform()->Position(), place) << offer;
    }
    EXPECT_EQ(game.Showing<engine::PageSnap>()->PageCount(), 2);
    game.Wait(TimeSpan::FromDays(4));
    game.Run(3);
    EXPECT_FALSE(game.Showing<engine::PageSnap>());
    EXPECT_EQ(gems->GetTransform()->Position(), place);
}

TEST(StoreOffers, TheDailyGemsIntroduceThemselvesOnce)
{
    Shopper game;
    Tuning::callouts()->ById.At("DailyRewardsOffer").requiredMatchesToShow = game.State()->Match().GamesPlayed();
    RulesStage::Do("Debug_ResetCallouts");
    GameServerManager::LoadGameState(false, false);
    game.Enter(Section::None);
    EXPECT_EQ(TopScreen(), "DailyRewardsOfferScreen");
    game.PressBack();
    game.Enter(Section::None);
    EXPECT_EQ(TopScreen(), "StoreScreen");
}

TEST(StorePacks, WhoNeedsGearIsLedToItsCrate)
{
    Shopper game;
    game.Tap("Roster");
    game.Tap("Gear");
    game.Tap("Need More Gear?");
    game.Tap("OK");
    game.See("Gear Crate");
}

TEST(StoreOffers, DailyGemsAreClaimedOnceADay)
{
    Shopper game;
    RulesStage::Do("DEBUG_StartDailyRewards", "daily_trainer");
    game.Enter(Section::DailyRewardOffers);
    game.See("Days left: 29");
    EXPECT_FALSE(game.CanTap("Claim"));

    const int64_t gems = Balance("Premium");
    // The next claim pays for a day that passed without one.
    game.Wait(TimeSpan::FromDays(1));
    game.See("Days left: 29");
    game.Wait(TimeSpan::FromDays(1));
    game.See("Days left: 28");
    game.Tap("Claim");
    EXPECT_TRUE(game.RunUntil([] { return HeaderPanelWidget::Instance()->IsPresentingCurrencyChange(); }, 2));
    game.See("Days left: 27");
    game.Run(3);
    EXPECT_EQ(Balance("Premium"), gems + 100);
    EXPECT_FALSE(game.CanTap("Claim"));
    EXPECT_TRUE(game.Sees("Next in"));

    game.Wait(TimeSpan::FromDays(27));
    game.Run(1);
    game.Tap("Claim");
    game.See("Days left: 0");
    game.Run(1);
    EXPECT_FALSE(game.Sees("Next in"));
}

} // namespace
