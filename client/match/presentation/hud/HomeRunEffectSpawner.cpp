/*
 * Prepares the home run celebration of the side whose turn it is, and plays its world part on
 * demand. PlayerSwitched looks up the side's active cosmetic, builds its world and UI effects
 * under their spawn points and hands the sprite to the HUD. It also supplies the camera, so it
 * must run before the camera methods. StartInWorldEffect then shows what was built, and a round
 * counter keeps overlapping runs apart.
 */
#include "client/match/presentation/hud/HomeRunEffectSpawner.h"

#include "client/match/engine/camera/MatchCamera.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"

REGISTER_CLASS(HomeRunEffectSpawner);

namespace {

void Spawn(Ref<SceneObject> part, Ref<SceneObject> point, Ref<SceneObject>& built)
{
    if (point->ChildCount() > 0) {
        // Compares the source object, not the copy. The same effect is kept as it is, but one
        // whose copy has gone from the spawn point is built again.
        if (built == part)
            return;
        point->Child(0)->Destroy();
    }
    built = part;
    const Ref<SceneObject> copy = Instantiate(part, point);
    // A UI copy is stretched over its whole parent, with anchors from 0 to 1 and no extra size.
    // Any other copy sits at the spawn point's origin.
    if (const Ref<RectTransform> rect = copy->GetRectTransform())
        rect->SetValues({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .sizeDelta = {0, 0}});
    else
        copy->GetTransform()->SetLocalPosition({});
}

} // namespace

void HomeRunEffectSpawner::MarkFields(Marks<HomeRunEffectSpawner>& marks)
{
    marks[&HomeRunEffectSpawner::matchCamera].EmptyByDefault();
}

void HomeRunEffectSpawner::PlayerSwitched(const std::shared_ptr<GameServerManager::I_GameStateApi>& side,
                                          Ref<MatchManager> match)
{
    constexpr auto kKind = GameServer::CosmeticType::HomeRunCelebrations;
    matchCamera = match->MatchCamera;
    BasesTransforms = match->Field->basesTransforms;
    const std::string cosmetic = side->I_Cosmetics()->GetActive(kKind);
    // Points at the tuning's own entry, not at a copy, so that entry must outlive its use here.
    HomeRunInfo = &SetupHomeRunVisuals(gamestate()->Cosmetics().GetVisualKey(kKind, cosmetic));
    match->MatchHud->SetHomeRunSprite(HomeRunInfo->effectSprite);
}

const HomeRunEffectSpawner::HomeRunEffect& HomeRunEffectSpawner::SetupHomeRunVisuals(const std::string& homeRunKey)
{
    const HomeRunEffect& effect = Tuning::homeRunEffectTuning()->GetHomeRunEffect(homeRunKey);
    // Switched off before the build, so a new world effect stays unseen until StartInWorldEffect.
    inWorldSpawnPoint->SetActive(false);
    Spawn(effect.WorldEffect, inWorldSpawnPoint, m_worldEffect);
    Spawn(effect.UIEffect, uiSpawnPoint, m_uiEffect);
    return effect;
}

Routine HomeRunEffectSpawner::StartInWorldEffect()
{
    // Each run remembers its number. If run 2 starts while run 1 waits, run 1 wakes, finds 2
    // instead of 1 and leaves the effect to the newer run.
    const int round = ++m_worldEffectRounds;
    inWorldSpawnPoint->SetActive(false);
    // A frame spent inactive separates off from on, so an effect that is already showing starts
    // afresh.
    co_await NextFrame{};
    inWorldSpawnPoint->SetActive(true);
    const float seconds = gamestate()->Game().HomeRunPresentationTime();
    co_await Seconds{seconds};

    if (round != m_worldEffectRounds)
        co_return;
    if (const Ref<Particles> particles = inWorldSpawnPoint->GetComponentInChildren<Particles>())
        particles->Stop();
    // Gives the particles already in the air a second to die away before the object is hidden.
    co_await Seconds{1};
    // Checked again, since another run may have begun during that second.
    if (round == m_worldEffectRounds)
        inWorldSpawnPoint->SetActive(false);
}

void HomeRunEffectSpawner::PerformCameraTransition(Ref<AnimationClip> clip)
{
    matchCamera->SetCameraAnimation(clip);
}

void HomeRunEffectSpawner::ResetCameraAnimation()
{
    matchCamera->Reset();
}
