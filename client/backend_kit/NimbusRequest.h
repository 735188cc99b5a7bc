#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/Param.h"
#include "engine/base/Event.h"
#include "engine/core/Object.h"

#include <span>

namespace QSDK {

// A call whose answer comes later: the script function gets this object as its first argument, and completes it.
class NimbusRequest : public Asset {
public:
    // (success, response, error). The response is none unless the answer is a node.
    using Callback = engine::Callback<bool, const JSONNode&, const std::string&>;

    // Answers what the function answers at once.
    static Param Call(const std::string& functionName, Callback, std::span<const Param> arguments = {});
    // For logs.
    static std::string ToString(const Param&);

    void OnCallComplete(const Param& success, const Param& response, const Param& error);

private:
    std::string m_functionName;
    Callback m_callback;

    BOOST_DESCRIBE_CLASS(NimbusRequest, (Asset), (OnCallComplete), (), ())
};

} // namespace QSDK
