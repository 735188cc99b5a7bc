/*
 * Turns the corners of a convex shape into a ring of points and lays rows of vertices along it.
 * The constructor samples each corner's arc; AddFill, AddLine and AddCrescent then describe their
 * rows, which AddRows makes into vertices and joins by strips of triangles. Borders fade between a
 * clear row and a solid one a pixel apart. That distance goes into the vertex's nudge, apart from
 * its position, which is in units.
 */
#include "engine/ui/Contour.h"

#include "engine/base/Rounding.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float kHalfPixel = 0.5f;
// In pixels: how far a chord may lie from its arc.
constexpr float kTolerance = 0.25f;
constexpr int kMostChords = 24;

Vector2 NormalOf(Vector2 from, Vector2 to)
{
    const Vector2 along = (to - from) / Distance(from, to);
    // Outwards for clockwise corners: down the right side, along is 0, -1 and the normal 1, 0.
    return {-along.y, along.x};
}

int ChordsFor(float degrees, float radiusInPixels)
{
    // A chord turning by t lies about r * t * t / 8 from its arc, solved here for the tolerance. A
    // right angle at 32 pixels gives 1.57 * 4, so 7 chords.
    const float chords = ToRadians(degrees) * std::sqrt(radiusInPixels / (8 * kTolerance));
    return std::clamp(RoundUp(chords), 1, kMostChords);
}

} // namespace

Contour::Contour(std::span<const Corner> corners, float margin, float pixelsPerUnit)
{
    for (size_t i = 0; i < corners.size(); ++i) {
        const Corner& corner = corners[i];
        const Vector2 before = NormalOf(corners[(i + corners.size() - 1) % corners.size()].place, corner.place);
        const Vector2 after = NormalOf(corner.place, corners[(i + 1) % corners.size()].place);
        // At a right angle this is the plain sum, such as 1, 1, which moves both edges by 1.
        const Vector2 mitre = (before + after) / (1 + Dot(before, after));
        const float turn = Angle(before, after);
        const int chords = ChordsFor(turn, (corner.radius + margin) * pixelsPerUnit);
        for (int n = 0; n < chords; ++n)
            m_points.push_back({corner, Rotated(before, -turn * n / chords), mitre});
        m_points.push_back({corner, after, mitre});
    }
}

void Contour::AddFill(VertexList& mesh, Color color, float offset, Border border) const
{
    const float solidUpTo = border == Border::Smooth ? -kHalfPixel : 0;
    const Row rows[] = {{color.WithAlpha(0), offset, solidUpTo + 1}, {color, offset, solidUpTo}};
    AddRows(mesh, m_points, std::span(rows).subspan(border == Border::Hidden ? 1 : 0), Ends::Joined);

    // Down both sides at once: a fan's long slivers would cost a software driver far more.
    uint32_t left = static_cast<uint32_t>(mesh.vertices.size()) - 1;
    // The solid row was added last, so its vertices end the list.
    uint32_t right = static_cast<uint32_t>(mesh.vertices.size() - m_points.size());
    // Six points give the triangles 5 0 1, 5 1 4, 4 1 2 and 4 2 3.
    for (; right + 1 < left; ++right, --left) {
        mesh.AddTriangle(left, right, right + 1);
        if (right + 2 < left)
            mesh.AddTriangle(left, right + 1, left - 1);
    }
}

void Contour::AddLine(VertexList& mesh, Color color, float width) const
{
    const Color clear = color.WithAlpha(0);
    const Row rows[] = {{clear, width / 2, kHalfPixel},
                        {color, width / 2, -kHalfPixel},
                        {color, -width / 2, kHalfPixel},
                        {clear, -width / 2, -kHalfPixel}};
    AddRows(mesh, m_points, rows, Ends::Joined);
}

void Contour::AddCrescent(VertexList& mesh, Color color, float distance, Border border) const
{
    const auto facesDown = [](const Point& point) { return point.normal.y < 0; };
    const auto first = std::ranges::find_if(m_points, facesDown);
    // One point more at either end, where the sides are not yet turned down. There is one before
    // the first, since the ring starts with the top edge's normal.
    const std::span lowerEdge(first - 1, std::find_if_not(first, m_points.end(), facesDown) + 1);

    const Color clear = color.WithAlpha(0);
    // Flipped for a downward sweep, so that the fades still face out of the band.
    const float away = distance > 0 ? kHalfPixel : -kHalfPixel;
    const Row rows[] = {{clear, 0, away}, {color, 0, -away}, {color, 0, away, distance}, {clear, 0, -away, distance}};
    AddRows(mesh, lowerEdge, std::span(rows).subspan(border == Border::Hidden ? 1 : 0), Ends::Open);
}

void Contour::AddRows(VertexList& mesh, std::span<const Point> points, std::span<const Row> rows, Ends ends)
{
    const auto first = static_cast<uint32_t>(mesh.vertices.size());
    mesh.vertices.reserve(first + rows.size() * points.size());
    mesh.indices.reserve(mesh.indices.size() + rows.size() * points.size() * 6);
    for (const Row& row : rows) {
        for (const Point& point : points) {
            const float radius = std::max(point.corner.radius + row.offset, 0.f);
            // The corner moves along the mitre, then the arc's centre steps back by the radius. A
            // radius of 10 with an offset of -4 becomes 6 about the same centre; with -12 the
            // corner is sharp.
            const Vector2 place = point.corner.place + point.mitre * (row.offset - radius) + point.normal * radius;
            mesh.vertices.push_back({.position = {place.x, place.y + row.rise},
                                     .color = row.color,
                                     .nudge = (radius > 0 ? point.normal : point.mitre) * row.pixels});
        }
    }

    const auto count = static_cast<uint32_t>(points.size());
    for (uint32_t row = first; row + count < mesh.vertices.size(); row += count) {
        // Open rows have no strip from the last point back to the first.
        for (uint32_t i = 0; i < (ends == Ends::Joined ? count : count - 1); ++i) {
            const uint32_t next = (i + 1) % count;
            mesh.AddTriangle(row + i, row + next, row + count + next);
            mesh.AddTriangle(row + i, row + count + next, row + count + i);
        }
    }
}

} // namespace engine
