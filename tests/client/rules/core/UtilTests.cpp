/*
 * Covers small helpers of the rules: assertions that log and throw, text grouping, digests, and
 * lookups in collections. Apart from the assertion test, which needs a Stage to restart, the tests
 * are plain calls with expected values.
 */
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/util/CollectionExtensions.h"
#include "client/rules/core/util/Debug.h"
#include "client/rules/core/util/Hash.h"
#include "client/spare/StringManipulation.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace GameServer::Util {
namespace {

using namespace testing;

// Declared out of numeric order, so that a listing by declaration differs from one by value.
enum class Medal { Gold = 3, Bronze = 1, Silver = 2 };
BOOST_DESCRIBE_ENUM(Medal, Gold, Bronze, Silver)

TEST(RulesDebug, AFailedAssertionIsLoggedAndRefusesTheRequest)
{
    Stage stage;
    std::vector<std::string> logged;
    Debug::error_out.Clear();
    // The listener holds a reference to a local vector, so it must not outlive this test; the
    // restart below drops it.
    Debug::error_out.Add([&](std::string_view text) { logged.emplace_back(text); });

    Debug::Assert(true, "All is well");
    EXPECT_THAT([] { Debug::Assert(false, "No funds"); }, ThrowsMessage<InvalidCommandException>(StrEq("No funds")));
    EXPECT_THAT(logged, ElementsAre("No funds"));

    stage.Restart();
    Debug::LogError("A new run has none of the old listeners.");
    EXPECT_EQ(logged.size(), 1u);
}

TEST(StringManipulation, InsertsAfterFullGroupsButNotAtTheEnd)
{
    // Groups count characters, not bytes: the umlauts take two bytes each in UTF-8. A line break
    // starts a new group, and no separator follows a group that ends the text.
    const std::pair<const char*, const char*> cases[] = {
        {"123456789", "123,456,789"}, {"abcdefg", "abc,def,g"}, {"ab", "ab"}, {"", ""}, {"äöüß", "äöü,ß"},
        {"ab\ncdef", "ab\ncde,f"},    {"abc\n", "abc\n"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(StringManipulation::SkipInsertion(text, 3, ","), expected);
}

TEST(RulesHash, GivesTheStandardDigestsWithTheSaltBehindTheInput)
{
    // The salt is appended, so ab with c gives the MD5 digest of abc.
    EXPECT_EQ(Hash::md5("ab", "c"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Hash::sha1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
}

TEST(CollectionExtensions, AddsOnlyWhatIsNew)
{
    std::vector<std::string> seen{"intro"};
    EXPECT_FALSE(AddOnce(seen, "intro"));
    EXPECT_TRUE(AddOnce(seen, "outro"));
    EXPECT_THAT(seen, ElementsAre("intro", "outro"));
}

TEST(CollectionExtensions, AMissingKeyOrDictionaryGivesTheEmptyValue)
{
    // A missing dictionary and a missing key both read as 0, so the result cannot tell them from a
    // stored 0.
    std::optional<vtDictionary<std::string, int>> counts;
    EXPECT_EQ(getValue(counts, "hits"), 0);
    counts.emplace().Add("hits", 4);
    EXPECT_EQ(getValue(counts, "hits"), 4);
    EXPECT_EQ(getValue(counts, "runs"), 0);
}

TEST(CollectionExtensions, ListsAnEnumerationInTheOrderOfItsValues)
{
    EXPECT_EQ(Enum::ToDictionary<Medal>(), (vtDictionary<std::string, int>{{"Bronze", 1}, {"Silver", 2}, {"Gold", 3}}));
}

} // namespace
} // namespace GameServer::Util
