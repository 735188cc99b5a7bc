// The field tables of matches and minigames.

#include "client/rules/core/tuning/BotsTuningData.h"
#include "client/rules/core/tuning/MatchTuningData.h"
#include "client/rules/core/tuning/MinigamesTuningData.h"
#include "client/rules/core/tuning/WorldTuningData.h"

template const engine::Type& engine::TypeOf<GameServer::BotsTuningData>();
template const engine::Type& engine::TypeOf<GameServer::MatchTuningData>();
template const engine::Type& engine::TypeOf<GameServer::MinigamesTuningData>();
// WorldTuningData.h declares this instantiation extern, so a file that merely includes the header
// emits no table and depends on a definition such as this.
template const engine::Type& engine::TypeOf<GameServer::WorldTuningData>();
