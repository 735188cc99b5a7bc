#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

namespace engine {
class Button;
template<class T>
class Marks;
class Text;
} // namespace engine

namespace Vantor::ScorcherCheats {

class Tab : public Component {
public:
    bool IsOn() const { return m_isOn; }
    void SetOn(bool);

    static void MarkFields(Marks<Tab>&);

    std::vector<Ref<Button>> buttons;
    Ref<SceneObject> selected, unselected;
    // A click has turned it on.
    Event<> OnSelected;

private:
    void OnWake() override;
    void OnClick();

    bool m_isOn = false;

    BOOST_DESCRIBE_CLASS(Tab, (Component), (buttons, selected, unselected), (), ())
};

class CheatTab : public Component {
public:
    void Init(int index, std::string_view name, bool isOn);

    Ref<Text> label;
    Ref<Tab> tab;
    // Of its page in the window's list, where the disabled pages count too.
    int Index = 0;

private:
    BOOST_DESCRIBE_CLASS(CheatTab, (Component), (label, tab), (), ())
};

// Keeps one of its tabs on.
class TabContainer : public Component {
public:
    // Takes in the active tabs below it.
    void Init();
    void AddTab(Ref<Tab>);
    // Both throw for a place that it lacks. Only the second raises the event.
    void SelectTab(int index);
    void TabChanged(int index);

    // Empty when there is none.
    Ref<Tab> GetTab(int index) const;
    Ref<Tab> CurrentTab() const { return GetTab(CurrentTabIndex); }
    int TabCount() const { return static_cast<int>(m_tabs.size()); }

    int initialIndex = 0;
    bool initOnAwake = true;
    int LastTabIndex = -1;
    int CurrentTabIndex = -1;
    Event<int> OnTabSelected;

private:
    void OnWake() override;

    std::vector<Ref<Tab>> m_tabs;

    BOOST_DESCRIBE_CLASS(TabContainer, (Component), (initialIndex, initOnAwake), (), ())
};

} // namespace Vantor::ScorcherCheats
