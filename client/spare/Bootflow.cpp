/*
 * Boots the session with the backend as a chain of steps, from the installation over the local
 * data and the team to the first post of commands. MoveStep records a step, runs the client's
 * listener for it and then, unless a lock is held, the step's own handler, which chooses the next.
 * A handler that needs an answer holds a lock through PendingRequest and goes on in the callback.
 * They share s_flow, whose turn number tells late answers from current ones. Initialize registers
 * the listeners and starts the first boot.
 */
#include "client/spare/Bootflow.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Logging.h"
#include "engine/base/Format.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"

#include <map>

namespace QSDK::Bootflow {

namespace {

constexpr const char* kOfflineTeam = "offline_team";
// One wait for each automatic reboot; the length of this array is also the number of attempts
// before OnFailure gives up.
constexpr float kSecondsBeforeRetry[] = {1, 2, 4, 8, 16};

const Logging::Context kLogger{"Bootflow"};

struct State {
    std::map<Step, std::function<void()>> listeners;
    std::function<std::string()> createTeamExtraDataGetter;
    // While any key is in here, no step is handled. The prefix "_QSDK_" marks the keys of
    // requests, which BootWithoutServer relies on to tell them from the client's.
    OrderedSet<std::string> locks;

    std::string type{BootType::None};
    std::string reason{BootReason::None};
    Step step = Step::Start;
    NimbusTimeInitState timeState = NimbusTimeInitState::NotInitialized;
    bool allowOfflineMode = false;
    bool teamLoaded = false;
    bool cachedTuningLoaded = false;
    // Keeps the later steps of a boot from initializing the queue a second time. OnStart clears it
    // for a reboot or a bad installation.
    bool queueInitialized = false;

    // The player's team while the kit has none selected. Without an id the flow would make a new team.
    std::string keptTeamId;
    // What the flow waits for carries the current number, and counts only while that has not moved on.
    int turn = 0;
    size_t retries = 0;
} s_flow;

// This drops the listeners and locks too, so Initialize has to register the listeners again.
const StartupHook kReload{StartupHook::Reset, [] { s_flow = {}; }};

template<class... Args>
Param Script(const char* function, const Args&... arguments)
{
    return Plugin::CallQSDKFunction(function, arguments...);
}

bool HasScript(const char* function)
{
    return Script("isFunction", function).GetBool();
}

bool IsRealTeam(const std::string& id)
{
    return !id.empty() && id != kOfflineTeam;
}

void KeepTeamId()
{
    // An empty id or the offline team's does not overwrite an id that was kept before.
    if (const std::string id = Plugin::GetTeamId(); IsRealTeam(id))
        s_flow.keptTeamId = id;
}

void StartRegistry()
{
    if (HasScript("BootFlow_InitRegistry"))
        Script("BootFlow_InitRegistry");
}

void InitializeQueue()
{
    s_flow.queueInitialized = true;
    Plugin::NimbusBulkCommandQueue_Initialize();
}

void Start(std::string_view type, std::string_view reason)
{
    // From here on, answers to requests of the boot before and its delayed reboot no longer count.
    ++s_flow.turn;
    s_flow.type = type;
    s_flow.reason = reason;
    MoveStep(Step::Start);
}

// Holds the flow under a key until the first answer to a request has chosen the next step.
class PendingRequest {
public:
    explicit PendingRequest(const char* key)
        : m_key(key)
        , m_turn(++s_flow.turn)
    {
        Pause(key);
    }

