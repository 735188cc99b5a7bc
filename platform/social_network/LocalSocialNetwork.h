#pragma once

#include "platform/social_network/SocialNetwork.h"
#include "platform/stand_in/StandIn.h"

namespace platform {

// Logging in gives a made-up account without a picture or friends, so every app request ends in a notice that says so.
class LocalSocialNetwork final : public SocialNetwork, public StandIn {
public:
    LocalSocialNetwork()
        : StandIn("social network")
    {}

    std::string AppId() const override { return "local"; }
    std::string GraphApiVersion() const override { return "local"; }
    void Init(engine::Callback<> onComplete, engine::Callback<bool> onHide) override;
    bool IsInitialized() const override { return m_isInitialized; }
    void ActivateApp() override;
    void SetDataProcessingOptions(const Texts&) override;
    void LogInWithReadPermissions(const Texts& permissions, engine::Callback<>) override;
    void LogOut() override;
    bool IsLoggedIn() const override { return m_isInitialized && IsSignedIn(); }
    std::optional<AccessToken> CurrentAccessToken() const override;
    void ShareLink(const std::string& address, const std::string& title, const std::string& description) override;
    void SendAppRequest(const AppRequest&, engine::Callback<const AppRequestResult&>) override;
    void Get(const std::string& graphPath, engine::Callback<const GraphResult&>) override;

    // A test may give the account other permissions, friends to whom every request goes, and a picture.
    Texts grantedPermissions{"public_profile", "user_friends"};
    Texts friends;
    engine::Ref<engine::Texture> picture;
    // Where everybody else's picture is said to be. Without one there is none, and nothing is fetched.
    std::string pictureAddress;

private:
    bool m_isInitialized = false;
    int m_requestsSent = 0;
};

} // namespace platform
