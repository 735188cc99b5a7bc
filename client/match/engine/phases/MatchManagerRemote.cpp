// One pitch between two peers: both say "Ready", the pitcher sends its choice, and the batter throws that pitch on its
// own field and sends what became of it. Only then does the pitcher throw, to show a copy.
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/bot/Bot.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/pvp/session/PvpClient.h"
#include "client/session/GameSettings.h"

using namespace Pvp::Net;

namespace {

// How far ahead of the peer's hit point the ball may be for the copy to be hit.
constexpr float kReplayDistance = 0.1f;

size_t SwingLimit()
{
    return std::max(GameSettings::Settings().PvpClientConfig().AttackerSwingLimit, 0);
}

TimeSpan TimeSince(float sceneTime)
{
    return TimeSpan::FromSeconds(Clock::SceneTime() - sceneTime);
}

} // namespace

void MatchManager::RetractRemoteSwingEvents()
{
    PitchStartTime.reset();
    m_haveSentSwingResults = false;
    NeedToSendReady = true;
    NeedToSendPitch = true;
    RemoteSwingEventQueue.clear();
    PlaybackSwingEventQueue.clear();
}

void MatchManager::TrySendRemoteAttackerReadyForTurn()
{
    if (IsPvpMatch())
        PvpClient::Instance()->SendReady();
    NeedToSendReady = false;
}

bool MatchManager::AwaitingRemoteAttackerReadyForTurn() const
{
    return IsPvpMatch() && !ReceivedRemoteAttackerReadyForTurn;
}

bool MatchManager::HandleRemoteAttackerReadyForTurn()
{
    if (!AwaitingRemoteAttackerReadyForTurn())
        return false;
    ReceivedRemoteAttackerReadyForTurn = true;
    return true;
}

void MatchManager::TrySendRemotePitchSelection(int pitchIndex)
{
    if (IsPvpMatch() && IsBotTurn())
        PvpClient::Instance()->SendSelectPitch({pitchIndex});
    NeedToSendPitch = false;
}

bool MatchManager::AwaitingRemotePitchSelection() const
{
    return IsPvpMatch() && IsPlayerTurn() && !RemotePitchSelection;
}

bool MatchManager::HandleRemotePitchSelection(const SelectPitchArgs& args)
{
    if (!AwaitingRemotePitchSelection())
        return false;
    RemotePitchSelection = args;
    return true;
}

void MatchManager::TryRemoteSwing(const std::optional<HitResultArgs>& hit)
{
    if (currentPlayerIndex == 1)
        throw Error("not attacking");
    if (hit)
        return SendRemoteSwingResults(hit);
    if (PitchStartTime) {
        RemoteSwingEventQueue.push_back(TimeSince(*PitchStartTime));
        if (RemoteSwingEventQueue.size() > SwingLimit())
            RemoteSwingEventQueue.pop_front();
    } else if (IsPvpMatch()) {
        PvpClient::Instance()->SendAsyncSwing();
    }
}

bool MatchManager::HandleRemoteAsyncSwing()
{
    if (!IsBotTurn() || RemoteSwingResults || PitchStartTime)
        return false;
    Bat->Swing(Bat::SwingOverrides::NoHit);
    return true;
}

void MatchManager::TrySendRemoteStrikeOut()
{
    if (currentPlayerIndex == 0)
        SendRemoteSwingResults(std::nullopt);
}

void MatchManager::SendRemoteSwingResults(const std::optional<HitResultArgs>& hit)
{
    if (!std::exchange(m_haveSentSwingResults, true) && IsPvpMatch())
        PvpClient::Instance()->SendSwingResults({hit, {RemoteSwingEventQueue.begin(), RemoteSwingEventQueue.end()}});
}

bool MatchManager::AwaitingRemoteSwingResults() const
{
    return IsPvpMatch() && IsBotTurn() && !RemoteSwingResults && !PitchStartTime;
}

bool MatchManager::HandleRemoteSwingResults(const SwingResultsArgs& args)
{
    if (!AwaitingRemoteSwingResults())
        return false;
    RemoteSwingResults = args;
    std::vector<TimeSpan> misses = args.Events;
    std::ranges::sort(misses);
    misses.erase(std::unique(misses.begin(), misses.end()), misses.end());
    misses.resize(std::min(misses.size(), SwingLimit()));
    PlaybackSwingEventQueue.assign(misses.begin(), misses.end());
    return true;
}

void MatchManager::UpdateRemoteSwingSynchronization()
{
    if (!PitchStartTime || !IsPvpMatch())
        return;
    const TimeSpan now = TimeSince(*PitchStartTime);
    if (std::erase_if(PlaybackSwingEventQueue, [&](TimeSpan miss) { return miss <= now; }) > 0)
        Bat->Swing(Bat::SwingOverrides::NoHit);
    if (RemoteSwingResults && RemoteSwingResults->Hit &&
        Bat->GetSignedBallBatDistance(RemoteSwingResults->Hit->HitPos.z) <= kReplayDistance)
        ReplayRemoteHit();
}

void MatchManager::ReplayRemoteHit()
{
    const HitResultArgs hit = *RemoteSwingResults->Hit;
    RetractRemoteSwingResults();
    Bat->Swing(Bat::SwingOverrides::HitDirAndHitPosForNetReplication(hit.ReturnDir, hit.HitPos));
}

void MatchManager::HandleRemoteEmote(const std::string& emoteKey)
{
    MatchHud->emotePanel->PresenteEmote(1, emoteKey);
}

void MatchManager::OnEmoteShown(int pIndex, const std::string& emoteId)
{
    if (pIndex == 0 && Bot)
        Bot->OnPlayerEmoted(emoteId);
}
