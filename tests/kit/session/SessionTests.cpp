#include "tests/kit/Kit.h"

namespace kit::test {
namespace {

using namespace testing;

TEST(Session, ASecondBootFindsTheFirstOnesPlayerAndConsent)
{
    Kit kit({.boots = false});
    for (const char* script : {"client/qsdk_nimbus.py", "client/qsdk_vireo.py", "client/py_random.py"})
        kit.Call("execute", script);
    kit.Call("Initialize_Nimbus", "local", true, false, false);
    kit.Call("BootFlow_Start", "Cold", "MainStart");
    const std::string id = kit.TeamId();
    EXPECT_THAT(id, MatchesRegex("local-[0-9a-f]{12}"));
    EXPECT_THAT(kit.callbacks, ElementsAre(json::array{"OnNimbusTeamIDSet", id},
                                           json::array{"OnNimbusBootFlowComplete", "MainStart"}));
    EXPECT_EQ(kit.Call("CheckGameDataAvailableInTeamDoc"), 0);
    EXPECT_EQ(kit.Document("/_id"), json::value(id));
    kit.Command("CreateNewGameState", id);
    EXPECT_EQ(kit.Call("IsPrivacyPolicyAccepted"), 0);
    EXPECT_EQ(kit.Post("ForceCreateNewGameState"), json::object());
    kit.Command("PrivacyPolicyAccepted");
    const json::value installation = kit.Call("Nimbus_GetInstallationId");
    _QSDK_AppPause(true);
    _QSDK_AppQuit();

    ASSERT_TRUE(kit.Relaunch());
    EXPECT_EQ(kit.TeamId(), id);
    EXPECT_EQ(kit.Call("Nimbus_GetInstallationId"), installation);
    EXPECT_NE(installation, "");
    EXPECT_EQ(kit.Call("IsPrivacyPolicyAccepted"), 1);
}

TEST(Session, DocumentValuesComeInTheKindThatTheirReaderTakes)
{
    const std::pair<const char*, int64_t> cases[] = {{"PrivateCode", QSDK_PARAM_JSON_NODE},
                                                     {"Created", QSDK_PARAM_LONG},
                                                     {"TotalRevenue", QSDK_PARAM_DOUBLE},
                                                     {"Nothing", QSDK_PARAM_JSON_NODE}};
    Kit kit;
    kit.Relaunch();
    for (const auto& [key, type] : cases) {
        EXPECT_EQ(kit.Call("GetDocValue", "Team", key), kit.Document(std::string("/") + key));
        EXPECT_EQ(kit.lastType, type) << key;
    }
}

TEST(Session, BadTuningStopsTheBootAndNamesItsFile)
{
    for (const char* text : {"{", "[]", R"({"a b": 1})"}) {
        Kit kit({.tuning = R"({"extra": {}})"_json});
        WriteFile(kit.folder / "tuning/extra.json", text);
        EXPECT_FALSE(kit.Relaunch());
        EXPECT_THAT(kit.TakeErrors(), ElementsAre(AllOf(HasSubstr("HandleNimbusError"), HasSubstr("extra.json"))));
    }
}

TEST(Session, ATuningThatDoesNotFitTheSaveIsReportedButDoesNotStopTheStart)
{
    Kit kit({.tuning = R"({"rank": {"TeamLevel": {"XPLevels": [0, 10, 20], "CrateRewards": [""]}}})"_json});
    kit.EditSave(R"({"GameData": {"Currency": {"balance": {"XP": 15}}, "Boosts": null},
        "KitData": {"LastQueued": 1, "Queue": [{"Number": 1, "Rewards": {"bats": {"maple_bat": 7}}}]}})"_json);

