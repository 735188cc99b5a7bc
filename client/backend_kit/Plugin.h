#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/Param.h"
#include "engine/core/Component.h"

#include <exception>
#include <span>

namespace engine {
struct Class;
}

namespace QSDK {

// The front of the backend kit: starts its session, ticks it every frame and carries every call into it.
// All of it is for the main thread. What needs the kit throws a QSDKException while there is no session.
class Plugin : public Component {
public:
    using ExceptionHandler = Callback<std::exception_ptr>;
    // (isSuccess, apiError), (isSuccess, installationId) and (isSuccess, apiError, teamId).
    using BlockingRequestCompleteCallbackType = Callback<bool, const std::string&>;
    using CreateInstallationCallbackType = Callback<bool, const std::string&>;
    using CreateNewTeamCompleteCallbackType = Callback<bool, const std::string&, const std::string&>;
    using Tags = std::vector<std::pair<std::string, std::string>>;

    static constexpr uint32_t kVireoVersion = 0x10000;

    // Made on first use, and made again after it was destroyed, unless the game quits.
    static Ref<Plugin> Instance();

    // The kit calls the static named operations of `callbacks`, which take Params and answer nothing or a Param.
    // In a running session this only replaces the class, the main thread and the verbose flag.
    static void Initialize(const std::string& appName, uint32_t appVersion, const Class& callbacks, bool verbose,
                           uint32_t vireoVersion = kVireoVersion);
    static bool IsInitialized();
    // False stops the ticks, and makes the next Initialize start a new session.
    static void SetInitialized(bool);
    static void Reinit();
    // Gets what the kit's calls raised, in the next update. Without a handler the update throws it.
    static void SetExternalExceptionHandler(ExceptionHandler);

    static uint32_t BuildVersionNumber(uint32_t major, uint32_t minor, uint32_t patch);
    // From "major.minor.patch"; missing parts are 0.
    static uint32_t BuildVersionNumber(std::string_view version);
    static uint64_t HashString(std::string_view text, uint64_t key);

    // An error of the kit does not come back through these: it is logged, and the answer is Undefined.
    template<std::convertible_to<Param>... Args>
    static Param CallQSDKFunction(Param name, const Args&... arguments)
    {
        const Param list[]{std::move(name), arguments...};
        return CallQSDKFunction(std::span(list));
    }

    template<std::convertible_to<Param>... Args>
    static Param CallQSDKMethod(Param object, Param name, const Args&... arguments)
    {
        const Param list[]{std::move(object), std::move(name), arguments...};
        return CallQSDKMethod(std::span(list));
    }

    template<std::convertible_to<Param>... Args>
    static Param CallQSDKStaticMethod(Param className, Param name, const Args&... arguments)
    {
        const Param list[]{std::move(className), std::move(name), arguments...};
        return CallQSDKStaticMethod(std::span(list));
    }

    // The same values as one list.
    static Param CallQSDKFunction(std::span<const Param>);
    static Param CallQSDKMethod(std::span<const Param>);
    static Param CallQSDKStaticMethod(std::span<const Param>);

    static std::string GetVersion();
    static void PresentToast(const std::string& message);

    // Every completion here and below runs once, on the main thread, in a later frame. It fails, with empty
    // texts, when the session ends first.
    static void SetInstallationId(const std::string& installId);
    static bool LoadInstallationId();
    static void CreateInstallation(CreateInstallationCallbackType);

    static std::string GetTeamId();
    static void SetTeamId(const std::string& teamId);
    static void AddKeychainTeamId(const std::string& teamId);
    static void CreateTeam(CreateNewTeamCompleteCallbackType, BlockingRequestCompleteCallbackType);
    static void CreateTeamExtraData(CreateNewTeamCompleteCallbackType, BlockingRequestCompleteCallbackType,
                                    const std::string& extraData);
    static void DeleteTeam();

    static void ClearTuningSignature();
    static void ClearCachedDocs();
    static void ClearCachedViews();

    static void NimbusBulkCommandQueue_Initialize();
    static void NimbusBulkCommandQueue_Pause(bool isPaused);
    static void NimbusBulkCommandQueue_SetNetworkPaused(bool isPaused);
    static bool NimbusBulkCommandQueue_ContainsOldVersionCommands();
    static void NimbusBulkCommandQueue_ResetTuningOutOfSync();
    static void NimbusBulkCommandQueue_PostCommands(const std::string& reason, const std::string& session,
                                                    BlockingRequestCompleteCallbackType = {});

    static bool NimbusTimeManagerIsValid();
    static bool NimbusTimeManagerNeedServerSync();
    static void NimbusTimeManagerTryInit();
    static void NimbusTimeManagerInit();
    static void NimbusTimeManagerSave();
    static double NimbusTimeManagerGetServerTime();
    static double NimbusTimeManagerGetServerTimeOffset();

    static void StatsSetConfig(float maxFrequency, float throttlingStart, float throttlingMax);
    static void StatsIncrement(const std::string& key, const Tags& = {}, float frequency = 1);
    static void StatsDecrement(const std::string& key, const Tags& = {}, float frequency = 1);
    static void StatsCount(const std::string& key, int delta, const Tags& = {}, float frequency = 1);
    static void StatsGauge(const std::string& key, float value, const Tags& = {}, float frequency = 1);
    static void StatsHistogram(const std::string& key, float value, const Tags& = {}, float frequency = 1);
    static void StatsTiming(const std::string& key, int milliseconds, const Tags& = {}, float frequency = 1);
    // ",a=1,b=2". Logs an error and leaves out a tag that holds a separator, or all tags if there are more than 7.
    static std::string ToTagsByteString(std::string_view family, std::string_view key, const Tags&);

    // Lets a script try out its calls into the client.
    Param Increment(const Param& value) const { return value.GetLong() + 1; }

private:
    void OnStart() override;
    void OnUpdate() override;
    void OnFocus(bool focused) override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(Plugin, (Component), (Increment), (), ())
};

} // namespace QSDK

using QSDK::Plugin;
