/*
 * Keeps one cache for each polled document and tells its listeners when the document is refreshed.
 * The end of a boot runs Register, which gives each cache a new descriptor. From then on every
 * update first applies the waiting listener changes and then polls. A refresh takes what the kit
 * has at once, and OnAnswer reads the document again when the backend has replied. Listener lists
 * change only in ApplyListenerChanges, never while they are being walked.
 */
#include "client/session/QSDKLocalCache.h"

#include "client/common/events/BootEvents.h"
#include "client/rules/core/ServerTime.h"
#include "client/session/QSDKNimbusRequest.h"
#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"

#include <algorithm>

namespace {

// The time argument that asks for all of a document.
constexpr int64_t kFromTheStart = 0;

// The server time always goes first, ahead of the call's own parameters: time 500 and one
// parameter "x" are sent as 500, "x". The return value is the kit's immediate result, while
// onAnswer hears from the backend later.
Param Send(const PolledCall& call, int64_t serverTime, QSDKNimbusRequest::Callback onAnswer = {})
{
    std::vector<Param> arguments{serverTime};
    arguments.insert(arguments.end(), call.params.begin(), call.params.end());
    return QSDKNimbusRequest::Call(call.function, std::move(onAnswer), arguments);
}

} // namespace

REGISTER_CLASS(QSDKLocalCache);

void QSDKLocalCache::Listen(const std::type_info& type, const AnyCallback& callback)
{
    if (!s_instance)
        return;
    // Queued instead of added, because a listener may call this while TellListeners is walking the
    // very same list.
    s_instance->m_pendingCallbacks.push_back({true, type, callback});
    if (const Cache* cache = s_instance->Find(type))
        cache->descriptor->Tell(callback);
    else
        Log::Error("[QSDK Local Cache] Attempt to Listen to a non-exist Data:" + TypeName(type));
}

void QSDKLocalCache::Release(const std::type_info& type, const AnyCallback& callback)
{
    if (s_instance)
        s_instance->m_pendingCallbacks.push_back({false, type, callback});
}

void QSDKLocalCache::Refresh(const std::type_info& type, bool queued, Urgency urgency)
{
    if (Cache* cache = s_instance ? s_instance->Find(type) : nullptr)
        s_instance->Refresh(*cache, queued, urgency);
}

// With queued set, the requests leave from Poll, which passes over types that nobody has listened
// to.
void QSDKLocalCache::ForceUpdateAll(bool queued)
{
    if (!s_instance)
        return;
    for (Cache& cache : s_instance->m_cachedData)
        s_instance->Refresh(cache, queued, Urgency::Forced);
}

void QSDKLocalCache::RequestOnce(std::function<void(const Param&)> deliver, const PolledCall& request,
                                 const PolledCall& read, int64_t serverTime)
{
    if (!s_instance)
        return;
    // Captures copies, since the answer comes after the caller's arguments may be gone. The first
    // result is delivered at once, and the read call follows only a good answer. No cache is
    // touched.
    deliver(Send(request, serverTime, [=](bool success, const JSONNode&, const std::string& error) {
        if (success && error == QSDKNimbusRequest::kNoError)
            deliver(Send(read, serverTime));
    }));
}

void QSDKLocalCache::OnAwake()
{
    EventManager::AddListener<GameEvents::NimbusBootFlowCompleteEvent>(this, &QSDKLocalCache::Register);
}

void QSDKLocalCache::OnUpdate()
{
    // Before the polling, so that a listener added since the last update hears of a refresh made
    // in this one, and a released one does not.
    ApplyListenerChanges();
    for (Cache& cache : m_cachedData)
        if (cache.isPolled)
            Poll(cache);
}

void QSDKLocalCache::Register()
{
    auto descriptors = CreateCacheDescriptors();
    // After the first boot the size stays the same, so the elements do not move and open requests
    // keep valid references. Listeners and queued requests survive as well.
    m_cachedData.resize(descriptors.size());
    for (size_t index = 0; index < descriptors.size(); ++index) {
        Cache& cache = m_cachedData[index];
        cache.descriptor = std::move(descriptors[index]);
        // Counts as an update, so the interval starts afresh at the boot. A changed or queued
        // request can still go out earlier.
        cache.lastUpdateTimestamp = Clock::GameTime();
        cache.lastServerTime = kFromTheStart;
    }

    // The screens that a silent reboot leaves open do not listen again. Those that a full one closed have let go.
    ApplyListenerChanges();
    // The only place where polling is switched off. Between boots a type is polled on even after
    // its last listener has gone.
    for (Cache& cache : m_cachedData)
        cache.isPolled = !cache.listeners.IsEmpty();
    EventManager::Raise(QSDKLocalCacheUpdated());
}

