#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/Plugin.h"

namespace GameServer {

namespace QSDKExtensions {

template<class T>
Param ParamFromType(const T& value)
{
    // A bool would reach the script as a number.
    static_assert(std::convertible_to<T, Param> && !std::same_as<T, bool>, "Unable to convert value to Param.");
    return value;
}

// A new dictionary in the kit, with the entries in their order.
template<class Dictionary>
JSONNode ToJSONNode(const Dictionary& source)
{
    JSONNode dictionary = Plugin::CallQSDKFunction("dict").GetJSONNode();
    for (const auto& [key, value] : source)
        Plugin::CallQSDKFunction("dict_set", dictionary, key, ParamFromType(value));
    return dictionary;
}

} // namespace QSDKExtensions

} // namespace GameServer
