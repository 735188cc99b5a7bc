#include "tests/kit/crates/Shopping.h"

namespace kit::test {
namespace {

using namespace testing;

json::value Rules()
{
    json::value tuning = R"({
        "store": {"IAPItemsOnDisplay": ["gems"]},
        "catalog": {"Items": {
            "gems": {"Product": "shop.gems", "Price": 1.75, "CurrencyRewards": {"Fame": 100}},
            "bats": {"Product": "shop.bats", "Price": 2, "Boosts": {"iron_wall": 1},
                "BatRewards": {"aurora_bat": {"Count": 4, "VisibleInOffer": true}}},
            "gift": {"Product": "shop.gift", "Price": 0, "CurrencyRewards": {"Fame": 1}},
            "second": {"Product": "shop.second", "Price": 1}, "third": {"Product": "shop.third", "Price": 1},
            "all": {"Product": "shop.all", "Price": 2},
            "camp": {"Product": "shop.camp", "Price": 1, "DailyRewardsList": [{"CurrencyRewards": {"Fame": 1}},
                {"CurrencyRewards": {"Fame": 10}}, {"CurrencyRewards": {"Fame": 100}}]}}},
        "kitrules": {"Store": {"FirstPurchaseMultiplier": 2.0},
            "Bank": {"Id": "bank", "Max": 40, "GainPerWin": 20, "GainPerLoss": 5, "Currency": "Fame", "Milestones": [
                {"percent": 0, "multiplier": 1, "value": 0}, {"percent": 60, "multiplier": 2, "value": 25}]},
            "DailyOffers": [{"OfferId": "daily_trainer", "TotalDays": 3, "PurchaseReward": {"Fame": 100},
                "DailyReward": {"Fame": 1}},
                {"OfferId": "daily_coach", "TotalDays": 3, "PurchaseReward": {"Fame": 100}, "DailyReward": {"Fame": 10}}]},
        "specialoffers": {
            "ActiveOffers": ["bat_offer", "gear_offer", "coins", "weekend", "comeback", "steps", "set", "bank",
                "season_pass"],
            "SpecialOffers": {
                "bat_offer": {"Trigger": "UnlockTeamLevel_1", "MinGP": 1, "Offers": [{"IAP": "bats"}]},
                "gear_offer": {"Trigger": "UnlockTeamLevel_2", "MinGP": 1, "Offers": [{"IAP": "gems_100"}]},
                "coins": {"Trigger": "coins", "PurchaseLimit": 2, "Offers": [{"BundleId": "coins_bundle"}]},
                "weekend": {"Trigger": "ActiveOffer_weekend", "TimeType": "UseStartTime", "CoolDown": 0,
                    "ScheduledRepeat": ["2025-01-06T13:00:00Z"], "Offers": [{"IAP": "starter_pack"}]},
                "comeback": {"Trigger": "MatchLoseDivision_1", "MinGP": 3, "Offers": [{"IAP": "camp"}]},
                "steps": {"Trigger": "steps", "Type": "TripleOffer",
                    "Offers": [{"IAP": "second"}, {"IAP": "gift"}, {"IAP": "third"}]},
                "set": {"Trigger": "set", "BuyAllOffer": {"IAP": "all"}, "BuyAllPurchaseLimit": 1,
                    "Offers": [{"IAP": "gems_100"}, {"IAP": "gems_250"}, {"IAP": "gems_300"}]},
                "bank": {"Trigger": "bank", "Hidden": true, "Offers": [{"IAP": "gem_bank"}]},
                "season_pass": {"Trigger": "UnlockTeamLevel_2", "MinGP": 0, "Duration": 7200, "CoolDown": 0,
                    "Hidden": true}}}})"_json;
    const json::object usual{{"Type", "Plain"},   {"TimeType", "UseTriggerTime"},
                             {"StartTime", 0},    {"Duration", 2 * kHour},
                             {"CoolDown", kHour}, {"MinGP", 0},
                             {"PurchaseLimit", 1}};
    for (auto& [key, group] : tuning.at_pointer("/specialoffers/SpecialOffers").as_object())
        if (key != "season_pass")
            group.as_object().insert(usual.begin(), usual.end());
    return tuning;
}

