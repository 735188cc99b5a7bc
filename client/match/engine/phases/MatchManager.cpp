#include "client/match/engine/phases/MatchManager.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/match/engine/MatchUI.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/abilities/AbilityManager.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/bot/Bot.h"
#include "client/match/engine/camera/IntenseMomentManager.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchPractice.h"
#include "client/match/engine/phases/MatchScoreIntro.h"
#include "client/match/engine/phases/MatchScoreResolution.h"
#include "client/match/engine/phases/MatchSetup.h"
#include "client/match/engine/phases/MatchTurn.h"
#include "client/match/engine/phases/MatchTurnResolution.h"
#include "client/match/engine/phases/MatchTurnSetup.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/HomeRunEffectSpawner.h"
#include "client/match/presentation/hud/MatchGameModeHud.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchScoreHud.h"
#include "client/match/presentation/modes/HomerunDerbyMatch.h"
#include "client/match/presentation/modes/PennantRaceMatch.h"
#include "client/match/presentation/modes/boss/BossHuntMatch.h"
#include "client/match/presentation/tutorial/MatchTutorial.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Lists.h"
#include "engine/base/Log.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"
#include "engine/render/Material.h"

REGISTER_CLASS(MatchManager);

using namespace GameEvents;
using namespace GameEvents::Match;
using SyncHints = NetDeterministicRandomSources::SyncHints;

namespace {

template<class... Phase>
std::vector<std::unique_ptr<MatchPhase>> MakePhases(Ref<MatchManager> match)
{
    std::vector<std::unique_ptr<MatchPhase>> phases;
    (phases.push_back(std::make_unique<Phase>(match)), ...);
    return phases;
}

} // namespace

MatchManager::MatchManager()
    : EquipmentManager(std::make_unique<::EquipmentManager>())
{}

MatchManager::~MatchManager() = default;

void MatchManager::OnWake()
{
    if (GameServerManager::IsReady())
        OnGameServerReady();
    else
        EventManager::AddListener<GameServerReadyEvent>(this, &MatchManager::OnGameServerReady);
}

void MatchManager::OnGameServerReady()
{
    EventManager::RemoveListener<GameServerReadyEvent>(this, &MatchManager::OnGameServerReady);
    PreMatchData = GameManager::Instance()->preMatchData;
    PostMatchData = GameManager::Instance()->postMatchData;
    m_isPvpMatch = PreMatchData->IsOnlinePvp();
    m_netRandom = m_isPvpMatch
                      ? NetDeterministicRandomSources(PvpClient::Instance()->MatchData.randomSeed, SyncHints::Pvp)
                      : NetDeterministicRandomSources(Clock::TickCount(), SyncHints::Detached);
    AddListeners();
    StartMusic();
    ReadRules();
    SetUpBoosts();
    AbilityManager::OnGameServerReady();
    EquipmentManager->Setup();
    if (const Ref<PvpClient> link = PvpClient::Instance())
        link->AssertMatchManager(this);

    m_phases =
        MakePhases<MatchSetup, MatchScoreIntro, MatchTurnSetup, MatchTurn, MatchTurnResolution, MatchScoreResolution,
                   MatchEnd, MatchTutorial, PennantRaceMatchSetup, PennantRaceMatchLoop, HomerunDerbyMatchSetup,
                   HomerunDerbyMatchLoop, BossHuntMatchSetup, BossHuntMatchLoop, MatchPractice>(this);
    CurrentMatchPhase = PreMatchData->startingMatchPhase;
    CurrentPhase().OnStart();
}

void MatchManager::AddListeners()
{
    using EventManager::AddListener;
    m_listeners = {
        AddListener<DebugQuitEvent>(this, [this] { DEBUG_ForceReturnToUI_Helper(true, true); }),
        AddListener<DebugLoseMatchEvent>(this, [this] { DEBUG_ForceReturnToUI_Helper(true, false); }),
        AddListener<DebugSendActivateBoostEvent>(this, &MatchManager::SendActivateBoost),
        AddListener<MatchMenuEvent>(this, &MatchManager::RequestForfeitMatchUI),
        AddListener(this, &MatchManager::OnApplicationFocusedEvent),
        AddListener<IntenseMomentEnterEvent>(this, &MatchManager::OnIntenseMomentEnter),
        AddListener<IntenseMomentExitEvent>(this, &MatchManager::OnIntenseMomentExit),
        AddListener<ReturnToUIEvent>(this, &MatchManager::RemoveListeners),
    };
    MatchHud->emotePanel->OnEmoteShown.Add(this, &MatchManager::OnEmoteShown);
}

void MatchManager::RemoveListeners()
{
    for (const EventManager::EventListenerHandle& listener : std::exchange(m_listeners, {}))
        listener.Remove();
}

