#include "client/match/engine/ball/Bat.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/haptics/HapticPlugin.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/field/Door.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(Bat);

namespace {

// Drawn back, then aiming to the left, the middle and the right.
constexpr Vector3 kPoses[] = {{0, 90, -90}, {0, -35, 270}, {0, 0, 270}, {0, 65, 270}};
// Between swings the shape is turned from the first pose out over the plate, where it is seen. For a right-hander.
constexpr Vector3 kHeldOut{65, 0, 15};
// As a right-hander drops it.
constexpr Vector3 kLying{0, 25, -90};
constexpr float kLyingHeight = 0.035f;
constexpr float kDropSeconds = 0.35f;
constexpr float kPickUpSeconds = 0.15f;
constexpr float kRecoverySeconds = 0.5f;
constexpr float kChangeHandsSeconds = 0.3f;
// The sideways share of a hit at the edge of the band.
constexpr float kWidestHit = 0.68f;
constexpr float kAimingTimeScale = 0.05f;

} // namespace

const Bat::SwingOverrides Bat::SwingOverrides::None{.CanHit = true};
const Bat::SwingOverrides Bat::SwingOverrides::NoHit{.MustMiss = true};

Bat::SwingOverrides Bat::SwingOverrides::HitDir(Vector3 dir)
{
    return {.CanHit = true, .MustHit = true, .OverrideHitDir = dir};
}

Bat::SwingOverrides Bat::SwingOverrides::HitDirAndHitPosForNetReplication(Vector3 dir, Vector3 pos)
{
    return {.CanHit = true, .IgnoreStun = true, .MustHit = true, .OverrideHitDir = dir, .OverrideHitPos = pos};
}

void Bat::OnStart()
{
    m_trailRenderers = Owner()->GetComponentsInChildren<Trail>();
    ResetMarkers();
    HideBallGuides();
    Drop();
    // Nobody has dropped it.
    Tweens::CompleteAll(meshRenderer->GetTransform());
}

void Bat::OnUpdate()
{
    if (IsStunned())
        m_stunTimer -= Clock::FrameTime();
    UpdateHelperArrow();
}

Bat::SwingResult Bat::Swing(const SwingOverrides& overrides)
{
    Clock::SetTimeScale(1);
    if (IsStunned() && !overrides.IgnoreStun)
        return {};

    m_stunTimer = totalStunTime;
    swingParticle->Play();
    Tuning::gameplayAudioEvents()->batSwing.Play();
    AnimateSwing();
    OnSwing();
    return {.hit = Hit(overrides), .swung = true};
}

// Half a turn over the plate, and on around the batter's back.
void Bat::AnimateSwing()
{
    const Vector3 halfTurn{0, isLeftHanded ? 180.f : -180.f, 0};
    Tweens::KillAll(meshTransform);
    meshTransform->SetEulerAngles(kPoses[0]);
    HoldOut(false, swingDuration / 2);
    SetTrailsEmitting(true);
    Tweens::Rotate(meshTransform, halfTurn, swingDuration).By().OnComplete(this, [this, halfTurn] {
        SetTrailsEmitting(false);
        Tweens::Rotate(meshTransform, halfTurn, kRecoverySeconds).By();
        HoldOut(true, kRecoverySeconds);
    });
}

void Bat::HoldOut(bool out, float seconds)
{
    const Vector3 angles = out ? kHeldOut * Vector3{isLeftHanded ? -1.f : 1.f, 1, 1} : Vector3();
    const Ref<Transform> shape = meshRenderer->GetTransform();
    m_isDropped = false;
    Tweens::KillAll(shape);
    Tweens::RotateLocal(shape, angles, seconds);
    Tweens::MoveLocal(shape, 0, seconds);
}

void Bat::Drop()
{
    const Ref<Transform> shape = meshRenderer->GetTransform();
    m_isDropped = true;
    Tweens::KillAll(shape);
    Tweens::Rotate(shape, kLying * Vector3{1, isLeftHanded ? -1.f : 1.f, isLeftHanded ? -1.f : 1.f}, kDropSeconds);
    Tweens::Move(shape, Axes::Y(kLyingHeight), kDropSeconds).With(Ease::OutBounce);
}

void Bat::PickUp()
{
    HoldOut(true, kPickUpSeconds);
}

void Bat::SetTrailsEmitting(bool emitting)
{
    for (const Ref<Trail>& trail : m_trailRenderers)
        trail->emitting = emitting;
}

