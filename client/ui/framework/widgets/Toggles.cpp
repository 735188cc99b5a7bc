/*
 * Drives a switch with a sliding selector, and components that follow a Toggle. SetState records
 * the state, starts the slide, recolours the parts and may then call back. A follower shows the
 * toggle's state once at the start and then at each event; the kinds of follower differ in their
 * Show.
 */
#include "client/ui/framework/widgets/Toggles.h"

#include "engine/controls/Toggle.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(OffOnToggleData);
REGISTER_CLASS(OffOnToggle);
REGISTER_CLASS(ToggleFollower);
REGISTER_CLASS(ToggleValueChangeColor);
REGISTER_CLASS(ToggleObjectEnable);

void OffOnToggle::MarkFields(Marks<OffOnToggle>& marks)
{
    marks[&OffOnToggle::bg].EmptyByDefault();
}

void OffOnToggle::SetState(bool on, float animTime, bool sendCallback)
{
    m_isOn = on;
    const Ref<RectTransform> selected = on ? onPosition : offPosition;
    Slide(*selected, animTime);

    selector->SetColor(on ? visualData->onColor : visualData->offColor);
    if (bg)
        bg->SetColor(on ? visualData->onColorBg : visualData->offColorBg);
    for (const Ref<RectTransform>& position : {offPosition, onPosition})
        if (const Ref<Text> text = position->Owner()->GetComponentInChildren<Text>(Inactive::Include))
            text->SetColor(position == selected ? visualData->selectedTextColor : visualData->deselectedTextColor);

    // Comes last, so that a callback which sets the state again is not overwritten by the rest of
    // this call.
    if (sendCallback)
        onValueChange(on);
}

// In the space of the selector's parent, so that it also arrives on a list that scrolls or a popup that grows.
void OffOnToggle::Slide(const Transform& to, float seconds)
{
    // Two slides at once would pull the selector to different places.
    m_slide.Kill();
    const Ref<SceneObject> parent = selector->Owner()->Parent();
    const Vector3 place =
        to.Owner()->Parent() == parent ? to.LocalPosition() : parent->GetTransform()->PointToLocal(to.Position());
    m_slide = Tweens::MoveLocal(selector->GetTransform(), place, seconds).With(Ease::OutExpo).Unscaled();
}

void OffOnToggle::Select()
{
    GetComponent<Control>()->Select();
}

void ToggleFollower::OnStart()
{
    if (!toggle)
        return;
    // The event tells only of later changes, so the present state is shown first.
    Follow(toggle->IsOn());
    toggle->onValueChanged.Add(this, &ToggleFollower::Follow);
}

void ToggleFollower::OnUpdate()
{
    // Catches a toggle whose state has changed without its event reaching this component; the last
    // status keeps Show from running every frame.
    if (forceUpdate && toggle && toggle->IsOn() != m_lastStatus)
        Follow(toggle->IsOn());
}

void ToggleFollower::Follow(bool on)
{
    m_lastStatus = on;
    Show(on);
}

void ToggleValueChangeColor::Show(bool on)
{
    targetGraphic->SetColor(on ? onColor : offColor);
}

void ToggleObjectEnable::Show(bool on)
{
    // With reversedControl set, the objects show while the toggle is off.
    for (const Ref<SceneObject>& object : selectedObjects)
        object->SetActive(on != reversedControl);
}
