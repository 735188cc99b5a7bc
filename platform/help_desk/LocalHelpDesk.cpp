#include "platform/help_desk/LocalHelpDesk.h"

#include "engine/core/Engine.h"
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
    return *Service<Installed<HelpDesk, LocalHelpDesk>>().service;
}

void HelpDesk::Install(std::unique_ptr<HelpDesk> service)
{
    Service<Installed<HelpDesk, LocalHelpDesk>>().service = std::move(service);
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
