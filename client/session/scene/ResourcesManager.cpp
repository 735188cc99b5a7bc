/*
 * Swaps a placeholder for a copy of a model, which joins the same parent and takes over the
 * transform.
 */
#include "client/session/scene/ResourcesManager.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Transform.h"

void ResourcesManager::CopyTransform(Ref<SceneObject> source, Ref<SceneObject> target)
{
    target->GetTransform()->CopyFrom(*source->GetTransform());
}

Ref<SceneObject> ResourcesManager::ReplaceProxyObject(Ref<SceneObject> proxy, Ref<SceneObject> model)
{
    const Ref<SceneObject> copy = Instantiate(model, proxy->Parent());
    CopyTransform(proxy, copy);
    // The proxy is only deactivated, so it still exists afterwards.
    proxy->SetActive(false);
    return copy;
}
