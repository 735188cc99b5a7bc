#include "tests/support/MatchStage.h"
#include "tests/tour/Tour.h"

namespace {

constexpr const char* kWindow = "Vantor.ScorcherCheats.CheatUi";

Tour::Stop Stop(std::string screen, std::string state, std::vector<std::string> taps)
{
    const auto open = [taps](GameStage& game) {
        game.Tap("#debugButton");
        for (const std::string& label : taps)
            game.Tap(label);
    };
    return {.screen = screen, .state = state, .player = Player::Rich, .open = open, .buildConfig = "Development"};
}

void WatchAnAtBat(GameStage& game)
{
    static_cast<MatchStage&>(game).Start();
    static_cast<MatchStage&>(game).AwaitRelease();
}

const Tour kCheats{"Cheats",
                   {
                       Stop(kWindow, "general", {}),
                       Stop(kWindow, "currency", {"Currency Cheats"}),
                       Stop(kWindow, "quests", {"Quests Cheats"}),
                       Stop(kWindow, "backend", {"Nimbus Cheats"}),
                       Stop("DebugScreen", "actions", {"Debug Screen"}),
                       Stop("DebugScreen", "asking", {"Debug Screen", "SetClanLeague"}),
                       Stop("DebugScreen", "offers", {"Debug Screen", "Offers"}),
                       Stop("DebugScreen", "match", {"Debug Screen", "Match"}),
                       Stop("DebugScreen", "device", {"Debug Screen", "Device"}),
                       {.screen = "DebugMatchStatus",
                        .state = "at bat",
                        .player = Player::Calm,
                        .open = WatchAnAtBat,
                        .leave = [](GameStage& game) { game.Tap("Win"); },
                        .secondsToSettle = 0.1,
                        .buildConfig = "Development"},
                   }};

} // namespace
