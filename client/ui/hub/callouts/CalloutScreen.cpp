#include "client/ui/hub/callouts/CalloutScreen.h"

#include "client/services/Analytics.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/callouts/CalloutTuning.h"
#include "engine/assets/Instantiate.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/data/Marks.h"
#include "engine/device/Screen.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Canvas.h"

REGISTER_CLASS(CalloutLocation);
REGISTER_CLASS(CalloutItem);
REGISTER_CLASS(CalloutScreen);

namespace {

constexpr float kSwingSeconds = 0.5f;
constexpr float kSecondsToRead = 5;
// With its tail.
constexpr float kBubbleHeight = 180;
constexpr float kBoxMargin = 16;
// Of a frame from the sides of the screen. Below, it would hide the names of the bottom bar's buttons.
constexpr Vector2 kFrameMargin{22, 0};
constexpr float kBlinkAlpha = 0.3f;
constexpr float kBlinkSeconds = 1;
constexpr float kWideScreenRatio = 0.65f;
// The edges of the screen and of two frames cut each axis into five.
constexpr int kCuts = 6;

void RunOnce(Callback<>& action)
{
    std::exchange(action, {})();
}

Vector2 ScaleForScreen()
{
    const float ratio = Screen::Size().x / Screen::Size().y;
    return ratio < kWideScreenRatio ? Vector2{1, 1} : Vector2{ratio, ratio};
}

bool HasRoomBelow(const RectTransform& control)
{
    const Ref<RectTransform> screen = MenuManager::GetTopCanvas()->GetRectTransform();
    const auto underside = [](const RectTransform& rect) { return rect.PointToWorld(WithZ(rect.GetRect().min)).y; };
    return underside(control) - underside(*screen) > kBubbleHeight * screen->WorldScale().y;
}

// The bars are those of the page below all popups.
Ref<Menu> ScreenOf(const RectTransform& control)
{
    if (const Ref<Menu> screen = control.Owner()->GetComponentInParents<Menu>())
        return screen;
    const std::vector<Ref<Menu>> stack = MenuManager::Stack();
    const auto page = std::ranges::find_if(stack, [](Ref<Menu> menu) { return menu->DisableMenusUnderneath; });
    return page == stack.end() ? nullptr : *page;
}

// Between whole pixels, or a line of undimmed ones would run across the screen. The first rectangle is the screen.
std::array<float, kCuts> Cuts(float Vector2::* axis, const std::array<Rect, 3>& rects, float pixelsPerUnit)
{
    const float edge = rects[0].min.*axis;
    const auto cut = [&](Vector2 corner) {
        return edge + std::round((corner.*axis - edge) * pixelsPerUnit) / pixelsPerUnit;
    };
    std::array<float, kCuts> cuts;
    for (size_t index = 0; index < rects.size(); ++index) {
        cuts[2 * index] = cut(rects[index].min);
        cuts[2 * index + 1] = cut(rects[index].Max());
    }
    std::ranges::sort(cuts);
    return cuts;
}

} // namespace

void CalloutLocation::MarkFields(Marks<CalloutLocation>& marks)
{
    marks[&CalloutLocation::calloutLocation].EmptyByDefault();
}

Ref<Transform> CalloutLocation::Of(Ref<Component> control)
{
    const Ref<CalloutLocation> marker = control->Owner()->GetComponentInChildren<CalloutLocation>();
    return marker ? marker->GetLocation() : control->GetTransform();
}

void CalloutItem::Show(Vector3 position, const std::string& textContent)
{
    text->SetText(textContent);
    GetTransform()->SetPosition(position);
    GetTransform()->SetLocalEulerAngles({});
    KeepInSight();
    GetTransform()->SetLocalEulerAngles(animateInFrom);
    Tweens::RotateLocal(GetTransform(), {}, kSwingSeconds).With(Ease::OutBack);
}

