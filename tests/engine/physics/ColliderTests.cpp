#include "engine/assets/Instantiate.h"
#include "engine/assets/Templates.h"
#include "tests/engine/physics/Playground.h"

namespace engine {
namespace {

TEST(Collider, AuthoredShapesFollowTheScale)
{
    struct Case {
        std::string component;
        Bounds bounds;
    };
    const Case cases[] = {
        {R"("BoxVolume": {"center": [1, 0, 0], "size": [1, 2, 3]})", {{8, 0, 5}, {2, 6, 12}}},
        {R"("SphereVolume": {"radius": 1})", {{10, 0, 5}, {8, 8, 8}}},
        {R"("CapsuleVolume": {"radius": 0.5, "height": 4, "direction": "Z"})", {{10, 0, 5}, {3, 3, 16}}},
        {R"("CapsuleVolume": {"radius": 1, "height": 1})", {{10, 0, 5}, {8, 8, 8}}},
        {R"("CircleArea": {"offset": [0, 1], "radius": 1})", {{10, 3, 0}, {6, 6, 0}}},
        {R"("CapsuleArea": {"size": [10, 2], "direction": "Horizontal"})", {{10, 0, 0}, {20, 6, 0}}},
        {R"("BoxArea": {"size": [10, 2]})", {{10, 0, 0}, {20, 6, 0}}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.component);
        Stage stage;
        const Ref<SceneObject> object =
            Instantiate(Templates::Parse(R"({"name": "Thing", "Body": {"frozen": true}, )" + each.component + "}"));
        object->GetTransform()->SetLocalPosition({10, 0, 5});
        object->GetTransform()->SetLocalScale({-2, 3, 4});
        stage.Run(0.1);

        const Ref<Collider> collider = object->GetComponent<Collider>();
        EXPECT_THAT(collider->WorldBounds().center, IsNear(each.bounds.center));
        EXPECT_THAT(collider->WorldBounds().size * Vector3({1, 1, collider->IsFlat() ? 0.f : 1.f}),
                    IsNear(each.bounds.size));
    }
}

TEST(Collider, ShapesOverlapByTheirFormsAndNotByTheirBounds)
{
    Stage stage;
    const Ref<Collider> plank = Solid<BoxVolume>("plank", {}, {10, 1, 1});
    plank->GetTransform()->SetEulerAngles({0, 0, 30});
    const Vector3 along = plank->GetTransform()->Right();
    const Vector3 across = plank->GetTransform()->Up();

    const std::pair<Ref<Collider>, float> reaches[] = {
        {Solid<SphereVolume>("sphere", {}), 0.5f},
        {Solid<CapsuleVolume>("capsule", {}), 0.5f + 0.5f * across.y},
        {Solid<BoxVolume>("box", {}), 0.5f * (across.y - across.x)},
    };
    for (const auto& [other, reach] : reaches) {
        for (const float gap : {-0.7f, -0.005f, 0.005f}) {
            other->GetTransform()->SetPosition(along * 2 + across * (0.5f + reach + gap));
            EXPECT_EQ(plank->WorldShape().Overlaps(other->WorldShape()), gap < 0) << other->Name() << ' ' << gap;
        }
    }
}

} // namespace
} // namespace engine
