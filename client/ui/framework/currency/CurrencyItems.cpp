/*
 * Fills currency views with a picture, an amount and a name. The three Setup and SetData variants
 * share Show, which takes the sprite from the visual tuning by currency key, and differ in how
 * they write the amount and find the name.
 */
#include "client/ui/framework/currency/CurrencyItems.h"

#include "client/common/Localization.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(CurrencyItem);
REGISTER_CLASS(CurrencyDisplayWidget);
REGISTER_CLASS(CurrencyItemWidget);
REGISTER_CLASS(GenericCurrencyItem);

void CurrencyItem::MarkFields(Marks<CurrencyItem>& marks)
{
    // Both texts may be missing from a layout, so they are tested before use.
    marks[&CurrencyItem::amountText].EmptyByDefault();
    marks[&CurrencyItem::nameText].EmptyByDefault();
}

void CurrencyItem::Show(const std::string& currencyKey, std::string_view amount, bool card)
{
    const auto& visuals = Tuning::uiVisual()->currency.GetVisualData(currencyKey);
    currencyImage->SetSprite(card ? visuals.cardSprite : visuals.sprite);
    if (amountText)
        amountText->SetText(amount);
}

void CurrencyItem::ShowTunedName(const std::string& currencyKey)
{
    if (nameText)
        nameText->SetText(Localization::Get(Tuning::uiVisual()->currency.GetCurrencyLocId(currencyKey)));
}

void CurrencyDisplayWidget::SetData(const std::string& currencyKey, int64_t currencyValue, bool isCard)
{
    Show(currencyKey, ToText(currencyValue, "N0"), isCard);
    // Builds the text id from the key, "gems" giving "CURRENCY_GEMS", where ShowTunedName takes
    // the id from the tuning.
    if (nameText)
        nameText->SetText(Localization::Get("CURRENCY_" + ToUpper(currencyKey), currencyKey));
}

void CurrencyItemWidget::Setup(GameServer::CurrencyType currencyType, int64_t amount)
{
    // Written as a gain, 50 as "+50", and with the card sprite in every case.
    Show(EnumName(currencyType), Format("+{0}", amount), true);
    ShowTunedName(EnumName(currencyType));
}

// The amount arrives as finished text and is shown as it is.
void GenericCurrencyItem::Setup(std::string_view currencyValue, const std::string& currencyKey, bool card)
{
    Show(currencyKey, currencyValue, card);
    ShowTunedName(currencyKey);
}
