/*
 * Checks how prices and amounts appear on labels, buttons and tiles. Each test builds a widget
 * from a template on the canvas of WidgetTest, sets values through its methods, and compares the
 * resulting text, colours and sprites with the tuning tables. The icons are part of the label's
 * text, so a single string shows both the amounts and their order.
 */
#include "client/rules/core/CurrencyDict.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/currency/CurrencyItems.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/controls/Button.h"
#include "engine/localisation/Translations.h"
#include "engine/render/Sprite.h"
#include "engine/text/Markup.h"
#include "engine/ui/Image.h"
#include "tests/client/ui/framework/WidgetTest.h"

namespace {

using GameServer::CurrencyDict;
using GameServer::CurrencyType;

// The tables are loaded after the base class has set up the stage with the shipped content they
// come from.
class Prices : public WidgetTest {
protected:
    Prices() { Tuning::Init(); }
};

TEST_F(Prices, EveryAmountThatIsNotZeroStandsBesideItsIcon)
{
    const auto price = Show<CurrencyText>(R"({"look": "Label", "CurrencyText": {}})");
    const auto text = price->GetComponent<Text>();
    // The amounts appear in an order of their own and not in that of the input: Premium comes
    // before Regular. The zero for Trophy leaves no trace, and a price of nothing but zeros gives
    // an empty text.
    price->SetPrice(CurrencyDict{{"Regular", 1234567}, {"Trophy", 0}, {"Premium", 5}});
    EXPECT_EQ(text->GetText(), "5  <sprite name=CurrencyPremium color=#FFFFFFFF>"
                               "1,234,567  <sprite name=CurrencyRegular color=#FFFFFFFF>");
    // Looks at the laid out text as well, where the icon counts as a character. This proves that
    // the sprite name was resolved and not just written down.
    EXPECT_EQ(text->GetLayout().characters.back().sprite->Name(), "CurrencyRegular");
    price->SetPrice(CurrencyDict{{"Regular", 0}});
    EXPECT_EQ(text->GetText(), "");

    // A price may also be ready-made text. It takes the place of {0} in the translation, and
    // without the icon nothing follows it.
    Translations::ReplaceTable("Key,English [en]\nENTER,Enter for {0}\n");
    price->SetPrice(CurrencyType::Regular, "12.5K", {}, {}, "ENTER");
    price->ShowCurrencySprite(false);
    EXPECT_EQ(text->GetText(), "Enter for 12.5K");
}

TEST_F(Prices, AFlagStaysUntilItIsGivenAgainOrThePriceIsInMoney)
{
    const auto button = Show<CurrencyButton>(R"({"template": "PriceButton"})");
    const auto text = button->PriceText()->GetComponent<Text>();
    const auto& colors = Tuning::uiVisual()->currency;

    button->SetCanAfford(false);
    // The price is set without saying whether it can be afforded, so the earlier answer has to
    // stay in force.
    button->SetPrice(CurrencyType::Premium, 80);
    EXPECT_EQ(text->GetColor(), colors.insufficentPriceTextColor);
    EXPECT_FALSE(button->CanPurchaseItem());

    button->SetDisabled(true);
    // Both states show at once, because their colours are multiplied.
    EXPECT_EQ(text->GetColor(), colors.insufficentPriceTextColor * colors.disabledPriceTextColor);
    EXPECT_FALSE(button->GetComponent<Button>()->IsInteractable());
    // Even with true passed along with the price, the button stays blocked, because it is still
    // disabled.
    button->SetPrice(CurrencyType::Premium, 80, true);
    EXPECT_FALSE(button->CanPurchaseItem());

    // A price in real money does not depend on the player's balance and clears both flags.
    button->SetIAPPrice("$4.99");
    EXPECT_EQ(text->GetText(), "$4.99");
    EXPECT_TRUE(button->CanPurchaseItem());
}

TEST_F(Prices, EveryCurrencyHasItsNameAndPictures)
{
    const auto gain = Show<CurrencyItemWidget>(R"({"template": "CurrencyTile", "CurrencyItemWidget": {}})");
    gain->Setup(CurrencyType::Premium, 20);
    EXPECT_EQ(gain->nameText->GetText() + gain->amountText->GetText(), "Gems+20");
    EXPECT_EQ(gain->currencyImage->GetSprite()->Name(), "gems_small");

    const auto display = Show<CurrencyDisplayWidget>(R"({"template": "CurrencyTile", "CurrencyDisplayWidget": {}})");
    // Going through the keys of the table covers every currency listed there. Premium, for
    // example, must show the sprite CurrencyPremium.
    for (const std::string& key : Tuning::uiVisual()->currency.orderedCurrencies.Keys()) {
        display->SetData(key, 1, false);
        EXPECT_EQ(display->currencyImage->GetSprite()->Name(), "Currency" + key);
    }
}

} // namespace