struct Purchases : Test {
    template<class... Arguments>
    json::value Ask(std::string_view method, const Arguments&... arguments)
    {
        return kit.Ask("store_manager", method, arguments..., kit.Now());
    }

    json::value Register(std::string_view storeId, std::string_view token)
    {
        return kit.Request("RegisterIAP", "user", storeId, "receipt", token, "{}", "USD", "$1", true).node.at("Error");
    }

    json::value Claim(const json::value& id)
    {
        kit.Command("ClaimPendingReward", id);
        return kit.Post("ClaimPendingReward");
    }

    json::value Buy(std::string_view product) { return Claim(Purchase(kit, product).at("iapTuningKey")); }

    json::value Offer(const char* group) { return kit.Ask("store_core", "get", "salesOffers").at(group); }

    Kit kit{{.tuning = Rules()}};
};

TEST_F(Purchases, APurchaseSurvivesAKillAndItsTokenCountsOnce)
{
    kit.Command("InitiatePurchase", "shop.gems", "gems");
    EXPECT_EQ(Register("shop.gems", "secret-token"), 0);
    kit.Relaunch();
    EXPECT_EQ(Ask("has_initiated_purchase", "shop.gems"), 1);
    EXPECT_EQ(Register("shop.gems", "secret-token"), 0);

    EXPECT_EQ(kit.Command("CompleteIAP", "shop.gems"), R"({"iapTuningKey": "gems"})"_json);
    EXPECT_EQ(kit.Command("CompleteIAP", "shop.gems"), nullptr);
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"), Includes(R"([{"id": "gems", "type": 2,
        "iapResult": {"pendingRewardId": "gems", "specialOfferKey": "", "DollarCost": 1.75}}])"_json));
    EXPECT_EQ(Claim("gems").at("currency"), R"({"Fame": 200})"_json);

    kit.Command("InitiatePurchase", "shop.gems", "gems");
    EXPECT_EQ(Register("shop.gems", "secret-token"), 1);
    EXPECT_EQ(Ask("has_initiated_purchase", "shop.gems"), 0);
    EXPECT_THAT(ReadFile(kit.SaveFile()), Not(HasSubstr("secret-token")));

    EXPECT_EQ(Ask("get_first_time_bonus_multiplier", "gems"), 1.0);
    EXPECT_EQ(Buy("gems").at("currency"), R"({"Fame": 100})"_json);
    EXPECT_EQ(kit.Document("/TotalRevenue"), 3.5);
    ExpectRefused(kit, R"(["InitiatePurchase", "shop.gift", "gems"])"_json);
}

TEST_F(Purchases, AReceiptPaysAlsoWhenItsStartWasCalledOff)
{
    kit.Command("InitiatePurchase", "shop.gems", "gems");
    kit.Command("FailPurchase", "shop.gems");
    EXPECT_EQ(Ask("has_initiated_purchase", "shop.gems"), 0);

    EXPECT_EQ(Register("shop.unknown", "token"), 1);
    EXPECT_EQ(Register("shop.gems", ""), 1);
    EXPECT_EQ(Register("shop.gems", "token"), 0);
    EXPECT_EQ(kit.Command("CompleteIAP", "shop.gems"), R"({"iapTuningKey": "gems"})"_json);
}

TEST_F(Purchases, AReceiptPaysAlsoWhenAnUpdateHasRenamedItsProductMeanwhile)
{
    kit.Command("InitiatePurchase", "shop.gems", "gems");
    const json::value product = kit.Tuning("catalog", "/Items/gems");
    kit.InstallUpdate({{"catalog", {{"Items", {{"gems", nullptr}, {"new_gems", product}}}}}});
    EXPECT_EQ(Register("shop.gems", "token"), 0);
    EXPECT_EQ(kit.Command("CompleteIAP", "shop.gems"), R"({"iapTuningKey": "new_gems"})"_json);
}

