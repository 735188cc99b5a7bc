/*
 * Runs the cheat window: it opens and closes it, and rebuilds the chosen page from the page's
 * entries. Opening, choosing a tab and a page's own request all lead to TabSelected, which
 * destroys the old controls and makes new ones. Each entry becomes a button that runs its action,
 * or a control whose event writes the cheat's value. The layout cursor (m_column, m_yPos,
 * m_nextYPos) is reset by ClearContent and moved on by PositionObject, so controls must be placed
 * in the order in which they are to appear.
 */
#include "client/cheats/window/CheatUi.h"

#include "client/cheats/DebugScreen.h"
#include "client/cheats/window/CheatControls.h"
#include "client/cheats/window/CheatTabs.h"
#include "client/common/BuildConfig.h"
#include "client/startup/BootFlow.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/controls/Button.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"
#include "engine/render/Sprite.h"

namespace Vantor::ScorcherCheats {

REGISTER_CLASS(CheatUi);

namespace {

constexpr int kGestureFingers = 4;

// Filters its own list and leaves the page's entries alone. A disabled entry takes its spacer with
// it.
std::vector<CheatEntry> ShownEntries(Cheat& page)
{
    std::vector<CheatEntry> entries = page.Entries();
    std::erase_if(entries, [](const CheatEntry& entry) { return !entry.attributes.Enabled; });
    return entries;
}

} // namespace

void CheatUi::Install()
{
    if (!BuildConfig::IsDevBuild())
        return;
    for (const char* name : {"CheatUi", "DebugFPSDisplayer"})
        Instantiate(Resources::Find<SceneObject>(name));
}

void CheatUi::OnAwake()
{
    // Only the canvas is hidden. This component has to keep running, since its OnUpdate watches
    // for the input that opens the window.
    canvas->SetActive(false);
    textArea->Owner()->SetActive(false);
}

void CheatUi::OnStart()
{
    // A copy that is not the singleton's instance sets up no tabs.
    if (!IsInstance())
        return;
    // Init empties the container's list, so it has to come before the pages' tabs are added.
    tabsContainer->Init();
    tabsContainer->OnTabSelected.Add(this, [this](int) { Refresh(); });
    for (int index = 0; index < std::ssize(cheats); ++index)
        if (cheats[index]->Enabled)
            AddTab(index);
    closeButton->onClick.Add(this, &CheatUi::Close);
}

void CheatUi::AddTab(int index)
{
    const Ref<CheatTab> tab = Instantiate(tabTemplate, tabsContainer->Owner());
    // The first tab added starts lit. It gets its place in `cheats`, which differs from its place
    // in the container once a page is disabled: with the second of three pages disabled, the third
    // has Index 2 but is tab 1.
    tab->Init(index, cheats[index]->Name(), tabsContainer->TabCount() == 0);
    tabsContainer->AddTab(tab->tab);
    // Pages that implement ICheatUiRefresher can ask to be built again when their values change.
    if (const auto refresher = dynamic_cast<ICheatUiRefresher*>(cheats[index].Get()))
        refresher->NeedsRefresh.Add(this, [this](Ref<Cheat> page) { Refresh(page); });
}

void CheatUi::OnUpdate()
{
    // Held touches count only while the window is closed. Otherwise fingers that stay down would
    // open it in one frame and close it in the next.
    if (Input::WentDown(Key::FourFingers) || (!IsOpen() && Input::HeldTouchCount() >= kGestureFingers))
        Toggle();
    else if (IsOpen() && (Input::TakePress(Key::Escape) || MenuManager::PeekMenuStack() != m_screenBelow))
        Close();
}

void CheatUi::Toggle()
{
    if (!s_instance)
        return;
    if (s_instance->IsOpen())
        s_instance->Close();
    else if (BootFlow::BootComplete)
        s_instance->Open();
}

void CheatUi::Open()
{
    // Remembered so that OnUpdate can close the window once the top of the menu stack is a
    // different screen, or none.
    m_screenBelow = MenuManager::PeekMenuStack();
    debugScreenButton->SetActive(static_cast<bool>(m_screenBelow));
    canvas->SetActive(true);
    // The page is built before OnOpened is raised, so listeners find its controls in place.
    Refresh();
    OnOpened();
}

void CheatUi::Close()
{
    canvas->SetActive(false);
    OnClosed();
}

void CheatUi::OpenDebugScreen()
{
    Close();
    DebugScreen::Show();
}

void CheatUi::Refresh()
{
    // The container knows tabs by their own order, so the page's place in `cheats` is taken from
    // the tab's Index.
    if (const Ref<Tab> tab = tabsContainer->CurrentTab())
        TabSelected(tab->GetComponent<CheatTab>()->Index);
}

void CheatUi::Refresh(Ref<Cheat> page)
{
    // A page that is not the selected one needs no work, because its values are read when it is
    // next chosen.
    if (page == cheats.at(m_selectedTabIndex))
        Refresh();
}

void CheatUi::ShowTextArea(const std::string& text)
{
    // The page's controls are gone after this, which is why CloseTextArea rebuilds the page.
    ClearContent();
    textArea->Owner()->SetActive(true);
    textArea->Init(text, {this, &CheatUi::CloseTextArea});
    Log::Info(text);
}

void CheatUi::ClearContent()
{
    for (const Ref<SceneObject>& control : cheatContent->Owner()->Children())
        control->Destroy();
    m_column = 0;
    m_yPos = m_nextYPos = 0;
}

void CheatUi::TabSelected(int index)
{
    textArea->Owner()->SetActive(false);
    if (!cheats.at(index)->Enabled)
        return;
    // Scrolls back to the start only for a different page. A refresh of the same page keeps the
    // scroll position.
    if (std::exchange(m_selectedTabIndex, index) != index)
        cheatContent->SetAnchoredPosition({});
    ClearContent();

    const std::vector<CheatEntry> entries = ShownEntries(*cheats[index]);
    for (const CheatEntry& entry : entries) {
        if (entry.spacer) {
            // Not made through Place, which positions a control before its Init. A spacer's height
            // is set by Init, and PositionObject needs it to find the next row.
            const Ref<CheatSpacer> spacer = Instantiate(spacerTemplate, cheatContent->Owner());
            spacer->Init(*entry.spacer);
            PositionObject(*spacer->GetRectTransform(), true);
        }
        // The type of the value picks the AddControl overload. An entry without a value is an
        // action and becomes a button.
        if (entry.value)
            std::visit([&](const auto& value) { AddControl(entry, value); }, *entry.value);
        else
            AddButton(entry);
    }
    // Positions run downward from 0, so the negated m_nextYPos is the content's height. Three
    // single cells 60 high with a spacing of 15 end at -150, which gives 150. m_yPos would not do:
    // it is still -75 while the last row is half filled.
    cheatContent->SetSizeDelta({0, -m_nextYPos});

    // A page whose only shown entry produces text runs it at once, without a press. Every refresh
    // of such a page runs it again.
    if (entries.size() == 1 && entries.front().method.ShowText)
        ShowTextArea(entries.front().action());
}

void CheatUi::AddButton(const CheatEntry& entry)
{
    const Ref<CheatButton> button = Place(buttonTemplate, entry.attributes.DoubleWide);
    button->Init(entry.name, entry.attributes);
    // The entry is captured by copy, since the list it comes from is local to TabSelected and gone
    // by the time of a press.
    button->OnButtonClicked.Add(this, [=, this] { Run(entry, button); });
    if (const auto picture = std::ranges::find(lookupTable, entry.method.SpriteID, &Picture::key);
        picture != lookupTable.end())
        button->SetImage(picture->value);
}

void CheatUi::Run(const CheatEntry& entry, Ref<CheatButton> button)
{
    const std::string text = entry.action();
    // ShowText wins when both flags are set. With neither, the action has still run and its text
    // is dropped.
    if (entry.method.ShowText)
        ShowTextArea(text);
    else if (entry.method.UpdateLabel)
        button->UpdateLabel(text);
}

void CheatUi::AddControl(const CheatEntry& entry, const CheatValue<bool>& value)
{
    const Ref<CheatToggle> toggle = Place(toggleTemplate, entry.attributes.DoubleWide);
    toggle->Init(entry.name, value.read(), entry.attributes);
    toggle->OnValueChanged.Add(this, value.write);
}

void CheatUi::AddControl(const CheatEntry& entry, const CheatValue<int>& value)
{
    // With a list of choices the int is a place in that list. Without one it is a plain number.
    if (!entry.property.StringArrayProperty)
        return AddNumber(entry, value);
    const Ref<CheatComboBox> box = Place(comboBoxTemplate, entry.attributes.DoubleWide);
    box->Init(entry.name, value.read(), *entry.property.StringArrayProperty, entry.attributes);
    box->OnValueChanged.Add(this, value.write);
}

void CheatUi::AddControl(const CheatEntry& entry, const CheatValue<float>& value)
{
    // A choice is reported as an int index, so a float with choices is refused instead of being
    // shown as a number.
    if (entry.property.StringArrayProperty)
        throw ArgumentError(Format("The cheat {0} is a float, and cannot have choices", entry.name));
    AddNumber(entry, value);
}

void CheatUi::AddControl(const CheatEntry& entry, const CheatValue<std::string>& value)
{
    const Ref<CheatTextfield> field = Place(textfieldTemplate, entry.attributes.DoubleWide);
    field->Init(entry.name, value.read(), InputContent::Free, entry.attributes);
    field->OnValueChanged.Add(this, value.write);
}

void CheatUi::AddControl(const CheatEntry& entry, const CheatValue<CheatImage>& value)
{
    // Leaves before Place, so an image without choices takes up no cell.
    if (!entry.property.StringArrayProperty)
        return;
    const Ref<CheatComboBoxImage> box = Place(comboBoxImageTemplate, true);
    const int chosen = value.read().index;
    box->Init(entry.name, chosen, *entry.property.StringArrayProperty, entry.attributes);
    // A page is only told the place, and finds the picture itself.
    const auto choose = [box, value](int index) {
        value.write({index});
        box->UpdateImage(value.read());
    };
    // Called once by hand, as Init shows no picture. This also writes the page's current index
    // back to it.
    choose(chosen);
    box->OnValueChanged.Add(this, choose);
}

template<class Number>
void CheatUi::AddNumber(const CheatEntry& entry, const CheatValue<Number>& value)
{
    constexpr bool kIsWhole = std::integral<Number>;
    const CheatProperty& range = entry.property;
    // A slider needs both limits. If either is unset, the number is typed into a text field.
    if (range.MinValue == CheatProperty::kUnset || range.MaxValue == CheatProperty::kUnset) {
        const Ref<CheatTextfield> field = Place(textfieldTemplate, entry.attributes.DoubleWide);
        field->Init(entry.name, ToText(value.read()), kIsWhole ? InputContent::Integer : InputContent::Decimal,
                    entry.attributes);
        field->OnValueChanged.Add(this, [value](const std::string& text) { value.write(ParseNumber<Number>(text)); });
        return;
    }
    const Ref<CheatSlider> slider = Place(sliderTemplate, entry.attributes.DoubleWide);
    // An int travels through the slider as a float, which holds whole numbers exactly up to
    // 16,777,216.
    slider->Init(entry.name, static_cast<float>(value.read()), range.MinValue, range.MaxValue, kIsWhole,
                 entry.attributes);
    slider->OnValueChanged.Add(this, [value](float moved) { value.write(static_cast<Number>(moved)); });
}

template<class Control>
Ref<Control> CheatUi::Place(Ref<Control> model, bool doubleWide)
{
    const Ref<Control> control = Instantiate(model, cheatContent->Owner());
    // Runs before the caller's Init, so the height used for the layout is the template's.
    PositionObject(*control->GetRectTransform(), doubleWide);
    return control;
}

// A row begins below the last control of the one before, not below the taller. So all templates are equally high.
void CheatUi::PositionObject(RectTransform& rect, bool doubleWide)
{
    // A wide control cannot share a half-filled row. It starts the next one and leaves the right
    // cell empty.
    if (m_column == 1 && doubleWide) {
        m_yPos = m_nextYPos;
        m_column = 0;
    }
    // A wide control covers two cells and the gap between them: 2 * 415 + 15 = 845 with the
    // default sizes.
    rect.SetSize(Axis::Horizontal, doubleWide ? 2 * cellWidth + spacing : cellWidth);
    // By default the columns start at 15 and 445, so a right cell ends at 860, just where a wide
    // control does.
    rect.SetAnchoredPosition({m_column == 0 ? spacing : 2 * spacing + cellWidth, m_yPos});
    m_nextYPos = m_yPos - rect.Size().y - spacing;

    // m_yPos moves on only when the row is full, so that the right cell gets the same height as
    // the left.
    const bool endsRow = m_column == 1 || doubleWide;
    m_column = endsRow ? 0 : 1;
    if (endsRow)
        m_yPos = m_nextYPos;
}

} // namespace Vantor::ScorcherCheats
