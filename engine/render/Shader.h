#pragma once

#include <string>
#include <string_view>

namespace engine {

enum class Blending { Opaque, Alpha, Additive };

// What a shader's name means to the drawing. Built in are "Lit", "Unlit", "Transparent", "Additive" and "Grey".
struct Shader {
    // Null for a name that nobody has defined.
    static const Shader* Find(std::string_view name);
    // Holds for the rest of the run.
    static void Define(std::string_view name, Shader);

    bool lit = false;
    // Only what is opaque hides what lies behind it, and only that has an invisible back.
    Blending blending = Blending::Alpha;
    bool grey = false;
    // The name of a global texture, which then covers the camera's whole view in place of the mesh.
    std::string backdrop;
};

} // namespace engine
