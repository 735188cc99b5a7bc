#include "client/ui/social/clubs/ClubIconImage.h"

#include "client/startup/AssetBundleLoader.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"
#include "engine/render/Shader.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Canvas.h"

REGISTER_CLASS(ClubIconImage);

namespace {

constexpr auto kShader = "Hidden/UI/ClubLogo";

void Hold(Ref<Sprite>& held, const std::string& name)
{
    const Ref<Sprite> old = std::exchange(held, name.empty() ? nullptr : AssetBundleLoader::Load<Sprite>(name));
    // The new one is counted first, because it may be the old one.
    AssetBundleLoader::ReferenceCountIncrease(held);
    AssetBundleLoader::ReferenceCountDecrease(old);
}

} // namespace

void ClubIconImage::Show(const Design& design)
{
    if (SetAndMarkMesh(m_design, design) && IsActiveAndEnabled())
        UpdateTexture();
}

void ClubIconImage::OnWake()
{
    Shader::Define(kShader, {.emblem = true});
    m_logoMaterial = CreateAsset<Material>(kShader);
}

void ClubIconImage::OnEnable()
{
    Graphic::OnEnable();
    UpdateTexture();
}

void ClubIconImage::OnUpdate()
{
    if (const Ref<Canvas> canvas = GetCanvas(); canvas && !canvas->HasExtraChannels())
        canvas->SetExtraChannels(true);
    if (!m_background || (!m_foreground && !m_design.foregroundTextureName.empty()))
        UpdateTexture();
}

void ClubIconImage::OnDisable()
{
    Graphic::OnDisable();
    Hold(m_foreground, "");
    Hold(m_background, "");
}

void ClubIconImage::OnDestroy()
{
    if (m_logoMaterial)
        m_logoMaterial->Destroy();
}

void ClubIconImage::UpdateTexture()
{
    if (!AssetBundleLoader::Instance())
        return;
    Hold(m_foreground, m_design.foregroundTextureName);
    Hold(m_background, m_design.backgroundTextureName);
}

void ClubIconImage::TakeUpMagnification(float magnification)
{
    const Vector2 pixels = PixelRect().size * GetCanvas()->Scale() * magnification;
    m_backgroundTexture = m_background ? m_background->TextureAt(pixels) : nullptr;
    m_logoMaterial->SetTexture(Material::kSecondTexture, m_foreground ? m_foreground->TextureAt(pixels) : nullptr);
}

void ClubIconImage::BuildMesh(VertexList& mesh)
{
    const Color symbol = m_design.foregroundTint;
    const Color outline = m_design.outlineColor;
    mesh.AddQuad(PixelRect(), m_design.backgroundTint);
    for (Vertex& vertex : mesh.vertices) {
        vertex.normal = {outline.r, outline.g, outline.b};
        vertex.uv2 = {outline.a, 1, 0, 0};
        vertex.tangent = {symbol.r, symbol.g, symbol.b, symbol.a};
    }
}
