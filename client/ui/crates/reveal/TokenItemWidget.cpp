#include "client/ui/crates/reveal/TokenItemWidget.h"

#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Text.h"

REGISTER_CLASS(TokenItemWidget);

void TokenItemWidget::MarkFields(Marks<TokenItemWidget>& marks)
{
    marks[&TokenItemWidget::chanceText].EmptyByDefault();
}

void TokenItemWidget::Setup(GameServer::CardRarities rarity, int amount, float chance)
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
