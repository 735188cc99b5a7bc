/*
 * Defines the disabled, hidden None boost and the defaults for two settings.
 */
#include "client/rules/core/tuning/BoostsTuningData.h"

namespace GameServer {

const BoostTuningData BoostTuningData::None{.Hidden = true};

void BoostSettingsData::MarkFields(Marks<BoostSettingsData>& marks)
{
    // Taken from a fresh object, so the number is written only in the struct.
    marks[&BoostSettingsData::MaxUsesPerInning].Default(BoostSettingsData().MaxUsesPerInning);
    marks[&BoostSettingsData::BoostTurnWaitTime].Default(BoostSettingsData().BoostTurnWaitTime);
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::BoostsTuningData>();
