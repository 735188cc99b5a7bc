#pragma once

#include "client/cheats/Cheat.h"
#include "client/common/Singleton.h"

class Menu;

namespace engine {
class Button;
}

namespace Vantor::ScorcherCheats {

class CheatButton;
class CheatComboBox;
class CheatComboBoxImage;
class CheatSlider;
class CheatSpacer;
class CheatTab;
class CheatTextArea;
class CheatTextfield;
class CheatToggle;
class TabContainer;

// The cheat window: a tab for each page, and a control for each entry of the chosen one. It lies over menus and matches
// alike, and makes way for any screen that opens meanwhile.
class CheatUi : public ::PersistentSingleton<CheatUi> {
public:
    struct Picture {
        std::string key;
        Ref<Sprite> value;

        BOOST_DESCRIBE_CLASS(Picture, (), (key, value), (), ())
    };

    // Makes the window and the frame-rate display, in a development build only.
    static void Install();
    // As its key does. Nothing happens without a window, or before the boot is complete.
    static void Toggle();

    bool IsOpen() const { return canvas->IsActiveSelf(); }
    void Open();
    void Close();
    void OpenDebugScreen();

    // By the page's place in `cheats`.
    void TabSelected(int index);
    // Values are read only when a page is built, as it is at each opening.
    void Refresh();
    void Refresh(Ref<Cheat> page);
    void ShowTextArea(const std::string& text);
    void CloseTextArea() { Refresh(); }

    Ref<SceneObject> canvas;
    Ref<CheatTab> tabTemplate;
    Ref<CheatSlider> sliderTemplate;
    Ref<CheatTextfield> textfieldTemplate;
    Ref<CheatComboBox> comboBoxTemplate;
    Ref<CheatComboBoxImage> comboBoxImageTemplate;
    Ref<CheatButton> buttonTemplate;
    Ref<CheatToggle> toggleTemplate;
    Ref<CheatSpacer> spacerTemplate;
    Ref<CheatTextArea> textArea;
    Ref<TabContainer> tabsContainer;
    Ref<RectTransform> cheatContent;
    Ref<Button> closeButton;
    Ref<SceneObject> debugScreenButton;
    std::vector<Ref<Cheat>> cheats;
    std::vector<Picture> lookupTable;
    float spacing = 15;
    float cellWidth = 415;

    Event<> OnOpened, OnClosed;

private:
    void OnAwake() override;
    void OnStart() override;
    void OnUpdate() override;
    void AddTab(int index);
    void ClearContent();

    void AddButton(const CheatEntry&);
    void Run(const CheatEntry&, Ref<CheatButton>);
    void AddControl(const CheatEntry&, const CheatValue<bool>&);
    void AddControl(const CheatEntry&, const CheatValue<int>&);
    void AddControl(const CheatEntry&, const CheatValue<float>&);
    void AddControl(const CheatEntry&, const CheatValue<std::string>&);
    void AddControl(const CheatEntry&, const CheatValue<CheatImage>&);
    template<class Number>
    void AddNumber(const CheatEntry&, const CheatValue<Number>&);
    template<class Control>
    Ref<Control> Place(Ref<Control> model, bool doubleWide);
    void PositionObject(RectTransform&, bool doubleWide);

    int m_selectedTabIndex = 0;
    Ref<Menu> m_screenBelow;
    // Where the next control goes. Downward is negative.
    int m_column = 0;
    float m_yPos = 0;
    float m_nextYPos = 0;

    BOOST_DESCRIBE_CLASS(CheatUi, (::PersistentSingleton<CheatUi>),
                         (canvas, tabTemplate, sliderTemplate, textfieldTemplate, comboBoxTemplate,
                          comboBoxImageTemplate, buttonTemplate, toggleTemplate, spacerTemplate, textArea,
                          tabsContainer, cheatContent, closeButton, debugScreenButton, cheats, lookupTable, spacing,
                          cellWidth, OpenDebugScreen),
                         (), ())
};

} // namespace Vantor::ScorcherCheats

using Vantor::ScorcherCheats::CheatUi;
