#pragma once

#include "engine/core/Object.h"

#include <functional>
#include <memory>

namespace engine {

// A load that ends among the next frame's arrivals. Copies name the same one, and a routine can await it.
class AssetRequest {
public:
    // Done, with no asset.
    AssetRequest() = default;
    explicit AssetRequest(std::function<Ref<Object>()> load);

    bool KeepWaiting() const { return m_state && !m_state->done; }

    // Empty until it is done, and when there is no such asset.
    template<class T>
    Ref<T> Result() const
    {
        return m_state ? m_state->result.As<T>() : Ref<T>();
    }

private:
    struct State {
        bool done = false;
        Ref<Object> result;
    };

    std::shared_ptr<State> m_state;
};

} // namespace engine
