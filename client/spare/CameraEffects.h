#pragma once

#include "client/Prelude.h"
#include "engine/render/Camera.h"

// Components for a camera's object. The names of the values that they set are the shaders' interface.

// Fog that thins out with height.
class ExponentialFog : public Component, public CameraObserver {
public:
    bool UseExponentialFog = true;
    float Density = 0.002f;
    float MinOpacity = 1;
    float Height = 1;
    float HeightFogFalloff = 1;
    float StartDistance = 1;
    float DistanceFogFalloff = 1;
    Color FogColor;
    float DirectionalInscatteringStartDistance = 1;
    float DirectionalInscatteringDistanceFalloff = 1;
    float DirectionalInscatteringSourceRadius = 1;
    Color DirectionalInscatteringColor;
    // Only kept.
    std::string PostShader;
    Ref<Material> PostMaterial;

private:
    void OnBeforeImage() override;

    BOOST_DESCRIBE_CLASS(ExponentialFog, (Component),
                         (UseExponentialFog, Density, MinOpacity, Height, HeightFogFalloff, StartDistance,
                          DistanceFogFalloff, FogColor, DirectionalInscatteringStartDistance,
                          DirectionalInscatteringDistanceFalloff, DirectionalInscatteringSourceRadius,
                          DirectionalInscatteringColor, PostShader, PostMaterial),
                         (), ())
};

// Colour grading and vignette in one pass over the finished image.
class VantorFastPostProcess : public Component, public CameraObserver {
public:
    // Off, the image passes unchanged, without the vignette too.
    bool useColorGrading = true;
    Ref<Texture> ColorGradingTexture;
    float vignetteMin = 0.5f;
    float vignetteMax = 1;
    Color vignetteColor = Colors::kBlack;
    float vignetteTopFade = 0;

private:
    void OnWake() override;
    Ref<Material> OnAfterImage() override;
    void OnDestroy() override;

    Ref<Material> m_material;

    BOOST_DESCRIBE_CLASS(VantorFastPostProcess, (Component),
                         (useColorGrading, ColorGradingTexture, vignetteMin, vignetteMax, vignetteColor,
                          vignetteTopFade),
                         (), ())
};

// Sizes the camera's target after the screen, unless something has been drawn into it already.
class RenderTargetScaler : public Component {
public:
    float rtScale = 1;
    // The target keeps its own shape, and only its height follows the screen.
    bool maintainAspectRatio = true;

private:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(RenderTargetScaler, (Component), (rtScale, maintainAspectRatio), (), ())
};
