#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "client/common/Singleton.h"

// Knows whether the backend can be reached. It also puts the application's pauses and changes of focus on the bus.
class NetworkConnectionManager : public PersistentSingleton<NetworkConnectionManager> {
public:
    enum class ConnectionState { Checking, Connected, Disconnected };

    // Goes by the failures since the last good exchange, and asks nobody.
    bool IsOnline(bool showErrorIfOffline) const;
    // Answers at once, unless the game counts as offline: then it asks the backend, once for all who wait.
    void CheckInternetConnection(const Callback<bool>& onCheckComplete = {});

    int ConnectionFailureCounter() const { return m_connectionFailureCounter; }
    void ResetConnectionFailureCounter() { m_connectionFailureCounter = 0; }
    void IncrementConnectionFailureCounter() { ++m_connectionFailureCounter; }

    static void RegisterErrorDialog(Callback<> errorDialog);
    static void ShowNetworkErrorDialog();
    // It is told the present state at once, and then the result of every request.
    static void AddPersistentConnectionStateChange(const Callback<ConnectionState>& onStateChange);

private:
    void OnAwake() override;
    void OnPause(bool paused) override;
    void OnFocus(bool focused) override;

    void OnStatus(bool success, int64_t serverTime, const JSONNode& answer);

    int m_connectionFailureCounter = 0;
    Event<bool> m_onCheckCompleteActions;
    bool m_checkInProgress = false;
    float m_pauseStateChangeAtTime = 0;
    float m_focusStateChangeAtTime = 0;
    ConnectionState m_connectionState = ConnectionState::Checking;
    bool m_networkIsReady = false;

    BOOST_DESCRIBE_CLASS(NetworkConnectionManager, (PersistentSingleton<NetworkConnectionManager>), (), (), ())
};

// Real seconds since that time, which becomes the present.
float TakeSecondsSince(float& changedAtTime);
