#include "engine/display/Rasteriser.h"

#include "engine/render/Camera.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float kLeastNearPlane = 0.001f;

// What changes evenly across the screen. Texture coordinates do so only when they are weighted by 1 / distance.
enum Value { Nearness, Red, Green, Blue, Alpha, WeightedU, WeightedV, Weight, ValueCount };
using Values = std::array<float, ValueCount>;

struct Row {
    Pixel* pixels;
    float* nearness;
    int length;
    Values start;
    Values step;

    float At(Value value, int x) const { return start[value] + step[value] * static_cast<float>(x); }
    uint8_t ByteAt(Value value, int x) const { return static_cast<uint8_t>(Clamp(At(value, x), 0.f, 255.f)); }
    Pixel ColorAt(int x) const { return {ByteAt(Red, x), ByteAt(Green, x), ByteAt(Blue, x), ByteAt(Alpha, x)}; }
};

Rasteriser::Corner Between(const Rasteriser::Corner& from, const Rasteriser::Corner& to, float t)
{
    return {Lerp(from.position, to.position, t), Lerp(from.color, to.color, t), Lerp(from.uv, to.uv, t)};
}

// The first pixel whose centre is not before the edge, so that two triangles on one edge share no pixel and miss none.
int FirstPixelFrom(double edge, int count)
{
    return static_cast<int>(Clamp(std::ceil(edge - 0.5), 0.0, static_cast<double>(count)));
}

uint8_t Scaled(int value, int by)
{
    return static_cast<uint8_t>((value * by + 127) / 255);
}

int Repeated(float coordinate, int size)
{
    const float fraction = coordinate - std::floor(coordinate);
    return fraction > 0 ? std::min(static_cast<int>(fraction * static_cast<float>(size)), size - 1) : 0;
}

Pixel Over(Pixel top, Pixel bottom)
{
    if (bottom.a == 255) {
        const auto mix = [&](int a, int b) {
            return static_cast<uint8_t>((a * top.a + b * (255 - top.a) + 127) / 255);
        };
        return {mix(top.r, bottom.r), mix(top.g, bottom.g), mix(top.b, bottom.b), 255};
    }
    const int rest = Scaled(bottom.a, 255 - top.a);
    const auto mix = [&](int a, int b) { return static_cast<uint8_t>((a * top.a + b * rest) / (top.a + rest)); };
    return {mix(top.r, bottom.r), mix(top.g, bottom.g), mix(top.b, bottom.b), static_cast<uint8_t>(top.a + rest)};
}

Pixel Added(Pixel top, Pixel bottom)
{
    const auto add = [&](int a, int b) { return static_cast<uint8_t>(std::min(Scaled(a, top.a) + b, 255)); };
    return {add(top.r, bottom.r), add(top.g, bottom.g), add(top.b, bottom.b), add(255, bottom.a)};
}

// Most of a scene's pixels come this way: the ground and the faces of boxes.
void PaintEvenly(const Row& row, Pixel color)
{
    for (int x = 0; x < row.length; ++x) {
        const float nearness = row.At(Nearness, x);
        if (nearness >= row.nearness[x]) {
            row.nearness[x] = nearness;
            row.pixels[x] = color;
        }
    }
}

void Paint(const Row& row, const Rasteriser::Brush& brush)
{
    const std::span<const Pixel> texels = brush.texture ? brush.texture->Pixels() : std::span<const Pixel>();
    for (int x = 0; x < row.length; ++x) {
        const float nearness = row.At(Nearness, x);
        if (nearness < row.nearness[x])
            continue;

        Pixel color = row.ColorAt(x);
        if (brush.texture) {
            const float distance = 1 / row.At(Weight, x);
            const int column = Repeated(row.At(WeightedU, x) * distance, brush.texture->Width());
            const int line = Repeated(row.At(WeightedV, x) * distance, brush.texture->Height());
            const Pixel texel = texels[static_cast<size_t>(line) * brush.texture->Width() + column];
            color = {Scaled(color.r, texel.r), Scaled(color.g, texel.g), Scaled(color.b, texel.b),
                     Scaled(color.a, texel.a)};
        }
        if (brush.grey)
            color = Greyed(color);

        if (brush.blending == Blending::Opaque && color.a >= 128) {
            row.pixels[x] = {color.r, color.g, color.b, 255};
            row.nearness[x] = nearness;
        } else if (brush.blending == Blending::Alpha && color.a > 0) {
            row.pixels[x] = Over(color, row.pixels[x]);
        } else if (brush.blending == Blending::Additive) {
            row.pixels[x] = Added(color, row.pixels[x]);
        }
    }
}

} // namespace

// In double precision: a corner of the ground on the near plane lies millions of pixels outside the picture.
struct Rasteriser::Projected {
    double x;
    double y;
    Values values;
    Pixel color;

    double XAt(double atY, const Projected& upper) const { return x + (upper.x - x) * (atY - y) / (upper.y - y); }
};

