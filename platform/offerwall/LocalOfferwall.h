#pragma once

#include "platform/offerwall/Offerwall.h"
#include "platform/stand_in/StandIn.h"

namespace platform {

// Its content is a notice that there are no offers.
class LocalOfferwall final : public Offerwall, public StandIn {
public:
    LocalOfferwall()
        : StandIn("offerwall")
    {}

    void Connect(const std::string& sdkKey, const engine::Json::Object& flags, engine::Callback<bool>) override;
    void RequestContent(const std::string& placement, engine::Callback<bool>) override;
    void ShowContent(const std::string& placement) override;
};

} // namespace platform
