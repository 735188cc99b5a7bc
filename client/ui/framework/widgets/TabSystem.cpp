/*
 * Keeps one tab of a group pressed, steps through a list of options, and moves the keyboard
 * selection. A click on a tab raises its event, on which the system releases the old tab, presses
 * the new one and then reports both indices. SetTab presses in the same way but reports nothing.
 * In the option list, selecting and removing end in UpdateDisplay, which brings the index into
 * range before it sets the text and the buttons.
 */
#include "client/ui/framework/widgets/TabSystem.h"

#include "engine/base/Lists.h"
#include "engine/controls/Button.h"
#include "engine/controls/EventSystem.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"
#include "engine/text/Text.h"

REGISTER_CLASS(Tab);
REGISTER_CLASS(TabSystem);
REGISTER_CLASS(TabSelectOptionsWidget);
REGISTER_CLASS(TabInputHandler);

void Tab::MarkFields(Marks<Tab>& marks)
{
    marks[&Tab::controlledPanel].EmptyByDefault();
    marks[&Tab::disabledTab].EmptyByDefault();
    marks[&Tab::pipDisabler].EmptyByDefault();
}

void Tab::OnStart()
{
    Owner()->GetOrAddComponent<Button>()->onClick.Add(this, &Tab::ClickedTab);
}

void Tab::ClickedTab()
{
    // A click on the pressed tab stays silent, so no switch from a tab to itself is reported. The
    // flag is not set here but by whoever answers the event.
    if (!m_tabPressed)
        onTabPressed(*this);
}

void Tab::SetPressed(bool pressed)
{
    m_tabPressed = pressed;
    for (const auto& [part, shows] :
         {std::pair{enabledTab, pressed}, {disabledTab, !pressed}, {controlledPanel, pressed}, {pipDisabler, !pressed}})
        if (part)
            part->SetActive(shows);
}

void TabSystem::OnLoaded()
{
    if (controlledTabs.empty())
        controlledTabs = Owner()->GetComponentsInChildren<Tab>(Inactive::Include);
}

void TabSystem::OnWake()
{
    if (controlledTabs.empty())
        return;
    // A screen may have chosen a tab before the tabs first show.
    if (!m_currentTab)
        SetTab(defaultTab);
    for (const Ref<Tab>& tab : controlledTabs) {
        tab->onTabPressed.Add(this, &TabSystem::OnTabPressed);
        // The flag of a tab starts as false, but its objects may be showing anything, so the
        // others are released explicitly.
        if (tab != m_currentTab)
            tab->SetPressed(false);
    }
    // Once more, for tabs that share a panel.
    m_currentTab->SetPressed(true);
}

void TabSystem::OnEnable()
{
    for (const Ref<Tab>& tab : controlledTabs)
        tab->Owner()->SetActive(true);
}

void TabSystem::SetTab(int index)
{
    const auto asked = controlledTabs.begin() + CheckedIndex(index, controlledTabs.size());
    // Searches from the asked tab to the end and does not wrap round. With tabs 1 and 2 of four
    // hidden, asking for 1 presses 3; if 3 is hidden too, tab 1 is pressed although it does not
    // show.
    const auto shown =
        std::find_if(asked, controlledTabs.end(), [](const Ref<Tab>& tab) { return tab->Owner()->IsActiveSelf(); });
    Press(shown != controlledTabs.end() ? *shown : *asked);
}

Ref<Tab> TabSystem::GetTab(int index) const
{
    return index >= 0 && index < std::ssize(controlledTabs) ? controlledTabs[index] : nullptr;
}

void TabSystem::DisableTab(int index)
{
    const Ref<Tab> tab = At(controlledTabs, index);
    // Hidden first, or a default tab that is disabled would be chosen again.
    tab->Owner()->SetActive(false);
    if (tab == m_currentTab)
        SetTab(defaultTab);
}

