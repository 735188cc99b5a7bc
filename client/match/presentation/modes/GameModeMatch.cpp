#include "client/match/presentation/modes/GameModeMatch.h"

#include "client/common/CoroutineManager.h"
#include "client/common/Localization.h"
#include "client/common/scenery/EventDispatcher.h"
#include "client/match/engine/MatchUI.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/camera/IntenseMomentManager.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/CardVersusHud.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/MatchGameModeHud.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchScoreHud.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/session/GameStateApi.h"
#include "client/session/UnsavedMatch.h"
#include "client/ui/modes/gamemode/GameModeEndScreen.h"
#include "engine/base/Lists.h"

namespace {

// Where that cannot be saved, as on a full disk, the game starts anew before the results.
void Decide(const std::string& modeId, int score)
{
    using namespace GameServer::CommandApi;
    UnsavedMatch::Keep(
        [=] { gamestate()->ExecuteCommand(EndGameModeMatch{.gameModeId = modeId, .finalScore = score}); });
    gamestate()->ExecuteCommand(DecideGameModeMatch{.finalScore = score});
}

} // namespace

void GameModeMatchSetup::OnStart()
{
    MatchManager& m = *m_match;
    m.PostMatchData->Reset().skipResultsScreen = true;
    m.currentPlayerIndex = m.PreMatchData->startingPlayerIndex;
    ++At(m.innings, m.currentPlayerIndex);
    SetUpField();
    SetUpHud();
    m.MatchCamera->Reset();
    m.UpdateCosmetics();
    // Those of the last match would judge runs and outs, which there are none of.
    IntenseMomentManager::Setup({});
}

void GameModeMatchSetup::SetUpField() const
{
    MatchManager& m = *m_match;
    m.AddPitcher();
    m.UpdateLastHitBallMarkerVisibility();
    m.SetupEquippedBats(m.Side(0).equippedBat, m.Side(1).equippedBat);

    m.Field->strikeCollider->onTriggerEnter.Add(&m, &MatchManager::OnStrikeOutTriggerEnter);
    m.Field->homerunDoor->OnBallEnter.Add(&m, &MatchManager::OnScore);
    m.Bat->OnHitBall.Add(&m, &MatchManager::OnBatterHit);
    m.Bat->OnSwing.Add(&m, &MatchManager::OnBatterSwing);
}

void GameModeMatchSetup::SetUpHud() const
{
    MatchHud& hud = *m_match->MatchHud;
    hud.SetActive(true);
    hud.ShowPracticeHud(false);
    hud.versusHud->ForceHide();
    hud.scoreHud->ForceActive(false);
    hud.EnableAbilityHuds(false);
    hud.HideVersusPanels();
    hud.ShowPlayerEquippedBat(-1);
    hud.scoreHud->SetFirstPlayer(m_match->currentPlayerIndex);
    hud.emotePanel->ShowToggleButton(false);

    MatchGameModeHud& modeHud = *m_match->GameModeHud;
    modeHud.SetActive(true);
    modeHud.ShowGameplayPanel(false);
    modeHud.SetRulesTitleText(Localization::Get("HUD_PITCHES_LEFT"));
    modeHud.SetRulesCounter(m_match->PreMatchData->gameModeData->GetRoundCount());
}

void GameModeMatchLoop::OnStart()
{
    m_gameMode = m_match->PreMatchData->gameModeData;
    m_pitchesLeft = m_gameMode->numPitches;
    EventManager::AddListener<MatchManager::ForfeitEvent>(this, &GameModeMatchLoop::OnForfeitEvent);

    MatchGameModeHud& hud = *m_match->GameModeHud;
    hud.Initialize(GameState(), m_gameMode);
    hud.OnDebugScoreButtonPressed.Add(this, &GameModeMatchLoop::AddDebugScore);
    hud.OnDebugPitchesButtonPressed.Add(this, &GameModeMatchLoop::ConsumePitch);
    m_flowRoutine = m_match->StartRoutine(Flow());
}

void GameModeMatchLoop::OnEnd()
{
    EventManager::RemoveListener<MatchManager::ForfeitEvent>(this, &GameModeMatchLoop::OnForfeitEvent);
}

Routine GameModeMatchLoop::Flow()
{
    m_match->GameModeHud->ShowGameplayPanel(true);
    m_match->UpdatePitcher();
    m_match->pitcher->ResetBall(m_match->Ball);
    m_match->CycleBatter(0);
    SendInBatter();
    co_await PlayRounds();
    co_await Seconds{2};
    EndMatch();
}

