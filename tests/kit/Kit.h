#pragma once

#include "kit/boundary/qsdkplugin.h"

#include <boost/json.hpp>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace kit::test {

namespace json = boost::json;

constexpr int64_t kHour = 3600;
constexpr int64_t kDay = 24 * kHour;
// Monday, 6 January 2025, at noon UTC.
constexpr int64_t kStartTime = 1'736'164'800;

json::value operator""_json(const char*, size_t);

// Matches if each member of the expected object is there and matches in turn. Lists match element by element, and 1 is
// not 1.0.
testing::Matcher<const json::value&> Includes(json::value expected);

struct Options {
    // Merged over the content's tuning, by root: objects member by member, and null removes one.
    json::value tuning = json::object();
    bool isDevelopment = true;
    // False leaves the kit started, but before "BootFlow_Start".
    bool boots = true;
};

struct Reply {
    bool success = false;
    json::value node;
    std::string error;
};

// The client's side of the boundary: starts the library on a save folder of its own and a clock that stands at
// kStartTime, and boots a new player, always with the same id and so the same luck. At its end the test fails if a
// handle leaked or was released twice, or if the kit reported an error that the test did not take.
//
// Arguments and answers are JSON values: numbers, flags and texts cross as such, lists and objects as nodes, and no
// answer reads as null.
class Kit {
public:
    explicit Kit(Options = {});
    Kit(const Kit&) = delete;
    ~Kit();

    template<class... Arguments>
    json::value Call(std::string_view function, const Arguments&... arguments)
    {
        return CallWith(function, {json::value(arguments)...});
    }

    // The name without "Command_".
    template<class... Arguments>
    json::value Command(std::string_view name, const Arguments&... arguments)
    {
        return CallWith("Command_" + std::string(name), {json::value(arguments)...});
    }

    // An answer that is a script object reads as what its method "get" answers.
    template<class... Arguments>
    json::value Ask(std::string_view module, std::string_view method, const Arguments&... arguments)
    {
        return AskWith(module, method, {json::value(arguments)...});
    }

    // Lets the frame pass that brings the reply. A polled document takes the time of its last answer first, and its
    // reply's node is what the call answered at once.
    template<class... Arguments>
    Reply Request(std::string_view name, const Arguments&... arguments)
    {
        return RequestWith(name, {json::value(arguments)...});
    }

    json::value CallWith(std::string_view function, const std::vector<json::value>& arguments);
    json::value AskWith(std::string_view module, std::string_view method, const std::vector<json::value>& arguments);
    Reply RequestWith(std::string_view name, std::vector<json::value> arguments);
    // Expects success, and answers what the post delivered.
    json::value Post(std::string_view reason = "OpenMatchWinCrate");
    // As the hub does after a start: claims one after another what waits for it, and answers what they delivered.
    json::array ClaimAtHub();
    void Update();

    // The steps of the client's boot. False if the kit did not complete its boot flow.
    bool Boot();
    // As if the process had been killed and the game started again.
    bool Relaunch();
    // Moves the device's clock, which the leagues follow too. "Debug_TimeTravelAdd" moves only the rules' clock.
    void Wait(int64_t seconds);
    int64_t Now();

    // By JSON pointer, such as "/GameData/Bats/Owned". Null where nothing stands.
    json::value Document(std::string_view pointer = "");
    json::value Tuning(std::string_view root, std::string_view pointer = "");
    // Merges the patch into the save, as the options do into the tuning, and relaunches.
    void EditSave(const json::value& patch);
    // The same for the tuning, by root: as if the player had got a new version of the game.
    void InstallUpdate(const json::value& tuning);
    int64_t Balance(std::string_view currency);
    void SetBalance(std::string_view currency, int64_t amount);

    std::string TeamId() const;
    std::filesystem::path SaveFile() const;
    // What that file holds inside its seal.
    json::value Saved() const;
    // What reached the error handler or one of the client's error operations since the last time.
    std::vector<std::string> TakeErrors();

    const std::filesystem::path folder;
    // QSDK_PARAM_..., of the last answer.
    int64_t lastType = QSDK_PARAM_UNDEFINED;
    // Each as [operation, arguments...].
    std::vector<json::array> callbacks;
    // By request object.
    std::multimap<int64_t, Reply> replies;
    std::vector<std::string> log;
    // Those lines of the log that the player is shown.
    std::vector<std::string> toldPlayer;

private:
    void WriteTuning(const json::value& patches);
    void Start();
    json::value Answer(QSDKParam);
    void OnCallback();

    Options m_options;
    int64_t m_deviceTime = kStartTime;
    int64_t m_lastRequest = 1000;
    json::value m_handlesAtStart;
    json::array m_staged;
    std::vector<std::string> m_errors;
};

// The raw boundary, for the tests of it.
QSDKParam TextParam(std::string_view);
// Reads a text or a node, and releases it.
json::value Take(QSDKParam);
json::value TakeNode(int64_t id);

// Where the library and the content are.
std::filesystem::path ProgramFolder();
std::string ReadFile(const std::filesystem::path&);
void WriteFile(const std::filesystem::path&, std::string_view text);

} // namespace kit::test
