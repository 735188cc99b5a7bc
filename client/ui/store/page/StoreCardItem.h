#pragma once

#include "client/rules/economy/StoreFunctions.h"
#include "client/ui/crates/packs/GachaItemType.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"

class BoostWidget;
class CurrencyText;
class DynamicImage;
class GachaCard;
class OverrideShader;
class PipWidget;
class ProgressSlider;

namespace engine {
class Graphic;
class ScrollView;
class Text;
template<class T>
class Marks;
} // namespace engine

// The tile of one of the store's daily items, which also sells it: the template StoreItemTile.
class StoreCardItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    using OfferData = GameServer::StoreFunctions::OfferData;
    enum class StoreItemType { PlayerCard, Bat, Glove, Helmet, Jersey, BallTrail, Boost };

    static bool IsEquipment(StoreItemType);
    // A ball trail is in none, and throws.
    static GameServer::StoreOfferGroup GroupOf(StoreItemType);

    void SetupPlayerCard(const std::string& id, const OfferData&, bool showCardCost, bool isFreeItem);
    void SetupEquipmentCard(const std::string& id, const OfferData&, StoreItemType, bool isFreeItem);
    void SetupBatCard(const std::string& id, const OfferData&, bool isFreeItem, bool isAimBat);
    void SetupBoostItemCard(const std::string& id, const OfferData&, bool isFreeItem);
    void SetupBallTrailCard(int index);
    // Throws for shoes.
    void SetupFreeItemCard(const std::string& id, const OfferData&);

    static void MarkFields(Marks<StoreCardItem>&);

    // Until the next set-up.
    void SetOnCardClickCallback(const Callback<>& action) { m_onCardClickCallback = action; }
    void SetOnPurchaseButtonClickedCallback(const Callback<>& action) { m_onPurchaseButtonClickCallback = action; }
    void SetPriceText(GameServer::CurrencyType, int64_t price, bool canAfford, bool disabled);
    void SetIAPPriceText(const std::string& price);
    // The text's parent is the badge, which an empty text hides.
    void SetBadgeTextId(const std::string& textId);
    void SetBadgeText(const std::string&);
    void SetBonusState(bool hasBonus, const std::string& bonusStr);
    // The stock goes with it.
    void ShowPurchaseButton(bool show) { m_purchaseContainer->SetActive(show); }
    void ShowItemPurchasePopup() const;

    const std::string& ItemID() const { return m_itemID; }
    GachaItemType GetGachaItemType() const;
    // More of it would improve nothing.
    bool IsMaxPurchased() const;
    // Of equipment: the player has all the copies that it can use.
    bool MaxDuplicates() const { return m_maxDuplicates; }
    // True once each time that it has come wholly into view.
    bool IsNowVisible(const ScrollView&);
    // Whether any corner is in view.
    bool IsVisible(const ScrollView&) const;

    void OnCardClickClicked() { Callback<>{m_onCardClickCallback}(); }
    void OnPurchaseButtonClicked() { Callback<>{m_onPurchaseButtonClickCallback}(); }
    void OnClaimButtonClicked();
    void OnRewardVideoClaimButtonClicked();

private:
    void OnEnable() override { m_visible = false; }

    void SetupCardType(const std::string& id, StoreItemType, const OfferData&, bool isFreeItem, bool isAimBat = false);
    void SetupWithCardData();
    void SetSoldoutState(bool soldout);
    void UpdateProgressBar(int64_t owned, int64_t required, int64_t requiredForMax);
    void ShowDetails();
    void AskToBuy();
    Callback<> PurchaseAction() const;
    bool TakeClaimTap();

    Ref<SceneObject> m_purchaseContainer, m_buyButton, m_claimButton, m_freeItemTimerContainer,
        m_rewardVideoClaimButton;
    Ref<CurrencyText> m_currencyText;
    Ref<PipWidget> m_pipWidget;
    // In the colour of the item's rarity.
    Ref<Graphic> m_window;
    Color m_plainColor;
    Ref<GachaCard> m_gachaCard;
    Ref<ProgressSlider> m_progressBar;
    Ref<SceneObject> m_newBannerImage, m_playerCardCostContainer;
    Ref<Text> m_quantityText, m_inStockText, m_playerCardCostText;
    Ref<SceneObject> m_ballTrailContainer, m_ballTrailBadgeContainer, m_ownedCheckmark;
    Ref<DynamicImage> m_ballTrailImage;
    Ref<Text> m_ballTrailTitle, m_ballTrailBadgeText;
    Ref<SceneObject> m_boostContainer;
    Ref<BoostWidget> m_boostWidget;
    Ref<Text> m_boostTitle;
    std::vector<Ref<OverrideShader>> m_soldOutShaders;
    Ref<Text> m_badgeText, m_bonusText;
    Ref<SceneObject> m_bonusState;

    std::string m_itemID;
    StoreItemType m_itemType = StoreItemType::PlayerCard;
    // A ball trail has only its cost here.
    OfferData m_offerData;
    int m_ballTrailIndex = 0;
    bool m_isFreeItem = false;
    bool m_isAimBat = false;
    bool m_isSoldOut = false;
    bool m_maxDuplicates = false;
    bool m_visible = false;
    int64_t m_claimFrame = -1;
    Callback<> m_onCardClickCallback;
    Callback<> m_onPurchaseButtonClickCallback;

    BOOST_DESCRIBE_CLASS(
        StoreCardItem, (Component),
        (OnCardClickClicked, OnPurchaseButtonClicked, OnClaimButtonClicked, OnRewardVideoClaimButtonClicked), (),
        (m_purchaseContainer, m_buyButton, m_claimButton, m_freeItemTimerContainer, m_rewardVideoClaimButton,
         m_currencyText, m_pipWidget, m_window, m_plainColor, m_gachaCard, m_progressBar, m_newBannerImage,
         m_playerCardCostContainer, m_quantityText, m_inStockText, m_playerCardCostText, m_ballTrailContainer,
         m_ballTrailBadgeContainer, m_ownedCheckmark, m_ballTrailImage, m_ballTrailTitle, m_ballTrailBadgeText,
         m_boostContainer, m_boostWidget, m_boostTitle, m_soldOutShaders, m_badgeText, m_bonusText, m_bonusState))
};
