#pragma once

#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/ui/framework/ILockHeader.h"
#include "client/ui/store/Purchases.h"

class BallTrailEffectDisplayWidget;
class CardPackContents;
class CardPackImageWidget;
class ItemPanel;
class PackShowcase;
class PerksInfoWidget;
class PurchasePopupScreenAdjacentArrows;

// Shows one item of the store with its price, and sells it.
class ConfirmPurchasePopupScreen : public GamePopup<ConfirmPurchasePopupScreen>, public ILockHeader {
public:
    using Key = const std::string&;
    // The position is the buy button's.
    using IAPCallback = Callback<Key, const Purchases::IAPResult&, Vector3>;
    using CoinCallback = Callback<Key, const Purchases::Conversion&, Vector3>;
    using CrateCallback = Callback<Key, const Purchases::Rewards&>;
    using OptionCallback = Callback<Key, int /*optionIndex*/, const GameServer::Purchase&>;

    // Opens nothing for a product that the platform's store has not fetched.
    static void ShowIAP(const Purchases::IAPProduct&, std::optional<GameServer::CurrencyType>);
    static void ShowCoin(Key);
    static void ShowEventTokens(Key);
    static void ShowPremiumTokens(Key);
    static void ShowCrate(Key);
    static void ShowBats(Key, int optionIndex);
    // The rules sell jerseys only by the first option.
    static void ShowJerseys(Key, int optionIndex);
    static void ShowCosmetics(GameServer::CosmeticType, Key, int optionIndex);

    // Each stays until it is replaced, and comes only for a purchase that was made, once the popup has closed.
    static void SetSuccessIAPCallback(IAPCallback callback) { EnsureInstance()->m_iapCallback = callback; }
    static void SetSucessfullCoinCallback(CoinCallback callback) { EnsureInstance()->m_coinCallback = callback; }
    static void SetSucessfullCrateCallback(CrateCallback callback) { EnsureInstance()->m_crateCallback = callback; }
    static void SetSucessfullBatsCallback(OptionCallback callback) { EnsureInstance()->m_batsCallback = callback; }
    static void SetSucessfullJerseysCallback(OptionCallback callback)
    {
        EnsureInstance()->m_jerseysCallback = callback;
    }
    static void SetSucessfullCosmeticsCallback(OptionCallback callback)
    {
        EnsureInstance()->m_cosmeticsCallback = callback;
    }

    void OnBuyButtonPressed();
    void OnBackPressed() override;
    void OnCloseButtonClicked() override { OnBackPressed(); }

private:
    // The three kinds of pack that are converted from gems are all a COIN.
    enum class PurchaseType { IAP, COIN, CRATE, BATS, JERSEYS, COSMETICS };

    static Ref<ConfirmPurchasePopupScreen> EnsureInstance() { return Instance() ? Instance() : GetInstance(); }
    static Ref<ConfirmPurchasePopupScreen> OpenFor(PurchaseType, Key, int optionIndex = 0);
    static Ref<PurchasePopupScreenAdjacentArrows> ShowConversion(Key);

    void Populate();
    void ShowTexts(const std::string& titleLoc, const std::string& descriptionLoc);
    void PopulateCrate();
    void PopulateCosmetic();
    void UpdateCallout();

    void OnUpdate() override;
    GameServer::CurrencyDict ItemCost() const;

    void BuyForMoney();
    void OnGameStorePurchase();
    void BuyCrate();
    void BuyConversion();
    void Finish(const GameServer::Purchase&, void (*report)(const GameServer::Purchase&), const OptionCallback&);
    Routine CloseAfterPreview();
    void OnClose() override;

    Ref<Transform> m_dialogPanel;
    Ref<Text> m_titleText;
    Ref<Text> m_descriptionText;
    Ref<CurrencyButton> m_buyButton;
    Ref<Graphic> m_buyButtonFace;
    Ref<PackShowcase> m_showcase;
    Ref<BallTrailEffectDisplayWidget> m_ballTrailEffectDisplay;
    Ref<PurchasePopupScreenAdjacentArrows> m_adjacentArrows;
    Ref<Transform> m_calloutLocation;
    Color m_moneyColor;
    Color m_currencyColor;

    // What only a crate shows.
    Ref<SceneObject> m_crateDisplay;
    Ref<CardPackImageWidget> m_packImage;
    Ref<CardPackContents> m_cardPackContents;
    Ref<PerksInfoWidget> m_perksInfoWidget;
    Ref<SceneObject> m_guaranteeLegendaryContainer;
    Ref<Text> m_guaranteeLegendaryCountText;
    Ref<SceneObject> m_tokenContainer;
    Ref<ItemPanel> m_guaranteedTokens;
    Ref<ItemPanel> m_chanceOfTokens;

    PurchaseType m_purchaseType = PurchaseType::IAP;
    // For all but a purchase with money it has only its key.
    Purchases::IAPProduct m_iapProduct;
    int m_optionIndex = 0;
    GameServer::CosmeticType m_cosmeticType{};
    RoutineHandle m_closing;

    IAPCallback m_iapCallback;
    CoinCallback m_coinCallback;
    CrateCallback m_crateCallback;
    OptionCallback m_batsCallback;
    OptionCallback m_jerseysCallback;
    OptionCallback m_cosmeticsCallback;

    BOOST_DESCRIBE_CLASS(ConfirmPurchasePopupScreen, (GamePopup), (OnBuyButtonPressed), (),
                         (m_dialogPanel, m_titleText, m_descriptionText, m_buyButton, m_buyButtonFace, m_showcase,
                          m_ballTrailEffectDisplay, m_adjacentArrows, m_calloutLocation, m_moneyColor, m_currencyColor,
                          m_crateDisplay, m_packImage, m_cardPackContents, m_perksInfoWidget,
                          m_guaranteeLegendaryContainer, m_guaranteeLegendaryCountText, m_tokenContainer,
                          m_guaranteedTokens, m_chanceOfTokens))
};
