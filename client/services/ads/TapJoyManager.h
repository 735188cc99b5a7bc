#pragma once

#include "client/common/Singleton.h"

#include <optional>

// Opens the offerwall, and connects to it first where that is needed.
class TapJoyManager : public PersistentSingleton<TapJoyManager> {
public:
    // The callback comes once: true when the wall is shown. A request that still waits gets false.
    void ShowOfferwall(Callback<bool> callback);
    // False while no team id is known.
    bool Connect();

private:
    struct Request : Tracked {
        Callback<bool> callback;
    };

    void OnAwake() override;
    void OnBootComplete();
    void OnConnected(bool success);
    void RequestContent();
    void OnContent(bool success);
    void OnOfferwallResult(bool success);

    std::string m_tapJoyKeyAndroidDev;
    std::string m_tapJoyKeyAndroidProd;

    std::string m_teamID;
    std::string m_offerwallID;
    // None until a connection has succeeded.
    std::optional<std::string> m_offerwallPlacement;
    std::unique_ptr<Request> m_request;

    BOOST_DESCRIBE_CLASS(TapJoyManager, (PersistentSingleton<TapJoyManager>), (), (),
                         (m_tapJoyKeyAndroidDev, m_tapJoyKeyAndroidProd))
};
