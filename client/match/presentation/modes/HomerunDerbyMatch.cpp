#include "client/match/presentation/modes/HomerunDerbyMatch.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/cheats/MatchCheats.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/session/Tuning.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"

const HomerunDerbyGameModeData& HomerunDerbyMatchLoop::Mode() const
{
    return *m_match->PreMatchData->gameModeData.As<HomerunDerbyGameModeData>();
}

void HomerunDerbyMatchLoop::OnStart()
{
    const Ref<Door> overTheWall = m_match->Field->homerunDoor;
    overTheWall->OnBallEnter.Add(this, &HomerunDerbyMatchLoop::OnDoorScore);
    overTheWall->Init();
    GameModeMatchLoop::OnStart();
}

void HomerunDerbyMatchLoop::SendInBatter()
{
    m_match->UpdateBatter(true, Round(0).leftHandBatting);
}

Routine HomerunDerbyMatchLoop::PrepareRound(int index)
{
    const GameModeData::PitchRoundScoreType& round = At(Mode().rounds, index);
    if (m_match->Bat->isLeftHanded != round.leftHandBatting) {
        m_match->SetCurrentBatterHand(round.leftHandBatting);
        co_await Seconds{0.5f};
    }

    const std::optional<ScoreTypes> forced = MatchCheats::TakeNextHitDoor();
    std::vector<DoorState> states = DoorStates(round, round.doors.size());
    for (size_t i = 0; i < states.size(); ++i)
        states[i].scoreType = forced.value_or(round.doors[i]);

    Field& field = *m_match->Field;
    field.homerunDoor->Open();
    field.numberOfDoors = static_cast<int>(states.size());
    field.PopulateDoors();
    ConnectDoors();
    field.DistributeWalls(states, 0);
    PlaceRamps(round.ramps);
}

void HomerunDerbyMatchLoop::PlaceRamps(const std::vector<float>& scales) const
{
    for (size_t i = 0; i < scales.size(); ++i) {
        Ramp& ramp = *At(m_match->Field->ramps, i);
        if (scales[i] > 0) {
            ramp.SetRampScale(scales[i], false);
            ramp.Up(true);
        } else {
            ramp.Down(true);
        }
    }
}

void HomerunDerbyMatchLoop::Score(Ref<Door> door, ScoreTypes scoreType)
{
    if (scoreType != ScoreTypes::HOME_RUN)
        return m_match->PostMatchData->AddMiss();
    const int multiplier = DrawMultiplier();
    m_match->PostMatchData->AddHit(ScoreTypes::HOME_RUN, 1, multiplier - 1);
    Celebrate(door);
    ShowGain(Format("+{0}", multiplier));
}

int HomerunDerbyMatchLoop::DrawMultiplier()
{
    const auto& bonus = Mode().batBonus;
    return bonus && m_batBonusRNG.NextDouble() < bonus->first ? RoundTowardZero(bonus->second) : 1;
}

void HomerunDerbyMatchLoop::Celebrate(Ref<Door> door) const
{
    Tuning::gameplayAudioEvents()->pennantHighScoreFirework.Play();
    // The match itself celebrates a ball that has gone over the wall.
    if (door == m_match->Field->homerunDoor)
        return;
    m_match->Field->homerunDoor->PlayHRParticles();
    m_match->ShowHomeRunPresentation();
    Tuning::gameplayAudioEvents()->doorHitHR.Play();
}

void HomerunDerbyMatchLoop::AddDebugScore()
{
    m_match->PostMatchData->AddHit(ScoreTypes::HOME_RUN, 1, 0);
    ShowGain("+1");
}
