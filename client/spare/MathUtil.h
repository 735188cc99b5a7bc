#pragma once

#include "client/Prelude.h"

#include <concepts>

namespace GameServer::Util::MathUtil {

// Unlike the engine's, it takes t first and does not clamp it.
template<std::floating_point Real>
constexpr Real Lerp(Real t, Real a, Real b)
{
    return (1 - t) * a + t * b;
}

} // namespace GameServer::Util::MathUtil
