#include "client/ui/crates/reveal/TokenItemWidget.h"

#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Text.h"

REGISTER_CLASS(TokenItemWidget);

using namespace GameServer;

namespace {

std::vector<CrateTuningData::ChanceTokenData> ChanceTokensOf(const std::string& crateKey)
{
    if (crateKey.empty())
        return {};
    return gamestate()->Crates().GetChanceTokens(crateKey);
}

} // namespace

void TokenItemWidget::MarkFields(Marks<TokenItemWidget>& marks)
{
    marks[&TokenItemWidget::chanceText].EmptyByDefault();
}

void TokenItemWidget::Setup(CardRarities rarity, int amount, float chance)
{
    nameText->SetText(Tuning::uiVisual()->rarity.GetRarityTokenTitle(rarity));
    rarityTokenImage->SetSpriteName(Tuning::uiVisual()->rarity.GetRarityTokenSprite(rarity));
    SetCount(amount);
    SetChanceText(chance);
}

void TokenItemWidget::SetCount(int amount)
{
    countText->SetText(Format(amount > 0 ? "+{0}" : "{0}", amount));
}

void TokenItemWidget::SetChanceText(float chance)
{
    if (!chanceText)
        return;
    const int percent = RoundDown(chance * 100);
    chanceText->SetText(Format(Translations::Text("UP_TO_LABEL"), percent >= 1 ? Format("{0}%", percent) : ""));
}

bool PopulateChanceTokens(ItemPanel& panel, const std::string& crateKey, bool withChances)
{
    const auto tokens = ChanceTokensOf(crateKey);
    panel.Populate(tokens, [&](const CrateTuningData::ChanceTokenData& token, Ref<SceneObject> row) {
        const CardRarities rarity = CurrencyFunctions::GetRarityForToken(ParseEnum<CurrencyType>(token.Token));
        row->GetComponent<TokenItemWidget>()->Setup(rarity, At(token.Grant, 1),
                                                    withChances ? static_cast<float>(token.Chance) : 0);
    });
    return !tokens.empty();
}

bool PopulateTokens(ItemPanel& guaranteed, ItemPanel& byChance, const std::string& crateKey)
{
    CurrencyDict rewards;
    if (!crateKey.empty())
        gamestate()->Crates().GetCrateTokenGuaranteedReward(crateKey, rewards);
    const auto amountOf = [&](CurrencyType token) { return static_cast<int>(rewards.ValueOr(token, 0)); };
    std::vector<CurrencyType> tokens;
    std::ranges::copy_if(kCardTokens, std::back_inserter(tokens),
                         [&](CurrencyType token) { return amountOf(token) > 0; });
    guaranteed.Populate(tokens, [&](CurrencyType token, Ref<SceneObject> row) {
        row->GetComponent<TokenItemWidget>()->Setup(CurrencyFunctions::GetRarityForToken(token), amountOf(token), 0);
    });

    const bool hasChanceTokens = PopulateChanceTokens(byChance, crateKey, false);
    guaranteed.Owner()->SetActive(!tokens.empty());
    byChance.Owner()->SetActive(hasChanceTokens);
    return !tokens.empty() || hasChanceTokens;
}
