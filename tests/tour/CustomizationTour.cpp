#include "client/match/engine/ball/Ball.h"
#include "client/ui/collection/cosmetics/CustomizationScreen.h"
#include "client/ui/collection/cosmetics/EffectInfoScreens.h"
#include "engine/core/Scene.h"
#include "tests/tour/Tour.h"

#include <gtest/gtest.h>

using enum GameServer::CosmeticType;

namespace {

Tour::Story List(GameServer::CosmeticType kind)
{
    return [=](GameStage&) { CustomizationScreen::Show(kind); };
}

void ChooseEmote(GameStage& game)
{
    CustomizationScreen::Show(Emotes);
    game.Tap("Good luck!");
}

Tour::Story Celebration(std::string id)
{
    return [=](GameStage&) { HomeRunEffectInfoScreen::Show(id); };
}

// Up to the first hit.
Tour::Story Trail(std::string id)
{
    return [=](GameStage& game) {
        BallTrailEffectInfoScreen::Show(id);
        EXPECT_TRUE(game.RunUntil([] {
            const Ref<Ball> ball = Scenes::FindComponent<Ball>();
            return ball && ball->hit;
        }));
    };
}

constexpr double kInFlight = 0.45;

// clang-format off
const Tour kCustomization{"Customization", {
    {"CustomizationScreen", "with all emotes", Player::Rich, List(Emotes)},
    {"CustomizationScreen", "placing an emote", Player::Rich, ChooseEmote},
    {"CustomizationScreen", "with locked celebrations", Player::Calm, List(HomeRunCelebrations)},
    {"CustomizationScreen", "with all trails", Player::Rich, List(BallTrails)},
    {"HomeRunEffectInfoScreen", "active at its banner", Player::Calm, Celebration(""), {}, 1.2},
    {"HomeRunEffectInfoScreen", "locked at its dance", Player::Calm, Celebration("homerun_confetti"), {}, 3.5},
    {"BallTrailEffectInfoScreen", "flame", Player::Calm, Trail("trail_flame"), {}, kInFlight},
    {"BallTrailEffectInfoScreen", "frost", Player::Rich, Trail("trail_frost"), {}, kInFlight},
    {"BallTrailEffectInfoScreen", "rainbow", Player::Rich, Trail("trail_rainbow"), {}, kInFlight},
    {"BallTrailEffectInfoScreen", "stardust", Player::Rich, Trail("trail_stardust"), {}, kInFlight},
}};
// clang-format on

} // namespace
