#include "client/pvp/matchmaking/OpponentSearch.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/pvp/matchmaking/VireoManager.h"
#include "client/pvp/session/PvpClient.h"
#include "client/pvp/transport/Logger.h"
#include "client/session/GameManager.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameSettings.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "engine/core/Random.h"

using NextPvpMatchMode = PreMatchData::NextPvpMatchMode;

namespace {

// The service's word for a friend whose game would not agree with this one on a match.
constexpr std::string_view kOtherEdition = "Other edition";

float RelayTimeout()
{
    return static_cast<float>(GameSettings::Settings().PvpClientConfig().MatchmakingTimeout.TotalSeconds());
}

void DropLink()
{
    const Ref<PvpClient> link = PvpClient::Instance();
    if (!link || link->ClientStatus() == ClientStatus::Disconnected)
        return;
    Log::Info(Format("PvP connection was {0}", link->ClientStatus()));
    link->Disconnect(DisconnectReasons::Force);
}

// At this moment: the line may also break while the player waits.
bool IsConnectedToVireo()
{
    const Ref<VireoManager> vireo = VireoManager::Instance();
    if (vireo)
        vireo->CheckConnectionState();
    return vireo && vireo->ConnectionState == VireoManager::VireoConnectionState::AUTHENTICATED;
}

void WithdrawRequest()
{
    if (IsConnectedToVireo())
        VireoManager::Instance()->CancelMatchmaking();
}

} // namespace

OpponentSearch::OpponentSearch(Prematch::Terms terms, Budgets budgets)
    : m_terms(std::move(terms))
    , m_vireoMatchmakeTimeIncr(budgets.vireoMatchmakeTimeIncr)
    , m_setupTimeLeft(budgets.setupTime)
    , m_timeToBotFallback(budgets.timeToBotFallback)
{
    PreMatchData& record = GameManager::PreMatch();
    record.isVersusMatch = m_terms.isVersusMatch;
    record.matchMakingStartTime = static_cast<float>(Clock::RealTime());
    record.usingVireo = false;
    // A search that was cancelled has left its marks on the same record.
    record.onlinePvpMatchmakingFail = false;
    NetworkConnectionManager::Instance()->CheckInternetConnection({this, &OpponentSearch::OnInternetChecked});
}

void OpponentSearch::Update()
{
    struct Limit {
        Step step;
        float OpponentSearch::* timeLeft;
        std::string_view warning;
    };
    // The waits that are missing end with their request's own limit.
    static constexpr Limit kLimits[] = {
        {Step::Backend, &OpponentSearch::m_setupTimeLeft, "Vireo nimbus matchmake timeout"},
        {Step::PvpSwitch, &OpponentSearch::m_setupTimeLeft, "Vireo pvpquery timeout"},
        {Step::Service, &OpponentSearch::m_setupTimeLeft, "Vireo connect timeout"},
        {Step::Request, &OpponentSearch::m_setupTimeLeft, "Vireo matchmaking did not start in time"},
        {Step::Pairing, &OpponentSearch::m_pairingTimeLeft, "Vireo matchmaking did not match in time"},
        {Step::Relay, &OpponentSearch::m_relayTimeLeft, "PvP Connect fails"},
        {Step::Peer, &OpponentSearch::m_relayTimeLeft, "PvP Connect fails"},
    };

    if (m_step == Step::Pairing && !HasOpponent() && VireoManager::Instance()->HasLostSearch())
        RequestOpponent();
    if (IsAskingVireo())
        ConnectIfPaired();
    else if (m_step == Step::Relay || m_step == Step::Peer)
        WatchRelay();

    m_timeToBotFallback -= Clock::FrameTime();
    m_pairingTimeLeft -= Clock::FrameTime();
    m_relayTimeLeft -= Clock::FrameTime();
    if (m_step != Step::Internet)
        m_setupTimeLeft -= Clock::FrameTime();
    const Limit* limit = std::ranges::find(kLimits, m_step, &Limit::step);
    if (limit != std::end(kLimits) && this->*limit->timeLeft < 0)
        FallBack(limit->warning);
}

void OpponentSearch::OnInternetChecked(bool isOnline)
{
    if (m_step != Step::Internet)
        return;
    if (!isOnline)
        return End(Step::Offline);
    if (Tutorial::HasTutorialMatchLeft() || Tutorial::IsForcedBotMatch()) {
        MakeNewcomersBot();
        return FallBack();
    }
    m_step = Step::Backend;
    m_hasAskedBackend = true;
    GameNimbusRequests::Matchmake({this, &OpponentSearch::OnMatchmake});
}

