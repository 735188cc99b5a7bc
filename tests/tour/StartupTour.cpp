/*
 * Shows what a player meets between launch and play: logo, loading, consent, account choice,
 * recovery, a damaged save and the loading tips. The logo, loading and damaged save stops restart
 * a running game through Reboot. The account stops begin at the first questions, so they tap
 * Accept before anything else can show. Where a story stops half way, its leave story finishes the
 * startup.
 */
#include "client/startup/BootFlow.h"
#include "client/startup/LoadingTips.h"
#include "client/startup/SplashScreen.h"
#include "engine/base/Files.h"
#include "engine/core/Scene.h"
#include "engine/device/Folders.h"
#include "tests/tour/Tour.h"

namespace {

void Accept(GameStage& game)
{
    game.Tap("Accept");
}

void BeginNewTeam(GameStage& game)
{
    game.Tap("New Team");
}

void CloseRecovery(GameStage& game)
{
    game.Tap("#closeButton");
}

void Confirm(GameStage& game)
{
    game.Tap("OK");
}

// The wait comes before the splash screen is told to choose its picture again, as the season
// follows the clock. Counted from the winter stop, 90 days give spring, 180 summer and 270 fall.
Tour::Story AccountChoiceAfter(int days)
{
    return [days](GameStage& game) {
        game.Wait(TimeSpan::FromDays(days));
        Scenes::FindComponent<SplashScreen>()->SetSeasonalSplashScreen();
        Accept(game);
    };
}

// The story keeps the pointer and not a copy of the text, so name must outlive the tour, as a
// string literal does.
Tour::Story Tip(const char* name)
{
    return [name](GameStage&) { LoadingTipPopupScreen::Show(name); };
}

void OpenRecovery(GameStage& game)
{
    Accept(game);
    game.Tap("Find My Team");
}

void Reboot(GameStage&)
{
    BootFlow::StartReboot();
}

void RebootWithoutLogo(GameStage& game)
{
    Reboot(game);
    Scenes::FindComponent<SplashScreen>()->HideLogo();
}

// The saves are overwritten before the restart, which then reads them. TakeErrors has to follow
// See: by the time the message shows the errors are logged, and left there they would fail the
// stop.
void RebootWithDamagedSaves(GameStage& game)
{
    for (const Files::Path& file : Files::List(Folders::EngineFile("saves/teams")))
        Files::WriteText(file, "{damaged");
    Reboot(game);
    game.See("could not start");
    game.TakeErrors();
}

// The damaged files go before OK is tapped, so that the startup which follows does not meet them
// again.
void MendAndConfirm(GameStage& game)
{
    for (const Files::Path& file : Files::List(Folders::EngineFile("saves/teams")))
        Files::Delete(file);
    Confirm(game);
}

// clang-format off
const Tour kStartup{"Startup", {
    {"SplashScreen", "logo", Player::Calm, Reboot, &GameStage::AwaitBoot, 0.05},
    {"StartupLoadingUI", "loading", Player::Calm, RebootWithoutLogo, &GameStage::AwaitBoot, 0.05},
    {"StartupGDPRUI", "consent", Player::New, [](GameStage&) {}, &GameStage::AnswerFirstQuestions},
    {"StartupAccountUI", "winter", Player::New, Accept, BeginNewTeam},
    {"StartupAccountUI", "spring", Player::New, AccountChoiceAfter(90), BeginNewTeam},
    {"StartupAccountUI", "summer", Player::New, AccountChoiceAfter(180), BeginNewTeam},
    {"StartupAccountUI", "fall", Player::New, AccountChoiceAfter(270), BeginNewTeam},
    {"AccountRecoveryDialog", "no team", Player::New, OpenRecovery, CloseRecovery},
    {"GenericPopupDialog", "damaged save", Player::Calm, RebootWithDamagedSaves, MendAndConfirm},
    {"LoadingTipPopupScreen", "batting", Player::Calm, Tip("loading_batting")},
    {"LoadingTipPopupScreen", "fielding", Player::Calm, Tip("loading_fielding")},
    {"LoadingTipPopupScreen", "xp", Player::Calm, Tip("loading_xp")},
    {"LoadingTipPopupScreen", "pitching", Player::Calm, Tip("loading_pitching")},
    {"LoadingTipPopupScreen", "crates", Player::Calm, Tip("loading_crates")},
}};
// clang-format on

} // namespace
