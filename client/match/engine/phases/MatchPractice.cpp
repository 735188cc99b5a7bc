#include "client/match/engine/phases/MatchPractice.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/BattersEye.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(PracticeModeTuning);

namespace {

// After this long a ball that has reached nothing no longer holds up the next.
constexpr double kLongestThrow = 6;

bool IsDue(int throwCount, int every)
{
    return throwCount > 0 && every != 0 && throwCount % every == 0;
}

} // namespace

void MatchPractice::OnStart()
{
    MatchManager& m = *m_match;
    MatchHud& hud = *m.MatchHud;
    m.practiceMatch = true;
    m.PostMatchData->skipResultsScreen = true;
    hud.SetActive(true);
    hud.HideVersusPanels();
    hud.ShowPracticeHud(true);
    hud.SetOnAimAssistToggleCallback({this, &MatchPractice::OnAimAssistToggled});
    m.UpdatePitcher();
    m.pitcher->ResetBall(m.Ball);
    m.UpdateCosmetics();
    m.StartRoutine(PracticeSteps());
}

void MatchPractice::OnAimAssistToggled(bool isOn) const
{
    Clock::SetTimeScale(1);
    m_match->Bat->useHelperArrow = m_match->Bat->useAimAssist = isOn;
}

Routine MatchPractice::PracticeSteps()
{
    StartWithRules();
    co_await Seconds{0.6f};
    Tuning::gameplayAudioEvents()->practiceStart.Play();
    co_await Seconds{0.4f};
    m_match->MatchHud->ShowImportantMessage(Localization::Get("TUTORIAL_PRACTICE"), 2);
    co_await Seconds{2};
    SetUpDoors();
    co_await Seconds{0.5f};
    TakePositions();
    for (;;)
        co_await Throw();
}

void MatchPractice::StartWithRules() const
{
    PreMatchData& record = *m_match->PreMatchData;
    if (const auto started =
            GameState()->StartMatch(record.matchUID, EnumName(record.matchType), record.opsTuningType, record.worldId,
                                    record.players[0].equippedBat, record.players[1].equippedBat, "", false))
        record.matchCost = started->cost;
    Analytics::startPracticeMatch(record);
}

void MatchPractice::SetUpDoors() const
{
    Field& field = *m_match->Field;
    m_match->EvenlySpaceDoors(false);
    for (size_t i = 0; i < field.fieldDoors.size(); ++i)
        field.fieldDoors[i]->SetScoreType(i % 3 == 2 ? ScoreTypes::OUT : ScoreTypes::SINGLE, 0);
    m_match->StartRoutine(field.DoDoorSequence());
}

void MatchPractice::TakePositions()
{
    MatchManager& m = *m_match;
    m.pitcher->SetEffectiveness(Tuning::practiceMode()->pitchEffectiveness);
    m.CycleBatter(0);
    m.UpdateBatter(false, false);
    m_battersEye = Instantiate(Tuning::practiceMode()->battersEyeTemplate, m.Field->Owner());
    m_battersEye->muteSound = true;
    m_battersEye->SetPitcher(m.pitcher);
}

Routine MatchPractice::Throw()
{
    MatchManager& m = *m_match;
    VaryPractice();
    m.pitcher->OverridePitches(At(Tuning::practiceMode()->pitchRotation, m_currentPitchIndex));
    co_await Seconds{1};
    m.pitcher->ResetBall(m.Ball);
    co_await Seconds{1.5f};
    m.pitcher->ThrowBall(m_match);
    m.OpenAllDoors();
    m_battersEye->ClearSprite();
    ++m_throwCount;

    m_hasOutcome = false;
    const Stopwatch flight;
    co_await Until([&] { return m_hasOutcome || flight.HasReached(kLongestThrow); });
}

void MatchPractice::VaryPractice()
{
    const PracticeModeTuning& tuning = *Tuning::practiceMode();
    if (IsDue(m_throwCount, tuning.pitchesBeforePitchChange)) {
        m_currentPitchIndex = (m_currentPitchIndex + 1) % static_cast<int>(tuning.pitchRotation.size());
        RandomizeRamps();
    }
    if (IsDue(m_throwCount, tuning.pitchesBeforeBattingChange))
        m_match->SetCurrentBatterHand(!m_match->Bat->isLeftHanded);
}

void MatchPractice::RandomizeRamps() const
{
    for (const Ref<Ramp>& ramp : m_match->Field->ramps)
        m_match->NetRandom().RampShuffle.NextFloat() > 0.5f ? ramp->Up(true) : ramp->Down(true);
}

void MatchPractice::OnScore(int, ScoreTypes scoreType)
{
    m_hasOutcome = true;
    if (scoreType != ScoreTypes::HOME_RUN)
        return;
    Tuning::gameplayAudioEvents()->doorHRSpecialHome.Play();
    Tuning::gameplayAudioEvents()->doorHRGenHome.Play();
}

void MatchPractice::OnStrike()
{
    m_hasOutcome = true;
    CallMiss();
}
