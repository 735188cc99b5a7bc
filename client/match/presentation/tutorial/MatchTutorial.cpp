#include "client/match/presentation/tutorial/MatchTutorial.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/Localization.h"
#include "client/common/events/BootEvents.h"
#include "client/match/engine/MatchUI.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/field/UmpireCall.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/match/presentation/tutorial/TutorialHUD.h"
#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/base/Lists.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

// The player must hit one half of the wall.
struct MatchTutorial::WallLesson {
    bool isLeft;
    const char* term;
    FtueStep animationStep;
    FtueStep gameStep;
    int firstOutDoor;
    int ramp;
    int hitPanel;
    int arrow;
};

namespace {

constexpr int kDoorsPerHalf = 4;
constexpr float kRampScale = 2.65f;
constexpr float kSpinSeconds = 0.25f;
constexpr float kPitchEffectiveness = 20;
// In real seconds. A ball that has reached nothing by then is a miss.
constexpr float kLongestPitch = 5;
constexpr auto kHand = TutorialHUD::HandPositions::HighlightLowerRight;

auto WallSpeeds(bool isLeft)
{
    return isLeft ? gamestate()->Game().HitToLeft() : gamestate()->Game().HitToRight();
}

std::string Counted(std::string_view term, int count)
{
    const std::string number = Format("<color=#ff0><size=150%>{0}<color=#3F3F3F><size=100%>", count);
    return Format(Localization::Get(term), number, count == 1 ? "" : "s");
}

void PlayHitSounds(ScoreTypes score)
{
    GameplayAudioEvents& sounds = *Tuning::gameplayAudioEvents();
    if (Door::IsOutDoor(score)) {
        sounds.crowdOutHome.Play();
        sounds.umpireVoices.front().umpireOut.Play();
    } else if (score == ScoreTypes::HOME_RUN) {
        sounds.crowdHitHRHome.Play();
        sounds.doorHRGenHome.Play();
        sounds.announcerHomeRun.Play();
    } else {
        sounds.crowdHitSingleHome.Play();
        sounds.announcerSingle.Play();
    }
}

} // namespace

void MatchTutorial::OnStart()
{
    MatchManager& m = *m_match;
    MatchHud& hud = *m.MatchHud;
    m.practiceMatch = true;
    hud.SetActive(true);
    hud.HideVersusPanels();
    hud.menuButton->SetActive(false);
    hud.debugScreenButton->SetActive(false);
    m.UpdatePitcher();
    m.pitcher->ResetBall(m.Ball);
    // The camera may follow the ball, and leave the guides hanging over the outfield.
    m.Bat->OnHitBall.Add(this, [this] { Overlay().ShowGuides(false); });
    m.StartRoutine(TutorialSteps());
}

MatchPhases MatchTutorial::OnUpdate()
{
    m_wasTouched = m_wasTouched || TutorialHUD::HasTouchBegun();
    return MatchPhases::TUTORIAL;
}

Routine MatchTutorial::TutorialSteps()
{
    static constexpr WallLesson kLeft{.isLeft = true,
                                      .term = "TUTORIAL_HIT_LEFT_SIDE",
                                      .animationStep = FtueStep::practice_avoid_outs_left_anim_start,
                                      .gameStep = FtueStep::practice_avoid_outs_left_game_start,
                                      .firstOutDoor = kDoorsPerHalf,
                                      .ramp = 0,
                                      .hitPanel = 1,
                                      .arrow = 0};
    static constexpr WallLesson kRight{.isLeft = false,
                                       .term = "TUTORIAL_HIT_RIGHT_SIDE",
                                       .animationStep = FtueStep::practice_avoid_outs_right_anim_start,
                                       .gameStep = FtueStep::practice_avoid_outs_right_game_start,
                                       .firstOutDoor = 0,
                                       .ramp = 2,
                                       .hitPanel = 0,
                                       .arrow = 1};

    if (gamestate()->Game().GetShowTutorialVideo())
        co_await WatchVideo();
    StartWithRules();
    co_await Welcome();
    co_await TeachSwinging();
    co_await TeachHitting();
    co_await IntroduceOutWalls();
    co_await TeachWalls(kLeft);
    co_await TeachWalls(kRight);
    co_await SayGoodbye();
    MatchUI::ReturnToUI();
}

