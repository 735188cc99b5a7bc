#include "client/ui/social/ProfilePicture.h"

#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/CardTuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(ProfilePicture);

void ProfilePicture::Setup(GameServer::ProfileType type, const std::string& profileName,
                           const std::string& portraitFrame)
{
    Show(type == GameServer::ProfileType::PlayerPicture ? Tuning::cards()->GetCardSpriteSmall(profileName)
                                                        : Tuning::uiVisual()->friendsList.defaultAvatarImage,
         portraitFrame);
}

void ProfilePicture::OpponentMatchSetup(const GameState& gamestate, bool forceFirstMatchAvatar)
{
    const auto opponent = gamestate->Opponent()->User();
    if (forceFirstMatchAvatar || Tutorial::GetMatchCount() < 2)
        return Show(Tuning::uiVisual()->friendsList.firstMatchAvatarImage, opponent.GetProfilePortrait());
    const auto [type, name] = opponent.GetProfilePicture();
    Setup(type, name, opponent.GetProfilePortrait());
}

void ProfilePicture::SetupForSide(int playerIndex, const GameState& gamestate)
{
    if (playerIndex != 0)
        return OpponentMatchSetup(gamestate, false);
    const auto [type, name] = gamestate->User().GetProfilePicture();
    Setup(type, name, gamestate->User().GetProfilePortrait());
}

void ProfilePicture::Show(Ref<Sprite> picture, const std::string& portraitFrame)
{
    rosterIcon->SetSprite(picture);
    portraitFrameImage->Owner()->SetActive(!portraitFrame.empty());
    if (!portraitFrame.empty())
        portraitFrameImage->SetSpriteName(Tuning::portraitFrameVisual()->GetPortraitFrameSpriteName(portraitFrame));
}