int TabSystem::CurrentTabIndex() const
{
    // A negative answer from IndexOf becomes 0, so a 0 alone does not prove that the first tab is
    // pressed.
    return std::max(IndexOf(controlledTabs, m_currentTab), 0);
}

void TabSystem::OnTabPressed(Tab& tab)
{
    // Taken before Press replaces the current tab, or the event would carry the new index twice.
    const int previous = IndexOf(controlledTabs, m_currentTab);
    Press(&tab);
    onTabSwitched(CurrentTabIndex(), previous);
}

void TabSystem::Press(Ref<Tab> tab)
{
    // Release comes before press, so a panel that both tabs share ends up showing.
    if (m_currentTab)
        m_currentTab->SetPressed(false);
    m_currentTab = tab;
    tab->SetPressed(true);
}

void TabSelectOptionsWidget::OnWake()
{
    // Clearing keeps a second wake from making one click step twice, but it also drops listeners
    // that others have added.
    previousButton->onClick.Clear();
    previousButton->onClick.Add(this, &TabSelectOptionsWidget::Previous);
    nextButton->onClick.Clear();
    nextButton->onClick.Add(this, &TabSelectOptionsWidget::Next);
}

void TabSelectOptionsWidget::AddOption(std::string id, std::string displayStr)
{
    tabOptionsList.push_back({std::move(id), std::move(displayStr)});
}

void TabSelectOptionsWidget::RemoveOption(std::string_view id)
{
    // The id is copied because it may point into the very option that is being moved or erased.
    std::erase_if(tabOptionsList, [id = std::string(id)](const TabOptions& option) { return option.Id == id; });
    // The index is kept, not the option: with A, B, C and B selected, removing A selects C, and no
    // callback tells of it.
    UpdateDisplay();
}

void TabSelectOptionsWidget::SetSelectedIndex(std::string_view id)
{
    const auto found = std::ranges::find(tabOptionsList, id, &TabOptions::Id);
    // The -1 relies on the clamp in UpdateDisplay, which makes it 0. In an empty list it stays -1.
    SetSelectedIndex(found == tabOptionsList.end() ? -1 : static_cast<int>(found - tabOptionsList.begin()));
}

void TabSelectOptionsWidget::SetSelectedIndex(int index)
{
    selectedOption = index;
    UpdateDisplay();
}

void TabSelectOptionsWidget::Step(int direction)
{
    // The current index is checked too, since the list may have been cleared since it was chosen.
    // There is no wrapping: at the last option, a step forward does nothing.
    if (!Has(selectedOption) || !Has(selectedOption + direction))
        return;
    SetSelectedIndex(selectedOption + direction);
    // A copy, because the callback may replace the options.
    updatedCallback(std::string(tabOptionsList[selectedOption].Id));
}

void TabSelectOptionsWidget::UpdateDisplay()
{
    // An index of 5 among three options becomes 2. An empty list has no range to clamp to, so the
    // index stays, the text is emptied and both buttons are turned off.
    if (!tabOptionsList.empty())
        selectedOption = Clamp<int>(selectedOption, 0, std::ssize(tabOptionsList) - 1);
    displayText->SetText(Has(selectedOption) ? tabOptionsList[selectedOption].DisplayStr : "");
    previousButton->SetInteractable(Has(selectedOption - 1));
    nextButton->SetInteractable(Has(selectedOption + 1));
}

void TabInputHandler::OnUpdate()
{
    const Ref<EventSystem> eventSystem = EventSystem::Current();
    if (!Input::WentDown(Key::Tab) || !eventSystem || !eventSystem->Selected())
        return;
    const Ref<Control> selected = eventSystem->Selected()->GetComponent<Control>();
    if (!selected)
        return;
    for (const Vector2 direction : {Vector2{1, 0}, Vector2{0, -1}})
        if (const Ref<Control> next = selected->Neighbour(direction))
            return next->Select();
}
