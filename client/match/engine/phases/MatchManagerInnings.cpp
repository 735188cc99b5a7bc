#include "client/audio/GameplayAudioEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/HomeRunEffectSpawner.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchPopups.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/base/Lists.h"

#include <numeric>

// A half inning counts as started from the moment that the sides switch, so the last one is over when one more has
// started than the match has.
bool MatchManager::ShouldEndGame(int addedInning, int currentPlayerOverride)
{
    const int regulation = PreMatchData->inningsPerMatch;
    const int halves = HalfInningsStarted() + addedInning;
    const int inning = (halves + 1) / 2;
    lastInning = halves >= 2 * regulation;

    const int side = currentPlayerOverride == -1 ? currentPlayerIndex : currentPlayerOverride;
    const bool batsLast = lastInning && side != PreMatchData->startingPlayerIndex;
    if (batsLast && RunsOf(side) > RunsOf(GetNextPlayerIndex(side)))
        return true;
    if (halves <= 2 * regulation)
        return false;
    if (GetCumulativeInningsScore(0, inning - 1) != GetCumulativeInningsScore(1, inning - 1))
        return true;
    const int extraInnings = Gamestate()->Game().ExtraInnings();
    return extraInnings != -1 && inning > regulation + extraInnings;
}

bool MatchManager::IsHalfInningOver() const
{
    return outs >= Gamestate()->Game().Outs() || (m_maxPitches > 0 && m_totalPitchesLeft <= 0);
}

int MatchManager::GetCumulativeInningsScore(int playerIndex, int inningLimit) const
{
    const std::vector<int>& runs = At(scoreTracker, playerIndex);
    return std::accumulate(runs.begin(), runs.begin() + std::clamp<int64_t>(inningLimit, 0, std::ssize(runs)), 0);
}

int MatchManager::GetPlayerCurrentInningScore(int playerIndex) const
{
    const std::vector<int>& runs = At(scoreTracker, playerIndex);
    const int inning = innings[playerIndex];
    return inning >= 1 && inning <= std::ssize(runs) ? runs[inning - 1] : 0;
}

int& MatchManager::RunsOfThisHalfInning()
{
    std::vector<int>& runs = scoreTracker[currentPlayerIndex];
    runs.resize(std::max<size_t>({runs.size(), static_cast<size_t>(CurrentInning()), 1}));
    return runs[std::max(CurrentInning(), 1) - 1];
}

void MatchManager::SwitchSides()
{
    outs = 0;
    strikes = 0;
    m_totalPitchesLeft = m_maxPitches;
    ExtraPitchesEarned = 0;
    currentPlayerIndex = GetNextPlayerIndex();
    ++innings[currentPlayerIndex];
    UpdateLastHitBallMarkerVisibility();
    UpdateCosmetics();
}

void MatchManager::UpdateCosmetics()
{
    HomeRunEffectSpawner->PlayerSwitched(GetPlayerGameState(), this);
    UpdateBallTrail(GetPlayerGameState());
}

bool MatchManager::AreBallGuidesOffered()
{
    return Tutorial::GetMatchCount() <= Tuning::tutorial()->matchesToShowBallGuide &&
           Gamestate()->Game().GetShowBallGuides();
}

void MatchManager::ShowTurnStartMessage()
{
    StartRoutine(I_ShowTurnStartMessage());
}

Routine MatchManager::I_ShowTurnStartMessage()
{
    co_await NextFrame{};
    MatchHud->matchSwapPopup->ShowSwapSides(currentPlayerIndex == 0, HalfInningsStarted() < 2);
    Tuning::gameplayAudioEvents()->changeTeamBatText.Play();
}
