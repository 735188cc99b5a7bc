#include "client/backend_kit/NimbusRequest.h"

#include "client/backend_kit/Plugin.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"

namespace QSDK {

REGISTER_CLASS(NimbusRequest);

Param NimbusRequest::Call(const std::string& functionName, Callback callback, std::span<const Param> arguments)
{
    const Ref<NimbusRequest> request = CreateAsset<NimbusRequest>();
    request->m_functionName = functionName;
    request->m_callback = std::move(callback);

    std::vector<Param> values{functionName, request};
    values.insert(values.end(), arguments.begin(), arguments.end());
    return Plugin::CallQSDKFunction(values);
}

std::string NimbusRequest::ToString(const Param& param)
{
    switch (param.GetParamType()) {
    case ParamType::Undefined:
        return "param_invalid";
    case ParamType::Long:
        return ToText(param.GetLong());
    case ParamType::Double:
        return ToText(param.GetDouble());
    case ParamType::String:
        return param.GetString();
    default:
        return "QSDK.Param";
    }
}

void NimbusRequest::OnCallComplete(const Param& success, const Param& response, const Param& error)
{
    if (!success.GetBool())
        Log::Error(Format("QSDK.NimbusRequest Error:{0} {1}", m_functionName, error.GetString()));
    Guard([&] { m_callback(success.GetBool(), response.GetJSONNode(), error.GetString()); });
    Destroy();
}

} // namespace QSDK
