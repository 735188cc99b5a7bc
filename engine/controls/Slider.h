#pragma once

#include "engine/controls/Control.h"
#include "engine/core/ControlEvent.h"
#include "engine/core/RectTransform.h"

#include <boost/describe/enum.hpp>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(SliderDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

// Fill and handle move within their parents, and are in place when a setter returns, also on an inactive slider.
class Slider : public Control, public DragHandler {
public:
    float Value() const { return m_value; }
    // Clamps, and rounds whole numbers half to even. A change raises the event.
    void SetValue(float);
    void SetValueQuietly(float);
    // 0 at the minimum, 1 at the maximum.
    float Fraction() const { return InverseLerp(m_minimum, m_maximum, m_value); }
    void SetFraction(float fraction) { SetValue(Lerp(m_minimum, m_maximum, fraction)); }

    // The minimum is where the slider starts, and may be the greater of the two.
    float Minimum() const { return m_minimum; }
    float Maximum() const { return m_maximum; }
    void SetRange(float minimum, float maximum);
    bool HasWholeNumbers() const { return m_wholeNumbers; }
    void SetWholeNumbers(bool);
    SliderDirection Direction() const { return m_direction; }
    void SetDirection(SliderDirection);

    // Is stretched up to the value; if it has a filled image, that is filled instead.
    Ref<RectTransform> Fill() const { return m_fill; }
    void SetFill(Ref<RectTransform>);
    // One that is exchanged stays where it is.
    Ref<RectTransform> GetHandleRect() const { return m_handle; }
    void SetHandleRect(Ref<RectTransform>);

    void OnPointerDown(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;

    ControlEvent<float> onValueChanged;

protected:
    void OnEnable() override;

private:
    int AxisIndex() const;
    bool RunsBackward() const;
    void ShowValue();
    void Anchor(RectTransform&, float from, float to) const;

    float m_minimum = 0;
    float m_maximum = 1;
    bool m_wholeNumbers = false;
    float m_value = 0;
    SliderDirection m_direction = SliderDirection::LeftToRight;
    Ref<RectTransform> m_fill;
    Ref<RectTransform> m_handle;

    // From the handle's pivot to where it was grabbed, in screen pixels.
    Vector2 m_grip;

    BOOST_DESCRIBE_CLASS(Slider, (Control), (onValueChanged), (),
                         (m_minimum, m_maximum, m_wholeNumbers, m_value, m_direction, m_fill, m_handle))
};

} // namespace engine
