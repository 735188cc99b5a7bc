#include "engine/controls/Slider.h"

#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER_CLASS(Slider);

void Slider::SetValue(float value)
{
    const float old = m_value;
    SetValueQuietly(value);
    if (m_value != old)
        onValueChanged(m_value);
}

void Slider::SetValueQuietly(float value)
{
    // Progress bars divide by targets of 0.
    if (std::isnan(value))
        value = m_minimum;
    if (m_wholeNumbers)
        value = static_cast<float>(RoundHalfToEvenAt(value, 0));
    m_value = Clamp(value, std::min(m_minimum, m_maximum), std::max(m_minimum, m_maximum));
    ShowValue();
}

void Slider::SetRange(float minimum, float maximum)
{
    m_minimum = minimum;
    m_maximum = maximum;
    SetValue(m_value);
}

void Slider::SetWholeNumbers(bool whole)
{
    m_wholeNumbers = whole;
    SetValue(m_value);
}

void Slider::SetDirection(SliderDirection direction)
{
    m_direction = direction;
    ShowValue();
}

void Slider::SetFill(Ref<RectTransform> fill)
{
    m_fill = fill;
    ShowValue();
}

void Slider::SetHandleRect(Ref<RectTransform> handle)
{
    m_handle = handle;
    ShowValue();
}

void Slider::OnPointerDown(const PointerEvent& event)
{
    Control::OnPointerDown(event);
    const bool onHandle = m_handle && event.over && event.over->IsInside(*m_handle->Owner());
    m_grip = onHandle ? event.position - LocalToScreen(*m_handle, {}) : Vector2{};
    if (!onHandle)
        OnDrag(event);
}

void Slider::OnDrag(const PointerEvent& event)
{
    if (!CanBeUsed())
        return;
    const Ref<RectTransform> moved = m_handle ? m_handle : m_fill;
    const Ref<RectTransform> track = (moved ? moved->Owner()->Parent() : Owner())->GetRectTransform();
    const std::optional<Vector2> point = ScreenToLocal(*track, event.position - m_grip);
    if (!point)
        return;
    const int i = AxisIndex();
    const float along = InverseLerp(track->GetRect().min[i], track->GetRect().Max()[i], (*point)[i]);
    SetFraction(RunsBackward() ? 1 - along : along);
}

void Slider::OnEnable()
{
    Control::OnEnable();
    SetValueQuietly(m_value);
}

int Slider::AxisIndex() const
{
    return m_direction == SliderDirection::LeftToRight || m_direction == SliderDirection::RightToLeft ? 0 : 1;
}

bool Slider::RunsBackward() const
{
    return m_direction == SliderDirection::RightToLeft || m_direction == SliderDirection::TopToBottom;
}

void Slider::ShowValue()
{
    const float fraction = Fraction();
    if (m_handle)
        Anchor(*m_handle, fraction, fraction);
    if (!m_fill)
        return;
    const Ref<Image> image = m_fill->GetComponent<Image>();
    const bool fillsItself = image && image->GetType() == ImageType::Filled;
    if (fillsItself)
        image->SetFillAmount(fraction);
    Anchor(*m_fill, 0, fillsItself ? 1 : fraction);
}

// Across the slider the anchors stay as they were authored.
void Slider::Anchor(RectTransform& rect, float from, float to) const
{
    RectTransform::Values values = rect.GetValues();
    values.anchorMin[AxisIndex()] = RunsBackward() ? 1 - to : from;
    values.anchorMax[AxisIndex()] = RunsBackward() ? 1 - from : to;
    rect.SetValues(values);
}

} // namespace engine
