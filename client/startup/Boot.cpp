#include "client/startup/Boot.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/backend_kit/Plugin.h"
#include "client/common/BuildConfig.h"
#include "client/common/CoroutineManager.h"
#include "client/common/ExceptionListener.h"
#include "client/common/Logging.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/tuning/GameTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/services/SingularManager.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/QSDKManager.h"
#include "client/session/Tuning.h"
#include "client/startup/AssetBundleLoader.h"
#include "client/startup/BootFlow.h"
#include "client/startup/BootManager.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "engine/localisation/Translations.h"

using namespace GameEvents;
using Vantor::SingularManager;

namespace {

constexpr int kLoginFrameMax = 2000;
// A new game state is saved ahead of the first questions, so it alone does not tell whether they were answered.
constexpr std::string_view kUnfinishedTeam = "UNFINISHED_TEAM_ID";

// What a player soon opens and what takes longest to read. The pages are read with the master scene.
constexpr std::string_view kLargeScreens[] = {"MatchSetupScreen", "MatchResultsScreen", "OpenCrateScreen"};

bool s_InitializeSingular = true;

const StartupHook kReload{StartupHook::Reset, [] { s_InitializeSingular = true; }};

// A flag that a callback sets. The callback may outlive the step that waits for it.
class Signal {
public:
    auto Setter() const
    {
        return [isSet = m_isSet](const auto&...) { *isSet = true; };
    }
    bool IsSet() const { return *m_isSet; }
    bool KeepWaiting() const { return !IsSet(); }

private:
    std::shared_ptr<bool> m_isSet = std::make_shared<bool>(false);
};

ErrorDialog RebootDialog(std::string_view titleTerm, std::string_view messageTerm)
{
    return {Translations::Text(titleTerm), Translations::Text(messageTerm), &BootFlow::StartReboot};
}

// While the boot waits for other things, so that these screens open at once when they are first asked for.
Routine ReadLargeScreens()
{
    for (const std::string_view screen : kLargeScreens) {
        co_await NextFrame{};
        Resources::Find<Menu>(screen);
    }
}

void LogClosingLines()
{
    Log::Info(Format(R"([smoke] data dev: "{0}" config: "{1}" nimbus: "{2}")", BuildConfig::IsDevBuild(),
                     BuildConfig::ActiveConfig(), BuildConfig::NimbusHost()));
    Log::Info("[smoke] complete");
}

} // namespace

Boot::Boot(std::string bootType, std::string reasonDescription, bool restart_ui)
    : m_bootType(std::move(bootType))
    , m_reasonDescription(std::move(reasonDescription))
    , m_restart_ui(restart_ui)
{}

void Boot::Start(std::shared_ptr<Boot> boot)
{
    boot->m_routine = CoroutineManager::StartCoroutine(Run(boot));
    // It was stopped before there was a handle.
    if (boot->m_isStopped)
        boot->Stop();
}

void Boot::Stop()
{
    m_isStopped = true;
    std::exchange(m_routine, {}).Stop();
}

Routine Boot::Run(std::shared_ptr<Boot> boot)
{
    static constexpr Routine (Boot::* kSteps[])() = {&Boot::BootKit,         &Boot::LoadBundles,
                                                     &Boot::LoadTuning,      &Boot::OpenGameState,
                                                     &Boot::AskForConsent,   &Boot::AwaitPlatformLogins,
                                                     &Boot::CreateGameState, &Boot::ChooseAccount,
                                                     &Boot::OpenRules,       &Boot::Announce};
    try {
        for (const auto step : kSteps)
            if (!boot->m_isStopped)
                co_await (*boot.*step)();
    } catch (const std::exception& error) {
        Log::Exception(std::current_exception(), nullptr, "the boot");
        boot->Fail(BootFlow::CannotStartDialog(error.what()));
    }
}

