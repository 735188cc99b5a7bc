#pragma once

#include "client/Prelude.h"
#include "engine/render/Mesh.h"

// The steps of MeshOptimizer that are about vertices and indices alone.
namespace GeometryTools {

// Raises an ArgumentError for a stray index, a broken triangle or an attribute of the wrong length. The other steps
// rely on it.
void Check(const Geometry&);

// Mirrored triangles keep their front.
void Place(Geometry&, const Matrix&);
// All its parts go into the one part of the whole. An attribute that only one of the two has is filled up.
void Append(Geometry& whole, Geometry piece);
// Vertices at exactly the same place get the weights of the first of them, so that seams stay closed.
void ShareWeightsByPosition(Geometry&);
// Drops the vertices that no triangle uses and those that repeat another exactly. The rest come in the order of use.
void Weld(Geometry&);
void OrderForVertexCache(Geometry&);

} // namespace GeometryTools