// Null for an unknown type, and for every type before the first boot.
QSDKLocalCache::Cache* QSDKLocalCache::Find(std::type_index type)
{
    const auto cache =
        std::ranges::find_if(m_cachedData, [&](const Cache& each) { return type == each.descriptor->DataType(); });
    return cache == m_cachedData.end() ? nullptr : &*cache;
}

void QSDKLocalCache::ApplyListenerChanges()
{
    // Empties the queue before the walk and keeps the order of the calls: Listen and then Release
    // in one frame leaves the callback out, the reverse leaves it in.
    for (const auto& [add, type, callback] : std::exchange(m_pendingCallbacks, {})) {
        Cache* cache = Find(type);
        if (!add && !(cache && cache->isPolled))
            Log::Error("[QSDK Local Cache] Attempt to Release a non-exist callback");
        if (!cache)
            continue;

        // Also ahead of an add: whoever listens again after every boot is still called only once.
        cache->listeners.Remove(callback.id);
        if (add) {
            cache->listeners.Add(callback);
            cache->isPolled = true;
        }
    }
}

void QSDKLocalCache::Poll(Cache& cache)
{
    const float interval = cache.descriptor->UpdateInterval();
    // An interval of zero or less is never due. With 120 and a last update at 1000, the next is
    // due once the time has passed 1120.
    const bool isDue = interval > 0 && Clock::GameTime() - cache.lastUpdateTimestamp > interval;
    // RequestChanged may note the new request as it is asked, and then says no when Refresh asks
    // again. Forced carries the finding over.
    const Urgency urgency = cache.descriptor->RequestChanged() || isDue ? Urgency::Forced : cache.queued;
    if (urgency == Urgency::None)
        return;

    // A document that cannot be read must neither hold up the others nor be asked for again in every frame.
    Guard([&] { Refresh(cache, false, urgency); });
    cache.queued = Urgency::None;
}

void QSDKLocalCache::Refresh(Cache& cache, bool queued, Urgency urgency)
{
    if (queued) {
        // Relies on the order of the enumerators: Forced stays Forced when a Normal request
        // follows it.
        cache.queued = std::max(cache.queued, urgency);
        return;
    }

    // Asked here too, for refreshes that do not come from Poll. After a changed request, asking
    // only for news since the last answer would miss the older part of the new document.
    const bool isForced = cache.descriptor->RequestChanged() || urgency == Urgency::Forced;
    const PolledCall request = cache.descriptor->Request();
    // Keeps a copy of the request, because the filter or search may have changed by the time the
    // answer arrives.
    const auto onAnswer = [this, &cache, request](bool success, const JSONNode&, const std::string& error) {
        OnAnswer(cache, request, success, error);
    };
    HandleData(cache, Send(request, isForced ? kFromTheStart : cache.lastServerTime, {this, onAnswer}), true);
}

void QSDKLocalCache::OnAnswer(Cache& cache, const PolledCall& request, bool success, const std::string& error)
{
    const bool isServed = error == QSDKNimbusRequest::kNoError;
    // A failed request, or an error other than "Disabled", leaves the document, the server time
    // and the listeners as they are.
    if (!success || (!isServed && error != "Disabled"))
        return;

    cache.descriptor->SetEnabled(isServed);
    cache.lastServerTime = GameServer::ServerTime::ServerEpoch();
    Log::Info(Format("[QSDK Local Cache System] {0} updated at server time: {1}",
                     TypeName(cache.descriptor->DataType()), cache.lastServerTime));
    if (isServed)
        return HandleData(cache, Send(cache.descriptor->Request(), cache.lastServerTime), false);

    Send(request, kFromTheStart);
    cache.lastUpdateTimestamp = Clock::GameTime();
    // Listeners are now told of a null document. What the descriptor had already handed to the
    // rules is not touched by this.
    cache.descriptor->Forget();
    TellListeners(cache);
}

void QSDKLocalCache::HandleData(Cache& cache, const Param& result, bool isFirstCall)
{
    // Set before the document is read, so that one which fails to read still waits for its next
    // interval.
    cache.lastUpdateTimestamp = Clock::GameTime();
    cache.descriptor->Take(result, isFirstCall);
    TellListeners(cache);
}

void QSDKLocalCache::TellListeners(const Cache& cache)
{
    ForEachGuarded(cache.listeners, [&](const AnyCallback& listener) { cache.descriptor->Tell(listener); });
}