Routine Boot::BootKit()
{
    BootFlow::BootComplete = false;
    GameServer::Registry::SetToNotInitialized();
    EventManager::Raise(m_loading);
    EventManager::Raise(BootStartedEvent());
    if (m_isStopped)
        co_return;

    const Signal complete;
    const auto failure = std::make_shared<std::optional<NimbusError>>();
    QSDKManager::StartBootFlow(
        m_bootType, m_reasonDescription,
        [setComplete = complete.Setter()] {
            QSDKManager::SetCurrentLanguage(Translations::CurrentLanguageCode());
            setComplete();
        },
        [failure](const NimbusError& error) { *failure = error; });
    m_loading.SetCurrentStep(LoadingStep::WAIT_FOR_NIMBUS);
    while (BootManager::WaitForNimbus && !complete.IsSet() && !*failure) {
        BootFlow::Log("WaitForNimbus " + BuildConfig::NimbusHost());
        co_await NextFrame{};
    }

    BootFlow::Log(Format("NimbusBootFlowComplete {0} NimbusBootFlowError {1} {2}", complete.IsSet(),
                         failure->has_value(), BuildConfig::NimbusHost()));
    if (*failure) {
        Fail(BootFlow::SetErrorDialogParams(**failure).dialog);
        LogClosingLines();
    }
}

Routine Boot::LoadBundles()
{
    m_loading.SetCurrentStep(LoadingStep::WAIT_FOR_ASSET_BUNDLE);
    const Ref<AssetBundleLoader> loader = AssetBundleLoader::Instance();
    loader->Initialize();
    while (!loader->Finish_Loading) {
        BootFlow::Log("[Asset Bundle] Wait For Asset Bundles");
        co_await NextFrame{};
    }

    BootFlow::Log("AssetBundleLoader complete");
    if (loader->Loading_Error.empty()) {
        CoroutineManager::StartCoroutine(ReadLargeScreens());
        co_return;
    }
    Log::Warning("[Asset Bundle] Asset Bundle Load Failed: " + loader->Loading_Error);
    Fail(RebootDialog("ASSETBUNDLE_ERROR_TITLE_BADCONNECTION", "ASSETBUNDLE_ERROR_MESSAGE_BADCONNECTION"));
}

Routine Boot::LoadTuning()
{
    // The shipped terms are in force already. Only a downloaded bundle has a table to put in their place.
    if (const Ref<TextAsset> terms = Resources::Find<TextAsset>("Localization"))
        Translations::ReplaceTable(terms->Text());

    BootFlow::Log("Tuning.Init");
    GameServerManager::LoadTuning();
    Tuning::Init();
    AudioManagerBehaviour::InitializeMasterBank();
    co_await Until([] { return AudioManagerBehaviour::IsMasterBankLoaded; });
}

Routine Boot::OpenGameState()
{
    BootFlow::Log("Attempt InitGameServer");
    if (!QSDKManager::CheckGameDataAvailableInTeamDoc())
        Preferences::SetText(kUnfinishedTeam, Plugin::GetTeamId());
    m_newUser = Preferences::Has(kUnfinishedTeam) && Preferences::GetText(kUnfinishedTeam) == Plugin::GetTeamId();
    GameServerManager::InitGameServer();
    if (m_isStopped)
        co_return;

    const auto& debug = *GameServerManager::Tuning()->game->Debug;
    ExceptionListener::Initialize(debug.StatsDEnabled, debug.ErrorNimbusWarningEnabled, false,
                                  debug.CatchUnregisteredErrors, static_cast<float>(debug.DebugLogClearTimer));
    BootFlow::Log("Success InitGameServer");
    Tuning::ApplyOverrides(GameServerManager::GetGameStateApi());
}

Routine Boot::AskForConsent()
{
    if (m_restart_ui) {
        const Signal gdprAccepted;
        GDPRPresentEvent question;
        question.OnConfirm = gdprAccepted.Setter();
        EventManager::Raise(question);
        co_await gdprAccepted;
    }
    if (IsCold())
        SingularManager::Instance()->SetGDPRStatus(true);
}

