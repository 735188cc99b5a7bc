/*
 * Compares the dictionaries with the behaviour their callers rely on: errors that carry the key,
 * independent copies, a fixed order and their forms in JSON. The plain and the sorted dictionary
 * share one typed suite, while the serializable one has tests of its own because it is filled by
 * loading and then refuses changes.
 */
#include "client/common/SerializableDictionary.h"
#include "client/common/vtSortedDictionary.h"
#include "client/match/engine/ScoreTypes.h"
#include "engine/data/JsonMapping.h"
#include "engine/data/Values.h"

#include <gmock/gmock.h>

namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::Property;
using testing::StartsWith;

// Checks the key as a typed field and the message only by its beginning, so any further text may
// follow.
template<class Exception>
auto ThrowsWithKey(decltype(Exception::Key) key, const char* message)
{
    return testing::Throws<Exception>(
        AllOf(testing::Field(&Exception::Key, key), Property(&std::exception::what, StartsWith(message))));
}

template<class Table>
struct KeyReportingDictionary : testing::Test {};
using Tables = testing::Types<vtDictionary<std::string, int>, vtSortedDictionary<std::string, int>>;
TYPED_TEST_SUITE(KeyReportingDictionary, Tables);

TYPED_TEST(KeyReportingDictionary, ErrorsCarryTheKeyAndChangeNothing)
{
    TypeParam table{{"a", 1}};
    EXPECT_THAT([&] { table.At("b"); }, ThrowsWithKey<vtKeyNotFoundException<std::string>>(
                                            "b", "Key='b'.  The given key was not present in the dictionary."));
    EXPECT_THAT([&] { table.Add("a", 2); },
                ThrowsWithKey<vtArgumentException<std::string>>(
                    "a", "Key='a'.  An item with the same key has already been added. Key: a"));
    // The refused Add has not replaced the 1 by its 2.
    EXPECT_THAT(table.Values(), ElementsAre(1));
}

TYPED_TEST(KeyReportingDictionary, ACopyIsIndependentAndTravelsAsAJsonObject)
{
    const auto source = ReadJson<TypeParam>(Json::Parse(R"({"a": 1, "b": 2})"), Dialect::Rules);
    TypeParam copy = source;
    copy.Set("a", 5);
    // FindOrAdd makes "c" with 0, and ValueOr gives 7 for "z" without adding it. With "a" set to 5
    // and "b" removed, just "a" and "c" are written.
    copy.FindOrAdd("c") += copy.ValueOr("z", 7);
    EXPECT_TRUE(copy.Remove("b"));
    EXPECT_EQ(WriteJson(copy, Dialect::Rules).ToText(), R"({"a":5,"c":7})");
    EXPECT_EQ(source, (TypeParam{{"a", 1}, {"b", 2}}));
}

// The message shows the name of the enumeration value, not its number.
TEST(vtDictionary, NamesAnEnumerationKey)
{
    const vtDictionary<ScoreTypes, int> table;
    EXPECT_THAT([&] { table.At(ScoreTypes::HOME_RUN); },
                ThrowsWithKey<vtKeyNotFoundException<ScoreTypes>>(ScoreTypes::HOME_RUN, "Key='HOME_RUN'.  "));
}

TEST(vtSortedDictionary, WalksTextsAlphabeticallyAndKeepsCasesApart)
{
    vtSortedDictionary<std::string, int> table;
    for (const char* key : {"Zed", "bat2", "Bat", "bat_9", "apple", "bat", "bats"})
        table.Add(key, 0);
    // This is not the order of the character codes, which would put "Bat" and "Zed" first. Case
    // only decides between otherwise equal texts, small letters first, and the underscore comes
    // before digits, digits before letters.
    EXPECT_THAT(table.Keys(), ElementsAre("apple", "bat", "Bat", "bat_9", "bat2", "bats", "Zed"));
}

TEST(SerializableDictionary, IsRebuiltByEveryLoadAndCopyWithTheFirstPairOfEachKey)
{
    using Table = SerializableDictionary<std::string, int>;
    Table loaded{{"old", 9}};
    // The pair with the null key is dropped, and so is the second "b". That leaves 1 and 3 in the
    // order of the list, and nothing of "old".
    ReadJsonInto(Json::Parse(R"({"KeyValues": [{"Key": "b", "Value": 1}, {"Key": null, "Value": 2},
                                               {"Key": "a", "Value": 3}, {"Key": "b", "Value": 4}]})"),
                 loaded, Dialect::Authored);
    Table copy;
    // The copy is made through the type description, so its lookup table has to be built from the
    // copied pairs as well.
    CopyValue(TypeOf<Table>(), &loaded, &copy);
    for (const Table& table : {loaded, copy}) {
        EXPECT_THAT(table.Values(), ElementsAre(1, 3));
        EXPECT_EQ(table.At("b"), 1);
        EXPECT_THROW(table.At("old"), LookupError);
    }
}

// Remove answers false where the other changes throw. The failed calls leave the single pair
// readable.
TEST(SerializableDictionary, RefusesEveryChange)
{
    SerializableDictionary<std::string, int> table{{"a", 1}};
    EXPECT_FALSE(table.Remove("a"));
    EXPECT_THROW(table.Add("b", 2), Error);
    EXPECT_THROW(table.Set("a", 2), Error);
    EXPECT_THROW(table.Clear(), Error);
    EXPECT_EQ(table.ValueOr("a", 7), 1);
    EXPECT_EQ(table.ValueOr("b", 7), 7);
}

} // namespace
