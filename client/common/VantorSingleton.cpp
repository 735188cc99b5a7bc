/*
 * Holds the steps of Vantor::Singleton that need only the type's type_info, so they are not
 * repeated for each T.
 */
#include "client/common/VantorSingleton.h"

#include "client/common/Logging.h"
#include "engine/base/Format.h"
#include "engine/base/TypeName.h"

namespace Vantor {

void LogSingletonIsGone(const std::type_info& type)
{
    Logging::LogMessage(MessageContext::Common,
                        Format("[Singleton] Instance '{0}' already destroyed. Returning null.", TypeName(type)));
}

Ref<SceneObject> CreateSingletonObject(const std::type_info& type)
{
    constexpr int kNeverSavedOrUnloaded = 0x34;

    const Ref<SceneObject> object = SceneObject::Create(TypeName(type) + " (Singleton)");
    object->flags |= kNeverSavedOrUnloaded;
    // If a scene load destroyed the object, its OnDestroy would mark the singleton as shutting
    // down, and Instance would stay empty until the next reset.
    object->KeepAcrossScenes();
    return object;
}

} // namespace Vantor
