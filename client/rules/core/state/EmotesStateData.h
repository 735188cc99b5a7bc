/*
 * Keeps the names of the active emotes in order, in a list that starts out empty.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct EmotesStateData {
    std::vector<std::string> Active;

    const std::vector<std::string>& GetActiveEmotes() const { return Active; }
    void SetDefault();
};
BOOST_DESCRIBE_STRUCT(EmotesStateData, (), (Active))

} // namespace GameServer
