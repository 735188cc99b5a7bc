#pragma once

#include "engine/data/Json.h"

#include <string>
#include <vector>

namespace engine {

class Component;
class SceneObject;

// The keys of a file that describe an object itself and its transform, in both directions.
namespace ObjectForm {

bool HasKey(std::string_view);
// Passes over all other keys. Absent ones leave their values alone. Throws after the sound keys have been applied.
void Read(const Json&, SceneObject&);
// Leaves out what a new object has anyway.
Json Write(const SceneObject&);

// The components that "#id:Class" counts.
std::vector<Component*> ComponentsOfClass(const SceneObject&, std::string className);

} // namespace ObjectForm

} // namespace engine
