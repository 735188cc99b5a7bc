#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/cards/BoostTuning.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/BoostHUD.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchPopups.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/core/commands/BoostCommands.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/session/GameSettings.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

using GameEvents::Match::BoostActivateEvent;
using GameServer::BoostType;

void MatchManager::SetUpBoosts()
{
    const GameServer::BoostFunctions boosts = Gamestate()->Boosts();
    if (boosts.Enabled())
        m_listeners.push_back(EventManager::AddListener(this, &MatchManager::OnBoostActivate));

    const MatchType type = PreMatchData->matchType;
    m_isUsingBoost = type != MatchType::TUTORIAL && type != MatchType::PRACTICE && type != MatchType::EVENT;
    if (!m_isUsingBoost)
        return MatchHud->boostHUD->Owner()->SetActive(false);
    m_offensiveBoostID = boosts.GetActiveBoost(BoostType::Offensive);
    m_defensiveBoostID = boosts.GetActiveBoost(BoostType::Defensive);
}

BoostType MatchManager::RoleOf(int playerIndex) const
{
    return IsPlayerTurn() == (playerIndex == 0) ? BoostType::Offensive : BoostType::Defensive;
}

std::string MatchManager::BoostOf(int playerIndex) const
{
    if (playerIndex != 0)
        return Gamestate()->Opponent()->GetBoost(RoleOf(playerIndex));
    return RoleOf(0) == BoostType::Offensive ? m_offensiveBoostID : m_defensiveBoostID;
}

bool MatchManager::CanUseBoost(int playerIndex) const
{
    const std::string boost = BoostOf(playerIndex);
    if (boost.empty())
        return false;
    const GameServer::BoostFunctions boosts = Gamestate()->Boosts();
    return playerIndex == 0 ? boosts.CanUseBoost(boost, CurrentInning())
                            : boosts.CanUseBoost(Gamestate()->Opponent()->GetBoostUses(RoleOf(1), CurrentInning()));
}

bool MatchManager::IsBoostPhaseActive() const
{
    return CanUseBoost(0) || CanUseBoost(1);
}

bool MatchManager::HasBoostEquipped() const
{
    return CanUseBoost(0) || !BoostOf(1).empty();
}

void MatchManager::UpdateBoostHUD()
{
    if (!m_isUsingBoost)
        return;
    const bool canUse = CanUseBoost(0);
    MatchHud->boostHUD->Owner()->SetActive(canUse);
    if (canUse)
        MatchHud->SetupBoostHUD(BoostOf(0), CurrentInning());
}

Routine MatchManager::RunBoostWindow()
{
    if (!Gamestate()->Boosts().Enabled())
        co_return;
    if (IsBoostPhaseActive()) {
        const float seconds = Gamestate()->Boosts().Settings().BoostTurnWaitTime;
        // After a strike it waits for the next batter, and so perhaps for this side's next turn. The last half inning
        // may not be played.
        const bool hasNextTurn = HalfInningsStarted() + 2 < 2 * PreMatchData->inningsPerMatch;
        MatchHud->boostHUD->SetInteractable(strikes == 0 || hasNextTurn);
        co_await Seconds{seconds};
        MatchHud->boostHUD->SetInteractable(false);
    }
    if (IsPvpMatch())
        co_await ExchangeBoostPhaseEnd();
    RemoteBoostPhaseEnd = false;
    if (std::exchange(m_remoteBoostRequested, false))
        ActivateRemoteBoost();
    // Two peers may disagree on who pressed first, so the pitcher's boosts lead on both, from whichever window.
    std::ranges::stable_partition(BoostAbilities,
                                  [&](const BoostAbility& a) { return a.PlayerID != currentPlayerIndex; });
}

// A link that is only silent is waited for: whoever went on without the peer's word would miss its boost. One that is
// lost is left to the turn, which gives the match up.
Routine MatchManager::ExchangeBoostPhaseEnd()
{
    Stopwatch waited(TimeBase::Real);
    const GameSettings::PvpClientSettingsFields limits = GameSettings::Settings().PvpClientConfig();
    PvpClient::Instance()->SendBoostPhaseEnd();
    while (!RemoteBoostPhaseEnd && !waited.HasReached(limits.AttackerReadyDisconnectTimeout.TotalSeconds())) {
        if (IsPvpPrematurelyDisconnected())
            co_return;
        if (IsPvpConnecting())
            waited = Stopwatch(TimeBase::Real);
        WarnOfSilence(waited.HasReached(limits.AttackerReadyWarningTimeout.TotalSeconds()));
        co_await NextFrame{};
    }
    // The turn will hear from the relay who has won, and need not wait as long again.
    if (!RemoteBoostPhaseEnd)
        PvpClient::Instance()->SendMatchFinished(scores[0], scores[1], 1);
    MatchHud->opponentAtBatPopup->RetractConnectionAlert();
}

