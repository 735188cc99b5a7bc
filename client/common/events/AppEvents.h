#pragma once

#include "client/Prelude.h"
#include "client/common/EventManager.h"
#include "client/common/events/GameStatus.h"

#include <string>

namespace GameServer {
enum class CurrencyType;
}

namespace GameEvents {

// In these two the time is in real seconds since the previous event of the class.
struct ApplicationPaused : EventManager::BaseEvent {
    ApplicationPaused(bool paused, float timeSinceStateChange)
        : paused(paused)
        , timeSinceStateChange(timeSinceStateChange)
    {}

    bool paused;
    float timeSinceStateChange;
};

struct ApplicationFocused : EventManager::BaseEvent {
    ApplicationFocused(bool focused, float timeSinceStateChange)
        : focused(focused)
        , timeSinceStateChange(timeSinceStateChange)
    {}

    bool focused;
    float timeSinceStateChange;
};

struct MenuSystemShowScreenEvent : EventManager::BaseEvent {
    explicit MenuSystemShowScreenEvent(std::string screenName)
        : screenName(std::move(screenName))
    {}

    std::string screenName;
};

struct MenuSystemHideEvent : EventManager::BaseEvent {};

struct SetDynamicHeaderCurrencyEvent : EventManager::BaseEvent {
    explicit SetDynamicHeaderCurrencyEvent(std::string currencyType)
        : currencyType(std::move(currencyType))
    {}

    explicit SetDynamicHeaderCurrencyEvent(GameServer::CurrencyType);

    std::string currencyType;
};

// `set` is true when the activity begins and false when it ends.
struct GameStatusChangedEvent : EventManager::BaseEvent {
    GameStatusChangedEvent(GameStatus status, bool set)
        : status(status)
        , set(set)
    {}

    GameStatus status;
    bool set;
};

} // namespace GameEvents
