#pragma once

#include "client/Prelude.h"
#include "client/rules/core/state/OpponentStateData.h"

namespace GameServer {

// The base of a facade over an opponent's document.
template<class Facade>
class OpponentFacade {
public:
    OpponentFacade(std::shared_ptr<OpponentStateData> opGs, std::shared_ptr<const TuningData> tuning)
        : m_opGs(std::move(opGs))
        , m_tuning(std::move(tuning))
    {}

    static Facade Create(std::shared_ptr<OpponentStateData> opGs, std::shared_ptr<const TuningData> tuning = {})
    {
        return Facade(std::move(opGs), std::move(tuning));
    }

protected:
    // A facade is only a view: a constant one may change the document.
    mutable Section<OpponentStateData> m_opGs;
    Section<const TuningData> m_tuning;
};

} // namespace GameServer
