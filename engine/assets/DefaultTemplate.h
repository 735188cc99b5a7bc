#pragma once

#include "engine/core/SceneObject.h"

#include <string>

namespace engine {

struct Class;

// A template made from a component class's field table alone, so that a screen opens before anyone has drawn it.
//  - Each reference to an object or a component gets a child named after the field, filled in the same way. For an
//    abstract class or an interface the fitting class with the fewest fields stands in. References to assets stay
//    empty.
//  - Each list of such references, or of records with them, gets a child with one row in it.
//  - A child whose field has "template" or "prefab" in its name is inactive.
//  - A reference to the class of an object further up points there, so recursive classes end.
//  - If any class needs a rectangle, all objects get one, and children share their parent in rows that do not overlap.
// Both throw for a class that is no component or cannot be made.
Ref<SceneObject> MakeDefaultTemplate(const Class&);
// The content of its ".template" file.
std::string DefaultTemplateText(const Class&);

} // namespace engine
