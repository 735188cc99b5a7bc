/*
 * Posts the load to the engine, with a state that the request's copies share.
 */
#include "engine/assets/AssetRequest.h"

#include "engine/core/Engine.h"

namespace engine {

AssetRequest::AssetRequest(std::function<Ref<Object>()> load)
    : m_state(std::make_shared<State>())
{
    Engine::Post([state = m_state, load = std::move(load)] {
        // Set first, so a load that throws still ends the waiting, with an empty result.
        state->done = true;
        state->result = load();
    });
}

} // namespace engine
