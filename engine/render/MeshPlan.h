#pragma once

#include "engine/render/Mesh.h"

#include <optional>
#include <string>

// A ".mesh" file says what a mesh is made of, in JSON with comments. Its top is a part, or has "meshes" with a part
// under each name; those are then found as "Player#Hat".
//
//     {"keys": {"main": "@blue"}, "parts": [
//       {"box": [2, 0.1, 1], "color": "main", "top": "@white 30%"},
//       {"ball": 0.1, "position": [0, 0, 3], "arc": [-30, 30], "count": 9, "anyColor": ["@sun", "@coral"]}]}
//
// Only at the top:
//     "keys"       colours by name, which a renderer's materials can replace (MeshRenderer.h)
//     "bones"      the place of each joint by name, in the order of a skinned renderer's bones
//
// A part is one of these:
//     "parts"      a group
//     "box"        its size
//     "ball"       one radius or three; "dome" is its upper half
//     "lathe"      [[radius, height], ...] turned about y, with the solid on the left of the way; "angles": [from, to]
//     "sweep"      a path [[x, y, z], ...] for its "section": a radius, [width, height], or corners counter-clockwise
//     "flat"       corners [x, z] on the ground, among which [x, z, x radius, z radius, from, to] is an arc. When
//                  convex, it can be cut into "diamonds" of that width: two colours make a chequer, three make
//                  crossing stripes
// Angles about y count from +z towards +x.
//
// It is placed by "scale", "rotation" and "position", and then repeated:
//     "places"     at each of these points
//     "line"       [from, to], or "arc": [from, to] in degrees about y; "count" times, ends included
//     "gaps"       the share of copies that are left out
//     "jitter"     how far each may stray along the axes; "vary" is the share by which it may be larger or smaller
//     "mirror"     and all that again at -x, where it follows the bone at the mirrored joint
// Chance gives the same mesh every time.
//
// These hold for the parts of a group too:
//     "color"      a key, "@sun" or "#FFC629"; "main + @ink 20%" lays one over another. Copies take a list in turn
//     "anyColor"   a list, from which each copy draws one
//     "top"        is laid over the colour more and more towards each shape's top; "middle" towards its upright axis
//     "sides"      of what is round; "faceted" shows them
//     "material"   the index of the one that draws it
//     "bone"       the one that it follows, rigidly
namespace engine {

// What such a file says. Reading it is cheap, and finds every fault.
class MeshPlan {
public:
    struct Key {
        std::string name;
        Color color;
    };

    struct Bone {
        std::string name;
        Vector3 joint;
    };

    // With a key, the colour multiplies that of the key.
    struct Coat {
        std::optional<size_t> key;
        Color color;
    };

    // From the bottom up.
    using Paint = std::vector<Coat>;

    // What a group hands down.
    struct Finish {
        Paint top;
        Paint middle;
        int sides = 12;
        bool faceted = false;
        int material = 0;
        int bone = 0;
    };

    enum class Shape { Group, Box, Ball, Dome, Lathe, Sweep, Flat };

    struct Part {
        Shape shape = Shape::Group;
        std::vector<Part> parts;
        // Of a box, a ball or a dome; of a sweep without corners, x is the radius.
        Vector3 size;
        std::vector<Vector2> corners;
        std::vector<Vector3> path;
        Vector2 angles{-180, 180};
        float diamonds = 0;

        Matrix placement;
        std::vector<Matrix> copies{Matrix{}};
        float gaps = 0;
        Vector3 jitter;
        float vary = 0;
        bool mirror = false;

        // Empty: that of its group.
        std::vector<Paint> paints;
        bool anyPaint = false;
        Finish finish;
    };

    // With one colour for each key.
    Geometry Build(const std::vector<Color>& keyColors) const;

    std::vector<Key> keys;
    std::vector<Bone> bones;
    Part whole;
};

} // namespace engine
