/*
 * Tests the binding between client and kit in both directions. Calls go out through Plugin, while
 * the helpers imitate the kit by staging parameters and calling the table that kitSpy kept from
 * the start of the session. The tests cover the session's life, the return of handles, errors held
 * back until a later frame, completions across sessions and threads, and the logs and statistics.
 * Most effects need a frame to arrive, so the number of frames between a step and its check is
 * part of what is tested.
 */
#include "client/backend_kit/Native.h"
#include "client/backend_kit/NimbusHostConfig.h"
#include "client/backend_kit/NimbusRequest.h"
#include "client/backend_kit/Plugin.h"
#include "client/backend_kit/QSDKException.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Scene.h"
#include "engine/data/Json.h"
#include "engine/device/Application.h"
#include "engine/device/Folders.h"
#include "tests/client/backend_kit/KitSpy.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

#include <thread>

namespace {

using namespace testing;
using QSDK::NimbusRequest;

// The operations are static and found by name, so what they record is static too and has to be
// cleared for each engine by the hook below.
struct Callbacks {
    static inline std::vector<std::string> heard;
    static inline bool throws = false;

    static void Hear(const std::string& what)
    {
        // Recorded before the throw, so a test sees that a callback was reached even when it
        // fails.
        heard.push_back(what);
        if (throws)
            throw Error("Broken " + what);
    }

    static void OnNimbusTeamIDSet(Param teamId) { Hear(teamId.GetString()); }
    static void OnNimbusBootFlowComplete(Param reason) { Hear(reason.GetString()); }
    static void OnHTTPResponseLog(Param, Param code, Param, Param) { Hear(ToText(code.GetLong())); }
    // This name and the next have the same hash, which makes a lookup that trusts the hash alone
    // pick the wrong one.
    static Param Aa() { return "Aa"; }
    static Param BB() { return "BB"; }

    // Makes the kit stage a call of its own before the arguments are read.
    static Param Nest(const Param& first, const Param& second)
    {
        Plugin::CallQSDKFunction("BootFlow_Start", "Reboot", "Reboot");
        // The arguments are references, and the nested call has staged others by now. They still
        // read correctly only if they were taken out of the staging area before this function was
        // called.
        return first.GetString() + second.GetString();
    }

