#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/render/Texture.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// What shaders read, by name. A value that was never set is zero or none.
class ShaderValues {
public:
    Color GetColor(std::string_view name) const { return m_colors.ValueOr(name, {}); }
    float GetFloat(std::string_view name) const { return m_floats.ValueOr(name, 0); }
    Vector4 GetVector(std::string_view name) const { return m_vectors.ValueOr(name, {}); }
    Ref<Texture> GetTexture(std::string_view name) const { return m_textures.ValueOr(name, {}); }
    Vector2 GetOffset(std::string_view texture) const { return m_offsets.ValueOr(texture, {}); }
    bool HasKeyword(std::string_view keyword) const { return m_keywords.ValueOr(keyword, false); }
    // Whether a colour, float, vector or texture of that name was set.
    bool Has(std::string_view name) const;

    void SetColor(std::string_view name, Color value) { m_colors.Set(name, value); }
    void SetFloat(std::string_view name, float value) { m_floats.Set(name, value); }
    void SetVector(std::string_view name, Vector4 value) { m_vectors.Set(name, value); }
    void SetTexture(std::string_view name, Ref<Texture> value) { m_textures.Set(name, value); }
    void SetOffset(std::string_view texture, Vector2 value) { m_offsets.Set(texture, value); }
    void SetKeyword(std::string_view keyword, bool on) { m_keywords.Set(keyword, on); }

private:
    OrderedMap<std::string, Color> m_colors;
    OrderedMap<std::string, float> m_floats;
    OrderedMap<std::string, Vector4> m_vectors;
    OrderedMap<std::string, Ref<Texture>> m_textures;
    OrderedMap<std::string, Vector2> m_offsets;
    OrderedMap<std::string, bool> m_keywords;

    BOOST_DESCRIBE_CLASS(ShaderValues, (), (), (), (m_colors, m_floats, m_vectors, m_textures, m_offsets, m_keywords))
};

// The values that all shaders see.
ShaderValues& GlobalShaderValues();

// A shader's name with its values. Any name will do: one that nobody knows is drawn plainly.
class Material : public Asset, public ShaderValues {
public:
    static constexpr std::string_view kMainColor = "_Color";
    static constexpr std::string_view kMainTexture = "_MainTex";
    static constexpr std::string_view kEmission = "_EmissionColor";
    static constexpr std::string_view kSecondTexture = "_SecondTex";
    static constexpr std::string_view kOutlineColor = "_OutlineColor";
    // Above 0, a bright band sweeps over it again and again.
    static constexpr std::string_view kSheen = "_SheenEnabled";

    Material() = default;
    // Named after the shader.
    explicit Material(std::string shaderName);

    // Of the same name, with values of its own.
    Ref<Material> Copy() const;

    // White until it is set.
    Color MainColor() const { return Has(kMainColor) ? GetColor(kMainColor) : Colors::kWhite; }
    void SetMainColor(Color value) { SetColor(kMainColor, value); }
    Ref<Texture> MainTexture() const { return GetTexture(kMainTexture); }
    void SetMainTexture(Ref<Texture> value) { SetTexture(kMainTexture, value); }

    // Shader.h lists the built-in ones. Empty: the usual one of whatever is drawn.
    std::string shader;

private:
    friend class OwnMaterials;

    bool m_isOwned = false;

    BOOST_DESCRIBE_CLASS(Material, (Asset, ShaderValues), (shader), (), ())
};

// The copies that one component has made in order to write to them.
class OwnMaterials {
public:
    // The material itself if it is one of them; otherwise a new copy, or for none a plain material.
    Ref<Material> ToWrite(Ref<Material>);
    // A shared material itself, but a copy of one that another component writes to and takes along in the end.
    Ref<Material> ToKeep(Ref<Material>);
    void DestroyAll();

private:
    std::vector<Ref<Material>> m_copies;
};

} // namespace engine
