#pragma once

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

// A player's picture in its frame: that of the account, the default avatar or a card's portrait. The template has its
// name.
class ProfilePicture : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // The player's own. Throws for an unknown card or frame.
    void Setup(GameServer::ProfileType, const std::string& profileName, const std::string& portraitFrame);
    // Another player's, from their record, in which the unknown is left out. To a new player everybody has the same
    // face.
    void OpponentSetup(const GameState&, const std::string& facebookId, const std::string& username,
                       const std::string& profilePicture, const std::string& portraitFrame, bool forceFacbook = false,
                       bool forceFirstMatchAvatar = false);
    void OpponentMatchSetup(const GameState&, bool forceFirstMatchAvatar);
    // The player for side 0, else the match's opponent.
    void SetupForSide(int playerIndex, const GameState&);
    // Until the next set-up.
    void HidePictures();

    // Shows all three kinds.
    Ref<Image> rosterIcon;
    Ref<DynamicImage> portraitFrameImage;

private:
    void Show(Ref<Sprite> picture, const std::string& portraitFrame);
    void OnDownloaded(bool success, const std::string& facebookId, Ref<Sprite>);

    // A row may show somebody else by the time a picture arrives.
    std::string m_awaitedId;

    BOOST_DESCRIBE_CLASS(ProfilePicture, (Component), (rosterIcon, portraitFrameImage), (), ())
};
