#include "engine/render/LineRenderer.h"

#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"

#include <algorithm>

namespace engine {

REGISTER_CLASS(LineRenderer);
REGISTER_CLASS(Trail);

namespace {

// For each point, the share of the whole length that lies before it.
std::vector<float> SharesOfLength(const std::vector<Vector3>& points)
{
    std::vector<float> shares{0};
    for (size_t i = 1; i < points.size(); ++i)
        shares.push_back(shares.back() + Distance(points[i - 1], points[i]));
    const float length = shares.back();
    for (float& share : shares)
        share = InverseLerp(0, length, share);
    return shares;
}

} // namespace

Surface Ribbon::Along(std::vector<Vector3> points, const Matrix& viewer)
{
    points.erase(std::unique(points.begin(), points.end()), points.end());
    if (points.size() < 2)
        return {};

    const std::vector<float> shares = SharesOfLength(points);
    const auto halfWidthAt = [&](size_t i) {
        const Vector3 direction = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
        const Vector3 across = Cross((points[i] - viewer.origin).Normalized(), direction.Normalized()).Normalized();
        return across * (Lerp(startWidth, endWidth, shares[i]) / 2);
    };

    m_band.Clear();
    for (size_t to = 1; to < points.size(); ++to) {
        const size_t from = to - 1;
        const Vector3 fromSide = halfWidthAt(from);
        const Vector3 toSide = halfWidthAt(to);
        const Color fromColor = Lerp(startColor, endColor, shares[from]);
        const Color toColor = Lerp(startColor, endColor, shares[to]);
        m_band.AddQuad({points[from] - fromSide, points[from] + fromSide, points[to] + toSide, points[to] - toSide},
                       {fromColor, fromColor, toColor, toColor}, Rect::FromMinMax({shares[from], 0}, {shares[to], 1}));
    }
    return {.geometry = &m_band};
}

Surface LineRenderer::GetSurface(const Matrix& viewer)
{
    std::vector<Vector3> worldPoints = points;
    if (!inWorld)
        for (Vector3& point : worldPoints)
            point = GetTransform()->PointToWorld(point);
    return Along(std::move(worldPoints), viewer);
}

void Trail::OnLateUpdate()
{
    const double now = Clock::GameTime();
    std::erase_if(m_marks, [&](const Mark& mark) { return now - mark.time > lifetime; });

    const Vector3 position = GetTransform()->Position();
    if (emitting && (m_marks.empty() || Distance(m_marks.back().position, position) > spacing))
        m_marks.push_back({position, now});
}

Surface Trail::GetSurface(const Matrix& viewer)
{
    std::vector<Vector3> points;
    if (emitting)
        points.push_back(GetTransform()->Position());
    for (auto mark = m_marks.rbegin(); mark != m_marks.rend(); ++mark)
        points.push_back(mark->position);
    return Along(std::move(points), viewer);
}

} // namespace engine
