#include "engine/display/Scenery.h"

#include "engine/core/Scene.h"
#include "engine/ui/Canvas.h"

namespace engine {

namespace {

void Add(Scenery& scenery, Renderer& renderer)
{
    const Ref<Canvas> canvas = Canvas::Above(*renderer.Owner());
    if (!canvas || canvas->Mode() != CanvasMode::Overlay)
        scenery.inWorld.push_back(&renderer);
    else if (canvas->IsEnabled() && canvas->Root()->IsEnabled())
        scenery.onOverlays.push_back(&renderer);
}

void AddTree(Scenery& scenery, const SceneObject& object)
{
    if (!object.IsActiveInHierarchy())
        return;
    for (Component* component : object.ComponentList()) {
        if (!component->IsEnabled())
            continue;
        if (auto* renderer = dynamic_cast<Renderer*>(component))
            Add(scenery, *renderer);
        else if (auto* light = dynamic_cast<Light*>(component); light && !scenery.light)
            scenery.light = light;
    }
    for (const SceneObject* child : object.ChildList())
        AddTree(scenery, *child);
}

} // namespace

Scenery Scenery::Collect()
{
    Scenery scenery;
    for (const Ref<SceneObject>& root : Scenes::Roots())
        AddTree(scenery, *root);
    return scenery;
}

} // namespace engine
