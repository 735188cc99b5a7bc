/*
 * Fills the window's controls from a cheat's name, current value and attributes, and passes what
 * the user does on to the control's own event. The controls that hold a value follow one order:
 * the shared CheatControll::Init for caption and colours, then the quiet setting of the engine
 * widget, then the subscription to it. So the starting value is never reported as a change. The
 * text area stands apart, and hands control back through a callback when it closes.
 */
#include "client/cheats/window/CheatControls.h"

#include "engine/base/Format.h"
#include "engine/controls/Button.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Markup.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

namespace Vantor::ScorcherCheats {

REGISTER_CLASS(CheatButton);
REGISTER_CLASS(CheatToggle);
REGISTER_CLASS(CheatSlider);
REGISTER_CLASS(CheatComboBox);
REGISTER_CLASS(CheatComboBoxImage);
REGISTER_CLASS(CheatTextfield);
REGISTER_CLASS(CheatSpacer);
REGISTER_CLASS(CheatTextArea);

void CheatControll::Init(std::string_view name, const CommonAttributes& attribute)
{
    // A colour that does not parse leaves the one the template already has. The same holds for the
    // text colour below.
    bgImage->SetColor(Color::TryParse(attribute.Color).value_or(bgImage->GetColor()));
    label->SetColor(Color::TryParse(attribute.TextColor).value_or(label->GetColor()));
    UpdateLabel(name);
}

void CheatControll::UpdateLabel(std::string_view text)
{
    // CheatUi::Run also sends an action's result through here, so the result is spaced like a
    // name.
    label->SetText(InsertSpacesBetweenCaps(text));
}

void CheatButton::Init(std::string_view name, const CommonAttributes& attribute)
{
    CheatControll::Init(name, attribute);
    button->onClick.Add(this, [this] { OnButtonClicked(); });
}

void CheatButton::SetImage(Ref<Sprite> picture)
{
    const Ref<RectTransform> caption = label->GetRectTransform();
    // The caption's left edge moves right by the picture's width: an offset of 10 and a picture 40
    // wide give 50. The width is added to the present offset, so a second call would shift the
    // caption again.
    caption->SetOffsetMin(caption->OffsetMin() + Vector2{image->GetRectTransform()->Size().x, 0});
    image->SetSprite(picture);
    image->Owner()->SetActive(true);
}

void CheatToggle::Init(std::string_view name, bool value, const CommonAttributes& attribute)
{
    CheatControll::Init(name, attribute);
    toggle->SetOnQuietly(value);
    toggle->onValueChanged.Add(this, [this](bool isOn) { OnValueChanged(isOn); });
}

void CheatSlider::Init(std::string_view name, float value, float minValue, float maxValue, bool wholeNumbers,
                       const CommonAttributes& attribute)
{
    CheatControll::Init(name, attribute);
    // The range and the step come before the value, so the value is set under the limits meant for
    // it.
    slider->SetRange(minValue, maxValue);
    slider->SetWholeNumbers(wholeNumbers);
    slider->SetValueQuietly(value);
    minLabel->SetText(ToText(minValue));
    maxLabel->SetText(ToText(maxValue));
    currentLabel->SetText(ToText(value));
    slider->onValueChanged.Add(this, [this](float moved) {
        OnValueChanged(moved);
        currentLabel->SetText(ToText(moved));
    });
}

void CheatComboBox::Init(std::string_view name, int index, const std::vector<std::string>& values,
                         const CommonAttributes& attribute)
{
    CheatControll::Init(name, attribute);
    std::vector<DropDownOption> options;
    // The order is kept, because the chosen place is reported as an index into `values`.
    for (const std::string& value : values)
        options.push_back({InsertSpacesBetweenCaps(value)});
    dropdown->SetOptions(std::move(options));
    dropdown->SetValueQuietly(index);
    dropdown->onValueChanged.Add(this, [this](int chosen) { OnValueChanged(chosen); });
}

void CheatComboBoxImage::UpdateImage(const CheatImage& value)
{
    image->SetSprite(value.sprite);
}

void CheatTextfield::Init(std::string_view name, std::string_view text, InputContent validation,
                          const CommonAttributes& attribute)
{
    CheatControll::Init(name, attribute);
    value->content = validation;
    value->SetTextQuietly(text);
    value->onEndEdit.Add(this, [this](const std::string& typed) { OnValueChanged(typed); });
}

void CheatSpacer::Init(const Spacer& spacer)
{
    CheatControll::Init(spacer.Header, spacer.attributes);
    GetRectTransform()->SetSize(Axis::Vertical, spacer.Height);
}

void CheatTextArea::Init(std::string_view text, Callback<> onClose)
{
    // Escaped, so that markup signs in a cheat's output are shown as written instead of styling
    // the text.
    label->SetText(EscapeMarkup(text));
    onCloseAction = onClose;
}

void CheatTextArea::Close()
{
    // Hidden before the callback, because the callback may show the area again: CheatUi rebuilds
    // the page, and a page whose only entry shows text opens the area at once.
    Owner()->SetActive(false);
    onCloseAction();
}

void CheatTextArea::IncFontSize()
{
    label->SetFontSize(label->FontSize() + 1);
}

void CheatTextArea::DecFontSize()
{
    // The size stops at 1, so a size of 1.5 goes to 1 and not to 0.5.
    label->SetFontSize(std::max(label->FontSize() - 1, 1.f));
}

} // namespace Vantor::ScorcherCheats