TEST_F(Purchases, NothingCompletesWithoutAReceiptOfItsOwn)
{
    kit.Command("InitiatePurchase", "shop.gems", "gems");
    kit.Command("InitiatePurchase", "shop.bats", "bats");
    EXPECT_EQ(ExpectRefused(kit, R"(["CompleteIAP", "shop.gems"])"_json), nullptr);

    Register("shop.gems", "one-token");
    Register("shop.bats", "one-token");
    EXPECT_NE(kit.Command("CompleteIAP", "shop.gems"), nullptr);
    EXPECT_EQ(ExpectRefused(kit, R"(["CompleteIAP", "shop.bats"])"_json), nullptr);
}

TEST_F(Purchases, TheWrappersReceiptIsGrantedAtOnceAndRefusedTheSecondTime)
{
    const auto send = [&] {
        return kit.Request("RegisterIAP", "team", "other.bats", "bats", "receipt", "token", "{}", "USD", "$2", false);
    };
    EXPECT_THAT(send().node, Includes(R"({"Receipts": [{"Grants":
        {"bats": {"aurora_bat": 4}, "boosts": {"iron_wall": 1}}}]})"_json));
    EXPECT_EQ(send().node.at("Error"), 1);
    EXPECT_EQ(kit.Document("/GameData/Bats/Owned/aurora_bat"), 4);
}

TEST_F(Purchases, AnOfferRunsItsTimeAndReturnsAfterItsCooldown)
{
    kit.Command("Debug_AddTeamXP", 50);
    EXPECT_EQ(Ask("get_sales_offers_to_trigger"), json::array());
    PlayMatch(kit, false);
    EXPECT_EQ(kit.Command("RefreshSalesOffers"), R"({"newIAPOffers": ["bat_offer"], "newBundleOffers": []})"_json);
    EXPECT_EQ(Ask("get_sales_offers_to_trigger"), json::array());
    EXPECT_EQ(Ask("get_bat_iap_offer", "aurora_bat"), "bat_offer");
    EXPECT_FALSE(Offer("bat_offer").as_object().contains("LastDisplayTime"));
    kit.Command("DisplaySalesOffer", "bat_offer");
    EXPECT_EQ(Offer("bat_offer").at("LastDisplayTime"), kit.Now());

    kit.Wait(kHour / 2);
    EXPECT_EQ(Ask("get_sales_offer_time_remaining", "bat_offer"), 5400);
    kit.Wait(2 * kHour);
    EXPECT_EQ(Ask("get_active_iap_sales_offers"), json::array());
    EXPECT_EQ(Ask("can_consume_special_offer", "bats"), 0);
    EXPECT_EQ(Ask("get_sales_offers_to_trigger"), json::array());

    kit.Wait(kHour / 2);
    kit.Command("RefreshSalesOffers");
    EXPECT_EQ(Ask("can_consume_special_offer", "bats"), 1);
    Buy("bats");
    EXPECT_EQ(Ask("is_sales_offer_active", "bat_offer"), 0);
    EXPECT_EQ(kit.Ask("store_core", "get", "salesOffersCoolDown").at("bat_offer"), kit.Now() + kHour);
}

TEST_F(Purchases, AfterAnAbsenceOffersReturnOneADay)
{
    const auto start = [&] { return kit.Command("RefreshSalesOffers").at("newIAPOffers"); };
    kit.Command("Debug_AddTeamXP", 150);
    for (int match = 0; match < 3; ++match)
        PlayMatch(kit, false);
    EXPECT_EQ(start(), R"(["bat_offer", "gear_offer", "comeback"])"_json);

    kit.Wait(30 * kDay);
    PlayMatch(kit, false);
    EXPECT_EQ(start(), R"(["bat_offer", "comeback"])"_json) << "a lost match does not return";
    EXPECT_EQ(Ask("get_sales_offers_to_trigger"), json::array());
    kit.Wait(kDay);
    EXPECT_EQ(Ask("get_sales_offers_to_trigger"), R"(["bat_offer", "gear_offer"])"_json);
}

