#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

namespace GameServer {

BOOST_DEFINE_ENUM_CLASS(MatchResult, Win, Draw, Loss, Count)

namespace MatchResultExt {

// As the other side sees it.
constexpr MatchResult Reverse(MatchResult result)
{
    if (result == MatchResult::Win)
        return MatchResult::Loss;
    return result == MatchResult::Loss ? MatchResult::Win : MatchResult::Draw;
}

} // namespace MatchResultExt

} // namespace GameServer