void OpponentSearch::MakeNewcomersBot()
{
    const Ref<TutorialTuning> tuning = Tuning::tutorial();
    const bool isAuthored = Tutorial::HasTutorialMatchLeft();
    Log::Info(isAuthored ? "Vireo search for opponent, found tutorial"
                         : Format("Forced initial bot match. Match #:{0}", Tutorial::GetMatchCount()));
    const TutorialMatchParameters& parameters =
        tuning->GetMatchParameters(isAuthored ? Tutorial::GetCurrentMatchId()
                                              : Random().Integer(0, static_cast<int>(tuning->matchParameters.size())));
    GameManager::PreMatch().PlayerHitWallMultiplier = parameters.PlayerHitWallMultiplier;
    GameManager::PreMatch().PitchSpeedMultiplier = parameters.PitchSpeedMultiplier;
    gamestate()->CreateBotOpponent(isAuthored ? std::optional(parameters.enemyDeck) : std::nullopt, m_terms.worldIndex);
}

void OpponentSearch::OnMatchmake(bool success, const Json& answer)
{
    if (m_step != Step::Backend)
        return;
    if (success) {
        gamestate()->CreateOpponentFromMatchmakeResult(answer, m_terms.worldIndex);
    } else {
        Log::Warning("Vireo nimbus matchmake failure");
        gamestate()->CreateBotOpponent(std::nullopt, m_terms.worldIndex);
    }
    m_step = Step::PvpSwitch;
    if (!m_terms.isVersusMatch)
        return FallBack("Not a versus match, fallback to bot");
    GameNimbusRequests::QueryPVPActive(m_terms.worldIndex, {this, &OpponentSearch::OnPvpQueried});
}

void OpponentSearch::OnPvpQueried(bool usePVP, bool useVireo)
{
    if (m_step != Step::PvpSwitch)
        return;
    GameManager::PreMatch().nextPvpMatchMode = usePVP ? NextPvpMatchMode::Pvp : NextPvpMatchMode::Bot;
    GameManager::PreMatch().usingVireo = useVireo;
    if (!GameManager::PreMatch().IsOnlinePvp())
        return FallBack();
    DropLink();
    m_step = Step::Service;
    VireoManager::Instance()->Connect({this, &OpponentSearch::OnVireoConnected});
}

void OpponentSearch::OnVireoConnected()
{
    if (m_step != Step::Service)
        return;
    if (!GameManager::PreMatch().usingVireo)
        return FallBack();
    m_step = Step::Request;
    RequestOpponent();
}

void OpponentSearch::RequestOpponent()
{
    VireoManager::Instance()->StartMatchmaking("versusPvP", m_terms.worldIndex,
                                               Prematch::GetMatchPlayerJson(*gamestate()),
                                               {.matching_callback = {this, &OpponentSearch::OnMatching},
                                                .have_opponent_callback = {this, &OpponentSearch::OnOpponent},
                                                .have_instance_callback = {this, &OpponentSearch::OnInstance},
                                                .mmerror_callback = {this, &OpponentSearch::OnVireoError},
                                                .matchend_callback = [] { Log::Info("Vireo match finished"); }});
}

void OpponentSearch::OnMatching(int adjustedScore)
{
    if (m_step != Step::Request)
        return;
    m_step = Step::Pairing;
    m_newsOfFriend = "MATCHMAKING_FRIEND_AWAITED";
    GameManager::PreMatch().vireoAdjustedScore = adjustedScore;
    m_pairingTimeLeft = m_timeToBotFallback + m_vireoMatchmakeTimeIncr;
}

void OpponentSearch::OnOpponent(const std::string& matchId, int streamId, int ourId, int seed,
                                const std::string& oppTeamId, const std::string& oppData)
{
    if (!IsAskingVireo())
        return;
    try {
        m_remoteMatchPlayer = Prematch::GetMatchPlayerFromJson(oppData);
    } catch (const std::exception&) {
        return FallBack("Vireo matchmake found an opponent whose data cannot be read");
    }
    m_newsOfFriend.clear();
    PvPMatchData& link = PvpClient::Instance()->MatchData;
    link.ourClientIdent = ourId;
    link.matchStreamIdent = streamId;
    link.matchStreamKey = matchId;
    link.randomSeed = seed;
    link.opponentTeamId = oppTeamId;
    link.opponentData = oppData;
    Log::Info(Format("Vireo matchmake found opponent for match {0}: {1}, we are player {2}", Pvp::Digest(matchId),
                     oppTeamId, link.playerIndex()));
    Plugin::CallQSDKFunction("CommandAddMatchmakerOpponent", oppTeamId, matchId);
}

void OpponentSearch::OnInstance(const std::string& host, int port)
{
    if (!IsAskingVireo())
        return;
    Log::Info(Format("Vireo matchmake found instance {0}:{1}", host, port));
    PvpClient::Instance()->MatchData.serverHostname = host;
    PvpClient::Instance()->MatchData.serverPort = port;
    m_hasInstance = true;
}

