/*
 * Turns currency amounts into one run of rich text and colours it by whether the price can be paid
 * and is enabled. The setters store formatted amounts and flags, and RefreshVisuals rebuilds
 * colour and text from that stored state alone. A setter called with refresh off only stores, so
 * several flags can be changed before one redraw. The button component holds no price state: it
 * looks up its CurrencyText at each call and passes the work on.
 */
#include "client/ui/framework/currency/CurrencyText.h"

#include "client/common/Localization.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/store/VTCodelessIAPStoreListener.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(CurrencyText);
REGISTER_CLASS(CurrencyButton);

using GameServer::CurrencyDict;
using GameServer::CurrencyType;

void CurrencyText::MarkFields(Marks<CurrencyText>& marks)
{
    marks[&CurrencyText::m_strikethrough].EmptyByDefault();
    marks[&CurrencyText::m_priceText].EmptyByDefault();
}

Ref<Text> CurrencyText::PriceText() const
{
    // Falls back to a Text on the same object and adds one if there is none, so callers need no
    // null check.
    return m_priceText ? m_priceText : Owner()->GetOrAddComponent<Text>();
}

void CurrencyText::SetPrice(const CurrencyDict& currencies, Flag canAfford, Flag disabled, std::string_view locKey)
{
    // Amounts are stored as text in the present format. A bag with nothing but zeros leaves no
    // entries, and so an empty text.
    Amounts amounts;
    for (const auto& [key, amount] : currencies)
        if (amount != 0)
            amounts.Add(key, ToText(amount, m_format));
    SetPriceInner(std::move(amounts), canAfford, disabled, locKey);
}

void CurrencyText::SetPrice(CurrencyType type, int64_t price, Flag canAfford, Flag disabled, std::string_view locKey)
{
    // Unlike in a bag, a price of 0 keeps its entry here.
    SetPrice(type, ToText(price, m_format), canAfford, disabled, locKey);
}

void CurrencyText::SetPrice(CurrencyType type, std::string_view priceText, Flag canAfford, Flag disabled,
                            std::string_view locKey)
{
    SetPriceInner({{EnumName(type), std::string(priceText)}}, canAfford, disabled, locKey);
}

void CurrencyText::SetPriceInner(Amounts amounts, Flag canAfford, Flag disabled, std::string_view locKey)
{
    m_currencies = std::move(amounts);
    // An omitted key clears the former one, whereas omitted flags keep their state.
    m_locKey = locKey;
    // Undoes an earlier ShowCurrencySprite(false), so hiding the icons has to come after setting
    // the price.
    m_showSprites = true;
    // The flag is stored inverted, hence the two negations: with funds short and no argument,
    // value_or gives false and the result is true again.
    m_insufficentFunds = !canAfford.value_or(!m_insufficentFunds);
    m_disabled = disabled.value_or(m_disabled);
    RefreshVisuals();
}

void CurrencyText::SetIAPPrice(std::string_view price, Flag disabled)
{
    m_currencies = {{"", std::string(price)}};
    m_showSprites = false;
    m_insufficentFunds = false;
    // Left out, this means enabled; SetPrice would keep the former state instead.
    m_disabled = disabled.value_or(false);
    RefreshVisuals();
}

void CurrencyText::SetIAPPrice(const GameServer::IAPFunctions::IAPProduct& product)
{
    using Store = VTCodelessIAPStoreListener;
    // Asked first because the product is dereferenced for its price, which only a fetched one is
    // taken to have.
    const bool isListed = Store::HasFetchedProduct(product.productId);
    SetIAPPrice(isListed ? Store::GetProduct(product.productId)->metadata.localizedPriceString : "");
}

void CurrencyText::SetCanAfford(bool canAfford, bool refresh)
{
    m_insufficentFunds = !canAfford;
    if (refresh)
        RefreshVisuals();
}

void CurrencyText::SetDisabled(bool disabled, bool refresh)
{
    m_disabled = disabled;
    if (refresh)
        RefreshVisuals();
}

void CurrencyText::ShowCurrencySprite(bool show, bool refresh)
{
    m_showSprites = show;
    if (refresh)
        RefreshVisuals();
}

void CurrencyText::RefreshVisuals()
{
    const UIVisualTuning::CurrencyVisualTuning& colors = Tuning::uiVisual()->currency;
    const Color usual = m_showSprites ? colors.priceTextColor : colors.iapTextColor;
    // White leaves a colour unchanged when multiplied, so only a disabled price is dimmed. The
    // icon gets this tint alone, without the colour for missing funds.
    const Color tint = m_disabled ? colors.disabledPriceTextColor : Colors::kWhite;
    if (m_setColorFromTuning)
        PriceText()->SetColor((m_insufficentFunds ? colors.insufficentPriceTextColor : usual) * tint);

    std::string text;
    for (const auto& [key, amount] : m_currencies) {
        // An entry without a key gets no icon, even while sprites are switched on.
        const std::string part = m_showSprites && !key.empty() ? WithIcon(key, amount, tint) : amount;
        text += m_locKey.empty() ? part : Format(Localization::Get(m_locKey), part);
    }
    PriceText()->SetText(text);
}

std::string CurrencyText::WithIcon(const std::string& currencyKey, const std::string& amount, Color tint) const
{
    // With icons on the left, the leading space parts this icon from the amount before it.
    const std::string icon = Format(" <sprite name=Currency{0} color=#{1}>", currencyKey, tint.ToHex());
    return m_currencyIconOnLeft ? icon + " " + amount : amount + " " + icon;
}

void CurrencyText::Clear()
{
    // Only the drawn text goes; the amounts stay stored, and the next RefreshVisuals writes them
    // again.
    PriceText()->SetText(" ");
}

void CurrencyText::UpdatePreferredSizeDelta()
{
    // Measures the text as it stands, so call this after the price has been set and drawn.
    const Ref<Text> text = PriceText();
    text->GetRectTransform()->SetSizeDelta(text->PreferredSizeOf(text->GetText()));
}

void CurrencyText::ShowStrikethrough(bool show)
{
    if (m_strikethrough)
        m_strikethrough->SetActive(show);
}

Ref<CurrencyText> CurrencyButton::PriceText() const
{
    // Inactive children count too, so a price can be set before its label is shown.
    return Owner()->GetComponentInChildren<CurrencyText>(Inactive::Include);
}

void CurrencyButton::SetPrice(const CurrencyDict& currencies, Flag canAfford, Flag disabled, std::string_view locKey)
{
    PriceText()->SetPrice(currencies, canAfford, disabled, locKey);
}

void CurrencyButton::SetPrice(CurrencyType type, int64_t price, Flag canAfford, Flag disabled, std::string_view locKey)
{
    PriceText()->SetPrice(type, price, canAfford, disabled, locKey);
}

void CurrencyButton::SetDisabled(bool disabled, bool refresh)
{
    PriceText()->SetDisabled(disabled, refresh);
    SetButtonInteractable(!disabled);
}

void CurrencyButton::SetButtonInteractable(bool interactable)
{
    GetComponent<Button>()->SetInteractable(interactable);
}
