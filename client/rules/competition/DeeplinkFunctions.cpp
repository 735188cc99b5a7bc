/*
 * Looks an event id up in the deeplink tuning and treats absent tuning, an absent section and an
 * unknown id alike, as null.
 */
#include "client/rules/competition/DeeplinkFunctions.h"

#include "client/rules/core/tuning/DeepLinkTuningData.h"
#include "client/rules/core/tuning/TuningData.h"

namespace GameServer {

const TuningFunction* DeeplinkFunctions::GetEventFunction(std::string_view eventId) const
{
    return m_tuning && m_tuning->deeplink ? m_tuning->deeplink->Configurations.Find(eventId) : nullptr;
}

} // namespace GameServer
