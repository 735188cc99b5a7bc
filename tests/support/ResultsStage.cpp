#include "tests/support/ResultsStage.h"

#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/state/UserData.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/results/MatchResultsScreen.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "engine/assets/Templates.h"
#include "engine/core/Scene.h"
#include "tests/support/RulesStage.h"

using namespace GameServer;

void Results::Play(const Match& match)
{
    constexpr int kWorld = 1;
    PreMatchData& before = GameManager::PreMatch().Reset();
    before.matchType = MatchType::BOT;
    before.worldId = kWorld;
    before.fieldScene = Tuning::worlds()->GetFieldScenePath(kWorld);
    before.opsTuningKey = match.eventKey;
    before.players[0].equippedBat = match.bat;
    before.players[1].equippedBat = "default_bat";

    const auto state = GameStage::State();
    state->CreateBotOpponent(std::nullopt, kWorld);
    state->Opponent()->GetGameStateData()->User->Id = "Ember Foxes";
    state->StartMatch("test", "BOT", OpsTuningType::Invalid, kWorld, match.bat, "default_bat", match.eventKey, false);

    PostMatchData& after = GameManager::Instance()->postMatchData->Reset();
    after.playersMatchStats[0].score = match.score;
    after.playersMatchStats[1].score = match.opponentScore;
    after.forfeitedByPlayerIndex = match.forfeitedBy;
}

void Results::Show(const Match& match)
{
    Play(match);
    MatchResultsScreen::Show();
}

void Results::JoinRace()
{
    const auto state = GameStage::State();
    if (state->Metagame().GetActiveMetagame().empty())
        RulesStage::PlayUntilAllIsOpen();
    state->ExecuteCommand(CommandApi::Debug_GrantBats{.batId = "maple_bat", .amount = 1});
}

void Results::SetSlots(GameStage& game, const std::vector<std::string>& crateKeys)
{
    const auto state = GameStage::State();
    for (int slot = 0; slot < state->Crates().GetMatchWinSlotsUnlockedCount(); ++slot)
        if (state->Crates().GetMatchWinSlotCrate(slot) && !state->Crates().GetMatchWinSlotCrateKey(slot).empty())
            state->ExecuteCommand(
                CommandApi::Debug_OpenMatchWinCrateSlot{.slotIndex = slot, .grantSkipCurrency = true});
    GameServerManager::Save("Test");
    game.Run(1);
    for (const std::string& key : crateKeys)
        state->ExecuteCommand(CommandApi::Debug_AddMatchWinCrate{.crateKey = key});
    HubScreen::Show();
}

void Results::StartTimer(int slot)
{
    GameStage::State()->ExecuteCommand(CommandApi::Crates::StartMatchWinCrate{.slotIndex = slot});
}

Ref<SceneObject> Results::ShowWidgets(const std::string& children)
{
    return Instantiate(Templates::Parse(
        R"({"name": "Widgets", "look": "Canvas Backdrop", "Canvas": {"sortOrder": 99}, "children": [)" + children +
        "]}"));
}

void Results::RemoveWidgets(GameStage&)
{
    Scenes::FindObject("Widgets")->Destroy();
}
