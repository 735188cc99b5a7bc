#include "client/ui/framework/visuals/UIVisualTuning.h"

#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/render/Sprite.h"

REGISTER_CLASS(UIVisualTuning);

using Currencies = UIVisualTuning::CurrencyVisualTuning;
using Rarities = UIVisualTuning::RarityVisualTuning;

void UIVisualTuning::OnLoaded()
{
    currency.orderedCurrencies.Clear();
    for (const Currencies::CurrencyVisualData& row : currency.currencies)
        currency.orderedCurrencies.Add(EnumName(row.currencyType), &row);

    rarity.orderedRarity.Clear();
    for (const Rarities::RarityVisualData& row : rarity.rarities)
        rarity.orderedRarity.Add(static_cast<int>(row.rarity), &row);
}

const Currencies::CurrencyVisualData& Currencies::GetVisualData(const std::string& currencyKey) const
{
    return *orderedCurrencies.At(currencyKey);
}

Ref<Sprite> Currencies::GetCurrencySprite(const std::string& currencyKey) const
{
    return GetVisualData(currencyKey).sprite;
}

Ref<Sprite> Currencies::GetCurrencyCardSprite(const std::string& currencyKey) const
{
    return GetVisualData(currencyKey).cardSprite;
}

const std::string& Currencies::GetCurrencyLocId(const std::string& currencyKey) const
{
    return GetVisualData(currencyKey).LocId;
}

std::string Rarities::GetRarityTitle(Rarity rarity) const
{
    return Translations::Text(GetVisualData(rarity).LocTitle);
}

std::string Rarities::GetRarityTokenTitle(Rarity rarity) const
{
    return Translations::Text(GetVisualData(rarity).tokenLocTitle);
}
