/*
 * Checks the index, removal and sorting helpers for vectors. A bad index, or asking for the last
 * element of an empty list, raises LookupError. SortBy compares a later key only where the earlier
 * ones tie.
 */
#include "engine/base/Error.h"
#include "engine/base/Lists.h"

#include <gmock/gmock.h>

#include <cmath>

namespace engine {
namespace {

TEST(Lists, ABadIndexRaisesAndChangesNothing)
{
    std::vector<int> list{1, 2, 1};
    for (int index : {-1, 3}) {
        EXPECT_THROW(At(list, index), LookupError);
        EXPECT_THROW(RemoveAt(list, index), LookupError);
    }
    EXPECT_THROW(InsertAt(list, 4, 0), LookupError);
    // Index 3 equals the size and appends. The list goes from 1 2 1 to 1 2 1 7, then 1 2 1 8, then
    // 2 1 8.
    InsertAt(list, 3, 7);
    ++Last(list);
    EXPECT_TRUE(RemoveFirst(list, 1));
    EXPECT_FALSE(RemoveFirst(list, 5));
    EXPECT_THAT(list, testing::ElementsAre(2, 1, 8));
    list.clear();
    EXPECT_THROW(Last(list), LookupError);
}

TEST(Lists, SortingIsStableOverSeveralKeysAndHasAPlaceForNaN)
{
    struct Quest {
        char name;
        bool claimed;
        float progress;
    };
    std::vector<Quest> quests{{'a', true, 1},  {'b', false, NAN}, {'c', false, 0.5f},
                              {'d', false, 1}, {'e', false, NAN}, {'f', false, 0.5f}};
    // False sorts before true, so the claimed a comes last. The rest go by falling progress: d
    // with 1, c and f with 0.5 in their old order, then the NaN entries b and e.
    SortBy(quests, &Quest::claimed, Descending{[](const Quest& quest) { return quest.progress; }});

    std::string names;
    for (const Quest& quest : quests)
        names += quest.name;
    EXPECT_EQ(names, "dcfbea");
}

} // namespace
} // namespace engine
