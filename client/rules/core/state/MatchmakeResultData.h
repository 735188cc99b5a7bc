#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "client/rules/core/state/CardsStateData.h"
#include "client/rules/core/state/ClubEmblem.h"
#include "client/rules/core/state/MatchResultStateData.h"
#include "engine/data/Json.h"

namespace GameServer {

struct ClubStateData;
struct OpponentStateData;

// What everyone may know of a team.
struct MatchmakeTeamInfo {
    std::string Name;
    double Modified = 0;
    // Shared with the opponent that is built from this team.
    Section<MatchResultStateData> MatchResult;
    int WeeklyTournamentLevel = 0;
    int TeamLevel = 0;
    int MaxTrophyCount = 0;
    // These four arrays are only read when an opponent is built.
    Json Decks;
    Json ActiveEmotes;
    Json ActiveEquipment;
    Json ActiveEquipmentLevels;
    std::string ActiveHomeRun;
    std::string ActiveBallTrail;
    int ActiveDeck = 0;
    vtDictionary<std::string, CardsStateData::Card> OwnedCards;
    // The balance under its older name and under its present one.
    std::optional<CurrencyDict> Currency;
    std::optional<CurrencyDict> Currencies;
    bool SeasonPassPurchased = false;
    std::string FacebookId;
    std::string FacebookIdHashed;
    std::string ProfilePicture;
    std::string ProfilePortrait;
    std::string FacebookName;
    std::string ClanId;
    std::string ClanName;
    std::optional<ClubEmblem> ClanEmblem;

    const std::optional<CurrencyDict>& GetCurrency() const { return Currencies ? Currencies : Currency; }
    // Null while clubs are off, and for a team without one.
    std::shared_ptr<ClubStateData> ClanData() const;

    static void MarkFields(Marks<MatchmakeTeamInfo>&);
};
BOOST_DESCRIBE_STRUCT(MatchmakeTeamInfo, (),
                      (Name, Modified, MatchResult, WeeklyTournamentLevel, TeamLevel, MaxTrophyCount, Decks,
                       ActiveEmotes, ActiveEquipment, ActiveEquipmentLevels, ActiveHomeRun, ActiveBallTrail, ActiveDeck,
                       OwnedCards, Currency, Currencies, SeasonPassPurchased, FacebookId, FacebookIdHashed,
                       ProfilePicture, ProfilePortrait, FacebookName, ClanId, ClanName, ClanEmblem))

struct MatchmakeTeamData {
    double timestamp = 0;
    std::string id;
    std::optional<MatchmakeTeamInfo> playerInfo;
    // Built on first request, and not stored.
    std::shared_ptr<OpponentStateData> opponentGamestate;
};
BOOST_DESCRIBE_STRUCT(MatchmakeTeamData, (), (timestamp, id, playerInfo))

struct MatchmakeResultData {
    std::vector<std::shared_ptr<MatchmakeTeamData>> Matches;
    int MatchPoolSize = 0;
    bool FullResults = false;

    bool HasValidTeam() const { return !Matches.empty(); }
};
BOOST_DESCRIBE_STRUCT(MatchmakeResultData, (), (Matches, MatchPoolSize, FullResults))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::MatchmakeTeamInfo>();
extern template const engine::Type& engine::TypeOf<GameServer::MatchmakeTeamData>();
extern template const engine::Type& engine::TypeOf<GameServer::MatchmakeResultData>();