std::optional<Bat::HitResult> Bat::Hit(const SwingOverrides& overrides)
{
    if (!ball || !overrides.CanHit || overrides.MustMiss || !(overrides.MustHit || IsBallInRange()))
        return std::nullopt;

    const HitResult hit{.ReturnDir = overrides.OverrideHitDir.value_or(GetBallHitDirection()),
                        .HitPos = overrides.OverrideHitPos.value_or(ball->GetTransform()->Position())};
    hitParticle->GetTransform()->SetPosition(hit.HitPos);
    hitParticle->GetTransform()->SetForward(hit.ReturnDir);
    hitParticle->Play();
    ball->HitStartPos(hit.HitPos, hit.ReturnDir, hitPower);
    UpdateHelperArrow();
    PlayHitSound(hit);
    OnHitBall();
    Haptic::HapticPlugin::Generate(Haptic::FeedBackType::ImpactMedium);
    ShowLastHitMarker(hit.HitPos);
    return hit;
}

// What is not finite fails both comparisons.
bool Bat::IsPossibleHit(const HitResult& hit) const
{
    constexpr float kTolerance = 0.01f;
    return std::abs(hit.ReturnDir.Length() - 1) <= kTolerance &&
           Distance(meshTransform->Position(), hit.HitPos) <= maxDistance + kTolerance;
}

void Bat::PlayHitSound(const HitResult& hit) const
{
    GameplayAudioEvents& sounds = *Tuning::gameplayAudioEvents();
    if (gamestate()->Bats().IsDefaultBat(activeBatId))
        sounds.ballHitGen.PlayWithParam("HitCount", static_cast<float>(GetBallTargetIndex(hit.HitPos, hit.ReturnDir)));
    else
        sounds.ballHitSkin.Play();
}

float Bat::DistanceToBall() const
{
    return Distance(meshTransform->Position(), ball->GetTransform()->Position());
}

bool Bat::IsBallInRange(float extraDistance) const
{
    const float side = ball->GetTransform()->Position().x - meshTransform->Position().x;
    return DistanceToBall() <= maxDistance + extraDistance && (isLeftHanded ? side <= 0 : side >= 0);
}

bool Bat::IsBallComing() const
{
    return GetSignedBallBatDistance(GetTransform()->Position().z) > 0;
}

// An early hit is pulled to the batter's own side.
Vector3 Bat::GetBallHitDirection(Ref<Transform> ballTransform) const
{
    const float depth = (ballTransform ? ballTransform : ball->GetTransform())->Position().z;
    const float earliness = (depth - (GetTransform()->Position().z - maxDistance)) / (2 * maxDistance);
    const float latest = isLeftHanded ? -kWidestHit : kWidestHit;
    const float x = Lerp(latest, -latest, earliness);
    return Vector3{x, 0, 1 - std::abs(x)}.Normalized();
}

Vector3 Bat::GetBallHitLocation(Ref<Transform> ballTransform) const
{
    return GetTransform()->Position() + GetBallHitDirection(ballTransform) * hitPower;
}

Vector3 Bat::GetBallHitLocation_ByHitWall(Ref<Transform> door, Vector3 spawnPosition) const
{
    // To which it may still be on its way, after a change of hands.
    const Vector3 position = At(battingPositions, isLeftHanded)->Position();
    // The bat stands beside the ball's path, so from there the doors on its own side seem nearer the middle.
    const float away = (door->Position() - position).Normalized().x * (isLeftHanded ? -1.f : 1.f);
    const float widest = away > 0 ? 0.95f : 0.76f;
    const float earliness = (widest - away) / (2 * widest);
    return {spawnPosition.x, spawnPosition.y, 2 * maxDistance * earliness + (position.z - maxDistance)};
}

int Bat::GetBallTargetIndex(Vector3 position, Vector3 direction)
{
    for (const RayHit& hit : Physics::CastRay(position, direction)) {
        const Ref<SceneObject> parent = hit.collider->Owner()->Parent();
        if (const Ref<Door> door = parent ? parent->GetComponent<Door>() : Ref<Door>())
            return door->scoreType <= ScoreTypes::HOME_RUN ? static_cast<int>(door->scoreType) : 0;
    }
    return 0;
}

float Bat::GetSignedBallBatDistance(float returnPosZ) const
{
    return ball->GetTransform()->Position().z - returnPosZ;
}

