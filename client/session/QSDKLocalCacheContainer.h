#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/Param.h"
#include "engine/base/Event.h"
#include "engine/data/Json.h"
#include "engine/data/JsonMapping.h"

#include <typeinfo>

// Null is a valid value: there is no such document, or the backend does not serve it.
template<class T>
using QSDKLocalCachedDataRefreshCallback = Callback<const std::shared_ptr<T>&>;

// A script function, with the arguments that follow its time argument.
struct PolledCall {
    std::string function;
    std::vector<Param> params;
};

template<class T>
std::shared_ptr<T> ReadPolledDocument(const Param& result)
{
    const JSONNode node = result.GetJSONNode();
    if (!node.IsValid() || node.IsNull())
        return nullptr;
    return std::make_shared<T>(ReadJson<T>(node.ToJson(), Dialect::Plain));
}

// Describes one polled document to QSDKLocalCache, and holds the last one that came.
class IQSDKLocalDataInstanceBase {
public:
    virtual ~IQSDKLocalDataInstanceBase() = default;

    virtual const std::type_info& DataType() const = 0;
    // In seconds. 0 or less is never.
    virtual float UpdateInterval() const = 0;
    // The same call asks the backend, and reads the data once it has answered.
    virtual PolledCall Request() const = 0;
    // Whether the request's inputs changed since this was last asked.
    virtual bool RequestChanged() { return false; }
    // Whether the backend serves the document.
    virtual void SetEnabled(bool) {}

    // The first call is the one that the kit answers before the backend has.
    virtual void Take(const Param& result, bool isFirstCall) = 0;
    virtual void Forget() = 0;
    // Calls a listener of the data type with the last document.
    virtual void Tell(const AnyCallback& listener) const = 0;
};

// A new one for each of the game's polled documents, always in the same order.
std::vector<std::unique_ptr<IQSDKLocalDataInstanceBase>> CreateCacheDescriptors();
