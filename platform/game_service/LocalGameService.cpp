#include "platform/game_service/LocalGameService.h"

#include "engine/base/Format.h"
#include "platform/Installed.h"

namespace platform {

using namespace engine;

GameService& GameService::Current()
{
    return *Installed<GameService, LocalGameService>();
}

void GameService::Install(std::unique_ptr<GameService> service)
{
    Installed<GameService, LocalGameService>() = std::move(service);
}

void LocalGameService::Initialize(const Configuration& configuration)
{
    Note("Initialize", {{"requestsServerAuthCode", configuration.requestsServerAuthCode}});
}

void LocalGameService::Authenticate(Prompt prompt, Callback<bool> answer)
{
    const bool isSilent = prompt == Prompt::Never;
    const Reply usual = isSilent && !IsSignedIn() ? Reply{Outcome::Refused, 0} : Reply{};
    Request("Authenticate", {{"silent", isSilent}}, usual, [=, this](bool succeeded) {
        m_isAuthenticated = succeeded;
        if (succeeded)
            SetSignedIn(true);
        answer(succeeded);
    });
}

void LocalGameService::GetAnotherServerAuthCode(bool, std::function<void(const std::string&)> answer)
{
    // The local backend knows the account by what stands before the colon.
    Request("GetAnotherServerAuthCode", {}, {.frames = 0}, [=, this](bool succeeded) {
        answer(succeeded && m_isAuthenticated ? Format("{0}:code{1}", MadeUpUserId(), ++m_codesIssued) : "");
    });
}

} // namespace platform
