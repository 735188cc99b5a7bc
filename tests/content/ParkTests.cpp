#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/core/Transform.h"
#include "engine/render/MeshRenderer.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Park, StaysWithinWhatASoftwareDriverDrawsInTime)
{
    Stage stage(Stage::Content::Shipped);
    const Ref<SceneObject> park = Instantiate(Resources::Load<SceneObject>("samples/ParkInPlay"));

    size_t triangles = 0;
    for (const Ref<MeshRenderer>& renderer : park->GetComponentsInChildren<MeshRenderer>())
        for (const std::vector<uint32_t>& indices : renderer->GetGeometry().parts)
            triangles += renderer->IsEnabled() ? indices.size() / 3 : 0;
    EXPECT_GT(triangles, 10'000u);
    EXPECT_LT(triangles, 24'000u);
}

TEST(Park, APlayersJointsLieWhereItsMeshHasThem)
{
    Stage stage(Stage::Content::Shipped);
    const Ref<SkinnedRenderer> body = Instantiate(Resources::Load<SceneObject>("match/players/PlayerModel"))
                                          ->GetComponentInChildren<SkinnedRenderer>();

    const std::vector<Matrix>& bindPoses = body->GetGeometry().bindPoses;
    ASSERT_EQ(bindPoses.size(), body->bones.size());
    for (size_t i = 0; i < bindPoses.size(); ++i) {
        const Vector3 joint = body->GetTransform()->PointToWorld(-bindPoses[i].origin);
        EXPECT_NEAR(Distance(body->bones[i]->Position(), joint), 0, 1e-5) << body->bones[i]->Name();
    }
}

} // namespace
} // namespace engine
