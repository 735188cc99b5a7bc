#pragma once

#include "engine/base/Event.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class Texture;
}

namespace platform {

// The network of the player's friends. Answers come on the main thread in a later frame, whatever the outcome.
class SocialNetwork {
public:
    using Texts = std::vector<std::string>;

    struct AccessToken {
        std::string userId;
        // A secret.
        std::string text;
        Texts permissions;
    };

    // The player picks the recipients among the friends that the filters leave, unless they are named.
    struct AppRequest {
        std::string message;
        std::string title;
        Texts filters;
        Texts recipients;
    };

    // Empty when the player cancelled.
    struct AppRequestResult {
        std::string requestId;
        Texts recipients;
    };

    // Empty after a failure.
    struct GraphResult {
        std::string rawResult;
        engine::Ref<engine::Texture> texture;
    };

    // The local one, unless another was installed in this run of the engine.
    static SocialNetwork& Current();
    static void Install(std::unique_ptr<SocialNetwork>);

    virtual ~SocialNetwork() = default;

    virtual std::string AppId() const = 0;
    virtual std::string GraphApiVersion() const = 0;

    virtual void Init(engine::Callback<> onComplete, engine::Callback<bool /*isGameShown*/> onHide) = 0;
    virtual bool IsInitialized() const = 0;
    virtual void ActivateApp() = 0;
    virtual void SetDataProcessingOptions(const Texts&) = 0;

    virtual void LogInWithReadPermissions(const Texts& permissions, engine::Callback<>) = 0;
    virtual void LogOut() = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual std::optional<AccessToken> CurrentAccessToken() const = 0;

    virtual void ShareLink(const std::string& address, const std::string& title, const std::string& description) = 0;
    virtual void SendAppRequest(const AppRequest&, engine::Callback<const AppRequestResult&>) = 0;
    virtual void Get(const std::string& graphPath, engine::Callback<const GraphResult&>) = 0;
};

} // namespace platform
