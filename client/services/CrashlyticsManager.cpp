/*
 * Listens from OnAwake for the event that the team id is set, and then checks the device's texture
 * formats for ASTC.
 */
#include "client/services/CrashlyticsManager.h"

#include "client/common/events/BootEvents.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Device.h"

REGISTER_CLASS(CrashlyticsManager);

bool CrashlyticsManager::ASTC_Supported()
{
    const std::vector<std::string>& formats = Device::Current().graphics.textureFormats;
    // All three block sizes must be listed. One missing format, or an empty list, gives false.
    return std::ranges::all_of(std::array{"ASTC_4x4", "ASTC_5x5", "ASTC_6x6"},
                               [&](const char* format) { return std::ranges::count(formats, format) > 0; });
}

void CrashlyticsManager::OnAwake()
{
    EventManager::AddListener<GameEvents::NimbusTeamIdSetEvent>(this, &CrashlyticsManager::OnNimbusTeamIdSet);
}

void CrashlyticsManager::OnNimbusTeamIdSet()
{
    ASTC_Supported();
}
