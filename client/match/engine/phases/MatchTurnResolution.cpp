#include "client/match/engine/phases/MatchTurnResolution.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/haptics/HapticPlugin.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/UmpireCall.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/tutorial/TutorialHUD.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/base/Lists.h"

using GameServer::BatterStatKey;
using GameServer::PitcherStatKey;

namespace {

using Sounds = GameplayAudioEvents;

// A ball that has reached nothing by then is pitched again.
constexpr float kLongestFlight = 5;

constexpr float kStrikeOutSize = 1.35f;

struct Hit {
    BatterStatKey stat;
    FMODEventWrapper Sounds::* crowd;
    FMODRandomProgrammerEventWrapper Sounds::* announcer;
};

// From the single to the home run.
constexpr Hit kHits[] = {
    {BatterStatKey::SinglesCount, &Sounds::crowdHitSingleHome, &Sounds::announcerSingle},
    {BatterStatKey::DoublesCount, &Sounds::crowdHitDoubleHome, &Sounds::announcerDouble},
    {BatterStatKey::TriplesCount, &Sounds::crowdHitTripleHome, &Sounds::announcerTriple},
    {BatterStatKey::HomerunsCount, &Sounds::crowdHitHRHome, &Sounds::announcerHomeRun},
};

// Null for an ability's door.
const Hit* HitOf(ScoreTypes type)
{
    return type == ScoreTypes::ABILITY ? nullptr : &At(kHits, static_cast<int>(type) - 1);
}

int OutsOf(ScoreTypes type)
{
    return type == ScoreTypes::TRIPLE_OUT ? 3 : type == ScoreTypes::DOUBLE_OUT ? 2 : 1;
}

} // namespace

void MatchTurnResolution::OnStart()
{
    m_timer = kLongestFlight;
    m_canScore = true;
}

MatchPhases MatchTurnResolution::OnUpdate()
{
    m_timer -= Clock::FrameTime();
    return m_timer < 0 && !m_match->IsDoingHomeRunAnimation ? MatchPhases::SCORE_RESOLUTION
                                                            : MatchPhases::TURN_RESOLUTION;
}

void MatchTurnResolution::OnEnd()
{
    m_match->MatchHud->ShowTotalScores(false);
}

void MatchTurnResolution::OnScore(int doorIndex, ScoreTypes scoreType)
{
    if (!std::exchange(m_canScore, false))
        return;
    m_match->LogHitOutcome(doorIndex, scoreType);
    // The score comes up in its place.
    m_match->MatchHud->tutorial->HideBallGuide();
    if (doorIndex < 0 && scoreType == ScoreTypes::OUT)
        m_match->Field->umpireCall->Show("UMPIRE_CAUGHT");
    if (ScoreTypesE::IsOut(scoreType))
        ResolveOut(OutsOf(scoreType));
    else if (ScoreTypesE::IsHit(scoreType))
        ResolveHit(scoreType);
    m_match->HideAllDoors(1);
    m_match->KeepDecisionIfOver();
}

void MatchTurnResolution::ResolveOut(int outValue)
{
    m_timer = 2;
    StrikeOut(outValue);
    Haptic::HapticPlugin::Generate(Haptic::FeedBackType::NortificationError);
    m_match->IncreaseBatterStats(BatterStatKey::OutCount, outValue);
    if (!m_match->SacrifiseAbilityActive)
        Tuning::gameplayAudioEvents()->crowdOutHome.Play();
}

void MatchTurnResolution::ResolveHit(ScoreTypes scoreType)
{
    MatchManager& m = *m_match;
    const int bases = static_cast<int>(scoreType);
    const int runners = static_cast<int>(m.batters.size());
    if (scoreType == ScoreTypes::HOME_RUN)
        m.NameHomeRun();
    m_timer = 2 + 0.5f * static_cast<float>(bases);
    m.MoveBatters(bases, scoreType);
    Haptic::HapticPlugin::Generate(Haptic::FeedBackType::NortificationSuccess);
    if (const Hit* hit = HitOf(scoreType))
        m.IncreaseBatterStats(hit->stat, 1);
    if (scoreType == ScoreTypes::HOME_RUN)
        RecordHomeRun(runners);
    m.UpdateHitStreak(true);
    AnnounceHit(scoreType);
}

