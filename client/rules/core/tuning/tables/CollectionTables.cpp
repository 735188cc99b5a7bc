// The field tables of what a player collects.

#include "client/rules/core/tuning/AchievementsTuningData.h"
#include "client/rules/core/tuning/CardsTuningData.h"
#include "client/rules/core/tuning/EquipmentTuningData.h"
#include "client/rules/core/tuning/RankTuningData.h"

// Explicit instantiation needs complete types, so each document here has its header included
// above. They fill the sections achievements, cards, equipment and rank of TuningData.
template const engine::Type& engine::TypeOf<GameServer::AchievementsTuningData>();
template const engine::Type& engine::TypeOf<GameServer::CardsTuningData>();
template const engine::Type& engine::TypeOf<GameServer::EquipmentTuningData>();
template const engine::Type& engine::TypeOf<GameServer::RankTuningData>();
