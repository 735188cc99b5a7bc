/*
 * Listens from waking on for the menu system to hide, and then creates the fallback camera.
 */
#include "client/session/scene/RenderingFallbackCamera.h"

#include "client/common/events/AppEvents.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(RenderingFallbackCamera);

void RenderingFallbackCamera::OnAwake()
{
    EventManager::AddListener<GameEvents::MenuSystemHideEvent>(this, &RenderingFallbackCamera::OnMenuSystemHide);
}

void RenderingFallbackCamera::OnMenuSystemHide()
{
    // The kept instance stops a second hiding from adding another camera.
    if (fallbackCamera && !m_fallbackCameraInstance)
        m_fallbackCameraInstance = Instantiate(fallbackCamera);
}
