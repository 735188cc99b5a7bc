#include "client/match/engine/phases/MatchTurn.h"

#include "client/cheats/MatchCheats.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/AbilityStart.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/BattersEye.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchPopups.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/session/GameSettings.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Log.h"

namespace {

using StadiumBonusPitches = GameServer::GameTuningData::StadiumBonusPitches;

const StadiumBonusPitches& BonusPitchesOf(const std::vector<StadiumBonusPitches>& byWorld, int worldId)
{
    const bool hasOwn = worldId >= 0 && worldId < std::ssize(byWorld) && !Tutorial::IsInOtisMatch();
    return At(byWorld, hasOwn ? worldId : 0);
}

} // namespace

void MatchTurn::OnStart()
{
    m_match->StartRoutine(PlayTurn());
}

Routine MatchTurn::PlayTurn()
{
    MatchManager& m = *m_match;
    const GameSettings::PvpClientSettingsFields limits = GameSettings::Settings().PvpClientConfig();
    Clock::SetTimeScale(1);
    if (m.strikes == 0)
        co_await StartAbilities(m_match);

    if (m.IsBotMatch())
        m.TrySendRemoteAttackerReadyForTurn();
    m.OnTurnStart();
    co_await AwaitPeer(&MatchManager::AwaitingRemoteAttackerReadyForTurn, limits.AttackerReadyWarningTimeout,
                       limits.AttackerReadyDisconnectTimeout);
    if (IsDisconnected())
        co_return;

    SetBonusPitchWall();
    co_await SelectPitch();
    co_await AwaitPeer(&MatchManager::AwaitingRemoteSwingResults, limits.SwingResultWarningTimeout,
                       limits.SwingResultDisconnectTimeout);
    co_await AwaitPeer(&MatchManager::AwaitingRemotePitchSelection, limits.PitchSelectWarningTimeout,
                       limits.PitchSelectDisconnectTimeout);
    if (IsDisconnected())
        co_return;

    const std::optional<std::string> fault = TakePeersMove();
    if (!fault)
        co_return Throw();
    Pvp::Logger{"MatchTurn"}.Error("{0}", *fault);
    m.MatchHud->opponentAtBatPopup->AssertConnectionAlert(false);
    co_await Seconds{static_cast<float>(limits.BadPitchResultDisconnectTimeout.TotalSeconds())};
    DisconnectWithReason(DisconnectReasons::Invalid);
}

void MatchTurn::SetBonusPitchWall() const
{
    MatchManager& m = *m_match;
    const GameServer::GameFunctions game = GameState()->Game();
    const StadiumBonusPitches& bonus = BonusPitchesOf(game.StadiumBonus(), m.PreMatchData->worldId);
    const bool isDue = m.TotalPitchesLeft() <= game.ExtraPitchThreshhold() &&
                       m.CurrentInning() == game.ExtraPitchInning() &&
                       m.ExtraPitchesEarned < bonus.ExtraPossiblePitches;
    if (!isDue && MatchCheats::ExtraBonusPitchWalls == 0)
        return;

    std::vector<Ref<Door>> doors = m.Field->fieldDoors;
    if (std::ranges::any_of(doors, [](Ref<Door> door) { return door->doorState.bonusPitch; }))
        return;
    std::erase_if(doors, [](Ref<Door> door) { return door->scoreType == ScoreTypes::OUT; });
    RandomExtensions::Shuffle(m.NetRandom().BonusPitchShuffle, doors);
    // The barred kinds are marked only when there are too few others.
    SortBy(doors,
           [&](Ref<Door> door) { return IndexOf(game.ExtraPitchWallBlackList(), EnumName(door->scoreType)) >= 0; });

    const int wanted = (m.TotalPitchesLeft() == 1 ? bonus.ExtraFinalPitchIndicator : bonus.ExtraPitchIndicators) +
                       std::exchange(MatchCheats::ExtraBonusPitchWalls, 0);
    for (int i = 0; i < wanted && i < std::ssize(doors); ++i)
        doors[i]->SetBonusPitch(true);
}

Routine MatchTurn::SelectPitch()
{
    MatchManager& m = *m_match;
    const bool hasChoice = m.pitcher->GetPitches().size() > 1;
    const float window = hasChoice ? OpenPitchSelection() : GameState()->Game().PitchTime();
    co_await Seconds{window};

    m.MatchHud->ClearPitches();
    m.MatchHud->HidePitchSelectTimer();
    // Before the choice goes out, which frees the peer to play on and be ready for the next pitch.
    m.RetractRemoteAttackerReadyForTurn();
    if (!m.IsBotTurn())
        co_return;
    m.TrySendRemotePitchSelection(m.pitcher->pitchIndex);
    if (!hasChoice)
        co_return;
    m.battersEye->PresentPitchSelection();
    co_await Until([&] { return m.battersEye->presentationComplete; });
}

