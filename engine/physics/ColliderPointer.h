#pragma once

#include "engine/base/Ref.h"

namespace engine {

class Collider;

// For enabled components on the object of a collider in space: the primary pointer, seen through the main camera.
// Only the nearest collider under the pointer is told.
class ColliderPointerListener {
public:
    virtual void OnPointerCame() {}
    virtual void OnPointerLeft() {}
    virtual void OnPressed() {}
    // These two go to the pressed collider wherever the pointer is; the first in every later frame of the press.
    virtual void OnDragged() {}
    virtual void OnReleased() {}

protected:
    ~ColliderPointerListener() = default;
};

// The service behind those notices.
class ColliderPointer {
public:
    ColliderPointer();

private:
    void Update();
    void Hover(Ref<Collider>);

    Ref<Collider> m_hovered;
    Ref<Collider> m_pressed;
};

} // namespace engine
