#include "client/ui/framework/DynamicImage.h"

#include "client/common/Localization.h"
#include "client/startup/AssetBundleLoader.h"
#include "engine/assets/Resources.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextureImage.h"

REGISTER_CLASS(DynamicImage);
REGISTER_CLASS(DynamicRawImage);

namespace {

std::string_view PathInResources(std::string_view projectPath)
{
    constexpr std::string_view kFolder = "/Resources/";
    const size_t folder = projectPath.find(kFolder);
    if (folder == std::string_view::npos)
        return "";
    const std::string_view file = projectPath.substr(folder + kFolder.size());
    return file.substr(0, file.rfind('.'));
}

} // namespace

void DynamicPicture::SetLoadSourceType(LoadSourceType source)
{
    if (std::exchange(m_LoadSourceType, source) != source)
        UpdatePicture();
}

void DynamicPicture::SetPictureName(const std::string& name)
{
    if (std::exchange(IsInBundles() ? m_Name_AB : m_Name_RS, name) != name)
        UpdatePicture();
}

void DynamicPicture::OnEnable()
{
    Display()->SetEnabled(true);
    UpdatePicture();
}

void DynamicPicture::OnUpdate()
{
    if (!m_shown)
        UpdatePicture();
}

void DynamicPicture::OnDisable()
{
    Display()->SetEnabled(false);
    Replace(nullptr);
}

void DynamicPicture::UpdatePicture()
{
    // Nothing would give back what a disabled one took.
    if (IsActiveAndEnabled() && !(m_Name_AB.empty() && m_Name_RS.empty()))
        Replace(LoadPicture());
}

Ref<Object> DynamicPicture::LoadPicture() const
{
    if (PictureName().empty())
        return nullptr;
    if (IsInBundles())
        return AssetBundleLoader::Load(m_Name_AB, Kind());
    return Resources::Load(PathInResources(m_Name_RS), Kind());
}

void DynamicPicture::Replace(Ref<Object> picture)
{
    m_shown = picture;
    Show(picture);
    // The new one is counted first, because it may be the old one.
    const Ref<Object> old = std::exchange(m_counted, IsInBundles() ? picture : nullptr);
    AssetBundleLoader::ReferenceCountIncrease(m_counted);
    AssetBundleLoader::ReferenceCountDecrease(old);
}

std::string DynamicImage::ProcessSpriteName(const std::string& name)
{
    return name.starts_with("Art/") ? Localization::Get(name) : name;
}

Ref<Image> DynamicImage::image()
{
    return Owner()->GetOrAddComponent<Image>();
}

AssetKind DynamicImage::Kind() const
{
    return AssetKind::Of<Sprite>();
}

Ref<Component> DynamicImage::Display()
{
    return image();
}

void DynamicImage::SetKeyColors(std::vector<std::pair<std::string, Color>> colors)
{
    m_keyColors = std::move(colors);
    UpdatePicture();
}

void DynamicImage::Show(Ref<Object> picture)
{
    const Ref<Sprite> sprite = picture.As<Sprite>();
    image()->SetSprite(nullptr);
    image()->SetOverrideSprite(sprite && !m_keyColors.empty() ? sprite->Recoloured(m_keyColors) : sprite);
}

Ref<TextureImage> DynamicRawImage::image()
{
    return Owner()->GetOrAddComponent<TextureImage>();
}

AssetKind DynamicRawImage::Kind() const
{
    return AssetKind::Of<Texture>();
}

Ref<Component> DynamicRawImage::Display()
{
    return image();
}

void DynamicRawImage::Show(Ref<Object> picture)
{
    image()->SetTexture(picture.As<Texture>());
}
