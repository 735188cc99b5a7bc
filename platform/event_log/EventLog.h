#pragma once

#include "engine/base/TimeSpan.h"
#include "engine/data/Json.h"

#include <memory>

namespace platform {

// The first analytics service: it takes events by name, with parameters.
class EventLog {
public:
    // The events and parameters that the service knows by itself.
    static constexpr const char* EventScreenView = "screen_view";
    static constexpr const char* EventTutorialBegin = "tutorial_begin";
    static constexpr const char* EventTutorialComplete = "tutorial_complete";
    static constexpr const char* EventEarnVirtualCurrency = "earn_virtual_currency";
    static constexpr const char* EventSpendVirtualCurrency = "spend_virtual_currency";
    static constexpr const char* ParameterScreenName = "screen_name";
    static constexpr const char* ParameterItemId = "item_id";
    static constexpr const char* ParameterItemName = "item_name";
    static constexpr const char* ParameterItemCategory = "item_category";
    static constexpr const char* ParameterVirtualCurrencyName = "virtual_currency_name";
    static constexpr const char* ParameterValue = "value";

    // The local one, unless another was installed in this run of the engine.
    static EventLog& Current();
    static void Install(std::unique_ptr<EventLog>);

    virtual ~EventLog() = default;

    virtual bool IsAvailable() const = 0;
    virtual void SetUserId(std::string_view) = 0;
    virtual void SetSessionTimeout(engine::TimeSpan) = 0;
    virtual void LogEvent(std::string_view name, engine::Json::Object parameters) = 0;
};

} // namespace platform
