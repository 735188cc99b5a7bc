#include "client/backend_kit/Native.h"

#include "client/backend_kit/MessageContext.h"
#include "client/backend_kit/QSDKException.h"
#include "client/common/VantorSingleton.h"
#include "engine/core/RegisterClass.h"

namespace QSDK {

namespace {

Ref<Native> s_instance;
bool s_shuttingDown = false;
int s_sessionCount = 0;

const StartupHook kReload{StartupHook::Reset, [] { s_shuttingDown = false; }};

} // namespace

REGISTER_CLASS(Native);

Ref<Native> Native::Instance()
{
    if (s_shuttingDown)
        return {};
    if (s_instance)
        return s_instance;

    Logging::LogMessage(MessageContext::QSDK, ">>>> Native: instance was null");
    s_instance = Scenes::FindComponent<Native>();
    Logging::LogMessage(MessageContext::QSDK, s_instance ? "Has existing instance" : "No existing instance");
    if (!s_instance)
        s_instance = Vantor::CreateSingletonObject(typeid(Native))->AddComponent<Native>();
    return s_instance;
}

void Native::Init()
{
    if (Initialized())
        return;
    if (!Instance())
        throw QSDKException("The kit cannot start while the game quits");
    s_session = ++s_sessionCount;
    Engine::Current().AtEnd([] { EndSession(_QSDK_AppQuit); });
}

void Native::RequireSession()
{
    if (!Initialized())
        throw QSDKException("The kit has no session");
}

std::string Native::TakeText(int64_t id)
{
    if (id == 0)
        return {};
    std::string text = _QSDK_GetRegisteredString(id);
    _QSDK_UnregisterString(id);
    return text;
}

void Native::EndSession(void (*notice)())
{
    if (!Initialized())
        return;
    notice();
    Term();
}

void Native::OnQuit()
{
    s_shuttingDown = true;
}

void Native::OnDestroy()
{
    if (!s_shuttingDown)
        EndSession(_QSDK_AppDestroyed);
}

} // namespace QSDK
