#pragma once

#include "engine/base/Ref.h"
#include "engine/math/Vector.h"

namespace engine {

class Body;
class Collider;

// Two colliders that meet, as one of them sees it.
struct Contact {
    // Whether it is on the board.
    bool IsFlat() const;

    Ref<Collider> own;
    Ref<Collider> other;
    // Empty when the other collider has none.
    Ref<Body> otherBody;
    // The other body's against the own one's. At a bounce it is that from before, while the body has its new velocity.
    Vector3 relativeVelocity;
};

// For enabled components on a collider's object and on its body's object; in space and on the board alike.
// What they do to a body holds from the point of contact on. A collider that they switch off is silent at once; its
// other changes count from the next step.
class ContactListener {
public:
    // One of the two is a trigger. A contact stays once in every later step that it outlasts.
    virtual void OnTriggerEnter(const Contact&) {}
    virtual void OnTriggerStay(const Contact&) {}
    virtual void OnTriggerExit(const Contact&) {}

    // Both are solid. Each bounce enters and exits; only a body that is frozen or at rest stays.
    virtual void OnCollisionEnter(const Contact&) {}
    virtual void OnCollisionStay(const Contact&) {}
    virtual void OnCollisionExit(const Contact&) {}

protected:
    ~ContactListener() = default;
};

} // namespace engine
