#include "engine/math/Matrix.h"

namespace engine {

namespace {

// The row of the inverse that measures along `axis`: at right angles to the other two, as far as they exist.
Vector3 InverseRow(Vector3 axis, Vector3 second, Vector3 third)
{
    Vector3 row = Cross(second, third);
    if (row == Vector3{}) {
        const Vector3 other = second == Vector3{} ? third : second;
        row = other == Vector3{} ? axis : Cross(Cross(other, axis), other);
    }
    const float measure = Dot(row, axis);
    return std::isnormal(measure) ? row / measure : Vector3{};
}

} // namespace

Matrix Matrix::From(Vector3 position, Quaternion rotation, Vector3 scale)
{
    return {rotation * kRight * scale.x, rotation * kUp * scale.y, rotation * kForward * scale.z, position};
}

Matrix Matrix::Inverse() const
{
    const Vector3 x = InverseRow(xAxis, yAxis, zAxis);
    const Vector3 y = InverseRow(yAxis, zAxis, xAxis);
    const Vector3 z = InverseRow(zAxis, xAxis, yAxis);
    Matrix inverse{{x.x, y.x, z.x}, {x.y, y.y, z.y}, {x.z, y.z, z.z}, {}};
    inverse.origin = -inverse.Direction(origin);
    return inverse;
}

Matrix operator*(const Matrix& outer, const Matrix& inner)
{
    return {outer.Direction(inner.xAxis), outer.Direction(inner.yAxis), outer.Direction(inner.zAxis),
            outer.Point(inner.origin)};
}

} // namespace engine