void CalloutItem::KeepInSight()
{
    const Ref<RectTransform> box = text->Owner()->Parent()->GetRectTransform();
    if (!m_boxPlace)
        m_boxPlace = box->AnchoredPosition();
    box->SetAnchoredPosition(*m_boxPlace);

    // A page may still be sliding in below the mascot, while a bubble slides with it.
    const Ref<Menu> page = Owner()->GetComponentInParents<Menu>();
    const Ref<RectTransform> screen = (page ? page->GetCanvas() : Canvas::Above(*Owner()))->GetRectTransform();
    const auto across = [&](Vector2 corner) { return screen->PointToLocal(box->PointToWorld(WithZ(corner))).x; };
    const float beyondLeft = screen->GetRect().min.x + kBoxMargin - across(box->GetRect().min);
    const float beyondRight = across(box->GetRect().Max()) - screen->GetRect().Max().x + kBoxMargin;
    box->SetAnchoredPosition(*m_boxPlace + Vector2{std::max(beyondLeft, 0.0f) - std::max(beyondRight, 0.0f), 0});
}

CalloutScreen::HighlightOptions::HighlightOptions(Vector2 pos, Vector2 scale, bool tapToDismiss, bool anim)
    : PositionOffset(pos)
    , ScaleMultiplier(scale.x * scale.x + scale.y * scale.y < 1e-10f ? Vector2{1, 1} : scale)
    , TapToDismiss(tapToDismiss)
    , Animate(anim)
{}

const CalloutScreen::HighlightOptions CalloutScreen::kTapToDismiss({}, {}, true, false);

void CalloutScreen::OnAwake()
{
    m_home = Owner()->Parent();
    for (const Ref<SceneObject>& area : {m_shades, m_tapArea})
        area->GetComponent<Button>()->onClick.Add(&OnTapped);
    while (m_shades->ChildCount() < (kCuts - 1) * (kCuts - 1))
        Instantiate(m_shades->Child(0), m_shades);
}

void CalloutScreen::Show(CalloutItemOrientation orientation, Ref<Transform> target, const std::string& textKey,
                         float delay, bool rawText)
{
    Show(orientation, Vector3{}, textKey, delay, target, rawText);
}

void CalloutScreen::Show(CalloutItemOrientation orientation, Vector3 position, const std::string& textKey, float delay,
                         Ref<Transform> targetTransform, bool rawText)
{
    if (!s_instance)
        return;
    Analytics::RecordUIView("Callout_" + textKey);
    Hide();
    SetParent(MenuManager::GetTopCanvas()->GetTransform());
    s_instance->ShowAfter(delay, rawText ? textKey : Tuning::callouts()->GetDescription(textKey), [=] {
        return targetTransform ? Beside(targetTransform, orientation) : Spot{orientation, position};
    });
}

CalloutScreen::Spot CalloutScreen::Beside(Ref<Transform> target, CalloutItemOrientation orientation)
{
    using enum CalloutItemOrientation;
    const Ref<RectTransform> control = target.As<RectTransform>();
    if (!control)
        return {orientation, target->Position()};
    // Below a popup's control there is only its edge, and above it perhaps what the hint speaks of.
    const bool isInPopup = !MenuManager::GetTopMenu()->DisableMenusUnderneath;
    if (isInPopup && control->Size().y > 0 && HasRoomBelow(*control))
        orientation = orientation == BOTTOM_LEFT ? TOP_LEFT : orientation == BOTTOM_RIGHT ? TOP_RIGHT : orientation;

    const Rect rect = control->GetRect();
    const bool isBelow = orientation == TOP_LEFT || orientation == TOP_RIGHT;
    return {orientation, control->PointToWorld({rect.Center().x, isBelow ? rect.min.y : rect.Max().y, 0})};
}

void CalloutScreen::ShowMascot(CalloutItemOrientation orientation, const std::string& textKey, float delay,
                               bool tapToDismissMascot)
{
    if (!s_instance)
        return;
    s_instance->MoveUnder(s_instance->m_home);
    s_instance->m_tapToDismissMascot = tapToDismissMascot;
    s_instance->ShowAfter(delay, Tuning::callouts()->GetDescription(textKey), [=] { return Spot{orientation, {}}; });
}

