/*
 * Starts, drives and ends the session, and logs samples. _QSDK_Init finds the folders, builds a
 * session and makes it the current one. Later calls that need it go through WithSession, until
 * _QSDK_AppDestroyed drops it. Losing the focus, pausing and quitting sync the saves, and the
 * statistics all end in LogSample.
 */
#include "kit/boundary/Border.h"
#include "kit/core/Registry.h"

#include <dlfcn.h>

using namespace kit;
using namespace kit::border;

namespace {

namespace fs = std::filesystem;

constexpr Text kVersion = "local 1.0";

fs::path FindTuningFolder(const fs::path& codeArchive)
{
    // For "game/code.zip" this tries "game/tuning". A bare file name has no parent, and "tuning"
    // would then mean the working directory, so that case is ruled out.
    if (const fs::path folder = codeArchive.parent_path() / "tuning"; codeArchive.has_parent_path() && exists(folder))
        return absolute(folder);

    Dl_info library{};
    // Asks the loader which library holds the address of the version text, which is this one. If
    // it finds none, dli_fname stays null from the braces above.
    dladdr(kVersion.data(), &library);
    return fs::absolute(TextOf(library.dli_fname)).parent_path() / "content/tuning";
}

fs::path FindSaveFolder()
{
    // In order of preference: the first variable with a value wins. With only HOME set to
    // "/home/me", the saves go to "/home/me/.local/share/diamond-rally/saves".
    constexpr struct {
        const char* variable;
        const char* below;
    } kPlaces[] = {
        {"DIAMOND_RALLY_SAVES", "."},
        {"XDG_DATA_HOME", "diamond-rally/saves"},
        {"HOME", ".local/share/diamond-rally/saves"},
    };
    // A variable that is unset reads like an empty one and is passed over. Normalizing drops the
    // dot of the first place: "/data/." becomes "/data/".
    for (const auto [variable, below] : kPlaces)
        if (const fs::path folder = TextOf(std::getenv(variable)); !folder.empty())
            return absolute(folder / below).lexically_normal();
    return fs::absolute("saves");
}

// Soon after the game loses the focus, pauses or quits, the system may end its process or switch the device off.
void SyncSaves()
{
    WithSession([](Session& session) { session.account.Sync(); });
}

// There is no server to collect samples, so a development build finds them in its log.
void LogSample(const char* key, double value, Text unit, const char* tags)
{
    WithSession([&](Session& session) {
        if (!session.settings.isDevelopment)
            return;
        // The longest %g output, such as -1.23457e+308, has 13 characters, so it fits with both
        // blanks and the terminator.
        char number[32];
        std::snprintf(number, sizeof number, " %g ", value);
        // Key "load", tags ",map=1", value 3 and unit "ms" give "Sample load,map=1 3 ms".
        session.client.Log(QSDK_LOG_INFO,
                           std::string("Sample ").append(TextOf(key)).append(TextOf(tags)).append(number).append(unit));
    });
}

} // namespace

void _QSDK_Init(const char*, uint32_t, const char* codeArchivePath, QSDKBool verbose,
                const QSDKCallbackTable* callbacks, uint32_t, QSDKBool)
{
    Guarded(false, [&] {
        const Session::Settings settings{FindTuningFolder(TextOf(codeArchivePath)), FindSaveFolder(), verbose != 0};
        // The new session is complete before it replaces the old one. If building it throws, the
        // former session, if any, stays in place.
        StartSession(std::make_unique<Session>(settings, callbacks));
        // Faults wait until now because the client's error handler is reached through the session.
        // They are reported without stopping the start.
        for (const std::string& fault : RegistrationFaults())
            TheSession().client.ReportError(QSDK_ERROR_SCRIPT, fault);
        return true;
    });
}

void _QSDK_Reinit(const QSDKCallbackTable* callbacks)
{
    WithSession([&](Session& session) { session.client.Connect(callbacks); });
}

void _QSDK_AppCreated() {}

void _QSDK_AppStarted() {}

void _QSDK_AppUpdate(double, double)
{
    WithSession([](Session& session) { session.Update(); });
}

void _QSDK_AppFocus(QSDKBool hasFocus)
{
    if (!hasFocus)
        SyncSaves();
}

void _QSDK_AppPause(QSDKBool isPaused)
{
    if (isPaused)
        SyncSaves();
}

void _QSDK_AppQuit()
{
    SyncSaves();
}

void _QSDK_AppDestroyed()
{
    // From here on, TheSession throws until the next _QSDK_Init.
    EndSession();
}

void _QSDK_PresentToast(const char* message)
{
    WithSession([&](Session& session) { session.client.Log(QSDK_LOG_INFO, "Toast: " + std::string(TextOf(message))); });
}

int64_t _QSDK_GetVersionStringBufferSize()
{
    return std::ssize(kVersion);
}

void _QSDK_GetVersionString(char* buffer, int64_t size)
{
    CopyOut(kVersion, buffer, size);
}

// Samples that are only logged need no throttling.
void _QSDK_StatsSetConfig(float, float, float) {}

void _QSDK_StatsIncrement(const char* key, const char* tags, float)
{
    LogSample(key, 1, "count", tags);
}

void _QSDK_StatsDecrement(const char* key, const char* tags, float)
{
    LogSample(key, -1, "count", tags);
}

void _QSDK_StatsCount(const char* key, int32_t delta, const char* tags, float)
{
    LogSample(key, delta, "count", tags);
}

void _QSDK_StatsGauge(const char* key, float value, const char* tags, float)
{
    LogSample(key, value, "gauge", tags);
}

void _QSDK_StatsHistogram(const char* key, float value, const char* tags, float)
{
    LogSample(key, value, "histogram", tags);
}

void _QSDK_StatsTiming(const char* key, int32_t milliseconds, const char* tags, float)
{
    LogSample(key, milliseconds, "ms", tags);
}
