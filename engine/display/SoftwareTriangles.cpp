#include "engine/display/SoftwareTriangles.h"

#include "engine/math/Rect.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <span>

// The software renderer has three habits to get round:
//  - It cuts places down to whole pixels and texture coordinates down to whole texels.
//  - It copies two triangles that make a rectangle as one. That is fast and smooth, but it takes the texture to be
//  upright.
//  - It multiplies a triangle's area by texels and colours in 32 bits, and reads outside the texture when that
//  overflows.
namespace engine {

namespace {

using Triangle = std::array<SDL_Vertex, 3>;

constexpr float kTexelMargin = 0.01f;
// A triangle of no size, which keeps its neighbours from being taken for a rectangle.
constexpr SDL_Vertex kSeparator{{-1, -1}, {0, 0, 0, 0}, {0, 0}};
constexpr float kLargestProduct = 2e8f;
constexpr float kLongestRectangleSide = 4096;
// Beyond this a float no longer tells one pixel from the next.
constexpr float kLongestDrawableEdge = 1e7f;

Vector2 PlaceOf(const SDL_Vertex& vertex)
{
    return {vertex.position.x, vertex.position.y};
}

Rect BoundsOf(std::span<const SDL_Vertex> vertices)
{
    Vector2 min = PlaceOf(vertices.front());
    Vector2 max = min;
    for (const SDL_Vertex& vertex : vertices) {
        min = Min(min, PlaceOf(vertex));
        max = Max(max, PlaceOf(vertex));
    }
    return Rect::FromMinMax(min, max);
}

// Whether the texture moves the same way as the place, by at least a texel, on each axis.
bool IsUpright(const SDL_Vertex& from, const SDL_Vertex& to, Vector2 textureSize)
{
    const Vector2 pixels = PlaceOf(to) - PlaceOf(from);
    const Vector2 texels = Vector2{to.tex_coord.x - from.tex_coord.x, to.tex_coord.y - from.tex_coord.y} * textureSize;
    return std::ranges::all_of(std::array{0, 1}, [&](int axis) {
        return pixels[axis] == 0 ? texels[axis] == 0
                                 : texels[axis] * std::copysign(1.f, pixels[axis]) > 1 - 2 * kTexelMargin;
    });
}

// Two triangles of one colour that fill their bounds, with an upright texture if any.
bool IsPlainRectangle(std::span<const SDL_Vertex> six, Vector2 textureSize)
{
    const Rect bounds = BoundsOf(six);
    std::array<int, 4> usesOfCorner{};
    for (const SDL_Vertex& vertex : six) {
        const Vector2 corner = (PlaceOf(vertex) - bounds.min) / bounds.size;
        if ((corner.x != 0 && corner.x != 1) || (corner.y != 0 && corner.y != 1))
            return false;
        if (std::memcmp(&vertex.color, &six[0].color, sizeof vertex.color) != 0)
            return false;
        if (textureSize != Vector2{} &&
            !std::ranges::all_of(six, [&](auto& other) { return IsUpright(vertex, other, textureSize); }))
            return false;
        ++usesOfCorner[(corner.x == 1) + 2 * (corner.y == 1)];
    }
    const bool sharesDiagonal = usesOfCorner == std::array{2, 1, 1, 2} || usesOfCorner == std::array{1, 2, 2, 1};
    return sharesDiagonal && std::max(bounds.size.x, bounds.size.y) <= kLongestRectangleSide;
}

SDL_Vertex Middle(const SDL_Vertex& a, const SDL_Vertex& b)
{
    const auto mean = [](Uint8 x, Uint8 y) { return static_cast<Uint8>((x + y) / 2); };
    return {NearestPixel({(a.position.x + b.position.x) / 2, (a.position.y + b.position.y) / 2}),
            {mean(a.color.r, b.color.r), mean(a.color.g, b.color.g), mean(a.color.b, b.color.b),
             mean(a.color.a, b.color.a)},
            {(a.tex_coord.x + b.tex_coord.x) / 2, (a.tex_coord.y + b.tex_coord.y) / 2}};
}

// Whether an edge is halved depends on that edge alone, so neighbours are cut alike and no seam opens.
void AddInPieces(std::vector<SDL_Vertex>& vertices, Triangle triangle, float longestEdge, const Rect& picture)
{
    const auto lengthFrom = [&](int i) { return Distance(PlaceOf(triangle[i]), PlaceOf(triangle[(i + 1) % 3])); };
    const int longest = std::ranges::max({0, 1, 2}, {}, lengthFrom);
    const float length = lengthFrom(longest);
    if (!(length < kLongestDrawableEdge) || !BoundsOf(triangle).Overlaps(picture))
        return;

    std::ranges::rotate(triangle, triangle.begin() + longest);
    const auto& [a, b, c] = triangle;
    if (length <= longestEdge) {
        vertices.insert(vertices.end(), {a, b, c, kSeparator, kSeparator, kSeparator});
        return;
    }
    AddInPieces(vertices, {a, Middle(a, b), c}, longestEdge, picture);
    AddInPieces(vertices, {Middle(a, b), b, c}, longestEdge, picture);
}

} // namespace

SDL_FPoint NearestPixel(SDL_FPoint point)
{
    return {std::floor(point.x + 0.5f), std::floor(point.y + 0.5f)};
}

std::vector<SDL_Vertex> FitForSoftware(std::vector<SDL_Vertex> vertices, Vector2 textureSize, Vector2 pictureSize)
{
    const Vector2 margin = Vector2{kTexelMargin, kTexelMargin} / Max(textureSize, {1, 1});
    for (SDL_Vertex& vertex : vertices) {
        vertex.position = NearestPixel(vertex.position);
        vertex.tex_coord = {Clamp01(vertex.tex_coord.x + margin.x), Clamp01(vertex.tex_coord.y + margin.y)};
    }

    const Rect picture{{}, pictureSize};
    const float longestEdge = std::sqrt(2 * kLargestProduct / std::max({textureSize.x, textureSize.y, 255.f}));
    std::vector<SDL_Vertex> fitted;
    for (std::span<const SDL_Vertex> rest = vertices; rest.size() >= 3;) {
        if (rest.size() >= 6 && IsPlainRectangle(rest.first(6), textureSize)) {
            fitted.insert(fitted.end(), rest.begin(), rest.begin() + 6);
            rest = rest.subspan(6);
        } else {
            AddInPieces(fitted, {rest[0], rest[1], rest[2]}, longestEdge, picture);
            rest = rest.subspan(3);
        }
    }
    return fitted;
}

} // namespace engine
