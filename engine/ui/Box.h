#pragma once

#include "engine/ui/Graphic.h"

#include <optional>

namespace engine {

class Contour;

// A rounded rectangle, sharp and smooth at any size: buttons, panels, bars and badges. Its colour is the fill, from
// which gradient and lip follow; the colour's alpha fades all of it. As a mask it leaves open what lies inside the
// outline. With a width or height of 0 or less it draws nothing.
class Box : public Graphic {
public:
    Color OutlineColor() const { return m_outlineColor; }
    void SetOutlineColor(Color color) { SetAndMarkMesh(m_outlineColor, color); }
    // Fills it in place of its colour, whose alpha still counts.
    void SetOverrideColor(std::optional<Color> color) { SetAndMarkMesh(m_overrideColor, color); }
    Color LipColor() const;

    // From 0 to 1, pressed: the top edge goes down by the depth, the face darkens, and lip, gloss and shadow go.
    // Below 0 it springs out beyond its rest.
    float Sunk() const { return m_sunk; }
    void SetSunk(float share) { SetAndMarkMesh(m_sunk, Clamp(share, -1.f, 1.f)); }
    float SinkDepth() const { return m_sinkDepth; }

    VertexList MaskOpening() const override;

protected:
    void BuildMesh(VertexList&) override;

private:
    Rect Area() const;
    Contour ContourOf(const Rect& area, float lessRadius = 0) const;
    Color Shaded(Color, float share) const;
    Color Fill() const;
    void AddFace(VertexList&, const Contour&) const;
    void AddGloss(VertexList&) const;

    // One that is too large makes the ends fully round.
    float m_radius = 0;
    // In its place, one for each corner: top left, top right, bottom right, bottom left.
    std::optional<Vector4> m_radii;
    // The share of the height over which the bottom narrows to a point, as on a home plate.
    float m_tip = 0;

    // Of the fill alone: 0 leaves only the outline.
    float m_fillOpacity = 1;
    // The share by which the fill has become the top colour at the top edge.
    float m_gradient = 0;
    Color m_topColor = Colors::kWhite;

    // Its width, of which half lies outside the rectangle.
    float m_outline = 0;
    Color m_outlineColor = Colors::kBlack;

    // The height of the darker rim along the bottom edge.
    float m_lip = 0;
    std::optional<Color> m_lipColor;

    // The alpha of a white strip, its distance from the sides and from the top, and its share of the height.
    float m_gloss = 0;
    Vector2 m_glossInset{12, 10};
    float m_glossHeight = 0.32f;

    // How much lower the shadow lies. Lip and pressed face darken towards its colour, too.
    float m_shadow = 0;
    Color m_shadowColor = Colors::kBlack;
    float m_shadowOpacity = 0.25f;

    float m_sunk = 0;
    float m_sinkDepth = 8;

    std::optional<Color> m_overrideColor;

    BOOST_DESCRIBE_CLASS(Box, (Graphic), (), (),
                         (m_radius, m_radii, m_tip, m_fillOpacity, m_gradient, m_topColor, m_outline, m_outlineColor,
                          m_lip, m_lipColor, m_gloss, m_glossInset, m_glossHeight, m_shadow, m_shadowColor,
                          m_shadowOpacity, m_sunk, m_sinkDepth))
};

} // namespace engine
