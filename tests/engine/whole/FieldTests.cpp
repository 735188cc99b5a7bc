/*
 * Moves a ball through a small field with a tween and then with physics, and checks in rendered
 * pictures that it is seen where it is. The field and eight doors come from JSON. A door's trigger
 * handler records its index and freezes the ball, so the recorded list and the resting place both
 * tell which door was hit.
 */
#include "engine/assets/Templates.h"
#include "engine/core/Transform.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/tween/Tweens.h"
#include "tests/engine/whole/Pictures.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

constexpr const char* kField = R"({"name": "Field", "children": [
    {"name": "Camera", "tag": "MainCamera", "position": [0, 9, -14], "rotation": [15, 0, 0],
     "Camera": {"fieldOfView": 64, "clearColor": "#8EC5F0FF"}},
    {"name": "Sun", "rotation": [30, -20, 0], "Light": {}},
    {"name": "Grass", "position": [0, -0.5, 20], "scale": [90, 1, 70],
     "MeshRenderer": {"shape": "Cube", "color": "#00A000FF"}, "BoxVolume": {}},
    {"name": "Ball", "position": [0, 2, 16],
        "MeshRenderer": {"shape": "Sphere"}, "SphereVolume": {}, "Body": {"frozen": true}}]})";

constexpr const char* kDoor = R"({"scale": [3.6, 6, 0.4],
    "MeshRenderer": {"shape": "Cube"}, "BoxVolume": {"isTrigger": true}})";

// Light changes how bright a colour is, but not which parts it has.
std::string PartsOf(Color color)
{
    // The threshold of 0.1 lets a dimly lit colour count by its parts: white gives "rgb" and a
    // green surface "g".
    return std::string(color.r > 0.1f ? "r" : "") + (color.g > 0.1f ? "g" : "") + (color.b > 0.1f ? "b" : "");
}

TEST(Field, ABallIsThrownAndHitIntoAWallOfDoorsAndIsSeenWhereItIs)
{
    std::vector<int> doorsHit;
    Stage stage;
    const Ref<Body> ball = Instantiate(Templates::Parse(kField))->GetComponentInChildren<Body>();
    for (int i = 0; i < 8; ++i) {
        // The centres run from -13.125 to 13.125 in steps of 3.75, slightly more than a door's
        // width of 3.6. Door 5 stands at 3.75 * 5 - 13.125 = 5.625 and, being odd, is blue.
        const Ref<SceneObject> door = Instantiate(Templates::Parse(kDoor), {3.75f * i - 13.125f, 3, 32}, {});
        door->GetComponent<MeshRenderer>()->color = i % 2 == 0 ? Color{1, 0, 0, 1} : Color{0, 0, 1, 1};
        door->GetComponent<Collider>()->onTriggerEnter.Add([&, i](const Contact&) {
            doorsHit.push_back(i);
            ball->SetFrozen(true);
        });
    }
    const auto seenAt = [](const Ref<Texture>& picture, Vector3 place) {
        return PartsOf(ColorAt(picture, Camera::Main()->WorldToScreen(place)));
    };

    const Tween pitch = Tweens::Move(ball->GetTransform(), Vector3{0, 1, 0}, 1).With(Ease::Linear);
    // Half of a linear second takes the ball halfway from (0, 2, 16) to (0, 1, 0), that is to (0,
    // 1.5, 8). Its former place then shows the grass behind it.
    stage.Run(0.5);
    const Ref<Texture> thrown = Picture("thrown");
    EXPECT_EQ(seenAt(thrown, {0, 1.5f, 8}), "rgb");
    EXPECT_EQ(seenAt(thrown, {0, 2, 16}), "g");
    EXPECT_EQ(seenAt(thrown, {-13.125f, 3, 32}), "r");
    EXPECT_EQ(seenAt(thrown, {5.625f, 3, 31.3f}), "b");

    ASSERT_TRUE(stage.RunUntil([&] { return !pitch.KeepWaiting(); }));
    // The ball was frozen so that gravity would not act during the tween; it has to be released
    // before it can fly.
    ball->SetFrozen(false);
    // After one second the height is 1 + 2 + g / 2 - g / 2 = 3. The door's front is at 32 - 0.2 =
    // 31.8, so a ball of radius 0.5 touches it with its centre at 31.3.
    ball->SetVelocity({5.625f, 2 + Body::kGravity / 2, 31.3f});
    stage.Run(2);
    EXPECT_EQ(doorsHit, std::vector{5});
    EXPECT_LT(Distance(ball->Position(), Vector3{5.625f, 3, 31.3f}), 0.01f);
    EXPECT_EQ(seenAt(Picture("hit"), ball->Position()), "rgb");
}

} // namespace
} // namespace engine
