#pragma once

#include "engine/base/Event.h"

#include <memory>
#include <string>

namespace platform {

// The player's account with the platform's own game service.
class GameService {
public:
    enum class Prompt { Never, IfNeeded };

    struct Configuration {
        bool requestsServerAuthCode = false;
        bool forcesRefresh = false;
        bool writesDebugLog = false;
    };

    // The local one, unless another was installed in this run of the engine.
    static GameService& Current();
    static void Install(std::unique_ptr<GameService>);

    virtual ~GameService() = default;

    virtual void Initialize(const Configuration&) = 0;
    // Answers on the main thread, perhaps inside the call.
    virtual void Authenticate(Prompt, engine::Callback<bool /*success*/>) = 0;
    virtual bool IsAuthenticated() const = 0;
    // Both are empty until then.
    virtual std::string UserId() const = 0;
    virtual std::string UserName() const = 0;
    // A secret with which a backend can check the account, once. It may come on any thread, or inside the call, and is
    // empty after a failure.
    virtual void GetAnotherServerAuthCode(bool reauthenticate, std::function<void(const std::string&)>) = 0;
};

} // namespace platform