void OpponentSearch::OnVireoError(const std::string& error)
{
    if (!IsAskingVireo())
        return;
    FallBack("Vireo matchmake error: " + error);
    if (error == kOtherEdition)
        m_newsOfFriend = "MATCHMAKING_FRIEND_UNLIKE";
}

void OpponentSearch::ConnectIfPaired()
{
    // The last match's link may still be taking its leave, and would pass for the new one.
    if (!HasOpponent() || !m_hasInstance || PvpClient::Instance()->ClientStatus() != ClientStatus::Disconnected)
        return;
    Log::Info("Connect to instance");
    m_step = Step::Relay;
    m_relayTimeLeft = RelayTimeout();
    PvpClient::Instance()->Connect();
}

void OpponentSearch::WatchRelay()
{
    const PvpClient& link = *PvpClient::Instance();
    if (link.MatchStatus() == MatchStatus::InMatch || link.MatchStatus() == MatchStatus::MatchPaused) {
        Log::Info("Loading opponent profile");
        m_step = Step::Profile;
        GameNimbusRequests::GetTeamProfile(link.MatchData.opponentTeamId, {this, &OpponentSearch::OnProfile});
    } else if (link.MatchStatus() == MatchStatus::MatchFailed || link.ClientStatus() == ClientStatus::Disconnected ||
               link.ClientStatus() == ClientStatus::Disconnecting) {
        FallBack("PvP Connect fails");
    } else if (m_step == Step::Relay && link.ClientStatus() == ClientStatus::Connected) {
        m_step = Step::Peer;
        m_relayTimeLeft = RelayTimeout();
    }
}

void OpponentSearch::OnProfile(bool success, const Json& answer)
{
    if (m_step != Step::Profile)
        return;
    const std::string& teamId = PvpClient::Instance()->MatchData.opponentTeamId;
    const bool isKnown = success && Prematch::TakeAsOpponent(teamId, answer);
    if (!isKnown)
        GameServerManager::ResetOpponent();
    // In any case, since both fields must play with the same gear and boosts.
    const GameServer::OpponentFunctions opponent = gamestate()->Opponent()->opponentFunctions();
    opponent.UpdateMatchmakeMatchPlayerData(*m_remoteMatchPlayer, gamestate()->GetUserGameState());
    if (!isKnown) {
        Log::Warning(Format("Team Profile id [{0}] pvp matchmaking failed to download opponent team profile", teamId));
        opponent.AssignUnknownPlayerIdentity(Localization::Get("PLAYER_INFO_NOT_FOUND_TITLE"));
    }
    m_step = Step::OpponentFound;
}

void OpponentSearch::FallBack(std::string_view warning)
{
    if (!warning.empty())
        Log::Warning(warning);
    if (m_step == Step::Backend)
        gamestate()->CreateBotOpponent(std::nullopt, m_terms.worldIndex);
    if (IsAskingVireo())
        Log::Warning("Vireo matchmake returned without a match");
    if (m_step == Step::Service || IsAskingVireo())
        m_newsOfFriend = m_step == Step::Pairing && IsConnectedToVireo() ? "MATCHMAKING_FRIEND_MISSING"
                                                                         : "MATCHMAKING_SERVICE_SILENT";
    if (m_step >= Step::Request)
        GameManager::PreMatch().AssertOnlinePvpMatchmakingFail();
    GameManager::PreMatch().nextPvpMatchMode = NextPvpMatchMode::Bot;
    End(Step::FallbackToBot);
}

void OpponentSearch::Cancel()
{
    Log::Info("Vireo Prepare Match: Cancel Requested, cancelling");
    End(Step::Cancelled);
}

void OpponentSearch::End(Step end)
{
    // The service may have taken a request that it has not confirmed yet.
    const bool hasAsked = IsAskingVireo();
    m_step = end;
    if (hasAsked)
        WithdrawRequest();
    DropLink();
}

bool OpponentSearch::IsOver() const
{
    if (m_step == Step::FallbackToBot && m_terms.isVersusMatch && !Tutorial::IsInOtisMatch())
        return m_timeToBotFallback < 0;
    return m_step >= Step::OpponentFound;
}

void OpponentSearch::FillPreMatchData() const
{
    if (m_step == Step::OpponentFound)
        return Prematch::SetPrematchDataForOnlinePvp(m_terms, *m_remoteMatchPlayer);
    Log::Info("Prepare for bot match");
    if (Tutorial::HasTutorialMatchLeft())
        Prematch::SetPrematchDataForFTUE(m_terms);
    else
        Prematch::SetPrematchDataForLossManagement(m_terms);
}
