#include "client/ui/modes/pegball/PegballScreen.h"
#include "client/ui/modes/race/BigSwingRaceWidget.h"
#include "client/ui/modes/race/MetagameBatSelectScreen.h"
#include "tests/support/Race.h"
#include "tests/tour/Tour.h"

#include <gtest/gtest.h>

namespace {

using namespace RaceSteps;

Tour::Story Racing(std::vector<std::string> taps)
{
    return [=](GameStage& game) {
        Results::JoinRace();
        Win(game, 3);
        for (const std::string& tap : taps)
            game.Tap(tap);
    };
}

Tour::Story AfterTheSwing(double seconds)
{
    return [=](GameStage& game) {
        PegballScreen::Show(true);
        game.Tap("SWING!");
        game.Run(seconds);
    };
}

void Won(GameStage& game)
{
    AfterTheSwing(0)(game);
    const Ref<SceneObject> celebration = PegballScreen::Instance()->Owner()->FindChild("field/celebration");
    ASSERT_TRUE(game.RunUntil([&] { return celebration->IsActiveSelf(); }));
}

void Announced(GameStage& game)
{
    Results::JoinRace();
    WaitForPreview(game);
    BigSwingRaceWidget::AttemptInit();
}

const Tour kRaces{
    "Races",
    {
        {"PegballScreen",
         "aiming",
         Player::Calm,
         [](GameStage& game) { game.Tap("#pegballButton"), game.See("SWING!"); },
         {},
         0.3},
        {"PegballScreen", "in flight", Player::Calm, AfterTheSwing(0.9), {}, 0},
        {"PegballScreen", "won", Player::Calm, Won, {}, 0.7},
        {"BatTournamentPopupScreen", "running", Player::Rich,
         [](GameStage& game) {
             EventEntry::Open(TournamentSteps::WaitForEvent(game, GameServer::OpsTuningType::BatTournament));
         }},
        {"BigSwingRaceWidget", "announced", Player::Rich, Announced},
        {"BigSwingRaceWidget", "racing", Player::Rich, Racing({})},
        {"BigSwingRaceRulesPopupScreen", "tiers", Player::Rich, Racing({"#widgetContainer", "#infoButton"})},
        {"BigSwingRaceRulesPopupScreen", "bats", Player::Rich, Racing({"#widgetContainer", "#infoButton", "Next"})},
        {"BigSwingRacePopupScreen", "ranking", Player::Rich, Racing({"#widgetContainer"})},
        {"BigSwingRacePopupScreen", "challenges", Player::Rich, Racing({"#widgetContainer", "Challenges"})},
        {"MetagameBatSelectScreen", "chosen", Player::Calm,
         [](GameStage& game) { Results::JoinRace(), MetagameBatSelectScreen::Show({}), game.Tap("Maple Bat"); }},
    }};

} // namespace