    EXPECT_THAT(kit.TakeErrors(), AllOf(Not(IsEmpty()), Each(ContainsRegex("Catching up: .*CrateRewards"))));
    EXPECT_TRUE(kit.Document("/GameData/Boosts").is_object());
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"), Includes(R"([{"bats": {"maple_bat": 7}}])"_json));
}

TEST(Session, ACommandThatFailsHalfWayChangesNothing)
{
    Kit kit;
    const json::value before = kit.Document();
    EXPECT_EQ(kit.Command("Debug_GrantCurrency", "Regular Gold", "5 5"), nullptr);
    EXPECT_THAT(kit.TakeErrors(), ElementsAre(StartsWith("[7] "), HasSubstr("HandleBulkCommandException")));
    EXPECT_EQ(kit.Ask("currencies_core", "get_dict"), before.at_pointer("/GameData/Currency/balance"));
    EXPECT_EQ(kit.Document(), before);
    EXPECT_EQ(kit.Saved(), before);
}

TEST(Session, CheatsWorkOnlyInADevelopmentBuild)
{
    Kit kit({.isDevelopment = false});
    const json::value before = kit.Document();
    EXPECT_EQ(kit.Command("Debug_GrantCurrency", "Regular", "5"), nullptr);
    kit.Command("DEBUG_SetCallouts", "BoostFTUE");
    kit.Call("DebugCommandError", "GameError");
    kit.Post();
    EXPECT_EQ(kit.Document(), before);
    EXPECT_NEAR(kit.Now(), std::time(nullptr), 600) << "the clock cannot be simulated";
}

TEST(Session, TimeTravelMovesOnlyTheRulesClockAndIsSaved)
{
    Kit kit;
    kit.Command("Debug_TimeTravelAdd", kDay);
    kit.Command("Debug_TimeTravelAdd", kHour);
    kit.Relaunch();
    EXPECT_EQ(kit.Now(), kStartTime + kDay + kHour);
    EXPECT_EQ(kit.Call("NimbusServerTimeWIthoutDebugOffset"), kStartTime);
    kit.Command("Debug_TimeTravelSet", kStartTime - 5);
    EXPECT_EQ(kit.Call("GetDebugTimeTravelOffset"), -5);
    EXPECT_EQ(_QSDK_NimbusTimeManagerGetServerTime(), kStartTime - 5);
    kit.Command("Debug_TimeTravelReset");
    EXPECT_EQ(kit.Now(), kStartTime);
}

TEST(Session, TheClockNeverRunsBehindTheSave)
{
    Kit kit;
    kit.Wait(-kDay);
    kit.Relaunch();
    EXPECT_EQ(kit.Now(), kStartTime);
    EXPECT_EQ(_QSDK_NimbusTimeManagerGetServerTimeOffset(), kDay);
}

TEST(Session, AfterOneStartWithAWrongClockTheTimeBetweenRunsCountsAgain)
{
    for (const int64_t error : {365 * kDay, -365 * kDay}) {
        Kit kit;
        for (const int64_t change : {error, -error}) {
            kit.Wait(change);
            kit.Relaunch();
        }
        const int64_t latest = kStartTime + std::max<int64_t>(error, 0);
        EXPECT_EQ(kit.Now(), latest);

        for (int days = 1; days <= 2; ++days) {
            kit.Wait(kDay);
            kit.Relaunch();
            EXPECT_EQ(kit.Now(), latest + days * kDay) << error;
        }
    }
}

TEST(Session, AnEmptyBatteryMovesTheDateByADayAtMost)
{
    Kit kit;
    // An hour fast, then in 1970, then right.
    for (const int64_t change : {kHour, -kStartTime - kHour, kStartTime}) {
        kit.Wait(change);
        kit.Relaunch();
    }
    EXPECT_EQ(kit.Now(), kStartTime + kHour + kDay);
}

TEST(Session, DrawsFollowTheClientsGenerator)
{
    Kit kit;
    // From the state 1, 1, 1, which is seed 0.
    const double first = (171 / 30269.0 + 172 / 30307.0) + 170 / 30323.0;
    const double second = std::fmod((171 * 171 / 30269.0 + 172 * 172 / 30307.0) + 170 * 170 / 30323.0, 1.0);
    const int64_t next = 170 + 30268 * (171 + 30306 * int64_t{169});

    EXPECT_EQ(kit.Call("get_random_next_double", 0), (json::value{{"Result", first}, {"NewSeed", next}}));
    EXPECT_EQ(kit.Call("get_random_next_double", next).at("Result"), second);
    EXPECT_EQ(kit.Call("get_random_next_double", -next).at("Result"), second);
    EXPECT_EQ(kit.Call("get_random_next_max", next, 1000).at("Result"), static_cast<int>(second * 1000));
    EXPECT_EQ(kit.Call("get_random_next_min_max", 0, -5, 5).at("Result"), -4);
    EXPECT_NEAR(kit.Call("get_random_next_gauss_double", 0, 10.0, 2.0).at("Result").as_double(),
                10 + 2 * std::sqrt(-2 * std::log(1 - second)) * std::cos(first * 2 * M_PI), 1e-12);
    EXPECT_TRUE(kit.Call("get_random_next", INT64_MIN).at("Result").is_int64());
    EXPECT_NE(kit.Call("generate_seed_from_string", "a"), kit.Call("generate_seed_from_string", "b"));
}

// The sanitiser stops the program at an overflow.
TEST(Session, HugeNumbersOverflowNothing)
{
    Kit kit;
    for (const json::value& huge : {json::value(INT64_MAX), json::value(INT64_MIN), json::value(1e300)}) {
        kit.Ask("op_scheduler", "get_active_theme", huge);
        kit.Ask("game_modes_manager", "get_active_game_mode", huge);
        kit.Ask("seasonpass_manager", "get_progress_requirements_for_index", huge);
    }
    kit.TakeErrors();

    kit.Command("StartMatch", "Rival", "id", "BOT", 1, "default_bat", "", true);
    kit.Command("EndMatch", json::object{{"userMatchStats", {{"score", INT64_MAX}}},
                                         {"opponentMatchStats", {{"score", INT64_MIN}}}});
    EXPECT_EQ(kit.Document("/GameData/MatchResult/result/Wins"), 1);
}

TEST(Session, ARequestIsAnsweredOnceOnALaterFrameWhateverComesOfIt)
{
    Kit kit;
    kit.callbacks.clear();
    const Reply status = kit.Request("GetStatus");
    EXPECT_TRUE(status.success);
    EXPECT_EQ(status.error, "0");
    EXPECT_EQ(status.node.at("ServerTime"), kStartTime);
    EXPECT_THAT(kit.callbacks, ElementsAre(R"(["OnHTTPResponseLog", 1, 200, {}, {}])"_json));

    EXPECT_EQ(kit.Request("SetActiveInstall").node, json::object());
    EXPECT_FALSE(kit.Request("ApproveName").success);
    EXPECT_FALSE(kit.Request("Debug_PopulateMatchmaker").success);
    EXPECT_THAT(kit.TakeErrors(), SizeIs(2));

    kit.Call("GetStatus", 1);
    kit.Call("Nimbus_CancelAllServerRequests");
    kit.Update();
    kit.Update();
    EXPECT_THAT(kit.replies, SizeIs(5));
    EXPECT_FALSE(kit.replies.find(1)->second.success);
}

TEST(Session, APolledDocumentAlsoComesAtOnce)
{
    Kit kit;
    kit.EditSave(R"({"KitData": {"Inbox": [
        {"MsgId": "new", "ReadStatus": false, "Payload": {"Parameters": {"Id": "x", "Rewards": {"a": 1}}}},
        {"MsgId": "old", "ReadStatus": true, "Payload": {"Parameters": {}}}]}})"_json);

    EXPECT_THAT(kit.Call("RetrieveInbox", 1, 0, false),
                Includes(R"([{"MsgId": "new", "Payload": {"Parameters": {"Id": "x", "Rewards": "{\"a\":1}"}}}])"_json));
    const Reply reply = kit.Request("RetrieveInbox", kStartTime, true);
    EXPECT_THAT(reply.node, Includes(R"([{"MsgId": "old"}])"_json));
    EXPECT_EQ(reply.error, "0");
}

