// The field tables of what a player buys or earns by watching.

#include "client/rules/core/tuning/AdsTuning.h"
#include "client/rules/core/tuning/EnergyTuningData.h"
#include "client/rules/core/tuning/IAPTuningData.h"
#include "client/rules/core/tuning/StoreTuningData.h"

template const engine::Type& engine::TypeOf<GameServer::AdsTuning>();
template const engine::Type& engine::TypeOf<GameServer::EnergyTuningData>();
template const engine::Type& engine::TypeOf<GameServer::IAPTuningData>();
template const engine::Type& engine::TypeOf<GameServer::StoreTuningData>();
