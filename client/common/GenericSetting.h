#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"

#include <string>

// A value in the preferences. It looks at the store once in a run of the engine, so it may be a static.
template<class T>
class GenericSetting {
public:
    // The default is never written to the store.
    GenericSetting(std::string key, T defaultValue);

    // The value, of whatever type.
    T IsEnabled() const;
    // Does nothing when the value is known to be the same.
    void Set(T);
    // Tells the handlers the current value.
    void FireCallbacks() const;

    Event<T> onValueChanged;

private:
    std::string m_key;
    T m_default;
    mutable T m_value{};
    mutable int m_cachedInRun = -1;
};

using BoolSetting = GenericSetting<bool>;
using IntSetting = GenericSetting<int>;
using FloatSetting = GenericSetting<float>;