TEST_F(Purchases, TheSeasonPassOfferStandsUnseenUntilThePassIsBought)
{
    kit.Command("Debug_AddTeamXP", 150);
    for (int round = 0; round < 2; ++round) {
        kit.Wait(2 * kHour);
        EXPECT_EQ(kit.Command("RefreshSalesOffers").at("newIAPOffers"), json::array());
        EXPECT_EQ(Ask("get_active_season_iap_offer"), "season_pass");
        EXPECT_EQ(kit.Now() + Ask("get_sales_offer_time_remaining", "season_pass").to_number<double>(),
                  kit.Ask("seasonpass_manager", "get_end_time").to_number<double>());
    }
    Buy("season_pass");
    kit.EditSave(R"({"GameData": {"SeasonPass": {"SeasonPassPurchased": true}}})"_json);
    EXPECT_EQ(Ask("can_consume_special_offer", "season_pass_ad_free"), 0);
    EXPECT_EQ(Ask("get_sales_offers_to_trigger"), json::array());
}

TEST_F(Purchases, AScheduledOfferIsSoldOnceInItsWindowAndALossFiresAnother)
{
    const auto triggers = [&] {
        kit.Command("RefreshEventStartSalesOfferTriggers");
        return kit.Ask("store_core", "get", "salesOfferTriggers");
    };
    EXPECT_EQ(triggers(), json::array());
    kit.Wait(2 * kHour);
    EXPECT_EQ(triggers(), R"(["ActiveOffer_weekend"])"_json);
    kit.Command("RefreshSalesOffers");
    EXPECT_EQ(Ask("get_sales_offer_time_remaining", "weekend"), kHour);
    Buy("starter_pack");
    EXPECT_EQ(triggers(), json::array());

    for (const bool wins : {false, false, true})
        PlayMatch(kit, wins);
    EXPECT_EQ(Ask("get_sales_offers_to_trigger"), json::array());
    PlayMatch(kit, false);
    EXPECT_EQ(triggers(), R"(["MatchLoseDivision_1"])"_json);
    EXPECT_EQ(kit.Command("RefreshSalesOffers").at("newIAPOffers"), R"(["comeback"])"_json);
    kit.Wait(kDay);
    EXPECT_EQ(Ask("get_sales_offers_to_trigger"), json::array());
}

TEST_F(Purchases, ABundleIsSoldUpToItsLimit)
{
    kit.SetBalance("Premium", 1000);
    EXPECT_EQ(kit.Command("Debug_RefreshStoreOffers", false, "coins").at("newBundleOffers"), R"(["coins"])"_json);
    for (int time = 0; time < 2; ++time)
        EXPECT_TRUE(kit.Command("PurchaseCurrencyConversionItem", "coins_bundle").as_object().contains("currency"));
    ExpectRefused(kit, R"(["PurchaseCurrencyConversionItem", "coins_bundle"])"_json);
    EXPECT_EQ(Ask("get_active_bundle_sales_offers"), json::array());
}

TEST_F(Purchases, ATripleOfferUnlocksInOrderAndASetSellsInAnyOrderOrAtOnce)
{
    kit.Command("Debug_RefreshStoreOffers", false, "steps");
    ExpectRefused(kit, R"(["ClaimSpecialOffer", "gift"])"_json);
    ExpectRefused(kit, R"(["ClaimSpecialOffer", "second"])"_json);
    Buy("second");
    kit.Command("ClaimSpecialOffer", "gift");
    EXPECT_EQ(Claim("gift").at("currency"), R"({"Fame": 1})"_json);
    ExpectRefused(kit, R"(["ClaimSpecialOffer", "gift"])"_json);
    EXPECT_EQ(Offer("steps").at("OfferProducts"), R"({"third": 1})"_json);

    kit.Command("Debug_RefreshStoreOffers", true, "set");
    Buy("gems_250");
    EXPECT_EQ(Offer("set").at("OfferProducts"), R"({"gems_100": 1, "gems_300": 1})"_json);
    Buy("all");
    EXPECT_THAT(Offer("set"), Includes(R"({"IsMultiOffer": true, "BuyAllPurchased": 1})"_json));
    EXPECT_EQ(Ask("get_active_iap_sales_offers"), json::array());
}

