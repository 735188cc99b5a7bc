/*
 * Checks the value type that carries arguments and results between client and kit. A value is read
 * as various kinds, or turned into the kit's two-field form and back, to see what survives. The
 * last test follows how an engine object is found again by its id.
 */
#include "client/backend_kit/Param.h"
#include "client/backend_kit/QSDKException.h"
#include "kit/boundary/qsdkplugin.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace {

// Goes out and comes back through the same conversions that a real call uses.
Param Crossed(const Param& param)
{
    return Param::ParamStoreToParam(Param::ParamToParamStore(param));
}

TEST(Param, ReadsAsEveryKind)
{
    KitStage stage;
    // These getters do not throw: what cannot be read as the wanted kind gives zero, false or no
    // text. The flag follows the whole part, so 0.9 is false and -2.7, cut to -2, is true. The
    // text "12" is not parsed as a number, and a JSON node is read through to its value.
    const struct {
        Param param;
        int64_t whole;
        double number;
        bool flag;
        std::optional<std::string> text;
    } cases[] = {
        {Param(), 0, 0, false, {}},
        {true, 1, 1, true, {}},
        {int64_t{1} << 40, int64_t{1} << 40, 0x1p40, true, {}},
        {0.9, 0, 0.9, false, {}},
        {-2.7, -2, -2.7, true, {}},
        {"12", 0, 0, false, "12"},
        {std::optional<std::string>(), 0, 0, false, {}},
        {QSDKObject{7}, 0, 0, false, {}},
        {JSONNode(), 0, 0, false, {}},
        {JSONNode::ParseJSON("true"), 1, 1, true, {}},
        {JSONNode::ParseJSON("2.5"), 2, 2.5, true, {}},
        {JSONNode::ParseJSON(R"("bat")"), 0, 0, false, "bat"},
    };
    for (const auto& row : cases) {
        // The pointer difference is the row's index, which names the failing case.
        SCOPED_TRACE(&row - cases);
        EXPECT_EQ(row.param.GetLong(), row.whole);
        EXPECT_EQ(row.param.GetDouble(), row.number);
        EXPECT_EQ(row.param.GetBool(), row.flag);
        EXPECT_EQ(row.param.TryGetString(), row.text);
    }
    // The To conversions are strict and throw where a getter would give an empty value.
    EXPECT_THROW(Param(5).ToDateTime(), QSDKException);
}

TEST(Param, CrossesTheBoundaryUnchanged)
{
    KitStage stage;
    EXPECT_EQ(Crossed(INT64_MIN).GetLong(), INT64_MIN);
    EXPECT_EQ(Crossed(0.1).GetDouble(), 0.1);
    EXPECT_EQ(Crossed("Jos\u00e9").GetString(), "Jos\u00e9");
    EXPECT_EQ(Crossed(QSDKObject{7}).GetQSDKObject(), QSDKObject{7});
    EXPECT_FALSE(Crossed(Param()).IsValid());
}

TEST(Param, WhatIsEmptyCrossesWithoutAnId)
{
    KitStage stage;
    for (const Param& empty : {Param(""), Param(std::optional<std::string>())}) {
        // Empty text and no text both cross as 0, so the difference is lost and both come back as
        // "".
        EXPECT_EQ(Param::ParamToParamStore(empty).value, 0);
        EXPECT_EQ(Crossed(empty).TryGetString(), "");
    }
    // An empty node keeps its type but holds nothing.
    EXPECT_EQ(Crossed(JSONNode()).GetParamType(), ParamType::JSONNode);
    EXPECT_FALSE(Crossed(JSONNode()).GetJSONNode());
    // Kind numbers that the client does not know, here 6 and -1, give an invalid value.
    EXPECT_FALSE(Param::ParamStoreToParam({6, 1}).IsValid());
    EXPECT_FALSE(Param::ParamStoreToParam({-1, 1}).IsValid());
}

TEST(Param, AnIdNamesOnlyALiveObjectThatWasPassed)
{
    Stage stage;
    const Ref<SceneObject> object = SceneObject::Create("Request");
    const Param id = object->InstanceId();
    // The object is alive, but its id leads nowhere until the object itself has been passed.
    EXPECT_FALSE(id.GetEngineObject());

    EXPECT_EQ(Param(object).GetLong(), id.GetLong());
    // Pruning must keep what is still alive.
    Param::PruneObjectIndex();
    EXPECT_EQ(id.GetEngineObject(), object);
    // The same number as a double is not taken for an id.
    EXPECT_FALSE(Param(id.GetDouble()).GetEngineObject());

    object->DestroyNow();
    // The reference is still held here, yet the destroyed object is no longer found and is itself
    // passed as 0.
    EXPECT_FALSE(id.GetEngineObject());
    EXPECT_EQ(Param(object).GetLong(), 0);
}

} // namespace
