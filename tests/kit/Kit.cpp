/*
 * Runs the SDK's program inside a test and turns what it returns into JSON values. A Kit prepares
 * a folder, starts the SDK and boots it; calls go out through CallPrepared and come back through
 * Answer, while callbacks reach the kit through s_kit and are kept as replies, callbacks, log
 * lines or errors. Strings and JSON nodes are numbered resources: TakeText and TakeNode copy one
 * and then release it. The destructor compares the handle counts with those taken at the start.
 */
#include "tests/kit/Kit.h"

#include <bit>
#include <fstream>

namespace kit::test {
namespace {

namespace fs = std::filesystem;

// The callback table holds plain functions without captures, so they find the kit through this
// pointer. It must be set before the SDK starts.
Kit* s_kit = nullptr;

fs::path MakeFolder()
{
    // mkdtemp replaces the X characters in place, so it needs a buffer of its own that can be
    // written.
    std::string path = fs::temp_directory_path() / "kit-test-XXXXXX";
    if (!mkdtemp(path.data()))
        throw std::runtime_error("Cannot make " + path);
    return path;
}

// Objects are merged member by member, a null removes a member, and anything else replaces the
// target. {"a": {"b": 1, "c": 2}} with the patch {"a": {"b": null}} becomes {"a": {"c": 2}}.
void Merge(json::value& target, const json::value& patch)
{
    if (!patch.is_object() || !target.is_object()) {
        target = patch;
        return;
    }
    for (const auto& [key, member] : patch.get_object())
        if (member.is_null())
            target.get_object().stable_erase(key);
        else
            Merge(target.get_object()[key], member);
}

// The actual objects may have further members at any depth. Arrays must have the same length and
// order, but their elements are again compared by inclusion.
bool IsIncluded(const json::value& expected, const json::value& actual)
{
    if (expected.is_object() && actual.is_object())
        return std::ranges::all_of(expected.get_object(), [&](const auto& member) {
            const json::value* other = actual.get_object().if_contains(member.key());
            return other && IsIncluded(member.value(), *other);
        });
    if (expected.is_array() && actual.is_array())
        return std::ranges::equal(expected.get_array(), actual.get_array(), IsIncluded);
    return expected == actual;
}

MATCHER_P(IncludesJson, expected, "includes " + json::serialize(expected))
{
    return IsIncluded(expected, arg);
}

std::string CopyText(int64_t size, const std::function<void(char*, int64_t)>& copy)
{
    std::string text(size, '\0');
    copy(text.data(), size);
    return text;
}

// Children are read through TakeNode, so their ids are released on the way. The id of the node
// itself is left to the caller.
json::value ReadNode(int64_t node)
{
    if (_QSDK_GetJSONNode_IsObject(node)) {
        json::object object;
        // The keys arrive as one text, separated by white space.
        std::istringstream keys(
            CopyText(_QSDK_GetJSONNode_GetKeysBufferSize(node), std::bind_front(_QSDK_GetJSONNode_GetKeys, node)));
        for (std::string key; keys >> key;)
            object[key] = TakeNode(_QSDK_GetJSONNodeIdWithKey(node, key.c_str()));
        return object;
    }
    if (_QSDK_GetJSONNode_IsArray(node)) {
        json::array list;
        // The length of the list so far is also the index of the next child.
        while (std::ssize(list) < _QSDK_GetJSONNode_GetChildCount(node))
            list.push_back(TakeNode(_QSDK_GetJSONNodeIdWithIndex(node, std::ssize(list))));
        return list;
    }
    if (_QSDK_GetJSONNode_IsString(node))
        return json::value(
            CopyText(_QSDK_GetJSONNode_GetStringBufferSize(node), std::bind_front(_QSDK_GetJSONNode_GetString, node)));
    // The comparison makes this a JSON boolean instead of a number.
    if (_QSDK_GetJSONNode_IsBool(node))
        return _QSDK_GetJSONNode_GetBool(node) != 0;
    if (_QSDK_GetJSONNode_IsLong(node))
        return _QSDK_GetJSONNode_GetInt(node);
    if (_QSDK_GetJSONNode_IsDouble(node))
        return _QSDK_GetJSONNode_GetFloat(node);
    return nullptr;
}

std::string TakeText(int64_t id)
{
    // The text is copied before its id is released.
    std::string text = _QSDK_GetRegisteredString(id);
    _QSDK_UnregisterString(id);
    return text;
}

QSDKParam ToParam(const json::value& value)
{
    // Objects and arrays are parsed on the other side and come back as a parameter that holds a
    // node, which CallPrepared releases after the call.
    if (value.is_structured())
        return _QSDK_CallFunction1(TextParam("ParseJSON"), TextParam(json::serialize(value)));
    if (value.is_string())
        return TextParam(value.get_string());
    // A double travels as its bit pattern in the integer field; Take reverses this.
    if (value.is_double())
        return {QSDK_PARAM_DOUBLE, std::bit_cast<int64_t>(value.get_double())};
    if (value.is_null())
        return {};
    // Booleans are sent as 1 or 0, so they come back as numbers.
    return {QSDK_PARAM_LONG, value.is_bool() ? value.get_bool() : value.to_number<int64_t>()};
}

QSDKParam CallPrepared(QSDKParam (*call)(), std::vector<QSDKParam> params, const std::vector<json::value>& arguments)
{
    // Converting an argument may itself call into the SDK, so this is finished before the
    // parameter list is cleared and filled.
    std::ranges::transform(arguments, std::back_inserter(params), ToParam);
    _QSDK_ClearParams();
    std::ranges::for_each(params, _QSDK_AddParam);
    const QSDKParam answer = call();
    for (const QSDKParam param : params)
        if (param.type == QSDK_PARAM_JSON_NODE)
            _QSDK_RemoveJSONNodeId(param.value);
    return answer;
}

json::value At(const json::value& root, std::string_view pointer)
{
    // A pointer that leads nowhere yields null instead of an exception, so a missing member and a
    // null one look the same.
    json::error_code missing;
    const json::value* value = root.find_pointer(pointer, missing);
    return value ? *value : json::value();
}

} // namespace

json::value operator""_json(const char* text, size_t size)
{
    return json::parse({text, size});
}

testing::Matcher<const json::value&> Includes(json::value expected)
{
    return IncludesJson(std::move(expected));
}

Kit::Kit(Options options)
    : folder(MakeFolder())
    , m_options(std::move(options))
{
    if (std::exchange(s_kit, this))
        throw std::logic_error("There can be only one kit at a time");
    setenv("DIAMOND_RALLY_SAVES", (folder / "saves").c_str(), true);
    // The tuning must be in place before Start, as the program is started beside it.
    WriteTuning(m_options.tuning);
    Start();
    // This is the baseline for the destructor, taken before the boot, so whatever a boot or a test
    // holds must be given back.
    m_handlesAtStart = Call("GetHandleCounts");
    if (!m_options.boots)
        return;
    _QSDK_AddKeychainTeamId("test-team");
    EXPECT_TRUE(Boot());
}

Kit::~Kit()
{
    // Errors that a test expects have to be fetched with TakeErrors, or the test fails here.
    EXPECT_THAT(m_errors, testing::IsEmpty());
    // The counts are asked for while the program is still alive.
    EXPECT_EQ(Call("GetHandleCounts"), m_handlesAtStart);
    _QSDK_AppDestroyed();
    s_kit = nullptr;
    fs::remove_all(folder);
}

json::value Kit::CallWith(std::string_view function, const std::vector<json::value>& arguments)
{
    return Answer(CallPrepared(_QSDK_CallFunctionN, {TextParam(function)}, arguments));
}

json::value Kit::AskWith(std::string_view module, std::string_view method, const std::vector<json::value>& arguments)
{
    // The module is looked up by name as an attribute of the registry, and the method is then
    // called on it.
    const QSDKParam registry = _QSDK_CallFunction0(TextParam("GetRegistry"));
    const QSDKParam object = _QSDK_CallFunction2(TextParam("getattr"), registry, TextParam(module));
    return Answer(CallPrepared(_QSDK_CallMethodN, {object, TextParam(method)}, arguments));
}

// The request number goes in as the first argument and comes back with the reply, where OnCallback
// files it. The reply must not arrive inside the call but after exactly one Update.
Reply Kit::RequestWith(std::string_view name, std::vector<json::value> arguments)
{
    const int64_t request = ++m_lastRequest;
    arguments.insert(arguments.begin(), request);
    const json::value atOnce = CallWith(name, arguments);
    // This tells a function that returned nothing from one that returned null. A value returned at
    // once takes the place of the node in the reply.
    const bool answeredAtOnce = lastType != QSDK_PARAM_UNDEFINED;
    EXPECT_EQ(replies.count(request), 0) << name << " replied inside its call";
    Update();
    EXPECT_EQ(replies.count(request), 1) << name;

    Reply reply = replies.contains(request) ? replies.find(request)->second : Reply();
    if (answeredAtOnce)
        reply.node = atOnce;
    return reply;
}

json::value Kit::Post(std::string_view reason)
{
    const Reply reply = Request("PostBulkCommands", reason);
    EXPECT_TRUE(reply.success);
    EXPECT_EQ(reply.error, "success");
    return reply.node;
}

json::array Kit::ClaimAtHub()
{
    json::array delivered;
    const json::value waiting = Ask("pending_rewards_core", "get_values");
    // An empty object as the answer means that nothing was delivered, so there is nothing to post.
    for (const json::value& entry : waiting.as_array())
        if (Command("ClaimPendingReward", entry.at("id")) != json::object())
            delivered.push_back(Post("ClaimPendingReward"));
    return delivered;
}

void Kit::Update()
{
    _QSDK_AppUpdate(0, 1.0 / 60);
}

bool Kit::Boot()
{
    // Old callbacks are dropped so that the last one, which decides on success, belongs to this
    // boot.
    callbacks.clear();
    Call("BootFlow_Start", "Cold", "MainStart");
    if (callbacks.empty() || callbacks.back()[0] != "OnNimbusBootFlowComplete")
        return false;
    // A team document that exists is brought up to date; otherwise a new one is created.
    if (Call("CheckGameDataAvailableInTeamDoc") == 1)
        Command("FixupGameState", "analytics");
    else
        Command("CreateNewGameState", TeamId());
    return true;
}

bool Kit::Relaunch()
{
    Start();
    return Boot();
}

void Kit::Wait(int64_t seconds)
{
    // The total is sent, not the step: after Wait(10), Wait(5) sends 15 if the count began at 0.
    m_deviceTime += seconds;
    Call("DebugCommandSimulateDeviceTime", m_deviceTime);
}

int64_t Kit::Now()
{
    return Call("NimbusServerTime").as_int64();
}

json::value Kit::Document(std::string_view pointer)
{
    return At(TakeNode(_QSDK_GetJSONDocRootId("Team", TeamId().c_str())), pointer);
}

json::value Kit::Tuning(std::string_view root, std::string_view pointer)
{
    return At(TakeNode(_QSDK_GetJSONTuningRootId(std::string(root).c_str())), pointer);
}

void Kit::EditSave(const json::value& patch)
{
    json::value save = Saved();
    // Saved returns the bare content, so the file is written back without a checksum around it.
    // The relaunch makes the program read it.
    Merge(save, patch);
    WriteFile(SaveFile(), json::serialize(save));
    EXPECT_TRUE(Relaunch());
}

void Kit::InstallUpdate(const json::value& tuning)
{
    WriteTuning(tuning);
    EXPECT_TRUE(Relaunch());
}

int64_t Kit::Balance(std::string_view currency)
{
    return Ask("currencies_manager", "get_balance", currency).as_int64();
}

void Kit::SetBalance(std::string_view currency, int64_t amount)
{
    // The difference is granted, as text: going from 30 to 10 sends "-20".
    Command("Debug_GrantCurrency", currency, std::to_string(amount - Balance(currency)));
}

std::string Kit::TeamId() const
{
    return CopyText(_QSDK_GetTeamIdStringBufferSize(), _QSDK_GetTeamIdString);
}

fs::path Kit::SaveFile() const
{
    return folder / "saves/teams" / (TeamId() + ".json");
}

json::value Kit::Saved() const
{
    const json::value file = json::parse(ReadFile(SaveFile()));
    // Both forms of the file are read, the bare content and the one wrapped with a checksum.
    return file.as_object().contains("Checksum") ? file.at("Content") : file;
}

std::vector<std::string> Kit::TakeErrors()
{
    // The list is emptied, so errors taken here no longer fail the destructor.
    return std::exchange(m_errors, {});
}

// Without a patch there is no folder beside the code archive, and the kit finds the content by itself.
void Kit::WriteTuning(const json::value& patches)
{
    if (patches.as_object().empty())
        return;
    // The content is copied once, so patches of a later update add to the earlier ones.
    if (!exists(folder / "tuning"))
        fs::copy(ProgramFolder() / "content/tuning", folder / "tuning");
    for (const auto& [root, patch] : patches.as_object()) {
        const fs::path file = folder / "tuning" / (std::string(root) + ".json");
        // A root without a file starts as null, and the merge then puts the whole patch in its
        // place.
        json::value document = exists(file) ? json::parse(ReadFile(file)) : json::value();
        Merge(document, patch);
        WriteFile(file, json::serialize(document));
    }
}

void Kit::Start()
{
    // Functions and methods share one handler. It returns a registered string, so a result that is
    // not released shows up in the handle counts.
    const auto call = [] {
        s_kit->OnCallback();
        return TextParam("a result that the kit must release");
    };
    const QSDKCallbackTable table{
        .errorHandler =
            [](int32_t flags, int64_t message, int64_t nativeStack, int64_t scriptStack) {
                s_kit->m_errors.push_back('[' + std::to_string(flags) + "] " + TakeText(message) +
                                          TakeText(nativeStack) + TakeText(scriptStack));
            },
        .clearEngineParams = [] { s_kit->m_staged.clear(); },
        .addEngineParam = [](QSDKParam param) { s_kit->m_staged.push_back(Take(param)); },
        .callEngineFunctionN = call,
        .callEngineMethodN = call,
        .logWatcher =
            [](int32_t type, int64_t message) {
                s_kit->log.push_back(TakeText(message));
                if (type == QSDK_LOG_FOR_PLAYER)
                    s_kit->toldPlayer.push_back(s_kit->log.back());
            },
    };
    _QSDK_Init("pitchduel", 1 << 24, (folder / "code.vta").c_str(), m_options.isDevelopment, &table, 65536, false);
    _QSDK_AppCreated();
    _QSDK_AppStarted();
    // A relaunch starts the program anew, so the simulated time reached so far has to be sent
    // again.
    Wait(0);
}

json::value Kit::Answer(QSDKParam answer)
{
    // The type is noted before an object is replaced by what its "get" returns.
    lastType = answer.type;
    return Take(answer.type == QSDK_PARAM_OBJECT ? _QSDK_CallMethod0(answer, TextParam("get")) : answer);
}

void Kit::OnCallback()
{
    // The staged parameters are moved out first, so the next callback starts with an empty list.
    const json::array call = std::exchange(m_staged, {});
    // A number in front marks the reply to a request: number, "OnCallComplete", success, node,
    // error. Other callbacks begin with their name.
    if (call.at(0).is_int64()) {
        EXPECT_EQ(call.at(1), "OnCallComplete");
        replies.emplace(call[0].get_int64(), Reply{call.at(2) == 1, call.at(3), call.at(4).as_string().c_str()});
        return;
    }
    callbacks.push_back(call);
    // Callbacks whose name starts with "Handle" count as errors as well as callbacks.
    if (call[0].as_string().starts_with("Handle"))
        m_errors.push_back(json::serialize(call));
}

QSDKParam TextParam(std::string_view text)
{
    // The view need not end in a zero, so it is copied into a string first.
    return {QSDK_PARAM_STRING, _QSDK_RegisterString(std::string(text).c_str())};
}

json::value Take(QSDKParam param)
{
    switch (param.type) {
    case QSDK_PARAM_LONG:
        return param.value;
    case QSDK_PARAM_DOUBLE:
        return std::bit_cast<double>(param.value);
    case QSDK_PARAM_STRING:
        return json::value(TakeText(param.value));
    case QSDK_PARAM_JSON_NODE:
        return TakeNode(param.value);
    // Types without a JSON counterpart here become null.
    default:
        return nullptr;
    }
}

json::value TakeNode(int64_t id)
{
    json::value value = ReadNode(id);
    _QSDK_RemoveJSONNodeId(id);
    return value;
}

fs::path ProgramFolder()
{
    // On Linux this link points to the running program, so the result does not depend on the
    // working directory.
    return fs::read_symlink("/proc/self/exe").parent_path();
}

std::string ReadFile(const fs::path& path)
{
    // A file that cannot be opened yields an empty text, which json::parse then rejects.
    return (std::ostringstream() << std::ifstream(path).rdbuf()).str();
}

void WriteFile(const fs::path& path, std::string_view text)
{
    std::ofstream(path) << text;
}

} // namespace kit::test