Routine MatchTutorial::WatchVideo()
{
    GameEvents::TutorialVideoEvent video;
    video.OnVideoFinished = {this, [this] { m_hasWatchedVideo = true; }};
    EventManager::Raise(video);
    co_await Until([&] { return m_hasWatchedVideo; });
}

void MatchTutorial::StartWithRules()
{
    const PreMatchData& record = *m_match->PreMatchData;
    Analytics::ftueStep(FtueStep::practice_start);
    m_match->PostMatchData->skipResultsScreen = true;
    GameState()->StartMatch(record.matchUID, EnumName(record.matchType), record.opsTuningType, record.worldId,
                            record.players[0].equippedBat, record.players[1].equippedBat, "", false);
    m_match->Ball->speedModifier = Tuning::tutorial()->pitcherSpeedMultiplier;
}

Routine MatchTutorial::Welcome()
{
    const auto speeds = gamestate()->Game().Intro();
    Overlay().SetupHomeBase(*m_match);
    BringNextBatter();
    co_await Seconds{speeds.DelayBeforeText};
    Overlay().ShowMascotLeft();
    Say(Localization::Get("TUTORIAL_PRACTICE_2"), speeds.TextHideDelay);
    co_await Seconds{speeds.DelayBeforeContinuePrompt};
    co_await WaitForTouch();
}

Routine MatchTutorial::TeachSwinging()
{
    const auto speeds = gamestate()->Game().PracticeSwing();
    MatchManager& m = *m_match;
    m.SetAllDOorsType(ScoreTypes::SINGLE);
    m.EvenlySpaceDoors(false);
    m.StartRoutine(m.Field->DoDoorSequence());
    co_await Seconds{speeds.DelayBeforeText};

    m.pitcher->SetPitchesData({});
    m.pitcher->SetEffectiveness(kPitchEffectiveness);
    Analytics::ftueStep(FtueStep::practice_swing_bat_start);
    for (int count = Tuning::tutorial()->numberOfSwings; count > 0; --count) {
        Say(Counted("TUTORIAL_SWING_BAT", count), speeds.TextHideDelay);
        m_hasSwung = false;
        co_await Until([&] { return m_hasSwung; });
    }
    Analytics::ftueStep(FtueStep::practice_swing_bat_end);
}

Routine MatchTutorial::TeachHitting()
{
    const auto speeds = gamestate()->Game().PracticeHits();
    co_await Seconds{speeds.DelayBeforeText};
    Say(Localization::Get("TUTORIAL_HIT_BALL_0"), speeds.TextHideDelay);
    co_await Seconds{speeds.DelayBeforeContinuePrompt};
    co_await WaitForTouch();
    Analytics::ftueStep(FtueStep::practice_hit_ball_start);
    co_await WaitForBallHits(Tuning::tutorial()->numberOfHits, speeds.DelayBeforePitch, nullptr);
    Analytics::ftueStep(FtueStep::practice_hit_ball_end);
}

Routine MatchTutorial::IntroduceOutWalls()
{
    const auto speeds = gamestate()->Game().AvoidRedIntro();
    co_await Seconds{speeds.DelayBeforeWellDoneText};
    Say(Localization::Get("TUTORIAL_HIT_BALL_2"), speeds.WellDoneTextHideDelay);
    co_await Seconds{speeds.DelayBeforeAvoidText};
    Say(Localization::Get("TUTORIAL_HIT_BALL_3"), speeds.AvoidTextHideDelay);
    co_await Seconds{speeds.DelayBeforeNextSection};
    Analytics::ftueStep(FtueStep::practice_avoid_outs_start);
}

Routine MatchTutorial::TeachWalls(const WallLesson& lesson)
{
    const auto speeds = WallSpeeds(lesson.isLeft);
    Analytics::ftueStep(lesson.animationStep);
    Say(Localization::Get(lesson.term), speeds.TextHideDelay);
    co_await CustomDistributeWalls(lesson);
    co_await Seconds{speeds.DelayBeforeGuide};
    co_await ShowOutGuide(lesson);
    Analytics::ftueStep(lesson.gameStep);
    co_await WaitForBallHits(1, speeds.DelayBeforePitch, &lesson);
}