    BOOST_DESCRIBE_CLASS(Callbacks, (), (OnNimbusTeamIDSet, OnNimbusBootFlowComplete, OnHTTPResponseLog, Aa, BB, Nest),
                         (), ())
};

REGISTER_CLASS(Callbacks);

const StartupHook kReload{StartupHook::Reset, [] {
                              Callbacks::heard.clear();
                              Callbacks::throws = false;
                          }};

void Initialize(bool verbose = false)
{
    Plugin::Initialize("pitchduel", 1, Class::Named("Callbacks"), verbose);
}

QSDKParam Send(const Param& param)
{
    return Param::ParamToParamStore(param);
}

// As the kit calls the client.
Param CallBack(QSDKParam (*QSDKCallbackTable::*slot)(), std::initializer_list<Param> values)
{
    // The parameters are staged first and the slot is called without arguments. What an earlier
    // call left behind would otherwise stand before the new values.
    kitSpy.callbacks->clearEngineParams();
    for (const Param& value : values)
        kitSpy.callbacks->addEngineParam(Send(value));
    return Param::ParamStoreToParam((kitSpy.callbacks->*slot)());
}

// The two slots have the same type, so CallBack serves functions and methods alike.
constexpr auto kFunction = &QSDKCallbackTable::callEngineFunctionN;
constexpr auto kMethod = &QSDKCallbackTable::callEngineMethodN;

Json HandleCounts()
{
    return Plugin::CallQSDKFunction("GetHandleCounts").GetJSONNode().ToJson();
}

// Copies the texts of one level and leaves the entries in the log.
std::vector<std::string> LogTexts(const Stage& stage, LogType type = LogType::Log)
{
    std::vector<std::string> texts;
    for (const LogEntry& entry : stage.LogEntries())
        if (entry.type == type)
            texts.push_back(entry.text);
    return texts;
}

TEST(Plugin, TellsTheKitOfItsLifeAndLetsTheLastHooksUseIt)
{
    // Uses the plugin from the last hooks of a component, where an early shutdown would show.
    struct Saver : Component {
        void OnQuit() override { EXPECT_TRUE(Plugin::Instance()); }
        void OnDestroy() override { kitSpy.notices.push_back(Plugin::GetVersion().empty() ? "" : "Used"); }
    };

    {
        Stage stage;
        Initialize();
        // The second call must do nothing: the notices below hold a single "Init".
        Initialize();
        stage.Add<Saver>();
        stage.Frame(2);
        EXPECT_EQ(kitSpy.tickTime, static_cast<float>(Clock::GameTime()));
        EXPECT_EQ(kitSpy.tickDelta, Clock::FrameTime());
        // Destroys the first Saver with its scene, while the plugin lives on for the second.
        Scenes::Replace("Other");
        stage.Add<Saver>();
        Application::Leave();
    }
    // The first "Used" comes from the replaced scene and the second from leaving, still ahead of
    // "Quit". Leaving ends with "Quit" and sends no "Destroyed".
    EXPECT_THAT(kitSpy.notices,
                ElementsAre("Init", "Created", "Started", "Used", "Focus 0", "Pause 1", "Used", "Quit"));
    EXPECT_FALSE(Plugin::IsInitialized());
    // After the end the front is not brought back, and calls throw instead of reaching the kit.
    EXPECT_FALSE(Plugin::Instance());
    EXPECT_THROW(Plugin::CallQSDKFunction("dict"), QSDKException);
    EXPECT_THROW(Plugin::GetTeamId(), QSDKException);
}

TEST(Plugin, ACallOfTheKitBringsBackADestroyedFront)
{
    KitStage stage(Class::Named("Callbacks"));
    // Removes only the object in front; the session itself goes on, and the next call needs the
    // front again.
    Plugin::Instance()->Owner()->DestroyNow();
    stage.Frame();
    Plugin::CallQSDKFunction("BootFlow_Start", "Reboot", "Reboot");
    // The first pair was heard when the stage started and the second after the reboot.
    EXPECT_THAT(Callbacks::heard, ElementsAre(KitStage::kTeamId, "MainStart", KitStage::kTeamId, "Reboot"));

    bool isPosted = false;
    // The completion arrives only if the kit is ticked, so it shows that the restored front does
    // its work and does not merely exist.
    Plugin::NimbusBulkCommandQueue_PostCommands("Debug", "", [&](bool ok, const std::string&) { isPosted = ok; });
    stage.Frame(3);
    EXPECT_TRUE(isPosted) << "The kit is ticked again";
}

TEST(Plugin, DestroyingTheBindingEndsTheSessionAndAnotherCanStart)
{
    Stage stage;
    Initialize();
    QSDK::Native::Instance()->Owner()->DestroyNow();
    EXPECT_FALSE(Plugin::IsInitialized());
    Initialize();
    // There is no "Started" because no frame runs in this test. "Destroyed" stands between the two
    // sessions.
    EXPECT_THAT(kitSpy.notices, ElementsAre("Init", "Created", "Destroyed", "Init", "Created"));
}

TEST(Plugin, ClearingTheFlagStopsTheTicksUntilANewSessionStarts)
{
    KitStage stage;
    const JSONNode node = JSONNode::ParseJSON("[1]");
    // Tells a completion that was not called from one that was called with false.
    std::optional<bool> posted;
    Plugin::NimbusBulkCommandQueue_PostCommands("Debug", "",
                                                [&](bool isSuccess, const std::string&) { posted = isSuccess; });
    Plugin::SetInitialized(false);
    stage.Frame(3);
    EXPECT_EQ(posted, std::nullopt);

    Initialize();
    stage.Frame();
    // The new session fails what the old one left open, so the caller is not kept waiting. The old
    // node becomes invalid as well.
    EXPECT_EQ(posted, false);
    EXPECT_FALSE(node.IsValid());
}

TEST(Plugin, AnUnreadableCodeArchiveFailsTheStart)
{
    Stage stage;
    // A file below this name turns the archive into a folder, which cannot be read as a file. The
    // start has to fail before the kit hears of it.
    stage.WriteContent("code.vta/folder", "");
    EXPECT_THAT([] { Initialize(); }, ThrowsMessage<QSDKException>(HasSubstr("code.vta")));
    EXPECT_FALSE(QSDK::Native::Initialized());
    EXPECT_THAT(kitSpy.notices, IsEmpty());
}

TEST(Plugin, PacksVersions)
{
    // One byte for each of the first two numbers and two bytes for the third. The fourth part is
    // ignored, and missing parts count as 0.
    EXPECT_EQ(Plugin::BuildVersionNumber("1.2.3.beta"), 0x01020003u);
    EXPECT_EQ(Plugin::BuildVersionNumber("4"), 0x04000000u);
    // Larger numbers keep their low bits: 258 is 0x102 and gives 02, 300 is 0x12C and gives 2C,
    // and 0x10005 gives 0005.
    EXPECT_EQ(Plugin::BuildVersionNumber(258, 300, 0x10005), 0x022C0005u);
}

TEST(Plugin, CallsFunctionsAndMethodsWithAnyNumberOfArguments)
{
    KitStage stage;
    const JSONNode dictionary = Plugin::CallQSDKFunction("dict").GetJSONNode();
    // The three calls pass three, six and eight arguments after the function's name. The surplus
    // numbers have no effect on the result; they are there to reach the longer forms of the call.
    Plugin::CallQSDKFunction("dict_set", dictionary, "few", 1.0);
    Plugin::CallQSDKFunction("dict_set", dictionary, "six", "text", 4, 5, 6);
    Plugin::CallQSDKFunction("dict_set", dictionary, "many", 7, 4, 5, 6, 7, 8);
    EXPECT_EQ(dictionary.ToJson(), Json::Parse(R"({"few": 1.0, "six": "text", "many": 7})"));

    // The same operation is reached through the object and through the name of its class.
    const Param byObject = Plugin::CallQSDKMethod(KitStage::Module("user_core"), "get", "CalloutState");
    const Param byClass = Plugin::CallQSDKStaticMethod("user_core", "get", "CalloutState");
    EXPECT_TRUE(byObject.IsValid());
    EXPECT_EQ(byClass.GetParamType(), byObject.GetParamType());

    // A method call needs a target and a method name, so a single value is too short for both
    // forms.
    const std::vector<Param> one{"user_core"};
    EXPECT_THAT([] { Plugin::CallQSDKFunction(std::vector<Param>()); },
                ThrowsMessage<QSDKException>(HasSubstr("without a function name")));
    EXPECT_THAT([&] { Plugin::CallQSDKMethod(one); }, ThrowsMessage<QSDKException>(HasSubstr("without an object")));
    EXPECT_THAT([&] { Plugin::CallQSDKStaticMethod(one); }, ThrowsMessage<QSDKException>(HasSubstr("without a class")));
}

TEST(Plugin, EveryHandleGoesBackOnceInARunWithErrors)
{
    KitStage stage(Class::Named("Callbacks"));
    stage.Frame();
    // Taken after a frame, when the handles released during the start have gone back.
    const Json before = HandleCounts();
    int surfaced = 0;
    int answered = 0;
    Plugin::SetExternalExceptionHandler([&](std::exception_ptr) { ++surfaced; });
    Callbacks::throws = true;

    // Lives outside the loop, so one handle stays out while the others come and go.
    JSONNode kept;
    for (int round = 0; round < 10; ++round) {
        const JSONNode team = JSONNode::GetJSONDocRoot("Team", Plugin::GetTeamId());
        kept = team["GameData"];
        team.ToJson();
        team.Get("GameData", "Missing", 3);
        // Refused because the id is text; the temporary node must be released although an
        // exception passes through.
        EXPECT_THROW(team["_id"].ToLong(), QSDKException);
        Plugin::CallQSDKMethod(KitStage::Module("user_core"), "get", "CalloutState");
        EXPECT_FALSE(Plugin::CallQSDKFunction("NoSuchFunction", "text", team).IsValid());
        EXPECT_FALSE(JSONNode::ParseJSON("{broken"));
        // Makes the kit call two callbacks, and both throw.
        Plugin::CallQSDKFunction("BootFlow_Start", "Reboot", "Reboot");
        NimbusRequest::Call("PostBulkCommands", [&](bool, const JSONNode&, const std::string&) {
            ++answered;
            throw Error("Broken answer");
        });
        // The last owner of this node is a finished thread, so its handle is released away from
        // the main thread. Joining ensures that this has happened before the frame.
        std::thread([node = team["_id"]] {}).join();
        stage.Frame();
        // The child stays usable although the document it was taken from in this round is a
        // separate handle.
        EXPECT_TRUE(kept.HasKey("Cards"));
    }
    // A round's team goes out of scope after that round's frame, so the tenth is still waiting to
    // be returned.
    EXPECT_EQ(HandleCounts().At("Nodes").AsInteger(), before.At("Nodes").AsInteger() + 2)
        << "One is kept, and the last team waits for the next frame";

    kept = {};
    stage.Frame();
    EXPECT_EQ(HandleCounts(), before);
    EXPECT_EQ(answered, 10);
    // Three a round: the two broken callbacks and the broken answer.
    EXPECT_EQ(surfaced, 30);
    EXPECT_THAT(stage.TakeErrors(), SizeIs(60));
}

TEST(Plugin, ErrorsOfCallbacksSurfaceFromLaterUpdatesOldestFirst)
{
    KitStage stage(Class::Named("Callbacks"));
    Callbacks::throws = true;
    // Both callbacks run although the first one throws. The error is logged at once and kept, so
    // that it does not break off the kit's call in the middle.
    Plugin::CallQSDKFunction("BootFlow_Start", "Reboot", "Reboot");
    EXPECT_THAT(stage.TakeErrors(),
                ElementsAre("[QSDK] CallEngineFunction(): Exception Occured: Broken test-team. Delaying throw until "
                            "next update to preserve call sequence.",
                            HasSubstr("Broken Reboot")));

    // One kept error comes out in each frame, in the order in which they occurred.
    for (const char* error : {"Broken test-team", "Broken Reboot"}) {
        stage.Frame();
        EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr(error)));
    }
    stage.Frame();
}

