#pragma once

#include "engine/ui/VertexList.h"

#include <span>

namespace engine {

// The edge of a convex shape with rounded corners, and the triangles that can be laid along it. Their borders fade
// over one pixel, which is smooth without multisampling and leaves the graphics device nothing to work out per pixel.
class Contour {
public:
    struct Corner {
        Vector2 place;
        float radius = 0;
    };

    // Smooth: it fades across the edge. Generous: beyond it. Hidden: not at all, as a line will cover it.
    enum class Border { Smooth, Generous, Hidden };

    // Clockwise from the top right. The arcs are fine enough for so many pixels to the unit, also at the margin's
    // distance outside.
    Contour(std::span<const Corner>, float margin, float pixelsPerUnit);

    // The inside, grown by the offset.
    void AddFill(VertexList&, Color, float offset = 0, Border = Border::Smooth) const;
    // A line along the edge, half inside and half outside.
    void AddLine(VertexList&, Color, float width) const;
    // What the lower edge sweeps when it is moved up by the distance; down, if that is negative.
    void AddCrescent(VertexList&, Color, float distance, Border) const;

private:
    // A point of an arc.
    struct Point {
        Corner corner;
        Vector2 normal;
        // How the corner moves when both its edges move outwards by 1.
        Vector2 mitre;
    };

    // A vertex for each point: so many units and then so many pixels outside the edge, and raised.
    struct Row {
        Color color;
        float offset = 0;
        float pixels = 0;
        float rise = 0;
    };

    enum class Ends { Open, Joined };

    static void AddRows(VertexList&, std::span<const Point>, std::span<const Row>, Ends);

    std::vector<Point> m_points;
};

} // namespace engine
