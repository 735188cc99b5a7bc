#include "client/session/GameStateApi.h"
#include "client/ui/crates/progress/PrizeDisplay.h"
#include "client/ui/crates/reveal/CoinRewardPopupScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/crates/reveal/RecoverPickItemPopup.h"
#include "client/ui/crates/reveal/TokenConvertPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/store/RefillEnergyPopup.h"
#include "engine/assets/Templates.h"
#include "engine/core/Scene.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"

namespace {

using namespace GameServer;
using Rewards = GrantedRewards;

const Rewards::ChoiceReward kBats{"comet_bat", "thunder_bat", 2};
const Rewards::ChoiceReward kCards{"Pitcher1", "Catcher5", 4};

Rewards Everything()
{
    return {.boosts = {{"iron_wall", 3}},
            .currency = {{"Regular", 1250}, {"Premium", 12}, {"SeasonTicket", 30}, {"ProToken", 3}},
            .cards = {{{false, 8, "Pitcher1"}}, {{true, 1, "Pitcher7"}}},
            .equipment = {{{true, 2, "helmet_carbon"}}},
            .bats = {{"thunder_bat", 2}},
            .emotes = {"emoji_bear_love"},
            .portraits = {"portrait_gold"},
            .homeRuns = {"homerun_fireworks"},
            .ballTrails = {"trail_flame"},
            .clubMedals = 5};
}

void Show(const Rewards& rewards)
{
    OpenCrateScreen::Show(rewards, "crate_diamond", [](const auto&, const auto&) {});
}

// Hurries on until the animation is in that state.
Tour::Story Reaching(std::string state, Rewards rewards)
{
    return [=](GameStage& game) {
        for (const Rewards::Card& card : rewards.cards)
            if (card.count > 0)
                RulesStage::Do("Debug_GrantCards", card.id, card.count);
        for (const auto& [currency, amount] : rewards.currency)
            RulesStage::Do("Debug_GrantCurrency", currency, Format("{0}", amount));
        Show(rewards);
        const Ref<Animator> animation = OpenCrateScreen::Instance()->GetComponent<Animator>();
        while (animation->StateName() != state) {
            OpenCrateScreen::Instance()->OnClaimClick();
            game.Frame();
        }
        animation->speed = 1;
    };
}

Tour::Story Summing(Rewards rewards)
{
    return [=](GameStage& game) {
        Show(rewards);
        while (!OpenCrateScreen::Instance()->Owner()->FindChild("resultsSummary")->IsActiveSelf()) {
            OpenCrateScreen::Instance()->OnClaimClick();
            game.Frame();
        }
    };
}

void Abandon(GameStage&)
{
    OpenCrateScreen::Close();
}

Tour::Stop Revealing(std::string what, const char* state, const Rewards& rewards, double seconds = 2.6)
{
    return {"OpenCrateScreen", what, Player::Rich, Reaching(state, rewards), Abandon, seconds};
}

void PlaceTokens(GameStage& game)
{
    for (const char* card : {"Pitcher2", "Catcher2", "FirstBase1", "FirstBase2"})
        RulesStage::Do("Debug_GrantCards", card, 1);
    RulesStage::Do("Debug_GrantCurrency", "RookieToken", "8");
    TokenConvertPopupScreen::AttemptToShowTokenConversion(game.State(), {}, {});
    game.Tap("#cardsPanel/playerCard");
    game.Tap("#addButton");
}

void SpendTokens(GameStage& game)
{
    game.Tap("Surprise Me");
    game.SeeNo("Surprise Me");
}

void ShowPrizes(GameStage& game)
{
    using enum PrizeDisplay::RewardType;
    const PrizeDisplay::Prize prizes[] = {
        {PlayerCard, "Pitcher5", 3, true}, {CardPack, "bronze"},        {Bat, "thunder_bat", 2, true},
        {Regular, "", 500, true},          {Premium, "", 20, true},     {SeasonTicket, "", 30, true},
        {Emote, "emoji_bear_love"},        {Portrait, "portrait_gold"}, {HomeRun, "homerun_fireworks"},
        {SalaryCapIncrease, "", 2},        {BallTrail, "trail_flame"},  {Energy, "", 5, true},
        {PremiumToken, "", 1, true},       {EventToken, "", 2, true},   {GenericToken, "", 3, true},
        {Boost, "iron_wall", 2, true}};
    const Ref<SceneObject> sheet =
        Instantiate(Templates::Parse(R"({"name": "Prizes", "look": "Canvas", "Canvas": {"sortOrder": 900}, "children": [
        {"look": "Backdrop"},
        {"name": "grid", "at": "Fill", "vtGridLayoutGroup": {"cellSize": [200, 200], "spacing": [48, 80], "alignment": "Center"}}]})"));
    for (const PrizeDisplay::Prize& prize : prizes)
        Instantiate(Templates::Parse(R"({"template": "Prize"})"), sheet->FindChild("grid"))
            ->GetComponent<PrizeDisplay>()
            ->Setup(prize, game.State());
}

