// The opponent, the start and the end of a match, as the player's view has them.

#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/modes/GameModeData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/UnsavedMatch.h"
#include "engine/base/Finally.h"

using namespace GameServer;
using PlayerView = GameServerManager::GameStateApi;

namespace {

// Posting stays paused only for a start that answers a result.
template<class Start>
auto WithPostingPaused(const Start& start)
{
    bool started = false;
    GameServerManager::SetInMatchState(true);
    const Finally resume([&] {
        if (!started)
            GameServerManager::SetInMatchState(false);
    });
    auto result = start();
    started = result.has_value();
    return result;
}

std::string PostMatchText(const PostMatchData* postMatchData)
{
    return postMatchData ? WriteJson(postMatchData->PostMatchStats(), Dialect::Plain).ToText() : "";
}

} // namespace

std::shared_ptr<GameServerManager::OpponentStateApi>
PlayerView::GetGameStateApiFromTeamId(std::string_view teamId) const
{
    return std::make_shared<OpponentStateApi>(TeamInfo().GetOrCreateGameStateFromTeamId(teamId, GetUserGameState()));
}

void PlayerView::SetOpponent(std::string_view teamId) const
{
    SetOpponentGameState(TeamInfo().GetOrCreateGameStateFromTeamId(teamId, GetUserGameState()));
}

void PlayerView::CreateBotOpponent(const std::optional<std::vector<std::string>>& botLoadout, int worldIndex) const
{
    ResetOpponent();
    Opponent()->opponentFunctions().CreateNewBotGameState(botLoadout, GetUserGameState(), worldIndex,
                                                          Cards().GetTeamLevel(), Match().GetMatchRecord(),
                                                          Bats().CanEquipSpecialBats(), Tutorial::GetMatchCount());
}

void PlayerView::CreateOpponentFromMatchmakeResult(const Json& data, int worldIndex) const
{
    try {
        const auto result = ReadJson<MatchmakeResultData>(data, Dialect::Plain);
        if (result.HasValidTeam()) {
            TeamInfoFunctions::UpdateLeaderboardTeamInfo(result);
            ResetOpponent();
            Opponent()->opponentFunctions().CreateOpponentFromMatchmakeResult(
                result.Matches.front(), result.FullResults, worldIndex, GetUserGameState(), Tutorial::GetMatchCount());
            return;
        }
    } catch (const std::exception&) {
        // Other players wrote this data, and the player only wants a match.
    }
    CreateBotOpponent(std::nullopt, worldIndex);
}

PlayerView::StartResult PlayerView::StartMatch(std::string matchId, std::string matchType, OpsTuningType,
                                               int worldIndex, const std::string& localBat, std::string_view oppBat,
                                               std::string opKey, bool skipFees) const
{
    return WithPostingPaused([&] {
        const StartResult result = ExecuteCommand(CommandApi::StartMatch{.opponentId = Opponent()->User().GetName(),
                                                                         .matchId = std::move(matchId),
                                                                         .matchType = std::move(matchType),
                                                                         .divisionIndex = worldIndex,
                                                                         .opKey = std::move(opKey),
                                                                         .equippedBat = localBat,
                                                                         .skipFees = skipFees});
        if (!result)
            return result;
        if (!Bats().IsDefaultBat(localBat))
            Analytics::consumeBat(localBat, Bats().GetBatCount(localBat), 1);
        Opponent()->opponentFunctions().StartMatchForOpponent(User().GetName(), oppBat, result->matchInput);
        return result;
    });
}

PlayerView::GameModeStartResult PlayerView::StartGameModeMatch(PreMatchData& preMatchData, std::string gameModeId,
                                                               const std::string& gameModeTuningKey) const
{
    return WithPostingPaused([&] {
        // Asked first: the start uses one up, and the last one gives way to the default bat.
        const std::string bat = Bats().GetActiveBat();
        const GameModeStartResult result = ExecuteCommand(
            CommandApi::StartGameModeMatch{.gameModeId = std::move(gameModeId), .gameModeKey = gameModeTuningKey});
        if (!result)
            return result;
        preMatchData.matchCost = result->cost;
        preMatchData.gameModeData->batBonus = GameModes().GetBatBonus(gameModeTuningKey, bat);
        preMatchData.UpdateMatchUID();
        Analytics::startGameModeMatch(preMatchData);
        return result;
    });
}

