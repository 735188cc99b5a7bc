#pragma once

#include "client/ui/framework/MiniDisplayBase.h"

// Leads to the game's page in the social network, if it has one, while no social event has the place.
class FacebookThumbnailMiniDisplay : public MiniDisplayBase {
public:
    bool UpdateVisuals(const GameState&, const std::string& offerId, DateTime utcNow) override;
    void OnPressed();

private:
    BOOST_DESCRIBE_CLASS(FacebookThumbnailMiniDisplay, (MiniDisplayBase), (OnPressed), (), ())
};
