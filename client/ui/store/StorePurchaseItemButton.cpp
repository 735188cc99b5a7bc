#include "client/ui/store/StorePurchaseItemButton.h"

#include "client/common/Localization.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(StorePurchaseItemButton);

namespace {

void Write(Ref<Text> label, const std::string& text, bool show = true)
{
    if (!label)
        return;
    label->SetText(text);
    label->Owner()->SetActive(show);
}

} // namespace

void StorePurchaseItemButton::MarkFields(Marks<StorePurchaseItemButton>& marks)
{
    using Self = StorePurchaseItemButton;
    const auto optional = [&](auto... parts) { (marks[parts].EmptyByDefault(), ...); };
    optional(&Self::titleText, &Self::batTitleText, &Self::rewardText, &Self::baseRewardText, &Self::badgeText,
             &Self::bonusText, &Self::currencyButton, &Self::crateIcon, &Self::currencyIcon, &Self::batIcon,
             &Self::cosmeticIcon, &Self::rewardPanel, &Self::bonusState, &Self::bg, &Self::soldOutShader);
}

void StorePurchaseItemButton::SetBackground(BackgroundType type)
{
    const Color colors[] = {regularBackground, premiumBackground, batBackground, cosmeticBackground};
    if (bg && type != BackgroundType::EventToken)
        bg->SetColor(colors[static_cast<int>(type)]);
}

void StorePurchaseItemButton::ShowBg(bool show)
{
    if (bg)
        bg->Owner()->SetActive(show);
}

void StorePurchaseItemButton::SetVisualTuning(const std::string& visualKey)
{
    const StoreVisualTuning::StoreVisual& visual = Tuning::storeVisual()->GetVisual(visualKey);
    SetTitleText(Localization::Get(visual.titleLoc));
    SetBadgeTextId(visual.badgeLoc);
    SetCurrencyIcon(visual.icon);
}

void StorePurchaseItemButton::SetTitleText(const std::string& text)
{
    Write(titleText, text);
}

void StorePurchaseItemButton::SetBatText(const std::string& text)
{
    Write(batTitleText, text);
}

void StorePurchaseItemButton::SetBadgeTextId(const std::string& textId)
{
    SetBadgeText(textId.empty() ? "" : Localization::Get(textId));
}

void StorePurchaseItemButton::SetBadgeText(const std::string& text)
{
    if (!badgeText)
        return;
    badgeText->Owner()->Parent()->SetActive(!text.empty());
    badgeText->SetText(text);
}

void StorePurchaseItemButton::ResetIcons()
{
    for (const Ref<DynamicImage>& icon : {crateIcon, currencyIcon, batIcon, cosmeticIcon})
        if (icon)
            icon->Owner()->SetActive(false);
}

void StorePurchaseItemButton::ShowIcon(Ref<DynamicImage> icon, const std::string& spriteName)
{
    ResetIcons();
    if (!icon)
        return;
    icon->SetSpriteName(spriteName);
    icon->Owner()->SetActive(true);
}

void StorePurchaseItemButton::ShowRewardPanel(bool show)
{
    if (rewardPanel)
        rewardPanel->SetActive(show);
}

void StorePurchaseItemButton::SetRewardAmount(const std::string& text, Color color)
{
    if (!rewardText)
        return;
    rewardText->SetText(text);
    rewardText->SetColor(color);
}

void StorePurchaseItemButton::SetBaseAmount(const std::string& text)
{
    Write(baseRewardText, text, !text.empty());
}

void StorePurchaseItemButton::SetBonusState(bool hasBonus, const std::string& text)
{
    if (bonusState)
        bonusState->SetActive(hasBonus);
    Write(bonusText, text);
}

void StorePurchaseItemButton::SetPriceText(const GameServer::CurrencyDict& price)
{
    if (currencyButton)
        currencyButton->SetPrice(price);
}

void StorePurchaseItemButton::SetPriceText(GameServer::CurrencyType currency, int64_t price, bool canAfford)
{
    if (currencyButton)
        currencyButton->SetPrice(currency, price, canAfford);
}

void StorePurchaseItemButton::SetIAPPriceText(const std::string& price)
{
    if (currencyButton)
        currencyButton->SetIAPPrice(price);
}

void StorePurchaseItemButton::ShowCurrencyImage(bool show)
{
    if (currencyButton)
        currencyButton->ShowCurrencySprite(show);
}

void StorePurchaseItemButton::SetSoldoutState(bool soldout)
{
    if (soldOutShader)
        soldOutShader->ApplyOverride(soldout);
    if (soldout)
        SetIAPPriceText(Localization::Get("STORE_CARD_OFFER_NO_CARDS_REMAIN"));
}
