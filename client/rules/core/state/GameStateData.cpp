/*
 * Completes a game state, new or loaded, so that later code finds its sections in place. Init
 * first has the base complete its own sections, then prepares the match statistics, then the
 * crates and the store, which need more than a default, and last the sections for which an empty
 * one will do.
 */
#include "client/rules/core/state/GameStateData.h"

#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/SeasonTournamentStateData.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "client/rules/core/state/AchievementsStateData.h"
#include "client/rules/core/state/AdData.h"
#include "client/rules/core/state/BatStateData.h"
#include "client/rules/core/state/ClubLeaderboardStateData.h"
#include "client/rules/core/state/CrateStateData.h"
#include "client/rules/core/state/GameEventsStateData.h"
#include "client/rules/core/state/GameModesStateData.h"
#include "client/rules/core/state/PendingRewardsStateData.h"
#include "client/rules/core/state/StoreStateData.h"
#include "client/rules/core/state/TeamInfoStateData.h"
#include "client/rules/core/state/UserData.h"
#include "client/rules/economy/BatStateDataUtil.h"

namespace GameServer {

void GameStateData::Init(const TuningData& tuning)
{
    // Has to come first, as the next lines use MatchResult, Bats and User without a check.
    CompleteSections(tuning);
    MatchFunctions::InitStatKeys(*MatchResult);
    MatchFunctions::UpdateSumStats(*MatchResult);
    if (!BatStateDataUtil::IsDefaultBat(Bats->ActiveBat))
        User->CalloutState.SwappedBat = true;

    // A new section needs its match slots, which Create adds and a default one lacks.
    if (!Crates)
        Crates = std::make_shared<CrateStateData>(CrateStateData::Create(tuning));
    Crates->FixUp(tuning);
    // A store that was loaded without card offers gets an empty set too.
    if (!Ensure(Store).cardOffers)
        Store->cardOffers.emplace();

    Ensure(Achievements);
    Ensure(SeasonTournament);
    Ensure(GameModes);
    Ensure(GameEventData);
    Ensure(Ad);
    Ensure(PendingRewards);
    Ensure(TeamInfo);
    Ensure(ClubLeaderboard);
    Ensure(PendingCrates);
    Ensure(unregisteredSeason);
}

void GameStateData::Init(const CommandContext& context)
{
    Init(*context.tuning);
}

} // namespace GameServer

// Instantiated here, where the section types that the header only declares are complete.
template const engine::Type& engine::TypeOf<GameServer::GameStateData>();
