/*
 * Pins the arithmetic of CurrencyDict, a bag of 64-bit amounts by currency key, where methods that
 * look alike differ in clamping and rounding. Coins makes a bag with one currency, so expected
 * results can be written as plain numbers. The later tests cover the difference between a missing
 * and a zero amount, the mapping of keys to CurrencyType, and JSON in both directions.
 */
#include "client/rules/core/CurrencyDict.h"
#include "engine/data/JsonMapping.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

CurrencyDict Coins(int64_t amount)
{
    return CurrencyDict::Create("Regular", amount);
}

TEST(CurrencyDict, ChangesStopAtZeroButOperatorsDoNot)
{
    const CurrencyDict price{{"Regular", 8}, {"Trophy", 1}};
    CurrencyDict bag = Coins(5);
    // Operators treat a missing currency as zero and let the result go negative: Trophy gives 0 -
    // 1 = -1.
    EXPECT_EQ(bag - price, (CurrencyDict{{"Regular", -3}, {"Trophy", -1}}));
    EXPECT_EQ(bag + price, (CurrencyDict{{"Regular", 13}, {"Trophy", 1}}));

    // Here 5 - 8 stops at 0, and Trophy, which the bag lacked, is entered with 0.
    bag.SubtractCurrency(price);
    bag.AddCurrency({{"Premium", 3}});
    EXPECT_EQ(bag, (CurrencyDict{{"Premium", 3}, {"Regular", 0}, {"Trophy", 0}}));

    // A minimum raises but never lowers: Premium stays 3, Regular goes from 0 to 2. A key that is
    // not held throws, even for a minimum of 0.
    bag.EnsureMinCurrency("Premium", 2);
    bag.EnsureMinCurrency("Regular", 2);
    EXPECT_EQ(bag.Values(), (std::vector<int64_t>{3, 2, 0}));
    EXPECT_THROW(bag.EnsureMinCurrency("XP", 0), vtKeyNotFoundException<std::string>);
    EXPECT_THROW(bag.MultiplyCurrency("XP", 1), vtKeyNotFoundException<std::string>);
}

TEST(CurrencyDict, EachOperatorRoundsByItsOwnRule)
{
    // Floating-point factors and divisors round halves to the even neighbour, so 2.5 gives 2 and
    // 3.5 gives 4, while whole divisors cut toward zero. Division by zero gives 0, and overflow
    // wraps around.
    const std::pair<CurrencyDict, int64_t> cases[] = {
        {Coins(5) * 0.5, 2},
        {Coins(7) * 0.5, 4},
        {Coins(5) / 2.0, 2},
        {Coins(7) / 2.0, 4},
        {Coins(7) / 2, 3},
        {Coins(-7) / 2, -3},
        {Coins(7) / 0, 0},
        {Coins(7) / -1, -7},
        {Coins(INT64_MIN) / -1, INT64_MIN},
        {Coins(7) * 3, 21},
        {Coins(INT64_MAX) + Coins(1), INT64_MIN},
    };
    for (const auto& [result, amount] : cases)
        EXPECT_EQ(result, Coins(amount));
}

TEST(CurrencyDict, MultipliesAndScalesInSinglePrecision)
{
    // 16,777,217 is 2^24 + 1, which a float rounds to 16,777,216, hence 25,165,824. MultiplyAll
    // cuts 4.5 to 4 and stops -4.5 at 0; ScaleAll takes them up to 5 and -4.
    const CurrencyDict start{{"Premium", 3}, {"Regular", 16'777'217}, {"XP", -3}};
    CurrencyDict multiplied = start, scaled = start;
    multiplied.MultiplyAll(1.5f);
    scaled.ScaleAll(1.5f);
    EXPECT_EQ(multiplied.Values(), (std::vector<int64_t>{4, 25'165'824, 0}));
    EXPECT_EQ(scaled.Values(), (std::vector<int64_t>{5, 25'165'824, -4}));
}

TEST(CurrencyDict, AMissingCurrencyCountsAsZeroButIsNotHeld)
{
    const CurrencyDict bag{{"Premium", 0}, {"Regular", 100}};
    EXPECT_TRUE(bag.SufficientFunds({{"Regular", 100}, {"Trophy", 0}}));
    EXPECT_FALSE(bag.SufficientFunds({{"Regular", 1}, {"Trophy", 1}}));
    EXPECT_TRUE(bag.HasCurrency(CurrencyType::Premium));
    EXPECT_FALSE(bag.HasCurrency(CurrencyType::Trophy));
    EXPECT_EQ(bag.ValueOr(CurrencyType::Regular, -1), 100);
    // Equality sees the Premium entry although its amount is 0, so bags must drop their zeros
    // before they compare by worth.
    EXPECT_NE(bag, Coins(100));
    EXPECT_EQ(bag.RemoveZeros(), Coins(100));
}

TEST(CurrencyDict, PresentsOnlyAmountsThatHaveACard)
{
    const CurrencyDict bag{{"Premium", 0}, {"Regular", -2}, {"XP", 9}, {"Energy", 1}, {"regular", 4}};
    EXPECT_EQ(bag.GetPresentationItems(), (CurrencyDict{{"Energy", 1}, {"Regular", -2}}));
}

TEST(CurrencyDict, AnUnknownKeyIsPremium)
{
    using enum CurrencyType;
    // Keys match by case or by the number of the enumerator. A misspelt key raises no error but
    // counts as Premium.
    const std::pair<const char*, CurrencyType> cases[] = {{"XP", XP}, {"26", Energy}, {"xp", Premium}, {"", Premium}};
    for (const auto& [key, type] : cases)
        EXPECT_EQ(CurrencyDict::GetCurrencyEnum(key), type) << key;
}

TEST(CurrencyDict, ComesFromAKitNodeAndIsWrittenInTheOrderOfItsKeys)
{
    KitStage stage;
    const auto bag = CurrencyDict::Create(JSONNode::ParseJSON(R"({"XP":1,"Regular":5000000000})"));
    EXPECT_EQ(WriteJson(bag, Dialect::Rules).ToText(), R"({"Regular":5000000000,"XP":1})");
}

TEST(CurrencyData, ANewBalanceHasNoneOfEachBalanceCurrency)
{
    CurrencyData data{{{"Fame", 4}}};
    data.Create();
    EXPECT_EQ(data.balance.Values(), std::vector<int64_t>(25, 0));
    EXPECT_TRUE(data.balance.HasCurrency(CurrencyType::GenericToken));
}

} // namespace
} // namespace GameServer
