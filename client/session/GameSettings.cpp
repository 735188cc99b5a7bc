#include "client/session/GameSettings.h"

#include "client/rules/core/tuning/GameTuningData.h"
#include "engine/core/Engine.h"
#include "engine/device/Preferences.h"

namespace {

using Limits = GameSettings::PvpClientSettingsFields;

constexpr float kDefaultSecondsBeforeReboot = 180;
constexpr std::string_view kRebootKey = "Settings_MaximumAllowedSecondsBeforeReboot";
constexpr std::string_view kSwingLimitKey = "Settings_PvpClientConfig_AttackerSwingLimit";

struct Duration {
    std::string_view key;
    TimeSpan Limits::* setting;
    float GameServer::GameTuningData::PvpClientConfigData::* tuned;
};

#define DURATION(name)                                                                                                 \
    Duration                                                                                                           \
    {                                                                                                                  \
        "Settings_PvpClientConfig_" #name, &Limits::name, &GameServer::GameTuningData::PvpClientConfigData::name       \
    }

constexpr Duration kDurations[] = {
    DURATION(MatchmakingTimeout),
    DURATION(HeartbeatTimeout),
    DURATION(InMatchHeartbeatThreshold),
    DURATION(AttackerReadyWarningTimeout),
    DURATION(AttackerReadyDisconnectTimeout),
    DURATION(SwingResultWarningTimeout),
    DURATION(SwingResultDisconnectTimeout),
    DURATION(PitchSelectWarningTimeout),
    DURATION(PitchSelectDisconnectTimeout),
    DURATION(BadPitchResultDisconnectTimeout),
};

float InSeconds(TimeSpan span)
{
    return static_cast<float>(span.TotalSeconds());
}

Limits ReadCachedPvp()
{
    Limits pvp;
    for (const auto& [key, setting, tuned] : kDurations)
        pvp.*setting = TimeSpan::FromSeconds(Preferences::GetFloat(key, InSeconds(pvp.*setting)));
    pvp.AttackerSwingLimit = Preferences::GetInt(kSwingLimitKey, pvp.AttackerSwingLimit);
    return pvp;
}

} // namespace

float GameSettings::SettingsFields::MaximumAllowedSecondsBeforeReboot() const
{
    return m_MaximumAllowedSecondsBeforeReboot.value_or(Preferences::GetFloat(kRebootKey, kDefaultSecondsBeforeReboot));
}

const Limits& GameSettings::SettingsFields::PvpClientConfig() const
{
    if (!m_PvpClientConfig)
        m_PvpClientConfig = ReadCachedPvp();
    return *m_PvpClientConfig;
}

void GameSettings::SettingsFields::Save() const
{
    Preferences::SetFloat(kRebootKey, MaximumAllowedSecondsBeforeReboot());
    for (const auto& [key, setting, tuned] : kDurations)
        Preferences::SetFloat(key, InSeconds(PvpClientConfig().*setting));
    Preferences::SetInt(kSwingLimitKey, PvpClientConfig().AttackerSwingLimit);
}

const GameSettings::SettingsFields& GameSettings::Settings()
{
    return Service<SettingsFields>();
}

void GameSettings::OverrideSettings(const GameServer::GameTuningData& data)
{
    if (!data.PvpClientConfig)
        throw FormatError("game: PvpClientConfig is missing.");

    Limits pvp{.AttackerSwingLimit = data.PvpClientConfig->AttackerSwingLimit};
    for (const auto& [key, setting, tuned] : kDurations)
        pvp.*setting = TimeSpan::FromSeconds((*data.PvpClientConfig).*tuned);

    SettingsFields& settings = Service<SettingsFields>();
    settings.m_MaximumAllowedSecondsBeforeReboot = data.MaximumAllowedSecondsBeforeReboot;
    settings.m_PvpClientConfig = pvp;
    settings.Save();
}
