#include "tests/kit/crates/Shopping.h"

namespace kit::test {
namespace {

using namespace testing;

struct Shop : Test {
    template<class... Arguments>
    json::value Ask(std::string_view method, const Arguments&... arguments)
    {
        return kit.Ask("store_manager", method, arguments...);
    }

    void UnlockBats()
    {
        for (int match = 0; match < 3; ++match)
            PlayMatch(kit, false);
    }

    std::string FirstOffer(std::string_view group)
    {
        return Ask("get_all_card_offers").at(group).as_object().begin()->key();
    }

    Kit kit{{.tuning = R"({
        "rank": {"StartingCurrency": {"Premium": 1000, "Regular": 10000, "EventToken": 100}},
        "bats": {"BatConsumables": {"maple_bat": {"Cost": {"Premium": 5}}, "aimassist_bat": {"Cost": {"Premium": 8}}}},
        "crates": {"Crates": {
            "small": {"IconAsset": "Free", "Rewards": {"Currency": {"Fame": 1}}},
            "big": {"IconAsset": "Free", "Rewards": {"Currency": {"Fame": 100}}}}},
        "store": {
            "CrateItems": {"store_crate_rookie": {"Cost": {"Premium": 50}, "CrateKey": "small"}},
            "CardOffers": {"Interval": 86400, "Offset": 3600},
            "BatOffers": {"MultipleOptions": [1, 5], "MultipleDiscount": [1.0, 0.9], "FTUEFreeBats": {"maple_bat": 3}}},
        "kitrules": {
            "Energy": {"Conversion": {"Cost": 20, "Count": 15}},
            "EventPacks": {"RequiredMatches": 1, "Duration": 86400, "MultiPull": {"Count": 3, "PriceFactor": 0.5},
                "Tiers": [{"threshold": 0, "rewardPack": "small", "tokenCost": {"EventToken": 10}},
                          {"threshold": 2, "rewardPack": "big", "tokenCost": {"EventToken": 40}}]},
            "Store": {"FreePackStock": 1, "RefreshCost": {"Premium": 10},
                "MultiPull": {"store_crate_rookie": {"Count": 5, "Cost": {"Premium": 225}}},
                "FreeItem": {"Stock": 1, "VideoClaims": 2, "Items": [
                    {"Id": "comet_bat", "Type": "bat_cards", "Amount": 2},
                    {"Id": "glove_canvas", "Type": "equipment_cards", "Amount": 1},
                    {"Id": "Catcher3", "Type": "player_cards", "Amount": 2}]},
                "CosmeticOffers": {"BallTrails": [{"Id": "trail_flame", "Cost": {"Premium": 200}, "Discount": 0.25}]}}}
        })"_json}};
};

TEST_F(Shop, PacksCostAtOnceAndArriveWithThePost)
{
    kit.Command("PurchaseStoreCrate", "store_crate_rookie", 2);
    kit.Command("PurchaseStoreCrate", "store_crate_rookie", 5);
    EXPECT_EQ(kit.Balance("Premium"), 675);
    EXPECT_EQ(kit.Balance("Fame"), 0);
    EXPECT_EQ(kit.Post("PurchaseStoreCrate").at("currency"), R"({"Fame": 7})"_json);

    for (int day = 0; day < 2; ++day, kit.Wait(kDay)) {
        kit.Command("PurchaseStoreCrate", "store_crate_free_1", 1);
        ExpectRefused(kit, R"(["PurchaseStoreCrate", "store_crate_free_1", 1])"_json);
        EXPECT_EQ(kit.Post().at("rewardId"), Ask("get_crate_item_crate_key", "store_crate_free_1"));
    }
}

TEST_F(Shop, EveryRotatingOfferGivesAndCostsWhatItShowsUntilItIsSoldOut)
{
    EXPECT_EQ(Ask("get_equipment_offer"), "");
    kit.Command("Debug_AddTeamXP", 5000);
    EXPECT_EQ(Ask("get_equipment_offer"), "store_equipment_1");
    kit.Command("RefreshCardOffers", true);
    EXPECT_EQ(Ask("get_all_card_offers").at("Bats"), json::object()) << "They cannot be used yet";
    UnlockBats();
    const std::map<std::string, std::string> commands{
        {"PlayerCards", "PurchaseCardOffer"}, {"Bats", "PurchaseBats"},         {"Helmets", "PurchaseEquipment"},
        {"Gloves", "PurchaseEquipment"},      {"Jerseys", "PurchaseEquipment"}, {"Boosts", "PurchaseBoost"}};
    const json::value groups = Ask("get_all_card_offers");

    size_t seen = 0;
    for (const auto& [group, command] : commands) {
        for (const auto& [id, offer] : groups.at(group).as_object()) {
            SCOPED_TRACE(id);
            const json::value second = group == "Boosts" ? offer.at("amount") : json::value(0);
            for (int64_t left = offer.at("stock").as_int64(); left > 0; --left) {
                EXPECT_EQ(Ask("get_card_offer", id, group).at("currentStock"), left);
                const json::value answer = kit.Command(command, id, second, true);
                EXPECT_EQ(answer.at("cost"), offer.at("cost"));
                const json::value given = group == "Boosts"        ? answer.at("boosts").at(id)
                                          : group == "Bats"        ? answer.at("totalBats")
                                          : group == "PlayerCards" ? answer.at("totalCardCount")
                                                                   : answer.at("totalEquipmentCount");
                EXPECT_EQ(given, offer.at("amount"));
            }
            EXPECT_EQ(Ask("is_offer_available", id), 0);
            EXPECT_EQ(ExpectRefused(kit, json::array{command, id, second, true}).at("cost"), json::object());
            kit.SetBalance("Regular", 10000);
            ++seen;
        }
    }
    EXPECT_EQ(seen, kit.Document("/GameData/Store/cardOffers/Cards").as_array().size());
}

TEST_F(Shop, OffersAreRenewedForGemsOrWhenTheirTimeIsUp)
{
    const int64_t end = kStartTime + 13 * kHour;
    EXPECT_EQ(kit.Command("PurchaseCardOffer", FirstOffer("PlayerCards")).at("success"), true);
    kit.Command("ClaimFreeItemOffer", false);
    EXPECT_EQ(ExpectRefused(kit, R"(["RefreshCardOffers", 0])"_json), json::object());

    EXPECT_EQ(kit.Command("RefreshCardOffers", true), R"({"Premium": 10})"_json);
    EXPECT_EQ(kit.Document("/GameData/Store/cardOffers/Cards/0/purchaseCount"), 0);
    EXPECT_EQ(Ask("get_card_offers_expire_time"), end);
    EXPECT_EQ(Ask("is_free_item_offer_available"), 0);

    kit.Wait(13 * kHour);
    EXPECT_EQ(Ask("should_reset_card_offers"), 1);
    EXPECT_EQ(kit.Command("RefreshCardOffers", true), json::object());
    EXPECT_EQ(Ask("should_reset_card_offers"), 0);
    EXPECT_EQ(Ask("get_card_offers_expire_time"), end + kDay);
    EXPECT_EQ(Ask("is_free_item_offer_available"), 1);
}

TEST_F(Shop, TheFreeItemComesOnceAndThenForVideos)
{
    EXPECT_EQ(Ask("get_free_card_offer"), R"({"Catcher3":
        {"amount": 2, "cost": {}, "stock": 1, "currentStock": 1, "type": "player_cards"}})"_json)
        << "He can use neither bats nor gear yet";
    EXPECT_THAT(kit.Command("ClaimFreeItemOffer", false),
                Includes(R"({"totalCardCount": 2, "offerType": "player_cards", "crateVisualKey": "Free"})"_json));
    for (const bool isAfterVideo : {false, true, true, true})
        kit.Command("ClaimFreeItemOffer", isAfterVideo);
    EXPECT_EQ(kit.Ask("cards_manager", "get_card_duplicate_count", "Catcher3"), 6);

