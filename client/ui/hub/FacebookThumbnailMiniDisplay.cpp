#include "client/ui/hub/FacebookThumbnailMiniDisplay.h"

#include "client/rules/economy/SocialFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"

REGISTER_CLASS(FacebookThumbnailMiniDisplay);

void FacebookThumbnailMiniDisplay::UpdateOffers(const GameState& gamestate, DateTime serverTime, Offers& offers)
{
    if (UpdateVisuals(gamestate, {}, serverTime))
        offers.emplace_back("", this);
}

Ref<RectTransform> FacebookThumbnailMiniDisplay::Show(const GameState&, const std::string&)
{
    Owner()->SetActive(true);
    Analytics::RecordUIView("FacebookThumbnailMiniDisplay_" + MenuManager::NameOfTopMenu());
    return GetRectTransform();
}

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
