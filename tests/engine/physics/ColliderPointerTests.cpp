#include "engine/device/InputScript.h"
#include "engine/physics/ColliderPointer.h"
#include "engine/render/Camera.h"
#include "tests/engine/physics/Playground.h"

namespace engine {
namespace {

struct PointerLog : Component, ColliderPointerListener {
    void OnPointerCame() override { text += "came "; }
    void OnPointerLeft() override { text += "left "; }
    void OnPressed() override { text += "pressed "; }
    void OnDragged() override { text += "dragged "; }
    void OnReleased() override { text += "released "; }

    std::string text;
};

TEST(ColliderPointer, TheNearestColliderGetsThePointerAndKeepsItsPress)
{
    const Vector2 middle{540, 960}, edge{10, 960};
    const std::pair<InputScript, std::string> cases[] = {
        {InputScript().Tap(middle), "came pressed released left "},
        {InputScript().Drag(middle, edge, 0), "came pressed left dragged released "},
        {InputScript().Drag(edge, middle, 0), "came left "},
    };
    for (const auto& [script, expected] : cases) {
        Stage stage;
        stage.Add<Camera>()->Owner()->tag = Camera::kMainTag;
        const auto hidden = Solid<BoxVolume>("hidden", {0, 0, 20})->Owner()->AddComponent<PointerLog>();
        const auto nearest = Trigger<BoxVolume>("nearest", {0, 0, 10})->Owner()->AddComponent<PointerLog>();
        script.Play();
        stage.Run(0.2);
        EXPECT_EQ(nearest->text, expected);
        EXPECT_EQ(hidden->text, "");
    }
}

} // namespace
} // namespace engine
