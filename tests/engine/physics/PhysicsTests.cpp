#include "engine/base/Format.h"
#include "engine/physics/FlatCollider.h"
#include "engine/physics/Physics.h"
#include "tests/engine/physics/Playground.h"

namespace engine {
namespace {

using testing::ElementsAre;

std::vector<std::string> Describe(const std::vector<RayHit>& hits)
{
    std::vector<std::string> lines;
    for (const RayHit& hit : hits)
        lines.push_back(Format("{0} {1:0.##}", hit.collider->Name(), hit.distance));
    return lines;
}

TEST(Physics, ARayFindsWhatItEntersWithinItsLengthAndMask)
{
    Stage stage;
    Trigger<BoxVolume>("door", {0, 0, 20}, {1, 1, 0});
    Solid<CapsuleVolume>("fielder", {0.3f, 0.5f, 10});
    Solid<SphereVolume>("around the origin", {});
    Solid<BoxVolume>("behind", {0, 0, -5});
    Solid<BoxVolume>("beside", {0.6f, 0, 5});
    Solid<BoxVolume>("far", {0, 0, 101});
    Solid<BoxVolume>("off", {0, 0, 6})->SetEnabled(false);
    Solid<BoxVolume>("ignored", {0, 0, 7})->Owner()->layer = 2;
    Solid<BoxArea>("flat", {0, 0, 8});

    EXPECT_THAT(Describe(Physics::CastRay({}, {0, 0, 5})), ElementsAre("fielder 9.6", "door 20"));
    EXPECT_THAT(Describe(Physics::CastRay({}, kForward, 200, -1, 1)), ElementsAre("ignored 6.5"));
    EXPECT_THAT(Physics::CastRay({}, {}), ElementsAre());
}

} // namespace
} // namespace engine
