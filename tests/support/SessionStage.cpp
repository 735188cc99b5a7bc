#include "tests/support/SessionStage.h"

#include "client/common/BuildConfig.h"
#include "client/common/CoroutineManager.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/core/Registry.h"
#include "client/services/Analytics.h"
#include "client/session/AutocheckRefresher.h"
#include "client/session/GameServerManager.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKManager.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/RoutineTaskManager.h"
#include "engine/base/Strings.h"
#include "engine/text/Text.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace GameEvents;

SessionStage::SessionStage(std::string buildConfig)
    : KitStage(NotStarted())
    , m_buildConfig(std::move(buildConfig))
{
    Start();
}

void SessionStage::Restart()
{
    RestartWithoutKit();
    Start();
}

void SessionStage::Reboot()
{
    Boot("Reboot");
}

std::optional<SessionStage::Dialog> SessionStage::TakeDialog()
{
    if (!MenuManager::IsActive(GenericPopupScreen::Instance()))
        return std::nullopt;
    const Ref<GenericPopupDialog> shown = GenericPopupScreen::Dialog();
    const auto part = [&](const std::string& path) { return shown->Owner()->FindChild("panel/" + path); };
    const Dialog dialog{.title = part("ribbon/label")->GetComponent<Text>()->GetText(),
                        .message = part("content/message")->GetComponent<Text>()->GetText(),
                        .showsCloseButton = part("closeButton")->IsActiveSelf(),
                        .showsCancelButton = part("content/buttons/cancelButton")->IsActiveSelf(),
                        .onConfirm = shown->OnConfirmAction};
    GenericPopupScreen::Close();
    return dialog;
}

int SessionStage::TimesAskedFor(std::string_view name) const
{
    return std::ranges::count(LogEntries(), Replace(name, ".", ": "), &LogEntry::text);
}

void SessionStage::Start()
{
    BuildConfig::Init(m_buildConfig);
    Add<CoroutineManager>();
    Add<QSDKManager>();
    SetUpKit();
    Add<GameServerManager>();
    Add<QSDKLocalCache>();
    Add<NetworkConnectionManager>();
    Add<AutocheckRefresher>();
    Add<Analytics>();
    Add<MenuManager>();
    Boot("Cold");
}

void SessionStage::Boot(const std::string& type)
{
    GameServer::Registry::SetToNotInitialized();
    EventManager::Raise(BootStartedEvent());

    bool isKitReady = false;
    bootError.reset();
    QSDKManager::StartBootFlow(
        type, type, [&] { isKitReady = true; }, [this](const NimbusError& error) { bootError = error; });
    ASSERT_TRUE(RunUntil([&] { return isKitReady || bootError; })) << "The kit's boot does not end";
    if (bootError)
        return;

    bool hasGameState = QSDKManager::CheckGameDataAvailableInTeamDoc();
    GameServerManager::LoadTuning();
    GameServerManager::InitGameServer();
    if (!hasGameState)
        QSDKManager::ForcePostBulkCommands("ForceCreateNewGameState",
                                           [&](bool success, auto&, auto&) { hasGameState = success; });
    ASSERT_TRUE(RunUntil([&] { return hasGameState; })) << "The new game state is not posted";

    GameServer::Registry::Initialize();
    EventManager::Raise(TuningLoadedEvent());
    EventManager::Raise(GameServerReadyEvent());
    // Its polling would mingle with the requests that a test counts.
    EventManager::RemoveListener<BootCompleteEvent>(&RoutineTaskManager::OnBootComplete);
    EventManager::Raise(BootCompleteEvent());
}
