#pragma once

#include "engine/base/Event.h"
#include "engine/core/Component.h"
#include "engine/math/Matrix.h"
#include "engine/render/Material.h"

#include <boost/describe/enum.hpp>

#include <vector>

namespace engine {

// For enabled components on a camera's object. They are told in every frame, also without a window.
class CameraObserver {
public:
    virtual void OnBeforeImage() {}
    // Answers the material through which the finished image passes; none leaves it as it is.
    virtual Ref<Material> OnAfterImage() { return {}; }

protected:
    ~CameraObserver() = default;
};

// Looks along its forward axis; its scale does not count. It draws over the whole screen, or into its target.
class Camera : public Component {
public:
    enum class Clearing { SolidColor, DepthOnly };
    BOOST_DESCRIBE_NESTED_ENUM(Clearing, SolidColor, DepthOnly)

    static constexpr std::string_view kMainTag = "MainCamera";

    // The first live camera with the main tag; none if there is none.
    static Ref<Camera> Main();
    // The one whose notices are running.
    static Ref<Camera> Current();
    // Those that are active and enabled, in the order of drawing.
    static std::vector<Ref<Camera>> All();

    // Once in every frame, before the first camera.
    static Event<>& OnFrameBegin();
    // Before each camera's image.
    static Event<Ref<Camera>>& OnBeforeCull();

    // Of the target, or else of the screen.
    Vector2 PixelSize() const;
    // Real pixels for each of those.
    float Density() const;
    // (0, 0) is the bottom left; the top right is (1, 1) in the viewport and PixelSize() on the screen.
    // z is the distance along the forward axis, negative behind the camera.
    Vector3 WorldToViewport(Vector3) const;
    Vector3 WorldToScreen(Vector3) const;
    Vector3 ViewportToWorld(Vector3) const;
    Vector3 ScreenToWorld(Vector3) const;
    // Its place and axes, without scale.
    Matrix ViewToWorld() const;
    // Half the width and height of what is seen at that distance.
    Vector2 HalfViewAt(float distance) const;
    // How many pixels a unit of the world covers at that point, seen head-on; 0 outside the near and far planes.
    float PixelsPerUnitAt(Vector3) const;
    bool Sees(int layer) const;

    // One image into the target, with all its notices, also while the camera is off.
    void Render();
    // What the observers answered for the last image.
    const std::vector<Ref<Material>>& ImageEffects() const { return m_imageEffects; }
    // The global values as they stood for its last image: pixels are made later, when other cameras have set theirs.
    const ShaderValues& ShaderGlobals() const { return m_shaderGlobals; }

    // Vertical, in degrees.
    float fieldOfView = 60;
    // Above 0 there is no perspective, and this is half the height of the view.
    float flatSize = 0;
    float nearPlane = 0.3f;
    float farPlane = 1000;
    Clearing clearing = Clearing::SolidColor;
    Color clearColor = Colors::kBlack;
    // A higher one is drawn later.
    int order = 0;
    // One bit for each layer that it sees.
    int layerMask = -1;
    Ref<Texture> target;

private:
    friend class CameraList;

    void TakeImage(void (*draw)(Camera&));
    void OnEnable() override;
    void OnDisable() override;

    std::vector<Ref<Material>> m_imageEffects;
    ShaderValues m_shaderGlobals;

    BOOST_DESCRIBE_CLASS(Camera, (Component),
                         (fieldOfView, flatSize, nearPlane, farPlane, clearing, clearColor, order, layerMask, target),
                         (), ())
};

} // namespace engine
