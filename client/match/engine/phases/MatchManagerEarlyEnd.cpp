#include "client/backend_kit/Plugin.h"
#include "client/common/CoroutineManager.h"
#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/match/engine/MatchUI.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/phases/DisconnectVerdict.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/MatchDialog.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchOptionsMenu.h"
#include "client/match/presentation/hud/MatchPopups.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/pvp/matchmaking/VireoManager.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/core/commands/AccountCommands.h"
#include "client/session/GameSettings.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/ui/crates/results/MatchResultsScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/hub/HubScreen.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

using VireoState = VireoManager::VireoConnectionState;

void MatchManager::KeepDecisionIfOver()
{
    // A run that is still to come may count twice, and level a match that seems lost.
    const bool hasLastRun = m_runnersGoingHome.empty() && !SacrifiseAbilityActive;
    m_isDecided = ShouldEndGame() || (IsHalfInningOver() && hasLastRun && ShouldEndGame(1, GetNextPlayerIndex()));
    // A silent relay may have given the match to the opponent.
    if (m_isDecided && (!IsPvpMatch() || IsPvpConnected()))
        KeepDecision();
}

Routine MatchManager::SettleResult()
{
    m_isDecided = true;
    if (IsPvpMatch())
        co_await AgreeOnResult();
    if (!m_hasVerdict)
        KeepDecision();
}

// The opponent has won by default if the player was away for too long, even if he then hits the winning run.
Routine MatchManager::AgreeOnResult()
{
    PvpClient::Instance()->SendMatchFinished(scores[0], scores[1], std::nullopt);
    while (PvpClient::Instance()->AwaitsRelay()) {
        WarnOfSilence(false);
        co_await NextFrame{};
    }
    MatchHud->opponentAtBatPopup->RetractConnectionAlert();

    if (IsPvpConnected() || PvpClient::Instance()->LastDisconnectReason() == DisconnectReasons::Ended)
        co_return;
    const std::optional<uint16_t> fault = JudgeDisconnect(false).faultIndex;
    if (fault && scores[*fault] >= scores[1 - *fault])
        OnPvpDisconnected(DisconnectReasons::PrematureDisconnect);
}

void MatchManager::KeepDecision() const
{
    for (const int side : {0, 1})
        Stats(side).score = RunsOf(side);
    const auto [own, opponent] = MatchResultsScreen::StatsForTheRules(*PostMatchData);
    Gamestate()->DecideMatch(own, opponent);
}

void MatchManager::RequestForfeitMatchUI()
{
    if (MatchHud->options->IsOpen())
        return;
    if (IsTooLateToLose())
        MatchHud->options->Open({});
    else
        MatchHud->options->Open({this, &MatchManager::OnForfeitConfirmed});
}

bool MatchManager::IsTooLateToLose() const
{
    return CurrentMatchPhase == MatchPhases::END || m_hasVerdict || m_isDecided;
}

void MatchManager::OnForfeitConfirmed(bool standardForfeit)
{
    // The match ends by itself.
    if (IsTooLateToLose())
        return MatchHud->options->Close();
    m_hasVerdict = true;
    PostMatchData->forfeitedByPlayerIndex = 0;
    PostMatchData->resultType = "forfeit";
    if (standardForfeit)
        EndMatch();
    else
        RaiseForfeitEvent();
}

void MatchManager::RaiseForfeitEvent()
{
    MatchHud->options->Close();
    EventManager::Raise(ForfeitEvent());
}

bool MatchManager::ShouldPerformDisconnectCheck() const
{
    return IsPvpMatch() && !Tutorial::IsActive();
}

void MatchManager::OnApplicationFocusedEvent(const GameEvents::ApplicationFocused& event)
{
    if (!event.focused || !ShouldPerformDisconnectCheck())
        return;
    const TimeSpan peersPatience = GameSettings::Settings().PvpClientConfig().AttackerReadyDisconnectTimeout;
    if (event.timeSinceStateChange > peersPatience.TotalSeconds()) {
        CallLater(1, [this] { Disconnect(); });
        return;
    }
    CallLater(1, [this] { DelayedInternetCheck(); });
    CallLater(5, [this] { DelayedVireoCheck(); });
}

void MatchManager::DelayedInternetCheck()
{
    if (m_disconnected)
        return;
    NetworkConnectionManager::Instance()->CheckInternetConnection({this, [this](bool isOnline) {
                                                                       if (!isOnline)
                                                                           Disconnect();
                                                                   }});
}

void MatchManager::DelayedVireoCheck()
{
    if (m_disconnected)
        return;
    VireoManager::Instance()->CheckConnectionState();
    if (VireoManager::Instance()->ConnectionState != VireoState::AUTHENTICATED)
        Disconnect();
}

