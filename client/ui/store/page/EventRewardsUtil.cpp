#include "client/ui/store/page/EventRewardsUtil.h"

#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/EventRewardsCommands.h"
#include "client/rules/economy/EventRewardsFunction.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/texts/TimerText.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(EventRewardsUtil);

namespace {

constexpr float kSecondsBetweenRenewals = 10;

const StartupHook kReload{StartupHook::Reset, &EventRewardsUtil::Reload};

TimeSpan TimeLeft()
{
    return gamestate()->EventRewards().GetCardOffersTimeRemaining(GameServer::ServerTime::UtcNow());
}

} // namespace

void EventRewardsUtil::UpdateTimerEvent::ShowOn(TimerText& text) const
{
    text.SetTime(timeSpan, {.formatStringForFinalResult = formatStringForFinalResult});
}

void EventRewardsUtil::OnWake()
{
    EventManager::AddListener<GameEvents::MenuSystemShowScreenEvent>(this, &EventRewardsUtil::OnScreenShown);
    EventManager::AddListener<ReturnEventTimer>(this, &EventRewardsUtil::TellTimeLeft);
    EventManager::AddListener<EventRewardPackPurchasedEvent>(this, [] { ++s_purchaseProgressCount; });
    EventManager::AddListener<EventRewardResetPurchaseCountEvent>(this, [] { s_purchaseProgressCount = 0; });
}

void EventRewardsUtil::OnScreenShown()
{
    if (IsActiveAndEnabled() && !m_eventTimerRoutine.IsRunning())
        m_eventTimerRoutine = StartRoutine(RunTimer());
}

Routine EventRewardsUtil::RunTimer()
{
    while (GameServerManager::IsReady() && gamestate()->EventRewards().IsUnlocked()) {
        if (TimeLeft() < TimeSpan()) {
            gamestate()->ExecuteCommand(GameServer::CommandApi::EventRewardsCommands::AttemptUpdateEventRewards{});
            EventManager::Raise(UpdateEventPack());
        }
        TellTimeLeft();
        // A renewal that has not helped would not help a second later either.
        const float wait = TimeLeft() < TimeSpan() ? kSecondsBetweenRenewals : 1;
        co_await Seconds{wait};
    }
}

void EventRewardsUtil::TellTimeLeft()
{
    UpdateTimerEvent timer;
    timer.timeSpan = std::max(TimeLeft(), TimeSpan());
    timer.formatStringForFinalResult = Localization::Get("EVENT_TOKEN_TIMER");
    EventManager::Raise(timer);
}
