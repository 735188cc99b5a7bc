/*
 * Runs a row of tabs of which one is on. A click goes from a Button to Tab::OnClick, which lights
 * the tab and raises OnSelected. The container answers in TabChanged: it puts the former tab out
 * through SelectTab and then raises OnTabSelected for its owner.
 */
#include "client/cheats/window/CheatTabs.h"

#include "client/cheats/Cheat.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

namespace Vantor::ScorcherCheats {

REGISTER_CLASS(Tab);
REGISTER_CLASS(CheatTab);
REGISTER_CLASS(TabContainer);

void Tab::MarkFields(Marks<Tab>& marks)
{
    marks[&Tab::selected].EmptyByDefault();
    marks[&Tab::unselected].EmptyByDefault();
}

void Tab::OnWake()
{
    for (const Ref<Button>& button : buttons)
        button->onClick.Add(this, &Tab::OnClick);
}

void Tab::OnClick()
{
    // A click on the lit tab ends here, so OnSelected reports only a switch from off to on.
    if (m_isOn)
        return;
    SetOn(true);
    OnSelected();
}

void Tab::SetOn(bool isOn)
{
    m_isOn = isOn;
    if (selected)
        selected->SetActive(isOn);
    if (unselected)
        unselected->SetActive(!isOn);
}

void CheatTab::Init(int index, std::string_view name, bool isOn)
{
    Index = index;
    label->SetText(InsertSpacesBetweenCaps(name));
    tab->SetOn(isOn);
}

void TabContainer::OnWake()
{
    if (initOnAwake)
        Init();
}

void TabContainer::Init()
{
    // Set before the loop, because AddTab lights the tab whose place equals CurrentTabIndex.
    LastTabIndex = CurrentTabIndex = initialIndex;
    m_tabs.clear();
    for (const Ref<Tab>& tab : Owner()->GetComponentsInChildren<Tab>())
        AddTab(tab);
}

void TabContainer::AddTab(Ref<Tab> tab)
{
    const int index = TabCount();
    m_tabs.push_back(tab);
    tab->SetOn(index == CurrentTabIndex);
    tab->OnSelected.Add(this, [this, index] { TabChanged(index); });
}

void TabContainer::SelectTab(int index)
{
    // Checked before anything changes, so a throw leaves the selection as it was. With three tabs,
    // index 3 throws.
    if (!CurrentTab() || !GetTab(index))
        throw ArgumentError(
            Format("There is no way from tab {0} to tab {1} of {2}", CurrentTabIndex, index, TabCount()));
    if (index == CurrentTabIndex)
        return;
    CurrentTab()->SetOn(false);
    // Going from tab 0 to tab 2 leaves 0 in LastTabIndex and 2 in CurrentTabIndex. CurrentTab()
    // therefore means the old tab above this line and the new one below it.
    LastTabIndex = std::exchange(CurrentTabIndex, index);
    CurrentTab()->SetOn(true);
}

void TabContainer::TabChanged(int index)
{
    // Compared before SelectTab, which makes the two equal.
    const bool isAnother = index != CurrentTabIndex;
    SelectTab(index);
    if (isAnother)
        OnTabSelected(index);
}

Ref<Tab> TabContainer::GetTab(int index) const
{
    return index >= 0 && index < TabCount() ? m_tabs[index] : nullptr;
}

} // namespace Vantor::ScorcherCheats
