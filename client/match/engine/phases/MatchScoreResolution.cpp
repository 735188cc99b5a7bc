#include "client/match/engine/phases/MatchScoreResolution.h"

#include "client/match/engine/MatchUI.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Log.h"
#include "engine/physics/Collider.h"

void MatchScoreResolution::OnStart()
{
    // The pitch ends by a timer, which a runner may outlast. His run belongs to this half inning, and may end the
    // match.
    m_match->SettleOpenRuns();
    const bool isHalfInningOver = m_match->IsHalfInningOver() || m_match->ShouldEndGame();
    m_phase = isHalfInningOver ? MatchPhases::SCORE_INTRO : MatchPhases::TURN_SETUP;
    if (isHalfInningOver)
        EndHalfInning();
}

void MatchScoreResolution::EndHalfInning() const
{
    MatchManager& m = *m_match;
    m.Ball->GetComponent<Collider>()->SetEnabled(false);
    m.Field->homerunDoor->Close();
    m.StrikeOutCurrentBatter(0);
    TrackScoreProgress();
    m.ClearAllBatters();
    m.SwitchSides();
    m.ReleaseBall();
    m.WalkPitcherOffField();
    m.MatchHud->UpdatePitchesRemaining(m.MaxPitches());
}

void MatchScoreResolution::TrackScoreProgress() const
{
    GameServer::MatchStats& stats = m_match->Stats(m_match->currentPlayerIndex);
    stats.pointsPerTurn.push_back(m_match->RunsOfThisHalfInning());
    if (m_match->CurrentInning() > m_match->PreMatchData->inningsPerMatch)
        ++stats.extraTurns;
}

void MatchEnd::OnStart()
{
    if (m_returnToUIRoutine.IsRunning())
        return Log::Error("Attempt to call OnStart while already in progress");
    m_match->RestoreTime();
    RecordResult();
    for (const int side : {0, 1}) {
        m_match->MatchHud->HidePlayerCard(side);
        m_match->MatchHud->HideNextPlayerCard(side);
    }
    m_match->MatchHud->ShowPlayerEquippedBat(-1);
    m_returnToUIRoutine = m_match->StartRoutine(DelayAndReturnToUI());
}

void MatchEnd::RecordResult() const
{
    const MatchManager& m = *m_match;
    const auto [ours, theirs] = m.scores;
    m.Stats(0).score = ours;
    m.Stats(1).score = theirs;
    if (m.IsPvpMatch())
        PvpClient::Instance()->SendMatchFinished(ours, theirs, m.PostMatchData->forfeitedByPlayerIndex);
    if (m.PostMatchData->tie())
        return;
    const int winner = m.PostMatchData->victory() ? 0 : 1;
    m.Stats(winner).IncrementPitcherStat(GameServer::PitcherStatKey::Wins, 1);
    m.Stats(MatchManager::GetNextPlayerIndex(winner)).IncrementPitcherStat(GameServer::PitcherStatKey::Losses, 1);
}

Routine MatchEnd::DelayAndReturnToUI()
{
    co_await NextFrame{};
    if (Tutorial::IsInOtisMatch())
        Analytics::ftueStep(FtueStep::match_1_end);
    else if (Tutorial::GetMatchCount() == 2)
        Analytics::ftueStep(FtueStep::match_2_end);
    MatchUI::ReturnToUI();
}
