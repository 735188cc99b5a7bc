#pragma once

#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

#include <array>
#include <span>
#include <vector>

namespace engine {

class Camera;

// Fills triangles into a texture, the nearer one winning at each pixel. SDL's renderer knows no depth.
class Rasteriser {
public:
    struct Corner {
        // As the camera sees it: z is the distance along its forward axis.
        Vector3 position;
        Color color;
        Vector2 uv;
    };

    struct Brush {
        // It repeats. Null paints the colours as they are.
        const Texture* texture = nullptr;
        Blending blending = Blending::Opaque;
        bool twoSided = false;
        bool grey = false;
    };

    // Keeps the texture's pixels and forgets all depth. The texture must outlast the drawing.
    void Begin(const Camera&, Texture&);
    // Clockwise is the front.
    void Draw(const std::array<Corner, 3>&, const Brush&);

private:
    struct Projected;

    Projected Project(const Corner&) const;
    float NearnessAt(float distance) const;
    void Fill(const Projected&, const Projected&, const Projected&, const Brush&);

    std::span<Pixel> m_pixels;
    // For each pixel. Unlike the distance it changes evenly across a triangle on the screen.
    std::vector<float> m_nearness;
    int m_width = 0;
    int m_height = 0;
    // At distance 1.
    Vector2 m_halfView;
    float m_nearPlane = 0;
    bool m_perspective = true;
};

Pixel Greyed(Pixel);

} // namespace engine