void CalloutScreen::ShowAfter(float delay, std::string text, std::function<Spot()> spot)
{
    m_asker = MenuManager::PeekMenuStack();
    CancelCall(m_endOfReading);
    m_activeRoutine.Stop();
    m_activeRoutine = StartRoutine(DelayedShow(delay, std::move(text), std::move(spot)));
}

void CalloutScreen::HideOnceRead()
{
    if (s_instance)
        s_instance->m_endOfReading = s_instance->CallLater(kSecondsToRead, &HideCallouts);
}

Routine CalloutScreen::DelayedShow(float delay, std::string text, std::function<Spot()> spot)
{
    co_await Seconds{delay};
    // With no bubble to replace, the action of a dismissal belongs to this one.
    if (IsBubbleShowing())
        HideCallouts();
    const auto [orientation, position] = spot();
    const Ref<CalloutItem> bubble = m_callouts.at(static_cast<size_t>(orientation));
    bubble->Owner()->SetActive(true);
    bubble->Show(position.value_or(bubble->GetTransform()->Position()), text);
}

bool CalloutScreen::IsBubbleShowing() const
{
    return std::ranges::any_of(m_callouts, [](Ref<CalloutItem> bubble) { return bubble->Owner()->IsActiveSelf(); });
}

void CalloutScreen::ShowHighlight(Ref<RectTransform> target, float delay, std::optional<HighlightOptions> options,
                                  bool useSecond)
{
    if (!s_instance || !s_instance->IsActiveAndEnabled())
        return;
    // A dialog that lies over the control must be answered first, and the shade would lock it.
    s_instance->m_asker = target ? ScreenOf(*target) : MenuManager::PeekMenuStack();
    RoutineHandle& routine = s_instance->m_activeHighlightRoutine[useSecond];
    routine.Stop();
    routine = s_instance->StartRoutine(s_instance->DelayedHighlight(delay, {target, options}, useSecond));
}

Routine CalloutScreen::DelayedHighlight(float delay, Framed framed, bool useSecond)
{
    co_await Seconds{delay};
    IsHighlightActive = true;
    m_highlightContainer->SetActive(true);
    m_tapToDismissHighlight = framed.options && framed.options->TapToDismiss;
    m_framed[1] = {};
    m_framed[useSecond] = framed;
    FollowTargets();
}

void CalloutScreen::OnLateUpdate()
{
    // The call to go on waits for the bubble, which comes a frame later.
    GetComponent<Canvas>()->SetEnabled(m_asker == MenuManager::PeekMenuStack() &&
                                       (IsHighlightActive || IsBubbleShowing()));
    m_tapArea->SetActive(m_tapToDismissMascot && !IsHighlightActive && IsBubbleShowing());
    // A target may still be sliding to its place.
    if (IsHighlightActive)
        FollowTargets();
}

void CalloutScreen::FollowTargets()
{
    DimAround(PlaceFrame(*m_highlight, m_framed[0]), PlaceFrame(*m_highlightTwo, m_framed[1]));
}

Rect CalloutScreen::PlaceFrame(RectTransform& frame, const Framed& framed) const
{
    const auto& [target, options] = framed;
    frame.Owner()->SetActive(static_cast<bool>(target));
    if (!target) {
        frame.SetSizeDelta({});
        return {};
    }
    const Vector2 scale = options ? options->ScaleMultiplier : ScaleForScreen();
    const Vector2 size{target->Size().x * scale.x, target->Size().y * scale.y};
    frame.SetPosition(target->PointToWorld(WithZ(target->GetRect().Center())) +
                      WithZ(options ? options->PositionOffset : Vector2{}));
    // A frame that the screen cuts off looks like a mistake, so it lies over the edge of its target there.
    const Rect screen = m_shades->GetRectTransform()->GetRect();
    const Rect open = Rect{frame.AnchoredPosition() - size / 2, size}.Intersection(
        Rect::FromMinMax(screen.min + kFrameMargin, screen.Max() - kFrameMargin));
    frame.SetSizeDelta(open.size);
    frame.SetAnchoredPosition(open.Center());
    return open;
}

