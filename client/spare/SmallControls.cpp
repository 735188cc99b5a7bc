/*
 * Lets small controls open or close menus, switch objects off and delay input. For the delay,
 * DelayedInput replaces the input module of the current event system with one that processes input
 * a random time later.
 */
#include "client/spare/SmallControls.h"

#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/SettingsScreen.h"
#include "engine/controls/Toggle.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"

REGISTER_CLASS(BottomBarBackButton);
REGISTER_CLASS(UIOnDownOnUpPressScript);
REGISTER_CLASS(DisableOnDevice);
REGISTER_CLASS(DelayedStandaloneInputModule);
REGISTER_CLASS(DelayedInput);
REGISTER_CLASS(ToggleGroupFix);
REGISTER_CLASS(NonDrawingGraphic);
REGISTER_CLASS(GraphicsQualityDebugUIComponent);
REGISTER_CLASS(SettingsButton);

void BottomBarBackButton::OnButtonClick()
{
    MenuManager::CloseTopMenu();
}

void DisableOnDevice::OnWake()
{
    if (Android)
        Owner()->SetActive(false);
}

void DelayedStandaloneInputModule::Process()
{
    // The base version is named outright, since a plain call would come back here and be put off
    // again without end.
    CallLater(Random().Between(delayMin, delayMax), [this] { InputModule::Process(); });
}

void DelayedInput::OnUpdate()
{
    const Ref<EventSystem> events = EventSystem::Current();
    // A module already in place ends the work here, so each event system is changed once.
    if (m_inputModule || !events || !events->GetComponent<InputModule>())
        return;
    events->GetComponent<InputModule>()->DestroyNow();
    m_inputModule = events->Owner()->AddComponent<DelayedStandaloneInputModule>();
    m_inputModule->delayMin = delayMin;
    m_inputModule->delayMax = delayMax;
}

void SettingsButton::OnClick()
{
    SettingsScreen::Show();
}
