#pragma once

#include "client/match/engine/DoorState.h"
#include "client/match/engine/phases/MatchSetup.h"
#include "client/match/presentation/modes/boss/BossHuntMatchData.h"
#include "engine/base/DateTime.h"

class Batter;
class Boss;
class BossHuntField;
class BossHuntHud;
class Door;
class Minion;

class BossHuntMatchSetup : public MatchSetup {
public:
    using MatchSetup::MatchSetup;

    void OnStart() override;
    MatchPhases OnUpdate() override { return MatchPhases::BOSS_HUNT_MATCH_LOOP; }

private:
    void SetUpBoss() const;
    void ReduceMatchHud() const;
    void SetUpPlayers() const;
};

// Pitch follows pitch until the boss is dead, a minion reaches the batter, or the player gives up. It ends by leaving
// the field for a results screen, which settles the match with the rules.
class BossHuntMatchLoop : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override;
    MatchPhases OnUpdate() override { return MatchPhases::BOSS_HUNT_MATCH_LOOP; }
    void OnEnd() override;
    void OnStrike() override;
    void OnBatHit() override { m_ballIsHit = true; }

private:
    using DoorAbilityData = BossHuntMatchData::DoorAbilityData;

    void BindButtons();
    void BindDevelopmentControls();
    void PrepareField();

    Routine Loop();
    void MoveRamp();
    Routine SpawnMinions(int pitchIndex);
    Routine Pitch();
    void UpdateStanceButton() const;
    void ToggleBattingStance();

    void AddDoorAbilities(int pitchIndex);
    const DoorAbilityData* DrawDoorAbility() const;
    void AttemptToAddDoorAbility(const DoorAbilityData*);
    void OnDoorScore(Ref<Door>, ScoreTypes);
    void CloseDoorsBut(Ref<Door>) const;
    Routine IDoAbilityPresentation(Ref<Door>, Ref<AbilityData>);
    void PauseGameElements();
    void ResumeGameElements();

    void OnBossDamaged(float baseDamage, float bonusDamage, float scorcherDamage);
    void OnMinionKilled(Ref<Minion>);
    void OnMinionReachedTarget(Ref<Minion>);

    Routine I_DelayEnd();
    Routine OfferSecondChance();
    void Revive();
    void MatchEnd();
    int DamageDealt() const;
    void Decide() const;
    void Report(int damageDealt) const;

    Ref<BossHuntField> m_field;
    Ref<Boss> m_boss;
    Ref<BossHuntHud> m_hud;
    Ref<BossHuntMatchData> m_tuning;
    BossHuntMatchData::MatchData m_waves;

    // From a minion's arrival until the batter is revived.
    Ref<Batter> m_deadBatter;
    bool m_isOfferingSecondChance = false;
    bool m_alreadyShownSecondChance = false;
    bool m_continuePressed = false;
    bool m_ended = false;
    // An ability's presentation and the second chance may overlap.
    int m_pauses = 0;

    bool m_isPitching = false;
    bool m_ballIsHit = false;
    bool m_playerIsCrossingPlate = false;
    int m_activeRampIndex = -1;
    int m_rampTravelingDir = 1;

    std::vector<DoorState> m_doorStates;
    bool m_refreshDoors = false;
    std::vector<Ref<AbilityData>> m_usedOneTimeAbilities;
    // Presentations that the loop has yet to wait for.
    int m_numberOfAbilitiesTriggered = 0;

    DateTime m_startTime;
    int m_pitchesCount = 0;
    // The last hit may be of more than the boss has left.
    int m_healthBeforeHit = 0;
    int m_bossHits = 0;
    int m_bossScorcherHits = 0;
    int m_minionsSpawned = 0;
    int m_minionsKilled = 0;
    int m_currentHitStreak = 0;
    int m_highestHitStreak = 0;
};
