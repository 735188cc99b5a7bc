#pragma once

#include "client/ui/framework/MiniDisplayBase.h"

class CardPackImageWidget;
class DynamicImage;
class TimerText;

namespace engine {
class Image;
class Text;
} // namespace engine

// The thumbnails of offers. Each stands beside the button that its template binds to OnPressed.

// Every offer for money that is not shown elsewhere and still has something to sell.
class IAPSpecialOfferMiniDisplay : public MiniDisplayBase {
public:
    void UpdateOffers(const GameState&, DateTime serverTime, Offers&) override;
    Ref<RectTransform> Show(const GameState&, const std::string& offerId) override;
    bool UpdateVisuals(const GameState&, const std::string& offerId, DateTime utcNow) override;
    void OnPressed();

    Ref<TimerText> timerText;
    Ref<Text> offerText;
    Ref<CardPackImageWidget> cardPackItem;
    Ref<Image> cardItem;
    Ref<Text> cardItemText;
    // The offer's own picture, for one without a crate.
    Ref<DynamicImage> sprite;

private:
    void ShowProduct(const GameState&, int offerIndex);
    Routine CountDown();

    std::string m_offerId;
    RoutineHandle m_countdown;

    BOOST_DESCRIBE_CLASS(IAPSpecialOfferMiniDisplay, (MiniDisplayBase),
                         (timerText, offerText, cardPackItem, cardItem, cardItemText, sprite, OnPressed), (), ())
};

class DailyGemSpecialOfferMiniDisplay : public MiniDisplayBase {
public:
    Ref<RectTransform> Show(const GameState&, const std::string& offerId) override;
    bool UpdateVisuals(const GameState&, const std::string& offerId, DateTime utcNow) override;
    void OnPressed();

private:
    BOOST_DESCRIBE_CLASS(DailyGemSpecialOfferMiniDisplay, (MiniDisplayBase), (OnPressed), (), ())
};

// The first offer for gems. A dialog beside it fills it.
class CurrencyConversionSpecialOfferMiniDisplay : public MiniDisplayBase {
public:
    void UpdateOffers(const GameState&, DateTime serverTime, Offers&) override;
    Ref<RectTransform> Show(const GameState&, const std::string& offerId) override;
    bool UpdateVisuals(const GameState&, const std::string& offerId, DateTime utcNow) override;
    void OnPressed();

private:
    std::string m_offerId;

    BOOST_DESCRIBE_CLASS(CurrencyConversionSpecialOfferMiniDisplay, (MiniDisplayBase), (OnPressed), (), ())
};

// The gems that a first login brings.
class FacebookConnectOfferMiniDisplay : public MiniDisplayBase {
public:
    Ref<RectTransform> Show(const GameState&, const std::string& offerId) override;
    bool UpdateVisuals(const GameState&, const std::string& offerId, DateTime utcNow) override;
    void OnPressed();

    Ref<Text> offerAmountText;

private:
    BOOST_DESCRIBE_CLASS(FacebookConnectOfferMiniDisplay, (MiniDisplayBase), (offerAmountText, OnPressed), (), ())
};
