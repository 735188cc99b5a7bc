/*
 * Shows and hides what guides a newcomer: the mascot with its bubble, the pointing hand, the
 * darkened layers, the hit panels and the ball guide. Callers only start an effect and tweens
 * carry it on; whatever still runs on the same target is killed first, so the latest call wins.
 * What lies over the field follows m_guides, which SetupHomeBase places by projecting the home
 * plate, so it must run again after the camera moves.
 */
#include "client/match/presentation/tutorial/TutorialHUD.h"

#include "client/common/Localization.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"
#include "engine/render/Camera.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(TutorialHUD);

namespace {

constexpr int kGuidedMatches = 3;
constexpr float kPromptOpacity = 0.75f;
// The bubble makes room for the mascot.
constexpr float kBubbleShift = 150;

// The object is switched on only while there is something to see.
void FadeInOrOut(auto target, bool show, float opacity, const auto& speeds)
{
    // A fade-out still running would reach its OnComplete and switch off the object that was just
    // shown, so it is killed first. A show restarts from 0 even if the target is already visible.
    Tweens::KillAll(target);
    if (!show) {
        Tweens::Fade(target, 0, speeds.FadeOutDuration).With(Ease::Linear).OnComplete([target] {
            target->Owner()->SetActive(false);
        });
        return;
    }
    target->Owner()->SetActive(true);
    target->SetAlpha(0);
    Tweens::Fade(target, opacity, speeds.FadeInDuration).With(Ease::Linear);
}

} // namespace

bool TutorialHUD::HasTouchBegun()
{
    // The mouse counts only while there are no touches. A finger held since an earlier frame is no
    // answer, as only the Began phase is looked for.
    const std::vector<Touch> touches = Input::Touches();
    return Input::WentDown(Key::Space) ||
           (touches.empty() ? Input::Mouse().pressed
                            : std::ranges::count(touches, TouchPhase::Began, &Touch::phase) > 0);
}

void TutorialHUD::OnWake()
{
    m_mascotImageLeft->GetTransform()->SetLocalPosition({-kMascotTravel, 0, 0});
    m_mascotImageRight->GetTransform()->SetLocalPosition({kMascotTravel, 0, 0});
}

void TutorialHUD::SlideMascot(CanvasGroup& mascot, float x, float alpha)
{
    const auto speeds = gamestate()->Game().MascotAnimation();
    // Fade and slide run on different targets, the group and its transform, so the tweens are
    // killed for the whole object.
    Tweens::KillAllOnObject(mascot.Owner());
    Tweens::Fade(&mascot, alpha, speeds.ImageFadeDuration);
    Tweens::MoveLocal(mascot.GetTransform(), Axes::X(x), speeds.ImageSlideDuration);
}

void TutorialHUD::ShowMascotMessage(const std::string& message, float timeUntilFadeOut, bool rightSide)
{
    const auto speeds = gamestate()->Game().MascotAnimation();
    m_mascotText->SetText(message);
    m_mascotTextArrowLeft->SetActive(!rightSide);
    m_mascotTextArrowRight->SetActive(rightSide);
    m_tutorialPopupContainer->GetTransform()->SetLocalPosition({rightSide ? -kBubbleShift : kBubbleShift, 0, 0});
    // Also drops the delayed fade-out of the message before, which would otherwise take the new
    // one away early.
    Tweens::KillAll(m_tutorialPopupContainer);
    Tweens::Fade(m_tutorialPopupContainer, 1, speeds.TextFadeInDuration);
    if (timeUntilFadeOut > 0)
        Tweens::Fade(m_tutorialPopupContainer, 0, speeds.TextFadeOutDuration).Delay(timeUntilFadeOut);
}

void TutorialHUD::HideMascotMessage()
{
    Tweens::KillAll(m_tutorialPopupContainer);
    m_tutorialPopupContainer->SetAlpha(0);
}

void TutorialHUD::ToggleTapToContinue(bool show)
{
    FadeInOrOut(m_tapToContinueText, show, kPromptOpacity, gamestate()->Game().TapToContinue());
}

void TutorialHUD::SetupHomeBase(const MatchManager& match, Vector3 offset)
{
    // The offset is added in the world, before the projection. When the screen point cannot be
    // mapped into this rect, the guides stay where they were.
    const Vector3 plate = At(match.Field->basesTransforms, Field::kHomePlate)->Position() + offset;
    const Vector3 onScreen = match.MatchCamera->Owner()->GetComponentInChildren<Camera>()->WorldToScreen(plate);
    if (const std::optional<Vector2> point = ScreenToLocal(*GetTransform(), {onScreen.x, onScreen.y}))
        m_guides->SetLocalPosition({point->x, point->y, 0});
}

void TutorialHUD::ShowTutorialHand(bool show, HandPositions position)
{
    const Ref<Image> hand = At(m_tutorialHands, static_cast<int>(position));
    const Ref<Image> ring = At(m_tutorialRings, static_cast<int>(position));
    // One member holds the loop for both hands, so a call for either hand stops it. Killing it can
    // leave the ring half faded, hence the reset to 0.
    m_handAnimation.Kill();
    Tweens::KillAll(hand);
    ring->SetAlpha(0);
    if (!show) {
        Tweens::Fade(hand, 0, 0.4f).OnComplete([hand] { hand->Owner()->SetActive(false); });
        return;
    }
    hand->Owner()->SetActive(true);
    hand->SetAlpha(0);
    Tweens::Fade(hand, 1, 0.1f);
    AnimateHand(hand, ring);
}

