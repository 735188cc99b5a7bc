#pragma once

#include "client/common/Singleton.h"
#include "client/ui/framework/Menu.h"

#include <string>
#include <vector>

namespace engine {
class Button;
}

// The stack of open screens, in the master scene. Screens come and go through their own Open and Close. In a scene
// without a manager the stack counts as empty.
class MenuManager : public Singleton<MenuManager> {
public:
    // The top one first. A screen that was opened again over others stands in it twice.
    static std::vector<Ref<Menu>> Stack();
    static Ref<Menu> PeekMenuStack();
    // The start menu while the stack is empty.
    static Ref<Menu> GetTopMenu();
    // For reports. Empty in a match, where a late answer may arrive.
    static std::string NameOfTopMenu();
    // Throws while the stack is empty.
    static Ref<Canvas> GetTopCanvas();
    static bool CanGoBack();
    // On top or under others, which may hide it.
    static bool IsInStack(Ref<Menu>);
    // Whether it counts as shown, on top or under a popup.
    static bool IsActive(Ref<Menu>);
    // As the back key does: it closes first what lies over the top screen, which then decides.
    static void CloseTopMenu();

    // All screens and both bars. Opening a screen shows them again.
    static void Show();
    static void Hide();
    static void Shutdown();
    static void StartupOnRestart();
    // The next master scene waits for its boot again.
    static void GameReboot();
    // While it shows, a completed boot only takes it away, and leaves the screens as they are.
    static void ShowRebootLoadingScreen(bool show);

    // Swallows every tap, with `autoDisable` only for a moment. An empty action leaves the earlier one.
    static void EnableTouchBlocker(bool autoDisable, const Callback<>& onTouchBlockerPressed = {});
    static void SetOnTouchBlockerPressed(const Callback<>&);
    static void DisableTouchBlocker();
    // Drops that action.
    void OnTouchBlockerPressed();

    // From the template of that name, in any folder of the resources. Throws when there is none.
    Ref<Menu> CreateInstance(const std::string& name);
    void OpenMenu(Ref<Menu>);
    void CloseMenu(Ref<Menu>);

private:
    struct Entry {
        Ref<Menu> menu;
        // It was closed while others lay on top of it.
        bool isDismissed = false;
    };

    void OnAwake() override;
    void OnStart() override;
    void OnUpdate() override;

    void AdoptChildScreens();
    void OnBootComplete();
    void Startup(bool showStartMenu);

    void CoverScreens();
    void UncoverScreens();
    void PopMenu(Ref<Menu>);
    static void HideMenu(Menu&);
    static void RefreshTop();
    std::vector<Entry>::iterator TopmostEntryOf(Ref<Menu>);

    int m_startCanvasSort = 10;
    int m_startDialogCanvasSort = 100;
    // By default the last active screen among its children.
    Ref<Menu> m_startOnMenu;
    Ref<SceneObject> m_topbarMenu;
    Ref<SceneObject> m_bottomBarMenu;
    Ref<SceneObject> m_rebootLoadingScreen;
    bool m_showStartMenuOnBoot = true;
    bool m_showStartMenuOnLoad = true;
    bool m_showStartMenuOnRestart = true;
    Ref<Button> m_touchBlocker;

    std::vector<Entry> m_menuStack;
    CallbackId m_touchBlockerTimer;

    BOOST_DESCRIBE_CLASS(MenuManager, (Singleton<MenuManager>), (OnTouchBlockerPressed), (),
                         (m_startCanvasSort, m_startDialogCanvasSort, m_startOnMenu, m_topbarMenu, m_bottomBarMenu,
                          m_rebootLoadingScreen, m_showStartMenuOnBoot, m_showStartMenuOnLoad, m_showStartMenuOnRestart,
                          m_touchBlocker))
};
