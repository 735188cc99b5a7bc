#pragma once

#include "engine/display/CanvasItems.h"
#include "engine/display/Projection.h"
#include "engine/display/Workshop.h"

#include <deque>
#include <map>

namespace engine {

// Draws canvas items in as few calls as it can: their vertices are put into clip space here, and their pictures share
// an atlas. Masks are drawn first, onto sheets of coverage, so that their edges are as smooth as their graphics'.
class CanvasDrawing {
public:
    explicit CanvasDrawing(Workshop& workshop)
        : m_workshop(workshop)
    {}

    // Those of the camera, or without one the overlays.
    void Draw(const CanvasItems&, Ref<const Camera>, const gl::Sheet& picture);

private:
    struct FlatVertex {
        Vector4 position;
        Color color;
        Vector2 uv;
        Color secondColor;
    };

    // What one draw call cannot change.
    struct State {
        Programs::Features features;
        const gl::Sheet* texture = nullptr;
        gl::Wrap wrap = gl::Wrap::Clamp;
        const gl::Sheet* mask = nullptr;
        // In whole pixels of the picture.
        Rect scissors;

        bool operator==(const State&) const = default;
    };

    struct Batch {
        State state;
        std::vector<uint32_t> indices;
    };

    // Holds masks that do not overlap, each at its place in the picture. A mask within a mask is on a later sheet.
    struct MaskSheet {
        gl::Sheet sheet{GL_R8};
        std::vector<Rect> taken;
        std::vector<Batch> batches;
    };

    struct PlacedMask {
        size_t sheet = 0;
        Rect bounds;
    };

    // Triangles that are ready to join a batch. Their vertices are the last ones so far.
    struct Piece {
        State state;
        std::span<const uint32_t> indices;
        // Added to the indices.
        uint32_t shift = 0;
        Rect bounds;
    };

    // How the colours of an item's vertices are to be read.
    enum class Coat { Plain, Glowing, EmblemBack, EmblemFront, MaskOpening, MaskCover };

    void Prepare(Ref<const Camera>);
    void AddItem(const DrawItem&);
    PlacedMask PlaceMask(const DrawItem&);
    State FenceOf(const DrawItem&);
    // None when nothing of it shows.
    std::optional<Piece> Flatten(const DrawItem&, Coat, const State& fence);
    void AddVertices(std::span<const Vertex>, const DrawItem&, Coat);
    Rect BoundsOf(std::span<const FlatVertex>) const;
    void ChooseTexture(Ref<Texture>, std::span<FlatVertex>, Piece&);
    static void Append(const Piece&, std::vector<Batch>&);
    void Submit(const std::vector<Batch>&);

    Workshop& m_workshop;
    std::deque<MaskSheet> m_maskSheets;

    // These are of the picture that is being drawn.
    const CanvasItems* m_items = nullptr;
    Projection m_projection;
    Vector2 m_pixels;
    // The picture's pixels for each of the screen's.
    Vector2 m_scale;
    std::vector<FlatVertex> m_vertices;
    std::vector<Batch> m_batches;
    std::map<const DrawItem*, PlacedMask> m_masks;
};

} // namespace engine
