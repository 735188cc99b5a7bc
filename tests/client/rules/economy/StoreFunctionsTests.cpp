#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/StoreFunctions.h"
#include "engine/base/Format.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;
using Ids = StoreFunctions::Ids;

std::string Describe(const std::optional<StoreFunctions::OfferData>& offer)
{
    if (!offer)
        return "none";
    std::string price;
    for (const auto& [currency, amount] : offer->Cost)
        price += Format(" for {0} {1}", amount, currency);
    return Format("{0} {1}{2}, {3} of {4} left", offer->Amount, offer->OfferType, price, offer->CurrentStock,
                  offer->Stock);
}

template<class Player>
class StoreOf : public Test {
protected:
    int64_t PriceOfCoins(int64_t coins) const
    {
        return store.GetDynamicCurrencyConversionCostFromReward({{"Regular", coins}}).At("Premium");
    }

    Player player;
    const StoreFunctions store = player.api.Store();
    const DateTime now = ServerTime::UtcNow();
};

using RichStore = StoreOf<RichPlayer>;
using Store = StoreOf<RulesStage>;

TEST_F(RichStore, ShowsItsGoodsAndTheirPrices)
{
    player.tuning->store->OfferCurrencySectionOrder = {"Gems"};
    player.tuning->store->EventTokenItemsOnDisplay = {"event"};
    player.tuning->store->PremiumTokenItemsOnDisplay = {"premium"};
    player.tuning->store->BatOffers->Bats = {"comet_bat", "maple_bat", "thunder_bat"};
    const std::vector questions{
        ASK(store.OfferCurrencySectionOrder(), "[Gems]"),
        ASK(store.GetIAPsOnDisplay().front(), "gems_100"),
        ASK(store.GetEventTokensOnDisplay(), "[event]"),
        ASK(store.GetPremiumTokensOnDisplay(), "[premium]"),
        ASK(store.AllowEventTokensInStore(), "false"),
        ASK(store.GetCurrencyConversionOnDisplay(), "[coins_1000,coins_10000]"),
        ASK(store.GetCurrencyConversionItemVisualKey("coins_1000"), "coins_small"),
        ASK(store.GetCurrencyConversionItemCost("coins_1000"), "{Premium:10}"),
        ASK(store.GetCurrencyConversionItemRewards("coins_1000"), "{Regular:1000}"),
        ASK(store.GetCurrencyConversionItemCost("hats"), "LookupError"),

        ASK(store.GetCratesOnDisplay(3).size(), "5"),
        ASK(store.GetCratesOnDisplay(4), "LookupError"),
        // With the event pack.
        ASK(store.GetAvailableCardPackIds().size(), "6", "0"),
        ASK(store.GetCrateItemCrateKey("store_crate_pro"), "store_pro", ""),
        ASK(store.GetCrateItemCost("store_crate_pro"), "{Premium:150}", "{}"),
        ASK(store.GetCrateConversionCurrencies("store_crate_pro"), "[]"),
        ASK(store.GetMultiPullInfo("store_crate_rookie")["Count"].GetInt(), "5", "0"),
        ASK(store.GetMultiPullInfo("store_crate_pro").HasKey("Count"), "false"),
        ASK(store.GetEquipmentOffer(), "store_equipment_1", ""),
        ASK(store.GetEquipmentAdOffer(), "equipment_ad", ""),

        ASK(store.GetBatsOnDisplay(true), "[maple_bat,thunder_bat,comet_bat]", "[]"),
        ASK(store.GetBatsOnDisplay(false), "[comet_bat,maple_bat,thunder_bat]", "[]"),
        ASK(store.IsBatAvailableInStore("comet_bat"), "true"),
        ASK(store.IsBatAvailableInStore("aurora_bat"), "false"),
        ASK(store.HasFTUEFreeBats(), "true", "false"),
        ASK(store.IsFTUEFreeBat("maple_bat"), "true", "false"),
        ASK(store.GetFreeBatsAmount("comet_bat"), "0"),
        ASK(store.GetBatsMultipleOptions("maple_bat"), "[3]", "[1,5,10]"),
        ASK(store.GetBatsMultipleDiscount("maple_bat"), "[1.0]", "[1.0,0.9,0.8]"),
        ASK(store.GetBatsMultipleOptions("comet_bat"), "[1,5,10]"),
        ASK(store.GetJerseysOnDisplay().front(), "jersey_canvas"),
        ASK(store.IsJerseyAvailableInStore("jersey_carbon"), "true"),
        ASK(store.IsJerseyAvailableInStore("glove_canvas"), "false"),
        ASK(store.GetJerseysMultipleOptions("jersey_carbon"), "[1,5,10]"),
        ASK(store.GetJerseysMultipleDiscount("jersey_carbon"), "[1.0,0.9,0.8]"),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Store, RotatesItsOffersEveryDay)
{
    const std::string boost = store.GetAllCardOffersData().GetOfferGroup(StoreOfferGroup::Boosts).Offers.Keys().at(0);
    player.Do("Debug_GrantCurrency", "Premium Regular", "9000 90000");
    player.Do("PurchaseBoost", boost, 1, true);
    const DateTime midnight = now.StartOfDay() + TimeSpan::FromDays(1);
    const auto discountOfAllTrails = [&] {
        double sum = 0;
        for (int place = 0; place < 4; ++place)
            sum += store.GetCosmeticOfferDiscountForIndex(CosmeticType::BallTrails, place);
        return sum;
    };
    const std::vector questions{
        ASK(store.GetAllCardOffersData().CardOffers.Keys(), "[PlayerCards,Bats,Helmets,Gloves,Jerseys,Boosts]", "[]"),
        ASK(store.GetAllCardOffersData().GetOfferGroup(StoreOfferGroup::PlayerCards).Offers.size(), "3", "LookupError"),
        ASK(Describe(store.GetCardOfferData(boost, StoreOfferGroup::Boosts)),
            "1 boost_cards for 10 Premium, 4 of 5 left", "none"),
        ASK(Describe(store.GetCardOfferData("hat", StoreOfferGroup::Bats)), "none"),
        ASK(Describe(store.GetAimBatOfferData()), "1 bat_cards for 8 Premium, 10 of 10 left", "none"),
        ASK(store.GetFreeOfferData().value_or(StoreFunctions::OfferGroup()).Offers.size(), "1", "0"),
        ASK(store.IsFreeItemOfferAvailable(), "true", "false"),
        ASK(store.IsOfferAvailable(boost), "true", "false"),
        ASK(store.IsCardOfferNewPurchase("Pitcher0"), "false", "true"),
        ASK(store.IsCardOfferNewPurchase("Pitcher7"), "true"),
        ASK(store.GetRefreshCardOfferCost(), "{Premium:10}", "{}"),
        ASK(store.ShouldResetCardOffers(), "false"),
        ASK(store.GetCardOffersExpireTime() == midnight, "true", "false"),
        ASK(store.GetCosmeticOfferIdForIndex(CosmeticType::Emotes, 0), "emoji_fox_shrug", ""),
        ASK(store.GetCosmeticOfferPriceForIndex(CosmeticType::Emotes, 0), "{Premium:60}", "{}"),
        ASK(discountOfAllTrails(), "0.25", "0.0"),
    };
    ExpectAnswers(player, questions);

    player.Wait(midnight - now + TimeSpan::FromSeconds(1));
    EXPECT_TRUE(store.ShouldResetCardOffers());
    EXPECT_EQ(store.GetCardOffersTimeRemaining(ServerTime::UtcNow()), TimeSpan::FromSeconds(-1));

    FakeAnswer("get_aim_bat_offer", R"({"type": "hats", "cost": {"Free": 1}, "size": 2})");
    EXPECT_EQ(Describe(store.GetAimBatOfferData()), "0 hats, 0 of 0 left");
}

TEST_F(Store, ShowsADiscountInWholePercentWithHalvesToEven)
{
    for (const auto& [discount, text] :
         {std::pair{"0", ""}, {"-0.5", ""}, {"0.005", "0"}, {"0.125", "12"}, {"0.375", "38"}}) {
        FakeAnswer("get_cosmetic_offer_discount_for_index", discount);
        EXPECT_EQ(store.GetCosmeticOfferDiscountDisplayForIndex(CosmeticType::Emotes, 0), text) << discount;
    }
}

TEST_F(Store, ShowsThePriceOfMissingCoinsThatTheKitCharges)
{
    player.Do("Debug_GrantCurrency", "Premium", "1000000");
    // The last amount loses its odd coin in single precision.
    const std::pair<int64_t, int64_t> prices[] = {{500, 5},    {2500, 25},   {2501, 26},
                                                  {9999, 100}, {10'000, 80}, {20'000'001, 160'000}};
    for (const auto& [coins, price] : prices) {
        EXPECT_EQ(PriceOfCoins(coins), price) << coins;
        const Param paid = player.Do("PurchaseCurrencyConversionDynamicOffer",
                                     JSONNode::ParseJSON(Format(R"({{"Regular": {0}}})", coins)));
        EXPECT_EQ(paid.GetJSONNode().Get("currencyCost", "Premium").GetLong(), price) << coins;
    }
    EXPECT_EQ(store.GetDynamicCurrencyConversionCostFromReward({{"XP", 5}}), CurrencyDict::Create("Premium", 0));
}

TEST_F(Store, PricesCoinsByTheFirstOfTwoEqualItemsAndNeverByAnEmptyOne)
{
    StoreTuningData& tuning = *player.tuning->store;
    tuning.CurrencyConversionItems.Add("dear", {.Cost = {{"Premium", 50}}, .Rewards = {{"Regular", 1000}}});
    tuning.CurrencyConversionItemsOnDisplay = {"coins_10000", "dear", "coins_1000"};
    EXPECT_EQ(PriceOfCoins(100), 5);
    EXPECT_EQ(PriceOfCoins(2000), 100);

    tuning.CurrencyConversionItems.At("dear").Rewards.Clear();
    EXPECT_THROW(PriceOfCoins(100), InvalidCommandException);
    tuning.CurrencyConversionItemsOnDisplay.clear();
    EXPECT_THROW(PriceOfCoins(100), LookupError);
}

TEST_F(RichStore, TellsOfTheSpecialOffersThatThePlayerHolds)
{
    // The offer comes with the eighth match, and five are won.
    for (int match = 0; match < 3; ++match)
        player.WinMatch();
    EXPECT_THAT(store.GetSalesOffersToTrigger(now), Contains("starter_pack"));
    EXPECT_TRUE(store.ShouldTriggerSalesOffer("UnlockTeamLevel_1", "starter_pack", now));
    player.Do("RefreshSalesOffers");
    for (const char* trigger : {"UnlockTeamLevel_3", "UnlockDivision_2"})
        player.Do("Debug_RefreshStoreOffers", false, trigger);
    auto& group = player.tuning->specialoffers->SpecialOffers.At("starter_pack");
    group.BuyAllOffer = std::make_shared<StoreFunctions::SpecialOffer>(
        StoreFunctions::SpecialOffer{.IAP = "all", .ValueBadgeNumber = 7, .ValueBadge = "BADGE"});
    group.Offers.push_back(
        {"", "coins_bundle", "look", "subs", "title", "hub", "message", "description", 4, "badge", 9});
    group.HideMiniDisplay = true;

    const std::vector questions{
        ASK(store.GetSalesOfferType("starter_pack"), "StarterPack"),
        ASK(store.GetSalesOfferType("hats"), "LookupError"),
        ASK(store.GetSalesOfferTrigger("starter_pack"), "UnlockTeamLevel_1"),
        ASK(store.GetSalesOfferHidden("gem_bank"), "true"),
        ASK(store.IsOfferHidden("starter_pack"), "false"),
        ASK(store.IsOfferMiniDisplayHidden("starter_pack"), "true"),
        ASK(store.IsAdPassOffer("starter_pack"), "false"),
        ASK(store.GetSalesOfferPurchaseLimit("starter_pack"), "1"),
        ASK(store.GetSalesOfferIAPKeys("starter_pack"), "[starter_pack]"),
        ASK(store.GetSalesOfferBundleKeys("starter_pack"), "[coins_bundle]"),
        ASK(store.TryGetSpecialOfferBundleKey("coins_bundle"), "coin_bundle"),
        ASK(store.TryGetSpecialOfferBundleKey("coins_1000"), "null"),
        ASK(store.GetSalesOfferTitleTextId("starter_pack", 1), "title"),
        ASK(store.GetSalesOfferTitleTextId("starter_pack", 2), "LookupError"),
        ASK(store.GetSalesOfferHubTitleTextId("starter_pack", 1), "hub"),
        ASK(store.GetSalesOfferDescriptionTextId("starter_pack", 1), "description"),
        ASK(store.GetSalesOfferDescriptionSubsTextId("starter_pack", 1), "subs"),
        ASK(store.GetSalesOfferMessageTextId("starter_pack", 1), "message"),
        ASK(store.GetSalesOfferValueBadgeTextId("starter_pack", 1), "badge"),
        ASK(store.GetSalesOfferValueBadgeNumberText("starter_pack", 1), "4"),
        ASK(store.GetSalesOfferVisualKey("starter_pack", 1), "look"),
        ASK(store.GetSalesOfferStrikethroughPrice("starter_pack", 1), "9"),
        ASK(store.GetSalesOfferBuyAllIAP("starter_pack"), "all"),
        ASK(store.GetSalesOfferBuyAllValueBadgeTextId("starter_pack"), "BADGE"),
        ASK(store.GetSalesOfferBuyAllValueBadgeNumberText("starter_pack"), "7"),

        ASK(store.GetActiveIAPSalesOffers(now),
            "[starter_pack,aurora_bats,MultiDayOffer,season_accelerator,gem_bank,triple_play,pro_bundle,scouts_choice]",
            "[]"),
        ASK(store.GetActiveBundleSalesOffers(now), "[coin_bundle]", "[]"),
        ASK(store.GetSalesOffersToTrigger(now), "[]"),
        ASK(store.IsSalesOfferActive("starter_pack"), "true", "false"),
        ASK(store.IsSalesOfferActive("grand_slam", now), "false"),
        ASK(store.GetSalesOfferTimeRemaining("starter_pack").TotalDays(), "3.0", "0.0"),
        ASK(store.GetSalesOfferExpireTime("starter_pack") == now + TimeSpan::FromDays(3), "true", "false"),
        ASK(store.GetSalesOfferExpireTime("grand_slam").Ticks(), "0"),
        ASK(store.IsSalesOfferNone("starter_pack"), "false"),
        ASK(store.CanPurchaseSpecialOffer("coin_bundle"), "true", "false"),
        ASK(store.CanConsumeSpecialOffer("aurora_bats"), "true", "false"),
        ASK(store.IsMultiOffer("starter_pack"), "false", "LookupError"),
        ASK(store.IsTripleOffer("starter_pack"), "false", "LookupError"),
        ASK(store.GetSalesOfferPrimaryIndex("starter_pack"), "0"),
        ASK(store.GetSalesOfferIndices("starter_pack"), "[0,1]", "[]"),
        ASK(store.GetSalesOfferIndices(""), "[]"),
        ASK(store.GetBuyAllOfferData("starter_pack").available, "false"),
        ASK(store.GetBatIAPOffer("aurora_bat"), "aurora_bats", ""),
        ASK(store.IsBatAvailableInStore("aurora_bat"), "true", "false"),
        ASK(store.GetMetagameBatOfferKey(), ""),
        ASK(store.GetActiveSeasonPassIAPOffer(), ""),
        ASK(store.GetActiveSeasonPassAcceleratorOffer(), "season_accelerator", ""),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Store, TheOfferOfARacesBatsIsTheFirstThatStillRuns)
{
    FakeAnswer("get salesOffers",
               R"({"hats": {}, "big_swing_bat_3": {}, "big_swing_bat_2": {}, "big_swing_bat_1": {}})");
    EXPECT_EQ(store.GetMetagameBatOfferKey(), "");
    for (const std::string running : {"hats", "big_swing_bat_2", "big_swing_bat_1"})
        FakeAnswer("is_sales_offer_active " + running, "true");
    EXPECT_EQ(store.GetMetagameBatOfferKey(), "big_swing_bat_2");
}

TEST_F(Store, FindsTheDaysOfAPurchaseThatAreDue)
{
    Plugin::CallQSDKFunction("RegisterIAP", "user", "diamondrally.training_camp", "training_camp", "receipt", "token",
                             "", "", "", true);
    player.Frame();
    player.Wait(TimeSpan::FromDays(1));
    ExpectAnswers(player, {ASK(store.FindPendingMultiDayRewards(), "[{offerKey:MultiDayOffer,dayIndex:1}]", "[]")});
}

TEST_F(Store, ShowsEachPopupInItsOrderAndAgainAfterItsCoolDown)
{
    auto& tuning = *player.tuning->specialoffers;
    for (const char* trigger : {"UnlockTeamLevel_1", "UnlockTeamLevel_3", "UnlockDivision_2"})
        player.Do("Debug_RefreshStoreOffers", false, trigger);
    const auto due = [&](DateTime time) {
        Ids iaps, bundles, inOrder;
        const bool isAnyDue = store.ShouldDisplaySpecialOffers(time, iaps, bundles, inOrder);
        EXPECT_EQ(isAnyDue, !inOrder.empty());
        EXPECT_EQ(iaps.size() + bundles.size(), inOrder.size());
        return inOrder;
    };
    tuning.ActiveOffers = {"coin_bundle", "aurora_bats"};
    EXPECT_THAT(due(now), ElementsAre("coin_bundle", "aurora_bats", "starter_pack"));

    tuning.SpecialOffers.At("starter_pack").DisplayCoolDown = TimeSpan::FromDays(1);
    tuning.SpecialOffers.At("coin_bundle").DisplayCoolDown = TimeSpan();
    tuning.SpecialOffers.At("aurora_bats").Hidden = true;
    for (const char* offer : {"starter_pack", "coin_bundle"})
        player.Do("DisplaySalesOffer", offer);
    EXPECT_THAT(due(now + TimeSpan::FromSeconds(86'399)), IsEmpty());
    EXPECT_THAT(due(now + TimeSpan::FromSeconds(86'400)), ElementsAre("starter_pack"));
}

TEST_F(Store, AnActiveOfferThatTheStateLacksHasNoTypeAndWasNeverDisplayed)
{
    const auto& passes = player.tuning->specialoffers->SpecialOffers.At("season_pass");
    FakeAnswer("get_active_iap_sales_offers", R"(["starter_pack", "gem_bank"])");
    EXPECT_TRUE(store.ShouldTrigger(now, "season_pass", passes));
    Ids due;
    EXPECT_TRUE(store.ShouldDisplayOffers(now, store.GetActiveIAPSalesOffers(now), due));
    EXPECT_THAT(due, ElementsAre("starter_pack"));
}

TEST_F(Store, AnOfferWaitsForItsCoolDownOrElseForTheOtherOfItsType)
{
    player.Do("Debug_RefreshStoreOffers", false, "UnlockTeamLevel_1");
    player.Do("Debug_RefreshStoreOffers", false, "UnlockTeamLevel_3");
    EXPECT_EQ(store.GetActiveSeasonPassIAPOffer(), "season_pass");
    EXPECT_FALSE(store.ShouldTrigger(now, "another", {.Type = "SeasonPass"}));
    EXPECT_FALSE(store.ShouldTrigger(now, "another", {.Type = "LowCoinsOffer"}));
    EXPECT_TRUE(store.ShouldTrigger(now, "another", {.Type = "StarterPack"}));

    FakeAnswer("get salesOffersCoolDown", Format(R"({{"another": {0}}})", now.WholeUnixSeconds()));
    EXPECT_TRUE(store.ShouldTrigger(now, "another", {.Type = "SeasonPass"}));
    EXPECT_FALSE(store.ShouldTrigger(now - TimeSpan::FromMilliseconds(1), "another", {}));
}

TEST_F(Store, ShowsOnlyTheProductsOfAGroupThatAreLeft)
{
    auto& group = player.tuning->specialoffers->SpecialOffers.At("starter_pack");
    group.Offers = {{.IAP = "a"}, {.IAP = "b"}, {.IAP = "c"}, {.IAP = "c"}};
    const std::pair<const char*, std::vector<int>> cases[] = {
        {R"({"OfferProducts": {"b": 1}})", {0, 1, 2, 3}},
        {R"({"PurchaseAllOffers": true})", {0, 1, 2, 3}},
        {R"({"PurchaseAllOffers": true, "OfferProducts": {"gone": 1, "b": 1}})", {1}},
        {R"({"PurchaseAllOffers": true, "OfferProducts": {"c": 1}})", {2, 3}},
        {R"({"PurchaseAllOffers": true, "OfferProducts": {}})", {}},
    };
    for (const auto& [held, indices] : cases) {
        FakeAnswer("get salesOffers", Format(R"({{"starter_pack": {0}}})", held));
        EXPECT_EQ(store.GetSalesOfferIndices("starter_pack"), indices) << held;
    }

    player.tuning->specialoffers->SpecialOffers.At("gem_bank").ShowPrimaryOnly = true;
    FakeAnswer("get_sales_offer_primary_index", "2");
    EXPECT_THAT(store.GetSalesOfferIndices("gem_bank"), ElementsAre(2));
}

TEST_F(Store, SellsAGroupAllAtOnceUpToItsLimit)
{
    FakeAnswer("get salesOffers", R"({"starter_pack": {"IsMultiOffer": true, "BuyAllOfferIAP": "all",
        "AvailableForPurchaseBuyAll": 4, "BuyAllPurchased": 1}, "gem_bank": {"IsTripleOffer": true}})");
    auto& limit = player.tuning->specialoffers->SpecialOffers.At("starter_pack").BuyAllPurchaseLimit;
    limit = 2;
    EXPECT_THAT(store.GetBuyAllOfferData("starter_pack"), FieldsAre("all", 4, true));
    limit = 1;
    EXPECT_THAT(store.GetBuyAllOfferData("starter_pack"), FieldsAre("all", 4, false));
    EXPECT_THAT(store.GetBuyAllOfferData("coin_bundle"), FieldsAre("", 0, false));
    EXPECT_TRUE(store.IsMultiOffer("starter_pack") && store.IsTripleOffer("gem_bank"));
    EXPECT_FALSE(store.IsTripleOffer("starter_pack") || store.IsMultiOffer("gem_bank"));
}

DateTime Day(std::string_view monthAndDay)
{
    return DateTime::Parse("2030-" + std::string(monthAndDay));
}

StoreFunctions::SpecialOfferGroup Scheduled(std::string_view start, std::vector<DateTime> repeats = {})
{
    return {.TimeType = "UseStartTime",
            .StartTime = Day(start),
            .Duration = TimeSpan::FromDays(2),
            .ScheduledRepeat = repeats};
}

TEST_F(Store, KnowsTheWindowsOfScheduledOffers)
{
    const auto monthly = Scheduled("05-01", {Day("06-01"), Day("07-01")});
    for (const auto& [day, start] : {std::pair{"04-01", "05-01"},
                                     {"05-02", "05-01"},
                                     {"05-03", "06-01"},
                                     {"06-03", "06-01"},
                                     {"06-10", "07-01"},
                                     {"08-10", "07-01"}})
        EXPECT_EQ(StoreFunctions::GetOfferGroupCurrentStartTime(Day(day), monthly), Day(start)) << day;

    player.tuning->specialoffers->SpecialOffers = {{"triggered", {.StartTime = Day("06-05")}},
                                                   {"monthly", monthly},
                                                   {"once", Scheduled("06-20")},
                                                   {"tied", Scheduled("07-01")}};
    EXPECT_THAT(store.GetNextUpcomingSpecialOffer(Day("04-01")), Optional(FieldsAre("monthly", Day("05-01"))));
    EXPECT_THAT(store.GetNextUpcomingSpecialOffer(Day("06-01")), Optional(FieldsAre("once", Day("06-20"))));
    EXPECT_THAT(store.GetNextUpcomingSpecialOffer(Day("06-20")), Optional(FieldsAre("monthly", Day("07-01"))));
    EXPECT_FALSE(store.GetNextUpcomingSpecialOffer(Day("07-01")));
}

TEST_F(Store, RefreshesTheTriggersUntilTheyAreThoseOfTheOpenWindows)
{
    EXPECT_FALSE(store.ShouldRefreshEventStartSalesOfferTriggers(now));

    auto& tuning = *player.tuning->specialoffers;
    tuning.SpecialOffers = {{"a", Scheduled("05-01")}, {"b", Scheduled("05-02")}};
    tuning.ActiveOffers = {"a", "gone", "b"};
    FakeAnswer("get salesOfferTriggers", R"(["ActiveOffer_b", "MatchLoseDivision_1", "ActiveOffer_a"])");
    EXPECT_FALSE(store.ShouldRefreshEventStartSalesOfferTriggers(Day("05-02")));
    EXPECT_TRUE(store.ShouldRefreshEventStartSalesOfferTriggers(Day("05-03")));

    FakeAnswer("get salesOfferTriggers", R"(["ActiveOffer_a"])");
    EXPECT_FALSE(store.ShouldRefreshEventStartSalesOfferTriggers(Day("05-01")));
    EXPECT_TRUE(store.ShouldRefreshEventStartSalesOfferTriggers(Day("05-03")));
    FakeAnswer("get salesOffersCoolDown", Format(R"({{"b": {0}}})", Day("06-01").WholeUnixSeconds()));
    EXPECT_FALSE(store.ShouldRefreshEventStartSalesOfferTriggers(Day("05-02")));
}

} // namespace
} // namespace GameServer
