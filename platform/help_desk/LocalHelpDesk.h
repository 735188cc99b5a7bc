#pragma once

#include "platform/help_desk/HelpDesk.h"
#include "platform/stand_in/StandIn.h"

namespace platform {

// Both of its screens are a notice that nobody is there.
class LocalHelpDesk final : public HelpDesk, public StandIn {
public:
    LocalHelpDesk()
        : StandIn("help desk")
    {}

    void Start(const std::string& appId, const std::string& domain, const engine::Json& config) override;
    void ShowFAQs(const engine::Json& config) override;
    void ShowConversation(const engine::Json& config) override;
};

} // namespace platform
