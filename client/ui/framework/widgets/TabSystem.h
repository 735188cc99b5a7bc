#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

#include <string>
#include <vector>

namespace engine {
class Button;
class Text;
} // namespace engine

// Beside a button.
class Tab : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void ClickedTab();
    void SetPressed(bool pressed);
    bool IsPressed() const { return m_tabPressed; }

    static void MarkFields(Marks<Tab>&);

    // These two show while it is pressed, the next two while it is not.
    Ref<SceneObject> enabledTab;
    Ref<SceneObject> controlledPanel;
    Ref<SceneObject> disabledTab;
    Ref<SceneObject> pipDisabler;
    Event<Tab&> onTabPressed;

private:
    void OnStart() override;

    bool m_tabPressed = false;

    BOOST_DESCRIBE_CLASS(Tab, (Component), (enabledTab, controlledPanel, disabledTab, pipDisabler, ClickedTab), (), ())
};

// Keeps one of its tabs pressed.
class TabSystem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Without the event. For a hidden tab it takes the next one that shows, if there is one.
    void SetTab(int index);
    // Empty when there is none.
    Ref<Tab> GetTab(int index) const;
    // Hides it, until the system is next enabled.
    void DisableTab(int index);
    int CurrentTabIndex() const;

    void OnLoaded() override;

    // When left out, the tabs among its children.
    std::vector<Ref<Tab>> controlledTabs;
    int defaultTab = 0;
    // The player has chosen the first index in place of the second.
    Event<int, int> onTabSwitched;

private:
    void OnWake() override;
    void OnEnable() override;

    void OnTabPressed(Tab&);
    void Press(Ref<Tab>);

    Ref<Tab> m_currentTab;

    BOOST_DESCRIBE_CLASS(TabSystem, (Component), (controlledTabs, defaultTab), (), ())
};

// Steps through a list of options with two buttons. Only those steps call back.
class TabSelectOptionsWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    struct TabOptions {
        std::string Id;
        std::string DisplayStr;

        BOOST_DESCRIBE_CLASS(TabOptions, (), (Id, DisplayStr), (), ())
    };

    // These two show with the next selection.
    void AddOption(std::string id, std::string displayStr);
    void ClearOptions() { tabOptionsList.clear(); }
    void RemoveOption(std::string_view id);
    // An unknown id selects the first option.
    void SetSelectedIndex(std::string_view id);
    void SetSelectedIndex(int index);
    void SetTabCallback(Callback<const std::string&> callback) { updatedCallback = callback; }
    void Previous() { Step(-1); }
    void Next() { Step(1); }

    Ref<Text> displayText;
    Ref<Button> previousButton;
    Ref<Button> nextButton;
    Callback<const std::string&> updatedCallback;
    int selectedOption = 0;
    std::vector<TabOptions> tabOptionsList;

private:
    void OnWake() override;
    void OnEnable() override { UpdateDisplay(); }

    bool Has(int index) const { return index >= 0 && index < std::ssize(tabOptionsList); }
    void Step(int direction);
    void UpdateDisplay();

    BOOST_DESCRIBE_CLASS(TabSelectOptionsWidget, (Component),
                         (displayText, previousButton, nextButton, selectedOption, tabOptionsList), (), ())
};

// The Tab key moves the selection to the right, or else down.
class TabInputHandler : public Component {
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(TabInputHandler, (Component), (), (), ())
};
