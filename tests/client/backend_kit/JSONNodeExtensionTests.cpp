/*
 * Checks how nodes are turned into plain values, vectors, colours and collections. Each test
 * starts a kit, parses a short JSON text and compares the converted result, with most of the cases
 * at the edges: missing or null values, numbers that do not fit, and shapes of the wrong kind.
 */
#include "client/backend_kit/JSONNodeExtension.h"
#include "engine/base/Error.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using namespace JSONNodeExtension;

template<class T>
T Read(std::string_view json)
{
    return As<T>(JSONNode::ParseJSON(json));
}

TEST(JSONNodeExtension, OnlyWhatIsMissingGivesTheDefault)
{
    KitStage stage;
    // A key can be present, null or absent. The default is for the absent one; null gives the
    // type's own empty value, 0 or nullopt.
    const JSONNode node = JSONNode::ParseJSON(R"({"Hits": 7, "Null": null, "List": ["a"]})");

    EXPECT_EQ(Get<int>(node, "Hits", 5), 7);
    EXPECT_EQ(Get<int>(node, "Runs", 5), 5);
    EXPECT_EQ(Get<int>(node, "Null", 5), 0);
    EXPECT_EQ(Get<std::optional<std::string>>(node, "Null", "default"), std::nullopt);
    EXPECT_EQ(Get<std::string>(node["List"], 0, "default"), "a");
    EXPECT_EQ(Get<std::string>(node["List"], 1, "default"), "default");
}

TEST(JSONNodeExtension, ConvertsSingleAndCompositeValues)
{
    KitStage stage;
    // Narrowing keeps the low bits: 300 - 256 = 44, and 40000 - 65536 = -25536 below.
    EXPECT_EQ(Read<uint8_t>("300"), 44);
    EXPECT_EQ(Read<int16_t>("40000"), -25536);
    EXPECT_EQ(Read<float>("2"), 2);
    // Takes the first character, not the first byte; an empty string has none and throws.
    EXPECT_EQ(Read<char32_t>(R"("éa")"), U'é');
    EXPECT_THROW(Read<char32_t>(R"("")"), FormatError);
    EXPECT_EQ(Read<TimeSpan>("90.9"), TimeSpan::FromSeconds(90));
    EXPECT_EQ(Read<DateTime>("86400"), DateTime::FromParts({1970, 1, 2}));

    // Vectors are read from arrays, so an object or a single number gives the default vector.
    EXPECT_EQ(Read<Vector2>(R"({"x": 1, "y": 2})"), Vector2());
    // A missing fourth component becomes 1, not 0.
    EXPECT_EQ(Read<Vector4>("[1, 2, 3]"), (Vector4{1, 2, 3, 1}));
    EXPECT_EQ(Read<Vector4>("[1, 2, 3, 4]"), (Vector4{1, 2, 3, 4}));
    EXPECT_EQ(Read<Vector4>("1"), Vector4());
    // Fractions are cut off, and the missing third number becomes 0.
    EXPECT_THAT(GetVector3Int(JSONNode::ParseJSON("[1.9, 2]")), ElementsAre(1, 2, 0));

    EXPECT_EQ(Read<Color>("[1, 0, 0]"), Colors::kRed);
    EXPECT_EQ(Read<Color>(R"("#00FF00")"), Colors::kGreen);
    // An unsupported kind gives white and logs an error instead of throwing.
    EXPECT_EQ(Read<Color>("3"), Colors::kWhite);
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("Color Type not supported: 3"));
}

TEST(JSONNodeExtension, CollectionsKeepTheKitsOrder)
{
    KitStage stage;
    const JSONNode node = JSONNode::ParseJSON(R"({"z": 3, "_meta": 1, "b": 2, "a": 3})");
    const auto twice = [](const JSONNode& child) { return 2 * child.GetInt(); };

    // An object gives its values in document order, unsorted.
    EXPECT_THAT(GetList<int>(node), ElementsAre(3, 1, 2, 3));
    EXPECT_THAT(GetList<int>(JSONNode::ParseJSON("[1, 2]"), twice), ElementsAre(2, 4));
    EXPECT_THAT(GetList<int>(node["z"]), IsEmpty());
    EXPECT_THAT(GetList<int>(node["missing"]), IsEmpty());
    // The second 3 is dropped and the first keeps its place.
    EXPECT_THAT(GetSet<int>(node), ElementsAre(3, 1, 2));
    EXPECT_THAT(GetDictionary(node).Keys(), ElementsAre("z", "_meta", "b", "a"));
    // Leaves out "_meta" as well as the key that is passed for exclusion.
    EXPECT_THAT(GetDictionaryClean<int>(node, {"b"}), ElementsAre(Pair("z", 3), Pair("a", 3)));
    EXPECT_EQ(GetDictionary<int>(node, twice)->At("b"), 4);
    // An array gives no dictionary at all, whereas a list of the wrong kind is merely empty.
    EXPECT_FALSE(GetDictionary<int>(JSONNode::ParseJSON("[]"), twice));
}

} // namespace