void MatchManager::WarnOfSilence(bool isPeerLate) const
{
    if (IsPvpConnecting())
        MatchHud->opponentAtBatPopup->AssertLocalConnectionAlert();
    else if (isPeerLate)
        MatchHud->opponentAtBatPopup->AssertConnectionAlert(false);
}

void MatchManager::HandleRemoteBoostPhaseEnd()
{
    RemoteBoostPhaseEnd = true;
}

// The peer may be a pitch ahead, or a half inning. Its boost waits until this side has come to the same window.
bool MatchManager::HandleRemoteActivateBoost()
{
    m_remoteBoostRequested = true;
    return true;
}

void MatchManager::ActivateRemoteBoost()
{
    const Ref<BoostTuning> tuning = Tuning::boostTuning();
    const BoostData* boost = CanUseBoost(1) && tuning ? tuning->TryGetValue(BoostOf(1)) : nullptr;
    if (!boost)
        return;
    EventManager::Raise(BoostActivateEvent(1, boost->Ability));
    Gamestate()->Opponent()->TrackBoost(RoleOf(1), CurrentInning());
}

void MatchManager::OnBoostActivate(const BoostActivateEvent& event)
{
    if (WouldCardTrigger(event.Player, event.Ability)) {
        if (event.IsPlayer())
            MatchHud->ShowBoostAlreadyUsedPopup();
        return;
    }
    if (event.IsPlayer() && !SpendBoost())
        return;
    BoostAbilities.push_back(
        {event.Player, RoleOf(event.Player), event.Ability, AbilityManager::ForceTriggerAbility(event.Ability)});
    if (!event.IsPlayer())
        return;
    SendActivateBoost();
    EventManager::Raise(GameEvents::Match::BoostActivatedEvent());
}

std::vector<MatchManager::BoostAbility> MatchManager::TakeDueBoosts()
{
    const auto isDue = [&](const BoostAbility& boost) { return boost.Role == RoleOf(boost.PlayerID); };
    const auto waiting = std::ranges::stable_partition(BoostAbilities, isDue).begin();
    const std::vector due(BoostAbilities.begin(), waiting);
    BoostAbilities.erase(BoostAbilities.begin(), waiting);
    return due;
}

bool MatchManager::WouldCardTrigger(int playerIndex, Ref<AbilityData> boost)
{
    const bool isPitcher = RoleOf(playerIndex) == BoostType::Defensive;
    const RollingCard card = GetRollingCard(isPitcher);
    if (!card.ability || !boost || card.ability->ClassName() != boost->ClassName())
        return false;
    const int drawsBefore = !isPitcher && GetRollingCard(true).ability ? 1 : 0;
    return AbilityManager::PeekNextTriggeredAbility(card.ability, card.id, card.level, *this, isPitcher, card.side,
                                                    drawsBefore);
}

MatchManager::RollingCard MatchManager::GetRollingCard(bool isPitcher) const
{
    RollingCard card;
    if (isPitcher)
        card = {GetCurrentPitcherId(), GetCurrentPitcherLevel(), GetNextPlayerIndex()};
    else if (strikes == 0)
        card = {GetCurrentBatterId(), GetCurrentBatterLevel(), currentPlayerIndex};
    else
        card = {GetNextBatterId(), GetNextBatterLevel(), currentPlayerIndex};
    card.ability = Tuning::cards()->GetAbilityData(card.id);
    return card;
}

bool MatchManager::SpendBoost()
{
    GameServer::CommandApi::Boost::UseBoost use{._boostID = BoostOf(0), ._inning = CurrentInning()};
    if (Gamestate()->ExecuteCommand(use).Success)
        return true;
    Log::Error(Format("Failed to use {0} at inning {1}", use._boostID, use._inning));
    return false;
}

void MatchManager::SendActivateBoost()
{
    if (IsPvpMatch())
        PvpClient::Instance()->SendActivateBoost();
}
