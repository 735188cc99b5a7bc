/*
 * Keeps one table of shaders by name, which starts with the built-in ones and which Define adds
 * to.
 */
#include "engine/render/Shader.h"

#include "engine/base/OrderedMap.h"
#include "engine/core/Engine.h"

namespace engine {

namespace {

struct ShaderTable {
    // An entry that names no blending has the default, Alpha, so "Transparent" needs no field, and
    // "Decal", "Grey", "Emblem" and "Graded" are blended too.
    OrderedMap<std::string, Shader> byName{
        {"Lit", {.lit = true, .blending = Blending::Opaque}},
        {"Outlined", {.lit = true, .blending = Blending::Opaque, .outlined = true}},
        {"Unlit", {.blending = Blending::Opaque}},
        {"Transparent", {}},
        {"Decal", {.decal = true}},
        {"Additive", {.blending = Blending::Additive}},
        {"Grey", {.grey = true}},
        {"Emblem", {.emblem = true}},
        {"Graded", {.graded = true}},
    };
};

} // namespace

const Shader* Shader::Find(std::string_view name)
{
    return Service<ShaderTable>().byName.Find(name);
}

void Shader::Define(std::string_view name, Shader shader)
{
    Service<ShaderTable>().byName.Set(name, std::move(shader));
}

} // namespace engine
