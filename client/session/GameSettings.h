#pragma once

#include "client/Prelude.h"
#include "engine/base/TimeSpan.h"

#include <optional>

namespace GameServer {
struct GameTuningData;
}

// Settings that are needed before the tuning has arrived, and follow it once it has. Until then they are what
// the last run left in the preferences, or else the defaults.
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
        // A longer time in the background ends in a silent reboot.
        float MaximumAllowedSecondsBeforeReboot() const;
        const PvpClientSettingsFields& PvpClientConfig() const;

    private:
        friend GameSettings;

        void Save() const;

        std::optional<float> m_MaximumAllowedSecondsBeforeReboot;
        // The preferences are read once, so that a match does not see its limits change.
        mutable std::optional<PvpClientSettingsFields> m_PvpClientConfig;
    };

    static const SettingsFields& Settings();
    // Also for the next run. A tuning without the PvP section raises a FormatError, and nothing changes.
    static void OverrideSettings(const GameServer::GameTuningData&);
};
