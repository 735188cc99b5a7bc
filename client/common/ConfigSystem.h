#pragma once

#include "client/Prelude.h"
#include "engine/base/Error.h"
#include "engine/core/Object.h"

#include <typeinfo>

// A configuration asset. It lies in the built-in resources under its full class name, such as "Vantor.CommonConfig".
class VantorConfigBase : public Asset {
public:
    // For tools; the game never writes its configuration.
    virtual void SaveJson() {}

    BOOST_DESCRIBE_CLASS(VantorConfigBase, (Asset), (), (), ())
};

class ConfigException : public Error {
public:
    explicit ConfigException(const std::string& message, std::exception_ptr cause = {},
                             std::source_location where = std::source_location::current())
        : Error(message, where)
        , cause(std::move(cause))
    {}

    std::exception_ptr cause;
};

class ConfigSystem {
public:
    // Loaded once and kept; empty when there is no such asset. Like every asset it is for the main thread: another
    // thread works on a copy of the values.
    template<std::derived_from<VantorConfigBase> T>
    static Ref<T> GetConfig()
    {
        const auto isWanted = [](const VantorConfigBase* config) { return dynamic_cast<const T*>(config) != nullptr; };
        return FindOrLoad(typeid(T), isWanted).template As<T>();
    }

private:
    static Ref<VantorConfigBase> FindOrLoad(const std::type_info&, bool (*isWanted)(const VantorConfigBase*));
};
