#include "client/backend_kit/EngineCallbacks.h"

#include "client/backend_kit/MessageContext.h"
#include "client/backend_kit/Native.h"
#include "client/backend_kit/Plugin.h"
#include "client/backend_kit/QSDKException.h"
#include "engine/base/Format.h"
#include "engine/core/Engine.h"
#include "engine/device/Application.h"

#include <csignal>
#include <deque>
#include <fstream>
#include <mutex>
#include <thread>

namespace QSDK::EngineCallbacks {

namespace {

using AssertBehaviour = RuntimeConfig::EAssertBehaviour;
using Params = std::span<const Param>;

const Class* s_callbacks = nullptr;
std::vector<Param> s_staged;

std::atomic<std::thread::id> s_mainThread;
std::atomic<bool> s_verbose = false;
std::atomic<AssertBehaviour> s_assertBehaviour;
std::mutex s_pendingMutex;
std::deque<std::exception_ptr> s_pending;

void Reload()
{
    s_staged.clear();
    const std::lock_guard lock(s_pendingMutex);
    s_pending.clear();
}

const StartupHook kReload{StartupHook::Reset, &Reload};

// Without the front the kit gets no more ticks, and what its calls raise never surfaces.
void BringBackFront()
{
    Engine::Post([] { Plugin::Instance(); });
}

void LogError(std::string_view text)
{
    // Not even the error of a log handler may reach the kit.
    Guard([&] { Logging::LogMessageError(MessageContext::QSDK, text); });
}

void Postpone(std::exception_ptr exception)
{
    const std::lock_guard lock(s_pendingMutex);
    s_pending.push_back(std::move(exception));
}

std::string CurrentExceptionText()
{
    try {
        throw;
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return "An unknown error";
    }
}

Param Refuse(std::string_view reason)
{
    LogError(reason);
    return {};
}

Param Invoke(const Class& owner, Object* target, std::string_view operation, Params arguments)
{
    const std::any result = owner.Call(target, operation, std::vector<std::any>(arguments.begin(), arguments.end()));
    const Param* answer = std::any_cast<Param>(&result);
    return answer ? *answer : Param();
}

Param RunFunction(Params params)
{
    if (params.empty() || params[0].GetParamType() != ParamType::String)
        return Refuse("CallEngineFunction(): Invalid parameters.");
    const std::string name = params[0].GetString();
    if (!s_callbacks->FindOperation(name))
        return Refuse("CallEngineFunction(): Invalid function.");
    return Invoke(*s_callbacks, nullptr, name, params.subspan(1));
}

Param RunMethod(Params params)
{
    if (params.size() < 2 || params[0].GetParamType() != ParamType::Long ||
        params[1].GetParamType() != ParamType::String)
        return Refuse("CallEngineMethod(): Invalid parameters.");
    const Ref<Object> target = params[0].GetEngineObject();
    if (!target)
        return Refuse("CallEngineMethod(): Invalid object.");
    const std::string name = params[1].GetString();
    const Class* owner = Class::Find(typeid(*target.Get()));
    if (!owner || !owner->FindOperation(name))
        return Refuse("CallEngineMethod(): Invalid method.");
    return Invoke(*owner, target.Get(), name, params.subspan(2));
}

struct EngineCall {
    std::string_view name;
    std::string_view noun;
    Param (*run)(Params);
};

constexpr EngineCall kFunction{"CallEngineFunction", "function", RunFunction};
constexpr EngineCall kMethod{"CallEngineMethod", "method", RunMethod};

bool CheckThread(const EngineCall& call)
{
    if (std::this_thread::get_id() == s_mainThread)
        return true;
    LogError(Format("Trying to execute engine {0} from thread other than main thread.", call.noun));
    return false;
}

QSDKParam Run(const EngineCall& call, Params params)
{
    BringBackFront();
    try {
        // A node's id is not released before the end of the next update, so it outlives the result.
        return Param::ParamToParamStore(call.run(params));
    } catch (...) {
        LogError(Format("{0}(): Exception Occured: {1}. Delaying throw until next update to preserve call sequence.",
                        call.name, CurrentExceptionText()));
        Postpone(std::current_exception());
        return {};
    }
}

template<const EngineCall& call, class... Stores>
QSDKParam CallWith(Stores... stores) noexcept
{
    const Param params[]{Param::ParamStoreToParam(stores)...};
    if (!CheckThread(call))
        return {};
    s_staged.clear();
    return Run(call, params);
}

template<const EngineCall& call>
QSDKParam CallWithStaged() noexcept
{
    // The list is taken, because the operation may call the kit, which may stage the next call.
    return CheckThread(call) ? Run(call, std::exchange(s_staged, {})) : QSDKParam();
}

void ClearEngineParams() noexcept
{
    s_staged.clear();
}

void AddEngineParam(QSDKParam store) noexcept
{
    s_staged.push_back(Param::ParamStoreToParam(store));
}

void LogWatcherCallback(int32_t type, int64_t messageId) noexcept
{
    BringBackFront();
    const bool isForPlayer = type == QSDK_LOG_FOR_PLAYER;
    const ELogLevel level = type == QSDK_LOG_ERROR                    ? ELogLevel::Error
                            : type == QSDK_LOG_WARNING || isForPlayer ? ELogLevel::Warning
                                                                      : ELogLevel::Info;
    const std::string text = Native::TakeText(messageId);
    Guard([&] { Logging::LogMessage(MessageContext::QSDK, text, level); });
    if (isForPlayer)
        Engine::Post([text] { Application::ShowMessage(text); });
}

// Without a debugger the signal would end the game.
void BreakIntoDebugger()
{
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("TracerPid:") && line != "TracerPid:\t0")
            std::raise(SIGTRAP);
}

void ToastOnMainThread(std::string text)
{
    Engine::Post([text = std::move(text)] {
        if (Native::Initialized())
            Plugin::PresentToast(text);
    });
}

void ErrorHandler(int32_t flags, int64_t messageId, int64_t nativeCallstackId, int64_t scriptCallstackId) noexcept
{
    BringBackFront();
    const std::string message = Native::TakeText(messageId);
    const std::string nativeCallstack = Native::TakeText(nativeCallstackId);
    const std::string scriptCallstack = Native::TakeText(scriptCallstackId);
    const std::string report = Format("{0}\n\nFlags: {1}\n\nNative Callstack:\n{2}\nScript Callstack:\n{3}\n", message,
                                      QSDKException::FlagWords(flags), nativeCallstack, scriptCallstack);
    LogError(report);

    if (s_assertBehaviour == AssertBehaviour::PauseEditor)
        BreakIntoDebugger();
    else if (s_assertBehaviour == AssertBehaviour::ThrowException)
        Postpone(std::make_exception_ptr(QSDKException(report, flags, nativeCallstack, scriptCallstack)));
    else if (s_verbose)
        ToastOnMainThread(Format("Error: {0}, review device log for more info.", message));
}

} // namespace

