#pragma once

#include "platform/game_service/GameService.h"
#include "platform/stand_in/StandIn.h"

namespace platform {

// Signing in gives a made-up account, to which later runs sign in silently.
class LocalGameService final : public GameService, public StandIn {
public:
    LocalGameService()
        : StandIn("game service")
    {}

    void Initialize(const Configuration&) override;
    void Authenticate(Prompt, engine::Callback<bool>) override;
    bool IsAuthenticated() const override { return m_isAuthenticated; }
    std::string UserId() const override { return m_isAuthenticated ? MadeUpUserId() : ""; }
    std::string UserName() const override { return m_isAuthenticated ? "Local Player" : ""; }
    void GetAnotherServerAuthCode(bool reauthenticate, std::function<void(const std::string&)>) override;

private:
    bool m_isAuthenticated = false;
    int m_codesIssued = 0;
};

} // namespace platform
