#include "client/ui/social/FriendLeaderboardEntry.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(FriendLeaderboardEntry);

void FriendLeaderboardEntry::SetData(const GameServer::MatchmakeTeamData&, bool)
{
    NotYetBuilt("FriendLeaderboardEntry.SetData");
}

void FriendLeaderboardEntry::SetDummyData(const UIVisualTuning::FriendsListVisualTuning::DummyFriend&)
{
    NotYetBuilt("FriendLeaderboardEntry.SetDummyData");
}