void TutorialHUD::AnimateHand(Ref<Image> hand, Ref<Image> ring)
{
    const auto spread = [ring](float share) {
        const float scale = Lerp(1, 2.1f, share);
        ring->GetTransform()->SetLocalScale({scale, scale, 1});
    };
    const auto fade = [ring](float alpha) { ring->SetAlpha(alpha); };
    // The hand moves to (-25, 25) and back, and the ring grows from 1 to 2.1 and fades as the hand
    // returns. The loop has no end of its own, so ShowTutorialHand must kill it.
    m_handAnimation = Tweens::NewSequence()
                          .Append(Tweens::MoveLocal(hand->GetTransform(), Vector2{-25, 25}, 0.2f).With(Ease::InQuad))
                          .Append(Tweens::MoveLocal(hand->GetTransform(), Vector2{}, 0.2f))
                          .Join(Tweens::Number(0, 1, 0.3f, {this, spread}))
                          .Join(Tweens::Number(1, 0, 0.3f, {this, fade}).With(Ease::InExpo))
                          .Wait(0.1f)
                          .Forever();
}

void TutorialHUD::ShowHighlightContainer(bool show, float opacity, int highlightIndex)
{
    // On a hide the spots are left alone, so the layer fades out with its spot still in place.
    if (show)
        for (const Ref<SceneObject>& spot : m_highlightCenters)
            spot->SetActive(spot == At(m_highlightCenters, highlightIndex));
    FadeInOrOut(m_highlightContainer, show, opacity, gamestate()->Game().Highlight());
}

void TutorialHUD::ShowUIHighlightContainer(bool show, Ref<RectTransform> target, float opacity, float scaleMultiplier)
{
    // The target is read only on a show, so a hide needs none. A target of 200 by 100 with a
    // multiplier of 1.5 gives a highlight of 300 by 150.
    if (show) {
        m_uiHighlight->SetSizeDelta(target->Size() * scaleMultiplier);
        m_uiHighlight->SetPosition(target->Position());
    }
    FadeInOrOut(m_uiHighlightContainer, show, opacity, gamestate()->Game().UIHighlight());
}

void TutorialHUD::ToggleHitPanelPresentation(const MatchManager& match, int index, bool show)
{
    // On a hide the index is not looked up: the zero offset brings the guides back to the home
    // plate, and every panel goes off.
    const Vector2 offset = show ? At(m_hitPanelsPresentationOffsets, index) : Vector2();
    SetupHomeBase(match, {offset.x, offset.y, 0});
    ShowHighlightContainer(show, 0.5f, 1);
    m_ballDirectionPresentation->SetActive(show);
    // The hitting lesson leaves its panel standing.
    for (const Ref<SceneObject>& panel : m_hitPanelsDirection)
        panel->SetActive(show && panel == At(m_hitPanelsDirection, index));
}

Routine TutorialHUD::ShowBallDirectionPresentation(Ref<MatchManager> match)
{
    // Cleared first, so that BallAnimDone does not answer for an earlier run.
    m_ballAnimDone = false;
    m_ballDirectionPresentation->SetActive(true);
    int pose = 0;
    for (const Ref<SceneObject> slide : m_ballDirectionSlides) {
        slide->SetActive(true);
        // Poses count from 1, as 0 is the one HideBallDirectionPresentation restores: the second
        // slide goes with pose 2.
        match->Bat->SetBatPosition(++pose);
        co_await Seconds{1.8f};
        slide->SetActive(false);
    }
    m_ballDirectionPresentation->SetActive(false);
    m_ballAnimDone = true;
}

void TutorialHUD::HideBallDirectionPresentation(Ref<MatchManager> match)
{
    for (const Ref<SceneObject>& slide : m_ballDirectionSlides)
        slide->SetActive(false);
    m_ballDirectionPresentation->SetActive(false);
    if (match)
        match->Bat->SetBatPosition(0);
}

void TutorialHUD::AnimateArrow(int index, bool enabled)
{
    const Ref<Image> arrow = At(m_directionArrows, index);
    Tweens::KillAll(arrow);
    if (enabled)
        Tweens::Recolor(arrow, {0.9f, 0.9f, 0.9f, 0.9f}, 0.4f).Forever(Looping::BackAndForth);
}

void TutorialHUD::ShowBallGuide(bool show)
{
    const Ref<Text> hint = m_ballGuideText;
    m_ballGuide->Owner()->SetActive(show);
    Tweens::KillAll(m_ballGuide);
    Tweens::KillAll(hint);
    if (!show)
        return;
    // After 1 match 2 are left and the text gets an "s"; after 2 matches 1 is left and it gets
    // none.
    const int matchesLeft = kGuidedMatches - Tutorial::GetMatchCount();
    hint->SetText(Format(Localization::Get("TUTORIAL_BALL_HELPER"), matchesLeft, matchesLeft > 1 ? "s" : ""));
    m_ballGuide->SetAlpha(1);
    hint->SetColor(Colors::kWhite);
    Tweens::Recolor(hint, {0.8f, 0.8f, 0.8f, 1}, 0.75f).Forever(Looping::BackAndForth);
    // The guide is gone after 5 seconds: 4 of delay and 1 of fading. HideBallGuide then also ends
    // the hint's colour loop, which would otherwise run on.
    Tweens::Fade(m_ballGuide, 0, 1).Delay(4).OnComplete(this, &TutorialHUD::HideBallGuide);
}
