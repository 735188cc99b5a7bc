#include "client/audio/GameplayAudioEvents.h"
#include "client/common/haptics/HapticPlugin.h"
#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/bot/Bot.h"
#include "client/match/engine/camera/IntenseMomentManager.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/phases/MatchPhase.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/AbilityHud.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchPopups.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/base/Lists.h"
#include "engine/base/Log.h"
#include "engine/base/Rounding.h"
#include "engine/physics/Collider.h"

void MatchManager::OnPitcherWindUp()
{
    m_hasSwungEarly = Bat->IsStunned();
}

void MatchManager::OnPitcherPitch()
{
    SetPitchLive(true);
    PitchStartTime = Clock::SceneTime();
    CurrentPhase().OnBallPitched();
    AbilityManager::AbilityHook(AbilityTriggerMoments::BALL_PITCH, *this);
    MatchHud->UpdatePitchesRemaining(--m_totalPitchesLeft);
}

void MatchManager::SetPitchLive(bool isLive)
{
    m_isPitchLive = isLive;
    MatchHud->LetSwingsThrough(isLive && currentPlayerIndex == 0);
}

void MatchManager::OnBallPitched(float speed, Ref<PitchData>)
{
    m_lastPitchSpeed = RoundHalfToEven(speed * Gamestate()->Game().PitchSpeedDisplayMultiplier());
}

void MatchManager::OnHitAreaButtonPress()
{
    if (currentPlayerIndex == 1)
        return RemindOfOpponentsTurn();
    if (!currentBatter)
        return;
    const auto [hit, swung] = Bat->Swing(m_isPitchLive ? Bat::SwingOverrides::None : Bat::SwingOverrides::NoHit);
    if (swung)
        TryRemoteSwing(hit ? std::optional(Pvp::Net::HitResultArgs{hit->HitPos, hit->ReturnDir}) : std::nullopt);
    Analytics::recordHitAreaButtonPress(PitchStartTime);
}

void MatchManager::RemindOfOpponentsTurn() const
{
    // Nobody means to swing at a ball that is in play, and the reminder would cover its outcome.
    const bool isInPlay = CurrentMatchPhase == MatchPhases::TURN_RESOLUTION && !m_isPitchLive;
    if (m_isShowingScoreSequence || isInPlay)
        return;
    Tuning::gameplayAudioEvents()->opponentTurnTap.Play();
    Haptic::HapticPlugin::Generate(Haptic::FeedBackType::NortificationError);
    MatchHud->opponentAtBatPopup->ShowOpponentAtBat();
}

void MatchManager::OnBatterSwing()
{
    m_hasSwungEarly |= Bat->IsBallComing();
    CurrentPhase().OnBatSwing();
}

void MatchManager::OnBatterHit()
{
    SetPitchLive(false);
    AbilityManager::AbilityHook(AbilityTriggerMoments::BALL_HIT, *this);
    IntenseMomentManager::ActivateTriggers(*this);
    CurrentPhase().OnBatHit();
    if (m_lastPitchSpeed != 0)
        StartRoutine(MatchHud->ShowPitchingSpeed(m_lastPitchSpeed));
}

void MatchManager::OnStrikeOutTriggerEnter(Ref<Collider> other)
{
    // A ball that was hit may roll back in.
    if (!m_isPitchLive || !Ball::IsBall(*other))
        return;
    // In one long frame the ball has passed the point at which the peer hit it.
    if (RemoteSwingResults && RemoteSwingResults->Hit)
        return ReplayRemoteHit();
    SetPitchLive(false);
    TrySendRemoteStrikeOut();
    CurrentPhase().OnStrike();
}

