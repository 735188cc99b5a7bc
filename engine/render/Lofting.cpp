#include "engine/render/Lofting.h"

#include <algorithm>
#include <numeric>

namespace engine {

namespace {

constexpr float kSharpBend = 50;

// Unless two of its corners meet, as at the pole of a ball.
void AddTriangle(Geometry& geometry, uint32_t a, uint32_t b, uint32_t c)
{
    const auto meet = [&](uint32_t x, uint32_t y) {
        return Distance(geometry.positions[x], geometry.positions[y]) < 1e-6f;
    };
    if (!meet(a, b) && !meet(b, c) && !meet(c, a))
        geometry.parts.back().insert(geometry.parts.back().end(), {a, b, c});
}

// The outline lies in the x-y plane of each frame, and the frames follow each other along their z axes.
Geometry Lofted(const Outline& outline, const std::vector<Matrix>& frames)
{
    Geometry body{.parts = {{}}};
    for (const auto& [position, normal] : outline) {
        for (const Matrix& frame : frames) {
            body.positions.push_back(frame.Point(WithZ(position)));
            body.normals.push_back(frame.Direction(WithZ(normal)).Normalized());
        }
    }

    const auto count = static_cast<uint32_t>(frames.size());
    for (uint32_t low = 0, high = count; high < body.positions.size(); ++low, ++high) {
        if (low % count == count - 1)
            continue;
        AddTriangle(body, low, high, high + 1);
        AddTriangle(body, low, high + 1, low + 1);
    }
    return body;
}

// The corners may run either way round.
void AddFan(Geometry& geometry, const std::vector<Vector3>& corners, Vector3 normal)
{
    const auto center = static_cast<uint32_t>(geometry.positions.size());
    const auto count = static_cast<uint32_t>(corners.size());
    const Vector3 middle = std::accumulate(corners.begin(), corners.end(), Vector3{}) / static_cast<float>(count);
    geometry.positions.push_back(middle);
    geometry.positions.insert(geometry.positions.end(), corners.begin(), corners.end());
    geometry.normals.resize(geometry.positions.size(), normal);
    for (uint32_t i = 0; i < count; ++i) {
        const uint32_t next = (i + 1) % count;
        const bool isClockwise = Dot(Cross(corners[i] - middle, corners[next] - middle), normal) > 0;
        AddTriangle(geometry, center, center + 1 + (isClockwise ? i : next), center + 1 + (isClockwise ? next : i));
    }
}

void AddLid(Geometry& geometry, const Outline& section, const Matrix& frame, Vector3 normal)
{
    std::vector<Vector3> corners;
    for (const OutlinePoint& point : section)
        corners.push_back(frame.Point(WithZ(point.position)));
    AddFan(geometry, corners, normal);
}

std::vector<Matrix> FramesAlong(const std::vector<Vector3>& path)
{
    std::vector<Matrix> frames;
    Vector3 in = (path[1] - path[0]).Normalized();
    Quaternion heading = Quaternion::LookAlong(in);
    for (size_t i = 0; i < path.size(); ++i) {
        const Vector3 out = i + 1 < path.size() ? (path[i + 1] - path[i]).Normalized() : in;
        Matrix& frame = frames.emplace_back(Matrix::From(path[i], heading, {1, 1, 1}));
        const Vector3 mitre = in + out;
        for (Vector3* axis : {&frame.xAxis, &frame.yAxis})
            *axis -= in * (Dot(*axis, mitre) / std::max(Dot(in, mitre), 0.01f));
        heading = Quaternion::Between(in, out) * heading;
        in = out;
    }
    return frames;
}

} // namespace

Outline OutlineThrough(const std::vector<Vector2>& points)
{
    std::vector<Vector2> normals;
    for (size_t i = 1; i < points.size(); ++i)
        normals.push_back(Rotated(points[i] - points[i - 1], -90).Normalized());

    const bool isClosed = points.front() == points.back();
    Outline outline;
    for (size_t i = 0; i < points.size(); ++i) {
        const bool isFirst = i == 0;
        const bool isLast = i == normals.size();
        const Vector2 before = !isFirst ? normals[i - 1] : isClosed ? normals.back() : normals.front();
        const Vector2 after = !isLast ? normals[i] : isClosed ? normals.front() : normals.back();
        const bool isSharp = Angle(before, after) >= kSharpBend;
        if (!isSharp)
            outline.push_back({points[i], (before + after).Normalized()});
        if (isSharp && !isFirst)
            outline.push_back({points[i], before});
        if (isSharp && !isLast)
            outline.push_back({points[i], after});
    }
    return outline;
}

Outline ArcOutline(float from, float to, int steps)
{
    Outline outline;
    for (int step = 0; step <= steps; ++step) {
        const Vector2 point = Rotated({1, 0}, Lerp(from, to, static_cast<float>(step) / steps));
        outline.push_back({point, point});
    }
    return outline;
}

Geometry Lathed(const Outline& outline, int steps, Vector2 angles)
{
    std::vector<Matrix> frames;
    for (const OutlinePoint& turn :
         ArcOutline(90 - std::max(angles.x, angles.y), 90 - std::min(angles.x, angles.y), steps))
        frames.push_back({.xAxis = {turn.position.x, 0, turn.position.y}});

    Geometry body = Lofted(outline, frames);
    for (const OutlinePoint& point : outline) {
        const float height = InverseLerp(outline.front().position.y, outline.back().position.y, point.position.y);
        for (int step = 0; step <= steps; ++step)
            body.uvs[0].push_back({static_cast<float>(step) / steps, height});
    }
    return body;
}

Geometry Swept(const Outline& section, const std::vector<Vector3>& path)
{
    const std::vector<Matrix> frames = FramesAlong(path);
    Geometry body = Lofted(section, frames);
    AddLid(body, section, frames.front(), -frames.front().zAxis);
    AddLid(body, section, frames.back(), frames.back().zAxis);
    return body;
}

Geometry Flat(const std::vector<Vector2>& corners)
{
    std::vector<Vector3> onGround;
    for (const Vector2 corner : corners)
        onGround.push_back({corner.x, 0, corner.y});
    Geometry flat{.parts = {{}}};
    AddFan(flat, onGround, kUp);
    return flat;
}

} // namespace engine
