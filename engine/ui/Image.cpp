/*
 * Builds the mesh of a sprite in one of four ways: a single quad, a grid of cells, a straight cut
 * or a fan of triangles. BuildMesh chooses among them by type, border and fill amount, after
 * noting an image whose sprite has no picture yet. The helpers work along one axis or in fractions
 * from 0 to 1, and apply the same fractions to the rectangle and to the texture, so both stay
 * aligned. PixelsPerUnit links sprite pixels to rectangle units for the cells and for the layout
 * wish.
 */
#include "engine/ui/Image.h"

#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasStep.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER_CLASS(Image);

namespace {

constexpr float kDefaultReferencePixelsPerUnit = 100;
// Beyond this the tiles grow, so that a tiny sprite on a large panel cannot exhaust the memory.
constexpr float kMostTilesInLine = 128;

// Of left, bottom, right, top.
Vector2 LowerSides(Vector4 sides)
{
    return {sides.x, sides.y};
}

Vector2 UpperSides(Vector4 sides)
{
    return {sides.z, sides.w};
}

// A whole from 10 with size 200 and fractions from 0.25 with size 0.5 give a part from 60 with
// size 100.
Rect PartOf(const Rect& whole, const Rect& fractions)
{
    return {whole.PointAt(fractions.min), whole.size * fractions.size};
}

// Where the sprite's pixels go when it is stretched over the rectangle, or fitted into it.
Rect PictureArea(const Image& image, const Sprite& sprite)
{
    Rect area = image.PixelRect();
    const Vector2 size = sprite.Size();
    // The divisions below need a size above zero on both axes.
    if (size.x <= 0 || size.y <= 0)
        return area;
    // The smaller ratio makes it fit, and the pivot shares out the spare room. A 100 by 50 sprite
    // in a 200 by 200 rectangle becomes 200 by 100, and a pivot of 0.5 moves it up by 50.
    if (image.KeepsAspect()) {
        const Vector2 fitted = size * std::min(area.size.x / size.x, area.size.y / size.y);
        area = {area.min + (area.size - fitted) * image.GetRectTransform()->Pivot(), fitted};
    }
    // The padding is left out of the quad: 10 pixels on the left of a sprite 100 wide start it at
    // 0.1 of the area.
    const Vector2 upper = Vector2{1, 1} - UpperSides(sprite.padding) / size;
    return PartOf(area, Rect::FromMinMax(LowerSides(sprite.padding) / size, upper));
}

// A stretch of one axis, on the rectangle and on the texture.
struct Band {
    float from;
    float to;
    float uvFrom;
    float uvTo;
    bool isMiddle = false;
};

// Cuts one axis, 0 for x and 1 for y, into the lower border, the middle as one band or many tiles,
// and the upper border. The columns and rows found this way are crossed in AddCells.
std::vector<Band> SliceAxis(const Image& image, const Sprite& sprite, const Rect& rect, int i)
{
    const float unit = 1 / image.PixelsPerUnit();
    const float lower = LowerSides(sprite.border)[i] * unit;
    const float upper = UpperSides(sprite.border)[i] * unit;
    // Borders that do not fit shrink in proportion: 30 and 30 on a length of 40 become 20 and 20,
    // with nothing left between. The division happens only when their sum is above zero.
    const float squeeze = lower + upper > std::max(rect.size[i], 0.f) ? rect.size[i] / (lower + upper) : 1;
    const float start = rect.min[i] + lower * squeeze;
    const float end = rect.Max()[i] - upper * squeeze;
    const Rect outer = sprite.OuterUv();
    const Rect inner = sprite.InnerUv();

    std::vector<Band> bands{{rect.min[i] + LowerSides(sprite.padding)[i] * unit, start, outer.min[i], inner.min[i]}};
    // A tile is the sprite without its borders, but at least a 128th of the middle: tiles of 1 on
    // a stretch of 1280 grow to 10. It is zero or less only when the middle has no length, and
    // then the single band below is erased again.
    const float tile = std::max(sprite.Size()[i] * unit - lower - upper, (end - start) / kMostTilesInLine);
    if (image.GetType() == ImageType::Tiled && tile > 0) {
        // The last tile is cut, not squeezed: a middle of 100 with tiles of 40 gives 40, 40 and
        // 20, the last showing half of the inner texture range.
        for (int n = 0; n * tile < end - start; ++n) {
            const float from = start + n * tile;
            const float length = std::min(tile, end - from);
            bands.push_back({from, from + length, inner.min[i], inner.min[i] + inner.size[i] * length / tile, true});
        }
    } else {
        bands.push_back({start, end, inner.min[i], inner.Max()[i], true});
    }
    bands.push_back({end, rect.Max()[i] - UpperSides(sprite.padding)[i] * unit, inner.Max()[i], outer.Max()[i]});

    // A sliced image keeps its empty cells: mesh effects count on all nine.
    if (image.GetType() == ImageType::Tiled)
        std::erase_if(bands, [](const Band& band) { return band.to <= band.from; });
    return bands;
}

// Crosses columns with rows. Three of each make nine quads, so 36 vertices and 54 indices are
// reserved. Without a filled centre, only cells that are middle on both axes are left out; the
// edges stay.
void AddCells(VertexList& mesh, const Image& image, const Sprite& sprite)
{
    const Rect rect = image.PixelRect();
    const std::vector<Band> columns = SliceAxis(image, sprite, rect, 0);
    const std::vector<Band> rows = SliceAxis(image, sprite, rect, 1);
    mesh.vertices.reserve(4 * columns.size() * rows.size());
    mesh.indices.reserve(6 * columns.size() * rows.size());
    for (const Band& x : columns)
        for (const Band& y : rows)
            if (image.FillsCenter() || !x.isMiddle || !y.isMiddle)
                mesh.AddQuad(Rect::FromMinMax({x.from, y.from}, {x.to, y.to}), image.GetColor(),
                             Rect::FromMinMax({x.uvFrom, y.uvFrom}, {x.uvTo, y.uvTo}));
}

// Uncovers the picture instead of squeezing it, as area and texture are cut alike. An amount of
// 0.3 from origin 1 covers 0.7 to 1; an origin other than 1 starts at the lower side.
void AddStraightFill(VertexList& mesh, const Image& image, const Rect& area, const Rect& uv)
{
    const int i = image.GetFillMethod() == FillMethod::Horizontal ? 0 : 1;
    Rect filled{{0, 0}, {1, 1}};
    filled.size[i] = image.FillAmount();
    if (image.FillOrigin() == 1)
        filled.min[i] = 1 - image.FillAmount();
    mesh.AddQuad(PartOf(area, filled), image.GetColor(), PartOf(uv, filled));
}

// The whole of a radial fill, in fractions of the area. Its angles run counter-clockwise from the right.
struct Fan {
    Vector2 hub;
    float firstAngle;
    float span;
};

Fan FanOf(FillMethod method, int origin)
{
    static constexpr std::array<Vector2, 4> kCorners{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}};
    static constexpr std::array<Vector2, 4> kEdges{{{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}}};
    // Keeps the index within the tables for whatever number was set: 5 becomes 1, and -1 becomes
    // 3.
    origin &= 3;
    if (method == FillMethod::Radial90)
        return {kCorners[origin], -90.f * origin, 90};
    if (method == FillMethod::Radial180)
        return {kEdges[origin], -90.f * origin, 180};
    return {{0.5f, 0.5f}, 90.f * origin - 90, 360};
}

