#pragma once

#include "engine/core/RectTransform.h"

#include <boost/describe/enum.hpp>

#include <optional>

namespace engine {

template<class T>
class Marks;
class Camera;

// Overlay: covers the screen, and world units are screen pixels. Camera: covers the camera's view at some distance.
// World: stays where its transform puts it.
BOOST_DEFINE_ENUM_CLASS(CanvasMode, Overlay, Camera, World)

// Draws the graphics on its object and below, and lets them be touched; a disabled one does neither. Mode, camera and
// scale are those of the outermost canvas, which also sets its own rectangle unless it stands in the world.
class Canvas : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The nearest one on the object or above it, enabled or not.
    static Ref<Canvas> Above(const SceneObject&);
    // Scalers, layout and meshes, inside the call.
    static void UpdateAll();

    Ref<Canvas> Root() const;

    // Higher is on top. Without an order of its own a canvas has that of the canvas above it, or 0.
    int SortOrder() const;
    void SetSortOrder(int order) { m_sortOrder = order; }
    // With one it also escapes the masks above it.
    bool HasOwnSortOrder() const { return m_sortOrder.has_value(); }

    // A canvas in camera mode that has no camera is an overlay.
    CanvasMode Mode() const;
    void SetMode(CanvasMode mode) { m_mode = mode; }
    // Empty for an overlay; the main camera for a canvas in the world that names none.
    Ref<Camera> GetCamera() const;
    void SetCamera(Ref<Camera> camera) { m_camera = camera; }

    // Screen pixels for each reference unit.
    float Scale() const { return Root()->m_scale; }
    float ReferencePixelsPerUnit() const { return Root()->m_referencePixelsPerUnit; }

    // Whether vertices keep more than their first texture coordinates, here and in the canvases below.
    bool HasExtraChannels() const;
    void SetExtraChannels(bool);

    // Takes up the size of the screen and the scaler's scale. The canvas step does it for every enabled canvas.
    void FitToScreen();

    static void MarkFields(Marks<Canvas>&);

protected:
    void OnWake() override { FitToScreen(); }
    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<Canvas> Outer() const;
    void MarkMeshes();

    std::optional<int> m_sortOrder;
    CanvasMode m_mode = CanvasMode::Overlay;
    Ref<Camera> m_camera;
    float m_cameraDistance = 100;
    float m_referencePixelsPerUnit = 100;
    bool m_extraChannels = false;

    float m_scale = 1;

    BOOST_DESCRIBE_CLASS(Canvas, (Component), (), (),
                         (m_sortOrder, m_mode, m_camera, m_cameraDistance, m_referencePixelsPerUnit, m_extraChannels))
};

// Between the screen, in pixels from the bottom left, and an element, whatever the mode of its canvas.
Vector2 LocalToScreen(const Transform&, Vector2 localPoint);
// None when the element is seen edge-on, is scaled to nothing or lies behind the camera.
std::optional<Vector2> ScreenToLocal(const Transform&, Vector2 screenPoint);

} // namespace engine
