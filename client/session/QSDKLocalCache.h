#pragma once

#include "client/Prelude.h"
#include "client/common/EventManager.h"
#include "client/common/Singleton.h"
#include "client/session/QSDKLocalCacheContainer.h"

#include <typeindex>

// Keeps fresh what is not in the team document and has to be asked for: the club, its donations, the inbox, the club
// search and four leaderboards. T is the state document, such as ClubStateData. Without an instance nothing happens.
//
//     QSDKLocalCache::Listen<InboxStateData>({this, &InboxScreen::OnInbox});
//     QSDKLocalCache::UpdateData<InboxStateData>(true);
//
// A refresh calls the listeners twice: at once with what the kit has, and again when the backend has answered.
class QSDKLocalCache : public PersistentSingleton<QSDKLocalCache> {
public:
    // Raised after every boot of the kit, which empties the caches. Listeners stay.
    struct QSDKLocalCacheUpdated : EventManager::BaseEvent {};

    // Calls it at once with the last document. It hears of refreshes from the next update on, and from then on the
    // type is polled.
    template<class T>
    static void Listen(const QSDKLocalCachedDataRefreshCallback<T>& callback)
    {
        Listen(typeid(T), callback.Erased());
    }

    // Counts from the next update.
    template<class T>
    static void Release(const QSDKLocalCachedDataRefreshCallback<T>& callback)
    {
        Release(typeid(T), callback.Erased());
    }

    // Asks for what is new since the last answer. A queued request waits until the type has been listened to.
    template<class T>
    static void UpdateData(bool queued)
    {
        Refresh(typeid(T), queued, Urgency::Normal);
    }

    // Asks for all of it.
    template<class T>
    static void ForceUpdate(bool queued)
    {
        Refresh(typeid(T), queued, Urgency::Forced);
    }

    static void ForceUpdateAll(bool queued);

    // For a document that is not the player's own. Calls back at once, and again if the backend answers well.
    template<class T>
    static void ManualQSDKRequest(const QSDKLocalCachedDataRefreshCallback<T>& callback,
                                  const std::string& NimbusRequestFunctionName,
                                  const std::vector<Param>& NimbusRequestFunctionParams,
                                  const std::string& QSDKDataRequestFunctionName,
                                  const std::vector<Param>& QSDKDataRequestFunctionParams, int64_t lastCallServerTime)
    {
        RequestOnce([callback](const Param& result) { callback(ReadPolledDocument<T>(result)); },
                    {NimbusRequestFunctionName, NimbusRequestFunctionParams},
                    {QSDKDataRequestFunctionName, QSDKDataRequestFunctionParams}, lastCallServerTime);
    }

    // From the kit's first boot on.
    bool Initalized() const { return !m_cachedData.empty(); }

private:
    enum class Urgency { None, Normal, Forced };

    struct Cache {
        std::unique_ptr<IQSDKLocalDataInstanceBase> descriptor;
        CallbackList listeners;
        bool isPolled = false;
        Urgency queued = Urgency::None;
        // In game time.
        double lastUpdateTimestamp = 0;
        int64_t lastServerTime = 0;
    };

    struct TempCallbackContainer {
        bool add;
        std::type_index type;
        AnyCallback callback;
    };

    static void Listen(const std::type_info&, const AnyCallback&);
    static void Release(const std::type_info&, const AnyCallback&);
    static void Refresh(const std::type_info&, bool queued, Urgency);
    static void RequestOnce(std::function<void(const Param&)> deliver, const PolledCall& request,
                            const PolledCall& read, int64_t serverTime);

    void OnAwake() override;
    void OnUpdate() override;

    void Register();
    Cache* Find(std::type_index);
    void ApplyListenerChanges();
    void Poll(Cache&);
    void Refresh(Cache&, bool queued, Urgency);
    void OnAnswer(Cache&, const PolledCall& request, bool success, const std::string& error);
    void HandleData(Cache&, const Param& result, bool isFirstCall);
    void TellListeners(const Cache&);

    // Filled once, so an open request may keep a reference to its cache.
    std::vector<Cache> m_cachedData;
    std::vector<TempCallbackContainer> m_pendingCallbacks;

    BOOST_DESCRIBE_CLASS(QSDKLocalCache, (PersistentSingleton<QSDKLocalCache>), (), (), ())
};
