#pragma once

#include "engine/core/SceneObject.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Vector.h"

#include <optional>

namespace engine {

namespace detail {

struct Pose {
    Vector3 position;
    Quaternion rotation;
};

Ref<Object> Copy(const Object& model, Ref<SceneObject> parent, std::optional<Pose>);

} // namespace detail

// A deep copy of a template or of any object of a scene, with its current field values, active flags and name.
// References inside the tree point into the copy, others stay. It wakes inside the call when it is active. For a
// component, its object is copied and the copy's component is the answer. An asset is copied alone. The copy keeps its
// local placement; without a parent it becomes a root of the active scene.
template<class T>
Ref<T> Instantiate(Ref<T> model, Ref<SceneObject> parent = {})
{
    return detail::Copy(dynamic_cast<const Object&>(*model), parent, {}).template As<T>();
}

// It is in its place in the world before it wakes.
template<class T>
Ref<T> Instantiate(Ref<T> model, Vector3 position, Quaternion rotation, Ref<SceneObject> parent = {})
{
    return detail::Copy(dynamic_cast<const Object&>(*model), parent, detail::Pose{position, rotation}).template As<T>();
}

} // namespace engine