Routine Boot::AwaitPlatformLogins()
{
    if (!m_restart_ui)
        co_return;

    // Game Center is not waited for: no device that we run on has it.
    const Signal facebook;
    const Signal googlePlay;
    PlatformLoginReadyEvent ready;
    ready.FacebookAuthCallback = facebook.Setter();
    ready.GooglePlayAuthCallback = googlePlay.Setter();
    EventManager::Raise(ready);
    m_loading.SetCurrentStep(LoadingStep::WAIT_FOR_PLATFORM_LOGIN);

    for (int frameCount = 0; frameCount < kLoginFrameMax; ++frameCount) {
        if (facebook.IsSet() && googlePlay.IsSet())
            co_return;
        co_await NextFrame{};
    }
    Logging::LogMessageError(Logging::Context(),
                             Format("Loading platform login timed out.\nGoogle Play: {0}, Facebook: {1}",
                                    googlePlay.IsSet(), facebook.IsSet()));
}

Routine Boot::CreateGameState()
{
    m_loading.SetCurrentStep(LoadingStep::WAIT_FOR_CREATE_NEW_GAMESTATE);
    if (!m_newUser)
        co_return;

    const Signal teamDocCreated;
    const auto onPosted = [this, setCreated = teamDocCreated.Setter()](bool success, const JSONNode&,
                                                                       const std::string& error) {
        m_forcePostFailed = !success || error != "success";
        setCreated();
    };
    QSDKManager::ForcePostBulkCommands("ForceCreateNewGameState", {this, onPosted});
    co_await teamDocCreated;
}

Routine Boot::ChooseAccount()
{
    if (!m_newUser || !m_restart_ui)
        co_return;

    const Signal makeNewTeam;
    const Signal recoverTeam;
    StartupAccountUIPopupEvent choice;
    choice.OnNewTeam = makeNewTeam.Setter();
    choice.OnRecoverTeam = recoverTeam.Setter();
    EventManager::Raise(choice);
    m_loading.SetCurrentStep(LoadingStep::WAIT_FOR_STARTUP_UI);
    co_await Until([&] { return makeNewTeam.IsSet() || recoverTeam.IsSet(); });
    if (!recoverTeam.IsSet())
        co_return;

    // Only the outcome is waited for: a player who has given up must not hang on a list of teams that never comes.
    const Signal processed;
    StartupAccountConnectEvent connect;
    connect.OnAccountRecovery = {this, [this, setProcessed = processed.Setter()](bool success) {
                                     setProcessed();
                                     // The recovery has begun a reboot of its own.
                                     if (success)
                                         Stop();
                                 }};
    EventManager::Raise(connect);
    co_await processed;
}

Routine Boot::OpenRules()
{
    if (m_forcePostFailed)
        co_return Fail(RebootDialog("NETWORK_ERROR_TITLE_BADCONNECTION", "NETWORK_ERROR_MESSAGE_BADCONNECTION"));

    if (m_newUser)
        Preferences::Delete(kUnfinishedTeam);
    GameServer::Registry::Initialize();
    m_loading.SetCurrentStep(LoadingStep::WAIT_FOR_FMOD);
    AudioManagerBehaviour::InitializeSecondaryBanks();
    co_await Until([] { return AudioManagerBehaviour::IsSecondaryBanksLoaded; });
}

Routine Boot::Announce()
{
    m_loading.SetCurrentStep(LoadingStep::COMPLETE);
    if (std::exchange(s_InitializeSingular, false))
        SingularManager::Instance()->Initialize(BuildConfig::IsDevBuild());
    BootFlow::BootComplete = true;
    EventManager::Raise(TuningLoadedEvent());
    EventManager::Raise(GameServerReadyEvent());
    if (m_isStopped)
        co_return;
    EventManager::Raise(BootCompleteEvent());

    co_await NextFrame{};
    NetworkConnectionManager::Instance()->CheckInternetConnection();
    LogClosingLines();
}

void Boot::Fail(const ErrorDialog& dialog)
{
    // Whoever stopped it has a dialog or a boot of their own.
    if (m_isStopped)
        return;
    MenuManager::ShowRebootLoadingScreen(false);
    BootFlow::ShowErrorScene(dialog);
}

bool Boot::IsCold() const
{
    return m_bootType == BootFlow::BOOTFLOW_TYPE_COLD;
}
