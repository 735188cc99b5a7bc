#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/progress/PrizeDisplay.h"
#include "client/ui/crates/reveal/CoinRewardPopupScreen.h"
#include "client/ui/crates/reveal/TokenConvertPopupScreen.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/store/RefillEnergyPopup.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/base/Strings.h"
#include "engine/text/Text.h"
#include "tests/support/Balance.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

namespace {

using namespace GameServer;
using namespace testing;
using engine::Ref;

struct RewardPopups : Test, GameStage {
    using GameStage::Run;

    RewardPopups()
        : GameStage(Player::Calm)
    {}

    static void Give(const char* currency, int64_t amount)
    {
        RulesStage::Do("Debug_GrantCurrency", currency, std::to_string(amount));
    }
    static int Duplicates(const char* card) { return State()->Cards().GetCardDuplicateCount(card); }
    static int Room(const char* card) { return State()->Cards().GetCardMaxDuplicatesAvailable(card, true); }

    static int64_t Shown(Ref<CurrencyHeaderWidget> counter)
    {
        return std::stoll(
            Replace(counter->Owner()->FindChild("currencyText")->GetComponent<Text>()->GetText(), ",", ""));
    }

    bool OfferTokens()
    {
        return TokenConvertPopupScreen::AttemptToShowTokenConversion(State(), {},
                                                                     [this](const auto&, const auto&) { ++ends; });
    }

