#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

#include <typeinfo>

namespace engine {
class Canvas;
}

// A screen or popup as the stack knows it, on the root of the template that is named after its class. Screens derive
// from GameMenu<T> or GamePopup<T>.
class Menu : public Component {
public:
    static constexpr bool kNeedsRect = true;

    Ref<Canvas> GetCanvas() const;
    void OpenOrCreate();
    // Makes it the one screen of its class. A second one destroys itself.
    virtual void InitializeSingleton();
    // The back key and the bars' back buttons. It closes the screen, unless that is the only one.
    virtual void OnBackPressed();

    // For whoever shows a banner advertisement over the bottom of the screen: set the flag, then lift what each screen
    // has in its ScreenPanel above the banner, or let it down again.
    static inline bool s_bannerShowing = false;
    static void AdjustForAdBannerAll();
    static void UpdateBannerState(bool /*showing*/) {}

    bool DestroyWhenClosed = false;
    // Hidden, it only disables its canvas, so its routines go on.
    bool AlwaysActiveSelf = false;
    // Opening it closes and hides those below, down to and including the next one with this flag.
    bool DisableMenusUnderneath = true;
    // It leaves the stack when another opens over it.
    bool DiscardFromNavigationStack = false;
    // Opening it leaves it alone on the stack.
    bool ClearNavigationStack = false;
    bool SortAsDialog = false;

protected:
    virtual void OnFirstOpen() {}
    virtual void OnOpen() {}
    // It is on top again, or was opened while on top.
    virtual void OnRefresh() {}
    // It leaves the stack, or a full screen covers it.
    virtual void OnClose() {}
    // Every frame while it is the top screen. OnUpdate also runs under a popup.
    virtual void OnUpdateOnTop() {}
    virtual void OnApplicationPaused(bool /*paused*/) {}

    virtual const std::type_info& ScreenClass() const = 0;

private:
    friend class MenuManager;

    void OpenMenu();
    void RefreshMenu();
    void Announce();
    void AdjustForAdBanner() const;

    bool m_firstTimeInitialize = false;

    BOOST_DESCRIBE_CLASS(Menu, (Component),
                         (DestroyWhenClosed, AlwaysActiveSelf, DisableMenusUnderneath, DiscardFromNavigationStack,
                          ClearNavigationStack, SortAsDialog, OnBackPressed),
                         (), ())
};

// The work of MenuOf, compiled once.
namespace MenuSystem {

Ref<Menu> Instance(const std::type_info& screenClass);
Event<>& InstanceSet(const std::type_info& screenClass);
Ref<Menu> GetInstance(const std::type_info& screenClass);
Ref<Menu> Open(const std::type_info& screenClass);
void Close(const std::type_info& screenClass);
void CloseIfOpen(const std::type_info& screenClass);

} // namespace MenuSystem

// The one screen of class T. It is made from its template when first needed; without a template that throws.
template<class T, class Base>
class MenuOf : public Base {
public:
    // Empty until it is made.
    static Ref<T> Instance() { return MenuSystem::Instance(typeid(T)).template As<T>(); }
    static bool s_InstanceExists() { return static_cast<bool>(MenuSystem::Instance(typeid(T))); }
    // Raised whenever it has been made.
    static Event<>& InstanceSet() { return MenuSystem::InstanceSet(typeid(T)); }
    // For setting it up ahead of Open. Its object is switched off, even if it was open.
    static Ref<T> GetInstance() { return MenuSystem::GetInstance(typeid(T)).template As<T>(); }

    // Does nothing in a scene without a screen stack.
    static Ref<T> Open() { return MenuSystem::Open(typeid(T)).template As<T>(); }
    // One that lies under others leaves the stack when they have.
    static void Close() { MenuSystem::Close(typeid(T)); }
    // For a late answer, which the player may not have waited for.
    static void CloseIfOpen() { MenuSystem::CloseIfOpen(typeid(T)); }

    // What other screens call. A screen that needs arguments declares its own, which calls Open.
    static void Show() { MenuSystem::Open(typeid(T)); }
    static void Hide() { Close(); }

protected:
    const std::type_info& ScreenClass() const final { return typeid(T); }
};

// A screen that knows nothing of bars, widgets or the player.
template<class T>
class SimpleMenu : public MenuOf<T, Menu> {
    BOOST_DESCRIBE_CLASS(SimpleMenu, (Menu), (), (), ())
};
