#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"

// Probes the device once the team is known. Nothing is reported of it yet.
class CrashlyticsManager : public PersistentSingleton<CrashlyticsManager> {
public:
    static bool ASTC_Supported();

private:
    void OnAwake() override;
    void OnNimbusTeamIdSet();

    BOOST_DESCRIBE_CLASS(CrashlyticsManager, (PersistentSingleton<CrashlyticsManager>), (), (), ())
};
