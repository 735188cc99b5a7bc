/*
 * Registers the kit's settings class and asks for its config once before the first scene.
 */
#include "client/backend_kit/RuntimeConfig.h"

#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"

namespace QSDK {

namespace {

const StartupHook kInitConfigFiles{StartupHook::BeforeFirstScene, [] { ConfigSystem::GetConfig<RuntimeConfig>(); }};

} // namespace

REGISTER_CLASS(RuntimeConfig);

} // namespace QSDK
