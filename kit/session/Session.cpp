#include "kit/session/Session.h"

#include "kit/core/Registry.h"
#include "kit/session/Files.h"

namespace kit {
namespace {

// The client's request object, unless it called the request as a plain function.
std::optional<int64_t> TakeRequest(std::span<const Value>& arguments)
{
    if (arguments.empty() || !std::holds_alternative<int64_t>(arguments.front()))
        return std::nullopt;
    const int64_t request = std::get<int64_t>(arguments.front());
    arguments = arguments.subspan(1);
    return request;
}

SharedJson ContentOf(const Value& object)
{
    if (const auto* node = std::get_if<JsonValue>(&object))
        return node->json;
    if (const auto* handle = std::get_if<ObjectHandle>(&object))
        return Unbox(*handle);
    return nullptr;
}

} // namespace

Session::Session(Settings newSettings, const QSDKCallbackTable* callbacks)
    : settings(std::move(newSettings))
    , account(settings.saveFolder, clock, client)
{
    client.Connect(callbacks);
}

Value Session::CallFunction(Text name, std::span<const Value> arguments)
{
    const RegisteredFunction* function = FindFunction(name);
    if (!function)
        throw Error("There is no function " + Quoted(name));
    if (function->isCheat && !settings.isDevelopment) {
        client.Log(QSDK_LOG_WARNING, std::string(name) + " is for development builds only");
        return {};
    }

    if (function->kind == RuleKind::PolledDocument)
        return Poll(function->rule, arguments);
    if (function->kind != RuleKind::Request)
        return Run(function->rule, arguments);
    StartRequest(function->rule, arguments);
    return {};
}

Value Session::CallMethod(const Value& object, Text name, std::span<const Value> arguments)
{
    if (SharedJson content = ContentOf(object); content && name == "get" && arguments.empty())
        return JsonValue{std::move(content)};
    if (const auto* module = std::get_if<ObjectHandle>(&object))
        return Run(GetMethod(*module, name), arguments);
    throw Error("This value has no method " + Quoted(name));
}

Session::Outcome Session::Attempt(Text name, const Work& work)
{
    try {
        Game game = CurrentGame();
        Value answer = work(game);
        account.Commit();
        for (const auto& [id, seconds] : game.BroadcastDelays())
            m_broadcasts[id] = clock.Now() + seconds;
        if (game.WantsSafeCopy())
            SyncOrWarn();
        return {Outcome::Done, std::move(answer)};
    } catch (const Refusal& refusal) {
        account.RollBack();
        client.Log(QSDK_LOG_INFO, std::string(name) + " was refused: " + refusal.what());
        return {Outcome::Refused, {}, refusal.what()};
    } catch (const std::exception& error) {
        account.RollBack();
        ReportFailure(name, error);
        return {Outcome::Failed, {}, error.what()};
    }
}

void Session::Defer(Text name, Work work, Completion complete)
{
    m_deferred.push_back({std::string(name), std::move(work), std::move(complete)});
}

Session::Completion Session::AnswerTo(std::optional<int64_t> request, Text goodText)
{
    return [this, request, goodText = std::string(goodText)](const Outcome& outcome) {
        const Value empty = JsonAnswer(json::object());
        if (request)
            client.CallMethod(*request, "OnCallComplete",
                              {ToValue(outcome.status != Outcome::Failed),
                               std::holds_alternative<JsonValue>(outcome.answer) ? outcome.answer : empty,
                               outcome.status == Outcome::Done ? goodText : outcome.reason});
        // Only this resets the client's count of lost connections.
        client.Call("OnHTTPResponseLog", {ToValue(1), ToValue(200), empty, empty});
    };
}

void Session::CancelRequests()
{
    for (Deferred& deferred : m_deferred)
        deferred.work = nullptr;
}

void Session::Update()
{
    for (const auto& [callback, arguments] : live.Update())
        client.Call(callback, arguments);
    SendDueBroadcasts();
    if (account.IsSyncDue())
        SyncOrWarn();

    // What a completion asks for waits for the next frame. The rest stays in the list, where it can be cancelled.
    for (size_t due = m_deferred.size(); due > 0 && !m_deferred.empty(); --due) {
        const Deferred deferred = std::move(m_deferred.front());
        m_deferred.erase(m_deferred.begin());
        deferred.complete(deferred.work ? Attempt(deferred.name, deferred.work)
                                        : Outcome{Outcome::Failed, {}, "Cancelled"});
    }
}

void Session::SendDueBroadcasts()
{
    const auto due = std::ranges::find_if(m_broadcasts, [&](const auto& each) { return each.second <= clock.Now(); });
    if (due == m_broadcasts.end())
        return;
    const std::string id = due->first;
    // Its rule may ask for the next one.
    m_broadcasts.erase(due);
    const Outcome outcome = Attempt(FindFunction(id)->rule, {});
    if (outcome.status == Outcome::Done)
        client.Call("Vireo_Event_Broadcast",
                    {JsonAnswer({{"id", id}, {"payload", *std::get<JsonValue>(outcome.answer).json}}), ToValue(false),
                     ToValue("")});
}

void Session::LoadTuning()
{
    json::object roots;
    for (const std::filesystem::path& file : JsonFilesIn(settings.tuningFolder))
        roots[file.stem().native()] = ParseDocument(ReadFile(file).value_or(""), file);
    if (roots.empty())
        throw Error("There is no tuning in " + settings.tuningFolder.string());
    LiveService::Announce(roots);

    // A new document, because the client may still hold nodes of the old one.
    m_tuningDocument = std::make_shared<Document>("tuning", std::move(roots));
    m_tuning = Node(m_tuningDocument);
}

SharedJson Session::TuningRoot(Text name) const
{
    const json::value* root = m_tuningDocument->root.get_object().if_contains(name);
    return root ? SharedJson(m_tuningDocument, root) : nullptr;
}

Game Session::CurrentGame()
{
    return Game(m_tuning, account.Team(), clock.Now());
}

Session::Outcome Session::Attempt(const Rule& rule, std::span<const Value> values)
{
    return Attempt(rule.name, [&](Game& game) {
        Arguments arguments(*this, game, rule.name, values);
        return rule(arguments);
    });
}

Value Session::Run(const Rule& rule, std::span<const Value> arguments)
{
    Outcome outcome = Attempt(rule, arguments);
    if (outcome.status == Outcome::Refused && rule.refused)
        return JsonAnswer(ParseJson(rule.refused, "The refusal of " + rule.name));
    return std::move(outcome.answer);
}

void Session::StartRequest(const Rule& rule, std::span<const Value> values)
{
    const std::optional<int64_t> request = TakeRequest(values);
    const auto work = [this, &rule, kept = std::vector(values.begin(), values.end())](Game& game) {
        Arguments arguments(*this, game, rule.name, kept);
        return rule(arguments);
    };
    Defer(rule.name, work, AnswerTo(request, "0"));
}

Value Session::Poll(const Rule& rule, std::span<const Value> arguments)
{
    const std::optional<int64_t> request = TakeRequest(arguments);
    const Outcome outcome = Attempt(rule, arguments.subspan(arguments.empty() ? 0 : 1));
    Defer(
        rule.name, [](Game&) { return Value(); },
        [outcome, answer = AnswerTo(request, "0")](const Outcome& wait) {
            answer(wait.status == Outcome::Done ? outcome : wait);
        });
    return outcome.status == Outcome::Refused ? JsonAnswer(nullptr) : outcome.answer;
}

// The command is saved by now, so it must not be reported as failed.
void Session::SyncOrWarn()
try {
    account.Sync();
} catch (const std::exception& error) {
    client.Log(QSDK_LOG_WARNING, error.what());
}

void Session::ReportFailure(Text name, const std::exception& error) const
{
    const std::string message = std::string(name) + ": " + error.what();
    if (dynamic_cast<const DiskError*>(&error))
        client.Log(QSDK_LOG_FOR_PLAYER, error.what());
    if (dynamic_cast<const BackendError*>(&error))
        return client.Call("HandleNimbusError", {ToValue("500"), ToValue("Backtrace"), ToValue("bulkcommand"), message,
                                                 message, JsonAnswer(json::object())});

    const bool isCommand = name.starts_with("Command");
    client.ReportError(QSDK_ERROR_SCRIPT | (isCommand ? QSDK_ERROR_BULK_COMMAND : 0), message);
    if (isCommand)
        client.Call("HandleBulkCommandException", {std::string(name), message});
}

} // namespace kit
