// The field tables of clubs, friends, links and the client's switches.

#include "client/rules/core/tuning/ClanTuningData.h"
#include "client/rules/core/tuning/ClientConfigTuningData.h"
#include "client/rules/core/tuning/ClubLeagueTuningData.h"
#include "client/rules/core/tuning/DeepLinkTuningData.h"
#include "client/rules/core/tuning/SocialTuningData.h"

// The section names differ from the type names: these five documents are read as clans,
// client_config, clubleagues_versioned, deeplink and social. A document that moves to another file
// must take its header along.
template const engine::Type& engine::TypeOf<GameServer::ClanTuningData>();
template const engine::Type& engine::TypeOf<GameServer::ClientConfigTuningData>();
template const engine::Type& engine::TypeOf<GameServer::ClubLeagueTuningData>();
template const engine::Type& engine::TypeOf<GameServer::DeepLinkTuningData>();
template const engine::Type& engine::TypeOf<GameServer::SocialTuningData>();
