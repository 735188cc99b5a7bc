#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

class DynamicImage;
class ItemPanel;

namespace engine {
class Button;
class Text;
class TextInput;
} // namespace engine

// A text that a tap exchanges for an empty input. What is typed shows only once the field's owner has accepted it.
class ClubTextField : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(int characterLimit, const Callback<const std::string&>& onTyped);
    // The prompt stands for an empty one.
    void Show(const std::string& value);

    void OnClick();

    Ref<Button> button;

private:
    void OnWake() override;

    void OnEndEdit(const std::string& typed);
    void ShowInput(bool);

    Ref<Text> m_valueText;
    Ref<TextInput> m_inputField;
    // A term.
    std::string m_prompt;

    Callback<const std::string&> m_onTyped;

    BOOST_DESCRIBE_CLASS(ClubTextField, (Component), (button, OnClick), (), (m_valueText, m_inputField, m_prompt))
};

// A dialog inside a screen, which shows and hides itself.
class ClubDialog : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void OnClickClose();
    // At once.
    void Hide() { Owner()->SetActive(false); }

    Ref<Transform> dialogPanel;

protected:
    void Appear();
    bool IsClosing() const { return m_isClosing; }

private:
    bool m_isClosing = false;

    BOOST_DESCRIBE_CLASS(ClubDialog, (Component), (dialogPanel, OnClickClose), (), ())
};

class CountryItemWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const std::string& country, const Callback<>& onPressed);
    void SetSelected(bool);
    void OnButtonPressed() { m_onPressedCB(); }

private:
    Ref<DynamicImage> m_countryIcon;
    Ref<Text> m_countryText;
    Ref<SceneObject> m_selectedGraphic;
    Ref<Button> m_button;

    Callback<> m_onPressedCB;

    BOOST_DESCRIBE_CLASS(CountryItemWidget, (Component), (OnButtonPressed), (),
                         (m_countryIcon, m_countryText, m_selectedGraphic, m_button))
};

class ClubSelectCountryDialog : public ClubDialog {
public:
    // The default country, then the regions, then the countries; in each group the player's own come first.
    static std::vector<std::string> CountriesFor(const std::string& installCountry);

    // Closing it calls nothing.
    void Show(const std::string& selectedCountry, const Callback<const std::string&>& onFinished);
    void OnFinished();

private:
    void Select(const std::string& country, Ref<CountryItemWidget>);

    Ref<ItemPanel> m_countryItems;

    std::string m_selectedCountry;
    Ref<CountryItemWidget> m_selectedCountryItem;
    Callback<const std::string&> m_onFinishedCB;

    BOOST_DESCRIBE_CLASS(ClubSelectCountryDialog, (ClubDialog), (OnFinished), (), (m_countryItems))
};
