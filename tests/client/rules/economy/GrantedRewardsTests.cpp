/*
 * Checks how GrantedRewards are read from JSON, written back, added together and classified, and
 * how PendingReward fills in what its entry lacks. Tests that parse answers share the RewardAnswer
 * fixture, which collects error lines in log, so that they can tell an answer quietly turned down
 * from one that is reported or raises. The remaining tests build their rewards by hand and need no
 * fixture.
 */
#include "client/backend_kit/QSDKException.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/util/Debug.h"
#include "client/rules/economy/PendingReward.h"
#include "tests/support/KitStage.h"

namespace GameServer {
namespace {

using testing::ElementsAre;

// Turns items into their ToString texts, so that a whole list, order included, can be compared in
// one expectation.
template<class Item>
std::vector<std::string> Texts(const std::vector<Item>& items)
{
    std::vector<std::string> texts;
    for (const Item& item : items)
        texts.push_back(item.ToString());
    return texts;
}

// Holds awkward values among the plain ones: a currency amount beyond 32 bits, a bat with count 0,
// a negative XP amount, and an equipment order that names g, which has no entry.
constexpr std::string_view kEveryElement = R"({
    "rewardId":"r", "crateVisualKey":"gold", "canShowAdBonus":false, "_reward_error":"late",
    "currency":{"Regular":5000000000}, "bats":{"oak":2,"ash":0}, "boosts":{"power":3},
    "cards":{"a":{"isNew":true,"count":1},"b":{"count":2}}, "grantedCardsOrder":["b","a"],
    "equipment":{"e":{"count":3},"f":{"count":4}}, "grantedEquipmentOrder":["f","e","g"],
    "emotes":{"wave":1}, "portraits":{"gilt":1}, "homeRuns":{"boom":1}, "ballTrails":{"fire":1},
    "salaryCapIncrease":8, "clubmedals":9,
    "maxdupecardreward":{"a":{"reward_amount":{"Regular":20,"ProExchange":5,"XP":-1},"count":2}},
    "maxdupeequipmentreward":{"e":{"reward_amount":{"Regular":3,"ProExchange":5},"count":1}},
    "exchangecardrewards":{"a":{"exchange_card":"c","count":6,"isNew":true}},
    "exchangeequipmentrewards":{"e":{"exchange_card":"g","count":7}},
    "choiceCards":{"p":{"choice1":"a","choice2":"b","amount":4}}, "choiceBats":{"q":{"choice1":"oak"}},
    "totalEquipmentCount":12, "totalBats":13, "totalEmotes":14, "totalPortraits":15, "totalHomeRuns":16,
    "totalBallTrails":17})";

// Error output is shared by the whole program, so the fixture replaces its listeners for the
// length of a test.
struct RewardAnswer : testing::Test {
    RewardAnswer()
    {
        Util::Debug::output = {};
        Util::Debug::error_out = {};
        // The listener writes into this object's log and must not outlive it, which is why the
        // destructor clears error_out.
        Util::Debug::error_out.Add([this](std::string_view line) { log.emplace_back(line); });
    }
    ~RewardAnswer() { Util::Debug::error_out = {}; }

    // An empty optional means that the text is valid JSON but no reward; broken values raise
    // instead.
    static std::optional<GrantedRewards> Read(std::string_view text)
    {
        return GrantedRewards::FromJSONNode(JSONNode::ParseJSON(text));
    }

    KitStage stage;
    std::vector<std::string> log;
};