void MatchTurnResolution::RecordHomeRun(int runners) const
{
    MatchManager& m = *m_match;
    m.Field->homerunDoor->PlaySpecialHRParticle(runners);
    m.PostMatchData->AddHit(ScoreTypes::HOME_RUN, runners + 1, 0);
    if (runners > 2)
        m.IncreaseBatterStats(BatterStatKey::GrandSlams, 1);
    m.IncreasePitcherStats(PitcherStatKey::HomeRunsAllowed, 1);
}

void MatchTurnResolution::AnnounceHit(ScoreTypes scoreType) const
{
    Sounds& sounds = *Tuning::gameplayAudioEvents();
    const bool isHome = m_match->currentPlayerIndex == 0;
    // The other doors have closed, so this one is open only if the ball flew over the wall.
    const bool isOverTheWall = scoreType == ScoreTypes::HOME_RUN && m_match->Field->homerunDoor->IsColliderTrigger();
    if (isOverTheWall)
        (isHome ? sounds.doorHRSpecialHome : sounds.doorHRSpecialAway).Play();
    else if (scoreType == ScoreTypes::HOME_RUN)
        (isHome ? sounds.doorHRGenHome : sounds.doorHRGenAway).Play();

    if (m_match->CleanupAbilityActive) {
        sounds.abilityCleanUp.Play();
    } else if (const Hit* hit = HitOf(scoreType)) {
        (sounds.*hit->crowd).Play();
        (isOverTheWall ? sounds.announcerHomeRunSpecial : sounds.*hit->announcer).Play();
    }
}

void MatchTurnResolution::OnStrike()
{
    if (!std::exchange(m_canScore, false))
        return;
    ResolveStrike();
    m_match->KeepDecisionIfOver();
}

void MatchTurnResolution::ResolveStrike()
{
    MatchManager& m = *m_match;
    m.MatchHud->UpdateStrikesText(++m.strikes);
    m.IncreaseBatterStats(BatterStatKey::Strikes, 1);
    const bool isOut = m.strikes >= GameState()->Game().Strikes();
    CallStrike(isOut);
    if (!isOut) {
        m_timer = 2;
        return m.PlayStrikeSound();
    }

    m_timer = 1;
    StrikeOut(1);
    m.HideAllDoors(0);
    Sounds& sounds = *Tuning::gameplayAudioEvents();
    (m.currentPlayerIndex == 0 ? sounds.crowdOutHome : sounds.crowdOutAway).Play();
    m.IncreasePitcherStats(PitcherStatKey::StrikeOuts, 1);
    m.IncreaseBatterStats(BatterStatKey::StrikeOuts, 1);
}

void MatchTurnResolution::CallStrike(bool isOut) const
{
    const std::string_view reason = m_match->currentPlayerIndex == 0 ? WhyMissed() : "";
    m_match->Field->umpireCall->Show(isOut ? "UMPIRE_STRIKE_OUT" : "UMPIRE_STRIKE", isOut ? kStrikeOutSize : 1, reason);
}

void MatchTurnResolution::StrikeOut(int outValue) const
{
    MatchManager& m = *m_match;
    m.PlayOutSound();
    m.StrikeOutCurrentBatter(outValue);
    m.UpdateHitStreak(false);
    if (m.outs < GameState()->Game().Outs())
        return;
    m.Field->homerunDoor->Close();
    m.ClearAllBatters();
    m.CallLater(1, [&m] {
        m.ClearFielders();
        m.ReleaseBall();
    });
}
