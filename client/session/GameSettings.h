#pragma once

#include "client/Prelude.h"
#include "engine/base/TimeSpan.h"

namespace GameServer {
struct GameTuningData;
}

// Settings that are needed before the tuning has arrived, and follow it once it has. So far only the defaults.
class GameSettings {
public:
    struct PvpClientSettingsFields {
        TimeSpan MatchmakingTimeout = TimeSpan::FromSeconds(12);
        TimeSpan HeartbeatTimeout = TimeSpan::FromSeconds(20);
        TimeSpan InMatchHeartbeatThreshold = TimeSpan::FromSeconds(5);
        TimeSpan AttackerReadyWarningTimeout = TimeSpan::FromSeconds(7);
        TimeSpan AttackerReadyDisconnectTimeout = TimeSpan::FromSeconds(30);
        TimeSpan SwingResultWarningTimeout = TimeSpan::FromSeconds(7);
        TimeSpan SwingResultDisconnectTimeout = TimeSpan::FromSeconds(30);
        TimeSpan PitchSelectWarningTimeout = TimeSpan::FromSeconds(7);
        TimeSpan PitchSelectDisconnectTimeout = TimeSpan::FromSeconds(30);
        TimeSpan BadPitchResultDisconnectTimeout = TimeSpan::FromSeconds(1);
        int AttackerSwingLimit = 5;
    };

    class SettingsFields {
    public:
        float MaximumAllowedSecondsBeforeReboot() const { return 180; }
        const PvpClientSettingsFields& PvpClientConfig() const { return m_PvpClientConfig; }

    private:
        PvpClientSettingsFields m_PvpClientConfig;
    };

    static const SettingsFields& Settings();
    static void OverrideSettings(const GameServer::GameTuningData&);
};
