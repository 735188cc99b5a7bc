#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

class PlayerNameWidget;
class ProfilePicture;
class TestInventoryIcon;

namespace GameServer {
struct MatchPlayer;
}

// Introduces the opponent on the MatchmakingScreen: their face, their pitcher and the batter to beware of.
class ScoutingReport : public Component {
public:
    void Show(const GameServer::MatchPlayer& opponent);

    Ref<ProfilePicture> picture;
    Ref<PlayerNameWidget> nameWidget;
    Ref<TestInventoryIcon> pitcher;
    Ref<TestInventoryIcon> bestBatter;

    BOOST_DESCRIBE_CLASS(ScoutingReport, (Component), (picture, nameWidget, pitcher, bestBatter), (), ())
};
