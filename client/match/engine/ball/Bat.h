#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"

#include <optional>

class Ball;
class Door;

namespace engine {
class Material;
class Mesh;
class MeshRenderer;
class Particles;
class Trail;
} // namespace engine

// A swing hits while the ball is within reach, and the ball's depth at that moment decides where it goes. So the hit
// window is a stretch of the pitch's path: a faster pitch has a shorter one.
class Bat : public Component {
public:
    // Bends the rules for one swing.
    struct SwingOverrides {
        static const SwingOverrides None;
        static const SwingOverrides NoHit;
        static SwingOverrides HitDir(Vector3 dir);
        static SwingOverrides HitDirAndHitPosForNetReplication(Vector3 dir, Vector3 pos);

        bool CanHit = false;
        bool IgnoreStun = false;
        bool MustHit = false;
        bool MustMiss = false;
        std::optional<Vector3> OverrideHitDir;
        std::optional<Vector3> OverrideHitPos;
    };

    struct HitResult {
        Vector3 ReturnDir;
        Vector3 HitPos;
    };

    struct SwingResult {
        std::optional<HitResult> hit;
        // A stunned bat does not.
        bool swung = false;
    };

    // Also a refused one sets the time scale to 1.
    SwingResult Swing(const SwingOverrides&);
    std::optional<HitResult> Hit(const SwingOverrides&);
    // For a while after each swing.
    bool IsStunned() const { return m_stunTimer >= 0; }
    // For what a peer reports: finite values, a unit direction, and a point within reach.
    bool IsPossibleHit(const HitResult&) const;

    float HitBandSize() const { return maxDistance; }
    float HelperArrowBandSize() const { return maxDistance + helperArrowExtraDistance; }
    float MaxBandSize() const { return std::max(HitBandSize(), HelperArrowBandSize()); }
    bool IsBallInRange(float extraDistance = 0) const;
    // Until it is level with the bat.
    bool IsBallComing() const;
    // Without a transform, of its own ball.
    Vector3 GetBallHitDirection(Ref<Transform> ballTransform = {}) const;
    Vector3 GetBallHitLocation(Ref<Transform> ballTransform = {}) const;
    // The spawn position, at about the depth from which a hit goes to that door.
    Vector3 GetBallHitLocation_ByHitWall(Ref<Transform> door, Vector3 spawnPosition) const;
    // 1 to 4 for the first door on that line if it is a single to a home run, else 0.
    static int GetBallTargetIndex(Vector3 position, Vector3 direction);
    float GetSignedBallBatDistance(float returnPosZ) const;

    void ShowBallGuides(const std::vector<Ref<Door>>&);
    void HideBallGuides();
    void UpdateHand(bool isLeft);
    // Between two batters it lies on the ground.
    void Drop();
    void PickUp();
    // One of the poses 0 to 3; any other does nothing.
    void SetBatPosition(int pose);
    void SetOnFire(bool on);
    void SetFireColor(Color);
    void SetMesh(Ref<Mesh>);
    void SetMaterial(Ref<Material>);

    Ref<Transform> meshTransform;
    // On a child of that.
    Ref<MeshRenderer> meshRenderer;
    float swingDuration = 0.1f;
    Ref<Ball> ball;
    float hitPower = 200;
    // The reach, and half the depth over which a hit's direction sweeps the field.
    float maxDistance = 4.5f;
    float totalStunTime = 1.5f;
    float lastHitMarkerFadeTime = 1;
    // Its children are the markers.
    Ref<SceneObject> lastHitMarkerPool;
    // For a right-handed batter, then for a left-handed one.
    std::vector<Ref<Transform>> battingPositions;
    Ref<Particles> fireEffect;
    Ref<Particles> swingParticle;
    Ref<Particles> hitParticle;
    Ref<Transform> arrowPivot;
    // For the player's bat. The arrow brings slow motion with it; in the tutorial only together with the aim assist.
    bool useHelperArrow = false;
    bool useAimAssist = false;
    bool showLastHitBallMarker = true;
    // The first is copied for more.
    std::vector<Ref<SceneObject>> tutorialBalls;
    float helperArrowExtraDistance = 0.5f;

    std::string activeBatId;
    bool isOpponents = false;
    bool isLeftHanded = false;
    Event<> OnHitBall;
    Event<> OnSwing;

private:
    void OnStart() override;
    void OnUpdate() override;
    void OnDisable() override { ResetHelperArrow(); }

    float DistanceToBall() const;
    void AnimateSwing();
    void HoldOut(bool out, float seconds);
    void SetTrailsEmitting(bool);
    void PlayHitSound(const HitResult&) const;
    void ShowLastHitMarker(Vector3 position);
    void ResetMarkers();
    void UpdateHelperArrow();
    void ResetHelperArrow();

    std::vector<Ref<Trail>> m_trailRenderers;
    float m_stunTimer = 0;
    bool m_slowsTime = false;
    bool m_isDropped = false;
    int m_lastHitMarkerIndex = 0;

    BOOST_DESCRIBE_CLASS(Bat, (Component),
                         (meshTransform, meshRenderer, swingDuration, ball, hitPower, maxDistance, totalStunTime,
                          lastHitMarkerFadeTime, lastHitMarkerPool, battingPositions, fireEffect, swingParticle,
                          hitParticle, arrowPivot, useHelperArrow, useAimAssist, showLastHitBallMarker, tutorialBalls,
                          helperArrowExtraDistance),
                         (), ())
};
