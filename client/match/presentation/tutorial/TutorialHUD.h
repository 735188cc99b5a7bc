#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/core/RectTransform.h"
#include "engine/tween/Tween.h"

class MatchManager;

namespace engine {
class CanvasGroup;
class Image;
class Text;
} // namespace engine

// The mascot and the guides of the first matches. It takes no taps.
class TutorialHUD : public Component {
public:
    static constexpr bool kNeedsRect = true;

    enum class HandPositions { HighlightLowerRight, HighlightUpperRight };

    // Whether the player answers the prompt in this frame.
    static bool HasTouchBegun();

    void ShowMascotLeft() { SlideMascot(*m_mascotImageLeft, 0, 1); }
    void HideMascotLeft() { SlideMascot(*m_mascotImageLeft, -kMascotTravel, 0); }
    void ShowMascotRight() { SlideMascot(*m_mascotImageRight, 0, 1); }
    void HideMascotRight() { SlideMascot(*m_mascotImageRight, kMascotTravel, 0); }
    // Without a positive time it stays.
    void ShowMascotMessage(const std::string& message, float timeUntilFadeOut, bool rightSide);
    void HideMascotMessage();
    void ToggleTapToContinue(bool show);

    // All that is laid over the field.
    void ShowGuides(bool show) { m_guides->Owner()->SetActive(show); }
    // Moves the spots, hands and panels to where the home plate is on the screen, after an offset in the world.
    void SetupHomeBase(const MatchManager&, Vector3 offset = {});
    void ShowTutorialHand(bool show, HandPositions);
    // Darkens all but one spot: 0 is the home plate, and 1 a hit panel.
    void ShowHighlightContainer(bool show, float opacity, int highlightIndex);
    void ShowUIHighlightContainer(bool show, Ref<RectTransform> target, float opacity, float scaleMultiplier);
    // A panel marks where the ball must be for a hit to the right (0), the left (1) or the middle (2).
    void ToggleHitPanelPresentation(const MatchManager&, int index, bool show);
    bool IsHitPanelShowing() const { return m_ballDirectionPresentation->IsActiveSelf(); }
    Routine ShowBallDirectionPresentation(Ref<MatchManager>);
    void HideBallDirectionPresentation(Ref<MatchManager> = {});
    bool BallAnimDone() const { return m_ballAnimDone; }
    // Left, then right.
    const std::vector<Ref<Image>>& DirectionArrows() const { return m_directionArrows; }
    void AnimateArrow(int index, bool enabled);

    void ShowBallGuide(bool show);
    void HideBallGuide() { ShowBallGuide(false); }

private:
    static constexpr float kMascotTravel = 500;

    void OnWake() override;

    // Each mascot rests at the origin of its parent.
    static void SlideMascot(CanvasGroup&, float x, float alpha);
    void AnimateHand(Ref<Image> hand, Ref<Image> ring);

    // Its origin follows the home plate.
    Ref<RectTransform> m_guides;
    std::vector<Ref<Image>> m_tutorialHands;
    std::vector<Ref<Image>> m_tutorialRings;
    std::vector<Ref<SceneObject>> m_ballDirectionSlides;
    std::vector<Ref<SceneObject>> m_hitPanelsDirection;
    std::vector<Vector2> m_hitPanelsPresentationOffsets;
    Ref<SceneObject> m_ballDirectionPresentation;
    std::vector<Ref<Image>> m_directionArrows;
    // Each spot brings the darkness around it, so its container is also the darkened layer.
    std::vector<Ref<SceneObject>> m_highlightCenters;
    Ref<CanvasGroup> m_highlightContainer;
    Ref<RectTransform> m_uiHighlight;
    Ref<CanvasGroup> m_uiHighlightContainer;
    Ref<Text> m_tapToContinueText;
    Ref<CanvasGroup> m_ballGuide;
    Ref<Text> m_ballGuideText;
    Ref<Text> m_mascotText;
    Ref<CanvasGroup> m_tutorialPopupContainer;
    Ref<CanvasGroup> m_mascotImageLeft;
    Ref<CanvasGroup> m_mascotImageRight;
    Ref<SceneObject> m_mascotTextArrowLeft;
    Ref<SceneObject> m_mascotTextArrowRight;

    Tween m_handAnimation;
    bool m_ballAnimDone = false;

    BOOST_DESCRIBE_CLASS(TutorialHUD, (Component), (), (),
                         (m_guides, m_tutorialHands, m_tutorialRings, m_ballDirectionSlides, m_hitPanelsDirection,
                          m_hitPanelsPresentationOffsets, m_ballDirectionPresentation, m_directionArrows,
                          m_highlightCenters, m_highlightContainer, m_uiHighlight, m_uiHighlightContainer,
                          m_tapToContinueText, m_ballGuide, m_ballGuideText, m_mascotText, m_tutorialPopupContainer,
                          m_mascotImageLeft, m_mascotImageRight, m_mascotTextArrowLeft, m_mascotTextArrowRight))
};
