/*
 * Shows the sections of the store, its purchase popups and a few screens that belong to its
 * offers. Most stories first bring stock, currency or claims to the wanted state through the
 * rules, and open the screen last, so that it is built from the finished state. At and Item make
 * stories from their arguments; the Show functions run such a story at once with At(...)(game).
 */
#include "client/rules/core/commands/DailyRewardsCommands.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/hub/callouts/CalloutTuning.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/store/BallTrailEffectPurchaseScreen.h"
#include "client/ui/store/StoreItemPurchasePopupScreen.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/page/EventPackProgress.h"
#include "tests/support/Offers.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"

namespace {

using namespace GameServer;
using Section = StoreScreen::StoreSection;
using ItemType = StoreCardItem::StoreItemType;

// Opens the store at a section and then taps the labels in order. The story runs after this call
// has returned, so it captures section and labels by value. The game runs on before each tap, the
// first included, to let the panel come to rest: two "#rightArrow" labels move two steps on from
// the free pack.
Tour::Story At(Section section, std::vector<std::string> taps = {})
{
    return [=](GameStage& game) {
        StoreScreen::Show(false, section, false);
        for (const std::string& label : taps) {
            game.Run(1);
            game.Tap(label);
        }
    };
}

// The popup gets its offer from here and not from the store, so it shows 3 for 1250 whatever the
// id. A stock of 0 gives the sold out look, and together with isFree the claimed one.
Tour::Story Item(std::string id, ItemType kind, int stock, bool isFree = false)
{
    return [=](GameStage& game) {
        At(Section::CardOffers)(game);
        StoreItemPurchasePopupScreen::Show(id, {.Amount = 3, .Cost{{"Regular", 1250}}, .CurrentStock = stock}, kind,
                                           isFree);
    };
}

// Buys the first bat offer until it runs out, and claims the free item, while the other offers
// stay. The stock is read once, before the first purchase: a CurrentStock of 3 means three
// purchases, and 0 means none.
void ShowSoldOut(GameStage& game)
{
    const auto offers = game.State()->Store().GetAllCardOffersData();
    const auto& [bat, offer] = *offers.GetOfferGroup(StoreOfferGroup::Bats).Offers.begin();
    for (int left = offer.CurrentStock; left > 0; --left)
        RulesStage::Do("PurchaseBats", bat, 0, true);
    RulesStage::Do("ClaimFreeItemOffer", false);
    At(Section::CardOffers)(game);
}

void ShowLastShelves(GameStage& game)
{
    // The id must be asked for before the purchase that uses it. Owning this trail is what puts an
    // "Owned" label on the shelves to scroll to.
    const std::string trail = game.State()->Store().GetCosmeticOfferIdForIndex(CosmeticType::BallTrails, 0);
    RulesStage::Do("PurchaseCosmetics", "BallTrails", trail, 0);
    RulesStage::Do("RefreshCardOffers", true);
    At(Section::CardOffers)(game);
    game.Run(1);
    game.ScrollTo("Owned");
}

// Removes what could hold back the ReturnToHub callout: the record of earlier callouts, the number
// of matches it asks for, and free crates still to be opened. The loop relies on each
// OpenFreeCrate bringing CanOpenFreeCrate closer to false.
void ShowTheWayHome(GameStage& game)
{
    RulesStage::Do("Debug_ResetCallouts");
    Tuning::callouts()->ById.At("ReturnToHub").requiredMatchesToShow = 0;
    while (game.State()->Crates().CanOpenFreeCrate())
        RulesStage::Do("OpenFreeCrate");
    At(Section::None)(game);
}

void ShowSpecialOffers(GameStage& game)
{
    Offers::Start("starter_pack");
    Offers::Start("aurora_bats");
    At(Section::SpecialOffers)(game);
}

// The rewards start a day before the store opens, so that a claim has fallen due by then.
void ShowDailyGemsDue(GameStage& game)
{
    RulesStage::Do("DEBUG_StartDailyRewards", "daily_trainer");
    game.Wait(TimeSpan::FromDays(1));
    At(Section::DailyRewardOffers)(game);
}

// The flag has to be set before the store is shown. With it, the section that otherwise shows
// StoreOffersPanel shows StoreOfferCurrencyPanel, which is what the stop looks for.
void ShowOneTab(GameStage& game)
{
    StoreScreen::Instance()->isABTest = true;
    At(Section::DailyRewardOffers)(game);
}

// The tokens are granted before the three crates that use them. Three openings leave the progress
// between two tiers; another number may land on a tier.
void ShowLadder(GameStage& game)
{
    RulesStage::Do("Debug_GrantCurrency", "EventToken", "500");
    for (int pack = 0; pack < 3; ++pack)
        RulesStage::Do("OpenEventRewardCrate", 1);
    At(Section::EventPack, {"Progress"})(game);
}

// clang-format off
const Tour kStore{"Store", {
    {"StoreCardPacksPanel", "at the free pack", Player::Calm, At(Section::FreePack)},
    {"StoreCardPacksPanel", "at the event pack", Player::Rich, At(Section::EventPack)},
    {"StoreCardPacksPanel", "at a pack for gems", Player::Calm, At(Section::FreePack, {"#rightArrow", "#rightArrow"})},
    {"CalloutScreen", "the way home", Player::Calm, ShowTheWayHome},
    {"StoreItemsPanel", "as it begins", Player::Calm, At(Section::CardOffers)},
    {"StoreItemsPanel", "partly sold out", Player::Rich, ShowSoldOut},
    {"StoreItemsPanel", "at the trails", Player::Rich, ShowLastShelves},
    {"StoreCurrencyPanel", "at the gems", Player::Calm, At(Section::PremiumOffers)},
    {"StoreCurrencyPanel", "at what is free", Player::Rich, At(Section::FreeStuff)},
    {"StoreOffersPanel", "at the special offers", Player::Rich, ShowSpecialOffers},
    {"StoreOffersPanel", "of a new player", Player::Calm, At(Section::DailyRewardOffers)},
    {"StoreOffersPanel", "with daily gems to claim", Player::Rich, ShowDailyGemsDue},
    {"StoreOfferCurrencyPanel", "at the daily gems", Player::Rich, ShowOneTab},
    {"StoreItemPurchasePopupScreen", "of a batter", Player::Rich, Item("DesignatedHitter7", ItemType::PlayerCard, 3)},
    {"StoreItemPurchasePopupScreen", "of a free pitcher", Player::Calm, Item("Pitcher8", ItemType::PlayerCard, 1, true)},
    {"StoreItemPurchasePopupScreen", "of a sold out bat", Player::Rich, Item("comet_bat", ItemType::Bat, 0)},
    {"StoreItemPurchasePopupScreen", "of a jersey", Player::Rich, Item("jersey_starlight", ItemType::Jersey, 2)},
    {"StoreItemPurchasePopupScreen", "of a claimed glove", Player::Rich, Item("glove_canvas", ItemType::Glove, 0, true)},
    {"BallTrailEffectPurchaseScreen", "for sale", Player::Calm, [](GameStage& game) {
        // The id and the last argument of Show both stand for offer 1, so change the two indexes
        // together.
        const std::string trail = game.State()->Store().GetCosmeticOfferIdForIndex(CosmeticType::BallTrails, 1);
        BallTrailEffectPurchaseScreen::Show(CosmeticType::BallTrails, trail, 1);
    }},
    {"EventPackProgressPopupScreen", "between two tiers", Player::Rich, ShowLadder},
    {"EventCardPackWidget", "among the modes", Player::Rich, [](GameStage&) { ModeSelectScreen::Show(); }},
}};
// clang-format on

} // namespace
