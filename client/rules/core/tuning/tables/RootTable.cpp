// The field table of TuningData. That of a document is in its own source file if it has one, and else in a file of
// this folder, where documents share the tables of their equal containers.

#include "client/rules/competition/BatTournament.h"
#include "client/rules/competition/BossHunt.h"
#include "client/rules/competition/SeasonTournamentTuningData.h"
#include "client/rules/core/tuning/AchievementsTuningData.h"
#include "client/rules/core/tuning/AdsTuning.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "client/rules/core/tuning/BoostsTuningData.h"
#include "client/rules/core/tuning/BotsTuningData.h"
#include "client/rules/core/tuning/CardsTuningData.h"
#include "client/rules/core/tuning/ClanTuningData.h"
#include "client/rules/core/tuning/ClientConfigTuningData.h"
#include "client/rules/core/tuning/ClubLeagueTuningData.h"
#include "client/rules/core/tuning/CrateTuningData.h"
#include "client/rules/core/tuning/DeepLinkTuningData.h"
#include "client/rules/core/tuning/EliminationTournamentTuningData.h"
#include "client/rules/core/tuning/EnergyTuningData.h"
#include "client/rules/core/tuning/EquipmentTuningData.h"
#include "client/rules/core/tuning/ExperimentsData.h"
#include "client/rules/core/tuning/GameModeTournamentTuningData.h"
#include "client/rules/core/tuning/GameModesTuningData.h"
#include "client/rules/core/tuning/GameTuningData.h"
#include "client/rules/core/tuning/IAPTuningData.h"
#include "client/rules/core/tuning/MatchTuningData.h"
#include "client/rules/core/tuning/MetagameTuningData.h"
#include "client/rules/core/tuning/MinigamesTuningData.h"
#include "client/rules/core/tuning/OpScheduleTuningData.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "client/rules/core/tuning/SocialTuningData.h"
#include "client/rules/core/tuning/SpecialOfferTuningData.h"
#include "client/rules/core/tuning/StoreTuningData.h"
#include "client/rules/core/tuning/TournamentTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/core/tuning/WorldTuningData.h"

namespace GameServer {

// Describes the 32 sections to Boost.Describe, which cannot discover members by itself. When a
// section is added to TuningData, add its name here as well, or ReadDocument will not find it and
// will raise a LookupError. The spelling of a member is the name of its document: renaming
// clubleagues_versioned, for example, would also change the name under which that document has to
// be passed in.
BOOST_DESCRIBE_STRUCT(TuningData, (),
                      (crates, cards, rank, match, bots, world, tournaments, seasontournaments, gamemodes, metagames,
                       opschedule, eliminationtournament, battournament, bosshunt, achievements, ads, catalog, store,
                       specialoffers, bats, social, client_config, clubleagues_versioned, clans, game, experiments,
                       deeplink, energy, equipment, gamemodetournaments, minigames, boosts))

} // namespace GameServer

// Emits the table that DocumentNames and ReadDocument work on. All the document headers are
// included above because TuningData.h only forward-declares the types its sections hold.
// TuningData.cpp gets by without them, as the extern declaration in that header spares it the
// instantiation.
template const engine::Type& engine::TypeOf<GameServer::TuningData>();
