#include "client/ui/hub/FacebookThumbnailMiniDisplay.h"

#include "client/rules/economy/SocialFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"

REGISTER_CLASS(FacebookThumbnailMiniDisplay);

bool FacebookThumbnailMiniDisplay::UpdateVisuals(const GameState& gamestate, const std::string&, DateTime)
{
    const GameServer::SocialFunctions social = gamestate->Social();
    const auto* socialEvent = social.GetSocialEventMiniDisplayData();
    return !social.GetFacebookMainPageURL().empty() && (!socialEvent || !socialEvent->Enabled);
}

void FacebookThumbnailMiniDisplay::OnPressed()
{
    Application::OpenAddress(gamestate()->Social().GetFacebookMainPageURL());
}
