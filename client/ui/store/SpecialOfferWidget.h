#pragma once

#include "client/session/GameServerManager.h"

class DynamicImage;
class TimerText;

// The hub's tile of an offer for money. So far it shows the store's picture of the product.
class SpecialOfferWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate, const std::string& offerId,
               int offerIndex);
    void OnClick();

private:
    Ref<TimerText> m_timerText;
    Ref<DynamicImage> m_offerIcon;

    std::string m_offerId;
    int m_offerIndex = 0;

    BOOST_DESCRIBE_CLASS(SpecialOfferWidget, (Component), (OnClick), (), (m_timerText, m_offerIcon))
};
