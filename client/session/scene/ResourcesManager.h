#pragma once

#include "client/Prelude.h"
#include "engine/core/SceneObject.h"

namespace ResourcesManager {

// An object keeps the kind of transform that it was made with, so a plain target takes only the place of a rectangle.
void CopyTransform(Ref<SceneObject> source, Ref<SceneObject> target);
// Puts a copy of the template where the proxy is, and switches the proxy off.
Ref<SceneObject> ReplaceProxyObject(Ref<SceneObject> proxy, Ref<SceneObject> model);

} // namespace ResourcesManager