TEST_F(RewardAnswer, EveryElementReachesItsFieldAndSurvivesARoundTrip)
{
    const GrantedRewards read = *Read(kEveryElement);
    // The checks run on the copy that was written and read again, so a field lost in either
    // direction shows up here.
    const auto rewards = ReadJson<GrantedRewards>(WriteJson(read, Dialect::Rules), Dialect::Rules);

    EXPECT_EQ(rewards.rewardId + rewards.crateVisualKey + rewards.rewardError, "rgoldlate");
    EXPECT_FALSE(rewards.canShowAdBonus);
    EXPECT_EQ(rewards.currency.At("Regular"), 5'000'000'000);
    // The bat with count 0 is dropped.
    EXPECT_THAT(rewards.bats, ElementsAre(testing::Pair("oak", 2)));
    EXPECT_EQ(rewards.boosts.At("power"), 3);
    // Cards follow grantedCardsOrder, b before a.
    EXPECT_THAT(Texts(rewards.cards), ElementsAre("b: { count: 2}", "a: { isNew: True, count: 1}"));
    // Equipment comes out as e, f although its order list starts with f, and the unmatched g adds
    // nothing.
    EXPECT_THAT(Texts(rewards.equipment), ElementsAre("e: { count: 3}", "f: { count: 4}"));
    EXPECT_EQ(rewards.emotes.at(0) + rewards.portraits.at(0) + rewards.homeRuns.at(0) + rewards.ballTrails.at(0),
              "wavegiltboomfire");
    EXPECT_EQ(rewards.duplicateCardConversionReward.At("a").count, 2);
    // The amount of -1 reads as 0.
    EXPECT_EQ(rewards.duplicateCardConversionReward.At("a").rewardAmount.At("XP"), 0);
    // Regular coins from cards and equipment are added, 20 + 3; ProExchange is kept apart in
    // totalExchangeRewards as 5 + 5.
    EXPECT_EQ(rewards.GetCurrencyRewardFromDuplicates(), 23);
    EXPECT_EQ(rewards.totalExchangeRewards, CurrencyDict::Create("ProExchange", 10));
    // The entry is filed under the card given away, a, while its text names the card received, c.
    EXPECT_EQ(rewards.cardExchangeReward.At("a").ToString(), "c: { isNew: True, count: 6}");
    EXPECT_EQ(rewards.equipmentExchangeReward.At("e").ToString(), "g: { count: 7}");
    EXPECT_EQ(WriteJson(rewards.cardChoiceReward, Dialect::Rules).ToText(),
              R"({"p":{"choice1":"a","choice2":"b","amount":4}})");
    EXPECT_EQ(rewards.batChoiceReward.At("q").choice1, "oak");
    // Totals are taken from the JSON and not counted: without a key for it totalCardCount stays 0
    // despite the cards, and totalBats is 13 with one bat.
    EXPECT_THAT((std::vector{rewards.salaryCapIncrease, rewards.clubMedals, rewards.totalCardCount,
                             rewards.totalEquipmentCount, rewards.totalBats, rewards.totalEmotes,
                             rewards.totalPortraits, rewards.totalHomeRuns, rewards.totalBallTrails}),
                ElementsAre(8, 9, 0, 12, 13, 14, 15, 16, 17));
}

TEST_F(RewardAnswer, ASumLosesNothing)
{
    GrantedRewards first = *Read(kEveryElement);
    // A sum counts its cards and bats itself, and may always be followed by a bonus.
    first.totalCardCount = 3;
    // This is 3 of e plus 4 of f.
    first.totalEquipmentCount = 7;
    // Bats are totalled by kind, and oak is the one kind left.
    first.totalBats = 1;
    first.canShowAdBonus = true;
    // Adding an empty reward on either side must change nothing, so neither operand may be
    // favoured.
    for (GrantedRewards alone : {first + GrantedRewards(), GrantedRewards() + first}) {
        // The id and the card map may differ after a sum, so both are put back before the texts
        // are compared.
        alone.rewardId = first.rewardId;
        alone.cardsMap = first.cardsMap;
        EXPECT_EQ(WriteJson(alone, Dialect::Rules).ToText(), WriteJson(first, Dialect::Rules).ToText());
    }

    const GrantedRewards twice = first + first;
    EXPECT_EQ(twice.currency.At("Regular"), 10'000'000'000);
    EXPECT_EQ(twice.equipmentMap.At("f").count, 8);
    EXPECT_EQ(twice.boosts.At("power"), 6);
    EXPECT_EQ(twice.GetCurrencyRewardFromDuplicates(), 46);
    EXPECT_EQ(twice.duplicateCardConversionReward.At("a").count, 4);
    // The exchanged cards may stand in either place; together they must come to twice the 6.
    EXPECT_EQ(twice.cardExchangeReward.At("a").count + twice.cardsMap.At("c").count, 12);
    EXPECT_EQ(twice.salaryCapIncrease, 16);
}

// Being valid JSON is not enough: objects without a telling key, empty order lists and values that
// are no objects give no reward.
TEST_F(RewardAnswer, OnlySomeKeysMakeAnAnswerAReward)
{
    for (const char* text : {"{}", "null", "[1]", "3", R"({"cost":{}})",
                             R"({"crateVisualKey":"","totalEquipmentCount":1,"totalHomeRuns":1})",
                             R"({"grantedCardsOrder":[],"grantedEquipmentOrder":[]})"})
        EXPECT_FALSE(Read(text)) << text;

    // An unknown key beside a zero total does not spoil the reward, and canShowAdBonus is true
    // when its key is absent.
    EXPECT_TRUE(Read(R"({"hats":{},"totalBats":0})").value().canShowAdBonus);
    // This is the one line in the log, so the answers above were turned down without a message.
    EXPECT_THAT(log, ElementsAre("GrantedRewards: Unknown element 'hats' in QSDK Reward Data"));
}

TEST_F(RewardAnswer, APurchaseLogsNoError)
{
    // The currencies come first because the purchases below have to be paid for.
    Plugin::CallQSDKFunction("Command_Debug_GrantCurrency", "Premium Regular", "9000 90000");
    Plugin::CallQSDKFunction("Command_RefreshCardOffers", false);
    const Param answers[] = {
        Plugin::CallQSDKFunction("Command_PurchaseBoost", "power_surge", 1, false),
        Plugin::CallQSDKFunction("Command_PurchaseCurrencyConversionItem", "coins_1000"),
        Plugin::CallQSDKFunction("Command_ClaimFreeItemOffer", false),
    };
    // The pointer difference prints the index of the answer that failed.
    for (const Param& answer : answers)
        EXPECT_TRUE(GrantedRewards::FromJSONNode(answer.GetJSONNode())) << &answer - answers;
    EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(RewardAnswer, ABrokenAnswerRaises)
{
    // A missing node raises and logs, unlike the parsed text null above, which just gives no
    // reward.
    EXPECT_THROW(GrantedRewards::FromJSONNode({}), InvalidCommandException);
    EXPECT_THAT(log, ElementsAre("rewards_node is null"));
    // Counts must be whole numbers in the JSON itself: 1.0 and a quoted 1 are refused as well as
    // 1.5.
    for (const char* text : {R"({"salaryCapIncrease":1.0})", R"({"clubmedals":"1"})", R"({"boosts":{"power":1.5}})"})
        EXPECT_THROW(Read(text), QSDKException) << text;
}

TEST_F(RewardAnswer, APendingRewardKeepsTheDefaultsThatItsEntryLeavesOut)
{
    using enum PendingRewardType;
    const auto pending = ParamExtensions::AsArray<PendingReward>(
        JSONNode::ParseJSON(R"([{"id":"a"},{"type":4352,"limitNewCards":false,"iapResult":{"DollarCost":1.5}}])"));
    EXPECT_TRUE(pending.at(0).limitNewCards && pending[0].type == NoType && !pending[0].iapResult);
    EXPECT_EQ(pending.at(1).iapResult.value().DollarCost, 1.5);
    // Any matches even an entry without a type, and a combined mask matches when one of its types
    // fits.
    EXPECT_TRUE(pending[0].Matches(Any) && pending[1].Matches(DailyReward | XP));
    // An empty mask matches nothing here, not even NoType.
    EXPECT_FALSE(pending[0].Matches({}) || pending[1].Matches(XP));
}

TEST(GrantedRewards, ASumHoldsEachCardOnceHoweverOftenItIsListed)
{
    GrantedRewards a{.currency = {{"Regular", 5}}, .rewardId = "a"};
    a.AddCard("x", true, 1);
    a.AddBat("oak", 2);
    GrantedRewards b{.currency = {{"Regular", 6}}, .rewardId = "b"};
    b.AddCard("x", false, 2);
    b.AddBat("oak", 1);

    const GrantedRewards sum = a + b;
    EXPECT_EQ(sum.rewardId, "a+b");
    EXPECT_EQ(sum.currency.At("Regular"), 11);
    // The list keeps both mentions of x, but each shows the merged card: 1 + 2 = 3, and new
    // because one side was new.
    EXPECT_THAT(Texts(sum.cards), ElementsAre("x: { isNew: True, count: 3}", "x: { isNew: True, count: 3}"));
    EXPECT_EQ(sum.bats.At("oak"), 3);
    // Three oaks are still one kind of bat.
    EXPECT_EQ(sum.totalBats, 1);

    // Cards are summed through the map, 3 + 2 = 5; going by the list would count x twice.
    EXPECT_EQ((sum + b).cardsMap.At("x").count, 5);
    EXPECT_EQ((sum + b).totalCardCount, 5);
}

TEST(GrantedRewards, TellsWhatKindOfRewardItIs)
{
    const CurrencyDict coins{{"Regular", 5}};
    const struct {
        GrantedRewards rewards;
        bool isOnlyCurrency;
        bool isEmpty;
    } cases[] = {
        {{.currency = {{"Regular", 5}, {"Trophy", -5}}}, false, true},
        {{.boosts = {{"power", 1}}, .currency = coins}, true, false},
        {{.currency = coins, .ballTrails = {"fire"}}, false, false},
        {{.currency = coins, .clubMedals = 1}, false, false},
        {{.salaryCapIncrease = 1}, false, true},
        {{.totalHomeRuns = 1}, false, false},
    };
    for (const auto& row : cases) {
        EXPECT_EQ(row.rewards.IsOnlyCurrency(), row.isOnlyCurrency) << &row - cases;
        EXPECT_EQ(row.rewards.Empty(), row.isEmpty) << &row - cases;
    }
}

TEST(GrantedRewards, DuplicatesConvertIntoCoinsOnly)
{
    GrantedRewards rewards;
    // Without Regular coins nothing is converted: no entry is made and the 2 cards are not
    // counted.
    EXPECT_EQ(rewards.AddDuplicatedConversionReward("a", {{"Premium", 9}}, 2), 0);
    // The amount is per card, 3 * 4 = 12, and the Premium part is left out.
    EXPECT_EQ(rewards.AddDuplicatedConversionReward("b", {{"Premium", 9}, {"Regular", 4}}, 3), 12);
    EXPECT_THAT(rewards.duplicateCardConversionReward.Keys(), ElementsAre("b"));
    EXPECT_EQ(rewards.duplicateCardConversionReward.At("b").rewardAmount, CurrencyDict::Create("Regular", 12));
    EXPECT_EQ(rewards.totalCardCount, 3);
}

} // namespace
} // namespace GameServer
