#pragma once

#include "client/Prelude.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

class DynamicImage;

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace GameServer {
enum class ProfileType;
}

// A player's picture in its frame. So far only what a match shows, and no picture of an account.
class ProfilePicture : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    void Setup(GameServer::ProfileType, const std::string& profileName, const std::string& portraitFrame);
    // To a new player every opponent has the same face.
    void OpponentMatchSetup(const GameState&, bool forceFirstMatchAvatar);
    // The player for side 0, else the match's opponent.
    void SetupForSide(int playerIndex, const GameState&);

    Ref<Image> rosterIcon;
    Ref<DynamicImage> portraitFrameImage;

private:
    void Show(Ref<Sprite> picture, const std::string& portraitFrame);

    BOOST_DESCRIBE_CLASS(ProfilePicture, (Component), (rosterIcon, portraitFrameImage), (), ())
};
