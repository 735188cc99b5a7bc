#include "client/backend_kit/NimbusHostConfig.h"

#include "engine/core/RegisterClass.h"
#include "engine/device/Preferences.h"

namespace QSDK {

REGISTER_CLASS(NimbusHostConfig);

bool NimbusHostConfig::HasNimbusHost()
{
    return Preferences::Has(NIMBUS_HOST);
}

std::string NimbusHostConfig::NimbusHost()
{
    return Preferences::GetText(NIMBUS_HOST);
}

void NimbusHostConfig::SetNimbusHost(std::string_view address)
{
    Preferences::SetText(NIMBUS_HOST, address);
}

std::string NimbusHostConfig::NimbusHostLabel()
{
    return Preferences::GetText(NIMBUS_HOST_LABEL);
}

void NimbusHostConfig::SetNimbusHostLabel(std::string_view label)
{
    Preferences::SetText(NIMBUS_HOST_LABEL, label);
}

void NimbusHostConfig::SetHost(const NimbusHostData& host)
{
    SetNimbusHostLabel(host.Name);
    SetNimbusHost(host.URL);
}

} // namespace QSDK