TEST_F(Purchases, TheFreeStepAfterAPaidOneComesByItselfOnceTheOfferHasEnded)
{
    const auto gifts = [&] { return kit.Ask("pending_rewards_core", "get_values"); };
    kit.Command("Debug_RefreshStoreOffers", false, "steps");
    Buy("second");
    for (int start = 0; start < 2; ++start) {
        kit.Wait(3 * kHour);
        kit.Relaunch();
        EXPECT_THAT(gifts(), Includes(R"([{"currency": {"Fame": 1}}])"_json));
    }
    // Approved so late that the offer is forgotten.
    Buy("second");
    Buy("third");
    EXPECT_THAT(gifts(), Includes(R"([{"currency": {"Fame": 2}}])"_json));
}

TEST_F(Purchases, AMultiDayProductLosesNoDay)
{
    EXPECT_EQ(Buy("camp").at("currency"), R"({"Fame": 1})"_json);
    ExpectRefused(kit, R"(["GrantPendingMultiDayRewards", "camp"])"_json);
    kit.Wait(kDay);
    EXPECT_EQ(Ask("find_pending_multi_day_rewards"), R"([{"offerKey": "comeback", "dayIndex": 1}])"_json);
    EXPECT_EQ(Buy("camp").at("currency"), R"({"Fame": 111})"_json);

    kit.Wait(9 * kDay);
    kit.Command("GrantPendingMultiDayRewards", "camp");
    EXPECT_EQ(Ask("find_pending_multi_day_rewards"), R"([{"offerKey": "comeback", "dayIndex": 2}])"_json);
    kit.Command("GrantPendingMultiDayRewards", "camp");
    EXPECT_EQ(Ask("find_pending_multi_day_rewards"), json::array());
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"),
                Includes(R"([{"type": 128, "currency": {"Fame": 10}}, {"currency": {"Fame": 100}}])"_json));
}

TEST_F(Purchases, ADailyOfferPaysOnceADayUntilItEnds)
{
    const auto ask = [&](std::string_view method) { return kit.Ask("dailyrewards_manager", method, kit.Now()); };
    EXPECT_EQ(ask("has_daily_reward_offers"), 1);
    Buy("daily_trainer");
    for (int day = 1; day < 3; ++day) {
        EXPECT_EQ(kit.Command("GrantDailyReward").at("pendingRewardId"), "");
        kit.Wait(kDay);
        EXPECT_EQ(ask("get_active_rewards_data").at("DayIndex"), day);
        Claim(kit.Command("GrantDailyReward").at("pendingRewardId"));
        EXPECT_GT(ask("get_next_reward_time").as_double(), kit.Now());
    }
    EXPECT_EQ(kit.Balance("Fame"), 102);

    kit.Wait(kDay);
    ExpectRefused(kit, R"(["GrantDailyReward"])"_json);
    EXPECT_EQ(ask("is_update_required"), 1);
    kit.Command("AttemptUpdateDailyRewards");
    EXPECT_EQ(ask("is_update_required"), 0);
    EXPECT_EQ(ask("has_active_daily_rewards"), 0);
}

