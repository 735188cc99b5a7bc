#include "tests/support/KitStage.h"

#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "tests/support/Origin.h"

struct KitStageCallbacks {
    static void OnNimbusTeamIDSet(Param /*teamId*/) {}
    static void OnNimbusBootFlowComplete(Param /*reason*/) {}
    static void OnRegistryInit() {}
    static void OnHTTPResponseLog(Param /*success*/, Param /*code*/, Param /*stats*/, Param /*headers*/) {}
    // The kit has told the error handler already.
    static void HandleBulkCommandException(Param /*command*/, Param /*error*/) {}

    static void HandleNimbusError(Param /*code*/, Param /*kind*/, Param /*tracker*/, Param message, Param /*trace*/,
                                  Param /*response*/)
    {
        Log::Error("HandleNimbusError: " + message.GetString());
    }

    BOOST_DESCRIBE_CLASS(KitStageCallbacks, (),
                         (OnNimbusTeamIDSet, OnNimbusBootFlowComplete, OnRegistryInit, OnHTTPResponseLog,
                          HandleBulkCommandException, HandleNimbusError),
                         (), ())
};

REGISTER_CLASS(KitStageCallbacks);

std::string& NewPlayersTeamId()
{
    static std::string id = KitStage::kTeamId;
    return id;
}

KitStage::KitStage(const Class& callbacks)
    : Stage(Content::Shipped)
    , m_callbacks(callbacks)
{
    Start();
}

KitStage::KitStage(NotStarted)
    : Stage(Content::Shipped)
    , m_callbacks(DefaultCallbacks())
{}

const Class& KitStage::DefaultCallbacks()
{
    return Class::Named("KitStageCallbacks");
}

QSDKObject KitStage::Module(std::string_view name)
{
    return Plugin::CallQSDKFunction("getattr", Plugin::CallQSDKFunction("GetRegistry"), name).GetQSDKObject();
}

void KitStage::Restart()
{
    RestartWithoutKit();
    Start();
}

void KitStage::Wait(TimeSpan span)
{
    m_waited += span;
    SetKitClock();
}

void KitStage::SetUpKit()
{
    m_kitTime = 0;
    SetKitClock();
    Engine::Current().Join(FrameStep::Platform, [this] { SetKitClock(); });
    if (!Plugin::LoadInstallationId())
        Plugin::AddKeychainTeamId(NewPlayersTeamId());
}

void KitStage::RestartWithoutKit()
{
    m_waited += Clock::UtcNow() - *Engine::Current().Settings().simulatedStart;
    Stage::Restart();
}

void KitStage::Start()
{
    Plugin::Initialize("pitchduel", Plugin::BuildVersionNumber(1, 0, 0), m_callbacks, true);
    SetUpKit();

    Plugin::CallQSDKFunction("execute", "client/qsdk_nimbus.py");
    Plugin::CallQSDKFunction("execute", "client/qsdk_vireo.py");
    Plugin::CallQSDKFunction("Initialize_Nimbus", "local", true, false, false);
    Plugin::CallQSDKFunction("execute", "client/py_random.py");
    Plugin::CallQSDKFunction("BootFlow_Start", "Cold", "MainStart");

    if (Plugin::CallQSDKFunction("CheckGameDataAvailableInTeamDoc").GetBool())
        Plugin::CallQSDKFunction("Command_FixupGameState", "analytics");
    else
        Plugin::CallQSDKFunction("Command_CreateNewGameState", Plugin::GetTeamId());
}

void KitStage::SetKitClock()
{
    const int64_t now = (Clock::UtcNow() + m_waited).WholeUnixSeconds();
    if (Plugin::IsInitialized() && std::exchange(m_kitTime, now) != now)
        Plugin::CallQSDKFunction("DebugCommandSimulateDeviceTime", now);
}
