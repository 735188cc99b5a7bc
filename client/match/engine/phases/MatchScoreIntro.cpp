#include "client/match/engine/phases/MatchScoreIntro.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchScoreHud.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/match/presentation/tutorial/TutorialHUD.h"
#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/physics/Collider.h"

namespace {

constexpr int kBattersDueUp = 3;

} // namespace

void MatchScoreIntro::OnStart()
{
    m_currentPhase = MatchPhases::SCORE_INTRO;
    m_match->StartRoutine(ScoreSequence());
}

MatchPhases MatchScoreIntro::OnUpdate()
{
    m_wasTouched = m_wasTouched || TutorialHUD::HasTouchBegun();
    return m_currentPhase;
}

Routine MatchScoreIntro::ScoreSequence()
{
    GameplayAudioEvents& sounds = *Tuning::gameplayAudioEvents();
    const bool isOver = m_match->ShouldEndGame();
    if (isOver) {
        co_await m_match->SettleResult();
        if (m_match->HasVerdict())
            co_return;
        (m_match->scores[0] > m_match->scores[1] ? sounds.gameEndWin : sounds.gameEndLoss).Play();
    } else if (m_match->HalfInningsStarted() >= 2) {
        co_await AnnounceChangeOfSides();
    }

    ShowScoreBoard(isOver);
    const Ref<MatchScoreHud> board = m_match->MatchHud->scoreHud;
    const std::vector<std::string> lesson = LessonOfHalfInning();
    if (lesson.empty()) {
        co_await board->WaitForCompletion();
    } else {
        board->HideSkipContainer();
        co_await LetMascotSay(lesson, m_match->currentPlayerIndex == 0);
    }
    board->EndSequence({this, &MatchScoreIntro::HandOver}, {this, &MatchScoreIntro::OnBoardHidden});
}

Routine MatchScoreIntro::AnnounceChangeOfSides()
{
    GameplayAudioEvents& sounds = *Tuning::gameplayAudioEvents();
    m_match->SetShowScoreSequence(true);
    m_match->MatchCamera->WatchCrowd();
    m_match->MatchHud->SetCloseUp(true);
    ClearLastTurn();
    m_match->ShowTurnStartMessage();
    sounds.changeTeamBatText.Play();
    sounds.crowdChange.Play();
    co_await Seconds{3};

    m_match->Field->inningSound.Play();
    if (m_match->HalfInningsStarted() != 2 * m_match->PreMatchData->inningsPerMatch + 1)
        co_return;
    m_match->MatchHud->ShowImportantMessage(Localization::Get("HUD_EXTRA_INNINGS"), 0);
    co_await Seconds{2};
    // The board's ribbon says the same.
    m_match->MatchHud->HideImportantMessage();
    sounds.extrainningsTextSting.Play();
}

// The new half inning's cards come with its first turn.
void MatchScoreIntro::ClearLastTurn() const
{
    MatchHud& hud = *m_match->MatchHud;
    for (const int side : {0, 1}) {
        hud.HidePlayerCard(side);
        hud.HideNextPlayerCard(side);
    }
    hud.UpdateCardsActionText(m_match->currentPlayerIndex);
    hud.ShowActiveBorder(m_match->currentPlayerIndex);
    hud.UpdateOutText(m_match->outs);
    hud.UpdateStrikesText(m_match->strikes);
}

void MatchScoreIntro::ShowScoreBoard(bool isOver) const
{
    MatchManager& m = *m_match;
    m.MatchHud->SetCloseUp(false);
    EmotePanel& emotes = *m.MatchHud->emotePanel;
    emotes.HideEmote(0);
    emotes.HideEmote(1);
    emotes.TryToggleOff();

    MatchScoreHud& board = *m.MatchHud->scoreHud;
    board.ShowNextupCardsContainer(!isOver);
    board.ShowGameOverContainer(isOver);
    board.ShowExtraInningsContainer(!isOver && m.CurrentInning() > m.PreMatchData->inningsPerMatch);
    m.UpdateBoostHUD();
    board.SetupNextupCards(m.currentPlayerIndex, m.GetNextBatterCards(m.currentPlayerIndex, kBattersDueUp));
    board.FadeIn(isOver);
    board.UpdateScoreGrid(m);
    board.SetupNextUpText(m.currentPlayerIndex);
    if (isOver)
        board.HideSkipContainer();
    else
        board.ShowSkipContainer();
}

std::vector<std::string> MatchScoreIntro::LessonOfHalfInning() const
{
    if (!Tutorial::IsInOtisMatch() || m_match->CurrentInning() != 1)
        return {};
    if (m_match->currentPlayerIndex == 0)
        return {"TUTORIAL_FIRST_TIME_BATTING"};
    if (Tuning::tutorial()->inningsPerMatch < 2)
        return {};
    return {"TUTORIAL_INNING_INFO_1", "TUTORIAL_INNING_INFO_2", "TUTORIAL_INNING_INFO_3"};
}

Routine MatchScoreIntro::LetMascotSay(std::vector<std::string> terms, bool fromTheRight)
{
    const Ref<TutorialHUD> tutorial = m_match->MatchHud->tutorial;
    // The prompt stands where it counts the pitches. The next half inning brings it back.
    m_match->MatchHud->SetActive(false);
    fromTheRight ? tutorial->ShowMascotRight() : tutorial->ShowMascotLeft();
    tutorial->ToggleTapToContinue(true);
    for (const std::string& term : terms) {
        tutorial->ShowMascotMessage(Localization::Get(term), -1, fromTheRight);
        m_wasTouched = false;
        co_await Until([&] { return m_wasTouched; });
    }
    tutorial->ToggleTapToContinue(false);
    fromTheRight ? tutorial->HideMascotRight() : tutorial->HideMascotLeft();
    tutorial->HideMascotMessage();
}

void MatchScoreIntro::OnBoardHidden() const
{
    MatchManager& m = *m_match;
    if (!m.ShouldEndGame())
        m.MatchHud->scoreHud->ForceActive(false);
    m.SetShowScoreSequence(false);
    UpdateBallGuide();
    m.MatchHud->SetupEquipmentTabs(m);
    m.MatchHud->ShowPitchCount(GameState()->Game().UseMaxPitches());
    m.pitcher->ResetBall(m.Ball);
    m.Ball->GetComponent<Collider>()->SetEnabled(true);
}

void MatchScoreIntro::UpdateBallGuide() const
{
    // Those of the last batter, who was of the other side.
    m_match->Bat->HideBallGuides();
    if (MatchManager::AreBallGuidesOffered() && m_match->IsBotTurn())
        m_match->MatchHud->tutorial->HideBallGuide();
}

void MatchScoreIntro::HandOver()
{
    m_match->MatchCamera->Reset();
    m_match->MatchHud->SetActive(true);
    m_currentPhase = m_match->ShouldEndGame() ? MatchPhases::END : MatchPhases::TURN_SETUP;
    if (m_currentPhase == MatchPhases::END)
        m_match->MatchHud->emotePanel->ShowToggleButton(false);
}
