#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/CardDetailsPopupScreen.h"
#include "client/ui/collection/CardUpgradePromptScreen.h"
#include "client/ui/collection/EquipmentPopups.h"
#include "client/ui/collection/LegendaryUnlockPopupScreen.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/collection/UpgradeResultsScreens.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Seasons.h"
#include "tests/tour/Tour.h"

namespace {

constexpr auto kAllStar = "ShortStop6";

Tour::Story OnRoster(std::vector<std::string> taps, std::function<void()> prepare = [] {})
{
    return [=](GameStage& game) {
        prepare();
        game.Tap("#rosterButton");
        for (const std::string& label : taps)
            game.Tap(label);
    };
}

Tour::Story WithHints(Tour::Story story)
{
    return [=](GameStage& game) {
        RulesStage::Do("Debug_ResetCallouts");
        story(game);
    };
}

Tour::Story WithPass(bool hasEnded)
{
    return [=](GameStage& game) {
        BuyPass();
        if (hasEnded)
            EndSeason(game);
        RosterScreen::Show();
    };
}

// Nobody leaves the roster with such a team.
void FieldLegends(GameStage& game)
{
    for (const std::string position : {"Pitcher", "Catcher", "FirstBase"}) {
        RulesStage::Do("Debug_GrantCards", position + "8", 1);
        RulesStage::Do("SwapActiveDeckCard", position + "8", position + "0");
    }
    game.Tap("#rosterButton");
    game.Tap("OK");
}

void FieldBeginners(GameStage& game)
{
    for (const std::string position : {"Pitcher", "Catcher", "FirstBase"})
        RulesStage::Do("SwapActiveDeckCard", position + "0", position + "8");
    game.PressBack();
}

void OwnEverything()
{
    for (const std::string& id : GameStage::State()->Cards().CardsInOrder()) {
        RulesStage::Do("Debug_GrantCards", id, 3);
        RulesStage::Do("ViewedNewCardDisplay", id);
    }
}

// It adds to what the card can do by itself.
void TakeThunderBat()
{
    RulesStage::Do("Debug_GrantBats", "thunder_bat", 1);
    RulesStage::Do("SwapActiveBat", "thunder_bat");
}

void ReachTopLevel()
{
    RulesStage::Do("Debug_GrantCards", kAllStar, 1);
    RulesStage::Do("Debug_SetCardsLevel", kAllStar, 10);
}

Tour::Story Details(std::string cardId, int copies)
{
    return [=](GameStage&) {
        if (copies > 0)
            RulesStage::Do("Debug_GrantCards", cardId, copies);
        CardDetailsPopupScreen::Show(cardId);
    };
}

Tour::Story Comparison(std::string playing, std::string candidate)
{
    return [=](GameStage&) {
        RulesStage::Do("Debug_GrantCards", kAllStar, 5);
        CardComparePopupScreen::Show(playing, candidate);
    };
}

Tour::Story Upgrade(std::string cardId, std::string until)
{
    return [=](GameStage& game) {
        RulesStage::Do("Debug_GrantCards", cardId, 5);
        CardUpgradeResultsScreen::Show(cardId);
        game.See(until);
    };
}

void TapThrough(GameStage& game)
{
    game.Tap("Tap to continue");
}

void UpgradeGear(GameStage& game)
{
    EquipmentUpgradeResultsScreen::Show("helmet_canvas");
    game.See("Level 2");
}

void Prompt(GameStage&)
{
    RulesStage::Do("Debug_GrantCards", kAllStar, 5);
    RulesStage::Do("Debug_GrantCards", "LeftField1", 1);
    CardUpgradePromptScreen::Show({"Catcher1", "LeftField1"}, {}, {});
}

void PromptForOne(GameStage&)
{
    RulesStage::Do("Debug_GrantCards", "LeftField1", 3);
    CardUpgradePromptScreen::Show({"LeftField1"}, {}, {});
}

void AnnounceLegend(GameStage&)
{
    LegendaryUnlockPopupScreen::Show("Catcher8");
}

void PassTeamLevel(GameStage&)
{
    RulesStage::Do("Debug_AddTeamXP", 400);
    TeamLevelScreen::ShowLevelUp(6, 1100, 7, GameStage::State()->Cards().GetCurrentTeamXP(), "", false, false, false);
}

// clang-format off
const Tour kRoster{"Roster", {
    {"RosterScreen", "of beginners", Player::Calm, OnRoster({})},
    {"RosterScreen", "with a hint in a corner", Player::Calm, WithHints(OnRoster({}, [] { RulesStage::Do("Debug_GrantCards", "RightField1", 1); })), {}, 2},
    {"RosterScreen", "with a season pass", Player::Rich, WithPass(false)},
    {"RosterScreen", "after a season pass", Player::Rich, WithPass(true), {}, 6},
    {"RosterScreen", "over the salary cap", Player::Calm, FieldLegends, FieldBeginners},
    {"RosterScreen", "on the bench", Player::Rich, OnRoster({"Bench"})},
    {"RosterScreen", "with every card", Player::Rich, OnRoster({"Bench", "#sortingButtonDropdown", "Upgrades"}, OwnEverything)},
    {"EquipmentPanelWidget", "at the gloves", Player::Rich, OnRoster({"Gear", "#gloveWidget"})},
    {"RosterScreen", "at the cosmetics", Player::Rich, OnRoster({"Style"})},
    {"CardDetailsPopupScreen", "ready for an upgrade", Player::Rich,
     [](GameStage& game) { TakeThunderBat(); Details(kAllStar, 5)(game); }},
    {"CardDetailsPopupScreen", "of a beginner", Player::Calm, Details("Pitcher0", 0)},
    {"CardDetailsPopupScreen", "not found", Player::Calm, Details("Pitcher7", 0)},
    {"CardDetailsPopupScreen", "at the top level", Player::Rich, [](GameStage& game) { ReachTopLevel(); Details(kAllStar, 0)(game); }},
    {"CardComparePopupScreen", "of batters", Player::Rich, Comparison("ShortStop0", kAllStar)},
    {"CardComparePopupScreen", "with a hint", Player::Rich, WithHints(Comparison("Catcher0", "Catcher1")), {}, 2},
    {"CardComparePopupScreen", "of pitchers", Player::Rich, Comparison("Pitcher1", "Pitcher7")},
    {"CardComparePopupScreen", "with a card not found", Player::Calm, Comparison("Catcher0", "Catcher8")},
    {"CardUpgradeResultsScreen", "at the new level", Player::Rich, Upgrade(kAllStar, "Level 2"), TapThrough, 1},
    {"CardUpgradeResultsScreen", "at the door", Player::Rich, Upgrade(kAllStar, "Wider hit doors"), TapThrough, 1.2},
    {"CardUpgradeResultsScreen", "at the fielder", Player::Rich, Upgrade(kAllStar, "Covers more ground"), TapThrough, 1.2},
    {"CardUpgradeResultsScreen", "at one of four pitches", Player::Rich, Upgrade("Pitcher7", "Harder to hit"), TapThrough, 1.2},
    {"CardUpgradeResultsScreen", "at its end", Player::Rich, Upgrade(kAllStar, "Tap to continue"), TapThrough},
    {"CardUpgradePromptScreen", "with swaps and upgrades", Player::Rich, WithHints(Prompt), {}, 2},
    {"CardUpgradePromptScreen", "with one new player", Player::Calm, PromptForOne},
    {"EquipmentDetailsPopupScreen", "ready for an upgrade", Player::Rich, [](GameStage&) { EquipmentDetailsPopupScreen::Show("jersey_starlight"); }},
    {"EquipmentComparePopupScreen", "of gloves", Player::Rich, [](GameStage&) { EquipmentComparePopupScreen::Show("glove_leather", "glove_carbon"); }},
    {"EquipmentUpgradeResultsScreen", "at the new level", Player::Rich, UpgradeGear, TapThrough, 1},
    {"LegendaryUnlockPopupScreen", "in its stadium", Player::Calm, AnnounceLegend, TapThrough, 2.6},
    {"LegendaryUnlockPopupScreen", "announced", Player::Calm, AnnounceLegend, {}, 6},
    {"TeamLevelScreen", "near its start", Player::Calm, [](GameStage& game) { game.Tap("#xp"); }},
    {"TeamLevelScreen", "at a new level", Player::Rich, PassTeamLevel, {}, 3.5},
}};
// clang-format on

} // namespace