void Bat::UpdateHelperArrow()
{
    // A ball that comes bouncing back must not slow the time again, nor one that passes a bat on the ground.
    if (!useHelperArrow || isOpponents || IsStunned() || m_isDropped || ball->hit)
        return ResetHelperArrow();
    const bool inRange = IsBallInRange();
    const bool isComing = IsBallInRange(helperArrowExtraDistance) && IsBallComing();
    if (!inRange && !isComing)
        return ResetHelperArrow();

    arrowPivot->Owner()->SetActive(inRange);
    // From the ball, as the hit goes: a line from the bat would miss by up to half a door.
    arrowPivot->SetPosition(ball->GetTransform()->Position());
    arrowPivot->SetForward(GetBallHitDirection());

    const bool inTutorial = Tutorial::IsActive();
    const float slowest = inTutorial && !useAimAssist ? 1 : kAimingTimeScale;
    Clock::SetTimeScale(Lerp(slowest, 1, (DistanceToBall() - maxDistance) / HelperArrowBandSize()));
    if (!std::exchange(m_slowsTime, true) && !inTutorial)
        Tuning::gameplayAudioEvents()->slowMotionStart.Play();
}

void Bat::ResetHelperArrow()
{
    if (std::exchange(m_slowsTime, false))
        Clock::SetTimeScale(1);
    if (arrowPivot)
        arrowPivot->Owner()->SetActive(false);
}

void Bat::ShowLastHitMarker(Vector3 position)
{
    if (!showLastHitBallMarker || lastHitMarkerPool->ChildCount() == 0)
        return;
    const Ref<SceneObject> marker = lastHitMarkerPool->Child(m_lastHitMarkerIndex);
    m_lastHitMarkerIndex = (m_lastHitMarkerIndex + 1) % lastHitMarkerPool->ChildCount();

    const auto fadeOut = [this](Ref<Renderer> renderer) {
        Tweens::KillAllOnObject(renderer->Owner());
        renderer->color.a = 1;
        return Tweens::Fade(renderer, 0, lastHitMarkerFadeTime);
    };
    marker->SetActive(true);
    marker->GetTransform()->SetPosition(position);
    marker->GetTransform()->SetRotation(ball->GetTransform()->Rotation());
    fadeOut(marker->GetComponent<Renderer>()).OnComplete([marker] { marker->SetActive(false); });

    if (const Ref<SpriteRenderer> ring = marker->GetComponentInChildren<SpriteRenderer>()) {
        fadeOut(ring);
        ring->GetTransform()->SetLocalScale({0.012f, 0.012f, 0.012f});
        Tweens::Scale(ring->GetTransform(), 0.03f, lastHitMarkerFadeTime);
    }
}

void Bat::ResetMarkers()
{
    for (const Ref<SceneObject>& marker : lastHitMarkerPool->Children())
        marker->SetActive(false);
    m_lastHitMarkerIndex = 0;
}

void Bat::ShowBallGuides(const std::vector<Ref<Door>>& doors)
{
    HideBallGuides();
    while (tutorialBalls.size() < doors.size())
        tutorialBalls.push_back(Instantiate(First(tutorialBalls), First(tutorialBalls)->Parent()));

    for (size_t i = 0; i < doors.size(); ++i) {
        if (doors[i]->IsOutDoor())
            continue;
        const Ref<Transform> guide = tutorialBalls[i]->GetTransform();
        guide->Owner()->SetActive(true);
        guide->SetPosition(GetBallHitLocation_ByHitWall(doors[i]->GetTransform(), guide->Position()));
    }
}

void Bat::HideBallGuides()
{
    for (const Ref<SceneObject>& guide : tutorialBalls)
        guide->SetActive(false);
}

void Bat::UpdateHand(bool isLeft)
{
    isLeftHanded = isLeft;
    Tweens::Move(GetTransform(), At(battingPositions, isLeft)->Position(), kChangeHandsSeconds);
    if (!m_isDropped)
        HoldOut(true, kChangeHandsSeconds);
    ResetMarkers();
}

void Bat::SetBatPosition(int pose)
{
    if (pose < 0 || pose >= std::ssize(kPoses))
        return;
    Tweens::Rotate(meshTransform, kPoses[pose], swingDuration);
    HoldOut(pose == 0, swingDuration);
}

void Bat::SetOnFire(bool on)
{
    on ? fireEffect->Play() : fireEffect->Stop();
}

void Bat::SetFireColor(Color color)
{
    fireEffect->startColor = color;
}

void Bat::SetMesh(Ref<Mesh> mesh)
{
    meshRenderer->SetMesh(mesh);
}

void Bat::SetMaterial(Ref<Material> material)
{
    meshRenderer->SetMaterial(material);
}
