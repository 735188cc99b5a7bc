#pragma once

#include "client/Prelude.h"
#include "engine/ui/Graphic.h"

namespace engine {
class Sprite;
}

// Draws an emblem as one quad, whose vertices carry its three colours. It holds its two pictures while it is enabled.
class ClubIconImage : public Graphic {
public:
    // As it stands, a blank shield.
    struct Design {
        bool operator==(const Design&) const = default;

        std::string foregroundTextureName;
        std::string backgroundTextureName = "emblem_shape_shield";
        Color foregroundTint = Colors::kWhite;
        Color backgroundTint = Colors::kWhite;
        Color outlineColor = Colors::kWhite;
    };

    const Design& Shown() const { return m_design; }
    void Show(const Design&);

    Ref<Material> ShownMaterial() const override { return m_logoMaterial; }
    Ref<Texture> ShownTexture() const override { return m_backgroundTexture; }
    bool IsDrawn() const override { return static_cast<bool>(m_background); }
    void TakeUpMagnification(float) override;

private:
    void OnWake() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;
    void BuildMesh(VertexList&) override;

    void UpdateTexture();

    Design m_design;
    Ref<Sprite> m_foreground;
    Ref<Sprite> m_background;
    Ref<Texture> m_backgroundTexture;
    // Its own, since the symbol is the material's second texture.
    Ref<Material> m_logoMaterial;

    BOOST_DESCRIBE_CLASS(ClubIconImage, (Graphic), (), (), ())
};
