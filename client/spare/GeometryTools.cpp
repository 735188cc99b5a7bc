/*
 * Checks, transforms, joins and compacts triangle meshes whose vertex attributes lie in parallel
 * lists. A list is either empty or as long as the positions, and the parts hold indices into them,
 * three to a triangle. Check tests these rules by throwing; the other functions rely on them
 * without testing. Functions that treat every attribute alike go through one visitor, so a new
 * attribute has to be added there.
 */
#include "client/spare/GeometryTools.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"

#include <meshoptimizer.h>

#include <map>

namespace GeometryTools {

namespace {

// Visits the same list of each geometry together.
template<class Visit, class... Geometries>
void ForEachAttribute(Visit visit, Geometries&... geometries)
{
    // Positions come first, so a visitor that resizes lists has already changed them when it
    // reaches the rest.
    visit(geometries.positions...);
    visit(geometries.normals...);
    visit(geometries.tangents...);
    visit(geometries.colors...);
    visit(geometries.boneWeights...);
    for (size_t channel = 0; channel < Geometry::kUvChannels; ++channel)
        visit(geometries.uvs[channel]...);
}

// What leaves a vertex looking as it did without the attribute.
template<class Value>
constexpr Value kFiller{};
// Zeros fill the other attributes, but a zero colour would be a visible one.
template<>
constexpr Color kFiller<Color> = Colors::kWhite;

std::vector<uint32_t> AllIndices(const Geometry& geometry)
{
    std::vector<uint32_t> indices;
    for (const std::vector<uint32_t>& part : geometry.parts)
        indices.insert(indices.end(), part.begin(), part.end());
    return indices;
}

// The streams point into the geometry's own lists and hold only until one of those is resized.
// Empty lists are left out, as they have nothing to compare.
std::vector<meshopt_Stream> StreamsOf(const Geometry& geometry)
{
    std::vector<meshopt_Stream> streams;
    const auto add = [&]<class Value>(const std::vector<Value>& values) {
        if (!values.empty())
            streams.push_back({values.data(), sizeof(Value), sizeof(Value)});
    };
    ForEachAttribute(add, geometry);
    return streams;
}

} // namespace

// Throws at the first broken rule: 3 normals for 4 vertices, 7 indices in a part, or index 4 among
// 4 vertices. An empty attribute passes.
void Check(const Geometry& geometry)
{
    const size_t count = geometry.positions.size();
    const auto checkLength = [count](const auto& values) {
        if (!values.empty() && values.size() != count)
            throw ArgumentError(
                Format("A mesh of {0} vertices has an attribute with {1} values", count, values.size()));
    };
    ForEachAttribute(checkLength, geometry);

    for (const std::vector<uint32_t>& part : geometry.parts) {
        if (part.size() % 3 != 0)
            throw ArgumentError(Format("{0} indices make no whole triangles", part.size()));
        for (const uint32_t index : part)
            if (index >= count)
                throw ArgumentError(Format("A mesh of {0} vertices has the index {1}", count, index));
    }
}

void Place(Geometry& geometry, const Matrix& matrix)
{
    const bool mirrors = IsMirroring(matrix);
    // Under uneven scaling the plain matrix would tilt normals off their surface; tangents lie in
    // the surface and take the plain one.
    const Matrix forNormals = NormalMatrix(matrix);
    for (Vector3& position : geometry.positions)
        position = matrix.Point(position);
    for (Vector3& normal : geometry.normals)
        normal = forNormals.Direction(normal).Normalized();
    for (Vector4& tangent : geometry.tangents) {
        const Vector3 along = matrix.Direction({tangent.x, tangent.y, tangent.z}).Normalized();
        // The sign in w tells which side the bitangent lies on, and mirroring swaps the sides.
        tangent = {along.x, along.y, along.z, mirrors ? -tangent.w : tangent.w};
    }
    if (!mirrors)
        return;
    // Mirroring also reverses the winding, so 0, 1, 2 becomes 0, 2, 1 to keep the front face in
    // front.
    for (std::vector<uint32_t>& part : geometry.parts)
        for (size_t first = 0; first < part.size(); first += 3)
            std::swap(part[first + 1], part[first + 2]);
}

// Takes the piece by value because its lists may be padded on the way.
void Append(Geometry& whole, Geometry piece)
{
    // Both counts are taken before joining, which lengthens the positions first.
    const size_t before = whole.positions.size();
    const size_t added = piece.positions.size();
    const auto join = [&]<class Value>(std::vector<Value>& to, std::vector<Value>& from) {
        if (to.empty() && from.empty())
            return;
        // Pads whichever side lacks the attribute. If 4 vertices without colours meet 3 with them,
        // 4 whites go in first and the list ends with 7. An attribute that both lack stays empty.
        to.resize(before, kFiller<Value>);
        from.resize(added, kFiller<Value>);
        to.insert(to.end(), from.begin(), from.end());
    };
    ForEachAttribute(join, whole, piece);

    // Gives an empty whole a part to fill. The piece's parts are merged into it, their indices
    // shifted: after 4 vertices, index 2 becomes 6.
    whole.parts.resize(1);
    for (const uint32_t index : AllIndices(piece))
        whole.parts[0].push_back(static_cast<uint32_t>(before) + index);
}

// Vertices at exactly the same position take the weights of the first one there, so a seam split
// by normals or uvs moves as one and does not open. Nothing happens without weights.
void ShareWeightsByPosition(Geometry& geometry)
{
    std::map<std::array<float, 3>, BoneWeights> firstAt;
    for (size_t vertex = 0; vertex < geometry.boneWeights.size(); ++vertex) {
        const auto [x, y, z] = geometry.positions[vertex];
        BoneWeights& weights = geometry.boneWeights[vertex];
        weights = firstAt.try_emplace({x, y, z}, weights).first->second;
    }
}

// Merges vertices whose attributes match byte for byte and drops those that no triangle uses. Two
// triangles of a quad with 6 separate vertices, two pairs of them equal, end with 4.
void Weld(Geometry& geometry)
{
    const std::vector<uint32_t> indices = AllIndices(geometry);
    // Without triangles no vertex is in use, so the lists are emptied directly.
    if (indices.empty())
        return ForEachAttribute([](auto& values) { values.clear(); }, geometry);

    const std::vector<meshopt_Stream> streams = StreamsOf(geometry);
    std::vector<uint32_t> newIndexOf(geometry.positions.size());
    const size_t count = meshopt_generateVertexRemapMulti(newIndexOf.data(), indices.data(), indices.size(),
                                                          newIndexOf.size(), streams.data(), streams.size());
    const auto gather = [&]<class Value>(std::vector<Value>& values) {
        if (values.empty())
            return;
        // Works in place and needs the old length, so the list is cut to the new count only
        // afterwards.
        meshopt_remapVertexBuffer(values.data(), values.data(), values.size(), sizeof(Value), newIndexOf.data());
        values.resize(count);
    };
    ForEachAttribute(gather, geometry);
    for (std::vector<uint32_t>& part : geometry.parts)
        for (uint32_t& index : part)
            index = newIndexOf[index];
}

// Reorders the triangles within each part so that the graphics card can reuse vertices it has just
// processed; the vertices stay where they are. Reuse goes by index, so running Weld first gives it
// more to share.
void OrderForVertexCache(Geometry& geometry)
{
    for (std::vector<uint32_t>& part : geometry.parts)
        meshopt_optimizeVertexCache(part.data(), part.data(), part.size(), geometry.positions.size());
}

} // namespace GeometryTools
