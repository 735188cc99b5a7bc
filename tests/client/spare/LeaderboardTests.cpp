/*
 * Reads leaderboard pages from JSON and checks lookups, ageing and the handling of damaged data.
 * One valid entry in text form serves as the pattern; tests copy it or replace a piece of it to
 * cause a particular error. Errors are logged to the stage, and what remains readable afterwards
 * depends on where reading stopped.
 */
#include "client/spare/GlobalLeaderboard.h"
#include "engine/base/Strings.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;

const std::string kEntry = R"({"id": "a", "score": [1.5, 3], "rank": 4,
    "playerInfo": {"Name": "Ace", "Trophies": 70, "PlayerAge": "May", "Stats": {"WinStreak": 2}}})";

// Only id and name are replaced, so both entries share rank 4 and a search by rank has to settle
// on the first.
JSONNode Page()
{
    return JSONNode::ParseJSON("[" + kEntry + "," + Replace(Replace(kEntry, "\"a\"", "\"b\""), "Ace", "Bo") + "]");
}

TEST(Leaderboard, APageIsReadInItsOrderAndSearched)
{
    KitStage stage;
    const GlobalLeaderboard board(Page());

    ASSERT_THAT(board.SortedEntries(), SizeIs(2));
    EXPECT_EQ(board.FindEntryByRank(4)->GetId(), "a");
    EXPECT_EQ(board.FindEntryByName("Bo"), board.GetEntryByIndex(1));
    // The score is a pair of factor and power of ten: [1.5, 3] becomes 1.5 * 1000 = 1500.
    EXPECT_FLOAT_EQ(board.FindEntryById("b")->GetScore(), 1500);
    const auto& player = dynamic_cast<const GlobalLeaderboardPlayerInfo&>(*board.GetEntryByIndex(0)->GetPlayerInfo());
    EXPECT_EQ(std::tuple(player.GetTrophies(), player.GetJoinDate(), player.GetWinStreak()), std::tuple(70, "May", 2));
    // Ids are case-sensitive, and an index below 0 or equal to the count gives null instead of
    // throwing.
    EXPECT_THAT((std::array{board.FindEntryById("A"), board.GetEntryByIndex(-1), board.GetEntryByIndex(2)}),
                Each(IsNull()));
}

TEST(Leaderboard, ItGoesStaleAndAFailedReplacementDoesNotFreshenIt)
{
    KitStage stage;
    GlobalLeaderboard board(Page());
    // A board filled by its constructor has no time of loading yet and counts as stale, although
    // it holds entries.
    EXPECT_TRUE(board.IsStale(15));
    EXPECT_TRUE(board.Replace(Page(), 100));
    EXPECT_THAT(board.SortedEntries(), SizeIs(2));
    EXPECT_FALSE(board.IsStale(115));

    // A single object is not a list, so the replacement is refused and the old entries are
    // dropped. Had it set the time to 116, the board would count as fresh at 116.
    EXPECT_FALSE(board.Replace(JSONNode::ParseJSON(kEntry), 116));
    EXPECT_THAT(board.SortedEntries(), IsEmpty());
    EXPECT_TRUE(board.IsStale(116));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("Parameter [newList] is an invalid object."));
}

TEST(Leaderboard, InvalidDataIsLoggedAndWhatWasReadIsKept)
{
    // The rank shows how far reading came: a missing rank or a bad score leaves 0, while damage
    // inside the player's data comes later and leaves the 4. Each case logs one error, and the
    // name stays empty even where "Name" itself is intact.
    const struct {
        const char* from;
        const char* to;
        const char* error;
        int rank;
    } cases[] = {
        {"\"rank\"", "\"place\"", "JSON node is missing data.", 0},
        {"[1.5, 3]", "[7]", "Child JSON node [score] is of the wrong format.", 0},
        {"Trophies", "Cups", "JSON node is missing data.", 4},
        {"{\"WinStreak\": 2}", "2", "Child JSON node [Stats] is an invalid object.", 4},
        {"WinStreak", "Wins", "Child JSON node [Stats] is missing data.", 4},
    };
    KitStage stage;
    for (const auto& damage : cases) {
        const GlobalLeaderboardEntry entry(JSONNode::ParseJSON(Replace(kEntry, damage.from, damage.to)));
        EXPECT_THAT(stage.TakeErrors(), ElementsAre(damage.error));
        EXPECT_EQ(entry.GetRank(), damage.rank) << damage.to;
        EXPECT_EQ(entry.GetName(), "");
    }
}

TEST(Leaderboard, AnEntryThatThrowsEmptiesTheBoardAndIsNamed)
{
    // Calls Load without catching anything, so that an exception reaches the board that is
    // building the entry.
    struct StrictEntry : VTLeaderboardEntry {
        explicit StrictEntry(const JSONNode& node) { Load(node); }
    };

    KitStage stage;
    // The second element lacks the fields of an entry. Its failure discards the good first entry
    // too, and the message gives its index counted from 0, with 1.9 printed as 1.
    const VTLeaderboard<StrictEntry> board(JSONNode::ParseJSON("[" + kEntry + R"(, {"a": [1.9, "x", null, true]}])"));
    EXPECT_THAT(board.SortedEntries(), IsEmpty());
    EXPECT_THAT(stage.TakeErrors(),
                ElementsAre("JSON node at index [1] is missing data: { 'a': [ 1, 'x', null, true ] }"));
}

} // namespace
