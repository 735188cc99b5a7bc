#pragma once

#include "client/Prelude.h"
#include "client/rules/core/GameStateApi.h"
#include "client/rules/core/OpsTuningType.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/core/commands/MatchCommands.h"
#include "client/rules/core/commands/RewardCommands.h"
#include "client/session/I_GameStateApi.h"

class PostMatchData;
class PreMatchData;

namespace GameServer {
class EnergyFunctions;
class GameFunctions;
class MetagameFunctions;
struct GameModeTournamentTuningData;
struct MinigamesTuningData;
struct SpecialOfferTuningData;
struct TournamentTuningData;
} // namespace GameServer

// The player, as every screen sees them: the rules' view with all its facades, and what the session adds around
// commands, matches and claims.
//
//     gamestate->Cards().GetTeamLevel();
//     gamestate->ExecuteCommand(CommandApi::LevelUpCard{.cardId = id});
class GameServerManager::GameStateApi final : public GameServer::GameStateApi, public I_GameStateApi {
public:
    using RulesView = GameServer::GameStateApi;
    using StartResult = std::optional<GameServer::CommandApi::StartMatch::Result>;
    using GameModeStartResult = std::optional<GameServer::CommandApi::StartGameModeMatch::Result>;
    using ClaimResult = GameServer::CommandApi::ClaimPendingReward::Result;

    struct EndResult {
        GameServer::MatchResults player;
        // None for an opponent that had no match in progress.
        std::optional<GameServer::MatchResults> opponent;
    };

    GameStateApi();
    // The manager keeps its one view up to date. A copy would fall behind.
    GameStateApi(const GameStateApi&) = delete;

    // Raises CurrencyFunctions::onCurrencyBalanceChanged when the command has changed the balance, unless it throws.
    template<class Command>
    auto ExecuteCommand(Command&& command) const
    {
        const GameServer::CurrencyDict previous = Balance();
        if constexpr (std::is_void_v<decltype(RulesView::ExecuteCommand(command))>) {
            RulesView::ExecuteCommand(command);
            ReportBalanceChange(previous);
        } else {
            auto result = RulesView::ExecuteCommand(command);
            ReportBalanceChange(previous);
            return result;
        }
    }

    // The facades that the rules' view lacks.
    template<class Facade = GameServer::GameFunctions>
    Facade Game() const
    {
        return Facade(Tuning());
    }

    template<class Facade = GameServer::MetagameFunctions>
    Facade Metagame() const
    {
        return Facade(Tuning());
    }

    template<class Facade = GameServer::EnergyFunctions>
    Facade Energy() const
    {
        return Facade(Tuning());
    }

    FOR_EACH_SHARED_FACADE(INTERFACE_GETTER, GameStateApi)
    std::unique_ptr<GameServer::IEmotesFunctions> I_Emotes() const;
    int WeeklyLeagueIndex() const override;

    // Good until the tuning is reloaded.
    const GameServer::TournamentTuningData& TournamentTuning() const;
    const GameServer::GameModeTournamentTuningData& GameModeTournamentTuning() const;
    const GameServer::MinigamesTuningData& MinigamesTuning() const;
    const GameServer::SpecialOfferTuningData& SpecialOffersTuning() const;

    bool IsFreePegballGameAvailable() const { return AskOfPegball("is_free_game_available"); }
    bool IsVideoRewardPegballGameAvailable() const { return AskOfPegball("has_video_reward"); }
    bool IsBonusPegballGameAvailable() const { return AskOfPegball("is_bonus_game_available"); }

    // For the rules that only ask about the player: it runs no commands.
    RulesView GetUserGameState() const { return {nullptr, nullptr, Tuning()}; }

    std::shared_ptr<OpponentStateApi> Opponent() const { return GetOpponentStateApi(); }
    // These two are for a team that matchmaking or a leaderboard has told of, and throw for any other.
    std::shared_ptr<OpponentStateApi> GetGameStateApiFromTeamId(std::string_view teamId) const;
    void SetOpponent(std::string_view teamId) const;
    // Without a loadout the deck is drawn.
    void CreateBotOpponent(const std::optional<std::vector<std::string>>& botLoadout, int worldIndex) const;
    // An answer that makes no opponent gives a bot.
    void CreateOpponentFromMatchmakeResult(const Json& data, int worldIndex) const;

    // From a start to the end the kit posts nothing. None when the start is refused; posting then goes on.
    StartResult StartMatch(std::string matchId, std::string matchType, GameServer::OpsTuningType, int worldIndex,
                           const std::string& localBat, std::string_view oppBat, std::string opKey,
                           bool skipFees) const;
    GameModeStartResult StartGameModeMatch(PreMatchData&, std::string gameModeId,
                                           const std::string& gameModeTuningKey) const;
    // Whoever leaves from here on keeps this result, which the hub then books.
    void DecideMatch(const GameServer::MatchStats& playerMatchStats,
                     const GameServer::MatchStats& opponentMatchStats) const;
    // Posts the result. None when the end is refused; the callback then gets its failure inside the call.
    std::optional<EndResult> EndMatch(const GameServer::MatchStats& playerMatchStats,
                                      const GameServer::MatchStats& opponentMatchStats,
                                      const PostCallback& ForcePostResult = {}, const PostMatchData* = nullptr) const;

    // What is granted comes with the next post.
    ClaimResult ClaimPendingReward(std::string pendingRewardId) const;
    ClaimResult ClaimPendingChoiceReward(std::string pendingRewardId, std::string selection) const;

private:
    GameServer::CurrencyDict Balance() const;
    void ReportBalanceChange(const GameServer::CurrencyDict& previous) const;
    bool AskOfPegball(std::string_view method) const;
    // Answers the callback for the post, which for some events has more to report.
    PostCallback CountForEvent(const std::string& opKey, const GameServer::MatchResults&, bool isVictory,
                               const PostCallback& onPosted) const;
};