void PlayerView::DecideMatch(const MatchStats& playerMatchStats, const MatchStats& opponentMatchStats) const
{
    // A field that was loaded by itself has a match that the rules never started.
    if (!Match().HasMatchInProgress())
        return;
    if (!ExecuteCommand(
            CommandApi::DecideMatch{.userMatchStats = playerMatchStats, .opponentMatchStats = opponentMatchStats}))
        UnsavedMatch::Keep([=] { GetGameStateApi()->EndMatch(playerMatchStats, opponentMatchStats); });
}

std::optional<PlayerView::EndResult> PlayerView::EndMatch(const MatchStats& playerMatchStats,
                                                          const MatchStats& opponentMatchStats,
                                                          const PostCallback& ForcePostResult,
                                                          const PostMatchData* postMatchData) const
{
    SetInMatchState(false);
    // The command makes the kit forget the match.
    const std::string opKey = Match().GetCurrentMatchOpKey();
    const int world = Match().GetMatchWorldIndex();

    const auto results = ExecuteCommand(
        CommandApi::EndMatch{.userMatchStats = playerMatchStats,
                             .opponentMatchStats = opponentMatchStats,
                             .opponentTrophyCount = Opponent()->Trophies().GetTrophyCount(),
                             .opponentTrophyWorldProgress = Opponent()->Match().GetTrophyWorldProgress(world).first,
                             .postMatchData = PostMatchText(postMatchData)});
    if (!results) {
        const auto record = postMatchData ? std::make_shared<PostMatchData>(*postMatchData) : nullptr;
        if (Match().HasMatchInProgress())
            UnsavedMatch::Keep(
                [=] { GetGameStateApi()->EndMatch(playerMatchStats, opponentMatchStats, {}, record.get()); });
        ForcePostResult(false, {}, "The end of the match was refused.");
        return std::nullopt;
    }
    UnsavedMatch::Forget();
    Analytics::endMatch(*results);
    Analytics::matchRewards(results->rewards);

    EndResult ended{.player = *results};
    if (Opponent()->Match().HasMatchInProgress())
        ended.opponent = Opponent()->opponentFunctions().EndMatchForOpponent(*results);

    const bool isVictory = playerMatchStats.score > opponentMatchStats.score;
    Save("EndMatch", CountForEvent(opKey, *results, isVictory, ForcePostResult));
    QSDKLocalCache::ForceUpdateAll(true);
    return ended;
}

GameServerManager::PostCallback PlayerView::CountForEvent(const std::string& opKey, const MatchResults& results,
                                                          bool isVictory, const PostCallback& onPosted) const
{
    const OpsTuningType eventType = opKey.empty() ? OpsTuningType::Invalid : OpSchedule().GetTuningType(opKey);

    if (const auto& standing = results.opTournamentData; standing && eventType == OpsTuningType::SeasonTournament) {
        Guard([&] {
            const int maxGames = SeasonTournament().Season().GetMaxGames(standing->tournamentId);
            Analytics::progressSeasonTournament(eventType, opKey, standing->tournamentId, *standing, maxGames);
        });
    }
    if (eventType != OpsTuningType::EliminationTournament)
        return onPosted;

    ExecuteCommand(CommandApi::PlayCurrentEliminationTournament{.isVictory = isVictory});
    return [isVictory, onPosted](bool success, const JSONNode& answer, const std::string& error) {
        // The results screen waits for its callback, whatever becomes of the report.
        Guard([&] {
            const EliminationTournamentFunctions tournament = GetGameStateApi()->EliminationTournament();
            Analytics::endEliminationTournamentMatch(
                tournament.GetCurrentSelectedEventId(), tournament.GetCurrentSelectedDifficulty(), tournament.GetWins(),
                isVictory, answer ? GrantedRewards::FromJSONNode(answer) : std::nullopt);
        });
        onPosted(success, answer, error);
    };
}
