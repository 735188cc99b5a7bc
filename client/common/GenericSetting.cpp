/*
 * Keeps a copy of each preference in the setting and reads the store again only when the copy is
 * from an earlier engine run. A run number, raised by the reset hook, makes every copy stale at
 * once, so static settings need not be listed anywhere. A write goes to the store, then to the
 * copy, then to the handlers.
 */
#include "client/common/GenericSetting.h"

#include "engine/core/Engine.h"
#include "engine/device/Preferences.h"

namespace {

// A setting starts with -1 as its run, so its first read goes to the store.
int s_run = 0;
const StartupHook kReload{StartupHook::Reset, [] { ++s_run; }};

template<class T>
struct PrefsAccessor;

template<>
struct PrefsAccessor<bool> {
    static constexpr auto Get = &Preferences::GetBool;
    static constexpr auto Set = &Preferences::SetBool;
};

template<>
struct PrefsAccessor<int> {
    static constexpr auto Get = &Preferences::GetInt;
    static constexpr auto Set = &Preferences::SetInt;
};

template<>
struct PrefsAccessor<float> {
    static constexpr auto Get = &Preferences::GetFloat;
    static constexpr auto Set = &Preferences::SetFloat;
};

template<class T>
bool IsSame(T a, T b)
{
    // NaN is not equal to itself, so without this a NaN value would be stored and announced again
    // on every Set.
    const bool bothAreNaN = a != a && b != b;
    return a == b || bothAreNaN;
}

} // namespace

template<class T>
GenericSetting<T>::GenericSetting(std::string key, T defaultValue)
    : m_key(std::move(key))
    , m_default(defaultValue)
{}

template<class T>
T GenericSetting<T>::IsEnabled() const
{
    if (m_cachedInRun != s_run) {
        m_value = PrefsAccessor<T>::Get(m_key, m_default);
        m_cachedInRun = s_run;
    }
    return m_value;
}

template<class T>
void GenericSetting<T>::Set(T value)
{
    // Before the first read of a run the copy proves nothing, so even an equal value is written
    // and announced.
    if (m_cachedInRun == s_run && IsSame(m_value, value))
        return;
    PrefsAccessor<T>::Set(m_key, value);
    m_value = value;
    m_cachedInRun = s_run;
    FireCallbacks();
}

template<class T>
void GenericSetting<T>::FireCallbacks() const
{
    onValueChanged(IsEnabled());
}

// The template bodies are in this file, so another value type needs a line here and its own
// PrefsAccessor.
template class GenericSetting<bool>;
template class GenericSetting<int>;
template class GenericSetting<float>;