void CalloutScreen::DimAround(const Rect& first, const Rect& second)
{
    const std::array rects{m_shades->GetRectTransform()->GetRect(), first, second};
    const float scale = GetComponent<Canvas>()->Scale();
    const auto across = Cuts(&Vector2::x, rects, scale), up = Cuts(&Vector2::y, rects, scale);
    for (int index = 0; index < m_shades->ChildCount(); ++index) {
        const int column = index % (kCuts - 1), row = index / (kCuts - 1);
        const Vector2 min{across[column], up[row]}, max{across[column + 1], up[row + 1]};
        const Vector2 middle = (min + max) / 2;
        const Ref<SceneObject> shade = m_shades->Child(index);
        shade->SetActive(min.x < max.x && min.y < max.y && !first.Contains(middle) && !second.Contains(middle));
        shade->GetRectTransform()->SetOffsets(min, max);
    }
}

void CalloutScreen::ShowTapToContinue(bool show, bool animate)
{
    if (!s_instance)
        return;
    const Ref<Text> hint = s_instance->m_tapToContinueText;
    Tweens::KillAll(hint);
    hint->SetAlpha(1);
    hint->Owner()->SetActive(show);
    if (show && animate)
        Tweens::Fade(hint, kBlinkAlpha, kBlinkSeconds).With(Ease::InOutSine).Forever(Looping::BackAndForth);
}

void CalloutScreen::ForceTapToDismiss()
{
    MenuManager::EnableTouchBlocker(false, &OnTapped);
}

void CalloutScreen::SetParent(Ref<Transform> parent)
{
    if (s_instance)
        s_instance->MoveUnder(parent->Owner());
}

void CalloutScreen::MoveUnder(Ref<SceneObject> parent)
{
    if (Owner()->Parent() == parent)
        return;
    Owner()->SetParent(parent);
    GetTransform()->SetLocalScale({1, 1, 1});
    if (parent == m_home)
        GetRectTransform()->SetOffsets({}, {});
}

void CalloutScreen::Hide()
{
    if (!s_instance)
        return;
    s_instance->CancelCall(s_instance->m_endOfReading);
    s_instance->m_activeRoutine.Stop();
    for (const RoutineHandle& routine : s_instance->m_activeHighlightRoutine)
        routine.Stop();
    s_instance->OnCalloutTapped = {};
    s_instance->m_tapToDismissMascot = false;
    // Under a screen that is closing it would be switched off, or destroyed, with it.
    s_instance->MoveUnder(s_instance->m_home);
    HideCallouts();
    HideHighlight();
    ShowTapToContinue(false, false);
}

void CalloutScreen::HideCallouts()
{
    if (!s_instance)
        return;
    for (const Ref<CalloutItem>& bubble : s_instance->m_callouts) {
        Tweens::KillAll(bubble->GetTransform());
        bubble->Owner()->SetActive(false);
    }
    RunOnce(s_instance->OnCalloutDismissed);
}

void CalloutScreen::HideHighlight()
{
    if (!s_instance)
        return;
    s_instance->m_highlightContainer->SetActive(false);
    s_instance->IsHighlightActive = false;
    s_instance->m_framed = {};
    RunOnce(s_instance->OnHighlightDismissed);
}

void CalloutScreen::OnTapped()
{
    if (!s_instance)
        return;
    if (s_instance->m_tapToDismissMascot)
        HideCallouts();
    if (s_instance->m_tapToDismissHighlight)
        HideHighlight();
    RunOnce(s_instance->OnCalloutTapped);
}
