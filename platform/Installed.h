#pragma once

#include "engine/core/Engine.h"

#include <memory>

namespace platform {

// Where a service's Current and Install keep it for one run of the engine. It begins as the local one.
template<class Interface, class Local>
std::unique_ptr<Interface>& Installed()
{
    struct Slot {
        std::unique_ptr<Interface> service = std::make_unique<Local>();
    };
    return engine::Service<Slot>().service;
}

} // namespace platform