    int ends = 0;
};

TEST_F(RewardPopups, CurrenciesTakeTurnsAndCountUpOnlyAfterTheirPopups)
{
    const auto coins = HeaderPanelWidget::GetCoinsWidget(), gems = HeaderPanelWidget::GetGemsWidget();
    Give("Regular", 70);
    Give("Premium", 13);
    CoinRewardPopupScreen::Show(70, coins);
    CoinRewardPopupScreen::Show(13, gems);
    CoinRewardPopupScreen::SetOnCloseAction([&] { ends += Shown(gems) == Balance("Premium"); });

    See("70");
    Run(2);
    EXPECT_EQ(Shown(coins), Balance("Regular") - 70);
    Tap("Collect");
    See("13");
    Run(2);
    EXPECT_EQ(Shown(coins), Balance("Regular"));
    EXPECT_EQ(Shown(gems), Balance("Premium") - 13);
    EXPECT_EQ(ends, 0);

    PressBack();
    Run(2);
    SeeNo("Collect");
    EXPECT_EQ(ends, 1);
}

TEST_F(RewardPopups, TokensArePlacedByHandAndThenThoseOfTheNextRarity)
{
    for (const char* card : {"Pitcher1", "Catcher1", "Pitcher3"})
        RulesStage::Do("Debug_GrantCards", card, 1);
    Give("RookieToken", 4);
    Give("ProToken", 2);
    const int rookies = Duplicates("Pitcher1") + Duplicates("Catcher1"), pros = Duplicates("Pitcher3");
    ASSERT_TRUE(OfferTokens());
    const auto rows = TokenConvertPopupScreen::Instance()->Owner()->GetComponentsInChildren<TokenExchangeWidget>();

    // A card whose tokens are taken back must not spoil the exchange.
    rows.at(0)->OnAddPressed();
    rows.at(0)->OnSubPressed();
    rows.at(1)->OnSelect();
    Tap("+3");
    EXPECT_FALSE(CanTap("Apply"));
    PressBack();
    Tap("#addButton");
    Tap("Apply");
    EXPECT_EQ(Duplicates("Pitcher1") + Duplicates("Catcher1"), rookies + 4);

    See("Pro Tokens");
    EXPECT_EQ(ends, 0);
    Tap("Surprise Me");
    SeeNo("Surprise Me");
    EXPECT_EQ(Duplicates("Pitcher3"), pros + 2);
    EXPECT_EQ(ends, 1);
}

TEST_F(RewardPopups, TokensThatNoCardCanTakeAreKept)
{
    Give("LegendaryToken", 5);
    EXPECT_FALSE(OfferTokens());

    RulesStage::Do("Debug_GrantCards", "Pitcher7", 1);
    RulesStage::Do("Debug_GrantCards", "Pitcher7", Room("Pitcher7") - 4);
    ASSERT_TRUE(OfferTokens());
    Tap("Surprise Me");
    SeeNo("Surprise Me");
    EXPECT_EQ(Room("Pitcher7"), 0);
    EXPECT_EQ(Balance("LegendaryToken"), 1);
    EXPECT_EQ(ends, 1);
}

TEST_F(RewardPopups, EnergyIsSoldOnlyToThoseWhoCanPay)
{
    const auto refill = State()->Energy().EnergyConversionData();
    Give("Premium", refill.At("cost"));
    const int64_t gems = Balance("Premium"), energy = Balance("Energy");
    RefillEnergyPopup::Show();
    Tap("#energyBuyButton");
    EXPECT_EQ(Balance("Premium"), gems - refill.At("cost"));
    EXPECT_EQ(Balance("Energy"), energy + refill.At("count"));
    Run(4);

    // The gems go while the popup is open.
    Give("Premium", refill.At("cost"));
    RefillEnergyPopup::Show();
    Give("Premium", -Balance("Premium"));
    Tap("#energyBuyButton");
    See("You have not been charged");
    Tap("OK");
    TakeErrors();

    RefillEnergyPopup::Show();
    Tap("#energyBuyButton");
    See("You don't have enough gems");
    EXPECT_EQ(Balance("Energy"), energy + refill.At("count"));
}

TEST_F(RewardPopups, OnePointOfEnergyIsNotCalledFull)
{
    RulesStage::Do("DEBUG_RemoveEnergy");
    HeaderPanelWidget::ResetEnergy();
    RefillEnergyPopup::Show();
    Wait(TimeSpan::FromSeconds(297));
    See("in 00:00:");
    EXPECT_FALSE(RunUntil([&] { return Sees("Your energy is full"); }, 5));
    See("in 00:04:");
    EXPECT_EQ(Balance("Energy"), 1);
}

TEST_F(RewardPopups, APrizeDisplayShowsTheFirstPrizeAlone)
{
    const Ref<SceneObject> object = Instantiate(Resources::Find<SceneObject>("Prize"));
    const Ref<PrizeDisplay> prize = object->GetComponent<PrizeDisplay>();
    const auto shown = [&] {
        std::string parts;
        for (const Ref<SceneObject>& part : object->Children())
            if (part->IsActiveSelf())
                parts += part == prize->AmountText()->Owner() ? prize->AmountText()->GetText() : part->Name() + " ";
        return parts;
    };
    const std::pair<PrizeDisplay::LoginRewards, const char*> cases[] = {
        {{.BatRewards = {{"maple_bat", 2}}, .Currency = {{"Regular", 5}}}, "batIcon X2"},
        {{.Currency = {{"Regular", 5}}, .EmoteRewards = {"emoji_bear_sad"}}, "emoteDisplay "},
        {{.HomeRunRewards = {"homerun_fireworks"}, .SalaryCapIncrease = 2}, "homeRunIcon "},
        {{.Currency = {{"Energy", 1}, {"Premium", 9}}, .Boosts = {{"iron_wall", 3}}}, "gemDisplay X9"},
        {{.Boosts = {{"iron_wall", 3}}}, "boostImage X3"},
        {{.CrateKey = "bronze"}, "cardPackImage "},
    };
    for (const auto& [rewards, parts] : cases) {
        prize->Setup(rewards, State());
        EXPECT_EQ(shown(), parts);
    }

    EXPECT_TRUE(prize->Setup(GachaItemType::Tokens, "PremiumToken", State(), 4, true, "+{0}"));
    EXPECT_FALSE(prize->Setup(GachaItemType::Equipment, "helmet_canvas", State(), 1, true, "{0}"));
    EXPECT_EQ(shown(), "premiumTokenDisplay +4");
    EXPECT_THROW(prize->Setup(GachaItemType::Currency, "Fame", State(), 1, true, "{0}"), ArgumentError);
    EXPECT_THROW(prize->Setup(PrizeDisplay::LoginRewards(), State()), Error);
    EXPECT_THROW(prize->SetupFromPendingReward(PendingReward{.currency = {{"ProToken", 1}}}), Error);
}

} // namespace