Routine MatchTutorial::SayGoodbye()
{
    const auto speeds = gamestate()->Game().Outro();
    m_match->Bat->HideBallGuides();
    Analytics::ftueStep(FtueStep::practice_avoid_outs_end);
    co_await Seconds{speeds.DelayBeforeFirstText};
    Say(Localization::Get("TUTORIAL_HIT_BALL_4"), speeds.FirstTextHideDelay);
    co_await Seconds{speeds.DelayBeforeSecondText};
    Say(Localization::Get("TUTORIAL_HIT_BALL_5"), speeds.SecondTextHideDelay);
    co_await Seconds{speeds.DelayBeforeEnd};
    Analytics::ftueStep(FtueStep::practice_end);
}

Routine MatchTutorial::WaitForBallHits(int count, float delay, const WallLesson* lesson)
{
    const Ref<TutorialTuning> tuning = Tuning::tutorial();
    int misses = 0;
    int outs = 0;
    while (count > 0) {
        if (!lesson)
            Say(Counted("TUTORIAL_HIT_BALL_1", count), 2);
        co_await Seconds{delay};
        co_await WaitForHit();

        const std::optional<ScoreTypes> score = m_score;
        if (score && !Door::IsOutDoor(*score)) {
            --count;
            if (lesson) {
                Overlay().ToggleHitPanelPresentation(*m_match, lesson->hitPanel, false);
                // The score comes up behind the coach's words, which have done their work.
                Overlay().HideMascotMessage();
            }
            const float cheer = score == ScoreTypes::HOME_RUN ? 3.5f : 1.5f;
            co_await Seconds{cheer};
            const bool isCelebrated = m_match->IsDoingHomeRunAnimation;
            if (isCelebrated) {
                // The batter's own run counts at its end.
                co_await Until([&] { return !m_match->IsDoingHomeRunAnimation; });
                BringNextBatter();
            }
            m_match->MatchHud->ShowTotalScores(false);
            if (isCelebrated)
                co_await Seconds{1};
        } else if (!score && ++misses >= tuning->missesBeforeGuidePopup) {
            misses = 0;
            co_await Seconds{UmpireCall::kShownSeconds};
            Analytics::TutorialGuideTriggered(TutorialGuide::SwingInArea);
            co_await ShowSwingInAreaGuide();
        } else if (score && ++outs >= tuning->strikeOutsBeforeGuidePopup) {
            outs = 0;
            Analytics::TutorialGuideTriggered(TutorialGuide::TimeYourSwing);
            Routine guide = lesson ? ShowOutGuide(*lesson) : ShowHitPanelPresentation(count - 1);
            co_await std::move(guide);
        }
    }
}

Routine MatchTutorial::WaitForHit()
{
    MatchManager& m = *m_match;
    m.pitcher->ResetBall(m.Ball);
    m.pitcher->ThrowBall(m_match);
    m.OpenAllDoors();

    m_score.reset();
    m_wasStrike = false;
    const Stopwatch flight(TimeBase::Real);
    co_await Until([&] { return m_score || m_wasStrike || flight.HasReached(kLongestPitch); });
    Overlay().ShowGuides(true);
    if (m_score)
        Score(*m_score);
    else if (m_wasStrike)
        CallMiss();
}

void MatchTutorial::Score(ScoreTypes score) const
{
    if (score == ScoreTypes::HOME_RUN)
        m_match->NameHomeRun();
    if (Door::IsOutDoor(score))
        m_match->StrikeOutCurrentBatter(1);
    else
        m_match->MoveBatters(score == ScoreTypes::HOME_RUN ? 4 : 1, score);
    // The hero of a home run celebrates at the plate.
    if (score != ScoreTypes::HOME_RUN)
        BringNextBatter();
    PlayHitSounds(score);
}

void MatchTutorial::BringNextBatter() const
{
    m_match->CycleBatter(0);
    m_match->UpdateBatter(true, false);
}

