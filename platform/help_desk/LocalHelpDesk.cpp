#include "platform/help_desk/LocalHelpDesk.h"

#include "platform/Installed.h"
#include "platform/stand_in/Overlay.h"

namespace platform {

using namespace engine;

namespace {

Json::Object MetadataWithoutSecret(const Json& config)
{
    const Json* found = config.Find(HelpDesk::kMetadata);
    Json metadata = found ? *found : Json::Object();
    if (Json* code = metadata.Find(HelpDesk::kSupportCode))
        *code = "(hidden)";
    return metadata.Members();
}

} // namespace

HelpDesk& HelpDesk::Current()
{
    return *Installed<HelpDesk, LocalHelpDesk>();
}

void HelpDesk::Install(std::unique_ptr<HelpDesk> service)
{
    Installed<HelpDesk, LocalHelpDesk>() = std::move(service);
}

void LocalHelpDesk::Start(const std::string&, const std::string&, const Json& config)
{
    Note("Start", MetadataWithoutSecret(config));
}

void LocalHelpDesk::ShowFAQs(const Json& config)
{
    Note("ShowFAQs", MetadataWithoutSecret(config));
    Overlay::Open("HelpDeskNotice");
}

void LocalHelpDesk::ShowConversation(const Json& config)
{
    Note("ShowConversation", MetadataWithoutSecret(config));
    Overlay::Open("HelpDeskNotice");
}

} // namespace platform
