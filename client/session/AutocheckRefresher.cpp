#include "client/session/AutocheckRefresher.h"

#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/session/GameSettings.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/startup/BootFlow.h"
#include "engine/core/RegisterClass.h"

using namespace GameEvents;

namespace {

constexpr float kSecondsAfterReturn = 1;

} // namespace

REGISTER_CLASS(AutocheckRefresher);

void AutocheckRefresher::OnAwake()
{
    EventManager::AddListener<BootStartedEvent>(this, &AutocheckRefresher::OnBootStarted);
    EventManager::AddListener<BootCompleteEvent>(this, [this] { Unset(GameStatus::BOOTING); });
    EventManager::AddListener<GameStatusChangedEvent>(
        this, [this](const GameStatusChangedEvent& change) { change.set ? Set(change.status) : Unset(change.status); });
}

void AutocheckRefresher::OnBootStarted()
{
    Set(GameStatus::BOOTING);
    // A match that the boot cuts short never says that it has ended.
    Unset(GameStatus::PLAYING_MATCH);
    // This boot is the refresh, however soon it is over.
    CancelAllCalls();
}

void AutocheckRefresher::OnFocus(bool focused)
{
    const float away = TakeSecondsSince(m_focusStateChangeAtTime);
    // Posting counts only later: the save that leaving began is not answered before the game runs again.
    if (!focused || IsSet(~GameStatus::NIMBUS_POSTING))
        return;
    if (away > GameSettings::Settings().MaximumAllowedSecondsBeforeReboot())
        CallIfStillIdle(kSecondsAfterReturn, &BootFlow::RefreshingAttempt);
    else
        CallIfStillIdle(kSecondsAfterReturn, [this] { DelayedInternetCheck(); });
}

// The player may have started a match or a purchase in the meantime.
void AutocheckRefresher::CallIfStillIdle(float seconds, std::function<void()> action)
{
    CallLater(seconds, [this, action = std::move(action)] {
        if (shouldCheck())
            action();
    });
}

void AutocheckRefresher::DelayedInternetCheck()
{
    if (const Ref<NetworkConnectionManager> network = NetworkConnectionManager::Instance())
        network->CheckInternetConnection({this, &AutocheckRefresher::ConnectionCheckResult});
}

void AutocheckRefresher::ConnectionCheckResult(bool success)
{
    // Not from here, where the check's own request still counts as posting.
    if (!success)
        CallIfStillIdle(0, &BootFlow::RefreshingAttempt);
}
