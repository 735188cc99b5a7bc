/*
 * Bundles shared pointers to the state, the command system and the tuning, and makes facades over
 * them. A getter builds its facade from these pointers on every call, so the view itself caches
 * nothing between calls. Commands take another path: execution and replay both go through
 * Commands(), which throws for a view without a command system. The getters are templates, so a
 * caller must include the header of a facade's class before calling its getter.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/CommandSystem.h"

// A template, so that only the callers of a getter need the header of its facade.
#define RULE_FACADE(Getter, Class, making)                                                                             \
    template<class Facade = class Class>                                                                               \
    Facade Getter() const                                                                                              \
    {                                                                                                                  \
        return making;                                                                                                 \
    }

namespace GameServer {

// The rules' view of one player: cheap to make and to copy, because every facade is made when it is asked for.
class GameStateApi {
public:
    // A view that only answers questions needs neither a state nor a command system.
    GameStateApi(std::shared_ptr<GameStateData> gs, std::shared_ptr<const CommandSystem> commandSystem,
                 std::shared_ptr<const TuningData> tuning)
        : m_gs(std::move(gs))
        , m_commandSystem(std::move(commandSystem))
        , m_tuning(std::move(tuning))
    {}

    // The parameter has a name, so Execute gets an lvalue even if the caller passed a temporary.
    // The plain auto returns by value: a reference from Execute would be copied.
    template<class Command>
    auto ExecuteCommand(Command&& command) const
    {
        return Commands().Execute(command);
    }

    // For a command that is parsed already; the overload for text parses and then ends up here.
    void ReplayCommand(const Json& command) const { Commands().ReplayCommand(command); }
    void ReplayCommand(const std::string& serializedCommand) const;

    // The last argument is the expression that makes the facade. Facade is a template parameter in
    // it, so Create or the constructor is looked up only once a getter is used: Cards() becomes
    // CardFunctions::Create(m_gs, m_tuning). The pointers go in as lvalues, so the view keeps its
    // share and can be asked again.
    RULE_FACADE(Crates, CrateFunctions, Facade::Create(m_tuning))
    RULE_FACADE(Cards, CardFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(Equipment, EquipmentFunctions, Facade(m_gs, m_tuning))
    RULE_FACADE(Bats, BatFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(Currency, CurrencyFunctions, Facade::Create(m_gs))
    RULE_FACADE(User, UserFunctions, Facade::Create(m_gs))
    RULE_FACADE(Trophies, TrophyFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(Match, MatchFunctions, Facade(m_gs, m_tuning))
    RULE_FACADE(SeasonLeaderboards, SeasonLeaderboardFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(GameModes, GameModeFunctions, Facade(m_tuning))
    RULE_FACADE(GameEvents, GameEventFunctions, Facade(m_tuning))
    RULE_FACADE(OpSchedule, OpScheduleFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(EliminationTournament, EliminationTournamentFunctions, Facade(m_tuning))
    RULE_FACADE(BatTournament, BatTournamentFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(BossHunt, BossHuntFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(IAPs, IAPFunctions, Facade(m_tuning))
    RULE_FACADE(Store, StoreFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(Achievements, AchievementFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(Ads, AdFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(PendingRewards, PendingRewardsFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(SeasonTournament, SeasonTournamentFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(Social, SocialFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(TeamInfo, TeamInfoFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(Clubs, ClubFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(DailyQuests, DailyQuestsFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(LoginRewards, LoginRewardsFunctions, Facade())
    RULE_FACADE(SeasonPass, SeasonPassFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(Cosmetics, CosmeticsFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(Emotes, EmotesFunctions, Facade(m_tuning))
    RULE_FACADE(DailyRewards, DailyRewardsFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(Deeplink, DeeplinkFunctions, Facade::Create(m_gs, m_tuning))
    RULE_FACADE(EventRewards, EventRewardsFunction, Facade(m_tuning))
    RULE_FACADE(Boosts, BoostFunctions, Facade::Create(m_gs, m_tuning))

private:
    // Throws an InvalidCommandException if the pointer is null, so execution and replay need no
    // check of their own.
    const CommandSystem& Commands() const;

    // May be null in a view that only answers questions; the getters pass it on as it is.
    std::shared_ptr<GameStateData> m_gs;
    // May be null as well, so reach it through Commands().
    std::shared_ptr<const CommandSystem> m_commandSystem;
    // Constant, since views and facades share it. A facade that keeps a copy of the pointer keeps
    // the tuning alive beyond the view.
    std::shared_ptr<const TuningData> m_tuning;
};

} // namespace GameServer

#undef RULE_FACADE
