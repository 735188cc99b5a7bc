#include "kit/session/Client.h"

#include "kit/session/Handles.h"

namespace kit {

static_assert(sizeof(QSDKCallbackTable) == 20 * sizeof(void*));

void Client::Connect(const QSDKCallbackTable* callbacks)
{
    m_callbacks = callbacks ? std::optional(*callbacks) : std::nullopt;
}

void Client::Call(Text operation, const std::vector<Value>& arguments) const
{
    if (!m_callbacks)
        return;
    Stage({std::string(operation)}, arguments);
    // Nobody needs the result, but a text in it is the kit's to release.
    handles::Receive(m_callbacks->callEngineFunctionN());
}

void Client::CallMethod(int64_t object, Text method, std::initializer_list<Value> arguments) const
{
    if (!m_callbacks)
        return;
    Stage({object, std::string(method)}, arguments);
    handles::Receive(m_callbacks->callEngineMethodN());
}

void Client::ReportError(int32_t flags, Text message) const
{
    if (m_callbacks)
        m_callbacks->errorHandler(QSDK_ERROR_MAIN_THREAD | flags, handles::AddText(message), 0, 0);
}

void Client::Log(int32_t type, Text message) const
{
    if (m_callbacks)
        m_callbacks->logWatcher(type, handles::AddText(message));
}

void Client::Stage(std::initializer_list<Value> target, std::span<const Value> arguments) const
{
    m_callbacks->clearEngineParams();
    for (const auto& values : {std::span(target), arguments})
        for (const Value& value : values)
            m_callbacks->addEngineParam(handles::Send(value));
}

} // namespace kit
