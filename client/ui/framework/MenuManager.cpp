/*
 * Keeps the open screens in m_menuStack, bottom first, and decides which of them are active and in
 * what canvas order. OpenMenu covers or discards what lies below and pushes the new screen;
 * CloseMenu pops, uncovers what was hidden and refreshes the new top. The static queries go
 * through Stack(), which hands out a copy with the top first. OnAwake adopts the child screens,
 * then OnStart either starts up at once or waits for the boot event. In each frame the top screen
 * is updated before the back key is handled.
 */
#include "client/ui/framework/MenuManager.h"

#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/ui/hub/callouts/AreaBlockingScreen.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/controls/Button.h"
#include "engine/controls/ClosesOnBack.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"
#include "engine/ui/Canvas.h"

#include <algorithm>

REGISTER_CLASS(MenuManager);

using namespace GameEvents;

namespace {

constexpr float kTouchBlockSeconds = 0.2f;

// It outlives the master scene, which is loaded anew after every match.
bool s_gameBootComplete = false;

// The flag is not a member, so a new manager does not reset it. This hook does, through
// GameReboot.
const StartupHook kForgetBoot{StartupHook::Reset, &MenuManager::GameReboot};

// The names come top first, as Stack() gives them, so the message begins with the screen that
// stands in the way.
std::string NotOnTopMessage(const Menu& menu)
{
    std::vector<std::string> names;
    for (const Ref<Menu>& open : MenuManager::Stack())
        names.push_back(open->Name());
    return Format("{0} cannot be popped because it is not on top of stack. Stack={1}", menu.ClassName(),
                  Join(names, ","));
}

} // namespace

void MenuManager::OnAwake()
{
    for (const Ref<SceneObject>& bar : {m_topbarMenu, m_bottomBarMenu})
        if (bar)
            bar->SetActive(true);
    DisableTouchBlocker();
    CalloutScreen::Hide();
    AdoptChildScreens();

    EventManager::AddListener<BootCompleteEvent>(this, &MenuManager::OnBootComplete);
    EventManager::AddListener<ApplicationPaused>(this, [](const ApplicationPaused& event) {
        // Covered screens stay in the stack but are not told. The loop runs over a copy, so a
        // handler may open or close screens.
        for (const Ref<Menu>& menu : Stack())
            if (IsActive(menu))
                menu->OnApplicationPaused(event.paused);
    });
}

void MenuManager::AdoptChildScreens()
{
    // Runs from the last child to the first, so the first active screen it meets is the last among
    // the children. A start menu that is already set is kept. Inactive screens are initialised
    // too, before the test for activity.
    for (int index = Owner()->ChildCount() - 1; index >= 0; --index) {
        const Ref<Menu> menu = Owner()->Child(index)->GetComponent<Menu>();
        if (!menu)
            continue;
        menu->InitializeSingleton();
        if (!m_startOnMenu && menu->Owner()->IsActiveSelf())
            m_startOnMenu = menu;
    }
}

void MenuManager::OnStart()
{
    if (s_gameBootComplete)
        return Startup(m_showStartMenuOnLoad);

    // While the boot is unfinished, a start menu that is active in the scene is hidden. The
    // listener added in OnAwake then runs the startup when the boot event comes.
    const auto onAnswer = [this](bool isComplete) {
        if (isComplete)
            OnBootComplete();
        else if (m_startOnMenu)
            m_startOnMenu->Owner()->SetActive(false);
    };
    EventManager::Raise(BootCompleteQuery({this, onAnswer}));
}

void MenuManager::OnBootComplete()
{
    Startup(m_showStartMenuOnBoot);
    // From now on OnStart of a newly loaded master scene starts up at once and raises no query.
    s_gameBootComplete = true;
}

void MenuManager::StartupOnRestart()
{
    if (s_instance)
        s_instance->Startup(s_instance->m_showStartMenuOnRestart);
}

void MenuManager::Startup(bool showStartMenu)
{
    if (m_rebootLoadingScreen && m_rebootLoadingScreen->IsActiveInHierarchy())
        m_rebootLoadingScreen->SetActive(false);
    else if (showStartMenu && m_startOnMenu)
        m_startOnMenu->OpenOrCreate();
}

void MenuManager::OnUpdate()
{
    // Behind the overlay the rules are closed, and a screen that is uncovered would ask them.
    if (m_rebootLoadingScreen && m_rebootLoadingScreen->IsActiveSelf())
        return;
    if (const Ref<Menu> top = PeekMenuStack())
        top->OnUpdateOnTop();
    // The visibility test comes first, so the press is not even taken while the blocking screen is
    // up.
    if (!AreaBlockingScreen::isVisible && Input::TakePress(Key::Escape))
        CloseTopMenu();
}

void MenuManager::Show()
{
    if (s_instance)
        s_instance->Owner()->SetActive(true);
}

