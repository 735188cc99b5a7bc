#pragma once

#include "client/common/Singleton.h"

#include <optional>

namespace GameEvents {
struct PlatformLoginReadyEvent;
}

// The sign-in to the platform's game service. One that succeeds is complete when its server code has arrived and the
// account is linked to the team.
class GooglePlayManager : public PersistentSingleton<GooglePlayManager> {
public:
    using SignInCallback = Callback<bool /*success*/, bool /*isSignedIn*/>;

    GooglePlayManager();

    // While signed in it does nothing, and the callback does not come: ask IsUserLoggedIn first.
    void SignIn(SignInCallback);
    static bool IsUserLoggedIn();
    static std::string GetUserDisplayName();
    // A code serves once, so this takes it and asks for the next. Empty while none has arrived.
    static std::string GetServerAuthCode();

private:
    class CodeBox;

    void OnAwake() override;
    void OnUpdate() override;
    void OnPlatformLoginReady(const GameEvents::PlatformLoginReadyEvent&);
    Callback<bool> SignInHandler(SignInCallback);
    void GetAnotherServerAuthCode();

    // All that another thread touches. It may outlive the manager.
    std::shared_ptr<CodeBox> m_serverAuthCode;
    // Of a sign-in that waits for its code.
    std::optional<Callback<bool>> m_pendingCallback;

    BOOST_DESCRIBE_CLASS(GooglePlayManager, (PersistentSingleton<GooglePlayManager>), (), (), ())
};
