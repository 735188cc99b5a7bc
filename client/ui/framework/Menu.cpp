#include "client/ui/framework/Menu.h"

#include "client/common/events/AppEvents.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/TypeName.h"
#include "engine/core/RectTransform.h"
#include "engine/core/Scene.h"
#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasScaler.h"

#include <map>
#include <typeindex>

namespace {

constexpr float kBannerHeight = 150;

const StartupHook kForgetBanner{StartupHook::Reset, [] { Menu::s_bannerShowing = false; }};

struct Screens {
    std::map<std::type_index, Ref<Menu>> byClass;
    std::map<std::type_index, Event<>> instanceSet;
};

Ref<Menu> FindOrCreate(const std::type_info& screenClass)
{
    const Ref<Menu> menu = MenuSystem::Instance(screenClass);
    return menu ? menu : MenuManager::Instance()->CreateInstance(TypeName(screenClass));
}

} // namespace

Ref<Canvas> Menu::GetCanvas() const
{
    return Owner()->GetOrAddComponent<Canvas>();
}

void Menu::OpenOrCreate()
{
    MenuSystem::Open(ScreenClass());
}

void Menu::InitializeSingleton()
{
    if (MenuSystem::Instance(ScreenClass())) {
        Log::Error(Format("Attempting to instantiate multiple copies of Singleton '{0}'", Name()), this);
        return Owner()->Destroy();
    }
    Service<Screens>().byClass[ScreenClass()] = this;
    MenuSystem::InstanceSet(ScreenClass())();
}

void Menu::OnBackPressed()
{
    if (MenuManager::CanGoBack())
        MenuSystem::Close(ScreenClass());
}

void Menu::AdjustForAdBannerAll()
{
    for (const Ref<SceneObject>& root : Scenes::Roots())
        for (const Ref<Menu>& menu : root->GetComponentsInChildren<Menu>(Inactive::Include))
            menu->AdjustForAdBanner();
}

void Menu::AdjustForAdBanner() const
{
    const Ref<SceneObject> panel = Owner()->FindChild("ScreenPanel");
    const Ref<CanvasScaler> scaler = Owner()->GetComponentInParents<CanvasScaler>(Inactive::Include);
    if (!panel || !scaler)
        return;
    const Vector2 screen = Screen::Size(), reference = scaler->referenceResolution;
    const float factor = screen.x / screen.y > reference.x / reference.y ? 1 : screen.y / reference.y;
    const Ref<RectTransform> rect = panel->GetRectTransform();
    rect->SetOffsetMin({rect->OffsetMin().x, s_bannerShowing ? factor * kBannerHeight : 0});
}

void Menu::OpenMenu()
{
    Announce();
    if (!std::exchange(m_firstTimeInitialize, true))
        OnFirstOpen();
    OnOpen();
}

void Menu::RefreshMenu()
{
    Announce();
    OnRefresh();
}

void Menu::Announce()
{
    GetCanvas()->SetEnabled(true);
    EventManager::Raise(GameEvents::MenuSystemShowScreenEvent(Name()));
}

Ref<Menu> MenuSystem::Instance(const std::type_info& screenClass)
{
    // One that was destroyed by its close lingers to the end of the frame, and may be wanted again before that.
    const Ref<Menu> menu = Service<Screens>().byClass[screenClass];
    return menu && !menu->IsBeingDestroyed() ? menu : nullptr;
}

Event<>& MenuSystem::InstanceSet(const std::type_info& screenClass)
{
    return Service<Screens>().instanceSet[screenClass];
}

Ref<Menu> MenuSystem::GetInstance(const std::type_info& screenClass)
{
    const Ref<Menu> menu = FindOrCreate(screenClass);
    menu->Owner()->SetActive(false);
    return menu;
}

Ref<Menu> MenuSystem::Open(const std::type_info& screenClass)
{
    if (!MenuManager::s_InstanceExists())
        return Instance(screenClass);
    MenuManager::Show();
    const Ref<Menu> menu = FindOrCreate(screenClass);
    menu->Owner()->SetActive(true);
    MenuManager::Instance()->OpenMenu(menu);
    return menu;
}

void MenuSystem::Close(const std::type_info& screenClass)
{
    const Ref<Menu> menu = Instance(screenClass);
    if (!menu)
        return Log::Error(Format("Trying to close menu {0} but Instance is null", TypeName(screenClass)));
    MenuManager::Instance()->CloseMenu(menu);
}

void MenuSystem::CloseIfOpen(const std::type_info& screenClass)
{
    if (MenuManager::IsInStack(Instance(screenClass)))
        Close(screenClass);
}
