/*
 * Sets up products in the catalog and questions IAPFunctions about their prices, rewards, crates
 * and first-time bonus. The catalog is changed first, then one purchase is registered and another
 * merely initiated, so that the questions can tell the two apart. Bonus texts and visible bats are
 * checked last, partly with a faked multiplier.
 */
#include "client/rules/core/tuning/SpecialOfferTuningData.h"
#include "client/rules/economy/IAPFunctions.h"
#include "tests/support/FakeAnswers.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(IAPs, TellWhatAProductCostsAndGives)
{
    RulesStage player;
    const IAPFunctions iaps = player.api.IAPs();
    // A reference, so the edits below reach the tuning that iaps reads.
    auto& items = player.tuning->catalog->Items;
    items.At("starter_pack").TokenRewards = {{"ProToken", 1}};
    items.At("starter_pack").TokenChanceRewards = {{"RookieToken", 2}};
    items.At("starter_pack").BatRewards = {{"oak", {1, false}}, {"yew", {2, true}}, {"ash", {3, true}}};
    // Both products get the same crates, yet training_camp reports no bonus crate keys: its
    // rewards come from its days.
    items.At("training_camp").Crates = items.At("starter_pack").Crates = {{"silver", 1}, {"gold", 2}};
    // A blank crate key means no crate and gives an empty reward, while an unknown key such as
    // hatbox raises LookupError.
    items.At("gems_100").CrateKey = " ";
    items.At("gems_250").CrateKey = "hatbox";
    // The lookup answers with the key of the special offer that lists the product, here gem_bank.
    player.tuning->specialoffers->SpecialOffers.At("gem_bank").Offers.push_back({.IAP = "starter_pack"});
    Plugin::CallQSDKFunction("RegisterIAP", "user", "diamondrally.gems_100", "gems_100", "receipt", "token", "", "", "",
                             true);
    player.Frame();
    player.Do("InitiatePurchase", "diamondrally.starter_pack", "starter_pack");

    // The second argument is a day index. starter_pack has no days and ignores it, so 9 works as
    // well as 0, while training_camp raises LookupError for day 3. Revenue reads 1 after gems_100
    // at 0.99; the pack that was just initiated adds nothing to it.
    const std::vector questions{
        ASK(iaps.GetIAPTuningKeys().at(4), "gems_1000"),
        ASK(iaps.GetIAPProductID("hats"), "LookupError"),
        ASK(iaps.GetIAPVisualKey("gems_100"), "gems_100"),
        ASK(iaps.IsAdPassIAP("ad_pass"), "true"),
        ASK(iaps.IsNewPlayerIAP("season_pass_new_player"), "true"),
        ASK(iaps.TryGetSpecialOfferIAPKey("starter_pack"), "gem_bank"),
        ASK(iaps.TryGetSpecialOfferIAPKey("gems_100"), "null"),

        ASK(iaps.GetMultiDayDisplayItem("starter_pack", 9), ""),
        ASK(iaps.GetIAPCurrencyReward("starter_pack", 9), "{Premium:500,Regular:2000}"),
        ASK(iaps.GetIAPTokenReward("starter_pack", 0), "{ProToken:1}"),
        ASK(iaps.GetIAPTokenChanceReward("starter_pack", 0), "{RookieToken:2}"),
        ASK(iaps.GetIAPBonusCrates("starter_pack", 0), "{silver:1,gold:2}"),
        ASK(iaps.GetIAPBonusCrateKeys("starter_pack", 0), "[silver,gold]"),
        ASK(iaps.GetBatRewards("starter_pack", 0), "{oak:1,yew:2,ash:3}"),
        ASK(iaps.GetBoostRewards("starter_pack"), "{power_surge:3}"),
        ASK(iaps.GetIAPCrateCurrencyReward("season_accelerator"), "{SeasonTicket:50}"),
        ASK(iaps.GetIAPCrateCurrencyReward("gems_100"), "{}"),
        ASK(iaps.GetIAPCrateCurrencyReward("gems_250"), "LookupError"),

        ASK(iaps.GetMultiDayDisplayItem("training_camp", 1), "Regular"),
        ASK(iaps.GetIAPCurrencyReward("training_camp", 1), "{Regular:5000}"),
        ASK(iaps.GetIAPCurrencyReward("training_camp", 3), "LookupError"),
        ASK(iaps.GetIAPCrateKey("training_camp", 2), "store_allstar"),
        ASK(iaps.GetIAPBonusCrateKeys("training_camp", 0), "[]"),

        ASK(iaps.GetFirstTimeBonus("gems_250"), "2.0", "0.0"),
        ASK(iaps.GetFirstTimeBonusDisplay("gems_250"), "x2", ""),
        ASK(iaps.GetFirstTimeBonusDisplay("gems_100"), ""),
        ASK(iaps.HasInitiatedPurchase("diamondrally.starter_pack"), "true", "false"),
        ASK(iaps.GetTotalRevenue(), "1", "0"),
    };
    ExpectAnswers(player, questions);

    EXPECT_THAT(iaps.GetIAPProduct("gems_100"), testing::FieldsAre("gems_100", "diamondrally.gems_100", 0.99));
    // The first bat flagged true is taken: oak is flagged false and ash comes later.
    EXPECT_THAT(iaps.GetVisibleBatReward("starter_pack", 0), testing::Pair("yew", 2));
    // Without such a bat the answer is an empty name with count 0.
    EXPECT_THAT(iaps.GetVisibleBatReward("gems_100", 0), testing::Pair("", 0));
    // Whole multipliers are shown without decimals, 2.0 as x2, but a fraction is kept.
    FakeAnswer("get_first_time_bonus_multiplier", "1.5");
    EXPECT_EQ(iaps.GetFirstTimeBonusDisplay("gems_250"), "x1.5");
}

} // namespace
} // namespace GameServer
