/*
 * Builds a rounded box as one mesh, laying its parts back to front: shadow, face, lip, gloss and
 * outline. The parts start from the rectangle of Area and the contour that ContourOf lays round
 * it, and BuildMesh fades all vertices together at the end. The sunk share runs through all of it:
 * it lowers the top edge, darkens the face, shrinks shadow and lip and weakens the gloss.
 * MaskOpening uses the same contour but adds only a fill.
 */
#include "engine/ui/Box.h"

#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Contour.h"

#include <algorithm>

namespace engine {

REGISTER_CLASS(Box);

namespace {

constexpr float kLipShade = 0.3f;
constexpr float kPressedShade = 0.1f;
// A tip needs some side above it to start from.
constexpr float kLongestTip = 0.99f;

bool HasRoom(const Rect& area)
{
    return std::ranges::all_of(std::array{0, 1}, [&](int i) { return area.Max()[i] > area.min[i]; });
}

// Mixed with a cool shade, yellows and creams turn muddy. They look darker when their own hue is deepened.
bool IsYellowish(Color color)
{
    // White and grey fail, as their blue is no less than red and green. A yellow of 1, 0.85, 0.2
    // passes.
    return std::min(color.r, color.g) > std::max(color.b, 0.65f) && color.r >= color.g;
}

Color Deepened(Color color)
{
    // The power lowers small parts more than large ones: 1 becomes 0.92 and 0.5 about 0.2. A
    // negative base would give no number, hence the 0.
    const auto deepen = [](float part) { return 0.92f * std::pow(std::max(part, 0.f), 2.2f); };
    return {deepen(color.r), deepen(color.g), deepen(color.b), color.a};
}

Color Faded(Color color, float opacity)
{
    return color.WithAlpha(color.a * opacity);
}

} // namespace

void Box::BuildMesh(VertexList& mesh)
{
    const Rect area = Area();
    // Corners in one place would make the contour divide by a distance of 0.
    if (!HasRoom(area))
        return;

    const Contour contour = ContourOf(area);
    const Contour::Border border = m_outline > 0 ? Contour::Border::Hidden : Contour::Border::Smooth;
    const float raised = 1 - m_sunk;
    if (const float shadow = m_shadow * raised; shadow > 0)
        contour.AddCrescent(mesh, Faded(m_shadowColor, m_shadowOpacity), -shadow, border);
    AddFace(mesh, contour);
    if (const float lip = std::min(m_lip * raised, area.size.y / 2); lip > 0)
        contour.AddCrescent(mesh, Faded(LipColor(), m_fillOpacity), lip, border);
    AddGloss(mesh);
    if (m_outline > 0)
        contour.AddLine(mesh, m_outlineColor, std::min({m_outline, area.size.x, area.size.y}));

    for (Vertex& vertex : mesh.vertices)
        vertex.color.a *= Alpha();
}

VertexList Box::MaskOpening() const
{
    VertexList opening;
    // Generous, or the fill would glint between the outline and what is masked.
    if (const Rect area = Area(); HasRoom(area))
        ContourOf(area).AddFill(opening, Colors::kWhite, -std::min({m_outline, area.size.x, area.size.y}) / 2,
                                Contour::Border::Generous);
    return opening;
}

Rect Box::Area() const
{
    Rect area = PixelRect();
    // Only the height changes, so the bottom edge stays. Sunk by 0.5 with a depth of 8, the top is
    // 4 lower.
    area.size.y -= m_sunk * m_sinkDepth;
    return area;
}

Contour Box::ContourOf(const Rect& area, float lessRadius) const
{
    const float tip = Clamp(m_tip, 0.f, kLongestTip);
    const Vector4 radii = m_radii.value_or(Vector4{m_radius, m_radius, m_radius, m_radius});
    // At 100 by 40 with a tip of 0.25 the straight sides are 30 high, so a radius of 50 becomes
    // 15.
    const float largest = std::min(area.size.x, area.size.y * (1 - tip)) / 2;
    const auto corner = [&](Vector2 fraction, float radius) {
        return Contour::Corner{area.PointAt(fraction), Clamp(radius - lessRadius, 0.f, largest)};
    };

    std::vector corners{corner({1, 1}, radii.y), corner({1, tip}, radii.z), corner({0, tip}, radii.w),
                        corner({0, 1}, radii.x)};
    // Between bottom right and bottom left, to keep the corners clockwise.
    if (tip > 0)
        corners.insert(corners.begin() + 2, corner({0.5f, 0}, radii.z));
    const Ref<Canvas> canvas = GetCanvas();
    return Contour(corners, std::max(m_outline / 2, 0.f), canvas ? canvas->Scale() : 1);
}

Color Box::Shaded(Color color, float share) const
{
    return Lerp(color, m_shadowColor, share).WithAlpha(color.a);
}

Color Box::Fill() const
{
    // Opaque here, since BuildMesh fades the finished mesh; otherwise the alpha would count twice.
    return m_overrideColor.value_or(GetColor()).WithAlpha(1);
}

Color Box::LipColor() const
{
    const Color fill = Fill();
    return m_lipColor.value_or(IsYellowish(fill) ? Deepened(fill) : Shaded(fill, kLipShade));
}

void Box::AddFace(VertexList& mesh, const Contour& contour) const
{
    // The shadow may be in the mesh already and must keep its colour.
    const size_t first = mesh.vertices.size();
    contour.AddFill(mesh, Colors::kWhite, 0, m_outline > 0 ? Contour::Border::Hidden : Contour::Border::Smooth);

    const Rect area = Area();
    const float lip = Clamp(m_lip * (1 - m_sunk), 0.f, area.size.y / 2);
    const Color fill = Fill();
    const Color bottom = Shaded(fill, kPressedShade * m_sunk);
    const Color top = Shaded(Lerp(fill, m_topColor, m_gradient), kPressedShade * m_sunk);
    for (Vertex& vertex : std::span(mesh.vertices).subspan(first)) {
        // 0 at the lip's upper edge, 1 at the top. With an area from 0 to 50 and a lip of 10, a
        // vertex at 30 gets 0.5; within the lip it is negative.
        const float height = (vertex.position.y - area.min.y - lip) / (area.size.y - lip);
        vertex.color = Faded(Extrapolate(bottom, top, height), vertex.color.a * m_fillOpacity);
    }
}

void Box::AddGloss(VertexList& mesh) const
{
    const Rect area = Area();
    const Vector2 size{area.size.x - 2 * m_glossInset.x, area.size.y * m_glossHeight};
    const Rect strip = area.Intersection({area.Max() - m_glossInset - size, size});
    if (const float alpha = m_gloss * (1 - m_sunk); alpha > 0 && HasRoom(strip))
        ContourOf(strip, m_glossInset.x).AddFill(mesh, Colors::kWhite.WithAlpha(alpha));
}

} // namespace engine
