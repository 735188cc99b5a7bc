#pragma once

#include "client/Prelude.h"
#include "client/rules/core/tuning/TuningData.h"

#include <memory>

namespace GameServer {

struct GameStateData;

// The base of a facade that answers from the tuning and the kit. It keeps no state document, because the player's is
// in the kit. A reference into the tuning that a facade hands out is good until the tuning is reloaded. What
// the kit answers is handed out by value, since a facade is mostly a temporary.
template<class Facade>
class TuningFacade {
public:
    explicit TuningFacade(std::shared_ptr<const TuningData> tuning)
        : m_tuning(std::move(tuning))
    {}

    TuningFacade(const std::shared_ptr<GameStateData>&, std::shared_ptr<const TuningData> tuning)
        : m_tuning(std::move(tuning))
    {}

    static Facade Create(const std::shared_ptr<GameStateData>&, std::shared_ptr<const TuningData> tuning)
    {
        return Facade(std::move(tuning));
    }

protected:
    std::shared_ptr<const TuningData> m_tuning;
};

} // namespace GameServer
