#include "engine/render/Camera.h"

#include "engine/base/Lists.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/Listeners.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/device/Screen.h"
#include "engine/render/Painter.h"

#include <algorithm>
#include <utility>

namespace engine {

REGISTER_CLASS(Camera);

class CameraList {
public:
    CameraList()
    {
        Engine::Current().Join(FrameStep::Cameras, [this] { RunFrame(); });
    }

    // In the order of enabling.
    std::vector<Ref<Camera>> live;
    Ref<Camera> current;
    Event<> onFrameBegin;
    Event<Ref<Camera>> onBeforeCull;

private:
    // The pixels are left to whoever shows the frame: a run that nobody looks at draws nothing.
    void RunFrame()
    {
        onFrameBegin.CallGuarded();
        for (const Ref<Camera>& camera : Camera::All())
            if (camera && camera->IsActiveAndEnabled())
                camera->TakeImage([](Camera& self) {
                    if (self.target && !self.target->HasPixels())
                        self.target->Fill(self.clearColor);
                });
    }
};

Ref<Camera> Camera::Main()
{
    for (const Ref<Camera>& camera : Service<CameraList>().live)
        if (camera->Owner()->tag == kMainTag)
            return camera;
    return {};
}

Ref<Camera> Camera::Current()
{
    return Service<CameraList>().current;
}

std::vector<Ref<Camera>> Camera::All()
{
    std::vector<Ref<Camera>> cameras = Service<CameraList>().live;
    std::ranges::stable_sort(cameras, {}, [](const Ref<Camera>& camera) { return camera->order; });
    return cameras;
}

Event<>& Camera::OnFrameBegin()
{
    return Service<CameraList>().onFrameBegin;
}

Event<Ref<Camera>>& Camera::OnBeforeCull()
{
    return Service<CameraList>().onBeforeCull;
}

Vector2 Camera::PixelSize() const
{
    return target ? target->Size() : Screen::Size();
}

Vector3 Camera::WorldToViewport(Vector3 world) const
{
    const Vector3 seen = ViewToWorld().Inverse().Point(world);
    const Vector2 half = HalfViewAt(seen.z);
    // In the camera's own plane a point has no image.
    const Vector2 fromCenter = half.y == 0 ? Vector2{} : seen.XY() / half;
    return WithZ((fromCenter + Vector2{1, 1}) / 2, seen.z);
}

Vector3 Camera::WorldToScreen(Vector3 world) const
{
    return WorldToViewport(world) * WithZ(PixelSize(), 1);
}

Vector3 Camera::ViewportToWorld(Vector3 viewport) const
{
    const Vector2 fromCenter = viewport.XY() * 2 - Vector2{1, 1};
    return ViewToWorld().Point(WithZ(fromCenter * HalfViewAt(viewport.z), viewport.z));
}

Vector3 Camera::ScreenToWorld(Vector3 screen) const
{
    return ViewportToWorld(screen / WithZ(PixelSize(), 1));
}

Matrix Camera::ViewToWorld() const
{
    return Matrix::From(GetTransform()->Position(), GetTransform()->Rotation(), {1, 1, 1});
}

Vector2 Camera::HalfViewAt(float distance) const
{
    const float height = flatSize > 0 ? flatSize : distance * std::tan(ToRadians(fieldOfView / 2));
    const Vector2 pixels = PixelSize();
    return {height * pixels.x / pixels.y, height};
}

float Camera::Density() const
{
    return target ? 1 : Screen::Density();
}

float Camera::PixelsPerUnitAt(Vector3 point) const
{
    const float distance = WorldToViewport(point).z;
    return distance >= nearPlane && distance <= farPlane ? PixelSize().y / (2 * HalfViewAt(distance).y) : 0;
}

bool Camera::Sees(int layer) const
{
    return layer >= 0 && layer < 32 && (layerMask >> layer & 1) != 0;
}

void Camera::Render()
{
    TakeImage([](Camera& self) {
        if (self.target)
            Painter::Current().DrawView(self, *self.target);
    });
}

// Any notice may render another camera or destroy this one.
void Camera::TakeImage(void (*draw)(Camera&))
{
    CameraList& cameras = Service<CameraList>();
    const Ref<SceneObject> object = Owner();
    const Ref<Camera> outer = std::exchange(cameras.current, this);

    cameras.onBeforeCull.CallGuarded(this);
    TellListeners<CameraObserver>(object, [](CameraObserver& observer) { observer.OnBeforeImage(); });
    m_shaderGlobals = GlobalShaderValues();
    if (IsAlive())
        Guard([&] { draw(*this); }, this);
    m_imageEffects.clear();
    TellListeners<CameraObserver>(object, [this](CameraObserver& observer) {
        if (const Ref<Material> effect = observer.OnAfterImage())
            m_imageEffects.push_back(effect);
    });

    cameras.current = outer;
}

void Camera::OnEnable()
{
    Service<CameraList>().live.push_back(this);
}

void Camera::OnDisable()
{
    RemoveFirst(Service<CameraList>().live, this);
}

} // namespace engine
