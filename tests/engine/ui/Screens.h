#pragma once

#include "engine/assets/Templates.h"
#include "engine/base/Error.h"
#include "engine/core/RectTransform.h"

namespace engine {

// A live canvas with these children. Its reference resolution is the size of the default screen.
inline Ref<SceneObject> OpenCanvas(const std::string& children)
{
    return Instantiate(
        Templates::Parse(R"({"name": "Canvas", "Canvas": {}, "CanvasScaler": {}, "children": [)" + children + "]}"));
}

template<class T>
Ref<T> At(std::string_view path)
{
    const Ref<SceneObject> object = Scenes::FindObject(path);
    if (!object)
        throw LookupError("No active object \"" + std::string(path) + "\"");
    return object->GetComponent<T>();
}

} // namespace engine
