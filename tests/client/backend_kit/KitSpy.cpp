/*
 * Takes the calls that the client makes to the kit and notes them in kitSpy. Starting, ticking and
 * destroying are then passed on to the library, while the other notices of the application's life
 * end here. The remaining functions answer from the values that a test has set, or let the library
 * answer.
 */
#include "tests/client/backend_kit/KitSpy.h"

#include "engine/core/Engine.h"

#include <dlfcn.h>

#include <utility>

// The program's own definition of a name hides the library's, which is the next one that the loader finds.
#define KITS_OWN(name) reinterpret_cast<decltype(&name)>(dlsym(RTLD_NEXT, #name))

KitSpy kitSpy;

// Answers set before an engine reset are lost, so a test sets them again after a restart.
const engine::StartupHook kReload{engine::StartupHook::Reset, [] { kitSpy = {}; }};

void _QSDK_Init(const char* appName, uint32_t appVersion, const char* codeArchivePath, QSDKBool verbose,
                const QSDKCallbackTable* callbacks, uint32_t vireoVersion, QSDKBool waitForDebugger)
{
    // Noted before the library runs, so the order of the notices holds whatever the library does
    // during its start.
    kitSpy.notices.push_back("Init");
    kitSpy.callbacks = callbacks;
    KITS_OWN(_QSDK_Init)(appName, appVersion, codeArchivePath, verbose, callbacks, vireoVersion, waitForDebugger);
}

void _QSDK_AppCreated()
{
    kitSpy.notices.push_back("Created");
}

void _QSDK_AppStarted()
{
    kitSpy.notices.push_back("Started");
}

void _QSDK_AppUpdate(double time, double deltaTime)
{
    kitSpy.tickTime = time;
    kitSpy.tickDelta = deltaTime;
    KITS_OWN(_QSDK_AppUpdate)(time, deltaTime);
}

void _QSDK_AppFocus(QSDKBool hasFocus)
{
    kitSpy.notices.push_back("Focus " + std::to_string(hasFocus));
}

void _QSDK_AppPause(QSDKBool isPaused)
{
    kitSpy.notices.push_back("Pause " + std::to_string(isPaused));
}

void _QSDK_AppQuit()
{
    kitSpy.notices.push_back("Quit");
}

void _QSDK_AppDestroyed()
{
    kitSpy.notices.push_back("Destroyed");
    KITS_OWN(_QSDK_AppDestroyed)();
}

QSDKBool _QSDK_NimbusBulkCommandQueue_ContainsOldVersionCommands()
{
    // Decrements with each question: 2 gives yes, yes, no. Below zero the answer stays no.
    return kitSpy.oldVersionAnswers-- > 0;
}

void _QSDK_NimbusBulkCommandQueue_PostCommands(const char* reason, const char* session, QSDKRequestCompletion complete)
{
    // The flag is cleared before the completion runs, so a post made from within it reaches the
    // library. The failure shows in the text "500" alone, as the first argument is true.
    if (std::exchange(kitSpy.failsNextPost, false))
        return complete(true, "500");
    KITS_OWN(_QSDK_NimbusBulkCommandQueue_PostCommands)(reason, session, complete);
}

void _QSDK_CreateTeam(QSDKTeamCompletion completeTeam, QSDKRequestCompletion completeRequest)
{
    // The test's function gets both completions and decides which to call, in what order and on
    // what thread.
    if (kitSpy.createTeam)
        return kitSpy.createTeam(completeTeam, completeRequest);
    KITS_OWN(_QSDK_CreateTeam)(completeTeam, completeRequest);
}

QSDKParam _QSDK_CallFunction0(QSDKParam function)
{
    const bool asksForTime = _QSDK_GetRegisteredString(function.value) == std::string_view("NimbusTimeTryInit");
    // The library hears the question about the time as well; only its answer is replaced.
    const QSDKParam answer = KITS_OWN(_QSDK_CallFunction0)(function);
    return asksForTime ? QSDKParam{QSDK_PARAM_LONG, kitSpy.timeState} : answer;
}
