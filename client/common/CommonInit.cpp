#include "client/common/CommonInit.h"

#include "client/common/CommonConfig.h"
#include "client/common/quality/QualitySettingsManager.h"

namespace CommonInit {

const StartupHook kInit{StartupHook::BeforeFirstScene, &InitBeforeSceneLoad};

void InitBeforeSceneLoad()
{
    InitConfigFiles();
    QualitySettingsManager::Instance();
}

void InitConfigFiles()
{
    ConfigSystem::GetConfig<CommonConfig>();
}

} // namespace CommonInit
