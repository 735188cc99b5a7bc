#pragma once

#include "client/Prelude.h"
#include "client/match/presentation/hud/HomeRunEffectTuning.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

class MatchManager;

// Builds and plays the home-run effect of the side at bat. So far only what the match calls.
class HomeRunEffectSpawner : public Component {
public:
    void PlayerSwitched(const std::shared_ptr<GameServerManager::I_GameStateApi>&, Ref<MatchManager>);
    Routine StartInWorldEffect();
    void PerformCameraTransition(Ref<AnimationClip>);

    // Null before the first side is at bat.
    const HomeRunEffectTuning::HomeRunEffect* HomeRunInfo = nullptr;

    BOOST_DESCRIBE_CLASS(HomeRunEffectSpawner, (Component), (), (), ())
};
