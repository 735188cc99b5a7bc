/*
 * Stages an endless pitch and swing on the demo field to show one ball trail. StartDisplay
 * resolves the effect and starts a loading routine, which brings up the scene, builds ball, bat,
 * pitcher and batter, and then starts the loop that throws, waits for the ball to come near the
 * bat, and swings. What was built is listed in m_demoObjects, so that a new display or an unload
 * can destroy it. The ball has to exist before the bat and the pitcher, and the bat before the
 * batter.
 */
#include "client/ui/collection/cosmetics/BallTrailEffectDisplayWidget.h"

#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/BallTrailEffectTuning.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/cosmetics/EffectDemoField.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"
#include "engine/ui/TextureImage.h"

REGISTER_CLASS(BallTrailEffectDisplayWidget);

using namespace GameServer;

namespace {

constexpr float kEffectiveness = 20;
constexpr float kReach = 0.4f;
constexpr float kSwingMargin = -0.2f;
constexpr float kFlightSeconds = 2;

} // namespace

void BallTrailEffectDisplayWidget::StartDisplay(std::shared_ptr<GameServerManager::GameStateApi> gamestate,
                                                const std::string& effectKey)
{
    m_gamestate = std::move(gamestate);
    const std::string visualKey = m_gamestate->Cosmetics().GetVisualKey(CosmeticType::BallTrails, effectKey);
    const Ref<SceneObject> trail = Tuning::ballTrailEffectTuning()->GetEffect(visualKey).WorldEffect;
    // The old loop works on objects that the new load will destroy, so it ends first. Stopping the
    // old load as well keeps it from building a second set of players.
    m_loopEffectRoutine.Stop();
    m_loadingRoutine.Stop();
    m_loadingRoutine = StartRoutine(LoadSceneAndStartEffect(visualKey.empty() ? nullptr : trail));
}

Routine BallTrailEffectDisplayWidget::UnloadDisplay()
{
    // A load cannot be taken back, and its field would stay behind the menus.
    co_await m_loadingRoutine;
    // Only now, since the load that has just ended may itself have started the loop.
    m_loopEffectRoutine.Stop();
    // This also empties the list, so a later OnDisable starts no second unload.
    ClearDemoObjects();
    co_await EffectDemoField::Unload();
}

void BallTrailEffectDisplayWidget::OnDisable()
{
    if (!m_demoObjects.empty())
        EffectDemoField::BeginUnload();
}

void BallTrailEffectDisplayWidget::ShowLoading(bool isLoading)
{
    loadingPanel->SetActive(isLoading);
    sceneRender->Owner()->SetActive(!isLoading);
}

Routine BallTrailEffectDisplayWidget::LoadSceneAndStartEffect(Ref<SceneObject> trail)
{
    ShowLoading(true);
    co_await EffectDemoField::Load();
    ShowLoading(false);
    // On a second StartDisplay the set of the first one is still standing here.
    ClearDemoObjects();
    const Ref<Field> field = EffectDemoField::Find<Field>();
    if (!field)
        co_return;

    // The hitter's card decides the hand of the bat, and the bat's hand then decides the side of
    // the plate.
    const std::string hitter = m_gamestate->Cards().GetActiveCardByPosition(CardFieldPosition::DesignatedHitter);
    AddBall(*field);
    AddBat(*field, Tuning::cards()->IsCardLeftHanded(hitter));
    AddPitcher(*field);
    AddBatter(*field, hitter);
    m_ball->SetBallTrailEffect(trail);
    // The loop never ends, so it has its own handle. Were it part of the loading routine,
    // UnloadDisplay would wait for it forever.
    m_loopEffectRoutine = StartRoutine(LoopEffect());
}

void BallTrailEffectDisplayWidget::AddBall(Field& field)
{
    m_ball = Instantiate(ballTemplate, field.pitcherTransform->Position(), {})->GetComponent<Ball>();
    m_demoObjects.push_back(m_ball->Owner());
}

// Its template knows the places beside the plate.
void BallTrailEffectDisplayWidget::AddBat(Field& field, bool isLeftHanded)
{
    m_demoObjects.push_back(Instantiate(batTemplate, field.Owner()));
    // The list holds the root, which is what gets destroyed, while the Bat may sit deeper inside
    // it.
    m_bat = m_demoObjects.back()->GetComponentInChildren<Bat>();
    m_bat->UpdateHand(isLeftHanded);
    m_bat->ball = m_ball;
    m_bat->maxDistance = kReach;
}

void BallTrailEffectDisplayWidget::AddPitcher(Field& field)
{
    const std::string card = m_gamestate->Cards().GetActiveCardByPosition(CardFieldPosition::Pitcher);
    m_pitcher = EffectDemoField::AddPlayer(pitcherTemplate, field.pitcherTransform, card, pitcherUniform).As<Pitcher>();
    // AddPlayer hides the glove, so it is shown again afterwards.
    m_pitcher->ShowGlove(true);
    m_pitcher->SetGloveMaterial(gloveMaterial);
    m_pitcher->ResetBall(m_ball);
    m_pitcher->SetPitchesData({});
    m_pitcher->SetEffectiveness(kEffectiveness);
    m_demoObjects.push_back(m_pitcher->Owner());
}

void BallTrailEffectDisplayWidget::AddBatter(Field& field, const std::string& cardId)
{
    const Ref<Transform> place = m_bat->isLeftHanded ? field.battingPositionLeft : field.battingPositionRight;
    const auto batter = EffectDemoField::AddPlayer(batterTemplate, place, cardId, playerUniform).As<Batter>();
    batter->ResetRotation_NoAnim();
    batter->TakeBat(m_bat);
    // A batter takes his stance at the end of a walk, however short.
    batter->WalkToTargets({place});
    m_demoObjects.push_back(batter->Owner());
}

void BallTrailEffectDisplayWidget::ClearDemoObjects()
{
    for (const Ref<SceneObject>& object : std::exchange(m_demoObjects, {}))
        if (object)
            object->Destroy();
}

Routine BallTrailEffectDisplayWidget::LoopEffect()
{
    const GaussianParams reactionSeconds{0.f, 0.1f};
    while (true) {
        co_await NextFrame{};
        m_pitcher->ResetBall(m_ball);
        m_pitcher->ThrowBall({});
        co_await Until([&] { return IsTimeToSwing(); });
        // A draw of zero or less swings at once, and one of 0.08 waits 0.08 seconds.
        if (const float delay = RandomExtensions::Gaussian(m_rand, reactionSeconds); delay > 0)
            co_await Seconds{delay};
        m_bat->Swing(Bat::SwingOverrides::None);
        // With the default delay of 2 this is 2 + 2 = 4 seconds from the swing to the next round.
        co_await Seconds{kFlightSeconds + delayBetweenDisplays};
    }
}

// In one long frame the ball can pass all the way through the bat's reach.
bool BallTrailEffectDisplayWidget::IsTimeToSwing() const
{
    // A negative distance means that the ball is already past. Without that test the loop would
    // hang on such a pitch.
    return m_bat->IsBallInRange(kSwingMargin) ||
           m_bat->GetSignedBallBatDistance(m_bat->GetTransform()->Position().z) < 0;
}
