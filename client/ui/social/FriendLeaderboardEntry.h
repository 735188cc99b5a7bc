#pragma once

#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"

namespace GameServer {
struct MatchmakeTeamData;
}

// One row of a list of friends. The template has its name, and GameModeLeaderboardScreen uses it too.
class FriendLeaderboardEntry : public GameMenuWidget {
public:
    void SetData(const GameServer::MatchmakeTeamData& friendData, bool isUser);
    void SetDummyData(const UIVisualTuning::FriendsListVisualTuning::DummyFriend&);

private:
    BOOST_DESCRIBE_CLASS(FriendLeaderboardEntry, (GameMenuWidget), (), (), ())
};
