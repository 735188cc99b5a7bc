#include "client/audio/GameplayAudioEvents.h"
#include "client/cheats/overlays/DebugForceDoorAbilityButton.h"
#include "client/common/CoroutineManager.h"
#include "client/match/engine/MatchUI.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/modes/boss/BossHuntField.h"
#include "client/match/presentation/modes/boss/BossHuntHud.h"
#include "client/match/presentation/modes/boss/BossHuntMatch.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/core/random/vtRandom.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/session/UnsavedMatch.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/modes/boss/BossHuntResultScreen.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"
#include "engine/controls/Button.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/TimeStop.h"
#include "engine/text/Text.h"

using namespace GameServer;

namespace {

// A pitch that meets neither bat nor strike zone in this time counts as missed.
constexpr float kLongestHuntPitch = 6;
constexpr float kGetUpSeconds = 0.6f;
// After the last pitch, for its health to be seen at 0.
constexpr float kBossFallSeconds = 1;

bool IsClubHunt(const MatchManager& match)
{
    return match.PreMatchData->opsTuningType == OpsTuningType::ClanBossHunt;
}

} // namespace

void BossHuntMatchLoop::OnStart()
{
    EventManager::AddListener<MatchManager::ForfeitEvent>(this, &BossHuntMatchLoop::MatchEnd);
    m_field = m_match->BossHuntField;
    m_hud = m_field->GetHud();
    m_boss = m_field->GetBoss();
    m_boss->OnBossDamaged.Add(this, &BossHuntMatchLoop::OnBossDamaged);
    m_tuning = m_field->GetData().MatchData;
    m_waves = m_tuning->GetMatchDataByBossHealth(m_boss->GetHealthT());
    m_healthBeforeHit = m_boss->CurrentHealth;
    m_startTime = Clock::UtcNow();

    BindButtons();
    BindDevelopmentControls();
    PrepareField();
    m_match->StartRoutine(Loop());
}

void BossHuntMatchLoop::OnEnd()
{
    EventManager::RemoveListener<MatchManager::ForfeitEvent>(this, &BossHuntMatchLoop::MatchEnd);
}

void BossHuntMatchLoop::BindButtons()
{
    m_hud->toggleBattingStanceButton->onClick.Add(this, &BossHuntMatchLoop::ToggleBattingStance);
    m_hud->ContinueAfterReviveButton->onClick.Add(this, [this] { m_continuePressed = true; });
    m_hud->ContinueAfterReviveButton->Owner()->SetActive(false);
}

void BossHuntMatchLoop::BindDevelopmentControls()
{
    const auto damage = [this](int times) {
        const PreMatchData::BossHuntInfo& info = m_match->PreMatchData->bossHuntInfo;
        for (int i = 0; i < times; ++i)
            m_boss->Damage(info.baseDamage + info.bonusDamage);
    };
    m_hud->DEBUG_DamageBoss->onClick.Add(this, [damage] { damage(1); });
    m_hud->DEBUG_DamageBoss100->onClick.Add(this, [damage] { damage(100); });
    m_hud->DEBUG_End->onClick.Add(this, [this] {
        m_field->HasMinionsAtBase = true;
        OnMinionReachedTarget(nullptr);
    });
    const auto force = [this](const DoorAbilityData& ability) { AttemptToAddDoorAbility(&ability); };
    m_hud->DEBUG_ForceDoorAbility->Populate(
        m_tuning->Abilities.DoorAbilities, [&](const DoorAbilityData& ability, Ref<SceneObject> item) {
            item->GetComponent<DebugForceDoorAbilityButton>()->Setup(ability, {this, force});
        });
}

void BossHuntMatchLoop::PrepareField()
{
    Field& field = *m_match->Field;
    m_field->ShowMarkers(true);
    for (const Ref<Ramp>& ramp : field.ramps)
        ramp->SetRampScale(m_tuning->GetRampSize(m_field->GetDifficulty()), true);

    field.SetHideOutWalls(true);
    field.PopulateDoors();
    for (const Ref<Door>& door : field.fieldDoors) {
        m_doorStates.push_back({.width = field.GetBackWallWidth() / static_cast<float>(field.numberOfDoors)});
        door->OnBallEnter.Add(this, &BossHuntMatchLoop::OnDoorScore);
        door->Init();
        door->ForceHide();
    }
}

