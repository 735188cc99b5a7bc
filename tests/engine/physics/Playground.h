#pragma once

#include "engine/core/Transform.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "tests/engine/math/Near.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {

constexpr float kBallRadius = 0.1f;

// Notes each notice with the name of the other collider.
struct ContactLog : Component, ContactListener {
    void OnTriggerEnter(const Contact& contact) override { Note("enter ", contact); }
    void OnTriggerStay(const Contact&) override { ++triggerStays; }
    void OnTriggerExit(const Contact& contact) override { Note("exit ", contact); }
    void OnCollisionEnter(const Contact& contact) override { Note("hit ", contact); }
    void OnCollisionStay(const Contact&) override { ++collisionStays; }
    void OnCollisionExit(const Contact& contact) override { Note("off ", contact); }

    void Note(const char* what, const Contact& contact)
    {
        lines.push_back(what + contact.other->Name());
        places.push_back(GetTransform()->Position());
    }

    std::vector<std::string> lines;
    std::vector<Vector3> places;
    int triggerStays = 0;
    int collisionStays = 0;
};

template<class Kind>
Ref<Kind> Solid(std::string name, Vector3 position, Vector3 scale = {1, 1, 1})
{
    const Ref<SceneObject> object = SceneObject::Create(std::move(name));
    object->GetTransform()->SetPosition(position);
    object->GetTransform()->SetLocalScale(scale);
    return object->AddComponent<Kind>();
}

template<class Kind>
Ref<Kind> Trigger(std::string name, Vector3 position, Vector3 scale = {1, 1, 1})
{
    const Ref<Kind> collider = Solid<Kind>(std::move(name), position, scale);
    collider->isTrigger = true;
    return collider;
}

// Its top is at height 0.
inline Ref<Collider> Ground()
{
    return Solid<BoxVolume>("ground", {0, -0.5f, 0}, {2000, 1, 2000});
}

struct Ball {
    explicit Ball(Vector3 position, Vector3 velocity = {})
        : collider(Solid<SphereVolume>("ball", position, Vector3{2, 2, 2} * kBallRadius))
        , body(collider->Owner()->AddComponent<Body>())
        , log(collider->Owner()->AddComponent<ContactLog>())
    {
        body->SetVelocity(velocity);
    }

    Ref<Collider> collider;
    Ref<Body> body;
    Ref<ContactLog> log;
};

inline void RunSteps(Stage& stage, int count)
{
    struct Counter : Component {
        void OnFixedStep() override { ++steps; }
        int steps = 0;
    };
    const Ref<Counter> counter = stage.Add<Counter>();
    ASSERT_TRUE(stage.RunUntil([&] { return counter->steps >= count; }));
}

} // namespace engine