    UnlockBats();
    kit.Wait(2 * kDay);
    kit.Relaunch();
    EXPECT_THAT(Ask("get_free_card_offer"), Includes(R"({"comet_bat": {"type": "bat_cards"}})"_json));
}

TEST_F(Shop, TheFirstBatsAreFreeAndLaterOnesCostTheirOption)
{
    UnlockBats();
    EXPECT_EQ(Ask("is_ftue_free_bat", "maple_bat"), 1);
    for (int refresh = 0; refresh < 10; ++refresh) {
        EXPECT_FALSE(Ask("get_all_card_offers").at("Bats").as_object().contains("maple_bat"));
        kit.Command("RefreshCardOffers", true);
    }
    kit.SetBalance("Premium", 1000);
    EXPECT_THAT(kit.Command("PurchaseBats", "maple_bat", 0, false), Includes(R"({"bats": {"maple_bat": 3}})"_json));
    EXPECT_EQ(kit.Document("/GameData/User/CalloutState/PurchasedFreeBatsInStore"), true);
    EXPECT_THAT(kit.Command("PurchaseBats", "maple_bat", 1, false),
                Includes(R"({"bats": {"maple_bat": 5}, "cost": {"Premium": 23}})"_json));
    EXPECT_EQ(kit.Command("PurchaseBats", "aimassist_bat", 0, false).at("cost"), Ask("get_aim_bat_offer").at("cost"));
    EXPECT_EQ(kit.Balance("Premium"), 969);
}

TEST_F(Shop, AJerseyIsSoldAtAnyTimeOnceEquipmentIsOpen)
{
    kit.Command("Debug_AddTeamXP", 5000);
    const json::value price = kit.Ask("equipment_manager", "get_cost_for_index", "jersey_carbon", 0);
    const json::value answer = kit.Command("PurchaseEquipment", "jersey_carbon");

    EXPECT_EQ(answer.at("cost"), price);
    EXPECT_EQ(kit.Balance("Regular"), 10000 - price.at("Regular").as_int64());
    EXPECT_EQ(answer.at("equipment"), R"({"jersey_carbon": {"isNew": true, "count": 1}})"_json);
    EXPECT_EQ(kit.Ask("equipment_manager", "get_card_duplicate_count", "jersey_carbon"), 1);
    ExpectRefused(kit, R"(["PurchaseEquipment", "shoes_carbon"])"_json);
}

TEST_F(Shop, ACosmeticIsSoldOnceAtItsDiscount)
{
    EXPECT_THAT(kit.Command("PurchaseCosmetics", "BallTrails", "trail_flame", 0),
                Includes(R"({"ballTrails": {"trail_flame": 1}, "cost": {"Premium": 150}})"_json));
    EXPECT_EQ(Ask("is_offer_available", "trail_flame"), 0);
    ExpectRefused(kit, R"(["PurchaseCosmetics", "BallTrails", "trail_flame", 0])"_json);
}

TEST_F(Shop, GemsBuyCoinsAtTheRateOfTheNearestItemAndEnergy)
{
    for (const auto& [coins, gems] : {std::pair{500, 5}, {2501, 26}, {10000, 80}, {20000, 160}}) {
        const json::object bag{{"Regular", coins}};
        EXPECT_THAT(kit.Command("PurchaseCurrencyConversionDynamicOffer", json::serialize(bag)),
                    Includes({{"currency", bag}, {"currencyCost", json::object{{"Premium", gems}}}}));
    }
    EXPECT_THAT(kit.Command("PurchaseCurrencyConversionItem", "coins_1000"),
                Includes(R"({"currency": {"Regular": 1000}, "currencyCost": {"Premium": 10}})"_json));
    EXPECT_THAT(kit.Command("PurchaseEnergyConversion"),
                Includes(R"({"currency": {"Energy": 15}, "cost": {"Premium": 20}})"_json));
    EXPECT_EQ(kit.Balance("Premium"), 699);
}

TEST_F(Shop, EventPacksGetBetterAndDearerUntilTheReset)
{
    const auto ask = [&](std::string_view method) { return kit.Ask("eventrewards_manager", method, kit.Now()); };
    ExpectRefused(kit, R"(["OpenEventRewardCrate", 1])"_json);
    PlayMatch(kit, false);
    kit.Command("OpenEventRewardCrate", 1);
    EXPECT_EQ(ask("get_event_reward_multi_pull_option"), R"({"Count": 3, "Cost": {"EventToken": 45}})"_json);
    kit.Command("OpenEventRewardCrate", 3);
    EXPECT_EQ(kit.Post("OpenEventRewardCrate").at("currency"), R"({"Fame": 202})"_json);
    EXPECT_EQ(kit.Balance("EventToken"), 45);
    ExpectRefused(kit, R"(["OpenEventRewardCrate", 3])"_json);
    ExpectRefused(kit, R"(["AttemptUpdateEventRewards"])"_json);
    EXPECT_EQ(ask("get_event_reward_pack"), "big");

    kit.Wait(kDay);
    kit.Command("AttemptUpdateEventRewards");
    EXPECT_GT(ask("get_event_pack_expire_time").as_int64(), kit.Now());
    EXPECT_THAT(ask("get_event_rewards_progress_data"),
                Includes(R"({"totalPurchasedCount": 0, "tierInfo": [{"achieved": true}, {"achieved": false}]})"_json));
}

TEST_F(Shop, RefusalsChangeNothing)
{
    UnlockBats();
    const json::value cases = R"([
        [null, ["PurchaseStoreCrate", "store_crate_rookie", 21]],
        [null, ["PurchaseStoreCrate", "store_crate_rookie", -1]],
        [null, ["PurchaseStoreCrate", "store_crate_rookie", 0]],
        [null, ["PurchaseStoreCrate", "store_crate_rookie", 9223372036854775807]],
        [null, ["PurchaseStoreCrate", "store_equipment_1", 1]],
        [null, ["PurchaseStoreCrate", "lost", 1]],
        [{"cost": {}, "success": false}, ["PurchaseCardOffer", "Pitcher0"]],
        [{"cost": {}}, ["PurchaseBats", "aurora_bat", 0, 0]],
        [{"cost": {}}, ["PurchaseBats", "comet_bat", 2, 0]],
        [{"cost": {}}, ["PurchaseEquipment", "jersey_canvas"]],
        [{"cost": {}}, ["PurchaseCosmetics", "BallTrails", "trail_frost", 0]],
        [{"currencyCost": {}}, ["PurchaseCurrencyConversionItem", "coins_bundle"]],
        [{"currencyCost": {}}, ["PurchaseCurrencyConversionDynamicOffer", "{\"Regular\": 1, \"Premium\": 999}"]],
        [{"currencyCost": {}}, ["PurchaseCurrencyConversionDynamicOffer", "{\"Regular\": -500}"]],
        [{"currencyCost": {}}, ["PurchaseCurrencyConversionDynamicOffer", "{\"Regular\": 900000}"]]])"_json;
    for (const json::value& row : cases.as_array())
        EXPECT_EQ(ExpectRefused(kit, row.at(1)), row.at(0)) << row;

    kit.SetBalance("Premium", 0);
    EXPECT_EQ(ExpectRefused(kit, R"(["RefreshCardOffers", 1])"_json), json::object());
    ExpectRefused(kit, json::array{"PurchaseBats", FirstOffer("Bats"), 0, 1});
}

} // namespace
} // namespace kit::test
