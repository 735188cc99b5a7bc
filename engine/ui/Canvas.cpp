/*
 * Finds the canvas an element belongs to, sizes the outermost one to the screen or its camera's
 * view, and converts points between screen and element. Nested canvases look upwards through Outer
 * and Root for camera, mode and scale, so only the root's own fields count for these. FitToScreen
 * runs on waking, on enabling and from the canvas step, and marks the meshes below when the scale
 * has changed. The two conversions go through world space, with or without a camera.
 */
#include "engine/ui/Canvas.h"

#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/InputScript.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/CanvasStep.h"
#include "engine/ui/EnabledComponents.h"
#include "engine/ui/Graphic.h"

#include <utility>

namespace engine {

REGISTER_CLASS(Canvas);

namespace {

const InputScript::Projection kScriptedTaps{&LocalToScreen};

// Writes only what differs: every write makes the whole tree forget its matrices.
void PlaceRoot(RectTransform& rect, Vector2 size, Vector3 position, Quaternion rotation, float scale)
{
    if (rect.LocalScale() != Vector3{scale, scale, scale})
        rect.SetLocalScale({scale, scale, scale});
    if (rect.Rotation() != rotation)
        rect.SetRotation(rotation);
    if (rect.Position() != position)
        rect.SetPosition(position);
    // The position must be set before, as it is read back here as the anchored one.
    if (rect.GetRect() != Rect{size / -2, size})
        rect.SetValues({.anchoredPosition = rect.LocalPosition().XY(), .sizeDelta = size});
}

Ref<Camera> CameraOf(const Transform& element)
{
    const Ref<Canvas> canvas = Canvas::Above(*element.Owner());
    return canvas ? canvas->GetCamera() : nullptr;
}

} // namespace

void Canvas::MarkFields(Marks<Canvas>& marks)
{
    marks[&Canvas::m_camera].EmptyByDefault();
}

Ref<Canvas> Canvas::Above(const SceneObject& start)
{
    for (const SceneObject* object = &start; object; object = object->Parent().Get())
        for (Component* component : object->ComponentList().subspan(1))
            if (Canvas* canvas = ComponentAs<Canvas>(*component))
                return canvas;
    return {};
}

void Canvas::UpdateAll()
{
    Service<CanvasStep>().Run();
}

Ref<Canvas> Canvas::Outer() const
{
    // Starting at the parent keeps a canvas from finding itself, which would send Root round for
    // ever.
    const Ref<SceneObject> parent = Owner()->Parent();
    return parent ? Above(*parent) : nullptr;
}

Ref<Canvas> Canvas::Root() const
{
    const Ref<Canvas> outer = Outer();
    return outer ? outer->Root() : const_cast<Canvas*>(this);
}

int Canvas::SortOrder() const
{
    if (m_sortOrder)
        return *m_sortOrder;
    const Ref<Canvas> outer = Outer();
    return outer ? outer->SortOrder() : 0;
}

CanvasMode Canvas::Mode() const
{
    const Canvas& root = *Root();
    return root.m_mode == CanvasMode::Camera && !root.m_camera ? CanvasMode::Overlay : root.m_mode;
}

Ref<Camera> Canvas::GetCamera() const
{
    if (Mode() == CanvasMode::Overlay)
        return {};
    const Ref<Camera> own = Root()->m_camera;
    return own ? own : Camera::Main();
}

bool Canvas::HasExtraChannels() const
{
    if (m_extraChannels)
        return true;
    const Ref<Canvas> outer = Outer();
    return outer && outer->HasExtraChannels();
}

void Canvas::SetExtraChannels(bool on)
{
    if (std::exchange(m_extraChannels, on) != on)
        MarkMeshes();
}

void Canvas::FitToScreen()
{
    const Ref<RectTransform> rect = Owner()->GetRectTransform();
    if (!rect || Outer() || m_mode == CanvasMode::World)
        return;

    const Ref<Camera> camera = GetCamera();
    const Vector2 pixels = camera ? camera->PixelSize() : Screen::Size();
    CanvasScaler* scaler = FirstEnabled<CanvasScaler>(*Owner());
    const float scale = scaler ? scaler->ChooseScale(pixels) : 1;
    if (std::exchange(m_scale, scale) != scale)
        MarkMeshes();

    const Vector2 size = pixels / scale;
    // An overlay's rectangle is centred on the screen. With 540 by 960 pixels and a scale of 0.5
    // it is 1080 by 1920 units.
    if (!camera)
        return PlaceRoot(*rect, size, WithZ(pixels / 2), {}, scale);
    const Transform& eye = *camera->GetTransform();
    // The scale makes the rectangle's height fill the view at that distance: a half view of 5 and
    // a height of 1920 give 10 / 1920.
    PlaceRoot(*rect, size, eye.Position() + eye.Forward() * m_cameraDistance, eye.Rotation(),
              2 * camera->HalfViewAt(m_cameraDistance).y / size.y);
}

void Canvas::MarkMeshes()
{
    for (const Ref<Graphic>& graphic : Owner()->GetComponentsInChildren<Graphic>())
        graphic->MarkMesh();
}

void Canvas::OnEnable()
{
    Service<CanvasStep>().enabledCanvases.push_back(this);
    FitToScreen();
}

void Canvas::OnDisable()
{
    std::erase(Service<CanvasStep>().enabledCanvases, this);
}

Vector2 LocalToScreen(const Transform& element, Vector2 localPoint)
{
    const Vector3 world = element.PointToWorld(WithZ(localPoint));
    const Ref<Camera> camera = CameraOf(element);
    return (camera ? camera->WorldToScreen(world) : world).XY();
}

std::optional<Vector2> ScreenToLocal(const Transform& element, Vector2 screenPoint)
{
    const Ref<Camera> camera = CameraOf(element);
    const Vector3 eye = camera ? camera->ScreenToWorld(WithZ(screenPoint, 0)) : WithZ(screenPoint);
    const Vector3 sight = camera ? camera->ScreenToWorld(WithZ(screenPoint, 1)) - eye : kForward;

    const Matrix& plane = element.LocalToWorld();
    // Not normalised: its length is the area spanned by the two axes, which is 0 for an element
    // scaled to nothing.
    const Vector3 normal = Cross(plane.xAxis, plane.yAxis);
    const float area = normal.LengthSquared();
    if (area == 0 || Dot(sight, normal) == 0)
        return {};
    // In lengths of sight, not in world units; below 0 the plane is met behind the eye. An overlay
    // has no eye, so there either sign will do.
    const float distance = Dot(plane.origin - eye, normal) / Dot(sight, normal);
    if (camera && distance < 0)
        return {};

    const Vector3 onPlane = eye + sight * distance - plane.origin;
    // Crossing with one axis cancels its share, and dividing by the squared normal undoes the
    // scale, even for skewed axes. With axes of length 2 along x and y, a point at 6, 4 from the
    // origin gives 48 / 16 = 3 and 32 / 16 = 2.
    return Vector2{Dot(Cross(onPlane, plane.yAxis), normal), Dot(Cross(plane.xAxis, onPlane), normal)} / area;
}

} // namespace engine
