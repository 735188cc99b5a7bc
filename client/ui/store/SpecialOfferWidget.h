#pragma once

#include "client/session/GameServerManager.h"

class DynamicImage;
class SalesOfferData;
class TimerText;

namespace engine {
class Image;
class Sprite;
class Text;
} // namespace engine

// The hub's tile of an offer for money. It hides when the offer's time has run out.
class SpecialOfferWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate, const std::string& offerId,
               int offerIndex);
    void OnClick();
    const std::string& OfferId() const { return m_offerId; }

private:
    // These answer whether they have shown a picture.
    bool ShowByTemplate();
    bool ShowByOffer();
    void ShowBats(size_t most);
    void ShowCard(Ref<Sprite>);
    void ShowHubTitle(Ref<Text>);
    std::string IAPKey(int offerIndex) const;
    Routine CountDown();

    Ref<TimerText> m_timerText;
    Ref<Text> m_titleText, m_gradientTitleText;
    Ref<DynamicImage> m_offerIcon;
    Ref<Image> m_cardIcon;
    Ref<SceneObject> m_noAdsIcon, m_ticketOfferImages, m_acceleratorIcon, m_batsOfferImages, m_boostOfferIcon;
    std::vector<Ref<DynamicImage>> m_batImages;
    Ref<Sprite> m_bigSwingSprite;

    std::shared_ptr<GameServerManager::GameStateApi> m_gameState;
    std::string m_offerId;
    int m_offerIndex = 0;
    Ref<SalesOfferData> m_offerData;
    RoutineHandle m_countdown;

    BOOST_DESCRIBE_CLASS(SpecialOfferWidget, (Component), (OnClick), (),
                         (m_timerText, m_titleText, m_gradientTitleText, m_offerIcon, m_cardIcon, m_noAdsIcon,
                          m_ticketOfferImages, m_acceleratorIcon, m_batsOfferImages, m_boostOfferIcon, m_batImages,
                          m_bigSwingSprite))
};