float MatchTurn::OpenPitchSelection() const
{
    MatchManager& m = *m_match;
    if (m.IsBotTurn())
        m.MatchHud->PopulatePitches(m.pitcher, {m.CreateBattersEye().Get(), &BattersEye::SetIcon});

    const GameServer::GameFunctions game = GameState()->Game();
    const bool isPitching = m.currentPlayerIndex == 1;
    const float seconds = isPitching ? game.DefenderPitchSelectDuration() : game.AttackerPitchSelectDuration();
    if (isPitching ? game.DefenderShowPitchSelectTimer() : game.AttackerShowPitchSelectTimer())
        m.MatchHud->ShowPitchSelectTimer(TimeSpan::FromSeconds(seconds));
    if (isPitching && !m.HasShownPitchText &&
        GameState()->Match().GetCombinedPitcherStats(GameServer::PitcherStatKey::PitchCount,
                                                     GameServer::CardRarities::PRO) < 1) {
        m.MatchHud->ShowPitchTutorialText();
        m.HasShownPitchText = true;
    }
    return seconds;
}

void MatchTurn::Throw() const
{
    MatchManager& m = *m_match;
    m.pitcher->ThrowBall(m_match);
    m.IncreasePitcherStats(GameServer::PitcherStatKey::PitchCount, 1);
    if (const Ref<BattersEye> eye = std::exchange(m.battersEye, nullptr)) {
        eye->ClearSprite();
        eye->Owner()->DestroyAfter(1);
    }
}

void MatchTurn::OnBallPitched()
{
    m_match->MatchHud->ClearPitches();
    m_ballPitched = true;
}

Routine MatchTurn::AwaitPeer(bool (MatchManager::*isAwaited)() const, TimeSpan warningTime, TimeSpan disconnectTime)
{
    const MatchManager& m = *m_match;
    Stopwatch waited(TimeBase::Real);
    bool hasComplained = false;
    while ((m.*isAwaited)()) {
        if (m.IsPvpPrematurelyDisconnected())
            co_return DisconnectWithReason(DisconnectReasons::PrematureDisconnect);
        // Nobody is late whose move could not have come.
        if (m.IsPvpConnecting()) {
            waited = Stopwatch(TimeBase::Real);
            hasComplained = false;
        }
        // The relay names the winner, since the peer may complain, too.
        if (waited.HasReached(disconnectTime.TotalSeconds())) {
            if (!std::exchange(hasComplained, true))
                PvpClient::Instance()->SendMatchFinished(m.scores[0], m.scores[1], 1);
            else if (!PvpClient::Instance()->AwaitsRelay())
                co_return DisconnectWithReason(DisconnectReasons::Timeout);
        }
        m.WarnOfSilence(waited.HasReached(warningTime.TotalSeconds()));
        co_await NextFrame{};
    }
    if (!IsDisconnected())
        m.MatchHud->opponentAtBatPopup->RetractConnectionAlert();
}

std::optional<std::string> MatchTurn::TakePeersMove() const
{
    const MatchManager& m = *m_match;
    if (const auto& choice = m.RemotePitchSelection;
        choice && !m.pitcher->HandleRemotePitchSelection(choice->PitchIndex))
        return Format("Received bad pitch selection from peer: {0}", choice->PitchIndex);
    if (const auto& swing = m.RemoteSwingResults;
        swing && swing->Hit &&
        !m.Bat->IsPossibleHit({.ReturnDir = swing->Hit->ReturnDir, .HitPos = swing->Hit->HitPos}))
        return "Received an impossible hit from peer";
    return std::nullopt;
}

bool MatchTurn::IsDisconnected() const
{
    return m_matchDisconnectReason != DisconnectReasons::None;
}

void MatchTurn::DisconnectWithReason(DisconnectReasons reason)
{
    Log::Info(Format("PvP DisconnectWithReason called: {0}/{1}", reason, m_matchDisconnectReason));
    if (IsDisconnected())
        return;
    m_matchDisconnectReason = reason;
    if (m_match->IsPvpConnected() || m_match->IsPvpConnecting()) {
        Log::Info("PvP DisconnectWithReason disconnects PvP");
        PvpClient::Instance()->Disconnect(reason);
    }
    m_match->OnPvpDisconnected(reason);
}
