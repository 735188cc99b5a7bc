#include "platform/offerwall/LocalOfferwall.h"

#include "platform/Installed.h"
#include "platform/stand_in/Overlay.h"

namespace platform {

using namespace engine;

Offerwall& Offerwall::Current()
{
    return *Installed<Offerwall, LocalOfferwall>();
}

void Offerwall::Install(std::unique_ptr<Offerwall> service)
{
    Installed<Offerwall, LocalOfferwall>() = std::move(service);
}

void LocalOfferwall::Connect(const std::string&, const Json::Object& flags, Callback<bool> answer)
{
    Request("Connect", flags, {}, answer);
}

void LocalOfferwall::RequestContent(const std::string& placement, Callback<bool> answer)
{
    Request("RequestContent", {{"placement", placement}}, {}, answer);
}

void LocalOfferwall::ShowContent(const std::string& placement)
{
    Note("ShowContent", {{"placement", placement}});
    Overlay::Open("OfferwallNotice");
}

} // namespace platform