TEST(Plugin, CallbacksFindOperationsByClassAndName)
{
    KitStage stage(Class::Named("Callbacks"));
    const QSDKCallbackTable& table = *kitSpy.callbacks;

    // The precondition of the next two checks: with equal hashes, only comparing the names can
    // tell the functions apart.
    ASSERT_EQ(Plugin::HashString("Aa", 5381), Plugin::HashString("BB", 5381));
    EXPECT_EQ(CallBack(kFunction, {"Aa"}).GetString(), "Aa");
    // The form without arguments gets the name directly and stages nothing.
    EXPECT_EQ(Param::ParamStoreToParam(table.callEngineFunction0(Send("BB"))).GetString(), "BB");
    // Nest makes the kit stage other parameters, and its own two must survive that.
    EXPECT_EQ(CallBack(kFunction, {"Nest", "in", "tact"}).GetString(), "intact");
    // A function that returns nothing gives an invalid value, not an error.
    EXPECT_FALSE(CallBack(kFunction, {"OnNimbusTeamIDSet", "id"}).IsValid());
    EXPECT_EQ(table.callEngineMethod1(Send(Plugin::Instance()), Send("Increment"), Send(41)).value, 42);
}

TEST(Plugin, CallbacksRefuseWhatTheyCannotCall)
{
    KitStage stage(Class::Named("Callbacks"));
    const auto object = SceneObject::Create("Gone");
    // Made while the object was alive, so the id was once known. The refusal is then about the
    // object and not about the parameters.
    const Param gone = object;
    object->DestroyNow();
    const auto expectRefusal = [&](const Param& answer, const char* error) {
        EXPECT_FALSE(answer.IsValid());
        // Taking the errors also empties them, so each refusal must log exactly one.
        EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr(error)));
    };

    expectRefusal(CallBack(kFunction, {}), "CallEngineFunction(): Invalid parameters.");
    // The first parameter has to be the name as text; a number is refused like a missing one.
    expectRefusal(CallBack(kFunction, {1}), "CallEngineFunction(): Invalid parameters.");
    expectRefusal(CallBack(kFunction, {"Cc"}), "CallEngineFunction(): Invalid function.");
    expectRefusal(CallBack(kMethod, {Plugin::Instance()}), "CallEngineMethod(): Invalid parameters.");
    expectRefusal(CallBack(kMethod, {Plugin::Instance(), 1}), "CallEngineMethod(): Invalid parameters.");
    expectRefusal(CallBack(kMethod, {gone, "Increment", 1}), "CallEngineMethod(): Invalid object.");
    // "Aa" exists among the callback functions but is not a method of this object.
    expectRefusal(CallBack(kMethod, {Plugin::Instance(), "Aa"}), "CallEngineMethod(): Invalid method.");
    // A wrong number of arguments is an exception of the call, so it is also kept for the next
    // frame, where it appears once more below.
    expectRefusal(CallBack(kMethod, {Plugin::Instance(), "Increment"}), "CallEngineMethod(): Exception Occured: ");

    Param answer;
    std::thread([&] { answer = Param::ParamStoreToParam(kitSpy.callbacks->callEngineFunction0(Send("Aa"))); }).join();
    // Entries from another thread wait in a queue and have to be delivered before they can be
    // read.
    Log::DeliverQueuedEntries();
    expectRefusal(answer, "Trying to execute engine function from thread other than main thread.");

    const size_t indexed = Param::ObjectIndexSize();
    stage.Frame();
    EXPECT_EQ(Param::ObjectIndexSize(), indexed - 1) << "The destroyed object is forgotten";
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("takes 1 arguments")));
}

