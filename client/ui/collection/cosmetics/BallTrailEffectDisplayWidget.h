#pragma once

#include "client/rules/core/random/vtRandom.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

class Ball;
class BaseballPlayer;
class Bat;
class Field;
class Pitcher;

namespace engine {
class Material;
class TextureImage;
} // namespace engine

// The player's pitcher throws and their designated hitter swings, again and again, with a trail on the ball.
class BallTrailEffectDisplayWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The empty key shows a ball without a trail.
    void StartDisplay(std::shared_ptr<GameServerManager::GameStateApi>, const std::string& effectKey);
    // A screen waits for this before it closes.
    Routine UnloadDisplay();

    Ref<TextureImage> sceneRender;
    Ref<SceneObject> loadingPanel;
    Ref<SceneObject> batterTemplate, pitcherTemplate, batTemplate, ballTemplate;
    Ref<Material> playerUniform, pitcherUniform, gloveMaterial;
    float delayBetweenDisplays = 2;

private:
    void OnDisable() override;

    void ShowLoading(bool isLoading);
    Routine LoadSceneAndStartEffect(Ref<SceneObject> trail);
    void AddBall(Field&);
    void AddBat(Field&, bool isLeftHanded);
    void AddPitcher(Field&);
    void AddBatter(Field&, const std::string& cardId);
    void ClearDemoObjects();
    Routine LoopEffect();
    bool IsTimeToSwing() const;

    std::shared_ptr<GameServerManager::GameStateApi> m_gamestate;
    vtRandom m_rand;
    RoutineHandle m_loadingRoutine;
    RoutineHandle m_loopEffectRoutine;
    std::vector<Ref<SceneObject>> m_demoObjects;
    Ref<Ball> m_ball;
    Ref<Bat> m_bat;
    Ref<Pitcher> m_pitcher;

    BOOST_DESCRIBE_CLASS(BallTrailEffectDisplayWidget, (Component),
                         (sceneRender, loadingPanel, batterTemplate, pitcherTemplate, batTemplate, ballTemplate,
                          playerUniform, pitcherUniform, gloveMaterial, delayBetweenDisplays),
                         (), ())
};
