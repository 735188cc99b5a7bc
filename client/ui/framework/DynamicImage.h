#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"

namespace engine {
class Image;
class TextureImage;
struct AssetKind;
} // namespace engine

// Shows a picture that is known by its name. It loads it while it is enabled, tries again in every frame in which it
// has none, and gives it back when another takes its place. Colour, fill and shape are the settings of the image beside
// it, where the theme's looks put them.
class DynamicPicture : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // In the bundles a picture has a plain name; in the resources a path, "Assets/Resources/common/art/coin.svg".
    enum class LoadSourceType { ASSET_BUNDLE, RESOURCES_FOLDER };
    BOOST_DESCRIBE_NESTED_ENUM(LoadSourceType, ASSET_BUNDLE, RESOURCES_FOLDER)

    // Each source keeps its own name.
    LoadSourceType loadSourceType() const { return m_LoadSourceType; }
    void SetLoadSourceType(LoadSourceType);

protected:
    const std::string& PictureName() const { return IsInBundles() ? m_Name_AB : m_Name_RS; }
    // Without a name for either source, the image keeps what it shows.
    void SetPictureName(const std::string&);
    void UpdatePicture();

private:
    virtual AssetKind Kind() const = 0;
    virtual Ref<Component> Display() = 0;
    virtual void Show(Ref<Object> picture) = 0;

    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

    bool IsInBundles() const { return m_LoadSourceType == LoadSourceType::ASSET_BUNDLE; }
    Ref<Object> LoadPicture() const;
    void Replace(Ref<Object> picture);

    LoadSourceType m_LoadSourceType = LoadSourceType::ASSET_BUNDLE;
    std::string m_Name_AB;
    std::string m_Name_RS;
    Ref<Object> m_shown;
    // The shown picture, if it came from the bundles, whose loader counts it.
    Ref<Object> m_counted;

    BOOST_DESCRIBE_CLASS(DynamicPicture, (Component), (), (), (m_LoadSourceType, m_Name_AB, m_Name_RS))
};

// A sprite: {"look": "Icon", "DynamicImage": {}}, or "DynamicImage": "crate_free" to begin with one.
class DynamicImage : public DynamicPicture {
public:
    static constexpr auto kMainField = "Name_AB";

    // A name that begins with "Art/" is a term, whose text is the sprite's name in the current language.
    static std::string ProcessSpriteName(const std::string& name);

    const std::string& spriteName() const { return PictureName(); }
    void SetSpriteName(const std::string& name) { SetPictureName(ProcessSpriteName(name)); }
    // For this picture and those that follow. Each must be a recipe with these keys (Sprite::Recoloured).
    void SetKeyColors(std::vector<std::pair<std::string, Color>>);

    // That of the own object, which gets one if it has none.
    Ref<Image> image();

private:
    AssetKind Kind() const override;
    Ref<Component> Display() override;
    void Show(Ref<Object>) override;

    std::vector<std::pair<std::string, Color>> m_keyColors;

    BOOST_DESCRIBE_CLASS(DynamicImage, (DynamicPicture), (), (), ())
};

// A whole texture. Drawn art has none: show that with a DynamicImage.
class DynamicRawImage : public DynamicPicture {
public:
    static constexpr auto kMainField = "Name_AB";

    const std::string& textureName() const { return PictureName(); }
    void SetTextureName(const std::string& name) { SetPictureName(name); }

    Ref<TextureImage> image();

private:
    AssetKind Kind() const override;
    Ref<Component> Display() override;
    void Show(Ref<Object>) override;

    BOOST_DESCRIBE_CLASS(DynamicRawImage, (DynamicPicture), (), (), ())
};