TEST(Plugin, AnErrorOfTheKitIsThrownIfTheConfigurationAsks)
{
    Stage stage;
    // Written before the start, so that the session begins with this behaviour.
    stage.WriteContent("resources/QSDK.RuntimeConfig.asset",
                       R"({"class": "QSDK.RuntimeConfig", "AssertBehaviour": "ThrowException"})");
    std::exception_ptr surfaced;
    Plugin::SetExternalExceptionHandler([&](std::exception_ptr exception) { surfaced = exception; });
    Initialize();

    // The error comes from another thread, and the exception is expected on a frame of the main
    // one. The 5 is 4 + 1, two flags that the report spells out.
    std::thread(kitSpy.callbacks->errorHandler, 5, Send("Oops").value, Send("native").value, Send("a.py:1\n").value)
        .join();
    stage.Frame();

    const std::string report =
        "Oops\n\nFlags: MainThread BulkCommand \n\nNative Callstack:\nnative\nScript Callstack:\na.py:1\n\n";
    // The error is logged as well as handed to the handler, with the same report behind the
    // prefix.
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("[QSDK] " + report));
    ASSERT_TRUE(surfaced);
    EXPECT_THAT([&] { std::rethrow_exception(surfaced); },
                Throws<QSDKException>(AllOf(Property(&QSDKException::what, StrEq(report)),
                                            testing::Field(&QSDKException::Flags, 5),
                                            testing::Field(&QSDKException::ScriptCallstack, "a.py:1\n"))));
}

