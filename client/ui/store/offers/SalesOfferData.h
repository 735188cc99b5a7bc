#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"
#include "engine/core/SceneObject.h"

// How an offer looks: the asset that is named by its visual key.
class SalesOfferData : public Asset {
public:
    // Each is the name of a dialog's template.
    enum class TemplateType {
        SAO_BAT,
        SAO_LEGENDARY_PLAYER,
        SAO_PREMIUM_BUNDLE,
        SAO_STADIUM,
        SAO_MULTI_DAY,
        SAO_SEASON_PASS,
        SAO_MULTI_OFFER,
        SAO_TRIPLE_OFFER,
        SAO_BANK,
        SAO_MULTI_OFFER_NEW,
        SAO_GENERIC,
        SAO_MULTI_BUY_ALL_OFFER,
        SAO_TICKET_OFFER,
        SAO_PREMIUM_BUNDLE_NEW,
    };
    BOOST_DESCRIBE_NESTED_ENUM(TemplateType, SAO_BAT, SAO_LEGENDARY_PLAYER, SAO_PREMIUM_BUNDLE, SAO_STADIUM,
                               SAO_MULTI_DAY, SAO_SEASON_PASS, SAO_MULTI_OFFER, SAO_TRIPLE_OFFER, SAO_BANK,
                               SAO_MULTI_OFFER_NEW, SAO_GENERIC, SAO_MULTI_BUY_ALL_OFFER, SAO_TICKET_OFFER,
                               SAO_PREMIUM_BUNDLE_NEW)

    // Stands for the offer's primary index.
    static constexpr int kPrimaryIndex = -1;

    // One that is missing is logged, and the answer is empty.
    static Ref<SalesOfferData> Of(const std::string& offerId, int offerIndex);

    // Its root carries an IAPSpecialOfferDialog.
    Ref<SceneObject> DialogTemplate() const;

    // Names of sprites. Each may be empty.
    std::string TitleImage;
    std::string HubTitleImage;
    std::string BannerImage;
    TemplateType PopupTemplateType = TemplateType::SAO_BAT;

private:
    BOOST_DESCRIBE_CLASS(SalesOfferData, (Asset), (TitleImage, HubTitleImage, BannerImage, PopupTemplateType), (), ())
};

class SeasonPassOfferData : public SalesOfferData {
public:
    std::string BorderImage;
    std::string BackgroundImage;

private:
    BOOST_DESCRIBE_CLASS(SeasonPassOfferData, (SalesOfferData), (BorderImage, BackgroundImage), (), ())
};