TEST_F(Purchases, ADailyOfferPaysForMissedDaysWithTheNextClaimOrAtItsEnd)
{
    Buy("daily_trainer");
    kit.Wait(2 * kDay);
    EXPECT_EQ(Claim(kit.Command("GrantDailyReward").at("pendingRewardId")).at("currency"), R"({"Fame": 2})"_json);
    Buy("daily_trainer");
    kit.Wait(9 * kDay);
    kit.Command("AttemptUpdateDailyRewards");
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"), Includes(R"([{"currency": {"Fame": 3}}])"_json));
}

TEST_F(Purchases, ADailyOfferThatAnotherOneEndsPaysItsDaysAtOnce)
{
    Buy("daily_coach");
    Buy("daily_trainer");
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"), Includes(R"([{"currency": {"Fame": 20}}])"_json));
    kit.Wait(9 * kDay);
    kit.Command("AttemptUpdateDailyRewards");
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"), Includes(R"([{"currency": {"Fame": 22}}])"_json));
}

TEST_F(Purchases, DaysThatArePaidForComeAtOnceWhenAnUpdateDropsTheirOffer)
{
    Buy("daily_trainer");
    Buy("camp");
    // As in an older save.
    kit.EditSave(R"({"KitData": {"DailyOffer": {"DailyReward": null},
                                 "Purchases": {"MultiDay": {"camp": {"Days": null}}}}})"_json);
    kit.InstallUpdate(R"({"catalog": {"Items": {"camp": null}}, "kitrules": {"DailyOffers": []}})"_json);
    kit.Command("AttemptUpdateDailyRewards");
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"), Includes(R"([{"currency": {"Fame": 112}}])"_json));
}

TEST_F(Purchases, TheBankFillsWithMatchesWhileItsOfferRuns)
{
    const auto bank = [&] { return kit.Ask("bank_manager", "get_client_data", "bank"); };
    PlayMatch(kit, true);
    EXPECT_EQ(kit.Ask("bank_manager", "get_active"), json::array());
    kit.Command("Debug_RefreshStoreOffers", false, "bank");
    PlayMatch(kit, true);
    PlayMatch(kit, true, 0, "PRACTICE");
    EXPECT_THAT(bank(), Includes(R"({"balance": 20, "active_milestone": 0, "purchaseable": false})"_json));
    PlayMatch(kit, false);
    EXPECT_THAT(bank(), Includes(R"({"balance": 25, "active_milestone": 1, "purchaseable": true})"_json));
    PlayMatch(kit, true);

    EXPECT_EQ(Buy("gem_bank").at("currency"), R"({"Fame": 40})"_json);
    EXPECT_EQ(bank().at("balance"), 0);
    EXPECT_EQ(kit.Ask("bank_manager", "get_purchase_count"), 1);
}

TEST(GearOffer, FollowsALossOnceEquipmentIsOpenAndThenCoolsDown)
{
    Kit kit({.tuning = R"({"kitrules": {"Equipment": {"UnlockLevel": 2}},
        "specialoffers": {"SpecialOffers": {"popular_gear": {"MinGP": 0}}}})"_json});
    EXPECT_EQ(PlayMatch(kit, false).at("popularGearOffer"), "");
    kit.Command("Debug_AddTeamXP", 1000);
    EXPECT_EQ(PlayMatch(kit, true).at("popularGearOffer"), "");

    EXPECT_EQ(PlayMatch(kit, false).at("popularGearOffer"), "popular_gear");
    EXPECT_EQ(kit.Ask("store_manager", "can_consume_special_offer", "gear_pack"), 1);
    EXPECT_EQ(PlayMatch(kit, false).at("popularGearOffer"), "");
}

TEST(ContentProducts, EveryOneCanBeBoughtAndClaimed)
{
    Kit kit;
    const json::value products = kit.Tuning("catalog", "/Items");
    for (const auto& [key, product] : products.as_object()) {
        EXPECT_EQ(Purchase(kit, key).at("iapTuningKey"), key);
        kit.Command("ClaimPendingReward", key);
        kit.Post("ClaimPendingReward");
    }
    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", 2), 0);
}

} // namespace
} // namespace kit::test
