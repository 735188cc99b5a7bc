/*
 * Moves the vertices of a nine-sliced image so that it fills a free four-cornered outline.
 * ChangeMesh adds the offsets to the corners of the padded rectangle, Cells cuts that outline into
 * nine quads, and their points overwrite the positions in sequence. The order of cells and corners
 * must therefore match the mesh that the image made.
 */
#include "client/spare/SkewedImage.h"

#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(SkewedImage);

namespace {

using Quad = std::array<Vector2, 4>;

constexpr size_t kCentre = 4;

Vector2 Step(Vector2 from, Vector2 towards, float distance)
{
    return from + (towards - from).Normalized() * distance;
}

// Two opposite borders, shrunk where they do not fit.
Vector2 Fitted(Vector2 borders, float room)
{
    // Borders of 30 and 50 in a room of 40 become 15 and 25. The test for a positive sum prevents
    // a division by zero when the room is negative.
    const float sum = borders.x + borders.y;
    return sum > 0 && sum > room ? borders * room / sum : borders;
}

// Column by column from the bottom left, and each with its corners in the order of the image's own.
std::array<Quad, 9> Cells(const Quad& outline, Vector2 leftRight, Vector2 bottomTop)
{
    // The corners run from bottom left over top left and top right to bottom right. Suffix 1 marks
    // a point on the edge to the next corner, 3 one on the edge to the previous corner, and 2 the
    // inner point.
    const auto [a, b, c, d] = outline;
    const auto [left, right] = leftRight;
    const auto [bottom, top] = bottomTop;

    const Vector2 a1 = Step(a, b, bottom), a3 = Step(a, d, left);
    const Vector2 b1 = Step(b, c, left), b3 = Step(b, a, top);
    const Vector2 c1 = Step(c, d, top), c3 = Step(c, b, right);
    const Vector2 d1 = Step(d, a, right), d3 = Step(d, c, bottom);
    // Each inner point lies on a line between points on two opposite edges, so it follows the
    // slant of both.
    const Vector2 a2 = Step(a3, b1, bottom), b2 = Step(b3, c1, left);
    const Vector2 c2 = Step(c3, d1, top), d2 = Step(d3, a1, right);
    // clang-format off
    return {{{a, a1, a2, a3},  {a1, b3, b2, a2}, {b3, b, b1, b2},
             {a3, a2, d2, d1}, {a2, b2, c2, d2}, {b2, b1, c3, c2},
             {d1, d2, d3, d},  {d2, c2, c1, d3}, {c2, c3, c, c1}}};
    // clang-format on
}

} // namespace

void SkewedImage::ChangeMesh(VertexList& mesh)
{
    const Ref<Image> image = GetComponent<Image>();
    // Nine quads have 36 vertices, and eight without the centre have 32. With another count the
    // cells would not line up with the mesh.
    if (!image || image->GetType() != ImageType::Sliced || mesh.vertices.size() != 4 * (image->FillsCenter() ? 9u : 8u))
        return;

    const Rect rect = image->PixelRect();
    const Vector4 pad = image->ShownSprite()->padding;
    const Vector4 border = image->ShownSprite()->border / image->PixelsPerUnit();
    const Rect inner = Rect::FromMinMax(rect.min + Vector2{pad.x, pad.y}, rect.Max() - Vector2{pad.z, pad.w});
    const std::array<Quad, 9> cells = Cells({inner.PointAt({0, 0}) + Offset_BL, inner.PointAt({0, 1}) + Offset_TL,
                                             inner.PointAt({1, 1}) + Offset_TR, inner.PointAt({1, 0}) + Offset_BR},
                                            Fitted({border.x, border.z}, rect.size.x) * borderScale,
                                            Fitted({border.y, border.w}, rect.size.y) * borderScale);

    // The iterator does not move for a skipped centre, so the cells after it still meet their own
    // vertices.
    auto vertex = mesh.vertices.begin();
    for (size_t cell = 0; cell < cells.size(); ++cell)
        if (cell != kCentre || image->FillsCenter())
            for (const Vector2 point : cells[cell])
                vertex++->position = WithZ(point);
}
