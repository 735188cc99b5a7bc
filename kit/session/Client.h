#pragma once

#include "kit/boundary/qsdkplugin.h"
#include "kit/core/Value.h"

#include <span>

namespace kit {

// The client, as its table of callbacks shows it. It may call the kit again from any of them.
class Client {
public:
    void Connect(const QSDKCallbackTable*);

    // A static operation of the client's callback class.
    void Call(Text operation, const std::vector<Value>& arguments) const;
    void CallMethod(int64_t object, Text method, std::initializer_list<Value> arguments) const;
    void ReportError(int32_t flags, Text message) const;
    void Log(int32_t type, Text message) const;

private:
    void Stage(std::initializer_list<Value> target, std::span<const Value> arguments) const;

    std::optional<QSDKCallbackTable> m_callbacks;
};

} // namespace kit