Routine BossHuntMatchLoop::Loop()
{
    for (int pitchIndex = 0; !m_boss->IsDead(); ++pitchIndex) {
        co_await Until([&] { return m_pauses == 0; });
        AbilityManager::AbilityHook(AbilityTriggerMoments::TURN_START, *m_match);
        AbilityManager::RemovePendingAbilities();
        MoveRamp();
        co_await Seconds{0.8f};

        const int hitsBefore = m_bossHits;
        m_match->pitcher->ResetBall(m_match->Ball);
        AddDoorAbilities(pitchIndex);
        co_await SpawnMinions(pitchIndex);
        co_await Seconds{0.8f};

        if (!m_field->HasMinionsAtBase && !m_boss->IsDead())
            co_await Pitch();
        for (; m_numberOfAbilitiesTriggered > 0; --m_numberOfAbilitiesTriggered)
            co_await Seconds{3};

        m_isPitching = false;
        UpdateStanceButton();
        if (m_bossHits == hitsBefore)
            m_currentHitStreak = 0;
    }
    // A ball that was still flying may have killed it behind the offer, which must get its answer first.
    co_await Until([&] { return !m_isOfferingSecondChance; });
    Decide();
    co_await Seconds{kBossFallSeconds};
    MatchEnd();
}

// From one side to the other and back.
void BossHuntMatchLoop::MoveRamp()
{
    const std::vector<Ref<Ramp>>& ramps = m_match->Field->ramps;
    const int last = static_cast<int>(ramps.size()) - 1;
    m_activeRampIndex = std::clamp(m_activeRampIndex + m_rampTravelingDir, 0, last);
    if (m_activeRampIndex == 0 || m_activeRampIndex == last)
        m_rampTravelingDir = m_activeRampIndex == 0 ? 1 : -1;
    for (int i = 0; i <= last; ++i)
        i == m_activeRampIndex ? ramps[i]->Up(true) : ramps[i]->Down(true);

    m_boss->resetRotationOnArrival = true;
    m_boss->WalkToTargets({m_field->GetBossWalkSpot(m_activeRampIndex)});
    m_boss->DisplayData.Move.Play();
    m_boss->DisplayData.FoleySpin.Play();
}

Routine BossHuntMatchLoop::SpawnMinions(int pitchIndex)
{
    for (const BossHuntMatchData::MinionSizes size : m_waves.GetRound(pitchIndex)->SpawnSizes) {
        if (m_pauses == 0) {
            const Ref<Minion> minion = m_field->SpawnMinion(size);
            minion->OnKilled.Add(this, &BossHuntMatchLoop::OnMinionKilled);
            minion->OnMinionReachedTarget.Add(this, &BossHuntMatchLoop::OnMinionReachedTarget);
            ++m_minionsSpawned;
        }
        co_await Seconds{0.5f};
    }
}

Routine BossHuntMatchLoop::Pitch()
{
    m_isPitching = true;
    m_ballIsHit = false;
    UpdateStanceButton();
    m_match->pitcher->ThrowBall(m_match);
    ++m_pitchesCount;

    for (float flight = 0; !m_ballIsHit && !m_field->HasMinionsAtBase && flight < kLongestHuntPitch;) {
        co_await NextFrame{};
        flight += m_pauses == 0 ? Clock::FrameTime() : 0;
    }
    if (!m_field->HasMinionsAtBase)
        co_await Seconds{2};
}

void BossHuntMatchLoop::OnStrike()
{
    m_ballIsHit = true;
    if (m_match->currentBatter)
        CallMiss();
}

