#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/physics/ColliderPointer.h"
#include "engine/physics/Contact.h"

// Lets code on other objects hear what happens to the colliders of this one. A trigger event gives the other collider.
class EventDispatcher : public Component, public ContactListener, public ColliderPointerListener {
public:
    Event<> onMouseDrag;
    Event<> onMouseDown;
    Event<> onMouseUp;
    Event<> onMouseEnter;
    Event<> onMouseExit;
    Event<Ref<Collider>> onTriggerStay2D;
    Event<Ref<Collider>> onTriggerEnter2D;
    Event<Ref<Collider>> onTriggerExit2D;
    Event<const Contact&> onCollisionEnter2D;
    Event<Ref<Collider>> onTriggerStay;
    Event<Ref<Collider>> onTriggerEnter;
    Event<Ref<Collider>> onTriggerExit;
    Event<const Contact&> onCollisionEnter;
    Event<> onDisable;
    Event<> onDestroy;

private:
    void OnDragged() override { onMouseDrag(); }
    void OnPressed() override { onMouseDown(); }
    void OnReleased() override { onMouseUp(); }
    void OnPointerCame() override { onMouseEnter(); }
    void OnPointerLeft() override { onMouseExit(); }

    void OnTriggerEnter(const Contact& c) override { (c.IsFlat() ? onTriggerEnter2D : onTriggerEnter)(c.other); }
    void OnTriggerStay(const Contact& c) override { (c.IsFlat() ? onTriggerStay2D : onTriggerStay)(c.other); }
    void OnTriggerExit(const Contact& c) override { (c.IsFlat() ? onTriggerExit2D : onTriggerExit)(c.other); }
    void OnCollisionEnter(const Contact& c) override { (c.IsFlat() ? onCollisionEnter2D : onCollisionEnter)(c); }

    void OnDisable() override { onDisable(); }
    void OnDestroy() override { onDestroy(); }

    BOOST_DESCRIBE_CLASS(EventDispatcher, (Component), (), (), ())
};