TEST(Session, TheLiveServiceFailsOnALaterFrame)
{
    Kit kit;
    kit.callbacks.clear();
    kit.Call("Vireo_Matchmake_Request", "versusPvP", 1, "", false);
    EXPECT_THAT(kit.callbacks, IsEmpty());
    kit.Update();
    EXPECT_THAT(kit.callbacks, ElementsAre(R"(["Vireo_Matchmake_Callback", {"Success": false}, 1, "Offline"])"_json));
    EXPECT_EQ(kit.Call("Vireo_Connection_State"), 0);
}

TEST(Session, TheKitsOwnBootFlowMakesATeamAndKeepsItThroughOfflinePlay)
{
    static std::string s_steps;
    s_steps.clear();
    const auto onRequest = [](QSDKBool isSuccess, const char* error) { s_steps += isSuccess ? error : "!"; };
    Kit kit({.boots = false});

    EXPECT_FALSE(_QSDK_LoadInstallationId());
    _QSDK_CreateInstallation([](QSDKBool isSuccess, const char* id) { s_steps += isSuccess && *id ? "i" : "!"; });
    EXPECT_EQ(kit.Call("RetrieveTuning"), 1);
    _QSDK_CreateTeamExtraData([](QSDKBool, const char*, const char* id) { s_steps += *id ? "t" : "!"; }, onRequest,
                              "x");
    _QSDK_NimbusBulkCommandQueue_PostCommands("FirstPost", "Cold", onRequest);
    EXPECT_EQ(s_steps, "");
    kit.Update();
    EXPECT_EQ(s_steps, "it00");
    const std::string id = kit.TeamId();
    EXPECT_TRUE(_QSDK_GetJSONDocRootIsLoaded("Team", id.c_str()));

    EXPECT_EQ(kit.Call("CachedDoc_GetJSON", "Team", "offline_team"), nullptr);
    kit.Call("CachedDoc_Retrieve", "Team", "offline_team", "MyTeamDoc");
    _QSDK_AddKeychainTeamId("offline_team");
    _QSDK_SetTeamId("offline_team");
    EXPECT_EQ(kit.Call("CachedDoc_GetJSON", "Team", "offline_team").at("_id"), "offline_team");

    _QSDK_SetTeamId("");
    _QSDK_ClearCachedDocs();
    EXPECT_TRUE(_QSDK_LoadInstallationId());
    EXPECT_EQ(kit.TeamId(), id);
    EXPECT_EQ(kit.Call("Bootflow_AreServerDocsLoaded"), 0);
    kit.Call("RetrieveTeamDocs", id);
    EXPECT_EQ(kit.Call("Bootflow_AreServerDocsLoaded"), 1);
    EXPECT_EQ(kit.Call("isFunction", "BootFlow_InitRegistry"), 1);
}

} // namespace
} // namespace kit::test
