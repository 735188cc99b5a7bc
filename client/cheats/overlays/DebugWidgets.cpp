/*
 * Keeps developer widgets away from players and screenshots, and tells an outside driver where it
 * can tap. DebugObject hides an object at two moments: OnEnable when it appears, SetScreenShotMode
 * when the mode changes while it already exists. Both go by one static flag. SmokeTestTapUI works
 * apart from that, testing its object on each update until a tap there would land.
 */
#include "client/cheats/overlays/DebugWidgets.h"

#include "client/common/BuildConfig.h"
#include "client/match/engine/MatchEvents.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/session/GameStateApi.h"
#include "engine/controls/Dispatch.h"
#include "engine/controls/Handlers.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Scene.h"
#include "engine/device/Screen.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawList.h"

REGISTER_CLASS(DebugObject);
REGISTER_CLASS(DebugText);
REGISTER_CLASS(DebugQuitButton);
REGISTER_CLASS(SmokeTestTapUI);

namespace {

constexpr float kSmallestTarget = 0.01f;

// The flag is static and outlives any scene, so a reset has to clear it explicitly.
const StartupHook kReload{StartupHook::Reset, &DebugObject::Reload};

// Looks at the first hit alone, so another graphic in front of the element makes this false. The
// hit may also be a child, such as a label on a button, so the object that would receive its click
// is compared too.
bool IsHandlerHitByRaycast2D(Ref<SceneObject> element, Vector2 screenPoint)
{
    const std::vector<Ref<Graphic>> hits = GraphicsAt(screenPoint);
    return !hits.empty() &&
           (hits.front()->Owner() == element || ReceiverOf<ClickHandler>(hits.front()->Owner()) == element);
}

} // namespace

void DebugObject::SetScreenShotMode(bool isOn)
{
    // Must be set before the loop: SetActive(true) leads to OnEnable, which would hide the object
    // again if it still read the old value.
    screenShotMode = isOn;
    for (const Ref<SceneObject>& root : Scenes::Roots())
        for (const Ref<DebugObject>& object : root->GetComponentsInChildren<DebugObject>(Inactive::Include))
            object->Owner()->SetActive(!isOn);
}

// Hides the whole object, not just this component. Screenshot mode wins even where
// displayOnlyDuringDebug is off.
void DebugObject::OnEnable()
{
    // A template that is shown by itself has no configuration.
    const bool isForDevelopers = !BuildConfig::ActiveConfig().empty() && BuildConfig::IsDevBuild();
    if (screenShotMode || (displayOnlyDuringDebug && !isForDevelopers))
        Owner()->SetActive(false);
}

const std::string& DebugText::GetText() const
{
    return GetComponent<Text>()->GetText();
}

void DebugText::SetText(std::string_view text)
{
    GetComponent<Text>()->SetText(text);
}

void DebugQuitButton::OnClick()
{
    using namespace GameServer::CommandApi;
    EventManager::Raise(GameEvents::DebugQuitEvent());
    if (!m_skipFTUE)
        return;
    GameServerManager::GetGameStateApi()->ExecuteCommand(CalloutState::SkipAllFTUE{});
    GameServerManager::GetGameStateApi()->ExecuteCommand(DEBUG_SetAllCallouts{});
}

void SmokeTestTapUI::OnUpdate()
{
    // Tries again on each update until the line is written, then stops for good.
    if (!m_smokeTestPrinted)
        m_smokeTestPrinted = SmokeTestPublishTap(Owner());
}

bool SmokeTestTapUI::SmokeTestPublishTap(Ref<SceneObject> element)
{
    const Ref<RectTransform> rect = element ? element->GetRectTransform() : nullptr;
    if (!rect || !Canvas::Above(*element))
        return false;
    const std::array<Vector3, 4> corners = rect->WorldCorners();
    // Opposite corners give the size in world units. An object scaled down to nothing, say 3 by
    // 0.005, fails on its smaller side and is tried again later.
    if (const Vector3 size = corners[2] - corners[0]; std::min(size.x, size.y) < kSmallestTarget)
        return false;
    // Screen points count from the bottom, hence the flip below: y 500 on a screen 2000 high is
    // logged as 0.75.
    const Vector2 point = LocalToScreen(*rect, rect->GetRect().Center());
    if (!IsHandlerHitByRaycast2D(element, point))
        return false;
    // The driver counts from the top left, in fractions of the screen.
    Log::Info(Format("[smoke] continue ({0}, {1})", point.x / Screen::Size().x, 1.0 - point.y / Screen::Size().y));
    return true;
}
