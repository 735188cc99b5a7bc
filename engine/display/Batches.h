#pragma once

#include "engine/display/Workshop.h"

namespace engine {

// Triangles of canvases, gathered into few draw calls. A piece joins an earlier call that suits it, unless it overlaps
// something that has come since: so the boxes of a list make one call, and its texts the next.
class Batches {
public:
    // In clip space.
    struct Vertex {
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
        Rect scissors;

        bool operator==(const State&) const = default;
    };

    // Its rectangles are in whole pixels of the picture.
    struct Piece {
        State state;
        std::span<const Vertex> vertices;
        std::span<const uint32_t> indices;
        // The index that means the first of the vertices.
        uint32_t lowestIndex = 0;
        Rect bounds;
    };

    void Clear() { m_count = 0; }
    void Add(const Piece&);
    // Onto what is aimed at, within that area.
    void Draw(Workshop&, const Rect& area) const;

private:
    struct PlacedPiece {
        Rect bounds;
        size_t indexCount;
    };

    struct Batch {
        // Empty when nothing of it is there.
        std::vector<uint32_t> IndicesWithin(const Rect& area) const;

        State state;
        std::vector<Vertex> vertices;
        std::vector<uint32_t> indices;
        std::vector<PlacedPiece> pieces;
    };

    Batch& BatchFor(const Piece&);

    // Those beyond the count only keep their memory for the next frame.
    std::vector<Batch> m_batches;
    size_t m_count = 0;
};

} // namespace engine