void BossHuntMatchLoop::UpdateStanceButton() const
{
    m_hud->toggleBattingStanceButton->Owner()->SetActive(!m_isPitching && !m_boss->IsDead());
    m_hud->toggleBattingStanceButton->SetInteractable(!m_isPitching && !m_playerIsCrossingPlate && !m_deadBatter);
}

void BossHuntMatchLoop::ToggleBattingStance()
{
    // A minion that is sent on its way would walk through a pause.
    if (m_field->HasMinionsAtBase || m_pauses > 0)
        return;
    const bool leftHand = !m_match->Bat->isLeftHanded;
    m_match->SetCurrentBatterHand(leftHand);
    const Field& field = *m_match->Field;
    m_field->MinionMoveTarget =
        (leftHand ? field.battingPositionLeft : field.battingPositionRight)->Position() + Vector3{0, 0, 0.05f};
    m_field->UpdateMinionsMoveDirection();

    m_playerIsCrossingPlate = true;
    UpdateStanceButton();
    m_match->CallLater(2, [this] {
        m_playerIsCrossingPlate = false;
        UpdateStanceButton();
    });
}

void BossHuntMatchLoop::AddDoorAbilities(int pitchIndex)
{
    AttemptToAddDoorAbility(m_tuning->Abilities.ShouldSpawnDoorAtPitchIndex(pitchIndex) ? DrawDoorAbility() : nullptr);
}

const BossHuntMatchData::DoorAbilityData* BossHuntMatchLoop::DrawDoorAbility() const
{
    const auto weightOf = [this](const DoorAbilityData& ability) {
        return ability.IsOneTimeUse && IndexOf(m_usedOneTimeAbilities, ability.Data) >= 0 ? 0 : ability.Weight;
    };
    int sum = 0;
    for (const DoorAbilityData& ability : m_tuning->Abilities.DoorAbilities)
        sum += weightOf(ability);

    int roll = vtRandom(Clock::TickCount()).Next(0, sum);
    for (const DoorAbilityData& ability : m_tuning->Abilities.DoorAbilities)
        if (roll -= weightOf(ability); roll < 0)
            return &ability;
    return nullptr;
}

// Without an ability it only brings the doors up to date.
void BossHuntMatchLoop::AttemptToAddDoorAbility(const DoorAbilityData* newAbility)
{
    Field& field = *m_match->Field;
    if (std::ranges::any_of(field.fieldDoors, [](Ref<Door> door) { return door->IsAnimating(); }))
        return;

    std::vector<DoorState*> free;
    for (DoorState& state : m_doorStates)
        if (state.scoreType == ScoreTypes::OUT)
            free.push_back(&state);
    const bool isAdded = newAbility && !free.empty();
    if (isAdded) {
        DoorState& state = *free[Random().Integer(0, static_cast<int>(free.size()))];
        state.scoreType = ScoreTypes::ABILITY;
        state.ability = newAbility->Data;
        if (newAbility->IsOneTimeUse)
            m_usedOneTimeAbilities.push_back(newAbility->Data);
    }

    field.DistributeWalls(m_doorStates, 0);
    for (const Ref<Door>& door : field.fieldDoors)
        if (!door->IsOutDoor())
            door->SetAbilitySprite(door->doorState.ability->abilityIcon);
    if (std::exchange(m_refreshDoors, false) || isAdded)
        field.StartRoutine(field.DoDoorSequence());
    else
        field.ResetOpenDoors();
}

void BossHuntMatchLoop::OnDoorScore(Ref<Door> door, ScoreTypes)
{
    if (m_ended || m_isOfferingSecondChance)
        return;
    door->StopAttentionParticle();
    CloseDoorsBut(door);
    m_match->StartRoutine(IDoAbilityPresentation(door, door->doorState.ability));
}

void BossHuntMatchLoop::CloseDoorsBut(Ref<Door> scored) const
{
    for (const Ref<Door>& door : m_match->Field->fieldDoors)
        if (door != scored)
            door->Close();
}

