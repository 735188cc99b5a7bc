/*
 * Checks that OrderedMap and OrderedSet keep the order of insertion through replacement, removal
 * and growth. Set replaces the value of a present key, Add on the map refuses one, and FindOrAdd
 * creates what is missing. A map value also keeps its address while other entries come and go, so
 * a reference to it stays usable.
 */
#include "engine/base/Error.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/OrderedSet.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::StartsWith;
using testing::ThrowsMessage;

BOOST_DEFINE_ENUM_CLASS(Gear, Bat, Helmet)

static_assert(std::ranges::forward_range<OrderedMap<int, int>> && std::ranges::forward_range<OrderedSet<int>>);

TEST(OrderedMap, AReplacedKeyKeepsItsPlaceAndARemovedOneComesBackLast)
{
    OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
    map.Set("c", 10);
    EXPECT_TRUE(map.Remove(std::string_view("a")));
    EXPECT_FALSE(map.Remove("a"));
    // The key is gone by now, so it returns at the end with 0. Adding 5 here and 1 in the loop
    // makes 6.
    map.FindOrAdd("a") += 5;
    for (auto& [key, value] : map)
        ++value;

    EXPECT_THAT(map.Keys(), ElementsAre("c", "b", "a"));
    EXPECT_THAT(map.Values(), ElementsAre(11, 4, 6));
    EXPECT_EQ(map.ValueOr("z", -1), -1);
}

TEST(OrderedMap, ErrorsNameTheKey)
{
    OrderedMap<Gear, int> map{{Gear::Bat, 1}};
    EXPECT_THAT([&] { map.At(Gear::Helmet); }, ThrowsMessage<LookupError>(StartsWith("Key='Helmet'.  ")));
    EXPECT_THAT([&] { map.Add(Gear::Bat, 2); }, ThrowsMessage<ArgumentError>(StartsWith("Key='Bat'.  ")));
    EXPECT_EQ(map.At(Gear::Bat), 1);
}

TEST(OrderedMap, ValuesStayWhereTheyAreWhileItGrowsAndShrinks)
{
    OrderedMap<int, std::unique_ptr<int>> map;
    const std::unique_ptr<int>& first = map.Add(-1, nullptr);
    for (int key = 0; key < 1000; ++key)
        map.Add(key * key, std::make_unique<int>(key));
    // From 0 to 999, 334 numbers are divisible by 3. The null value of key -1 fails the first
    // condition and stays too, which makes 335.
    map.RemoveIf([](const auto& pair) { return pair.second && *pair.second % 3 != 0; });

    // Compares addresses: the value must not have moved during the additions and removals.
    EXPECT_EQ(map.Find(-1), &first);
    EXPECT_EQ(map.size(), 335u);
    for (int key = 0; key < 1000; ++key)
        ASSERT_EQ(map.Contains(key * key), key % 3 == 0) << key;
}

TEST(OrderedMap, ACopyIsIndependentEvenOfATreeThatHoldsIt)
{
    struct Tree {
        OrderedMap<std::string, Tree> children;
    };
    Tree tree;
    tree.children.FindOrAdd("branch").children.FindOrAdd("leaf");
    const Tree copy = tree;
    // The source sits inside the tree being overwritten, so its children must be taken over before
    // the old ones are destroyed.
    tree = std::move(tree.children.At("branch"));

    EXPECT_THAT(tree.children.Keys(), ElementsAre("leaf"));
    EXPECT_TRUE(copy.children.At("branch").children.Contains("leaf"));
}

TEST(OrderedSet, KeepsTheFirstOfEqualKeysAndSurvivesAChangeDuringALoop)
{
    OrderedSet<std::string> set{"b", "a", "b"};
    EXPECT_FALSE(set.Add("a"));
    EXPECT_TRUE(set.Add("c"));
    EXPECT_THAT(set, ElementsAre("b", "a", "c"));
    // Equality includes the order, not just the keys.
    EXPECT_NE(set, (OrderedSet<std::string>{"a", "b", "c"}));

    int rounds = 0;
    for ([[maybe_unused]] const std::string& key : set) {
        // The loop stands on an entry that is no longer in the set, yet its next step must end it
        // cleanly after one round.
        set.Clear();
        ++rounds;
    }
    EXPECT_EQ(rounds, 1);
}

} // namespace
} // namespace engine
