#include "client/session/GameSettings.h"

#include "client/common/NotYetBuilt.h"

const GameSettings::SettingsFields& GameSettings::Settings()
{
    static const SettingsFields settings;
    return settings;
}

void GameSettings::OverrideSettings(const GameServer::GameTuningData&)
{
    NotYetBuilt("GameSettings.OverrideSettings");
}
