#pragma once

#include "client/Prelude.h"
#include "engine/base/OrderedSet.h"
#include "engine/core/Class.h"

#include <boost/describe/enum.hpp>

#include <functional>
#include <string>
#include <vector>

// The kit's own way to start a session, step by step. The game does not take it: it has BootFlow.
namespace QSDK::Bootflow {

enum class Step {
    Start,
    CreateInstall,
    CreateInstallFailed,
    LoadData,
    CreateNewTeam,
    NewTeamCreated,
    NewTeamCreatedFailed,
    LoadExistingTeam,
    TeamLoaded,
    NimbusTimeInitFailed,
    TeamLoadedFailed,
    BulkCommandFailed,
    CommandQueueContainsOldVersion,
    Complete,
};
BOOST_DESCRIBE_ENUM(Step, Start, CreateInstall, CreateInstallFailed, LoadData, CreateNewTeam, NewTeamCreated,
                    NewTeamCreatedFailed, LoadExistingTeam, TeamLoaded, NimbusTimeInitFailed, TeamLoadedFailed,
                    BulkCommandFailed, CommandQueueContainsOldVersion, Complete)

enum class NimbusTimeInitState { NotInitialized = -1, Ok, InvalidData, BootTimeMismatch, ServerTimeZero, NonMonotonic };

namespace BootType {

constexpr std::string_view Cold = "Cold";
constexpr std::string_view Reboot = "Reboot";
constexpr std::string_view None = "None";

} // namespace BootType

namespace BootReason {

constexpr std::string_view None = "None";
constexpr std::string_view FirstStart = "FirstStart";
constexpr std::string_view MainStart = "MainStart";
constexpr std::string_view BadInstall = "BadInstall";
constexpr std::string_view NimbusError = "NimbusError";
constexpr std::string_view LoadTeamNoTeamdoc = "LoadTeamNoTeamdoc";
constexpr std::string_view CreateInstallationFailed = "CreateInstallationFailed";
constexpr std::string_view CreateNewTeamFailed = "CreateNewTeamFailed";
constexpr std::string_view PostBulkCommandFailed = "PostBulkCommandFailed";
constexpr std::string_view TeamRecovery = "TeamRecovery";
constexpr std::string_view NimbusTimeInitFailed = "NimbusTimeInitFailed";

} // namespace BootReason

// Runs on entering its step, ahead of the built-in handling. For a step that is a failure it takes that handling's
// place, which is to reboot a few times, after ever longer delays.
struct BootflowStaticListener {
    Step step;
    std::function<void()> run;
};

struct Settings {
    std::vector<BootflowStaticListener> listeners;
    std::string nimbusProjectName;
    std::string versionNumber;
    std::string nimbusHost;
    bool isDev = false;
    std::string tuningSignature;
    bool skipCodePatching = false;
    std::function<std::string()> createTeamExtraDataGetter;
};

void Initialize(const Settings&, const Class& callbacks);
// Plays the offline team. The player's real one stays as it is, and the next reboot returns to it.
void BootWithoutServer();
// Drops every lock, and whatever the kit still answers to the boot before.
void Reboot(std::string_view reason);
void MoveStep(Step);

// While any key is held, a step runs only its listener. Releasing the last one runs the current step's handling.
void Pause(std::string_view key);
void Resume(std::string_view key);
bool IsPaused();
const OrderedSet<std::string>& CurrentLocks();

const std::string& Type();
const std::string& Reason();
Step CurrentStep();
bool Completed();
NimbusTimeInitState NimbusTimeState();

// Whether a boot may go on after its first post has failed.
bool AllowOfflineMode();
void SetAllowOfflineMode(bool);
bool CanRunOffline();

} // namespace QSDK::Bootflow
