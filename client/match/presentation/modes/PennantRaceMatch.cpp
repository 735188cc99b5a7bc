#include "client/match/presentation/modes/PennantRaceMatch.h"

#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"

namespace {

constexpr int kFireworks = 6;

} // namespace

const PennantRaceGameModeData& PennantRaceMatchLoop::Mode() const
{
    return *m_match->PreMatchData->gameModeData.As<PennantRaceGameModeData>();
}

void PennantRaceMatchLoop::SendInBatter()
{
    m_match->UpdateBatter(false, false);
}

Routine PennantRaceMatchLoop::PrepareRound(int index)
{
    const GameModeData::PitchRoundScoreModifier& round = At(Mode().rounds, index);
    const std::vector<DoorState> states = DoorStates(round, round.doorModifiers.size());
    Field& field = *m_match->Field;
    field.PopulateDoors(round.doorModifiers);
    ConnectDoors();
    field.DistributeWalls(states, 0);
    for (const Ref<Door>& door : field.fieldDoors)
        if (door->GetDoorState().bonusPitch)
            door->SetBonusPitch(true);
    co_return;
}

void PennantRaceMatchLoop::Score(Ref<Door> door, ScoreTypes)
{
    door->StopAttentionParticle();
    const DoorScoreModifier& modifier = door->GetScoreModifier();
    const bool isMiss = modifier.points < 1 && modifier.multiplier <= 0;
    m_secondsToSinkIn = isMiss ? 1 : 2;
    if (isMiss)
        return m_match->PostMatchData->AddMiss();

    const Gain gain = GetScores(modifier);
    m_match->PostMatchData->AddHit(ScoreTypes::SINGLE, gain.points, gain.extraPoints);
    ShowGain(gain.text);
    if (modifier.IsHighScore())
        for (int firework = 1; firework <= kFireworks; ++firework)
            m_match->Field->homerunDoor->PlaySingleParticle(firework);
}

PennantRaceMatchLoop::Gain PennantRaceMatchLoop::GetScores(const DoorScoreModifier& modifier)
{
    if (modifier.multiplier > 0) {
        const auto soFar = static_cast<float>(m_match->PostMatchData->FinalScore() - Mode().highScore);
        return {RoundTowardZero((modifier.multiplier - 1) * soFar), 0, Format("x{0}", modifier.multiplier)};
    }
    const auto& bonus = Mode().batBonus;
    if (!bonus)
        return {modifier.points, 0, Format("+{0}", modifier.points)};
    const double share = RoundHalfToEvenAt(m_batBonusRNG.NextDouble(bonus->first, bonus->second), 2);
    return {modifier.points, RoundTowardZero(share * modifier.points), ""};
}

void PennantRaceMatchLoop::AddDebugScore()
{
    m_match->PostMatchData->AddHit(ScoreTypes::SINGLE, 500, 0);
    ShowGain("+500");
}
