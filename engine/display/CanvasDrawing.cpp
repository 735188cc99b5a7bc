/*
 * Turns canvas items into clip-space triangles, gathers them into batches and draws these on a
 * picture. Prepare resets what belongs to one picture and sends the items through AddItem, which
 * flattens each within a fence: its scissors, mask and shader features. Masks met on the way are
 * placed on coverage sheets and remembered in m_masks. DrawMasks must run before the picture's own
 * batches, because those read the sheets. Redraw takes the same path but also hashes each piece,
 * so that only the areas that changed are cleared and drawn.
 */
#include "engine/display/CanvasDrawing.h"

#include "engine/device/Screen.h"
#include "engine/display/Look.h"
#include "engine/render/Camera.h"
#include "engine/ui/Graphic.h"

#include <algorithm>
#include <array>
#include <functional>
#include <string_view>
#include <utility>

namespace engine {

namespace {

// In pixels. What fills a masking box reaches under its outline, and needs no scissors of its own if that room is kept.
constexpr Vector2 kMaskMargin{8, 8};
constexpr float kUvTolerance = 1e-4f;
// An edge through the middle of a pixel may cover it, and drivers round places to fractions of a pixel.
constexpr Vector2 kPixelTolerance{0.01f, 0.01f};

bool IsEmpty(const Rect& rect)
{
    // Put as a negation so that a size which is no number counts as empty too.
    return !(rect.size.x > 0 && rect.size.y > 0);
}

Vector2 NearestPixel(Vector2 point)
{
    // Halves go up on both sides of zero: 2.5 becomes 3 and -2.5 becomes -2, so a shared edge
    // rounds alike for both its neighbours.
    return {std::floor(point.x + 0.5f), std::floor(point.y + 0.5f)};
}

// Of values without gaps between them.
template<class T>
size_t HashOf(std::span<const T> values)
{
    return std::hash<std::string_view>()({reinterpret_cast<const char*>(values.data()), values.size_bytes()});
}

size_t HashOf(const auto& value)
{
    // The span picks the overload above, which is the more specialized, so this does not call
    // itself.
    return HashOf(std::span(&value, 1));
}

void ClearWithin(const Rect& area, Color color)
{
    // A clear in GL heeds the scissor test but not the viewport, so the test must be on here or
    // the whole target would be wiped.
    gl::Cut(area);
    glEnable(GL_SCISSOR_TEST);
    gl::Clear(color);
    glDisable(GL_SCISSOR_TEST);
}

// Along the local x and y axes, at the origin.
Vector2 UnitsPerPixel(const Projection& toClip, Vector2 pixels)
{
    // The slope of (origin + t * axis).xy / w at t = 0 is step / w², and half the picture's size
    // turns it into pixels per unit; the answer is the inverse. With w = 1, an axis of 2/1920 and
    // 1920 pixels, one unit is one pixel. An axis seen end-on has no length and gives 0.
    const Vector4 origin = toClip.origin;
    const auto along = [&](Vector4 axis) {
        const Vector2 step = Vector2{axis.x, axis.y} * origin.w - Vector2{origin.x, origin.y} * axis.w;
        const float length = (step * pixels / 2).Length();
        return length > 0 ? origin.w * origin.w / length : 0;
    };
    return {along(toClip.xAxis), along(toClip.yAxis)};
}

} // namespace

void CanvasDrawing::Draw(const CanvasItems& items, Ref<const Camera> camera, const gl::Sheet& picture)
{
    Prepare(items, camera, picture);
    const Rect whole{{}, m_pixels};
    DrawMasks({&whole, 1}, picture);
    // DrawMasks may have aimed at a sheet, so the picture's turn comes after it.
    picture.Aim();
    m_batches.Draw(m_workshop, whole);
}

float CanvasDrawing::Redraw(const CanvasItems& items, Color background, const gl::Sheet& picture)
{
    // The background counts as the backmost thing and fills the picture, so a new colour marks all
    // of it as changed.
    m_changes.Add(HashOf(background), {{}, picture.GetSize().ToVector()});
    // Only now does AddItem note its pieces in m_changes; a plain Draw must not mix its own into
    // that record.
    m_isRedrawing = true;
    Prepare(items, nullptr, picture);
    m_isRedrawing = false;
    const std::vector<Rect> areas = m_changes.TakeAreas();
    // All of them first, since a software driver waits for its threads whenever the aim changes.
    DrawMasks(areas, picture);
    if (!areas.empty())
        picture.Aim();
    float pixels = 0;
    for (const Rect& area : areas) {
        pixels += area.size.x * area.size.y;
        // Pieces blend with what lies under them, so the old pixels have to go before the area is
        // drawn again.
        ClearWithin(area, background);
        m_batches.Draw(m_workshop, area);
    }
    // The areas do not overlap, so no pixel counts twice: one of 960x540 in a picture of 1920x1080
    // gives 0.25.
    return pixels / (m_pixels.x * m_pixels.y);
}

void CanvasDrawing::Prepare(const CanvasItems& items, Ref<const Camera> camera, const gl::Sheet& picture)
{
    const auto own = m_workshop.OwnWork();
    m_items = &items;
    m_pixels = picture.GetSize().ToVector();
    m_projection = camera ? Projection::Of(*camera) : Projection::OfOverlays();
    // Clips are in screen pixels: for a picture of 960x540 and a screen of 1920x1080 this is 0.5,
    // and a clip edge at 101 lands on 50.5, then on pixel 51.
    m_scale = m_pixels / (camera ? camera->PixelSize() : Screen::Size());
    m_batches.Clear();
    m_masks.clear();
    // The sheets themselves stay for the next picture. Their rooms must go together with m_masks,
    // or a remembered place could lie in room that is given away again.
    for (MaskSheet& masks : m_maskSheets) {
        masks.taken.clear();
        masks.batches.Clear();
    }
    for (const DrawItem* item : m_items->SeenBy(camera))
        AddItem(*item);
}

void CanvasDrawing::DrawMasks(std::span<const Rect> areas, const gl::Sheet& picture)
{
    // In this order, because a mask within a mask reads a sheet that comes before its own.
    for (MaskSheet& masks : m_maskSheets) {
        bool isAimed = false;
        for (const Rect& area : areas) {
            if (std::ranges::none_of(masks.taken, [&](const Rect& room) { return room.Overlaps(area); }))
                continue;
            // Aims once, at the first area that needs this sheet; a sheet without masks in any of
            // the areas is left alone.
            if (!std::exchange(isAimed, true)) {
                masks.sheet.GrowTo(picture.GetSize());
                masks.sheet.Aim(picture.GetSize());
            }
            ClearWithin(area, Colors::kClear);
            masks.batches.Draw(m_workshop, area);
        }
    }
}

void CanvasDrawing::AddItem(const DrawItem& item)
{
    const Look look = Look::Of(item.material);
    // This also places the item's mask, which ContentOf looks up later.
    State fence = FenceOf(item);
    fence.features.grey = look.shader.grey;
    fence.features.twoTone = look.shader.emblem;
    const auto add = [&](const DrawItem& layer, Coat coat) {
        const std::optional<Piece> piece = Flatten(layer, coat, fence);
        if (!piece)
            return;
        m_batches.Add(*piece);
        if (m_isRedrawing)
            m_changes.Add(ContentOf(*piece, layer), piece->bounds);
    };

    DrawItem layer = item;
    layer.tint = item.tint * look.color;
    if (!layer.texture)
        layer.texture = look.texture;
    if (!look.shader.emblem)
        return add(layer, look.shader.blending == Blending::Additive ? Coat::Glowing : Coat::Plain);

    // An emblem is two pieces, the back from the first texture and the front from the second,
    // added in that order so that the front covers the back. Either is left out when it has no
    // texture.
    if (layer.texture)
        add(layer, Coat::EmblemBack);
    layer.texture = item.material->GetTexture(Material::kSecondTexture);
    if (layer.texture)
        add(layer, Coat::EmblemFront);
}

CanvasDrawing::PlacedMask CanvasDrawing::PlaceMask(const DrawItem& item)
{
    // Many items may share a mask, and all but the first get the place it already has.
    if (const auto placed = m_masks.find(&item); placed != m_masks.end())
        return placed->second;

    State fence = FenceOf(item);
    fence.features.maskShape = true;
    DrawItem shape = item;
    // Masks are looked up among the graphics, so unlike an effect's item this one has a graphic.
    // Without an opening of its own, its ordinary triangles are the shape.
    const VertexList opening = item.graphic->MaskOpening();
    if (!opening.indices.empty()) {
        shape.vertices = opening.vertices;
        shape.indices = opening.indices;
    }
    const std::optional<Piece> piece =
        Flatten(shape, opening.indices.empty() ? Coat::MaskCover : Coat::MaskOpening, fence);
    // Remembers an empty place. Its empty bounds leave no scissors in FenceOf, so whatever stands
    // in this mask vanishes with it.
    if (!piece)
        return m_masks[&item];

    const Rect room{piece->bounds.min - kMaskMargin, piece->bounds.size + kMaskMargin * 2};
    const auto isInTheWay = [&](const Rect& taken) { return taken.Overlaps(room); };
    // FenceOf has placed the outer mask already, or there would be no piece. So this call only
    // looks it up and does not overwrite m_vertices, which the piece still refers to. An outer
    // mask on sheet 0 makes the search start at sheet 1.
    size_t index = item.mask ? PlaceMask(*m_items->MaskOf(item)).sheet + 1 : 0;
    while (index < m_maskSheets.size() && std::ranges::any_of(m_maskSheets[index].taken, isInTheWay))
        ++index;
    // A deque that grows at its end does not move its elements, so the sheet pointers in earlier
    // pieces stay good.
    MaskSheet& masks = index < m_maskSheets.size() ? m_maskSheets[index] : m_maskSheets.emplace_back();
    masks.taken.push_back(room);
    masks.batches.Add(*piece);
    return m_masks[&item] = {index, room, ContentOf(*piece, shape)};
}

CanvasDrawing::State CanvasDrawing::FenceOf(const DrawItem& item)
{
    State state{.scissors = {{}, m_pixels}};
    if (item.clip)
        state.scissors = state.scissors.Intersection(
            Rect::FromMinMax(NearestPixel(item.clip->min * m_scale), NearestPixel(item.clip->Max() * m_scale)));
    // An item that is clipped away places no mask; Flatten drops it because of the empty scissors.
    if (!item.mask || IsEmpty(state.scissors))
        return state;

    // Beyond its bounds the sheet may hold other masks.
    const PlacedMask mask = PlaceMask(*m_items->MaskOf(item));
    state.scissors = state.scissors.Intersection(mask.bounds);
    state.features.masked = !IsEmpty(state.scissors);
    state.mask = state.features.masked ? &m_maskSheets[mask.sheet].sheet : nullptr;
    return state;
}

std::optional<CanvasDrawing::Piece> CanvasDrawing::Flatten(const DrawItem& item, Coat coat, const State& fence)
{
    // The minimum and maximum below are undefined for an empty list.
    if (item.indices.empty() || IsEmpty(fence.scissors))
        return {};
    const auto [lowest, highest] = std::ranges::minmax(item.indices);
    if (highest >= item.vertices.size())
        return {};

    // Only the vertices between the lowest and highest index are taken, and the indices stay as
    // they are: 4, 5, 6 take three vertices, with 4 as lowestIndex.
    TakeVertices(item.vertices.subspan(lowest, highest - lowest + 1), item, coat);
    const Rect bounds = BoundsOfVertices();
    // Rounds down to whole triangles: of 8 indices, 6 are used.
    Piece piece{fence, m_vertices, item.indices.first(item.indices.size() / 3 * 3), lowest,
                bounds.Intersection(fence.scissors)};
    if (IsEmpty(piece.bounds))
        return {};
    // Scissors that cut nothing off are widened to the whole picture, so that the state equals
    // that of other pieces and they can share a draw call.
    if (piece.bounds == bounds)
        piece.state.scissors = {{}, m_pixels};
    // Rewrites the uvs in place, so the piece's span, taken above, sees the new ones.
    if (item.texture)
        ChooseTexture(*item.texture, piece.state);
    return piece;
}

void CanvasDrawing::TakeVertices(std::span<const Vertex> vertices, const DrawItem& item, Coat coat)
{
    const Projection toClip = m_projection * item.localToWorld;
    const Vector2 pixel = UnitsPerPixel(toClip, m_pixels);
    const auto tinted = [&](Color color) { return gl::Premultiplied(color * item.tint); };
    const auto colorOf = [&](const Vertex& vertex) {
        switch (coat) {
        case Coat::Glowing:
            // The colour is already multiplied by its alpha. Under premultiplied blending an alpha
            // of 0 then adds light and hides nothing, so glowing pieces need no state of their
            // own.
            return tinted(vertex.color).WithAlpha(0);
        case Coat::EmblemFront:
            // The front's colour travels in the tangent, as the second colour below does in the
            // normal and uv2.x.
            return tinted({vertex.tangent.x, vertex.tangent.y, vertex.tangent.z, vertex.tangent.w});
        case Coat::MaskOpening:
            return vertex.color;
        case Coat::MaskCover:
            return Colors::kWhite;
        default:
            return tinted(vertex.color);
        }
    };

    m_vertices.clear();
    // A nudge is in pixels: where a unit covers two pixels, a nudge of 1 moves the vertex by half
    // a unit.
    for (const Vertex& vertex : vertices)
        m_vertices.push_back({toClip.Point(vertex.position + WithZ(vertex.nudge * pixel)),
                              colorOf(vertex),
                              {vertex.uv.x, vertex.uv.y},
                              tinted({vertex.normal.x, vertex.normal.y, vertex.normal.z, vertex.uv2.x})});
}

// The pixels that it may cover. What reaches behind the camera may cover anything.
Rect CanvasDrawing::BoundsOfVertices() const
{
    // They start at the opposite edges, so what lies wholly outside comes out empty: at x = 3, min
    // stays 1 and max is 3, and both are clamped to 1.
    Vector2 min{1, 1};
    Vector2 max{-1, -1};
    for (const Batches::Vertex& vertex : m_vertices) {
        if (vertex.position.w <= 0)
            return {{}, m_pixels};
        const Vector2 place = Vector2{vertex.position.x, vertex.position.y} / vertex.position.w;
        min = {std::min(min.x, place.x), std::min(min.y, place.y)};
        max = {std::max(max.x, place.x), std::max(max.y, place.y)};
    }
    const auto toPixels = [&](Vector2 place) {
        return (Min(Max(place, {-1, -1}), {1, 1}) + Vector2{1, 1}) / 2 * m_pixels;
    };
    // A pixel is covered when its centre is: a left edge at 10.6 starts at pixel 11, while one at
    // 10.5 becomes 10.49 and keeps pixel 10.
    return Rect::FromMinMax(NearestPixel(toPixels(min) - kPixelTolerance),
                            NearestPixel(toPixels(max) + kPixelTolerance));
}

void CanvasDrawing::ChooseTexture(Texture& texture, State& state)
{
    const auto isOutside = [](const Batches::Vertex& vertex) {
        return std::max(std::abs(vertex.uv.x - 0.5f), std::abs(vertex.uv.y - 0.5f)) > 0.5f + kUvTolerance;
    };
    state.features.textured = true;
    // Repeating works only on a sheet of the texture's own; on the shared one, such uvs would run
    // into its neighbours. A uv of 1.2 is outside, 1.00005 is not.
    if (std::ranges::any_of(m_vertices, isOutside)) {
        state.texture = &m_workshop.textures.SheetOf(texture);
        state.wrap = gl::Wrap::Repeat;
        return;
    }

    const TextureStore::Place place = m_workshop.textures.SharedPlaceOf(texture);
    state.texture = place.sheet;
    for (Batches::Vertex& vertex : m_vertices)
        vertex.uv = place.uv.PointAt(vertex.uv);
}

size_t CanvasDrawing::ContentOf(const Piece& piece, const DrawItem& item) const
{
    // The texture counts by its id and version, so new pixels in the same texture are a change,
    // and a mask's content passes its changes on to all that it covers. The lookup finds the mask,
    // since a piece exists only if FenceOf got as far as placing it.
    const std::array<size_t, 7> parts{
        HashOf(piece.vertices),
        HashOf(piece.indices),
        HashOf(piece.state.features),
        HashOf(piece.state.scissors),
        static_cast<size_t>(piece.state.wrap),
        item.texture ? HashOf(std::array{item.texture->InstanceId(), static_cast<int32_t>(item.texture->Version())})
                     : 0,
        item.mask ? m_masks.at(m_items->MaskOf(item)).content : 0,
    };
    return HashOf(parts);
}

} // namespace engine
