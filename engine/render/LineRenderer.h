#pragma once

#include "engine/render/Renderer.h"

namespace engine {

// A band along some points that always shows its face to the viewer. Its widths are in world units.
class Ribbon : public Renderer {
public:
    float startWidth = 0.1f;
    float endWidth = 0.1f;
    Color startColor = Colors::kWhite;
    Color endColor = Colors::kWhite;

protected:
    Surface Along(std::vector<Vector3> worldPoints, const Matrix& viewer);

private:
    Geometry m_band;

    BOOST_DESCRIBE_CLASS(Ribbon, (Renderer), (startWidth, endWidth, startColor, endColor), (), ())
};

class LineRenderer : public Ribbon {
public:
    Surface GetSurface(const Matrix& viewer) override;

    std::vector<Vector3> points;
    // Otherwise the points are local.
    bool inWorld = true;

private:
    BOOST_DESCRIBE_CLASS(LineRenderer, (Ribbon), (points, inWorld), (), ())
};

// The way that its object has come. It starts at the object, and it keeps its points while it is disabled.
class Trail : public Ribbon {
public:
    void Clear() { m_marks.clear(); }
    int PointCount() const { return static_cast<int>(m_marks.size()); }

    Surface GetSurface(const Matrix& viewer) override;

    // Switched off, it grows no more and runs out.
    bool emitting = true;
    // How long a point stays, in seconds of game time.
    float lifetime = 0.5f;
    // The least distance between two points.
    float spacing = 0.05f;

private:
    struct Mark {
        Vector3 position;
        double time;
    };

    void OnLateUpdate() override;

    // The oldest first.
    std::vector<Mark> m_marks;

    BOOST_DESCRIBE_CLASS(Trail, (Ribbon), (emitting, lifetime, spacing, Clear), (), ())
};

} // namespace engine
