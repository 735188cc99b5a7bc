#pragma once

#include "client/Prelude.h"
#include "client/ui/store/VantorIAPManager.h"

namespace Vantor {

// Starts the attribution service, and tells it of the player's consent and purchases. An error of the service goes to
// the log and not to the caller.
class SingularManager : public Component, public IIAPListener {
public:
    // The first one that woke.
    static Ref<SingularManager> Instance();

    void Initialize(bool isDevBuild);
    // Before Initialize it is only kept.
    void SetGDPRStatus(bool accepted);
    void OnPurchaseComplete(bool success, const JSONNode& receipt) override;

    std::string apiKey;
    std::string apiSecret;
    std::string devApiKey;
    std::string devApiSecret;

private:
    void OnWake() override;

    bool m_gdprAccpted = false;
    bool m_insantiated = false;

    BOOST_DESCRIBE_CLASS(SingularManager, (Component), (apiKey, apiSecret, devApiKey, devApiSecret), (), ())
};

} // namespace Vantor

using Vantor::SingularManager;
