#pragma once

#include "client/Prelude.h"
#include "client/match/presentation/hud/HomeRunEffectTuning.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

class MatchCamera;
class MatchManager;

// Builds and plays the home-run effect of the side at bat.
class HomeRunEffectSpawner : public Component {
public:
    using HomeRunEffect = HomeRunEffectTuning::HomeRunEffect;

    // A celebration that the rules do not know, as a peer may name one, is the default one.
    void PlayerSwitched(const std::shared_ptr<GameServerManager::I_GameStateApi>&, Ref<MatchManager>);
    // A part that is there already is kept.
    const HomeRunEffect& SetupHomeRunVisuals(const std::string& homeRunKey);
    void SetUIEffectSpawn(Ref<SceneObject> point) { uiSpawnPoint = point; }
    // One that is still running goes on as this one.
    Routine StartInWorldEffect();
    void PerformCameraTransition(Ref<AnimationClip>);
    void ResetCameraAnimation();

    static void MarkFields(Marks<HomeRunEffectSpawner>&);

    Ref<SceneObject> inWorldSpawnPoint;
    Ref<SceneObject> uiSpawnPoint;
    // A match sets these two.
    Ref<MatchCamera> matchCamera;
    std::vector<Ref<Transform>> BasesTransforms;
    // Null before the first side is at bat.
    const HomeRunEffect* HomeRunInfo = nullptr;

private:
    // The templates of the parts that were built last.
    Ref<SceneObject> m_worldEffect;
    Ref<SceneObject> m_uiEffect;
    int m_worldEffectRounds = 0;

    BOOST_DESCRIBE_CLASS(HomeRunEffectSpawner, (Component),
                         (inWorldSpawnPoint, uiSpawnPoint, matchCamera, BasesTransforms), (), ())
};
