/*
 * Puts offers on show wherever the game sells something: popups, hub tiles, thumbnails, the bank
 * and the daily rewards. Popup stories open an offer by its id, after a purchase or with a made-up
 * bank where the state calls for it. The stories for widgets build a sheet from JSON, clone the
 * widget on it and fill each clone; their stops remove the sheet again through
 * Results::RemoveWidgets. An offer is started before a widget is set up with it.
 */
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/framework/MiniDisplayBase.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/store/BankButton.h"
#include "client/ui/store/BatPurchasePopupScreen.h"
#include "client/ui/store/DailyRewardsOfferScreen.h"
#include "client/ui/store/Purchases.h"
#include "client/ui/store/SpecialOfferWidget.h"
#include "client/ui/store/offers/BankData.h"
#include "client/ui/store/offers/BankOfferDialog.h"
#include "client/ui/store/offers/SpecialOffersMultiDisplay.h"
#include "engine/assets/Instantiate.h"
#include "tests/support/Offers.h"
#include "tests/support/Purchases.h"
#include "tests/support/ResultsStage.h"
#include "tests/tour/Tour.h"

#include <gtest/gtest.h>

namespace {

Tour::Story Offer(const char* offerId)
{
    // Only the pointer is captured, so the id must live as long as the story. The string literals
    // in kOffers do.
    return [offerId](GameStage&) { Offers::Open(offerId); };
}

Tour::Story AfterBuying(const char* product, const char* offerId)
{
    return [=](GameStage& game) {
        // The offer has to be running before its product can be bought.
        Offers::Start(offerId);
        Purchases::BuyOffer(game.State()->IAPs().GetIAPProduct(product), {});
        // BuyOffer only opens the payment; it is completed here, and the run after it leaves time
        // for the purchase to take effect before the popup is shown.
        PayInTheSheet(game);
        game.Run(3);
        SpecialOfferPurchasePopupScreen::Show(offerId, -1, true, {});
    };
}

Tour::Story BankWith(int balance, int milestone)
{
    return [=](GameStage&) {
        Offers::Open("gem_bank");
        // The numbers go into a local BankData that is handed to the dialog, after Offers::Open
        // has made sure that the dialog exists.
        BankData bank = BankData::Of("gem_bank");
        bank.Balance = balance;
        bank.ActiveMilestone = milestone;
        // Only a bank that has reached a milestone can be bought: BankWith(120, 0) stays locked,
        // while BankWith(640, 1) is for sale.
        bank.Purchaseable = milestone > 0;
        SpecialOfferPurchasePopupScreen::Instance()->Owner()->GetComponentInChildren<BankOfferDialog>()->ShowBank(bank);
    };
}

void ClaimSecondDay(GameStage&)
{
    // Days count from 0, so 1 is the second day.
    ClaimMultiDayRewardPopupScreen::Show("MultiDayOffer", 1, {});
}

void HireManager(GameStage& game)
{
    // Takes the last of the offers valid at this moment. back() needs at least one of them.
    DailyRewardsPurchasedPresentationScreen::Show(game.State()->DailyRewards().GetAllOffers(Clock::UtcNow()).back(),
                                                  DailyRewardManagerType::Manager, {});
}

void BusyHub(GameStage& game)
{
    // Offer, bank and hunt are all prepared before the hub is shown, so that it has everything to
    // present at once.
    Offers::Start("aurora_bats");
    Offers::FillBank(2);
    RulesStage::Do("ViewedBossHuntEventUnlocked", "GameMode");
    HubScreen::Show();
    game.Run(3);
}

void PayIntoTheBank(GameStage& game)
{
    // The bank must be there before the results are shown, for the button appears along with them.
    Offers::FillBank(0);
    Results::Show();
    // ASSERT_TRUE returns from the story on failure, so no picture is awaited from a button that
    // never came.
    ASSERT_TRUE(game.RunUntil([] { return BankButton::Instance()->IsShowing(); }));
}

void AwaitTheEnd(GameStage& game)
{
    // The button has to slide away first, as the taps below belong to what comes after it.
    ASSERT_TRUE(game.RunUntil([] { return !BankButton::Instance()->IsShowing(); }));
    // This question doesn't come up each time, so its absence is no failure.
    if (game.RunUntil([&] { return game.CanTap("No thanks"); }, 10))
        game.Tap("No thanks");
    game.Tap("Tap to continue");
}

void AllTiles(GameStage& game)
{
    // Four cells fit side by side, as 4 * 144 + 3 * 80 = 816, while five would need 1040 of the
    // 1000. The twelve tiles thus make three rows.
    const Ref<SceneObject> sheet = Results::ShowWidgets(R"(
        {"size": [1000, 900], "vtGridLayoutGroup": {"cellSize": [144, 144], "spacing": [80, 100], "alignment": "Center"}, "children": [
          {"template": "HubOfferTile"}]})");
    // The template's own tile is the model for the clones. It may be inactive, so the search has
    // to include such objects.
    const auto model = sheet->GetComponentInChildren<SpecialOfferWidget>(Inactive::Include)->Owner();
    for (const char* offerId :
         {"starter_pack", "aurora_bats", "popular_gear", "MultiDayOffer", "triple_play", "UnlockDivision3",
          "pro_bundle", "scouts_choice", "big_swing_bundle", "legend_signing", "grand_slam", "season_accelerator"}) {
        Offers::Start(offerId);
        const Ref<SceneObject> tile = Instantiate(model, model->Parent());
        // A clone may take over the model's inactive state, so it is switched on before Setup.
        tile->SetActive(true);
        tile->GetComponent<SpecialOfferWidget>()->Setup(game.State(), offerId, 0);
    }
}

// What the hub shows one after another.
void AllThumbnails(GameStage& game)
{
    // Refreshing comes before the starter pack is started, so the pack is added to the offers that
    // the refresh has brought.
    RulesStage::Do("Debug_RefreshStoreOffers", true, "UnlockTeamLevel_3");
    Offers::Start("starter_pack");
    const Ref<SceneObject> sheet = Results::ShowWidgets(R"(
        {"size": [900, 900], "vtGridLayoutGroup": {"cellSize": [156, 144], "spacing": [80, 100], "alignment": "Center"}, "children": [
          {"template": "OfferCarousel"}]})");
    const Ref<SceneObject> model = sheet->GetComponentInChildren<SpecialOffersMultiDisplay>()->Owner();
    // Inactive displays count too, since the carousel holds one for each kind and needn't show
    // them all at once.
    const auto kinds = model->GetComponentsInChildren<MiniDisplayBase>(Inactive::Include).size();
    for (size_t kind = 0; kind < kinds; ++kind) {
        // Each kind gets a carousel of its own. The index finds the same display in the clone as
        // in the model, because a clone keeps the order of its children.
        const Ref<SceneObject> carousel = Instantiate(model, model->Parent());
        MiniDisplayBase::Offers offers;
        carousel->GetComponentsInChildren<MiniDisplayBase>(Inactive::Include)[kind]->UpdateOffers(
            game.State(), Clock::UtcNow(), offers);
        // A kind without an offer would leave an empty cell, so its carousel goes. Otherwise the
        // first offer stands for the kind, and further ones are left out.
        if (offers.empty())
            carousel->Destroy();
        else
            offers.front().second->Show(game.State(), offers.front().first);
    }
    // The model is hidden only after the last clone has been made. Unlike in AllTiles, the clones
    // aren't switched on by hand, so an inactive model could pass its state on to them.
    model->SetActive(false);
}

void BatTeaser(GameStage&)
{
    const auto teaser =
        Results::ShowWidgets(R"({"template": "BatOfferButton"})")->GetComponentInChildren<BatOfferButton>();
    // The widget stands alone on the sheet, without the hub around it, so it is opened here by
    // hand before it gets its offer.
    teaser->FirstOpen();
    teaser->ShowOffer(true, "thunder_bat", "battournament_000");
}

// clang-format off
const Tour kOffers{"Offers", {
    {"SpecialOfferPurchasePopupScreen", "bats", Player::Calm, Offer("aurora_bats")},
    {"SpecialOfferPurchasePopupScreen", "a legend", Player::Calm, Offer("legend_signing")},
    {"SpecialOfferPurchasePopupScreen", "a premium bundle", Player::Calm, Offer("pro_bundle")},
    {"SpecialOfferPurchasePopupScreen", "a new stadium", Player::Calm, Offer("UnlockDivision3")},
    {"SpecialOfferPurchasePopupScreen", "gear", Player::Calm, Offer("popular_gear")},
    {"SpecialOfferPurchasePopupScreen", "tickets", Player::Rich, Offer("season_accelerator")},
    {"MultiDayOfferDialog", "for sale", Player::Calm, Offer("MultiDayOffer")},
    {"SeasonPassOfferDialog", "with a head start", Player::Rich, Offer("season_pass")},
    {"MultiOfferDialog", "one is sold out", Player::Calm, AfterBuying("scouts_choice_2", "scouts_choice")},
    {"IAPSpecialOfferBuyAll", "for sale", Player::Calm, Offer("grand_slam")},
    {"TripleOfferDialog", "as it begins", Player::Calm, Offer("triple_play")},
    {"MultiOfferDialogNew", "one is sold out", Player::Calm, AfterBuying("big_swing_bundle_1", "big_swing_bundle")},
    {"GenericOfferDialog", "the starter pack", Player::Calm, Offer("starter_pack")},
    {"BankOfferDialog", "locked", Player::Calm, BankWith(120, 0)},
    {"BankOfferDialog", "half full", Player::Calm, BankWith(640, 1)},
    {"BankOfferDialog", "full", Player::Calm, BankWith(1000, 2)},
    {"ClaimMultiDayRewardPopupScreen", "the second day", Player::Calm, ClaimSecondDay},
    {"DailyRewardsOfferScreen", "the coach", Player::Calm, [](GameStage&) { DailyRewardsOfferScreen::Show(DailyRewardManagerType::Coach); }},
    {"DailyRewardsPurchasedPresentationScreen", "the manager", Player::Calm, HireManager},
    {"BatPurchasePopupScreen", "held", Player::Rich, [](GameStage&) { BatPurchasePopupScreen::Show("comet_bat"); }},
    {"BatPurchasePopupScreen", "free", Player::Calm, [](GameStage&) { BatPurchasePopupScreen::Show("maple_bat"); }},
    {"BatOfferButton", "slid in", Player::Rich, BatTeaser, Results::RemoveWidgets},
    {"SpecialOfferWidget", "every kind", Player::Calm, AllTiles, Results::RemoveWidgets},
    {"ChainVideoRewardsMiniDisplay", "among all thumbnails", Player::Calm, AllThumbnails, Results::RemoveWidgets},
    {"BankButton", "on a busy hub", Player::Rich, BusyHub, [](GameStage& game) { game.Tap("Roster"); }},
    {"BankButton", "after a match", Player::Calm, PayIntoTheBank, AwaitTheEnd, 1.1},
}};
// clang-format on

} // namespace
