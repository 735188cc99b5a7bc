#pragma once

#include "client/common/Singleton.h"
#include "engine/math/Rect.h"

#include <array>
#include <optional>

class Menu;

namespace engine {
class Graphic;
class Text;
template<class T>
class Marks;
} // namespace engine

// The corner of a bubble that its pointer is on, or the corner of the screen that the mascot speaks from.
enum class CalloutItemOrientation {
    TOP_LEFT,
    TOP_RIGHT,
    BOTTOM_LEFT,
    BOTTOM_RIGHT,
    MASCOT_TOP_LEFT,
    MASCOT_TOP_RIGHT,
    MASCOT_BOTTOM_LEFT,
    MASCOT_BOTTOM_RIGHT,
};

// Marks the place on a control that a bubble points at.
class CalloutLocation : public Component {
public:
    // That of the marker on or under the control, or else the control itself.
    static Ref<Transform> Of(Ref<Component> control);
    Ref<Transform> GetLocation() const { return calloutLocation ? calloutLocation : GetTransform(); }

    static void MarkFields(Marks<CalloutLocation>&);

    Ref<Transform> calloutLocation;

    BOOST_DESCRIBE_CLASS(CalloutLocation, (Component), (calloutLocation), (), ())
};

// A speech bubble, which swings in about the place that it points at.
class CalloutItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Show(Vector3 position, const std::string& textContent);

    Vector3 animateInFrom;
    Ref<Text> text;

private:
    // The box gives way at the sides of the screen, while its tail goes on pointing at the place.
    void KeepInSight();

    std::optional<Vector2> m_boxPlace;

    BOOST_DESCRIBE_CLASS(CalloutItem, (Component), (animateInFrom, text), (), ())
};

// Presents the hints that the CalloutManager finds due. It lies over the screen that asked, or that has the framed
// control, and steps aside while another is on top. In a scene without it the operations do nothing.
class CalloutScreen : public Singleton<CalloutScreen> {
public:
    static constexpr bool kNeedsRect = true;

    struct HighlightOptions {
        // A scale of zero stands for the target's own size.
        HighlightOptions(Vector2 pos, Vector2 scale, bool tapToDismiss, bool anim);

        Vector2 PositionOffset;
        Vector2 ScaleMultiplier;
        bool TapToDismiss;
        bool Animate;
    };
    // As large as the target.
    static const HighlightOptions kTapToDismiss;

    // A bubble, in place of all that shows. Unless it is raw, the text is an id of the CalloutTuning.
    static void Show(CalloutItemOrientation, Ref<Transform> target, const std::string& textKey, float delay,
                     bool rawText = false);
    static void Show(CalloutItemOrientation, Vector3 position, const std::string& textKey, float delay,
                     Ref<Transform> targetTransform = {}, bool rawText = false);
    // Replaces only the bubble.
    static void ShowMascot(CalloutItemOrientation, const std::string& textKey, float delay, bool tapToDismissMascot);
    // Dims the screen and takes its taps, except inside the frames. Without a target there is no frame.
    static void ShowHighlight(Ref<RectTransform> target, float delay, std::optional<HighlightOptions> options = {},
                              bool useSecond = false);
    static void ShowTapToContinue(bool show, bool animate);
    // Until someone disables the stack's touch blocker, every tap is one on the callout.
    static void ForceTapToDismiss();
    // Until the next Hide.
    static void SetParent(Ref<Transform> parent);

    // Also drops what is still waiting for its delay, and the action of a tap.
    static void Hide();
    static void HideCallouts();
    static void HideHighlight();

    static void OnTapped();
    // The bubble that was just asked for goes by itself, since it may lie over other controls.
    static void HideOnceRead();

    bool IsHighlightActive = false;
    // Each runs once. Set them after the showing that they belong to.
    Callback<> OnCalloutTapped;
    Callback<> OnCalloutDismissed;
    Callback<> OnHighlightDismissed;

private:
    // Without a position the bubble stands on its own place.
    struct Spot {
        CalloutItemOrientation orientation;
        std::optional<Vector3> position;
    };

    struct Framed {
        Ref<RectTransform> target;
        std::optional<HighlightOptions> options;
    };

    void OnAwake() override;
    void OnLateUpdate() override;

    void MoveUnder(Ref<SceneObject>);
    // With its tail on the edge of the control.
    static Spot Beside(Ref<Transform> control, CalloutItemOrientation);
    // The spot is asked for when the delay is over, since a control may still be sliding to its place.
    void ShowAfter(float delay, std::string text, std::function<Spot()>);
    Routine DelayedShow(float delay, std::string text, std::function<Spot()>);
    Routine DelayedHighlight(float delay, Framed, bool useSecond);
    bool IsBubbleShowing() const;
    void FollowTargets();
    Rect PlaceFrame(RectTransform& frame, const Framed&) const;
    void DimAround(const Rect& first, const Rect& second);

    std::vector<Ref<CalloutItem>> m_callouts;
    Ref<SceneObject> m_highlightContainer;
    Ref<RectTransform> m_highlight;
    Ref<RectTransform> m_highlightTwo;
    Ref<Text> m_tapToContinueText;
    // Holds the pieces of the dimmer. Its first child is their model.
    Ref<SceneObject> m_shades;
    // Takes the tap that sends a lone mascot away.
    Ref<SceneObject> m_tapArea;

    Ref<SceneObject> m_home;
    Ref<Menu> m_asker;
    RoutineHandle m_activeRoutine;
    CallbackId m_endOfReading;
    std::array<RoutineHandle, 2> m_activeHighlightRoutine;
    std::array<Framed, 2> m_framed;
    bool m_tapToDismissMascot = false;
    bool m_tapToDismissHighlight = false;

    BOOST_DESCRIBE_CLASS(CalloutScreen, (Singleton<CalloutScreen>), (), (),
                         (m_callouts, m_highlightContainer, m_highlight, m_highlightTwo, m_tapToContinueText, m_shades,
                          m_tapArea))
};
