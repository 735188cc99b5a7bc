/*
 * Signs the player in to the platform's game service and connects the account once a server auth
 * code has come. OnPlatformLoginReady starts a silent attempt and SignIn one that may prompt; both
 * go through SignInHandler, which on success parks the callback in m_pendingCallback and requests
 * a code. The code lands in the CodeBox, possibly on another thread, and OnUpdate polls the box,
 * so that the connect command and the final callback run from the manager's own update.
 */
#include "client/services/logins/GooglePlayManager.h"

#include "client/common/BuildConfig.h"
#include "client/common/Logging.h"
#include "client/common/events/BootEvents.h"
#include "client/services/TimeLimit.h"
#include "client/session/QSDKManager.h"
#include "engine/core/RegisterClass.h"
#include "platform/game_service/GameService.h"

#include <mutex>

using platform::GameService;

REGISTER_CLASS(GooglePlayManager);

// Nothing is called while the lock is held, so whoever is told of a sign-in may ask for a code at once.
class GooglePlayManager::CodeBox {
public:
    std::string Exchange(std::string code)
    {
        const std::lock_guard lock(m_authLock);
        // Swaps under a single lock, so a code arriving meanwhile is either taken now or left
        // whole for the next call.
        return std::exchange(m_code, std::move(code));
    }

private:
    std::mutex m_authLock;
    std::string m_code;
};

namespace {

const MessageContext::LogMessageContext kChannel("GPG");

} // namespace

GooglePlayManager::GooglePlayManager()
    : m_serverAuthCode(std::make_shared<CodeBox>())
{}

void GooglePlayManager::SignIn(SignInCallback callback)
{
    if (!IsUserLoggedIn())
        GameService::Current().Authenticate(GameService::Prompt::IfNeeded, SignInHandler(std::move(callback)));
}

bool GooglePlayManager::IsUserLoggedIn()
{
    return GameService::Current().IsAuthenticated();
}

std::string GooglePlayManager::GetUserDisplayName()
{
    return GameService::Current().UserName();
}

std::string GooglePlayManager::GetServerAuthCode()
{
    const std::string code = Instance()->m_serverAuthCode->Exchange("");
    // Requested even if the box held nothing, so that a later call can find one.
    Instance()->GetAnotherServerAuthCode();
    return code;
}

void GooglePlayManager::OnAwake()
{
    EventManager::AddListener(this, &GooglePlayManager::OnPlatformLoginReady);
}

void GooglePlayManager::OnUpdate()
{
    if (!m_pendingCallback)
        return;
    const std::string code = m_serverAuthCode->Exchange("");
    if (code.empty())
        return;

    // The member is cleared before the callback runs, so a new sign-in started from inside it can
    // park its own callback without losing it.
    const Callback<bool> callback = *std::exchange(m_pendingCallback, std::nullopt);
    QSDKManager::CommandConnectGoogleGameServices(GameService::Current().UserId(), code);
    GetAnotherServerAuthCode();
    callback(true);
}

void GooglePlayManager::OnPlatformLoginReady(const GameEvents::PlatformLoginReadyEvent& event)
{
    GameService::Current().Initialize({.requestsServerAuthCode = true, .writesDebugLog = BuildConfig::IsDevBuild()});
    Logging::LogMessage(kChannel, "Activated");
    Logging::LogMessage(kChannel, "Silent sign in");
    GameService::Current().Authenticate(GameService::Prompt::Never, SignInHandler(event.GooglePlayAuthCallback));
}

Callback<bool> GooglePlayManager::SignInHandler(SignInCallback callback)
{
    // The second flag is read when the report is made, not when the attempt began.
    const Callback<bool> report = [callback](bool success) { callback(success, IsUserLoggedIn()); };
    return {this, [this, complete = WithTimeLimit(TimeLimit::kForPlayer, report)](bool success) {
                if (!success) {
                    Logging::LogMessage(kChannel, "Sign-in failed...");
                    Logging::LogMessage(kChannel, "signInButtonText.text = Sign in");
                    Logging::LogMessage(kChannel, "authStatus.text = Sign-in failed");
                    return complete(false);
                }
                Logging::LogMessage(kChannel, "Signed in!");
                Logging::LogMessage(kChannel, "authStatus.text = Signed in as:" + GetUserDisplayName());
                // From here on nobody is typing any more.
                m_pendingCallback = WithTimeLimit(TimeLimit::kForService, complete);
                GetAnotherServerAuthCode();
            }};
}

void GooglePlayManager::GetAnotherServerAuthCode()
{
    // The lambda holds the box and not the manager, so a late answer still has somewhere to go. A
    // newer code replaces one not yet taken.
    GameService::Current().GetAnotherServerAuthCode(true, [box = m_serverAuthCode](const std::string& code) {
        Logging::LogMessage(kChannel, "GetAnotherServerAuthCode callback");
        box->Exchange(code);
    });
}
