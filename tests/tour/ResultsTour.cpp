#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/CardExchangeProgressWidget.h"
#include "client/ui/crates/MatchWinCratePanel.h"
#include "client/ui/crates/OpenMatchWinCratePopupScreen.h"
#include "client/ui/crates/WinTrackWidget.h"
#include "engine/assets/Templates.h"
#include "engine/core/Scene.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"

using namespace GameServer;

namespace {

void AddCrate(const char* key)
{
    GameStage::State()->ExecuteCommand(CommandApi::Debug_AddMatchWinCrate{.crateKey = key});
}

void StartTimer(int slot)
{
    GameStage::State()->ExecuteCommand(CommandApi::Crates::StartMatchWinCrate{.slotIndex = slot});
}

// Ready, running, waiting and empty.
void FillSlots(GameStage& game)
{
    for (const char* key : {"matchwin_golden_1", "matchwin_silver_1", "matchwin_golden_1"})
        AddCrate(key);
    StartTimer(0);
    game.Wait(TimeSpan::FromHours(9));
    StartTimer(1);
    game.Wait(TimeSpan::FromMinutes(78));
}

Ref<SceneObject> ShowSheet(std::string_view widgets)
{
    return Instantiate(Templates::Parse(std::string(R"({"name": "WidgetSheet", "look": "Canvas Backdrop",
        "Canvas": {"sortOrder": 1000}, "children": [)") +
                                        std::string(widgets) + "]}"));
}

void RemoveSheet(GameStage&)
{
    Scenes::FindObject("WidgetSheet")->Destroy();
}

void ShowCrateWidgets(GameStage& game)
{
    FillSlots(game);
    for (int wins = 0; wins < 2; ++wins)
        RulesStage::WinMatch();
    const Ref<SceneObject> sheet = ShowSheet(R"(
        {"template": "HomeRunCrate", "offset": [-220, 600]}, {"template": "FreeCrate", "offset": [220, 600]},
        {"template": "MatchWinCrates", "offset": [0, 280]}, {"template": "WinTrack", "offset": [0, -80]},
        {"template": "ExchangeMeter", "offset": [0, -340]}, {"template": "MatchPot", "offset": [0, -540]})");
    game.Run(2);
    game.State()->ExecuteCommand(CommandApi::Debug_IncrementHomeRunCrateProgress{.amount = 3});
    sheet->GetComponentInChildren<MatchWinCratePanel>()->SetupScreen();
    sheet->GetComponentInChildren<WinTrackWidget>()->Init(game.State(), 1);
    sheet->GetComponentInChildren<CardExchangeProgressWidget>()->SetCurrentValues(12, 1, 2, false);
    game.Run(3);
}

void ShowNewCrate(GameStage&)
{
    AddCrate("matchwin_golden_1");
    OpenMatchWinCratePopupScreen::Show(0);
}

Tour::Story ShowingSlot(int slot)
{
    return [slot](GameStage& game) {
        FillSlots(game);
        OpenMatchWinCratePopupScreen::Show(slot);
    };
}

// clang-format off
const Tour kResults{"Results", {
    {"MatchWinCratePanel", "with the other crates", Player::Calm, ShowCrateWidgets, RemoveSheet},
    {"OpenMatchWinCratePopupScreen", "before the start", Player::Calm, ShowNewCrate},
    {"OpenMatchWinCratePopupScreen", "running", Player::Calm, ShowingSlot(1)},
    {"OpenMatchWinCratePopupScreen", "behind another", Player::Calm, ShowingSlot(2)},
}};
// clang-format on

} // namespace
