/*
 * Declares the controls that the cheat window clones from its templates. Each wraps engine widgets
 * held by reference, and those with something to report raise an event of their own. CheatUi
 * subscribes to that event and writes the new value to the cheat, so the controls know nothing of
 * cheats' values beyond what Init is given.
 */
#pragma once

#include "client/cheats/Cheat.h"
#include "engine/controls/TextInput.h"

namespace engine {
class Button;
class DropDown;
class Image;
class Slider;
class Toggle;
} // namespace engine

// The window initialises each control once. Its event is raised only for what happens after that.
namespace Vantor::ScorcherCheats {

// Init is not virtual. Derived controls hide it with their own, so a call through this type sets
// only the caption and the colours.
class CheatControll : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Init(std::string_view name, const CommonAttributes&);
    void UpdateLabel(std::string_view text);

    Ref<Text> label;
    Ref<Graphic> bgImage;

private:
    BOOST_DESCRIBE_CLASS(CheatControll, (Component), (label, bgImage), (), ())
};

class CheatButton : public CheatControll {
public:
    void Init(std::string_view name, const CommonAttributes&);
    void SetImage(Ref<Sprite>);

    Ref<Button> button;
    // SetImage switches its object on. Without that call the object stays as the template has it.
    Ref<Image> image;
    Event<> OnButtonClicked;

private:
    BOOST_DESCRIBE_CLASS(CheatButton, (CheatControll), (button, image), (), ())
};

class CheatToggle : public CheatControll {
public:
    void Init(std::string_view name, bool value, const CommonAttributes&);

    Ref<Toggle> toggle;
    Event<bool> OnValueChanged;

private:
    BOOST_DESCRIBE_CLASS(CheatToggle, (CheatControll), (toggle), (), ())
};

class CheatSlider : public CheatControll {
public:
    void Init(std::string_view name, float value, float minValue, float maxValue, bool wholeNumbers,
              const CommonAttributes&);

    Ref<Slider> slider;
    // The outer two are written once by Init, while currentLabel follows each move of the slider.
    Ref<Text> minLabel, maxLabel, currentLabel;
    Event<float> OnValueChanged;

private:
    BOOST_DESCRIBE_CLASS(CheatSlider, (CheatControll), (slider, minLabel, maxLabel, currentLabel), (), ())
};

class CheatComboBox : public CheatControll {
public:
    void Init(std::string_view name, int index, const std::vector<std::string>& values, const CommonAttributes&);

    Ref<DropDown> dropdown;
    // Carries the place in the list given to Init, not the option's text.
    Event<int> OnValueChanged;

private:
    BOOST_DESCRIBE_CLASS(CheatComboBox, (CheatControll), (dropdown), (), ())
};

// The inherited Init shows no picture, so the owner must call UpdateImage for the starting choice
// too.
class CheatComboBoxImage : public CheatComboBox {
public:
    void UpdateImage(const CheatImage&);

    Ref<Image> image;

private:
    BOOST_DESCRIBE_CLASS(CheatComboBoxImage, (CheatComboBox), (image), (), ())
};

class CheatTextfield : public CheatControll {
public:
    void Init(std::string_view name, std::string_view text, InputContent validation, const CommonAttributes&);

    // Hands on plain text. For numbers, CheatUi::AddNumber does the parsing.
    Ref<TextInput> value;
    // At the end of each edit, also when it changed nothing.
    Event<const std::string&> OnValueChanged;

private:
    BOOST_DESCRIBE_CLASS(CheatTextfield, (CheatControll), (value), (), ())
};

class CheatSpacer : public CheatControll {
public:
    void Init(const Spacer&);

private:
    BOOST_DESCRIBE_CLASS(CheatSpacer, (CheatControll), (), (), ())
};

// Not a CheatControll: the window keeps a single area, which it shows and hides instead of cloning
// it for a page.
class CheatTextArea : public Component {
public:
    void Init(std::string_view text, Callback<> onClose);
    void Close();
    void IncFontSize();
    void DecFontSize();

    Ref<Text> label;
    // Replaced by each Init, along with the text.
    Callback<> onCloseAction;

private:
    BOOST_DESCRIBE_CLASS(CheatTextArea, (Component), (label, Close, IncFontSize, DecFontSize), (), ())
};

} // namespace Vantor::ScorcherCheats