Routine BossHuntMatchLoop::IDoAbilityPresentation(Ref<Door> door, Ref<AbilityData> data)
{
    const std::shared_ptr<AbilityBase> ability = AbilityManager::TriggerBossHuntDoorAbility(data, *m_match);
    if (!ability)
        co_return;
    ++m_numberOfAbilitiesTriggered;
    co_await Seconds{0.5f};

    PauseGameElements();
    CloseDoorsBut(door);
    DoorState& state = At(m_doorStates, IndexOf(m_match->Field->fieldDoors, door));
    state = {.width = state.width};
    door->DoHide(0.25f);
    m_refreshDoors = true;

    m_match->OnAbilityTrigger(data, 0, false);
    m_match->PlayAbilityTriggerSound(true);
    ability->OnActivate(data, *m_match);
    co_await Seconds{2.5f};

    ResumeGameElements();
    ability->OnActivatePostPresentation(*m_match);
}

void BossHuntMatchLoop::PauseGameElements()
{
    ++m_pauses;
    m_match->Ball->pauseMovement = true;
    for (const Ref<Minion>& minion : m_field->GetActiveMinions())
        minion->PauseMovement();
}

void BossHuntMatchLoop::ResumeGameElements()
{
    if (--m_pauses > 0)
        return;
    m_match->Ball->pauseMovement = false;
    for (const Ref<Minion>& minion : m_field->GetActiveMinions())
        minion->ResumeMovement();
}

void BossHuntMatchLoop::OnBossDamaged(float baseDamage, float bonusDamage, float scorcherDamage)
{
    const int health = m_boss->CurrentHealth;
    m_hud->RewardClearedBars();
    m_hud->AnimateHealthT(m_hud->GetConvertedBossHuntProgressBarRatio(health, m_boss->GetHealthT()));
    if (baseDamage != 0)
        m_hud->DisplayDamageTaken(-(baseDamage + scorcherDamage), false, 0);
    if (bonusDamage != 0)
        m_hud->DisplayDamageTaken(-bonusDamage, true, 0.5f);
    m_hud->AnimateHealthText(health, std::exchange(m_healthBeforeHit, health), m_boss->MaxHealth);

    ++m_bossHits;
    m_bossScorcherHits += scorcherDamage != 0;
    m_highestHitStreak = std::max(m_highestHitStreak, ++m_currentHitStreak);
}

void BossHuntMatchLoop::OnMinionKilled(Ref<Minion> minion)
{
    if (minion->HitByBall)
        AbilityManager::AbilityHook(AbilityTriggerMoments::FIELDER_HIT, *m_match);
    ++m_minionsKilled;
}

void BossHuntMatchLoop::OnMinionReachedTarget(Ref<Minion>)
{
    // Whoever has beaten the boss stays on his feet until the results.
    if (m_deadBatter || m_ended || m_boss->IsDead())
        return;
    m_deadBatter = std::exchange(m_match->currentBatter, {});
    m_deadBatter->StopWalkToTargets();
    m_deadBatter->DoFallAnimation();
    m_match->Bat->Drop();
    UpdateStanceButton();
    Tuning::gameplayAudioEvents()->FoleyPlayerGetHit.Play();
    // Only a second chance takes him further. Who closes the game at its offer has lost nothing.
    Decide();
    m_match->StartRoutine(I_DelayEnd());
}

Routine BossHuntMatchLoop::I_DelayEnd()
{
    co_await Seconds{1};
    if (!m_boss->IsDead() && !std::exchange(m_alreadyShownSecondChance, true) &&
        GameState()->ExecuteCommand(CommandApi::ShouldShowBossHuntSecondChanceAd{}))
        co_await OfferSecondChance();
    if (m_deadBatter || m_boss->IsDead())
        MatchEnd();
}

Routine BossHuntMatchLoop::OfferSecondChance()
{
    const auto hasWatched = std::make_shared<std::optional<bool>>();
    m_isOfferingSecondChance = true;
    std::optional<TimeStop> timeStop(std::in_place);
    PauseGameElements();
    m_hud->ShowSecondChancePopup(m_field->GetData(), [hasWatched](bool answer) { *hasWatched = answer; });
    co_await Until([&] { return hasWatched->has_value(); });
    timeStop.reset();

    if (**hasWatched) {
        m_hud->ContinueAfterReviveButton->Owner()->SetActive(true);
        co_await Until([&] { return m_continuePressed; });
        Revive();
    }
    m_isOfferingSecondChance = false;
}

