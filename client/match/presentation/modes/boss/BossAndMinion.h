#pragma once

#include "client/match/engine/players/BaseballPlayer.h"
#include "client/match/presentation/modes/boss/BossHuntMatchData.h"
#include "client/ui/modes/BossHuntTuning.h"

// Stands behind the wall, where only a ball from a ramp reaches it.
class Boss : public BaseballPlayer {
public:
    static void MarkFields(Marks<Boss>&);

    void Damage(int damageAmount);
    float GetHealthT() const;
    bool IsDead() const { return CurrentHealth < 1; }

    int MaxHealth = 0;
    int CurrentHealth = 0;
    int HitBaseDamageAmount = 0;
    int HitBonusDamageAmount = 0;
    // A hit then does its base damage twice.
    bool ScorcherDamageActivated = false;
    BossHuntTuning::BossGameplayData DisplayData;
    Event<float /*base*/, float /*bonus*/, float /*scorcher*/> OnBossDamaged;

private:
    void OnTriggerEnter(const Contact&) override;
    int ScorcherDamage() const { return ScorcherDamageActivated ? HitBaseDamageAmount : 0; }

    BOOST_DESCRIBE_CLASS(Boss, (BaseballPlayer), (), (), ())
};

// Hops towards the batter, until a ball knocks it over.
class Minion : public BaseballPlayer {
public:
    static void MarkFields(Marks<Minion>&);

    // A walk that is under way goes on beneath the new one, and reports its arrival too.
    void Move(Vector3 target);
    void PauseMovement();
    void ResumeMovement();
    void OnBallHit();
    void KillMinion();

    Ref<Collider> col;
    // The seconds of one hop.
    float stepDistance = 1;
    // The speed that a ball gains as it bounces off.
    float ballBounceFactor = 3.4f;
    BossHuntMatchData::MinionSizes MinionSize{};
    BossHuntTuning::MinionGameplayData DisplayData;
    bool HitByBall = false;
    bool isDead = false;
    Event<Ref<Minion>> OnMinionReachedTarget;
    Event<Ref<Minion>> OnKilled;

private:
    void OnTriggerEnter(const Contact&) override;
    void OnTriggerExit(const Contact& contact) override { OnTriggerEnter(contact); }
    void OnCollisionEnter(const Contact&) override;
    void OnCollisionExit(const Contact& contact) override { OnCollisionEnter(contact); }
    void Die();

    BOOST_DESCRIBE_CLASS(Minion, (BaseballPlayer), (col, stepDistance, ballBounceFactor), (), ())
};

// For that long. Nothing without a template.
void ShowHuntEffect(Ref<SceneObject> effectTemplate, Vector3 position, float seconds);
