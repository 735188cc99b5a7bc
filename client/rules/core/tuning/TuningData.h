#pragma once

#include "client/Prelude.h"
#include "client/rules/core/Section.h"

#include <string_view>
#include <vector>

namespace engine {

class Json;
struct Type;
template<class T>
const Type& TypeOf();

} // namespace engine

namespace GameServer {

struct AchievementsTuningData;
struct AdsTuning;
struct BatTournament;
struct BatsTuningData;
struct BoostsTuningData;
struct BossHunt;
struct BotsTuningData;
struct CardsTuningData;
struct ClanTuningData;
struct ClientConfigTuningData;
struct ClubLeagueTuningData;
struct CrateTuningData;
struct DeepLinkTuningData;
struct EliminationTournamentTuningData;
struct EnergyTuningData;
struct EquipmentTuningData;
struct ExperimentsData;
struct GameModeTournamentTuningData;
struct GameModesTuningData;
struct GameTuningData;
struct IAPTuningData;
struct MatchTuningData;
struct MetagameTuningData;
struct MinigamesTuningData;
struct OpScheduleTuningData;
struct RankTuningData;
struct SeasonTournamentTuningData;
struct SocialTuningData;
struct SpecialOfferTuningData;
struct StoreTuningData;
struct TournamentTuningData;
struct WorldTuningData;

// All tuning documents, each under the name of its tuning root. Include the header of the one that you read.
// The rules never change them, and a reload makes a new TuningData.
struct TuningData {
    Section<CrateTuningData> crates;
    Section<CardsTuningData> cards;
    Section<RankTuningData> rank;
    Section<MatchTuningData> match;
    Section<BotsTuningData> bots;
    Section<WorldTuningData> world;
    Section<TournamentTuningData> tournaments;
    Section<SeasonTournamentTuningData> seasontournaments;
    Section<GameModesTuningData> gamemodes;
    Section<MetagameTuningData> metagames;
    Section<OpScheduleTuningData> opschedule;
    Section<EliminationTournamentTuningData> eliminationtournament;
    Section<BatTournament> battournament;
    Section<BossHunt> bosshunt;
    Section<AchievementsTuningData> achievements;
    Section<AdsTuning> ads;
    Section<IAPTuningData> catalog;
    Section<StoreTuningData> store;
    Section<SpecialOfferTuningData> specialoffers;
    Section<BatsTuningData> bats;
    Section<SocialTuningData> social;
    Section<ClientConfigTuningData> client_config;
    Section<ClubLeagueTuningData> clubleagues_versioned;
    Section<ClanTuningData> clans;
    Section<GameTuningData> game;
    Section<ExperimentsData> experiments;
    Section<DeepLinkTuningData> deeplink;
    Section<EnergyTuningData> energy;
    Section<EquipmentTuningData> equipment;
    Section<GameModeTournamentTuningData> gamemodetournaments;
    Section<MinigamesTuningData> minigames;
    Section<BoostsTuningData> boosts;

    const Section<IAPTuningData>& iaps() const { return catalog; }

    // In the order of the members.
    static std::vector<std::string_view> DocumentNames();
    // A faulty document raises a FormatError that begins with its name, and the old one stays.
    void ReadDocument(std::string_view name, const Json& document);
};

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::TuningData>();