void BossHuntMatchLoop::Revive()
{
    m_hud->ContinueAfterReviveButton->Owner()->SetActive(false);
    for (const Ref<Minion>& minion : m_field->GetActiveMinions())
        minion->KillMinion();
    ResumeGameElements();
    m_field->HasMinionsAtBase = false;
    m_match->currentBatter = std::exchange(m_deadBatter, {});
    m_match->currentBatter->DoGetUpAnimation();
    UpdateStanceButton();
    // He may have fallen on his way across the plate.
    m_match->CallLater(kGetUpSeconds, [this] { m_match->SetCurrentBatterHand(m_match->Bat->isLeftHanded); });
}

void BossHuntMatchLoop::MatchEnd()
{
    if (std::exchange(m_ended, true))
        return;
    OnEnd();
    m_match->RestoreTime();
    AbilityManager::ClearAbilities();
    m_match->Bat->useHelperArrow = m_match->Bat->useAimAssist = false;
    m_field->GetData().GameplayDisplayData.EventMatchMusic.Stop();

    const int damageDealt = DamageDealt();
    Report(damageDealt);
    // Where that cannot be saved, as on a full disk, the game starts anew before the results.
    UnsavedMatch::Keep([damage = static_cast<float>(damageDealt), isClubHunt = IsClubHunt(*m_match)] {
        GameState()->ExecuteCommand(CommandApi::FinishBossHuntMatch{.damageAmount = damage, .isClanEvent = isClubHunt});
    });
    Decide();
    const auto showResults = IsClubHunt(*m_match) ? &ClanBossHuntResultScreen::Show : &BossHuntResultScreen::Show;
    CoroutineManager::StartCoroutine(
        MatchUI::UnloadGameplayScene([=] { showResults(static_cast<float>(damageDealt)); }));
    m_match->StopAllRoutines();
}

int BossHuntMatchLoop::DamageDealt() const
{
    return m_match->PreMatchData->bossHuntInfo.currentBossHealth - m_boss->CurrentHealth;
}

void BossHuntMatchLoop::Decide() const
{
    GameState()->ExecuteCommand(CommandApi::DecideBossHuntMatch{.damageAmount = DamageDealt()});
}

void BossHuntMatchLoop::Report(int damageDealt) const
{
    const PreMatchData& record = *m_match->PreMatchData;
    const Boss& boss = *m_boss;
    Analytics::endBossHuntMatch(record, m_pitchesCount, m_bossHits, m_minionsSpawned, m_minionsKilled,
                                boss.HitBaseDamageAmount, boss.HitBonusDamageAmount,
                                RoundDown((Clock::UtcNow() - m_startTime).TotalSeconds()), damageDealt,
                                IsClubHunt(*m_match) ? m_hud->GetCurrentBarIndex() : -1, boss.IsDead());
    if (m_bossHits == 0)
        return;

    const int baseTotal = (m_bossHits + m_bossScorcherHits) * boss.HitBaseDamageAmount;
    Analytics::progressBossHunt(record.opsTuningKey, "damage_base", baseTotal,
                                record.bossHuntInfo.currentBossHealth - baseTotal, boss.MaxHealth);
    if (boss.HitBonusDamageAmount > 0)
        Analytics::progressBossHunt(record.opsTuningKey, "damage_bonus", boss.HitBonusDamageAmount * m_bossHits,
                                    boss.CurrentHealth, boss.MaxHealth);
    if (GameState()->DailyQuests().IsTrackingStat("BossHitStreak"))
        GameState()->ExecuteCommand(
            CommandApi::DailyQuestsCommands::SetMaxQuestProgress{.key = "BossHitStreak", .value = m_highestHitStreak});
}
