#pragma once

#include "client/Prelude.h"
#include "client/common/ConfigSystem.h"

#include <string>
#include <vector>

namespace QSDK {

// The backend hosts that a developer can choose from, and the chosen one, which is kept in the preferences.
class NimbusHostConfig : public VantorConfigBase {
public:
    struct NimbusHostData {
        std::string Name;
        std::string URL;

        BOOST_DESCRIBE_CLASS(NimbusHostData, (), (Name, URL), (), ())
    };

    static constexpr std::string_view NIMBUS_HOST = "NimbusHost";
    static constexpr std::string_view NIMBUS_HOST_LABEL = "NimbusHostLabel";

    static bool HasNimbusHost();
    static std::string NimbusHost();
    static void SetNimbusHost(std::string_view address);
    static std::string NimbusHostLabel();
    static void SetNimbusHostLabel(std::string_view label);
    static void SetHost(const NimbusHostData&);

    const std::vector<NimbusHostData>& NimbusHosts() const { return m_NimbusHosts; }

private:
    std::vector<NimbusHostData> m_NimbusHosts;
    std::string m_DefaultDevHost;

    BOOST_DESCRIBE_CLASS(NimbusHostConfig, (VantorConfigBase), (), (), (m_NimbusHosts, m_DefaultDevHost))
};

} // namespace QSDK
