/*
 * Feeds Answer values of several kinds and checks that getters whose kind does not fit yield
 * nothing instead of throwing, while a fitting object keeps the order of its keys and exact 64-bit
 * amounts. Parsed builds an Answer from JSON text.
 */
#include "client/rules/core/Answer.h"
#include "client/rules/core/state/ModuleAnswers.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

Answer Parsed(std::string_view json)
{
    return Answer(JSONNode::ParseJSON(json));
}

TEST(Answer, OfTheWrongKindReadsAsEmpty)
{
    KitStage stage;
    for (const Answer& answer : {Answer(Param()), Answer(-1), Answer("text"), Parsed("null"), Parsed("\"text\"")}) {
        EXPECT_FALSE(answer.IsPositive());
        EXPECT_THAT(answer.GetTexts(), IsEmpty());
        EXPECT_THAT(answer.GetCurrency(), IsEmpty());
        EXPECT_THAT(answer.GetIntegers(), IsEmpty());
        EXPECT_FALSE(answer.GetRecord<OwnedCard>());
    }

    const Answer list = Parsed("[1, 2]");
    EXPECT_THAT(list.GetCurrency(), IsEmpty());
    EXPECT_THAT(list.GetIntegers(), IsEmpty());
    EXPECT_FALSE(list.GetRecord<OwnedCard>());
}

TEST(Answer, KeepsTheOrderOfKeysAndAllBitsOfAmounts)
{
    KitStage stage;
    // 9007199254740993 is 2^53 + 1, which a double cannot hold, so any detour through floating
    // point would show as 9007199254740992.
    const Answer amounts = Parsed(R"({"Regular": 9007199254740993, "Premium": 2})");
    EXPECT_THAT(amounts.GetIntegers(), ElementsAre(Pair("Regular", 9007199254740993), Pair("Premium", 2)));
    EXPECT_EQ(amounts.GetCurrency().At("Regular"), 9007199254740993);
}

} // namespace
} // namespace GameServer
