#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct FriendList {
    // By social network.
    vtDictionary<std::string, std::vector<std::shared_ptr<MatchmakeTeamData>>> Friends;
    // When it was fetched, in unix seconds.
    double Timestamp = 0;
};
BOOST_DESCRIBE_STRUCT(FriendList, (), (Friends, Timestamp))

} // namespace GameServer
