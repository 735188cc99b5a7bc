#include "client/match/presentation/hud/HomeRunEffectSpawner.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(HomeRunEffectSpawner);

void HomeRunEffectSpawner::PlayerSwitched(const std::shared_ptr<GameServerManager::I_GameStateApi>&, Ref<MatchManager>)
{
    NotYetBuilt("HomeRunEffectSpawner.PlayerSwitched");
}

Routine HomeRunEffectSpawner::StartInWorldEffect()
{
    NotYetBuilt("HomeRunEffectSpawner.StartInWorldEffect");
    co_return;
}

void HomeRunEffectSpawner::PerformCameraTransition(Ref<AnimationClip>)
{
    NotYetBuilt("HomeRunEffectSpawner.PerformCameraTransition");
}
