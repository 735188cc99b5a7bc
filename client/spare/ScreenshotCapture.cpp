/*
 * Renders the scene camera into a texture on request and shows that texture on a plane parented to
 * this object. The first capture makes the texture and the plane, and later ones only render into
 * them again. `capture` is tested before each image and cleared once the picture is taken.
 */
#include "client/spare/ScreenshotCapture.h"

#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/device/Screen.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Shader.h"

REGISTER_CLASS(ScreenshotCapture);

namespace {

constexpr const char* kShader = "Hidden/ScreenshotDisplay";
constexpr const char* kGlobalTexture = "_ScreenshotTex";

} // namespace

Ref<Mesh> ScreenshotCapture::CreatePlane()
{
    // The two triangles share the diagonal from corner 0 to corner 2.
    Geometry plane{.positions = {{-1, -1, 0}, {1, -1, 0}, {1, 1, 0}, {-1, 1, 0}}, .parts = {{0, 1, 2, 0, 2, 3}}};
    return CreateAsset<Mesh>("ScreenshotPlaneMesh", std::move(plane));
}

void ScreenshotCapture::OnWake()
{
    // With its object switched off, the scene camera draws only when TakePicture calls Render.
    // Camera3D must be set before this wakes.
    Camera3D->Owner()->SetActive(false);
    GetComponent<Camera>()->clearing = Camera::Clearing::SolidColor;
}

void ScreenshotCapture::OnBeforeImage()
{
    if (!capture)
        return;
    if (!SSTex) {
        // The size is that of the screen at the first capture, and later captures keep it.
        SSTex = CreateAsset<Texture>(Screen::Width(), Screen::Height());
        m_ownAssets.push_back(SSTex);
    }
    if (!ScreenshotPlane)
        MakePlaneObject();
    TakePicture();
    GlobalShaderValues().SetTexture(kGlobalTexture, SSTex);
    capture = false;
}

void ScreenshotCapture::MakePlaneObject()
{
    // Defined first, because the material below asks for the shader by name.
    Shader::Define(kShader, {.blending = Blending::Opaque, .backdrop = kGlobalTexture});
    const Ref<Mesh> mesh = CreatePlane();
    const Ref<Material> material = CreateAsset<Material>(kShader);
    m_ownAssets.insert(m_ownAssets.end(), {mesh, material});

    ScreenshotPlane = SceneObject::Create("ScreenshotPlane", Owner());
    ScreenshotPlane->GetTransform()->SetLocalPosition({0, 0, 2});
    const Ref<MeshRenderer> renderer = ScreenshotPlane->AddComponent<MeshRenderer>();
    renderer->SetMesh(mesh);
    renderer->SetMaterial(material);
}

// The plane covers the view of any camera that sees it, so it must not be in its own picture.
void ScreenshotCapture::TakePicture()
{
    const Ref<Texture> usualTarget = std::exchange(Camera3D->target, SSTex);
    ScreenshotPlane->SetActive(false);
    Camera3D->Render();
    ScreenshotPlane->SetActive(true);
    Camera3D->target = usualTarget;
}

void ScreenshotCapture::OnDestroy()
{
    // An asset may already be gone by now, so each is tested first.
    for (const Ref<Asset>& asset : m_ownAssets)
        if (asset)
            asset->Destroy();
}
