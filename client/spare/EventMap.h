/*
 * Passes the engine's callbacks on to events that can be bound as data. A contact goes to exactly
 * one event, the flat or the solid one, as IsFlat decides; a life cycle callback goes straight to
 * its counterpart. The component keeps no state besides the events.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/core/ControlEvent.h"
#include "engine/physics/Contact.h"

// Lets a template bind operations to the contacts and the life cycle of its object.
class EventMap : public Component, public ContactListener {
public:
    using CollisionEvent = ControlEvent<const Contact&>;
    using Collision2DEvent = CollisionEvent;
    // Gives the other collider.
    using ColliderEvent = ControlEvent<Ref<Collider>>;
    using Collider2DEvent = ColliderEvent;
    using LifecycleEvent = ControlEvent<>;

    // These receive the whole contact, whereas the trigger events below receive only the other
    // collider.
    CollisionEvent onCollisionEnter;
    CollisionEvent onCollisionStay;
    CollisionEvent onCollisionExit;
    ColliderEvent onTriggerEnter;
    ColliderEvent onTriggerStay;
    ColliderEvent onTriggerExit;
    // Reached only by contacts that are flat, which then do not raise the event without the 2D
    // suffix.
    Collision2DEvent onCollisionEnter2D;
    Collision2DEvent onCollisionStay2D;
    Collision2DEvent onCollisionExit2D;
    Collider2DEvent onTriggerEnter2D;
    Collider2DEvent onTriggerStay2D;
    Collider2DEvent onTriggerExit2D;
    // Raised by OnFixedStep, the one callback whose name differs from its event's by more than the
    // first letter and the prefix.
    LifecycleEvent fixedUpdate;
    LifecycleEvent awake;
    LifecycleEvent start;
    LifecycleEvent update;
    LifecycleEvent lateUpdate;
    LifecycleEvent onEnable;
    LifecycleEvent onDisable;
    LifecycleEvent onDestroy;

private:
    // The conditional picks the event itself, not a copy, because both have the same type. The 2D
    // names must stay aliases of the others for that to hold.
    void OnCollisionEnter(const Contact& c) override { (c.IsFlat() ? onCollisionEnter2D : onCollisionEnter)(c); }
    void OnCollisionStay(const Contact& c) override { (c.IsFlat() ? onCollisionStay2D : onCollisionStay)(c); }
    void OnCollisionExit(const Contact& c) override { (c.IsFlat() ? onCollisionExit2D : onCollisionExit)(c); }
    void OnTriggerEnter(const Contact& c) override { (c.IsFlat() ? onTriggerEnter2D : onTriggerEnter)(c.other); }
    void OnTriggerStay(const Contact& c) override { (c.IsFlat() ? onTriggerStay2D : onTriggerStay)(c.other); }
    void OnTriggerExit(const Contact& c) override { (c.IsFlat() ? onTriggerExit2D : onTriggerExit)(c.other); }

    void OnFixedStep() override { fixedUpdate(); }
    void OnWake() override { awake(); }
    void OnStart() override { start(); }
    void OnUpdate() override { update(); }
    void OnLateUpdate() override { lateUpdate(); }
    // Case matters here: onEnable is the event and OnEnable this method, which would call itself
    // without end if the capital slipped in. The same goes for the other pairs that differ only in
    // that letter.
    void OnEnable() override { onEnable(); }
    void OnDisable() override { onDisable(); }
    void OnDestroy() override { onDestroy(); }

    // An event added above has to be listed here as well to be described with the others.
    BOOST_DESCRIBE_CLASS(EventMap, (Component),
                         (onCollisionEnter, onCollisionStay, onCollisionExit, onTriggerEnter, onTriggerStay,
                          onTriggerExit, onCollisionEnter2D, onCollisionStay2D, onCollisionExit2D, onTriggerEnter2D,
                          onTriggerStay2D, onTriggerExit2D, fixedUpdate, awake, start, update, lateUpdate, onEnable,
                          onDisable, onDestroy),
                         (), ())
};
