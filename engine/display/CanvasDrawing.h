#pragma once

#include "engine/display/Batches.h"
#include "engine/display/CanvasItems.h"
#include "engine/display/Changes.h"
#include "engine/display/Projection.h"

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
    // The overlays on one colour, of which the picture keeps what the last call has drawn and this one would not
    // change. Answers how much of it was drawn anew: 0 for nothing, 1 for all.
    float Redraw(const CanvasItems&, Color background, const gl::Sheet& picture);
    // Something else has been drawn on the picture.
    void ForgetPicture() { m_changes.Forget(); }

private:
    using State = Batches::State;
    using Piece = Batches::Piece;

    // Holds masks that do not overlap, each at its place in the picture. A mask within a mask is on a later sheet.
    struct MaskSheet {
        gl::Sheet sheet{GL_R8};
        std::vector<Rect> taken;
        Batches batches;
    };

    struct PlacedMask {
        size_t sheet = 0;
        Rect bounds;
        size_t content = 0;
    };

    // How the colours of an item's vertices are to be read.
    enum class Coat { Plain, Glowing, EmblemBack, EmblemFront, MaskOpening, MaskCover };

    void Prepare(const CanvasItems&, Ref<const Camera>, const gl::Sheet& picture);
    void DrawMasks(std::span<const Rect> areas, const gl::Sheet& picture);
    void AddItem(const DrawItem&);
    PlacedMask PlaceMask(const DrawItem&);
    State FenceOf(const DrawItem&);
    // None when nothing of it shows. Good until the next call.
    std::optional<Piece> Flatten(const DrawItem&, Coat, const State& fence);
    void TakeVertices(std::span<const Vertex>, const DrawItem&, Coat);
    Rect BoundsOfVertices() const;
    void ChooseTexture(Texture&, State&);
    // A hash of all that decides the piece's pixels.
    size_t ContentOf(const Piece&, const DrawItem&) const;

    Workshop& m_workshop;
    std::deque<MaskSheet> m_maskSheets;

    // These are of the picture that is being drawn.
    const CanvasItems* m_items = nullptr;
    Projection m_projection;
    Vector2 m_pixels;
    // The picture's pixels for each of the screen's.
    Vector2 m_scale;
    std::vector<Batches::Vertex> m_vertices;
    Batches m_batches;
    std::map<const DrawItem*, PlacedMask> m_masks;

    Changes m_changes;
    bool m_isRedrawing = false;
};

} // namespace engine
