#include "engine/math/Matrix.h"
#include "tests/engine/math/Near.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

TEST(Matrix, ScalesThenTurnsThenMoves)
{
    const Matrix parent = Matrix::From({10, 0, 0}, Quaternion::FromEuler({0, 90, 0}), {1, 1, 2});
    const Matrix child = Matrix::From({0, 0, 1}, Quaternion::FromEuler({20, 30, 40}), {3, -1, 0.01f});
    const Matrix both = parent * child;

    EXPECT_THAT(parent.Direction(kForward), IsNear(Vector3{2, 0, 0}));
    EXPECT_THAT(both.Translation(), IsNear(Vector3{12, 0, 0}));
    EXPECT_THAT(both.Inverse().Point(parent.Point(child.Point({1, 2, 3}))), IsNear(Vector3{1, 2, 3}));
}

TEST(Matrix, TheInverseBringsBackTheAxesThatAreNotScaledToZero)
{
    for (Vector3 kept : {Vector3{1, 1, 0}, {0, 1, 0}, {0, 0, 0}}) {
        const Matrix flat = Matrix::From({5, 6, 7}, Quaternion::FromEuler({20, 30, 40}), kept * 2);
        EXPECT_THAT(flat.Inverse().Point(flat.Point({1, 2, 3})), IsNear(kept * Vector3{1, 2, 3}));
    }
}

} // namespace
} // namespace engine
