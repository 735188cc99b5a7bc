#pragma once

#include "client/rules/core/CurrencyDict.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/ui/framework/ILockHeader.h"

class BallTrailEffectDisplayWidget;
class CurrencyButton;
class DynamicImage;
class OverrideShader;
class PurchasePopupScreenAdjacentArrows;

// Plays a ball trail of the store's offers on the demo field, and sells it.
class BallTrailEffectPurchaseScreen : public GamePopup<BallTrailEffectPurchaseScreen>, public ILockHeader {
public:
    using CosmeticType = GameServer::CosmeticType;

    static void Show(CosmeticType, const std::string& productId, int optionIndex);
    // All three are ignored while the field is being unloaded.
    void UnloadAndOpen(CosmeticType, const std::string& productId, int optionIndex);
    void OnBuyButtonPressed();
    void OnBackPressed() override;

    void OnCloseButtonClicked() override { OnBackPressed(); }
    void OnOkButtonClicked() override {}

private:
    void OnUpdate() override;
    void OnClose() override;

    void Populate();
    // The offers may have turned over behind it, and its place hold the next trail.
    bool IsStillOffered() const;
    bool CloseIfUnavailable();
    void UpdatePrice();
    void Purchase();
    void UnloadThen(const Callback<>& next);
    Routine Unload(Callback<> next);

    Ref<RectTransform> m_dialogPanel;
    Ref<Text> m_ballTrailNameText;
    Ref<CurrencyButton> m_buyButton;
    Ref<DynamicImage> m_cosmeticIcon;
    Ref<BallTrailEffectDisplayWidget> m_ballTrailEffectDisplay;
    Ref<OverrideShader> m_soldOutShader;
    Ref<PurchasePopupScreenAdjacentArrows> m_arrowButtons;

    std::string m_productId;
    int m_optionIndex = 0;
    CosmeticType m_cosmeticType = CosmeticType::BallTrails;
    GameServer::CurrencyDict m_itemCost;
    RoutineHandle m_closing;
    bool m_alreadyPurchased = false;

    BOOST_DESCRIBE_CLASS(BallTrailEffectPurchaseScreen, (GamePopup), (OnBuyButtonPressed), (),
                         (m_dialogPanel, m_ballTrailNameText, m_buyButton, m_cosmeticIcon, m_ballTrailEffectDisplay,
                          m_soldOutShader, m_arrowButtons))
};
