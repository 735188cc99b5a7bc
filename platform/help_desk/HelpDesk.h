#pragma once

#include "engine/data/Json.h"

#include <memory>

namespace platform {

// Answers to frequent questions, and conversations with the support team.
class HelpDesk {
public:
    // The member of a configuration that tells the support team about the player.
    static constexpr std::string_view kMetadata = "hs-custom-metadata";
    // The entry of that metadata with which a team can be taken over. It belongs in no log.
    static constexpr std::string_view kSupportCode = "Support Code";

    // The local one, unless another was installed in this run of the engine.
    static HelpDesk& Current();
    static void Install(std::unique_ptr<HelpDesk>);

    virtual ~HelpDesk() = default;

    virtual void Start(const std::string& appId, const std::string& domain, const engine::Json& config) = 0;
    virtual void ShowFAQs(const engine::Json& config) = 0;
    virtual void ShowConversation(const engine::Json& config) = 0;
};

} // namespace platform
