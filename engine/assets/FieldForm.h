#pragma once

#include "engine/base/Ref.h"
#include "engine/data/JsonMapping.h"

namespace engine {

class Component;
class Object;
class SceneObject;

// The fields of a component or an asset in a file, with the short forms that Templates.h lists. Each of these goes on
// after a fault, and throws at its end.
namespace FieldForm {

void Read(const Json&, Object&, const ReferenceResolver&);

using ObjectById = std::function<Ref<SceneObject>(std::string_view id)>;
// Points each empty reference that the fields leave out at the object whose id is its name.
void BindByName(const Json&, Component&, const ObjectById&, const ReferenceResolver&);

// Gives each authored call without a receiver the nearest one that has its operation, and checks all others.
void ConnectCalls(Component&);

} // namespace FieldForm

} // namespace engine
