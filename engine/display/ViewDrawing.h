#pragma once

#include "engine/display/Look.h"
#include "engine/display/Rasteriser.h"
#include "engine/display/Scenery.h"

namespace engine {

// Draws the renderers that a camera sees.
class ViewDrawing {
public:
    // Over what the texture holds, unless the camera clears it.
    void Draw(const Camera&, const Scenery&, Texture&);

private:
    struct Part;

    struct Beam {
        Vector3 towardsLight;
        Color color;
    };

    static std::vector<Part> PartsInOrder(const Camera&, const Scenery&);
    void TakeLights(const Scenery&);
    Color LightOn(Vector3 normal) const;
    void DrawPart(const Part&, const Matrix& worldToView);
    void DrawBackdrop(const Camera&, Ref<Texture>);

    Rasteriser m_rasteriser;
    std::vector<Beam> m_beams;
    std::vector<Rasteriser::Corner> m_corners;
};

} // namespace engine
