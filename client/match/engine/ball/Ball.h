#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"

class MatchManager;
class PitchData;

namespace engine {
class Body;
class Collider;
class Material;
class Particles;
class Renderer;
class Trail;
} // namespace engine

// Frozen and placed by the pitch's curves until it is hit; from then on a free body.
class Ball : public Component {
public:
    static constexpr std::string_view kTag = "Ball";

    static bool IsBall(const Collider&);

    // The effectiveness is in percent. Display scenes have no match.
    void Pitch(Vector3 from, Vector3 to, Ref<PitchData>, float effectiveness, Ref<MatchManager>);
    void Hit(Vector3 hitDirection, float power);
    void HitStartPos(Vector3 startPos, Vector3 hitDirection, float power);
    void Stop();
    void RemoveConstrains();
    // Also ends a pitch.
    void ResetBall(Vector3 position);

    void RandomizeMaterial();
    void SetOnFire(bool on);
    void SetOnIce(bool on);
    void SetFireColor(Color);
    // It shows from the next hit. Empty for none.
    void SetBallTrailEffect(Ref<SceneObject> effectTemplate);

    // On a child, with all else that is seen of the ball.
    Ref<Renderer> ballRenderer;
    std::vector<Ref<Material>> materials;
    Ref<Body> body;
    Ref<Particles> fire;
    Ref<Particles> ice;
    Ref<Trail> trailRenderer;
    Ref<Transform> ballTrailContainer;

    // From the hit to the next pitch.
    bool hit = false;
    bool onFire = false;
    bool onIce = false;
    // Factors on the pitch's speed: an ability's, and that of an event's rounds.
    float speedModifier = 1;
    float roundSpeedModifier = 1;
    // Taken off the pitcher's effectiveness, where 1 is all of it.
    float equippedBatSpeedModifier = 1;
    bool pauseMovement = false;
    Ref<SceneObject> ballTrailEffect;
    // With the final speed.
    Event<float, Ref<PitchData>> OnPitched;

private:
    void OnFixedStep() override;
    void OnUpdate() override;

    float PitchSpeed(const PitchData&, float effectiveness, Ref<MatchManager>) const;
    Routine FollowPitch(Vector3 from, Vector3 to, Ref<PitchData>, float speed);
    Routine RestartTrail();

    Vector3 m_positionBeforeStep;
    float m_timeSinceStep = 0;

    BOOST_DESCRIBE_CLASS(Ball, (Component),
                         (ballRenderer, materials, body, fire, ice, trailRenderer, ballTrailContainer), (), ())
};