void MenuManager::Hide()
{
    if (s_instance)
        s_instance->Owner()->SetActive(false);
    // Raised without a manager too, so listeners hear of it in either case.
    EventManager::Raise(MenuSystemHideEvent());
}

void MenuManager::Shutdown()
{
    while (const Ref<Menu> top = PeekMenuStack())
        s_instance->PopMenu(top);
}

void MenuManager::GameReboot()
{
    s_gameBootComplete = false;
}

void MenuManager::ShowRebootLoadingScreen(bool show)
{
    if (s_instance && s_instance->m_rebootLoadingScreen)
        s_instance->m_rebootLoadingScreen->SetActive(show);
}

std::vector<Ref<Menu>> MenuManager::Stack()
{
    // Inserting at the front turns the bottom-first storage round. Entries with an empty reference
    // are left out, so this can be shorter than m_menuStack. Being a copy, it stays valid while
    // callbacks change the stack.
    std::vector<Ref<Menu>> menus;
    if (s_instance)
        for (const Entry& entry : s_instance->m_menuStack)
            if (entry.menu)
                menus.insert(menus.begin(), entry.menu);
    return menus;
}

Ref<Menu> MenuManager::PeekMenuStack()
{
    const std::vector<Ref<Menu>> stack = Stack();
    return stack.empty() ? nullptr : stack.front();
}

Ref<Menu> MenuManager::GetTopMenu()
{
    const Ref<Menu> top = PeekMenuStack();
    // Without a manager there is no start menu to fall back on, so the empty top itself is
    // returned.
    return top || !s_instance ? top : s_instance->m_startOnMenu;
}

std::string MenuManager::NameOfTopMenu()
{
    const Ref<Menu> top = GetTopMenu();
    return top ? top->Name() : "";
}

Ref<Canvas> MenuManager::GetTopCanvas()
{
    return PeekMenuStack()->GetCanvas();
}

bool MenuManager::CanGoBack()
{
    return Stack().size() > 1;
}

bool MenuManager::IsInStack(Ref<Menu> menu)
{
    return menu && std::ranges::count(Stack(), menu) > 0;
}

bool MenuManager::IsActive(Ref<Menu> menu)
{
    if (!menu)
        return false;
    // HideMenu leaves the object of such a screen active and disables its canvas, so the canvas
    // has to be asked as well.
    if (menu->AlwaysActiveSelf)
        return menu->Owner()->IsActiveSelf() && menu->GetCanvas()->IsEnabled();
    return menu->Owner()->IsActiveInHierarchy();
}

void MenuManager::CloseTopMenu()
{
    const Ref<Menu> top = PeekMenuStack();
    // The top screen hears of the back press only if nothing inside it was there to be closed
    // first.
    if (top && !ClosesOnBack::CloseTopmostIn(*top->Owner()))
        top->OnBackPressed();
}

Ref<Menu> MenuManager::CreateInstance(const std::string& name)
{
    const Ref<Menu> model = Resources::Find<Menu>(name);
    if (!model)
        throw MissingReferenceError(Format("There is no template for the screen {0}", name));
    const Ref<Menu> menu = Instantiate(model, Owner());
    menu->InitializeSingleton();
    return menu;
}

void MenuManager::OpenMenu(Ref<Menu> menu)
{
    const Ref<Menu> top = PeekMenuStack();
    // Opening the screen that is already on top adds no second entry.
    if (top == menu)
        return RefreshTop();

    // Read before the top may be discarded below, so the successor still lands one above it: over
    // a top at 12 the new screen gets 13.
    int order = top ? top->GetCanvas()->SortOrder() + 1 : m_startCanvasSort;
    if (top && top->DiscardFromNavigationStack)
        PopMenu(top);
    if (menu->DisableMenusUnderneath)
        CoverScreens();
    if (menu->ClearNavigationStack) {
        m_menuStack.clear();
        // The order counted from the old top no longer applies once the stack starts over.
        order = m_startCanvasSort;
    }
    // With the default of 100, a dialog over a screen at 12 goes to 100 and not 13. Another dialog
    // over that one gets 101.
    menu->GetCanvas()->SetSortOrder(menu->SortAsDialog ? std::max(order, m_startDialogCanvasSort) : order);

    // Opened again from under its own popup, it has just been covered with the rest.
    menu->Owner()->SetActive(true);
    m_menuStack.push_back({menu});
    // Comes after the push, so whatever the open step asks of the stack already finds this screen
    // on top.
    menu->OpenMenu();
}

void MenuManager::CloseMenu(Ref<Menu> menu)
{
    // Forgetting the request would bring a wait screen back from under an error dialog, with nothing left to end it.
    if (const auto entry = TopmostEntryOf(menu); entry != m_menuStack.end() && menu != PeekMenuStack()) {
        entry->isDismissed = true;
        return Log::Info(NotOnTopMessage(*menu), menu.Get());
    }

    PopMenu(menu);
    // If a wait screen was closed under an error dialog, closing the dialog pops both here. This
    // comes before the uncovering, so the dismissed screen is not shown again in between.
    while (PeekMenuStack() && TopmostEntryOf(PeekMenuStack())->isDismissed)
        PopMenu(PeekMenuStack());
    UncoverScreens();
    RefreshTop();
}