void MatchManager::StartMusic()
{
    if (MenuManager::s_InstanceExists()) {
        EventManager::AddListener<MenuSystemHideEvent>(this, &MatchManager::OnFrontEndHidden);
        return;
    }
    // The field was started by itself.
    Tuning::Init();
    OnFrontEndHidden();
}

void MatchManager::OnFrontEndHidden()
{
    EventManager::RemoveListener<MenuSystemHideEvent>(this, &MatchManager::OnFrontEndHidden);
    if (FMODEventWrapper* music = Tuning::worlds()->GetRandomMusicClip())
        music->Play();
}

void MatchManager::ReadRules()
{
    const GameServer::MatchStats::BatterStats career = Gamestate()->Match().GetBattersStatRowSum();
    m_totalLifetimeHits = career.Hits();
    m_activeBattingAverage = std::floor(career.BattingAverage() * 10);

    const GameServer::GameFunctions game = Gamestate()->Game();
    m_intenseMomentTimeout = game.IntenseMoment().MaxDuration;
    m_maxPitches = m_totalPitchesLeft = game.UseMaxPitches() ? game.MaxPitches() : 0;
    MatchHud->UpdatePitchesRemaining(m_maxPitches);
    MatchHud->ShowPitchCount(false);
    MatchHud->HideEquipmentTabs();

    GameplayAudioEvents& sounds = *Tuning::gameplayAudioEvents();
    m_umpireVoice = &sounds.GetRandomUmpireVoice() - sounds.umpireVoices.data();
}

void MatchManager::OnUpdate()
{
    if (m_disconnected || m_phases.empty())
        return;
    TryChangePhase(CurrentPhase().OnUpdate());
    // The key is a tap beside all buttons, so what lies over the field stops it, too.
    if (Input::WentDown(Key::Space) && !MatchHud->IsBehindDialog()) {
        const Ref<MatchScoreHud> board = MatchHud->scoreHud;
        board->IsActiveAndEnabled() ? board->Skip() : OnHitAreaButtonPress();
    }
    if (MatchHud->menuButton->IsActiveInHierarchy() && !MatchHud->IsBehindDialog() && Input::TakePress(Key::Escape))
        RequestForfeitMatchUI();
    UpdateRemoteSwingSynchronization();
    CheckEarlyMatchTermination();
}

void MatchManager::OnDisable()
{
    if (const Ref<PvpClient> link = PvpClient::Instance())
        link->Disconnect(DisconnectReasons::None);
}

void MatchManager::OnDestroy()
{
    RemoveListeners();
    RestoreTime();
    if (const Ref<PvpClient> link = PvpClient::Instance(); link && link->MatchManager() == this)
        link->RetractMatchManager(this);
}

MatchPhase& MatchManager::CurrentPhase() const
{
    return *At(m_phases, static_cast<int>(CurrentMatchPhase));
}

bool MatchManager::TryChangePhase(MatchPhases newPhase)
{
    if (newPhase == CurrentMatchPhase)
        return false;
    CurrentPhase().OnEnd();
    MatchHud->OnPhaseEnded(*this, CurrentMatchPhase, newPhase);
    At(m_phases, static_cast<int>(newPhase))->OnStart();
    CurrentMatchPhase = newPhase;
    return true;
}

void MatchManager::EndMatch()
{
    SettleOpenRuns();
    if (PreMatchData->matchType == MatchType::EVENT)
        scores = {0, 1};
    TryChangePhase(MatchPhases::END);
}

MatchManager::GameStateView MatchManager::GetPlayerGameState() const
{
    return StateOfSide(currentPlayerIndex);
}

NetDeterministicRandomSources& MatchManager::NetRandom()
{
    if (IsPvpMatch() && m_netRandom.SyncHint != SyncHints::Pvp)
        Log::Error("NetRandom is unsynchronized");
    return m_netRandom;
}

bool MatchManager::IsBotMatch() const
{
    constexpr MatchType kWithOpponent = MatchType::ONLINE_PVP | MatchType::BOT | MatchType::EVENT;
    return IsPvpMatch() || (PreMatchData->matchType & kWithOpponent) != MatchType{};
}

void MatchManager::RestoreTime()
{
    IntenseMomentManager::Abandon();
    Clock::SetTimeScale(1);
}

void MatchManager::ReloadScene()
{
    SceneLoader::LoadAsync(PreMatchData->fieldScene);
}

void MatchManager::DEBUG_ForceReturnToUI()
{
    DEBUG_ForceReturnToUI_Helper(false, false);
}

void MatchManager::DEBUG_ForceReturnToUI_Helper(bool inMatch, bool won)
{
    StopAllRoutines();
    CurrentMatchPhase = MatchPhases::END;
    inMatch ? MatchUI::ReturnToMainMenu(won) : MatchUI::ReturnToMainMenu();
}

void MatchManager::DEBUG_TriggerFireworks()
{
    Field->homerunDoor->PlayHRParticles();
    HomeRunEffectSpawner->PlayerSwitched(Gamestate(), this);
    ShowHomeRunPresentation();
}
