/*
 * Answers questions about elimination tournaments from two sources. Costs, crates and limits come
 * from the tuning, through Tournament and, one level deeper, Ladder. The state of the player's run
 * comes from the registry and is fetched again by each getter, so nothing is cached here.
 * HasToBuyBack joins the two: it takes the event key and the losses from the run and the limit
 * from the tuning. The tuning getters need the tuning to be loaded before they are called.
 */
#include "client/rules/competition/EliminationTournamentFunctions.h"

#include "client/rules/core/OpsTuningType.h"
#include "client/rules/core/Registry.h"
#include "engine/base/Lists.h"

namespace GameServer {

namespace {

// Makes a registry call each time, so two getters in a row are two separate fetches. The mode is
// chosen by the enum's name, which makes renaming that enum value a change to this call.
JSONNode Participation()
{
    const auto kind = EnumName(OpsTuningType::EliminationTournament);
    return Registry::game_modes_core.Call("get_participating_game_mode", kind).GetJSONNode();
}

} // namespace

int EliminationTournamentFunctions::GetLossesAllowed(std::string_view tournamentKey) const
{
    return Tournament(tournamentKey).LossesAllowed;
}

// The reference points into the tuning, so a caller that needs the text for longer than the tuning
// lives must copy it.
const std::string& EliminationTournamentFunctions::GetVisualKey(std::string_view tournamentKey) const
{
    return Tournament(tournamentKey).VisualKey;
}

int EliminationTournamentFunctions::GetDifficultyCount(std::string_view tournamentKey) const
{
    return static_cast<int>(Tournament(tournamentKey).Difficulties.size());
}

// Asks the registry, unlike GetDifficultyCount, which counts the entries in the tuning.
std::vector<std::string> EliminationTournamentFunctions::GetAllDificulties(std::string_view tournamentKey) const
{
    return Registry::elimination_tournament_core.Call("get_all_difficulties", tournamentKey).GetTexts();
}

const CurrencyDict& EliminationTournamentFunctions::GetTournamentEntryCost(std::string_view tournamentKey,
                                                                           std::string_view difficulty) const
{
    return Ladder(tournamentKey, difficulty).TournamentEntryCost;
}

int EliminationTournamentFunctions::GetRequiredTeamLevelForDifficulty(std::string_view tournamentKey,
                                                                      std::string_view difficulty) const
{
    return Ladder(tournamentKey, difficulty).RequiredTeamLevel;
}

int EliminationTournamentFunctions::GetTotalMatchesCount(std::string_view tournamentKey,
                                                         std::string_view difficulty) const
{
    return static_cast<int>(Ladder(tournamentKey, difficulty).Matches.size());
}

// Keeps the order of the matches and any repeated crates, so entry 2 here is what
// GetMatchRewardCrate gives for index 2.
std::vector<std::string> EliminationTournamentFunctions::GetAllMatchRewardCrate(std::string_view tournamentKey,
                                                                                std::string_view difficulty) const
{
    std::vector<std::string> crates;
    for (const auto& match : Ladder(tournamentKey, difficulty).Matches)
        crates.push_back(match.RewardCrate);
    return crates;
}

// The index counts from 0 and is not clamped: with five matches 4 is the last that works, and 5
// raises.
const std::string& EliminationTournamentFunctions::GetMatchRewardCrate(std::string_view tournamentKey,
                                                                       std::string_view difficulty, int index) const
{
    return At(Ladder(tournamentKey, difficulty).Matches, index).RewardCrate;
}

// The list of costs doubles as the limit: three tuned costs mean three buy-backs.
int EliminationTournamentFunctions::GetTotalAllowedBuyBacks(std::string_view tournamentKey,
                                                            std::string_view difficulty) const
{
    return static_cast<int>(Ladder(tournamentKey, difficulty).BuyBackCosts.size());
}

const CurrencyDict& EliminationTournamentFunctions::GetBuyBackCost(std::string_view tournamentKey,
                                                                   std::string_view difficulty, int index) const
{
    const std::vector<CurrencyDict>& costs = Ladder(tournamentKey, difficulty).BuyBackCosts;
    // Only the upper end is clamped. With three costs, index 1 gives the second and index 5
    // becomes 2, the third. An empty list turns the index into -1, which At rejects.
    return At(costs, std::min<int64_t>(index, std::ssize(costs) - 1));
}

std::string EliminationTournamentFunctions::GetCurrentSelectedEventId() const
{
    return Participation()["EventId"].GetString();
}

std::string EliminationTournamentFunctions::GetCurrentSelectedEventKey() const
{
    return Participation()["EventKey"].GetString();
}

std::string EliminationTournamentFunctions::GetCurrentSelectedDifficulty() const
{
    return Participation()["Difficulty"].GetString();
}

int EliminationTournamentFunctions::GetWins() const
{
    return Participation()["Wins"].GetInt();
}

int EliminationTournamentFunctions::GetLoses() const
{
    return Participation()["Losses"].GetInt();
}

int EliminationTournamentFunctions::GetBuyBackCount() const
{
    return Participation()["BuyBackCount"].GetInt();
}

bool EliminationTournamentFunctions::HasForfeited() const
{
    return Registry::game_modes_manager.Call("has_forfeited_elimination_tournament").GetBool();
}

// The empty id is ruled out first because the run's own id is empty before the first run, and the
// two would otherwise match.
bool EliminationTournamentFunctions::IsParticipatingInEvent(std::string_view tournamentId) const
{
    return !tournamentId.empty() && GetCurrentSelectedEventId() == tournamentId;
}

bool EliminationTournamentFunctions::HasToBuyBack(std::string_view eventId) const
{
    if (!IsParticipatingInEvent(eventId))
        return false;
    // The tuning is searched by the event's key, whereas participation is checked by its id. An
    // empty key must not reach GetLossesAllowed, which would raise.
    const std::string key = GetCurrentSelectedEventKey();
    // Reaching the limit is enough: with three losses allowed, the third already asks for a
    // buy-back.
    return !key.empty() && GetLoses() >= GetLossesAllowed(key);
}

const EliminationTournamentTuningData::TournamentData&
EliminationTournamentFunctions::Tournament(std::string_view tournamentKey) const
{
    return m_tuning->eliminationtournament->Tournaments.At(tournamentKey);
}

const EliminationTournamentTuningData::TournamentDifficultyData&
EliminationTournamentFunctions::Ladder(std::string_view tournamentKey, std::string_view difficulty) const
{
    return Tournament(tournamentKey).Difficulties.At(difficulty);
}

} // namespace GameServer
