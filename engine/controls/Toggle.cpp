#include "engine/controls/Toggle.h"

#include "engine/core/RegisterClass.h"
#include "engine/ui/Graphic.h"

#include <utility>

namespace engine {

REGISTER_CLASS(Toggle);
REGISTER_CLASS(ToggleGroup);

void Toggle::MarkFields(Marks<Toggle>& marks)
{
    marks[&Toggle::m_checkMark].EmptyByDefault();
    marks[&Toggle::m_group].EmptyByDefault();
}

void Toggle::SetGroup(Ref<ToggleGroup> group)
{
    if (m_group && m_group->m_chosen == this)
        m_group->m_chosen = nullptr;
    m_group = group;
    TellGroup(true);
}

void Toggle::OnPointerClick(const PointerEvent&)
{
    const bool mustStayOn = m_isOn && m_group && m_group->IsEnabled() && !m_group->allowSwitchOff;
    if (CanBeUsed() && !mustStayOn)
        SetOn(!m_isOn);
}

// Code may choose another toggle before this one was ever shown.
void Toggle::OnLoaded()
{
    if (m_group && !m_group->m_chosen)
        TellGroup(false);
}

void Toggle::OnEnable()
{
    Control::OnEnable();
    ShowValue();
    TellGroup(true);
}

void Toggle::Set(bool on, bool raise)
{
    const bool changed = std::exchange(m_isOn, on) != on;
    ShowValue();
    TellGroup(raise);
    // The handler of the toggle that went off may have decided otherwise.
    if (changed && raise && m_isOn == on)
        onValueChanged(on);
}

void Toggle::TellGroup(bool raise)
{
    if (!m_group)
        return;
    Ref<Toggle>& chosen = m_group->m_chosen;
    if (!m_isOn) {
        if (chosen == this)
            chosen = nullptr;
        return;
    }
    if (const Ref<Toggle> old = std::exchange(chosen, this); old && old != this && m_group->IsEnabled())
        old->Set(false, raise);
}

void Toggle::ShowValue()
{
    if (m_checkMark)
        m_checkMark->SetEnabled(m_isOn);
}

} // namespace engine