void MatchManager::OnScore(Ref<Door> door, ScoreTypes scoreType)
{
    if (door->doorState.bonusPitch) {
        ++ExtraPitchesEarned;
        MatchHud->UpdatePitchesRemaining(++m_totalPitchesLeft);
        StartRoutine(MatchHud->ShowBonusPitchText());
    }
    for (const Ref<Door>& other : AllDoors())
        if (other != door)
            other->Close();

    CurrentPhase().OnScore(IndexOf(Field->fieldDoors, door), scoreType);
    EndPlay();
    if (Bot)
        Bot->OnScoreEmote(scoreType);
    if (scoreType != ScoreTypes::HOME_RUN)
        return;

    const int runners = static_cast<int>(batters.size());
    Field->homerunDoor->PlaySpecialHRParticle(runners);
    ShowHomeRunPresentation();
    Tuning::gameplayAudioEvents()->doorHitHR.Play();
    Tuning::gameplayAudioEvents()->presentationHRGen.PlayWithParam("BaseCount", static_cast<float>(runners));
}

void MatchManager::OnFielderCatchBall()
{
    CurrentPhase().OnScore(-1, ScoreTypes::OUT);
    EndPlay();
    IncreaseBatterStats(GameServer::BatterStatKey::FielderHitCount, 1);
    if (Bot)
        Bot->OnFielderCatchBallEmote();
}

void MatchManager::EndPlay()
{
    AbilityManager::AbilityHook(AbilityTriggerMoments::BATTER_OUT, *this);
    IntenseMomentManager::ExitIntenseMoment();
    IntenseMomentManager::DeactivateTriggers(*this);
}

void MatchManager::OnIntenseMomentEnter()
{
    m_pendingIntenseMomentTimeout = CallLater(m_intenseMomentTimeout, IntenseMomentManager::ExitIntenseMoment);
}

void MatchManager::OnIntenseMomentExit()
{
    CancelCall(std::exchange(m_pendingIntenseMomentTimeout, {}));
}

std::vector<Ref<Door>> MatchManager::AllDoors() const
{
    std::vector<Ref<Door>> doors = Field->fieldDoors;
    doors.push_back(Field->homerunDoor);
    return doors;
}

void MatchManager::OpenAllDoors()
{
    for (const Ref<Door>& door : AllDoors())
        door->Open();
}

void MatchManager::ReleaseBall()
{
    Ball->RemoveConstrains();
}

void MatchManager::LogHitOutcome(int doorIndex, ScoreTypes scoreType)
{
    if (IsBotTurn())
        return;
    m_activeBattingAverage = std::clamp(m_activeBattingAverage + (ScoreTypesE::IsOut(scoreType) ? -1 : 1), 0.0f, 10.0f);

    // A report must not disturb the play.
    Guard([&] {
        std::vector<DoorState> doorStates;
        for (const Ref<Door>& door : Field->fieldDoors) {
            DoorState& state = doorStates.emplace_back(door->doorState);
            state.width = static_cast<float>(RoundHalfToEven(state.width * 100 / Field->GetBackWallWidth()));
        }
        const Ref<PitchData> pitch = pitcher ? pitcher->GetCurrentPitchData() : nullptr;
        EventManager::Raise(GameEvents::Match::StartAtBat(currentPlayerIndex, GetCurrentBatterId(), doorStates,
                                                          GetCurrentPitcherId(), GetCurrentPitcherLevel(),
                                                          pitch ? pitch->pitchAbbreviation() : ""));
        EventManager::Raise(GameEvents::Match::HitOutcomeEvent(doorIndex, scoreType));
    });
}

void MatchManager::OnAbilityTrigger(Ref<AbilityData> ability, int playerIndex, bool isJerseyAbility)
{
    MatchHud->GetAbilityHud(playerIndex)->DisplayAbility(ability, playerIndex, MatchHud, isJerseyAbility);
}

void MatchManager::PlayAbilityTriggerSound(bool isPitcherAbility) const
{
    const bool isPlayers = (currentPlayerIndex == 0) != isPitcherAbility;
    GameplayAudioEvents& sounds = *Tuning::gameplayAudioEvents();
    (isPlayers ? sounds.abilityTriggerTextUser : sounds.abilityTriggerTextOpponent).Play();
}
