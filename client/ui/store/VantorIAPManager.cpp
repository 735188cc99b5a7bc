#include "client/ui/store/VantorIAPManager.h"

#include "engine/core/RegisterClass.h"

namespace Vantor {

REGISTER_CLASS(IAPManager);

void IAPManager::AddListener(Ref<SceneObject> listener)
{
    if (std::ranges::find(m_Listeners, listener) == m_Listeners.end())
        m_Listeners.push_back(listener);
}

} // namespace Vantor
