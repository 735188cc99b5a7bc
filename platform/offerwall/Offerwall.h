#pragma once

#include "engine/base/Event.h"
#include "engine/data/Json.h"

#include <memory>

namespace platform {

// The wall of outside offers that pay rewards. Answers come on the main thread, in a later frame.
class Offerwall {
public:
    // The local one, unless another was installed in this run of the engine.
    static Offerwall& Current();
    static void Install(std::unique_ptr<Offerwall>);

    virtual ~Offerwall() = default;

    virtual void Connect(const std::string& sdkKey, const engine::Json::Object& flags, engine::Callback<bool>) = 0;
    // These two are for a placement of a wall that is connected.
    virtual void RequestContent(const std::string& placement, engine::Callback<bool>) = 0;
    virtual void ShowContent(const std::string& placement) = 0;
};

} // namespace platform