Routine GameModeMatchLoop::PlayRounds()
{
    m_match->MatchHud->ShowImportantMessage(Localization::Get("EVENT_GAMEPLAY_START"), 2);
    co_await Seconds{2};
    while (true) {
        const int round = m_currentRound;
        m_match->pitcher->ResetBall(m_match->Ball);
        m_match->Field->ClearDoors();
        co_await PrepareRound(round);
        co_await PresentDoors();
        Throw(Round(round));
        co_await Seconds{0.5f};
        ConsumePitch();
        co_await WaitForHit();
        for (const Ref<Door>& door : m_match->Field->fieldDoors)
            door->DoHide(0);
        if (m_pitchesLeft < 1)
            co_return;
        co_await Seconds{1};
    }
}

void GameModeMatchLoop::ConnectDoors()
{
    for (const Ref<Door>& door : m_match->Field->fieldDoors) {
        door->OnBallEnter.Add(this, &GameModeMatchLoop::OnDoorScore);
        door->Init();
        door->ForceHide();
    }
}

std::vector<DoorState> GameModeMatchLoop::DoorStates(const GameModeData::PitchRound& round, size_t count) const
{
    const float wall = m_match->Field->GetBackWallWidth();
    const std::vector<bool>& extraPitch = round.extraPitch.values;
    const bool canEarnPitch = m_pitchesEarned < m_gameMode->maxEarnedPitches;
    std::vector<DoorState> states;
    for (size_t i = 0; i < count; ++i)
        states.push_back({.width = wall * At(round.sizes, i) / 100,
                          .bonusPitch = canEarnPitch && i < extraPitch.size() && extraPitch[i]});
    return states;
}

Routine GameModeMatchLoop::PresentDoors()
{
    m_match->StartRoutine(m_match->Field->DoDoorSequence());
    co_await Seconds{1};
    for (const Ref<Door>& door : m_match->Field->fieldDoors)
        if (door->GetScoreModifier().IsHighScore())
            door->PlayAttentionParticle();
    co_await Seconds{1.2f};
}

void GameModeMatchLoop::Throw(const GameModeData::PitchRound& round)
{
    m_hasStrike = m_hasReachedDoor = false;
    m_match->Ball->roundSpeedModifier *= 1 + round.pitchSpeedIncrease;
    m_match->pitcher->OverridePitches(round.pitchData);
    m_match->pitcher->SetEffectiveness(round.pitchEffectiveness);
    m_match->pitcher->ThrowBall(m_match);
}

void GameModeMatchLoop::ConsumePitch()
{
    m_currentRound = (m_currentRound + 1) % m_gameMode->GetRoundCount();
    m_match->GameModeHud->SetRulesCounter(--m_pitchesLeft);
}

Routine GameModeMatchLoop::WaitForHit()
{
    const Stopwatch play;
    co_await Until([&] { return m_hasStrike || m_hasReachedDoor || play.HasReached(kLongestPlay); });
    // What follows the last one is only for show, and the player may close the game meanwhile.
    if (m_pitchesLeft < 1)
        Decide(m_gameMode->gameModeId, m_match->PostMatchData->FinalScore());
    if (m_hasReachedDoor) {
        co_await Seconds{m_secondsToSinkIn};
        co_return;
    }
    CloseDoors();
    if (!m_hasStrike)
        m_match->PostMatchData->AddMiss();
    co_await Seconds{SecondsAfterStrike()};
}

void GameModeMatchLoop::CloseDoors() const
{
    for (const Ref<Door>& door : m_match->AllDoors())
        door->Close();
}

void GameModeMatchLoop::OnStrike()
{
    m_hasStrike = true;
    CallMiss();
}

void GameModeMatchLoop::OnDoorScore(Ref<Door> door, ScoreTypes scoreType)
{
    m_hasReachedDoor = true;
    if (door->GetDoorState().bonusPitch) {
        ++m_pitchesEarned;
        m_match->GameModeHud->SetRulesCounter(++m_pitchesLeft);
        m_match->StartRoutine(m_match->GameModeHud->ShowBonusPitchText());
    }
    Score(door, scoreType);
    for (const Ref<Door>& other : m_match->AllDoors())
        if (other != door)
            other->Close();
}

void GameModeMatchLoop::ShowGain(const std::string& gainText) const
{
    m_match->GameModeHud->UpdateScore(gainText, m_match->PostMatchData->FinalScore());
}

void GameModeMatchLoop::OnForfeitEvent()
{
    m_flowRoutine.Stop();
    EndMatch();
}

void GameModeMatchLoop::EndMatch()
{
    // A ball that is still on its way must not add to a score that has been handed over.
    CloseDoors();
    m_match->GameModeHud->ShowGameplayPanel(false);
    const int score = m_match->PostMatchData->FinalScore();
    Decide(m_gameMode->gameModeId, score);
    const auto showEnd = [mode = m_gameMode, score] { GameModeEndScreen::Show(mode, score); };
    CoroutineManager::StartCoroutine(MatchUI::UnloadGameplayScene(showEnd));
    OnEnd();
}