// Makes a fan around the hub. Vertex 0 is the hub and vertex 1 the start of the rim, so the
// indices rely on the mesh being empty at the start.
void AddRadialFill(VertexList& mesh, const Image& image, const Rect& area, const Rect& uv)
{
    const Fan fan = FanOf(image.GetFillMethod(), image.FillOrigin());
    // How far the area extends from the hub on each axis: a hub at (0.5, 0) reaches (0.5, 1).
    const Vector2 reach = Max(fan.hub, Vector2{1, 1} - fan.hub);
    const auto addRimPoint = [&](float swept) {
        // Clockwise filling counts back from the far end of the span.
        const Vector2 ray = Rotated({1, 0}, fan.firstAngle + (image.FillsClockwise() ? fan.span - swept : swept));
        // Dividing by the longer component puts the ray on the edge of a square, which the reach
        // then stretches to the area. At 45 degrees from the hub (0.5, 0) this gives (1, 1), so
        // the corners always fall on multiples of 45 degrees.
        const Vector2 rim = fan.hub + ray / std::max(std::abs(ray.x), std::abs(ray.y)) * reach;
        mesh.vertices.push_back(Vertex::At(rim, area, image.GetColor(), uv));
    };

    mesh.vertices.push_back(Vertex::At(fan.hub, area, image.GetColor(), uv));
    addRimPoint(0);
    // The rim is straight within each eighth of a turn.
    const float sweep = fan.span * image.FillAmount();
    // An amount of 0.3 of a full turn sweeps 108 degrees: rim points at 45, 90 and 108, and three
    // triangles.
    for (uint32_t eighth = 1; 45 * (eighth - 1) < sweep; ++eighth) {
        addRimPoint(std::min(45.f * eighth, sweep));
        mesh.AddTriangle(0, eighth, eighth + 1);
    }
}

} // namespace

