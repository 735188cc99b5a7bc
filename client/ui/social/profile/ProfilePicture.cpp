/*
 * Chooses a sprite and a frame for a player and puts them on the widget. Both Setup and
 * OpponentSetup end in Show, which also forgets any download still awaited. For an opponent with
 * an account picture, the default avatar stands in until OnDownloaded replaces it. The opponent's
 * sprite is also handed to FacebookManager, so that state is shared beyond this widget.
 */
#include "client/ui/social/profile/ProfilePicture.h"

#include "client/match/engine/cards/CardTuning.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/OpponentReadFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/logins/FacebookManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/social/profile/TextureCachingSystem.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Image.h"

using GameServer::ProfileType;

REGISTER_CLASS(ProfilePicture);

namespace {

Ref<Sprite> DefaultAvatar()
{
    return Tuning::uiVisual()->friendsList.defaultAvatarImage;
}

// Other teams may have a newer game, with cards and frames that this one lacks.
bool IsKnown(const auto& lookUp)
{
    // The result of the look-up is dropped, as it matters only whether it throws. Any exception
    // other than LookupError goes on to the caller.
    try {
        lookUp();
        return true;
    } catch (const LookupError&) {
        return false;
    }
}

bool IsKnownCard(const std::string& id)
{
    return IsKnown([&] { Tuning::cards()->GetCardSpriteSmall(id); });
}

bool IsKnownFrame(const std::string& key)
{
    // An empty key means no frame and needs no look-up.
    return key.empty() || IsKnown([&] { Tuning::portraitFrameVisual()->GetPortraitFrameSpriteName(key); });
}

} // namespace

void ProfilePicture::Setup(ProfileType type, const std::string& profileName, const std::string& portraitFrame)
{
    if (type == ProfileType::PlayerPicture)
        return Show(Tuning::cards()->GetCardSpriteSmall(profileName), portraitFrame);
    // The account's picture may be null, and then the default avatar is shown, as it is for the
    // remaining types.
    const Ref<Sprite> ofAccount = type == ProfileType::Facebook ? FacebookManager::GetProfilePic() : nullptr;
    Show(ofAccount ? ofAccount : DefaultAvatar(), portraitFrame);
}

void ProfilePicture::OpponentSetup(const GameState&, const std::string& facebookId, const std::string& /*username*/,
                                   const std::string& profilePicture, const std::string& theirFrame, bool forceFacbook,
                                   bool forceFirstMatchAvatar)
{
    // Show looks the frame up again and would throw for an unknown key, so that is replaced by the
    // empty one here.
    const std::string portraitFrame = IsKnownFrame(theirFrame) ? theirFrame : "";
    // With a match count of 0 or 1 the record's picture is not even read. From 2 on it decides,
    // unless the caller forces the avatar.
    if (forceFirstMatchAvatar || Tutorial::GetMatchCount() < 2) {
        const Ref<Sprite> avatar = Tuning::uiVisual()->friendsList.firstMatchAvatarImage;
        FacebookManager::SetOpponentSprite(avatar);
        return Show(avatar, portraitFrame);
    }

    // Otherwise the sprite of an earlier opponent would stay there when this one has a card or no
    // picture to download.
    FacebookManager::ClearOpponentSprite();
    const auto [type, name] = GameServer::UserFunctions::ParseProfilePicture(profilePicture);
    // A card this game does not know falls through to the default avatar instead of throwing in
    // Setup.
    if (type == ProfileType::PlayerPicture && !forceFacbook && IsKnownCard(name))
        return Setup(type, name, portraitFrame);

    Show(DefaultAvatar(), portraitFrame);
    // The download needs an id, and either a record that names the account's picture or a caller
    // that forces it.
    if (facebookId.empty() || (type != ProfileType::Facebook && !forceFacbook))
        return;
    // Has to follow Show, which clears the id. Set any earlier, it would be lost and OnDownloaded
    // would turn the picture away.
    m_awaitedId = facebookId;
    TextureCachingSystem::Prioritize(facebookId, {this, &ProfilePicture::OnDownloaded});
}

void ProfilePicture::OnDownloaded(bool success, const std::string& facebookId, Ref<Sprite> picture)
{
    // After a failure the default avatar simply stays. An id that differs belongs to somebody this
    // widget showed before.
    if (!success || facebookId != m_awaitedId)
        return;
    FacebookManager::SetOpponentSprite(picture);
    rosterIcon->SetSprite(picture);
}

void ProfilePicture::OpponentMatchSetup(const GameState& gamestate, bool forceFirstMatchAvatar)
{
    const auto opponent = gamestate->Opponent();
    OpponentSetup(gamestate, opponent->Social().GetFacebookId(), "", opponent->User().GetProfilePicture().second,
                  opponent->User().GetProfilePortrait(), false, forceFirstMatchAvatar);
}

void ProfilePicture::SetupForSide(int playerIndex, const GameState& gamestate)
{
    if (playerIndex != 0)
        return OpponentMatchSetup(gamestate, false);
    const auto [type, name] = gamestate->User().GetProfilePicture();
    Setup(type, name, gamestate->User().GetProfilePortrait());
}

void ProfilePicture::HidePictures()
{
    // A download that is still under way then finds no matching id and changes nothing.
    m_awaitedId.clear();
    rosterIcon->Owner()->SetActive(false);
}

void ProfilePicture::Show(Ref<Sprite> picture, const std::string& portraitFrame)
{
    m_awaitedId.clear();
    rosterIcon->SetSprite(picture);
    rosterIcon->Owner()->SetActive(true);
    // The frame's object is switched off for an empty key, so a reused widget does not keep the
    // last player's frame.
    portraitFrameImage->Owner()->SetActive(!portraitFrame.empty());
    if (!portraitFrame.empty())
        portraitFrameImage->SetSpriteName(Tuning::portraitFrameVisual()->GetPortraitFrameSpriteName(portraitFrame));
}
