#include "engine/display/Batches.h"

#include <algorithm>

namespace engine {

void Batches::Add(const Piece& piece)
{
    Batch& batch = BatchFor(piece);
    const uint32_t shift = static_cast<uint32_t>(batch.vertices.size()) - piece.lowestIndex;
    batch.vertices.insert(batch.vertices.end(), piece.vertices.begin(), piece.vertices.end());
    const auto added = batch.indices.insert(batch.indices.end(), piece.indices.begin(), piece.indices.end());
    std::for_each(added, batch.indices.end(), [&](uint32_t& index) { index += shift; });
    batch.pieces.push_back({piece.bounds, piece.indices.size()});
}

Batches::Batch& Batches::BatchFor(const Piece& piece)
{
    // The earliest that it can reach, which leaves the most for what lies on it.
    Batch* suited = nullptr;
    for (size_t i = m_count; i-- > 0;) {
        if (m_batches[i].state == piece.state)
            suited = &m_batches[i];
        if (std::ranges::any_of(m_batches[i].pieces,
                                [&](const PlacedPiece& placed) { return placed.bounds.Overlaps(piece.bounds); }))
            break;
    }
    if (suited)
        return *suited;

    if (m_count == m_batches.size())
        m_batches.emplace_back();
    Batch& batch = m_batches[m_count++];
    batch.state = piece.state;
    batch.vertices.clear();
    batch.indices.clear();
    batch.pieces.clear();
    return batch;
}

std::vector<uint32_t> Batches::Batch::IndicesWithin(const Rect& area) const
{
    std::vector<uint32_t> within;
    auto next = indices.begin();
    for (const PlacedPiece& piece : pieces) {
        const auto end = next + static_cast<std::ptrdiff_t>(piece.indexCount);
        if (piece.bounds.Overlaps(area))
            within.insert(within.end(), next, end);
        next = end;
    }
    return within;
}

void Batches::Draw(Workshop& workshop, const Rect& area) const
{
    glEnable(GL_SCISSOR_TEST);
    for (const Batch& batch : std::span(m_batches).first(m_count)) {
        const std::vector<uint32_t> indices = batch.IndicesWithin(area);
        if (indices.empty())
            continue;
        const State& state = batch.state;
        workshop.programs.Use(Programs::Kind::Canvas, state.features);
        if (state.texture)
            state.texture->ReadThrough(Programs::kTextureUnit, state.wrap);
        if (state.mask)
            state.mask->ReadThrough(Programs::kSecondUnit);
        gl::Cut(state.scissors.Intersection(area));

        const Vertex& first = batch.vertices.front();
        gl::Feed(Programs::kPosition, &first.position, 4, sizeof first);
        gl::Feed(Programs::kColor, &first.color, 4, sizeof first);
        gl::Feed(Programs::kUv, &first.uv, 2, sizeof first);
        gl::Feed(Programs::kNormalOrSecondColor, &first.secondColor, 4, sizeof first);
        workshop.DrawTriangles(indices);
    }
    glDisable(GL_SCISSOR_TEST);
}

} // namespace engine
