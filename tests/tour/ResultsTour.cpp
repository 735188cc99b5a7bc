#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/progress/ProgressRewards.h"
#include "client/ui/crates/progress/RewardPanel.h"
#include "client/ui/crates/progress/TrophyInfoPanelWidget.h"
#include "client/ui/crates/reveal/CardExchangeProgressWidget.h"
#include "client/ui/crates/slots/MatchWinCratePanel.h"
#include "client/ui/crates/slots/OpenMatchWinCratePopupScreen.h"
#include "client/ui/crates/slots/WinTrackWidget.h"
#include "engine/controls/Button.h"
#include "engine/core/Transform.h"
#include "tests/support/ResultsStage.h"
#include "tests/tour/Tour.h"

using namespace GameServer;

namespace {

void SeeTheEnd(GameStage& game)
{
    const auto isOffered = [&] { return game.CanTap("No thanks"); };
    if (game.RunUntil([&] { return isOffered() || game.Sees("Tap to continue"); }) && isOffered())
        game.Tap("No thanks");
    game.See("Tap to continue");
}

void Leave(GameStage& game)
{
    SeeTheEnd(game);
    game.Run(1);
    game.Tap("Tap to continue");
}

Tour::Story Ending(const Results::Match& match)
{
    return [match](GameStage& game) {
        Results::Show(match);
        SeeTheEnd(game);
    };
}

void OfferVideo(GameStage& game)
{
    Results::Show();
    game.See("More coins");
}

void ScoreInTheRace(GameStage& game)
{
    Results::JoinRace();
    Results::Show({.bat = "maple_bat"});
    game.See("POT");
}

void WinBatBonus(GameStage& game)
{
    const OpEventInfo event = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::BatTournament);
    game.Wait(OpScheduler::GetEventTimeLeftToStart(event));
    game.State()->ExecuteCommand(CommandApi::Debug_GrantBats{.batId = "maple_bat", .amount = 1});
    Results::Show({.bat = "maple_bat", .eventKey = event.modeKey});
    game.Tap("No thanks");
}

// Ready, running, waiting and empty.
void FillSlots(GameStage& game)
{
    Results::SetSlots(game, {"matchwin_golden_1", "matchwin_silver_1", "matchwin_golden_1"});
    Results::StartTimer(0);
    game.Wait(TimeSpan::FromHours(9));
    Results::StartTimer(1);
    game.Wait(TimeSpan::FromMinutes(78));
}

void ShowCrateWidgets(GameStage& game)
{
    FillSlots(game);
    const Ref<SceneObject> sheet = Results::ShowWidgets(R"(
        {"template": "HomeRunCrate", "offset": [-220, 600]}, {"template": "FreeCrate", "offset": [220, 600]},
        {"template": "MatchWinCrates", "offset": [0, 320]}, {"template": "WinTrack", "offset": [0, 0]},
        {"template": "TrophyInfoPanel", "offset": [0, -220]}, {"template": "ExchangeMeter", "offset": [0, -420]},
        {"template": "VideoRewardsButton", "offset": [0, -600]})");
    game.Run(2);
    game.State()->ExecuteCommand(CommandApi::Debug_IncrementHomeRunCrateProgress{.amount = 3});
    sheet->GetComponentInChildren<MatchWinCratePanel>()->SetupScreen();
    sheet->GetComponentInChildren<WinTrackWidget>()->Init(game.State(), 1);
    sheet->GetComponentInChildren<TrophyInfoPanelWidget>()->SetupWidget();
    sheet->GetComponentInChildren<CardExchangeProgressWidget>()->SetCurrentValues(7, 1, 2, false);
    game.Run(3);
}

void ShowProgressRewards(GameStage& game)
{
    const Ref<SceneObject> sheet = Results::ShowWidgets(R"(
        {"template": "RewardMilestone", "offset": [-240, 200]}, {"template": "RewardMilestone", "offset": [0, 200]},
        {"template": "RewardMilestone", "offset": [240, 200]},
        {"template": "MysteryReward", "offset": [-120, -120]}, {"template": "MysteryReward", "offset": [120, -120]})");
    const auto milestones = sheet->GetComponentsInChildren<RewardMeterMilestone>();
    for (int i = 0; i < std::ssize(milestones); ++i)
        milestones[i]->Setup(game.State(), {PrizeDisplay::RewardType::Premium, "", 5 + i, true}, i == 0, 2 * i + 1, i,
                             i == 1);
    const auto days = sheet->GetComponentsInChildren<MysteryProgressReward>();
    const AdFunctions ads = game.State()->Ads();
    days[0]->Setup(1, true, game.State(), ads.GetChainVideoRewardItemReward("chain_1").front());
    days[1]->Setup(2, false, game.State());
    for (const auto& day : days)
        day->GetButton()->onClick.Add([] {});
}

void OfferEventReward(GameStage& game)
{
    const Ref<SceneObject> sheet = Results::ShowWidgets(R"({"template": "RewardPanel"})");
    const auto panel = sheet->GetComponentInChildren<RewardPanel>();
    panel->Initialize({{.currency = {{"Regular", 250}}}, {.currency = {{"Premium", 5}}}}, {}, {});
    panel->TryPresent(sheet->GetTransform());
    game.See("Claim");
}

void ShowNewCrate(GameStage& game)
{
    Results::SetSlots(game, {"matchwin_golden_third_match"});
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
    {"MatchResultsScreen", "won", Player::Calm, Ending({}), Leave, 0.5},
    {"MatchResultsScreen", "with a video on offer", Player::Calm, OfferVideo, Leave},
    {"MatchResultsScreen", "with a bat bonus", Player::Rich, WinBatBonus, Leave},
    {"MatchResultsScreen", "during a race", Player::Calm, ScoreInTheRace, Leave, 0.5},
    {"MatchResultsScreen", "lost by far", Player::Calm, Ending({.score = 2, .opponentScore = 11}), Leave},
    {"MatchResultsScreen", "level", Player::Calm, Ending({.score = 2, .opponentScore = 2}), Leave},
    {"MatchResultsScreen", "forfeited", Player::Rich, Ending({.forfeitedBy = 0}), Leave},
    {"MatchResultsScreen", "after the opponent left", Player::Rich, Ending({.score = 1, .forfeitedBy = 1}), Leave},
    {"WinTrackWidget", "with the other crates", Player::Calm, ShowCrateWidgets, Results::RemoveWidgets},
    {"RewardMeterMilestone", "in every state", Player::Calm, ShowProgressRewards, Results::RemoveWidgets},
    {"RewardPanel", "with the first of two", Player::Calm, OfferEventReward, Results::RemoveWidgets},
    {"OpenMatchWinCratePopupScreen", "before the start", Player::Calm, ShowNewCrate},
    {"OpenMatchWinCratePopupScreen", "running", Player::Calm, ShowingSlot(1)},
    {"OpenMatchWinCratePopupScreen", "behind another", Player::Calm, ShowingSlot(2)},
}};
// clang-format on

} // namespace
