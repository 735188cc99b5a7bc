#pragma once

#include "client/ui/framework/GameMenu.h"

// Everything that is for sale.
class StoreScreen : public GameMenu<StoreScreen> {
public:
    // Where it opens.
    enum class StoreSection {
        None,
        CardOffers,
        SpecialOffers,
        CosmeticDeals,
        FreePack,
        FreeStuff,
        CardPackOffers,
        BatOffers,
        EquipmentOffers,
        DailyRewardOffers,
        PremiumOffers,
        RegularOffers,
        EventPack,
        PremiumTokenOffers,
    };

    using GameMenu::Show;
    static void Show(bool playVendorVoice, StoreSection scrollSection, bool openDailyOffers);
    // Does nothing while the game is offline.
    static void AttemptShow(bool playVendorVoice, StoreSection scrollSection);
    static void OpenToSpecialOffer(bool playVendorVoice, const std::string& offerId, int offerIndex);
    static void ResetCurrentPackIndex();
    // If it is showing its items.
    static void RefreshItemsPanel();

private:
    void OnOpen() override;
    void OnRefresh() override;
    void TakeItsPage();

    BOOST_DESCRIBE_CLASS(StoreScreen, (GameMenu), (), (), ())
};