Routine MatchTutorial::CustomDistributeWalls(const WallLesson& lesson)
{
    const Ref<Field> field = m_match->Field;
    for (int i = 0; i < 2 * kDoorsPerHalf; ++i) {
        const Ref<Door> door = At(field->fieldDoors, i);
        const bool isHit = (i < kDoorsPerHalf) == lesson.isLeft;
        const ScoreTypes type = isHit ? ScoreTypes::SINGLE : ScoreTypes::OUT;
        const bool isChanged = door->scoreType != type;
        if (isChanged)
            door->SetScoreType(type, 0);
        // After the type, whose plain material would hide it.
        door->EnableSheen(isHit);
        if (!isChanged)
            continue;
        door->DoSpinAnimation();
        co_await Seconds{kSpinSeconds};
    }

    const Ref<Ramp> raised = At(field->ramps, lesson.ramp);
    for (const Ref<Ramp>& ramp : field->ramps)
        if (ramp->isUp && ramp != raised)
            ramp->Down(true);
    raised->Up(true);
    raised->SetRampScale(kRampScale, false);
}

Routine MatchTutorial::ShowOutGuide(const WallLesson& lesson)
{
    const auto speeds = WallSpeeds(lesson.isLeft);
    const Ref<TutorialTuning> tuning = Tuning::tutorial();
    const Ref<Field> field = m_match->Field;
    const auto tintOutDoors = [&](Color tint) {
        for (int i = 0; i < kDoorsPerHalf; ++i)
            At(field->fieldDoors, lesson.firstOutDoor + i)->SetColor(tint);
    };

    if (gamestate()->Game().GetShowBallGuidesInPracticeTutorial() &&
        Tutorial::GetMatchCount() <= tuning->matchesToShowBallGuide)
        m_match->Bat->ShowBallGuides(field->fieldDoors);
    tintOutDoors({0.5f, 0.5f, 0.5f, 1});
    co_await ShowHitPanelPresentation(lesson.hitPanel);
    Overlay().ShowHighlightContainer(false, tuning->highlightOpacity, 1);

    const Ref<Image> arrow = At(Overlay().DirectionArrows(), lesson.arrow);
    arrow->Owner()->SetActive(true);
    arrow->SetColor({1, 1, 1, 0});
    Tweens::Fade(arrow, 1, speeds.ArrowFadeInDuration).OnComplete(this, [this, index = lesson.arrow] {
        Overlay().AnimateArrow(index, true);
    });
    co_await Seconds{speeds.ShowArrowDuration};
    Overlay().AnimateArrow(lesson.arrow, false);
    Tweens::Fade(arrow, 0, speeds.ArrowFadeOutDuration).OnComplete([arrow] { arrow->Owner()->SetActive(false); });
    tintOutDoors(Colors::kWhite);
}

Routine MatchTutorial::ShowHitPanelPresentation(int index)
{
    const auto speeds = gamestate()->Game().HitPanelPresentation();
    m_match->MatchHud->ShowGenericMessage(Localization::Get("TUTORIAL_SWING_WHEN_IN_AREA"), speeds.TextHideDelay);
    Overlay().ToggleHitPanelPresentation(*m_match, index, true);
    co_await Seconds{speeds.DelayBeforeContinuePrompt};
    co_await WaitForTouch();
    m_match->MatchHud->ShowGenericMessage("", 1);
}

Routine MatchTutorial::ShowSwingInAreaGuide()
{
    const float opacity = Tuning::tutorial()->highlightOpacity;
    // A lesson's panel is where its hit succeeds, and only a part of where the bat reaches the ball.
    Overlay().ShowHighlightContainer(true, opacity, Overlay().IsHitPanelShowing() ? 1 : 0);
    Overlay().ShowTutorialHand(true, kHand);
    m_match->MatchHud->ShowGenericMessage(Localization::Get("TUTORIAL_SWING_WHEN_IN_AREA"), 100);
    co_await Seconds{1.5f};
    co_await WaitForTouch();
    m_match->MatchHud->ShowGenericMessage("", 0.01f);
    Overlay().ShowTutorialHand(false, kHand);
    Overlay().ShowHighlightContainer(false, opacity, 0);
}

TutorialHUD& MatchTutorial::Overlay() const
{
    return *m_match->MatchHud->tutorial;
}

void MatchTutorial::Say(const std::string& text, float seconds) const
{
    Overlay().ShowMascotMessage(text, seconds, false);
}

Routine MatchTutorial::WaitForTouch()
{
    Overlay().ToggleTapToContinue(true);
    m_wasTouched = false;
    co_await Until([&] { return m_wasTouched; });
    Overlay().ToggleTapToContinue(false);
}