void Rasteriser::Begin(const Camera& camera, Texture& texture)
{
    m_pixels = texture.EditPixels();
    m_width = texture.Width();
    m_height = texture.Height();
    m_halfView = camera.HalfViewAt(1);
    m_perspective = camera.flatSize <= 0;
    m_nearPlane = m_perspective ? std::max(camera.nearPlane, kLeastNearPlane) : camera.nearPlane;
    m_nearness.assign(m_pixels.size(), NearnessAt(camera.farPlane));
}

void Rasteriser::Draw(const std::array<Corner, 3>& corners, const Brush& brush)
{
    // What the near plane leaves of a triangle has up to four corners.
    std::array<Projected, 4> kept;
    size_t count = 0;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Corner& from = corners[i];
        const Corner& to = corners[(i + 1) % corners.size()];
        const bool fromIsSeen = from.position.z >= m_nearPlane;
        if (fromIsSeen)
            kept[count++] = Project(from);
        if (fromIsSeen == (to.position.z >= m_nearPlane))
            continue;
        // Always from the seen end, so that the triangle on the edge's other side is cut at the very same point.
        const Corner& seen = fromIsSeen ? from : to;
        const Corner& unseen = fromIsSeen ? to : from;
        Corner cut = Between(seen, unseen, InverseLerp(seen.position.z, unseen.position.z, m_nearPlane));
        cut.position.z = m_nearPlane;
        kept[count++] = Project(cut);
    }
    for (size_t i = 2; i < count; ++i)
        Fill(kept[0], kept[i - 1], kept[i], brush);
}

Rasteriser::Projected Rasteriser::Project(const Corner& corner) const
{
    const float weight = m_perspective ? 1 / corner.position.z : 1;
    const Pixel color = Pixel::From(corner.color);
    // The halves keep a colour that is the same at all corners from slipping to the byte below.
    return {(static_cast<double>(corner.position.x) * weight / m_halfView.x + 1) / 2 * m_width,
            (static_cast<double>(corner.position.y) * weight / m_halfView.y + 1) / 2 * m_height,
            {NearnessAt(corner.position.z), color.r + 0.5f, color.g + 0.5f, color.b + 0.5f, color.a + 0.5f,
             corner.uv.x * weight, corner.uv.y * weight, weight},
            color};
}

float Rasteriser::NearnessAt(float distance) const
{
    return m_perspective ? 1 / distance : -distance;
}

void Rasteriser::Fill(const Projected& a, const Projected& b, const Projected& c, const Brush& brush)
{
    const double area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    if (!std::isfinite(area) || std::abs(area) < 1e-6 || (area > 0 && !brush.twoSided))
        return;

    std::array<double, ValueCount> perX;
    std::array<double, ValueCount> perY;
    Row row{};
    for (size_t i = 0; i < ValueCount; ++i) {
        const double toB = static_cast<double>(b.values[i]) - a.values[i];
        const double toC = static_cast<double>(c.values[i]) - a.values[i];
        perX[i] = (toB * (c.y - a.y) - toC * (b.y - a.y)) / area;
        perY[i] = (toC * (b.x - a.x) - toB * (c.x - a.x)) / area;
        row.step[i] = static_cast<float>(perX[i]);
    }
    const bool even = brush.blending == Blending::Opaque && !brush.texture && !brush.grey && a.color.a == 255 &&
                      a.color == b.color && a.color == c.color;

    std::array byHeight{&a, &b, &c};
    std::ranges::sort(byHeight, {}, &Projected::y);
    const auto [low, middle, high] = byHeight;
    const int endY = FirstPixelFrom(high->y, m_height);
    for (int y = FirstPixelFrom(low->y, m_height); y < endY; ++y) {
        const double centerY = y + 0.5;
        const double longEdge = low->XAt(centerY, *high);
        const double shortEdge = centerY < middle->y ? low->XAt(centerY, *middle) : middle->XAt(centerY, *high);
        const int x = FirstPixelFrom(std::min(longEdge, shortEdge), m_width);
        row.length = FirstPixelFrom(std::max(longEdge, shortEdge), m_width) - x;
        if (row.length == 0)
            continue;

        row.pixels = &m_pixels[static_cast<size_t>(y) * m_width + x];
        row.nearness = &m_nearness[static_cast<size_t>(y) * m_width + x];
        for (size_t i = 0; i < ValueCount; ++i)
            row.start[i] = static_cast<float>(a.values[i] + perX[i] * (x + 0.5 - a.x) + perY[i] * (centerY - a.y));
        if (even)
            PaintEvenly(row, a.color);
        else
            Paint(row, brush);
    }
}

Pixel Greyed(Pixel pixel)
{
    const auto grey = static_cast<uint8_t>((77 * pixel.r + 150 * pixel.g + 29 * pixel.b) >> 8);
    return {grey, grey, grey, pixel.a};
}

} // namespace engine
