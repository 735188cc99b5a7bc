// The field tables of all tuning documents. In one file, they share the tables of their many equal containers.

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

// Lists all 32 sections of TuningData for Boost.Describe. A section missing here is unknown to the
// description, even though the struct has the member. The names matter as much as the types: a
// document is found by its member name, so the IAPTuningData document is called catalog, and
// iaps() is merely an accessor for the same section. The macro has to stand in the namespace of
// TuningData, which is why it comes before the using directive.
BOOST_DESCRIBE_STRUCT(TuningData, (),
                      (crates, cards, rank, match, bots, world, tournaments, seasontournaments, gamemodes, metagames,
                       opschedule, eliminationtournament, battournament, bosshunt, achievements, ads, catalog, store,
                       specialoffers, bats, social, client_config, clubleagues_versioned, clans, game, experiments,
                       deeplink, energy, equipment, gamemodetournaments, minigames, boosts))

} // namespace GameServer

using namespace GameServer;

// Each line from here on is an explicit instantiation, which makes the compiler emit TypeOf for
// that document in this file. It needs the complete document type, hence the long list of includes
// above. TypeOf must be qualified with engine because the lines stand outside that namespace,
// while the using directive lets the document types go without theirs.
template const Type& engine::TypeOf<AchievementsTuningData>();
template const Type& engine::TypeOf<AdsTuning>();
template const Type& engine::TypeOf<BatTournament>();
template const Type& engine::TypeOf<BatsTuningData>();
template const Type& engine::TypeOf<BoostsTuningData>();
template const Type& engine::TypeOf<BossHunt>();
template const Type& engine::TypeOf<BotsTuningData>();
template const Type& engine::TypeOf<CardsTuningData>();
template const Type& engine::TypeOf<ClanTuningData>();
template const Type& engine::TypeOf<ClientConfigTuningData>();
template const Type& engine::TypeOf<ClubLeagueTuningData>();
template const Type& engine::TypeOf<CrateTuningData>();
template const Type& engine::TypeOf<DeepLinkTuningData>();
template const Type& engine::TypeOf<EliminationTournamentTuningData>();
template const Type& engine::TypeOf<EnergyTuningData>();
template const Type& engine::TypeOf<EquipmentTuningData>();
template const Type& engine::TypeOf<ExperimentsData>();
// Shares its tuned shape with the weekly and the season tournaments, yet it is a type of its own
// and needs its own instantiation.
template const Type& engine::TypeOf<GameModeTournamentTuningData>();
template const Type& engine::TypeOf<GameModesTuningData>();
template const Type& engine::TypeOf<GameTuningData>();
template const Type& engine::TypeOf<IAPTuningData>();
template const Type& engine::TypeOf<MatchTuningData>();
template const Type& engine::TypeOf<MetagameTuningData>();
template const Type& engine::TypeOf<MinigamesTuningData>();
template const Type& engine::TypeOf<OpScheduleTuningData>();
template const Type& engine::TypeOf<RankTuningData>();
template const Type& engine::TypeOf<SeasonTournamentTuningData>();
template const Type& engine::TypeOf<SocialTuningData>();
template const Type& engine::TypeOf<SpecialOfferTuningData>();
template const Type& engine::TypeOf<StoreTuningData>();
template const Type& engine::TypeOf<TournamentTuningData>();
template const Type& engine::TypeOf<WorldTuningData>();
// This is the table that TuningData.cpp looks documents up in. That source file sees the document
// types only as forward declarations, and the extern declaration in TuningData.h lets it use the
// table without including their headers.
template const Type& engine::TypeOf<TuningData>();
