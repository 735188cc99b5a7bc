#pragma once

#include "client/ui/framework/GameMenu.h"
#include "engine/math/Color.h"

// One of a row of tabs, each for a difficulty. Its template has the class's name, and belongs into a "Tabs".
class SelectDifficultyButtonWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using OnClickCallback = Callback<const std::string&>;

    // The label is shown as it is given.
    void Setup(const std::string& difficulty, const std::string& label, const OnClickCallback&);
    const std::string& GetDifficulty() const { return m_difficulty; }
    void OnClick() { m_callback(m_difficulty); }
    void SetSelected(bool selected);

    // The face that can be pressed, which the selected tab lacks.
    Ref<SceneObject> activeButton;
    Ref<Text> difficultyText;
    Color activeTabButtonColor{1, 0.9216f, 0.0157f, 1};
    Color inactiveTabButtonColor{0, 0, 1, 1};

private:
    std::string m_difficulty;
    OnClickCallback m_callback;

    BOOST_DESCRIBE_CLASS(SelectDifficultyButtonWidget, (Component),
                         (activeButton, difficultyText, activeTabButtonColor, inactiveTabButtonColor, OnClick), (), ())
};

// Asks before an event is entered at a difficulty, which cannot be changed afterwards.
class SelectDifficultyConfirmPopup : public GameMenu<SelectDifficultyConfirmPopup>, public IHideBackButton {
public:
    using OnConfirmCallback = Callback<bool>;

    // The answer comes when the popup has closed. The back key gives none.
    static void Show(const OnConfirmCallback&);
    void OnButtonClicked(bool confirm);

private:
    OnConfirmCallback m_callback;

    BOOST_DESCRIBE_CLASS(SelectDifficultyConfirmPopup, (GameMenu), (OnButtonClicked), (), ())
};