void MatchManager::Disconnect()
{
    if (IsTooLateToLose())
        return;
    // First, since the verdict asks for it.
    m_disconnected = true;
    StopAllRoutines();
    RestoreTime();
    AbilityManager::OnMatchDisconnect();
    PostMatchData->disconnected = true;
    if (IsPvpMatch())
        OnPvpDisconnected(DisconnectReasons::Backgrounded);
    CurrentMatchPhase = MatchPhases::END;
    CoroutineManager::StartCoroutine(MatchUI::UnloadGameplayScene([] { HubScreen::Show(); }));
}

bool MatchManager::IsPvpConnecting() const
{
    return PvpClient::Instance()->ClientStatus() == ClientStatus::Connecting;
}

bool MatchManager::IsPvpConnected() const
{
    return PvpClient::Instance()->ClientStatus() == ClientStatus::Connected;
}

bool MatchManager::IsPvpPrematurelyDisconnected() const
{
    if (!IsPvpMatch())
        return false;
    if (m_disconnected)
        return true;
    const MatchStatus status = PvpClient::Instance()->MatchStatus();
    const bool isAlive = (IsPvpConnected() || IsPvpConnecting()) &&
                         (status == MatchStatus::InMatch || status == MatchStatus::MatchPaused);
    if (isAlive || CurrentMatchPhase == MatchPhases::END)
        return false;
    Log::Info(Format("pvp is phase {0} client {1} and match {2}", CurrentMatchPhase,
                     PvpClient::Instance()->ClientStatus(), status));
    return true;
}

DisconnectVerdict MatchManager::JudgeDisconnect(bool isKnownToBeConnected) const
{
    return DisconnectVerdict::On({.playerLeftTheApp = m_disconnected,
                                  .isSignedIn = VireoManager::Instance()->ConnectionState == VireoState::AUTHENTICATED,
                                  .isConnected = IsPvpConnected() || isKnownToBeConnected,
                                  .announcedWinner = PvpClient::Instance()->MatchData.disconnectWinner,
                                  .ownTeamId = Plugin::GetTeamId()});
}

void MatchManager::OnPvpDisconnected(DisconnectReasons reason)
{
    if (std::exchange(m_hasVerdict, true))
        return Log::Info(Format("OnPvPDisconnected called again: {0}", reason));

    const Ref<PvpClient> link = PvpClient::Instance();
    const std::optional<std::string>& winner = link->MatchData.disconnectWinner;
    Log::Info(winner ? Format("disconnectWinner is {0}, so we win? {1}", *winner, *winner == Plugin::GetTeamId())
                     : "No disconnectWinner was announced");

    // A move that came shows that the link works, though a few heartbeats may just have been lost.
    const bool hasHeardNonsense = reason == DisconnectReasons::Invalid;
    const DisconnectVerdict verdict = JudgeDisconnect(hasHeardNonsense);
    // The user's own forfeit would have had its verdict by now.
    const std::string report =
        Format("OnPvpDisconnected: {0}, fault is {1}: {2} ", reason, verdict.faultIndex.value_or(1), verdict.detail) +
        Format("[client {0}, match: {1} ", link->ClientStatus(), link->MatchStatus()) +
        Format("user: {0} Vireo: {1}]", false, VireoManager::Instance()->ConnectionState) +
        Format("Turn: {0}/{1}/{2}/{3}/{4}", NeedToSendReady, ReceivedRemoteAttackerReadyForTurn, NeedToSendPitch,
               RemotePitchSelection.has_value(), RemoteSwingResults.has_value());
    Log::Info(report);
    GameServerManager::LogWarningToNimbus(GameServer::WarningType::PvpPlayerDisconnect, report);

    Log::Info(verdict.faultIndex ? Format("AutoForfeit Called on player {0}", *verdict.faultIndex)
                                 : "Draw called on match");
    PostMatchData->resultType = verdict.resultType;
    PostMatchData->forfeitedByPlayerIndex = verdict.faultIndex;
    m_pendingEarlyMatchTermination = true;
}

void MatchManager::CheckEarlyMatchTermination()
{
    if (!m_pendingEarlyMatchTermination || MatchHud->dialog->IsOpen())
        return;
    m_pendingEarlyMatchTermination = false;
    if (!PostMatchData->forfeitedByPlayerIndex)
        return EndMatch();

    const bool hasWon = PostMatchData->opponentForfeited();
    KeepDecision();
    MatchHud->dialog->face->SetSpriteName(hasWon ? "emoji_bear_happy" : "emoji_bear_worried");
    MatchHud->dialog->OpenYesDialog(
        Localization::Get(hasWon ? "PVP_OPPONENT_FORFEIT_MESSAGE" : "PVP_FORFEIT_MESSAGE"),
        Localization::Get(hasWon ? "PVP_OPPONENT_DISCONNECTED" : "PVP_DISCONNECTED_MESSAGE"),
        Localization::Get("GENERIC_OK"), {this, [this](std::optional<MatchDialog::Response>) { EndMatch(); }});
}
