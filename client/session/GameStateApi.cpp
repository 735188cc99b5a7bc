#include "client/session/GameStateApi.h"

#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/core/tuning/MinigamesTuningData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/EmotesFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/rules/economy/UserFunctions.h"

using namespace GameServer;
using PlayerView = GameServerManager::GameStateApi;

namespace {

const TuningData& LoadedTuning()
{
    return *Section<const TuningData>(GameServerManager::Tuning());
}

} // namespace

GameServerManager::GameStateApi::GameStateApi()
    : RulesView(nullptr, nullptr, nullptr)
{}

CurrencyDict PlayerView::Balance() const
{
    return Currency().GetCopyOfBalance();
}

void PlayerView::ReportBalanceChange(const CurrencyDict& previous) const
{
    Currency().CurrencyBalanceChanged(previous, Balance());
}

FOR_EACH_SHARED_FACADE(DEFINE_INTERFACE_GETTER, PlayerView)
DEFINE_INTERFACE_GETTER(PlayerView, Emotes, IEmotesFunctions)

int PlayerView::WeeklyLeagueIndex() const
{
    return TeamLeaderboardStateData::GetCurrentLeagueIndex();
}

const TournamentTuningData& PlayerView::TournamentTuning() const
{
    return *LoadedTuning().tournaments;
}

const GameModeTournamentTuningData& PlayerView::GameModeTournamentTuning() const
{
    return *LoadedTuning().gamemodetournaments;
}

const MinigamesTuningData& PlayerView::MinigamesTuning() const
{
    return *LoadedTuning().minigames;
}

const SpecialOfferTuningData& PlayerView::SpecialOffersTuning() const
{
    return *LoadedTuning().specialoffers;
}

bool PlayerView::AskOfPegball(std::string_view method) const
{
    return MinigamesTuning().Pegball->Enabled && Registry::minigame_manager.Call(method, "Pegball").GetBool();
}

PlayerView::ClaimResult PlayerView::ClaimPendingReward(std::string pendingRewardId) const
{
    return ExecuteCommand(CommandApi::ClaimPendingReward{.id = std::move(pendingRewardId)});
}

PlayerView::ClaimResult PlayerView::ClaimPendingChoiceReward(std::string pendingRewardId, std::string selection) const
{
    return ExecuteCommand(
        CommandApi::ClaimPendingChoiceReward{.id = std::move(pendingRewardId), .selection = std::move(selection)});
}
