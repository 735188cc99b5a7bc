#include "tests/kit/Kit.h"

#include <set>
#include <thread>

namespace kit::test {
namespace {

using namespace testing;

int64_t Parse(std::string_view text)
{
    return _QSDK_CallFunction1(TextParam("ParseJSON"), TextParam(text)).value;
}

TEST(Boundary, TheLibraryExportsItsEntryPointsAndNothingElse)
{
    std::set<std::string> expected;
    const auto expect = [&](const std::string& prefix, const std::string& names) {
        std::istringstream words(names);
        for (std::string name; words >> name;)
            expected.insert("_QSDK_" + prefix + name);
    };
    expect("", "Init Reinit PresentToast GetVersionStringBufferSize GetVersionString SetInstallationId "
               "LoadInstallationId CreateInstallation SetTeamId AddKeychainTeamId GetTeamIdStringBufferSize "
               "GetTeamIdString CreateTeam CreateTeamExtraData DeleteTeam ClearTuningSignature ClearCachedDocs "
               "ClearCachedViews RegisterString GetRegisteredString UnregisterString ClearParams AddParam "
               "RemoveJSONNodeId");
    expect("App", "Created Started Update Focus Pause Quit Destroyed");
    expect("NimbusBulkCommandQueue_", "Initialize ResetTuningOutOfSync Pause SetNetworkPaused "
                                      "ContainsOldVersionCommands PostCommands PostCommandsNoCallback");
    expect("NimbusTimeManager", "IsValid NeedServerSync TryInit Init Save GetServerTime GetServerTimeOffset");
    for (const char* family : {"CallFunction", "CallStaticMethod", "CallMethod"})
        expect(family, "0 1 2 3 4 5 6 N");
    expect("GetJSON", "DocRootIsLoaded DocRootId TuningRootId NodeIdWithKey NodeIdWithIndex NodeIdWithPreparedParams");
    expect("GetJSONNode_", "HasKey ItemIn IsArray IsBool IsNull IsNumber IsDouble IsLong IsObject IsString IsValid "
                           "GetChildCount GetBool GetFloat GetInt GetKeysBufferSize GetKeys GetStringBufferSize "
                           "GetString");
    expect("Stats", "SetConfig Increment Decrement Count Gauge Histogram Timing");
    ASSERT_EQ(expected.size(), 101);

    setenv("LIBRARY", (ProgramFolder() / "libqsdkplugin.so").c_str(), true);
    FILE* symbols = popen(R"(nm --dynamic --defined-only --just-symbols "$LIBRARY")", "r");
    std::set<std::string> exported;
    for (char name[256]; std::fscanf(symbols, "%255s", name) == 1;)
        exported.insert(name);
    EXPECT_EQ(pclose(symbols), 0);
    EXPECT_THAT(exported, ContainerEq(expected));
}

TEST(Boundary, NodesKeepTheirKindsAndTheirOrder)
{
    Kit kit;
    const char* text = R"({"z":1,"a":1.0,"größe":"ä b","m":[true,null,"",[]],"e":{}})";
    EXPECT_EQ(json::serialize(kit.Call("ParseJSON", text)), json::serialize(json::parse(text)));
    for (const char* writer : {"WriteJSON", "WriteJSONFormatted"})
        EXPECT_EQ(json::parse(kit.Call(writer, json::parse(text)).as_string()), json::parse(text));
    EXPECT_EQ(kit.Call("WriteJSONFormatted", R"({"a":[1]})"_json), "{\n    \"a\": [\n        1\n    ]\n}");
}

TEST(Boundary, ReadsOfAnotherKindAreLax)
{
    const struct {
        const char* text;
        int64_t whole;
        double number;
    } cases[] = {
        {"-2.7", -2, -2.7},
        {"3", 3, 3},
        {"true", 1, 1},
        {R"("7")", 0, 0},
        {"null", 0, 0},
        {"1e30", INT64_MAX - 1023, 1e30},
        {R"({"cost": {}})", 1, 0},
        {R"({"Success": false})", 0, 0},
    };
    Kit kit;
    for (const auto& [text, whole, number] : cases) {
        SCOPED_TRACE(text);
        const int64_t node = Parse(text);
        EXPECT_TRUE(_QSDK_GetJSONNode_IsValid(node));
        EXPECT_EQ(_QSDK_GetJSONNode_GetInt(node), whole);
        EXPECT_EQ(_QSDK_GetJSONNode_GetBool(node), whole != 0);
        EXPECT_DOUBLE_EQ(_QSDK_GetJSONNode_GetFloat(node), number);
        _QSDK_RemoveJSONNodeId(node);
    }
}

TEST(Boundary, ChildrenAreFoundByKeyIndexAndPathAndAMissingOneIsNoNode)
{
    Kit kit;
    const int64_t root = Parse(R"({"a": ["x", {"b": 5}], "c": 6})");
    const auto follow = [&](std::initializer_list<QSDKParam> path) {
        _QSDK_ClearParams();
        std::ranges::for_each(path, _QSDK_AddParam);
        return _QSDK_GetJSONNodeIdWithPreparedParams(root);
    };
    EXPECT_EQ(TakeNode(follow({TextParam("a"), {QSDK_PARAM_LONG, 1}, TextParam("b")})), 5);
    EXPECT_EQ(TakeNode(_QSDK_GetJSONNodeIdWithIndex(root, 1)), 6);
    const int64_t list = follow({TextParam("a")});
    EXPECT_TRUE(_QSDK_GetJSONNode_ItemIn(list, "x") && _QSDK_GetJSONNode_ItemIn(root, "c"));
    EXPECT_FALSE(_QSDK_GetJSONNode_ItemIn(list, "b") || _QSDK_GetJSONNode_HasKey(list, "x"));

    EXPECT_THAT((std::array{follow({TextParam("q"), TextParam("b")}), _QSDK_GetJSONNodeIdWithIndex(list, 2),
                            _QSDK_GetJSONNodeIdWithIndex(list, -1), _QSDK_GetJSONNodeIdWithIndex(root, -1),
                            _QSDK_GetJSONNodeIdWithKey(QSDK_NO_NODE, "a"), _QSDK_GetJSONNodeIdWithKey(root, nullptr),
                            _QSDK_GetJSONTuningRootId("nothing"), _QSDK_GetJSONDocRootId("Team", "another")}),
                Each(QSDK_NO_NODE));
    EXPECT_FALSE(_QSDK_GetJSONNode_IsValid(QSDK_NO_NODE) || _QSDK_GetJSONNode_IsNull(QSDK_NO_NODE));
    for (const int64_t node : {root, list, int64_t{QSDK_NO_NODE}})
        _QSDK_RemoveJSONNodeId(node);
}

TEST(Boundary, ANodeOutlastsItsRootAChangeAndARelaunch)
{
    Kit kit({.tuning = R"({"extra": {"a": [1, 2]}})"_json});
    const int64_t tuning = _QSDK_GetJSONTuningRootId("extra");
    const int64_t team = _QSDK_GetJSONDocRootId("Team", "test-team");
    const int64_t list = _QSDK_GetJSONNodeIdWithKey(tuning, "a");
    const int64_t gameData = _QSDK_GetJSONNodeIdWithKey(team, "GameData");
    const json::value before = TakeNode(team).at("GameData");
    _QSDK_RemoveJSONNodeId(tuning);

    kit.Command("UpdatePlayerName", "Changed");
    EXPECT_EQ(kit.Document("/GameData/User/Id"), "Changed");
    kit.Relaunch();

    EXPECT_EQ(TakeNode(list), "[1, 2]"_json);
    EXPECT_EQ(TakeNode(gameData), before);
}

TEST(Boundary, ADictionaryIsSetInPlaceWithoutHarmToItsChildren)
{
    Kit kit;
    const QSDKParam dictionary = _QSDK_CallFunction0(TextParam("dict"));
    _QSDK_CallFunction3(TextParam("dict_set"), dictionary, TextParam("a"), TextParam("first"));
    const int64_t child = _QSDK_GetJSONNodeIdWithKey(dictionary.value, "a");
    _QSDK_CallFunction3(TextParam("dict_set"), dictionary, TextParam("b"), {QSDK_PARAM_LONG, 2});
    _QSDK_CallFunction3(TextParam("dict_set"), dictionary, TextParam("c d"), {QSDK_PARAM_LONG, 3});

    EXPECT_THAT(kit.TakeErrors(), ElementsAre(HasSubstr("blank")));
    EXPECT_EQ(TakeNode(child), "first");
    EXPECT_EQ(Take(_QSDK_CallMethod0(dictionary, TextParam("get"))), R"({"a": "first", "b": 2})"_json);
    _QSDK_RemoveJSONNodeId(dictionary.value);
}

// In a process of its own, because the counts last as long as the process.
TEST(BoundaryDeathTest, LeaksAndSecondReleasesAreCountedAndHarmNoOtherHandle)
{
    Kit kit;
    const auto misuse = [&] {
        const int64_t released = Parse("1");
        _QSDK_RemoveJSONNodeId(released);
        const int64_t successor = Parse("2");
        _QSDK_RemoveJSONNodeId(released);
        _QSDK_RegisterString("leaked");
        std::cerr << kit.Call("GetHandleCounts") << _QSDK_GetJSONNode_GetInt(successor);
        _exit(0);
    };
    EXPECT_EXIT(misuse(), ExitedWithCode(0), R"("Nodes":1,"Texts":1,"BadReleases":1.2)");
}

TEST(Boundary, AnyThreadMayUseTexts)
{
    Kit kit;
    std::vector<std::jthread> threads;
    for (const char* text : {"a", "b", "c", "d"})
        threads.emplace_back([text] {
            for (int i = 0; i < 5000; ++i)
                ASSERT_EQ(Take(TextParam(text)), text);
        });
}

TEST(Boundary, EachFormOfCallPassesItsArgumentsInOrder)
{
    Kit kit;
    kit.SetBalance("Fame", 7);
    const auto number = [](int64_t value) { return QSDKParam{QSDK_PARAM_LONG, value}; };
    const json::value draw = kit.Call("get_random_next_min_max", 5, 100, 2000);
    EXPECT_EQ(Take(_QSDK_CallFunction6(TextParam("get_random_next_min_max"), number(5), number(100), number(2000),
                                       TextParam("surplus"), {}, {99, 0})),
              draw);
    EXPECT_EQ(
        Take(_QSDK_CallStaticMethod1(TextParam("currencies_manager"), TextParam("get_balance"), TextParam("Fame"))), 7);
}

TEST(Boundary, ABadCallAnswersNothingAndReportsOneError)
{
    const struct {
        json::value (*call)(Kit&);
        const char* error;
    } cases[] = {
        {[](Kit& kit) { return kit.Call("Nothing", "x"); }, R"([3] There is no function "Nothing")"},
        {[](Kit& kit) { return kit.Ask("user_core", "nothing"); }, R"("user_core" has no method "nothing")"},
        {[](Kit& kit) { return kit.Ask("currencies_manager", "get_balance"); }, "argument 1 is missing"},
        {[](Kit& kit) { return kit.Ask("currencies_manager", "get_balance", 1); }, "argument 1 is not a text"},
        {[](Kit& kit) { return kit.Ask("currencies_manager", "get_balance", "Gold"); },
         "get_balance: Team.GameData.Currency.balance.Gold is missing"},
        {[](Kit& kit) { return kit.Call("get_random_next_max", 1, "2"); }, "argument 2 is not a number"},
        {[](Kit& kit) { return kit.Call("ParseJSON", "{\n\"a\" 1}"); }, "not valid JSON: syntax error in line 2"},
        {[](Kit& kit) { return kit.Call("ParseJSON", R"([{"a b": 1}])"); }, R"(blank in the key "a b")"},
        {[](Kit& kit) { return kit.Call("execute", "other.py"); }, "no script"},
        {[](Kit& kit) { return kit.Call("eval", "1;"); }, "evaluates no text"},
        {[](Kit&) { return Take(_QSDK_CallMethod0({QSDK_PARAM_OBJECT, 0}, TextParam("get"))); }, "has no method"},
        {[](Kit&) { return Take(_QSDK_CallFunction1({QSDK_PARAM_LONG, 1}, TextParam("x"))); }, "lacks a name"},
        {[](Kit&) { return Take(_QSDK_CallMethodN()); }, "lacks a name"},
    };
    Kit kit;
    for (const auto& [call, error] : cases) {
        EXPECT_EQ(call(kit), nullptr) << error;
        EXPECT_THAT(kit.TakeErrors(), ElementsAre(HasSubstr(error)));
    }
}

TEST(Boundary, SamplesAndToastsGoToTheLog)
{
    Kit kit;
    kit.log.clear();
    _QSDK_StatsHistogram("errors", 2.5f, ",screen=hub", 1);
    _QSDK_StatsDecrement("open", nullptr, 1);
    _QSDK_PresentToast("Hello");
    EXPECT_THAT(kit.log, ElementsAre("Sample errors,screen=hub 2.5 histogram", "Sample open -1 count", "Toast: Hello"));
}

} // namespace
} // namespace kit::test