const Rewards kLegend{.cards = {{{true, 2, "CenterField7"}}, {{false, 12, "Pitcher1"}}}};

// clang-format off
const Tour kReveal{"Reveal", {
    Revealing("closed", "Wait", Everything(), 0.4),
    Revealing("with a new legend", "Legendary", kLegend, 4.2),
    Revealing("with a card to upgrade", "Card", {.cards = {{{false, 8, "Pitcher1"}}}}),
    Revealing("with equipment", "AllStar", {.equipment = {{{true, 2, "helmet_carbon"}}}}),
    Revealing("with coins", "Item", {.currency = {{"Regular", 1250}}}),
    Revealing("with tickets", "Item", {.currency = {{"SeasonTicket", 24}}}),
    Revealing("with a bat", "Item", {.bats = {{"thunder_bat", 2}}}),
    Revealing("with a boost", "Item", {.boosts = {{"iron_wall", 3}}}),
    Revealing("with a celebration", "Item", {.homeRuns = {"homerun_fireworks"}}),
    Revealing("with card tokens", "Item", {.currency = {{"RookieToken", 3}}}),
    Revealing("with a choice of bats", "Item", {.batChoiceReward = {{"bats", kBats}}}),
    Revealing("with surplus sold", "Card",
              {.duplicateCardConversionReward = {{"Pitcher1", {{{"Regular", 40}}, 8}}}, .cards = {{{false, 0, "Pitcher1"}}}}),
    Revealing("with surplus exchanged", "Card",
              {.duplicateCardConversionReward = {{"Pitcher1", {{{"RookieExchange", 6}}, 6}}}, .cards = {{{false, 0, "Pitcher1"}}}}, 4),
    {"OpenCrateScreen", "with its summary", Player::Rich, Summing(Everything()), Abandon},
    {"OpenCrateScreen", "with a short summary", Player::Rich,
     Summing({.currency = {{"Regular", 35}}, .cards = {{{true, 3, "Pitcher1"}}}}), Abandon},
    {"RecoverPickItemPopup", "with two cards", Player::Rich, [](GameStage&) { RecoverPickItemPopup::ShowCards("cards", kCards, {}); }},
    {"CoinRewardPopupScreen", "with gems", Player::Rich,
     [](GameStage&) { CoinRewardPopupScreen::Show(25, HeaderPanelWidget::GetGemsWidget()); }},
    {"RefillEnergyPopup", "affordable", Player::Rich, [](GameStage&) { RefillEnergyPopup::Show(); }},
    {"TokenConvertPopupScreen", "with tokens placed", Player::Rich, PlaceTokens, SpendTokens},
    {"PrizeDisplay", "of every kind", Player::Rich, ShowPrizes, [](GameStage&) { Scenes::FindObject("Prizes")->Destroy(); }},
}};
// clang-format on

} // namespace