std::vector<Ref<Image>>& Image::WaitingForTexture()
{
    return Service<CanvasStep>().imagesWithoutTexture;
}

void Image::SetSprite(Ref<Sprite> sprite)
{
    ChangeSprite(m_sprite, sprite);
}

void Image::SetOverrideSprite(Ref<Sprite> sprite)
{
    ChangeSprite(m_overrideSprite, sprite);
}

// Size, texture coordinates and texture all come from the sprite, so layout, mesh and material are
// marked together.
void Image::ChangeSprite(Ref<Sprite>& field, Ref<Sprite> sprite)
{
    // By handle: a destroyed sprite equals none, but its mesh is still here.
    if (std::exchange(field, sprite).GetHandle() != sprite.GetHandle())
        MarkAll();
}

Ref<Texture> Image::ShownTexture() const
{
    const Ref<Sprite> sprite = ShownSprite();
    return sprite ? sprite->texture : nullptr;
}

void Image::SetType(ImageType type)
{
    // The type also decides whether Wish asks for the borders or for the whole sprite.
    if (SetAndMarkMesh(m_type, type))
        MarkLayout();
}

// A sprite of 200 against a reference of 100 gives 2, so 100 of its pixels take 50 units. The
// result is above zero in every case, since callers divide by it.
float Image::PixelsPerUnit() const
{
    const Ref<Sprite> sprite = ShownSprite();
    const Ref<Canvas> canvas = GetCanvas();
    const float reference = canvas ? canvas->ReferencePixelsPerUnit() : kDefaultReferencePixelsPerUnit;
    return sprite && sprite->pixelsPerUnit > 0 && reference > 0 ? sprite->pixelsPerUnit / reference : 1;
}

// Stretching types ask only for room for their borders: 12 and 12 pixels at 1 pixel per unit wish
// for 24.
SizeWish Image::Wish(Axis axis) const
{
    const Ref<Sprite> sprite = ShownSprite();
    if (!sprite)
        return {};
    const bool stretches = m_type == ImageType::Sliced || m_type == ImageType::Tiled;
    const Vector2 size = stretches ? LowerSides(sprite->border) + UpperSides(sprite->border) : sprite->Size();
    return {.preferred = size[IndexOf(axis)] / PixelsPerUnit()};
}

void Image::BuildMesh(VertexList& mesh)
{
    const Ref<Sprite> sprite = ShownSprite();
    // Noted before the early return, so an image with an empty fill waits too; the count keeps it
    // from being listed twice.
    if (sprite && !sprite->HasPicture() && std::ranges::count(WaitingForTexture(), Ref<Image>(this)) == 0)
        WaitingForTexture().push_back(this);
    if (!sprite || (m_type == ImageType::Filled && m_fillAmount <= 0))
        return;

    // A sliced image without a border takes the plain path, where the aspect setting and the
    // padding apply through PictureArea.
    const bool hasCells = m_type == ImageType::Tiled || (m_type == ImageType::Sliced && sprite->HasBorder());
    const Rect area = hasCells ? PixelRect() : PictureArea(*this, *sprite);
    // The larger of the size and its negative is its absolute value, so a rectangle with a
    // negative side still passes a positive size.
    if (sprite->Art()) {
        mesh.UseSprite(sprite, hasCells ? sprite->Size() / PixelsPerUnit() : Max(area.size, -area.size));
        mesh.pixelCorner = area.min;
    }
    if (hasCells)
        return AddCells(mesh, *this, *sprite);
    // A full fill needs no cutting and is the same single quad as a simple image.
    if (m_type != ImageType::Filled || m_fillAmount >= 1)
        mesh.AddQuad(area, GetColor(), sprite->OuterUv());
    else if (m_fillMethod == FillMethod::Horizontal || m_fillMethod == FillMethod::Vertical)
        AddStraightFill(mesh, *this, area, sprite->OuterUv());
    else
        AddRadialFill(mesh, *this, area, sprite->OuterUv());
}

} // namespace engine
