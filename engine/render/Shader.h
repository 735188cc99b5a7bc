#pragma once

#include <string>
#include <string_view>

namespace engine {

enum class Blending { Opaque, Alpha, Additive };

// What a shader's name means to the drawing. Built in are "Lit", "Outlined", "Unlit", "Transparent", "Decal",
// "Additive", "Grey", "Emblem" and "Graded". In space all of them take vertex colours, emission, sheen and fog.
struct Shader {
    // Among the global values. The keyword switches the fog on; the width is in pixels of the screen.
    static constexpr std::string_view kFog = "USE_FOG";
    static constexpr std::string_view kOutlineWidth = "_OutlinePixelWidth";

    // Null for a name that nobody has defined.
    static const Shader* Find(std::string_view name);
    // Holds for the rest of the run.
    static void Define(std::string_view name, Shader);

    bool lit = false;
    // Only what is opaque hides what lies behind it, and only that has an invisible back.
    Blending blending = Blending::Alpha;
    bool grey = false;
    // Lies flat on a solid. Decals are drawn before all else that is blended, each over the earlier ones: by their
    // renderers' order, then as they stand in the tree and in their mesh. So they need no gaps between them.
    bool decal = false;
    // An opaque solid has a line of its material's outline colour around it.
    bool outlined = false;
    // On a canvas with extra channels: the graphic's texture, and the material's second texture over it. What is white
    // in the first takes the vertex colour, and in the second the tangent. What is black in either takes the normal,
    // with the first value of the second texture coordinates as its alpha. What is blue stays as it is. Textures shown
    // far smaller than they are look jagged: take both from vector sprites, with `TextureAt` in each
    // `TakeUpMagnification`.
    bool emblem = false;
    // As a camera's image effect. "_uLUTTexture" looks colours up in a row of n squares of n pixels: red runs to the
    // right, green upwards, and blue from square to square. "_VinColor" then comes in between the distances "_VinMin"
    // and "_VinMax" from the middle, where a corner is at 1; "_VinTopFade" is the share that the top edge is spared.
    bool graded = false;
    // The name of a global texture, which then covers the camera's whole view in place of the mesh.
    std::string backdrop;
};

} // namespace engine
