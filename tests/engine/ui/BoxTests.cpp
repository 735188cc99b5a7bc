#include "engine/ui/Box.h"
#include "tests/engine/ui/Screens.h"
#include "tests/support/Stage.h"

namespace engine {
namespace {

TEST(BoxTest, ItDrawsNothingWithoutRoomAndStaysWithinItsOutlineAtAnyOtherSize)
{
    Stage stage;
    const Ref<Box> box =
        OpenCanvas(R"({"Box": {"radius": 999, "outline": 6, "lip": 16, "gloss": 0.2}})")->GetComponentInChildren<Box>();

    for (const Vector2 size : {Vector2{0, 40}, {-30, 40}, {200, 0}, {1, 40}, {8, 40}, {40, 40}, {900, 2}}) {
        box->GetRectTransform()->SetSizeDelta(size);
        stage.Frame();
        EXPECT_EQ(box->Vertices().indices.empty(), size.x <= 0 || size.y <= 0) << size;
        const Rect allowed{size / -2 - Vector2{4, 4}, size + Vector2{8, 8}};
        for (const Vertex& vertex : box->Vertices().vertices)
            ASSERT_TRUE(allowed.Contains(vertex.position.XY())) << vertex.position << " at a size of " << size;
    }
}

} // namespace
} // namespace engine
