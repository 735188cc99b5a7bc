#include "client/rules/economy/CurrencyFunctions.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

TEST(Currency, AffordsWhatTheBalanceCoversInEveryCurrency)
{
    RulesStage player;
    const CurrencyFunctions currency = player.api.Currency();
    player.Do("Debug_GrantCurrency", "EventToken ProToken", "5000000000 3");
    const CurrencyDict all{{"EventToken", 5'000'000'000}, {"ProToken", 3}};
    const CurrencyDict tooMuch{{"EventToken", 1}, {"ProToken", 4}};
    const std::vector questions{
        ASK(currency.GetBalance("EventToken"), "5000000000", "0"),
        ASK(currency.GetCopyOfBalance().ValueOr("EventToken", -1), "5000000000", "-1"),
        ASK(currency.CanAfford(all), "true", "false"),
        ASK(currency.CanAfford(tooMuch), "false"),
        ASK(currency.CanAfford(CurrencyDict()), "true"),
        ASK(currency.CanAfford("Event1", 0), "true"),
        ASK(currency.CanAfford(std::pair(CurrencyType::ProToken, 3)), "true", "false"),
    };
    ExpectAnswers(player, questions);
}

TEST(Currency, AnnouncesOnlyWhatChanged)
{
    RulesStage player;
    const CurrencyDict before{{"Premium", 5}, {"Regular", 80}, {"Fame", 1}};
    const CurrencyDict after{{"Premium", 5}, {"Regular", 30}, {"XP", 1}};
    MockFunction<void(const std::string&, const CurrencyDict&, const CurrencyDict&, const CurrencyDict&)> listener;
    EXPECT_CALL(listener, Call(RulesStage::kTeamId, before, after, CurrencyDict{{"Regular", -50}, {"XP", 1}}));
    CurrencyFunctions::onCurrencyBalanceChanged.Add(listener.AsStdFunction());

    player.api.Currency().CurrencyBalanceChanged(before, before);
    player.api.Currency().CurrencyBalanceChanged(before, after);
}

TEST(Currency, BelongsToARarityInTheOrderOfBothEnumerations)
{
    const auto orNone = [](bool hasOne, int value) { return hasOne ? CurrencyType(value) : CurrencyType::Count; };
    for (int r = 0; r <= 5; ++r) {
        EXPECT_EQ(CurrencyFunctions::GetCurrencyForCardRarity(CardRarities(r)), orNone(r >= 1 && r <= 3, r + 7));
        EXPECT_EQ(CurrencyFunctions::GetCurrencyForEquipmentRarity(EquipmentRarities(r)), orNone(r <= 2, r + 15));
        EXPECT_EQ(CurrencyFunctions::GetTokenForCardRarity(CardRarities(r)), orNone(r >= 1 && r <= 4, r + 10));
        EXPECT_EQ(CurrencyFunctions::GetRarityForToken(CurrencyType(r + 10)), CardRarities(r <= 4 ? r : 0));
    }
}

} // namespace
} // namespace GameServer