TEST(Plugin, WithoutAConfigurationAnErrorIsLoggedAndShownToDevelopers)
{
    for (const bool verbose : {false, true}) {
        Stage stage;
        Initialize(verbose);
        // The zeros stand for callstacks that are absent.
        kitSpy.callbacks->errorHandler(0, Send("Oops").value, 0, 0);
        stage.Frame();

        EXPECT_THAT(stage.TakeErrors(), SizeIs(1));
        // The flag serves as the count: the toast appears once when verbose and otherwise not at
        // all.
        EXPECT_THAT(LogTexts(stage),
                    Contains("[QSDK] Toast: Error: Oops, review device log for more info.").Times(verbose));
    }
}

TEST(Plugin, TheKitsLogKeepsItsLevels)
{
    Stage stage;
    Initialize();
    // Type 1 is a warning and 2 an error. A type without a level of its own, here 7, becomes an
    // ordinary entry.
    for (const int type : {1, 2, 7})
        kitSpy.callbacks->logWatcher(type, Send(ToText(type)).value);

    EXPECT_THAT(LogTexts(stage, LogType::Warning), ElementsAre("[QSDK] 1"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("[QSDK] 2"));
    EXPECT_THAT(LogTexts(stage), Contains("[QSDK] 7"));
}

TEST(Plugin, ThePlayerSeesThatADamagedSaveWasRestored)
{
    struct Desktop : Host {
        std::vector<std::string> boxes;
        void ShowMessage(const std::string& text) override { boxes.push_back(text); }
    };

    KitStage stage;
    // An empty file is the damage; the restart then has to fall back on a copy.
    Files::WriteText(Folders::EngineFile("saves/teams/test-team.json"), "");
    stage.Restart();
    auto host = std::make_unique<Desktop>();
    // The reference stays good after the move below, because moving the pointer leaves the object
    // where it is.
    const Desktop& desktop = *host;
    // The host arrives after the save was restored, so the message must have waited for someone to
    // show it.
    Application::SetHost(std::move(host));
    stage.Frame(2);

    EXPECT_THAT(desktop.boxes, ElementsAre(HasSubstr("test-team.json.damaged-1")));
    EXPECT_THAT(LogTexts(stage, LogType::Warning), Contains(HasSubstr("newest sound copy")));
}

TEST(Plugin, EachPostKeepsItsOwnCompletion)
{
    KitStage stage;
    std::vector<std::string> ended;
    for (const std::string reason : {"First", "Second"}) {
        // The reason is captured by copy because the completion runs after its round of the loop
        // has ended.
        Plugin::NimbusBulkCommandQueue_PostCommands(reason, "", [&, reason](bool isSuccess, const std::string& error) {
            ended.push_back(Format("{0} {1} {2}", reason, isSuccess, error));
        });
        // A post without a completion stands between the others and must not take or shift theirs.
        Plugin::NimbusBulkCommandQueue_PostCommands("DebugPostNow", "");
    }
    stage.Frame(3);
    EXPECT_THAT(ended, ElementsAre("First True 0", "Second True 0"));
}

TEST(Plugin, ACompletionFailsWithItsSessionAndTakesNoAnswerOfTheNext)
{
    Stage stage(Stage::Content::Shipped);
    std::vector<std::string> ended;
    for (const std::string session : {"Old", "New"}) {
        // In the second round this ends the old session while its installation is still
        // unanswered, so that completion fails.
        QSDK::Native::Instance()->Owner()->DestroyNow();
        Initialize();
        Plugin::CreateInstallation([&, session](bool isSuccess, const std::string&) {
            ended.push_back(Format("{0} {1}", session, isSuccess));
        });
    }
    // Ticks the kit by hand before the stage's first frame, so an answer can arrive ahead of the
    // client's own update.
    _QSDK_AppUpdate(0, 0);
    stage.Frame(3);
    EXPECT_THAT(ended, UnorderedElementsAre("Old False", "New True"));
}

TEST(Plugin, ACompletionFromAnotherThreadRunsOnTheMainThread)
{
    KitStage stage;
    kitSpy.createTeam = [](QSDKTeamCompletion complete, QSDKRequestCompletion) {
        // The text dies as soon as the call returns, so it has to be copied before the completion
        // is passed to the main thread. Forty characters exceed the usual small-string buffer, and
        // the null error must be accepted too.
        std::thread([&] { complete(true, nullptr, std::string(40, 'x').c_str()); }).join();
    };
    std::string teamId;
    // The main thread's id is taken here, when the completion is made, and compared when it runs.
    const auto onTeam = [&, main = std::this_thread::get_id()](bool, const std::string&, const std::string& id) {
        EXPECT_EQ(std::this_thread::get_id(), main);
        teamId = id;
    };
    Plugin::CreateTeam(onTeam, {});
    stage.Frame();
    EXPECT_EQ(teamId, std::string(40, 'x'));
}

TEST(Plugin, TagsCannotBeForgedOrTooMany)
{
    KitStage stage;
    // The value of "b" would read as a second tag, admin=1. That tag is dropped with an error,
    // while the others and the sample are kept.
    Plugin::StatsCount("hits", 3, {{"a", "1"}, {"b", "2,admin=1"}, {"c", "3"}});
    EXPECT_THAT(LogTexts(stage), Contains("[QSDK] Sample hits,a=1,c=3 3 count"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("\"b\" by StatsCount for hits")));

    // Seven tags are the limit, and repeated ones are not merged: 7 times the four bytes of ",k=v"
    // gives 28.
    EXPECT_THAT(Plugin::ToTagsByteString("StatsGauge", "speed", Plugin::Tags(7, {"k", "v"})), SizeIs(28));
    // One tag too many drops the whole list, but the sample is still sent.
    Plugin::StatsGauge("speed", 1.5f, Plugin::Tags(8, {"k", "v"}));
    EXPECT_THAT(LogTexts(stage), Contains("[QSDK] Sample speed 1.5 gauge"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("(tags.Count=8 > 7) by StatsGauge for speed\n")));
}

TEST(NimbusRequest, HearsOfSuccessAndOfFailure)
{
    KitStage stage;
    std::vector<std::string> answers;
    const auto keep = [&](bool success, const JSONNode& response, const std::string& error) {
        answers.push_back(Format("{0} {1} {2}", success, response.IsObject(), error));
    };
    NimbusRequest::Call("PostBulkCommands", keep, std::array<Param, 1>{"Debug"});
    stage.Frame();
    NimbusRequest::Call("PostBulkCommands", keep);
    // Cancelled before a frame could bring the answer. The callback still hears of it, with an
    // object as the response, and only this failure is logged.
    Plugin::CallQSDKFunction("Nimbus_CancelAllServerRequests");
    stage.Frame();

    EXPECT_THAT(answers, ElementsAre("True True success", "False True Cancelled"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("QSDK.NimbusRequest Error:PostBulkCommands Cancelled"));
}

TEST(NimbusHostConfig, AShippedHostCanBeChosenForGood)
{
    using QSDK::NimbusHostConfig;
    Stage stage(Stage::Content::Shipped);
    EXPECT_FALSE(NimbusHostConfig::HasNimbusHost());
    // Copied, so that it can be compared after the restart has rebuilt the configuration.
    const NimbusHostConfig::NimbusHostData host = ConfigSystem::GetConfig<NimbusHostConfig>()->NimbusHosts().at(0);
    NimbusHostConfig::SetHost(host);

    // The choice has to outlast the engine, so keeping it in memory would not be enough.
    stage.Restart();
    EXPECT_TRUE(NimbusHostConfig::HasNimbusHost());
    EXPECT_EQ(NimbusHostConfig::NimbusHost(), host.URL);
    EXPECT_EQ(NimbusHostConfig::NimbusHostLabel(), host.Name);
}

} // namespace