// Hides from the top down to and including the first screen that disables those underneath, since
// that one covered the rest when it opened. OnClose goes only to screens still active, so one that
// is already hidden is not closed twice.
void MenuManager::CoverScreens()
{
    for (const Ref<Menu>& menu : Stack()) {
        if (menu->Owner()->IsActiveSelf())
            menu->OnClose();
        HideMenu(*menu);
        if (menu->DisableMenusUnderneath)
            return;
    }
}

// The counterpart of CoverScreens. With a popup over a full screen that disables those underneath,
// both become active and the loop stops, so what lies below the full screen stays hidden.
void MenuManager::UncoverScreens()
{
    for (const Ref<Menu>& menu : Stack()) {
        menu->Owner()->SetActive(true);
        if (menu->DisableMenusUnderneath)
            return;
    }
}

// Takes off the top screen only, and leaves uncovering to the caller: OpenMenu is about to put
// another in its place, and CloseMenu uncovers after its last pop. Both entries of a screen opened
// twice share one canvas. Popping the upper A from A, B at 11, A at 12 therefore moves A to 11 - 1
// = 10, back below B.
void MenuManager::PopMenu(Ref<Menu> menu)
{
    const Ref<Menu> top = PeekMenuStack();
    if (!top)
        return Log::Error(Format("{0} cannot be popped because menu stack is empty", menu->ClassName()), menu.Get());
    if (top != menu)
        return Log::Error(NotOnTopMessage(*menu), menu.Get());

    menu->OnClose();
    HideMenu(*menu);
    if (menu->DestroyWhenClosed)
        menu->Owner()->Destroy();
    // Its close step may have opened others.
    if (const auto entry = TopmostEntryOf(menu); entry != m_menuStack.end())
        m_menuStack.erase(entry);
    // One that stands in the stack twice must not go on hiding what lies above its lower place.
    if (const auto lower = TopmostEntryOf(menu); std::distance(lower, m_menuStack.end()) > 1 && lower[1].menu)
        menu->GetCanvas()->SetSortOrder(lower[1].menu->GetCanvas()->SortOrder() - 1);
}

// A screen with AlwaysActiveSelf keeps its object active and vanishes through its canvas alone.
// IsActive relies on this.
void MenuManager::HideMenu(Menu& menu)
{
    menu.Owner()->SetActive(menu.AlwaysActiveSelf);
    if (menu.AlwaysActiveSelf)
        menu.GetCanvas()->SetEnabled(false);
}

void MenuManager::RefreshTop()
{
    if (const Ref<Menu> top = PeekMenuStack())
        top->RefreshMenu();
}

// Searches from the top, so of two entries for one screen the upper is found. The base of a
// reverse iterator points one past its element, hence the step back. Gives end() when the screen
// is not in the stack.
std::vector<MenuManager::Entry>::iterator MenuManager::TopmostEntryOf(Ref<Menu> menu)
{
    const auto found = std::ranges::find(m_menuStack.rbegin(), m_menuStack.rend(), menu, &Entry::menu);
    return found == m_menuStack.rend() ? m_menuStack.end() : std::prev(found.base());
}

void MenuManager::EnableTouchBlocker(bool autoDisable, const Callback<>& onTouchBlockerPressed)
{
    if (!s_instance || !s_instance->m_touchBlocker)
        return;
    s_instance->m_touchBlocker->Owner()->SetActive(true);
    // An earlier screen's moment must not end the block that a callout has just put up.
    s_instance->CancelCall(s_instance->m_touchBlockerTimer);
    // Without autoDisable the block stays until DisableTouchBlocker is called.
    if (autoDisable)
        s_instance->m_touchBlockerTimer = s_instance->CallLater(kTouchBlockSeconds, &DisableTouchBlocker);
    if (onTouchBlockerPressed)
        SetOnTouchBlockerPressed(onTouchBlockerPressed);
}

void MenuManager::SetOnTouchBlockerPressed(const Callback<>& action)
{
    // Clearing first keeps a single action on the button. A manager with a blocker must exist,
    // which EnableTouchBlocker has checked before it calls this.
    s_instance->m_touchBlocker->onClick.Clear();
    s_instance->m_touchBlocker->onClick.Add(action);
}

void MenuManager::DisableTouchBlocker()
{
    if (!s_instance || !s_instance->m_touchBlocker)
        return;
    s_instance->m_touchBlocker->Owner()->SetActive(false);
    // The next one may only be there to swallow.
    s_instance->OnTouchBlockerPressed();
}

void MenuManager::OnTouchBlockerPressed()
{
    m_touchBlocker->onClick.Clear();
}
