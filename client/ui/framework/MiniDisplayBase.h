#pragma once

#include "client/session/GameServerManager.h"
#include "engine/base/DateTime.h"

#include <string>
#include <utility>
#include <vector>

// One kind of thumbnail in the hub's rotating panel of offers and rewards.
class MiniDisplayBase : public Component {
public:
    static constexpr bool kNeedsRect = true;

    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;
    using Offers = std::vector<std::pair<std::string, Ref<MiniDisplayBase>>>;

    // Adds the id of each offer that it can show now, with itself. One that shows no offer adds itself, while
    // UpdateVisuals wants it to be seen.
    virtual void UpdateOffers(const GameState& gamestate, DateTime serverTime, Offers& offers);
    // Reports the view, and answers what the panel is to slide in.
    virtual Ref<RectTransform> Show(const GameState& gamestate, const std::string& offerId);
    // Called every half second. False sends the thumbnail away.
    virtual bool UpdateVisuals(const GameState& gamestate, const std::string& offerId, DateTime utcNow) = 0;

    bool HideIfShopLocked = false;

private:
    BOOST_DESCRIBE_CLASS(MiniDisplayBase, (Component), (HideIfShopLocked), (), ())
};