const QSDKCallbackTable& Table()
{
    static constexpr QSDKCallbackTable kTable{
        .errorHandler = ErrorHandler,
        .clearEngineParams = ClearEngineParams,
        .addEngineParam = AddEngineParam,
        .callEngineFunction0 = CallWith<kFunction>,
        .callEngineFunction1 = CallWith<kFunction>,
        .callEngineFunction2 = CallWith<kFunction>,
        .callEngineFunction3 = CallWith<kFunction>,
        .callEngineFunction4 = CallWith<kFunction>,
        .callEngineFunction5 = CallWith<kFunction>,
        .callEngineFunction6 = CallWith<kFunction>,
        .callEngineFunctionN = CallWithStaged<kFunction>,
        .callEngineMethod0 = CallWith<kMethod>,
        .callEngineMethod1 = CallWith<kMethod>,
        .callEngineMethod2 = CallWith<kMethod>,
        .callEngineMethod3 = CallWith<kMethod>,
        .callEngineMethod4 = CallWith<kMethod>,
        .callEngineMethod5 = CallWith<kMethod>,
        .callEngineMethod6 = CallWith<kMethod>,
        .callEngineMethodN = CallWithStaged<kMethod>,
        .logWatcher = LogWatcherCallback,
    };
    return kTable;
}

void Configure(const Class& callbacks, bool verbose, AssertBehaviour assertBehaviour)
{
    s_callbacks = &callbacks;
    s_verbose = verbose;
    s_assertBehaviour = assertBehaviour;
}

void AdoptCallingThread()
{
    s_mainThread = std::this_thread::get_id();
}

std::exception_ptr TakePendingException()
{
    const std::lock_guard lock(s_pendingMutex);
    if (s_pending.empty())
        return nullptr;
    std::exception_ptr oldest = std::move(s_pending.front());
    s_pending.pop_front();
    return oldest;
}

} // namespace QSDK::EngineCallbacks
