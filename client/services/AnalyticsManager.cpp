/*
 * Carries events to GameAnalytics, holding them back until the service has started. Events come
 * from the Create methods or are unpacked from a command's JSON, and all of them pass through
 * HandleEvent, which either queues or sends them. The queue and the two state flags are shared
 * through Service<Sink>. Initialize creates the scene object, OnStart sets the keys, and
 * StartService then opens the way for events.
 */
#include "client/services/AnalyticsManager.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/BuildConfig.h"
#include "client/common/GameDebug.h"
#include "client/services/analytics/GameAnalyticsEvent.h"
#include "engine/core/RegisterClass.h"

#include <deque>

using platform::GameAnalytics;

REGISTER_CLASS(AnalyticsManager);

namespace {

// Apart from the manager, because events may come before it exists.
struct Sink {
    // Set by the first Initialize and read nowhere else. It does not say that the service runs,
    // which is what readyForEvents is for.
    bool initialized = false;
    bool readyForEvents = false;
    std::deque<std::unique_ptr<GameAnalyticsEvent>> unprocessedEvents;
};

// The service's own names differ from the backend's: "Lose" becomes Loss and "Draw" becomes Tie.
// The match is exact, including case.
constexpr std::pair<std::string_view, ProgressionType> kProgressionTypes[] = {
    {"Win", ProgressionType::Win}, {"Lose", ProgressionType::Loss}, {"Draw", ProgressionType::Tie}};

// Stamps the event with the command's name, index and time. This has to come before HandleEvent,
// which takes ownership and may send the event at once.
void HandleOfCommand(const JSONNode& command, std::unique_ptr<GameAnalyticsEvent> event)
{
    event->add_metadata(command["_cmd_name"].GetString(), command["_cmd_index"].GetLong(),
                        command["_cmd_time"].GetFloat());
    AnalyticsManager::HandleEvent(std::move(event));
}

void HandleTransactions(const JSONNode& command)
{
    const std::string type = command["event_type"].GetString();
    const std::string id = command["event_id"].GetString();
    const JSONNode transactions = command["transactions"];
    const std::vector<std::string> currencies = transactions.GetKeys();
    // Only a warning: an incomplete event is still sent below.
    if (!currencies.empty() && (type == "INCOMPLETE" || id == "INCOMPLETE"))
        Log::Info("WARNING - incomplete GameAnalytics event");
    for (const std::string& currency : currencies) {
        const JSONNode change = transactions[currency];
        // A currency whose amount did not change gives no event. With a delta of -50 and a val of
        // 200, the event carries both numbers.
        if (const int64_t delta = change["delta"].GetLong())
            HandleOfCommand(
                command, std::make_unique<AnalyticsResourceEvent>(type, id, currency, delta, change["val"].GetLong()));
    }
}

void HandleDesignEvents(const JSONNode& command)
{
    const JSONNode events = command["design_events"];
    // Each design event is an array, with its id at index 0 and its value at index 1.
    for (int64_t i = 0; i < events.GetChildCount(); ++i)
        HandleOfCommand(command,
                        std::make_unique<AnalyticsDesignEvent>(events[i][0].GetString(), events[i][1].GetFloat()));
}

void HandleProgressionEvents(const JSONNode& command)
{
    const JSONNode events = command["progression_events"];
    for (int64_t i = 0; i < events.GetChildCount(); ++i) {
        const JSONNode event = events[i];
        const std::string name = event["type"].GetString();
        const auto type = std::ranges::find(kProgressionTypes, name, [](const auto& row) { return row.first; });
        if (type == std::end(kProgressionTypes)) {
            Log::Info("Unknown progression type: " + name);
            // An unknown type costs just this one event, and the rest of the list is still
            // handled.
            continue;
        }
        HandleOfCommand(command, std::make_unique<AnalyticsProgressionEvent>(
                                     type->second, event["prog1"].GetString(), event["prog2"].GetString(),
                                     event["prog3"].GetString(), event["score"].GetInt()));
    }
}

} // namespace

void AnalyticsManager::Initialize()
{
    // std::exchange returns the old flag while setting it, so the first call gets false and goes
    // on, and later ones return here.
    if (std::exchange(Service<Sink>().initialized, true))
        return;
    // Guarded on its own, so that the manager is still created if the team id cannot be had.
    Guard([] { GameAnalytics::Current().SetCustomId(Plugin::GetTeamId()); });
    const Ref<SceneObject> object = SceneObject::Create("AnalyticsManager");
    object->KeepAcrossScenes();
    object->AddComponent<AnalyticsManager>();
}

void AnalyticsManager::OnStart()
{
    // Without keys the service is not started from here, and events keep waiting in the queue.
    if (!GameAnalytics::Current().SetKeys(BuildConfig::GameAnalyticsGameKey(), BuildConfig::GameAnalyticsSecretKey()))
        return GameDebug::LogError("The analytics settings have no entry for this platform");
    StartService();
}

void AnalyticsManager::StartService()
{
    GameAnalytics::Current().Initialize();
    // Set after Initialize has returned, so no event reaches a service that is not yet set up. The
    // waiting events leave with the next HandleEvent and not here.
    Service<Sink>().readyForEvents = true;
    GameAnalytics::Current().SubscribeAdImpressions();
}

void AnalyticsManager::HandleEvent(std::unique_ptr<GameAnalyticsEvent> event)
{
    Sink& sink = Service<Sink>();
    if (sink.readyForEvents) {
        // The waiting events go first, which keeps the order in which they arrived.
        ProcessQueuedEvents();
        return ProcessEvent(*event);
    }
    // When 1000 events wait, the next one pushes out the oldest, so the queue never grows beyond
    // the limit.
    if (sink.unprocessedEvents.size() == kMaxUnprocessedEvents)
        sink.unprocessedEvents.pop_front();
    sink.unprocessedEvents.push_back(std::move(event));
}

void AnalyticsManager::ProcessQueuedEvents()
{
    // Empties the shared queue before the first event is sent, so a nested call finds nothing to
    // send twice.
    for (const auto& event : std::exchange(Service<Sink>().unprocessedEvents, {}))
        ProcessEvent(*event);
}

void AnalyticsManager::ProcessEvent(const GameAnalyticsEvent& event)
{
    // Each event has its own guard, so one that fails does not hold up those after it. If Send
    // throws, nothing is printed for it.
    Guard([&] {
        event.Send();
        event.DebugPrint();
    });
}

void AnalyticsManager::CreateDesignEvent(Text eventId, float value)
{
    // Events made here and in the two methods below carry no command metadata, as they do not pass
    // through HandleOfCommand.
    HandleEvent(std::make_unique<AnalyticsDesignEvent>(eventId, value));
}

void AnalyticsManager::CreateAdEvent(platform::AdAction action, platform::AdType type, Text sdk, Text placement)
{
    HandleEvent(std::make_unique<AnalyticsAdEvent>(action, type, sdk, placement));
}

void AnalyticsManager::CreateIAPEvent(Text itemType, Text itemId, Text currencyType, int cents, Text cartType)
{
    HandleEvent(std::make_unique<AnalyticsIAPEvent>(itemType, itemId, currencyType, cents, cartType));
}

void AnalyticsManager::HandleRegistryInstrumentation(const Param& instrumentation)
{
    // One guard spans all three kinds. If reading one kind throws, the kinds after it are skipped,
    // but events already handed on stay.
    Guard([&] {
        const JSONNode command = instrumentation.GetJSONNode();
        HandleTransactions(command);
        HandleDesignEvents(command);
        HandleProgressionEvents(command);
    });
}