    // Copies of a request share its number, so the first answer moves the turn on and any later
    // one returns at once. The key is still held during MoveStep, so that only runs the listener;
    // the step's handler follows from Resume, once no other lock is left.
    void Finish(const std::function<Step()>& chooseStep) const
    {
        if (m_turn != s_flow.turn)
            return;
        const int turn = ++s_flow.turn;
        MoveStep(chooseStep());
        // If the step's listener has rebooted, the key may be held again by now, for another request.
        if (turn == s_flow.turn)
            Resume(m_key);
    }

private:
    const char* m_key;
    int m_turn;
};

void Post(const char* key, const std::string& reason, Step (*chooseStep)(bool isPosted))
{
    // The request is made along with the callback, before the call begins, so the lock is already
    // held even if the answer comes at once. An error of "0" counts as none.
    Plugin::NimbusBulkCommandQueue_PostCommands(
        reason, s_flow.type, [request = PendingRequest(key), chooseStep](bool isSuccess, const std::string& apiError) {
            request.Finish([&] { return chooseStep(isSuccess && (apiError.empty() || apiError == "0")); });
        });
}

Step AfterFirstPost(bool isPosted)
{
    // A post that went through is not enough, as the team's document must be there as well. One
    // that failed can still lead to TeamLoaded if CanRunOffline allows it.
    if (isPosted) {
        Script("NimbusTimeSave");
        return JSONNode::IsJSONDocRootLoaded("Team", Plugin::GetTeamId()) ? Step::TeamLoaded : Step::TeamLoadedFailed;
    }
    if (!CanRunOffline())
        return Step::BulkCommandFailed;
    Logging::LogMessage(kLogger, "Failed First Bulk Command, booting in offline mode.");
    return Step::TeamLoaded;
}

Step CatchUpOrComplete()
{
    return Plugin::NimbusBulkCommandQueue_ContainsOldVersionCommands() ? Step::CommandQueueContainsOldVersion
                                                                       : Step::Complete;
}

void OnStart()
{
    const bool isBadInstall = s_flow.reason == BootReason::BadInstall;
    if (isBadInstall || s_flow.type == BootType::Reboot) {
        s_flow.queueInitialized = false;
        // The id has to be kept before the next line empties it, or OnLoadData would find none and
        // create a new team.
        KeepTeamId();
        Plugin::SetTeamId("");
        Plugin::ClearTuningSignature();
        Plugin::NimbusBulkCommandQueue_ResetTuningOutOfSync();
        Plugin::ClearCachedDocs();
        Plugin::ClearCachedViews();
    }
    if (isBadInstall)
        Script("NimbusDeleteInstallation");
    // A bad installation is never loaded again, even if the kit could still find one.
    MoveStep(!isBadInstall && Plugin::LoadInstallationId() ? Step::LoadData : Step::CreateInstall);
}

void OnCreateInstall()
{
    Plugin::CreateInstallation(
        [request = PendingRequest("_QSDK_CreateInstallation")](bool isSuccess, const std::string&) {
            request.Finish([&] { return isSuccess ? Step::LoadData : Step::CreateInstallFailed; });
        });
}

void OnLoadData()
{
    // The kit's id goes first: a recovery may have brought another team.
    KeepTeamId();
    // Taking the id out leaves nothing behind for a later boot. If "a" was kept and the kit now
    // has "b", "b" is used; if the kit has none, "a" is put back.
    const std::string id = std::exchange(s_flow.keptTeamId, {});
    if (!id.empty())
        Plugin::SetTeamId(id);
    s_flow.cachedTuningLoaded = Script("RetrieveTuning").GetBool();
    Script("RetrieveViews");
    MoveStep(id.empty() ? Step::CreateNewTeam : Step::LoadExistingTeam);
}

void OnCreateNewTeam()
{
    // Both callbacks hold copies of this one request, so whichever decides first settles the step
    // and the other is ignored.
    const PendingRequest request("_QSDK_CreateTeam");
    const auto onTeam = [request](bool isSuccess, const std::string&, const std::string& teamId) {
        request.Finish([&] {
            if (!isSuccess)
                return Step::NewTeamCreatedFailed;
            Plugin::AddKeychainTeamId(teamId);
            Plugin::SetTeamId(teamId);
            return Step::NewTeamCreated;
        });
    };
    // It brings no id, so only its failure can decide.
    const auto onRequest = [request](bool isSuccess, const std::string&) {
        if (!isSuccess)
            request.Finish([] { return Step::NewTeamCreatedFailed; });
    };

    const std::string extraData = s_flow.createTeamExtraDataGetter ? s_flow.createTeamExtraDataGetter() : "";
    if (extraData.empty())
        Plugin::CreateTeam(onTeam, onRequest);
    else
        Plugin::CreateTeamExtraData(onTeam, onRequest, extraData);
}

void OnNewTeamCreated()
{
    const std::string id = Plugin::GetTeamId();
    Plugin::NimbusTimeManagerSave();
    Script("NimbusTimeSave");
    Script("NimbusTimeTryInit");
    Script("RetrieveTeamDocs", id);
    Script("BootFlow_LoadCode");
    StartRegistry();
    if (!s_flow.queueInitialized)
        InitializeQueue();
    Post("_QSDK_PostCommands_FirstPost", "FirstPost", AfterFirstPost);
}

void OnLoadExistingTeam()
{
    const std::string id = Plugin::GetTeamId();
    Script("NimbusTimeTryInit");
    Script("RetrieveTeamDocs", id);
    s_flow.teamLoaded = HasScript("Bootflow_AreServerDocsLoaded") ? Script("Bootflow_AreServerDocsLoaded").GetBool()
                                                                  : JSONNode::IsJSONDocRootLoaded("Team", id);
    // Without local documents, the code and the queue wait for OnTeamLoaded, which runs after the
    // post and makes up for it.
    if (s_flow.teamLoaded) {
        Script("BootFlow_LoadCode");
        StartRegistry();
        InitializeQueue();
    }
    Plugin::NimbusBulkCommandQueue_Pause(false);
    Post("_QSDK_PostCommands_LoadExistingTeam", s_flow.reason, AfterFirstPost);
}

void OnTeamLoaded()
{
    s_flow.timeState = static_cast<NimbusTimeInitState>(Script("NimbusTimeTryInit").GetInt());
    if (s_flow.timeState != NimbusTimeInitState::Ok) {
        // Without a listener, OnFailure moves the turn on and plans a reboot, so the boot ends
        // here. With one, OnFailure leaves the turn alone, and the boot goes on unless the
        // listener has rebooted.
        const int turn = s_flow.turn;
        MoveStep(Step::NimbusTimeInitFailed);
        // A listener may let the boot go on without the time, but not a boot that is starting over.
        if (turn != s_flow.turn)
            return;
    }

    Script("BootFlow_LoadCode");
    if (!s_flow.queueInitialized) {
        StartRegistry();
        InitializeQueue();
    }
    Plugin::NimbusBulkCommandQueue_SetNetworkPaused(false);
    MoveStep(CatchUpOrComplete());
}

void OnCommandQueueContainsOldVersion()
{
    // A successful post checks the queue again, so this step repeats until no old commands are
    // left.
    Post("_QSDK_PostCommands_BootflowForceCatchup", "BootflowForceCatchup",
         [](bool isPosted) { return isPosted ? CatchUpOrComplete() : Step::BulkCommandFailed; });
}

void OnComplete()
{
    // After a full boot the team and the tuning count as present for CanRunOffline, and the next
    // failure starts again with the shortest wait.
    s_flow.cachedTuningLoaded = true;
    s_flow.teamLoaded = true;
    s_flow.retries = 0;
}

// The reason is a view of a constant in kFailures, so it outlives the wait. If anything has moved
// the turn on meanwhile, the reboot is dropped.
Routine RebootAfter(float seconds, std::string_view reason, int turn)
{
    co_await RealSeconds{seconds};
    if (turn == s_flow.turn)
        Reboot(reason);
}

struct Failure {
    Step step;
    std::string_view what;
    std::string_view reason;
    // This differs from the reason in just one row, where the logged name is not that of the
    // constant.
    std::string_view reasonInText = reason;
    std::string_view endOfText = ".";
};

constexpr Failure kFailures[] = {
    {Step::CreateInstallFailed, "Failed to create install", BootReason::CreateInstallationFailed},
    {Step::NewTeamCreatedFailed, "Failed To Create New Team", BootReason::CreateNewTeamFailed},
    {Step::NimbusTimeInitFailed, "Failed to Initialize Nimbus Time", BootReason::NimbusTimeInitFailed},
    {Step::TeamLoadedFailed, "Failed To load team", BootReason::LoadTeamNoTeamdoc},
    {Step::BulkCommandFailed, "Failed First Bulk Command", BootReason::PostBulkCommandFailed,
     "PostFirstBulkCommandFailed", ""},
};

// Handles each step that has no case of its own in HandleCurrentStep. Such a step needs a row in
// kFailures, because the result of the search is used without a check for the end.
void OnFailure()
{
    // A listener for the failed step takes over the whole handling: nothing is logged and no
    // reboot is planned.
    if (s_flow.listeners.contains(s_flow.step))
        return;

    const Failure& failure = *std::ranges::find(kFailures, s_flow.step, &Failure::step);
    const int turn = ++s_flow.turn;
    // Five failures in a row are answered with waits of 1, 2, 4, 8 and 16 seconds; the sixth finds
    // retries at 5 and stops.
    if (s_flow.retries == std::size(kSecondsBeforeRetry))
        return Logging::LogMessageError(kLogger,
                                        Format("{0}, giving up after {1} reboots.", failure.what, s_flow.retries));

    constexpr std::string_view kText =
        "{0}, attempting to Reboot(BootReason.{1}).\nIf you'd like to handle the error, create a static method in your "
        "bootflow listener class with the [BootflowStaticListener(Bootflow.Step.{2})] attribute{3}";
    Logging::LogMessageError(kLogger,
                             Format(kText, failure.what, failure.reasonInText, failure.step, failure.endOfText));
    Plugin::Instance()->StartRoutine(RebootAfter(kSecondsBeforeRetry[s_flow.retries++], failure.reason, turn));
}

void HandleCurrentStep()
{
    Logging::LogMessage(kLogger, Format("Step: {0}", s_flow.step));
    switch (s_flow.step) {
    case Step::Start:
        return OnStart();
    case Step::CreateInstall:
        return OnCreateInstall();
    case Step::LoadData:
        return OnLoadData();
    case Step::CreateNewTeam:
        return OnCreateNewTeam();
    case Step::NewTeamCreated:
        return OnNewTeamCreated();
    case Step::LoadExistingTeam:
        return OnLoadExistingTeam();
    case Step::TeamLoaded:
        return OnTeamLoaded();
    case Step::CommandQueueContainsOldVersion:
        return OnCommandQueueContainsOldVersion();
    case Step::Complete:
        return OnComplete();
    default:
        return OnFailure();
    }
}

void CreateOfflineTeam()
{
    // The keychain gets the offline id only if no real team is known.
    if (s_flow.keptTeamId.empty())
        Plugin::AddKeychainTeamId(kOfflineTeam);
    Script("eval", Format(R"(CachedDoc_Get("Team", "{0}").setJSON(CreateOfflineTeam("{1}"));)", kOfflineTeam,
                          Clock::UtcNow().UnixSeconds()));
}

} // namespace

void Initialize(const Settings& settings, const Class& callbacks)
{
    // For a step that is listed twice, the first method stays and the second is only logged.
    for (const auto& [step, run] : settings.listeners)
        if (!s_flow.listeners.try_emplace(step, run).second)
            Logging::LogMessageError(kLogger, Format("Listener has multiple methods for the same step: {0}", step));
    s_flow.createTeamExtraDataGetter = settings.createTeamExtraDataGetter;

    Plugin::Initialize(settings.nimbusProjectName, Plugin::BuildVersionNumber(settings.versionNumber), callbacks,
                       settings.isDev);
    Script("execute", "client/qsdk_nimbus.py");
    Script("Initialize_Nimbus", settings.nimbusHost, settings.isDev, 0, settings.tuningSignature,
           settings.skipCodePatching);
    Start(BootType::Cold, Plugin::LoadInstallationId() ? BootReason::MainStart : BootReason::FirstStart);
}

void BootWithoutServer()
{
    // What the boot before was waiting for no longer counts, but the client's own locks do.
    for (const std::string& key : OrderedSet<std::string>(s_flow.locks))
        if (key.starts_with("_QSDK_"))
            s_flow.locks.Remove(key);
    // With this lock held, the calls of Start and MoveStep below only record their step and run
    // its listener. The work of the steps is done by hand here, and Resume at the end handles
    // Complete, unless a lock of the client remains.
    Pause("_boot_offline");
    Script("setVariable", "NimbusDisableNimbus", 1);
    KeepTeamId();
    Start(s_flow.type, BootReason::MainStart);

    Script("NimbusTimeTryInit");
    Script("RetrieveTuning");
    Script("BootFlow_LoadCode");
    Script("CachedDoc_Retrieve", "Team", kOfflineTeam, "MyTeamDoc");
    const JSONNode document = Script("CachedDoc_GetJSON", "Team", kOfflineTeam).GetJSONNode();
    const bool isNew = !JSONNode::IsJSONDocRootLoaded("Team", kOfflineTeam);
    if (isNew)
        CreateOfflineTeam();

    Plugin::SetTeamId(kOfflineTeam);
    Plugin::NimbusBulkCommandQueue_Initialize();
    StartRegistry();
    if (isNew && document.IsValid())
        Script("CommandAnalytic", "team_created");
    Script("RetrieveViews");
    MoveStep(Step::TeamLoaded);
    MoveStep(Step::Complete);
    Resume("_boot_offline");
}

void Reboot(std::string_view reason)
{
    // Unlike BootWithoutServer, this drops the client's locks too, so nothing from before can hold
    // up the new boot.
    s_flow.locks.Clear();
    Start(BootType::Reboot, reason);
}

// The listener runs first, so it can still pause the flow before the step is handled, and Resume
// then picks the step up. If it throws, the error is logged and the flow goes on. What is handled
// afterwards is the current step, which the listener may have changed.
void MoveStep(Step step)
{
    s_flow.step = step;
    try {
        if (const auto listener = s_flow.listeners.find(step); listener != s_flow.listeners.end())
            listener->second();
    } catch (const std::exception& error) {
        Logging::LogMessageError(kLogger, error.what());
    }
    if (!IsPaused())
        HandleCurrentStep();
}

void Pause(std::string_view key)
{
    s_flow.locks.Add(key);
}

void Resume(std::string_view key)
{
    // A key that was not held does nothing; otherwise a stray call would handle the current step
    // again.
    if (s_flow.locks.Remove(key) && !IsPaused())
        HandleCurrentStep();
}

bool IsPaused()
{
    return !s_flow.locks.empty();
}

const OrderedSet<std::string>& CurrentLocks()
{
    return s_flow.locks;
}

const std::string& Type()
{
    return s_flow.type;
}

const std::string& Reason()
{
    return s_flow.reason;
}

Step CurrentStep()
{
    return s_flow.step;
}

bool Completed()
{
    return s_flow.step == Step::Complete;
}

NimbusTimeInitState NimbusTimeState()
{
    return s_flow.timeState;
}

bool AllowOfflineMode()
{
    return s_flow.allowOfflineMode;
}

void SetAllowOfflineMode(bool allowed)
{
    s_flow.allowOfflineMode = allowed;
}

bool CanRunOffline()
{
    // Permission alone is not enough: both the team and the tuning must have been found locally or
    // come from a completed boot.
    return s_flow.allowOfflineMode && s_flow.teamLoaded && s_flow.cachedTuningLoaded;
}

} // namespace QSDK::Bootflow
