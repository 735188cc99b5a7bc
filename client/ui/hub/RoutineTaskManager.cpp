#include "client/ui/hub/RoutineTaskManager.h"

#include "client/common/BuildConfig.h"
#include "client/common/CoroutineManager.h"
#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/rules/core/commands/StoreCommands.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKManager.h"
#include "client/session/RewardClaims.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/modes/race/BigSwingRaceWidget.h"
#include "client/ui/modes/season/SeasonLeaderboardResultsPopupScreen.h"
#include "client/ui/progression/leagues/WeeklyLeaderboardPopups.h"
#include "client/ui/social/inbox/MessageRewardScreen.h"
#include "client/ui/store/StoreScreen.h"

#include <set>

using namespace GameServer;
using namespace GameEvents;

namespace {

constexpr float kPollSeconds = 60;
constexpr std::pair<int64_t, const char*> kPlacementStats[] = {
    {50, "MinLeaguePlacement_50"}, {20, "MinLeaguePlacement_20"}, {5, "MinLeaguePlacement_5"}};

std::set<std::string> s_leaderboardTeamsRequests;
std::vector<RoutineHandle> s_routines;
int64_t s_previousRank = -1;
int64_t s_previousScore = -1;
// Rank and score.
std::pair<int64_t, int64_t> s_raceStanding;
// A match has ended since the league's popup was last queued.
bool s_needsUpdate = false;

const StartupHook kReload{StartupHook::Reset, &RoutineTaskManager::Reload};

// While the machine sleeps the date goes on and a wait does not, so none lasts until a time that is far away.
RealSeconds TowardsEnd(double secondsLeft)
{
    return {std::clamp(static_cast<float>(secondsLeft), 1.0f, kPollSeconds)};
}

template<class Document>
Routine Poll()
{
    while (true) {
        QSDKLocalCache::UpdateData<Document>(true);
        co_await RealSeconds{kPollSeconds};
    }
}

void RefreshCardOfferContents()
{
    gamestate()->ExecuteCommand(CommandApi::Store::RefreshCardOffers{});
    Analytics::RefreshStoreCardOffers();
    const StoreFunctions store = gamestate()->Store();
    constexpr CosmeticType kType = CosmeticType::BallTrails;
    for (int slot = 0; slot < StoreFunctions::kBallTrailOffers; ++slot)
        Analytics::RefreshStoreCosmeticOffers(store.GetCosmeticOfferIdForIndex(kType, slot), slot,
                                              store.GetCosmeticOfferPriceForIndex(kType, slot).ValueOr("Premium", 0),
                                              static_cast<float>(store.GetCosmeticOfferDiscountForIndex(kType, slot)));
}

Routine RefreshCardOffers()
{
    while (GameServerManager::IsReady()) {
        if (gamestate()->Store().ShouldResetCardOffers()) {
            RefreshCardOfferContents();
            StoreScreen::RefreshItemsPanel();
        }
        const double left = gamestate()->Store().GetCardOffersTimeRemaining(ServerTime::UtcNow()).TotalSeconds();
        // Developers travel in time.
        co_await TowardsEnd(BuildConfig::IsDevBuild() ? 0 : left);
    }
}

std::optional<int64_t> LeagueEndTime()
{
    if (!TeamLeaderboardStateData::IsCurrentLeagueIndexAvailable())
        return std::nullopt;
    return TeamLeaderboardStateData::Instance->Current->EndTime;
}

Routine RenewWeeklyLeaderboard()
{
    while (true) {
        const std::optional<int64_t> end = LeagueEndTime();
        const int64_t left = end ? *end - ServerTime::ServerEpochWithoutOffset() : 0;
        if (left >= 0) {
            co_await TowardsEnd(static_cast<double>(left));
            continue;
        }
        QSDKLocalCache::ForceUpdate<TeamLeaderboardStateData>(true);
        QSDKLocalCache::ForceUpdate<InboxStateData>(true);
        while (LeagueEndTime() == end)
            co_await RealSeconds{1};
    }
}

void OnLeaderboardDataUpdated(const std::shared_ptr<TeamLeaderboardStateData>&)
{
    if (!TeamLeaderboardStateData::IsCurrentLeagueIndexAvailable() || Tutorial::IsActive())
        return;
    const TeamLeaderboardEntry own = TeamLeaderboardStateData::Instance->Current->MyTeam.value();
    for (const auto& [rank, stat] : kPlacementStats)
        if (own.rank <= rank && gamestate()->DailyQuests().IsTrackingStat(stat))
            gamestate()->ExecuteCommand(
                CommandApi::DailyQuestsCommands::IncrementQuestProgress{.key = stat, .count = 1});

    const bool hasMoved =
        (s_previousRank >= 1 && s_previousRank != own.rank) || (s_previousScore >= 1 && s_previousScore != own.score);
    if (hasMoved && HubScreen::s_InstanceExists() && std::exchange(s_needsUpdate, false))
        HubScreen::QueueShowAction([] { WeeklyLeaderboardUpdatePopupScreen::AttemptShow(); }, true);
    s_previousRank = own.rank;
    s_previousScore = own.score;
}

void OnMetagameLeaderboardUpdate(const std::shared_ptr<MetagameLeaderboardStateData>&)
{
    if (!MetagameLeaderboardStateData::IsCurrentLeagueIndexAvailable())
        return;
    const TeamLeaderboardEntry& own = MetagameLeaderboardStateData::Instance->Current->MyTeam.value();
    if (const std::pair standing(own.rank, own.score); std::exchange(s_raceStanding, standing) != standing)
        BigSwingRaceWidget::AttemptInit();
}

// Uncovering the hub refreshes the inbox at once. That also happens between two screens of the week's results, which
// must not begin again there.
Routine CheckInboxAtNextFrame()
{
    co_await NextFrame{};
    if (GameServerManager::IsReady() && MenuManager::PeekMenuStack().As<HubScreen>())
        RoutineTaskManager::CheckForWeeklyTournamentResults();
}

void OnInboxDataUpdated(const std::shared_ptr<InboxStateData>&)
{
    if (MenuManager::PeekMenuStack().As<HubScreen>())
        CoroutineManager::StartCoroutine(CheckInboxAtNextFrame());
}

// A cache is polled only while someone listens.
template<class Document>
void KeepPolled(const std::shared_ptr<Document>&)
{}

template<class Document>
void SetListening(bool isListening, void (*listener)(const std::shared_ptr<Document>&) = &KeepPolled<Document>)
{
    if (isListening)
        QSDKLocalCache::Listen<Document>(listener);
    else
        QSDKLocalCache::Release<Document>(listener);
}

void ListenToCaches(bool isListening)
{
    SetListening<TeamLeaderboardStateData>(isListening, &OnLeaderboardDataUpdated);
    SetListening<GameModeLeaderboardStateData>(isListening);
    SetListening<MetagameLeaderboardStateData>(isListening, &OnMetagameLeaderboardUpdate);
    SetListening<ClubStateData>(isListening);
    SetListening<InboxStateData>(isListening, &OnInboxDataUpdated);
}

void OnGameStatusChanged(const GameStatusChangedEvent& event)
{
    if (event.status != GameStatus::PLAYING_MATCH || event.set)
        return;
    QSDKLocalCache::ForceUpdate<TeamLeaderboardStateData>(true);
    s_needsUpdate = true;
}

void StopRefreshing()
{
    if (s_routines.empty())
        return;
    for (const RoutineHandle& routine : std::exchange(s_routines, {}))
        routine.Stop();
    EventManager::RemoveListener(&OnGameStatusChanged);
    ListenToCaches(false);
}

bool IsRoundDue()
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    const DateTime now = ServerTime::UtcNow();
    if (!season.IsTournamentComplete(now))
        return false;
    const std::optional<int> round = season.ShouldFinalizeRound(now);
    return round && season.IsEligibleForRound(*round);
}

} // namespace

void RoutineTaskManager::Init()
{
    EventManager::AddListener<RestartUIEvent>(&StopRefreshing);
    EventManager::AddListener<BootCompleteEvent>(&OnBootComplete);
}

void RoutineTaskManager::OnBootComplete()
{
    // A silent reboot does not restart the interface.
    StopRefreshing();
    QSDKLocalCache::ForceUpdate<ClubStateData>(true);
    for (Routine (*routine)() :
         {&Poll<ClubStateData>, &RefreshCardOffers, &Poll<TeamLeaderboardStateData>,
          &Poll<GameModeLeaderboardStateData>, &Poll<MetagameLeaderboardStateData>, &RenewWeeklyLeaderboard})
        s_routines.push_back(CoroutineManager::StartCoroutine(routine()));
    EventManager::AddListener(&OnGameStatusChanged);
    ListenToCaches(true);
}

void RoutineTaskManager::Reload()
{
    s_leaderboardTeamsRequests.clear();
    s_routines.clear();
    s_previousRank = s_previousScore = -1;
    s_raceStanding = {};
    s_needsUpdate = false;
}

void RoutineTaskManager::CheckForWeeklyTournamentResults()
{
    const auto& league = TeamLeaderboardStateData::Instance;
    const auto messages = QSDKManager::GetTeamLeaderboardRewardMessages(false);
    if (Tutorial::IsActive() || !league || !messages || !TeamLeaderboardStateData::Enabled)
        return;
    for (const LeaderboardMessageData& message : *messages) {
        if (MessageRewardScreen::IsMessageRewardGrantedLocally(message.MsgId))
            continue;
        const LeaderboardMessageParameters& result = message.Payload.Parameters;
        // A week's message may come before its final standings do.
        if (league && league->Current && league->Current->eventId == result.EventId)
            QSDKLocalCache::ForceUpdate<TeamLeaderboardStateData>(false);
        if (league && league->Prev && league->Prev->MyTeam && league->Prev->eventId == result.EventId)
            return WeeklyLeaderboardResultsPopupScreen::Show(message);
        if (result.Rewards.Contains("crateKey"))
            return MessageRewardScreen::Show(message);
        MessageRewardScreen::Consume(message);
    }
}

Routine RoutineTaskManager::CheckForSeasonTournamentResults(Callback<> action)
{
    while (GameServerManager::IsReady()) {
        if (IsRoundDue()) {
            auto results = gamestate()->ExecuteCommand(CommandApi::SeasonTournament::FinalizeLeaderboards{});
            QSDKManager::Rewards rewards;
            co_await RewardClaims::AwaitGrant("FinalizeLeaderboards", rewards);
            if (!results.empty())
                results.front().rewards = rewards;
            Analytics::finalizeSeasonTournamentLeaderboard(results);
            if (!results.empty()) {
                action();
                SeasonLeaderboardResultsPopupScreen::Show(results);
                co_return;
            }
        }
        co_await Seconds{1};
    }
}

Routine RoutineTaskManager::CheckClanDonationInbox()
{
    while (true) {
        const auto messages =
            QSDKManager::GetClanDonationMessages(false).value_or(std::vector<ClanDonationMessageData>());
        for (const ClanDonationMessageData& message : messages) {
            if (MessageRewardScreen::IsMessageRewardGrantedLocally(message.MsgId))
                continue;
            MessageRewardScreen::Show(message, Localization::Get("UI_CLUB_REQUESTCARDS_CARDS"),
                                      Localization::Get("DONATION_RECIVED_FROM_CLUB"));
            co_await Until([] { return MessageRewardScreen::IsRewardsClaimed; });
        }
        co_await Seconds{1};
    }
}

void RoutineTaskManager::GetTournamentTeams()
{
    const auto tournaments = gamestate()->SeasonTournament().Season();
    for (const std::string& id : tournaments.GetCurrentTournamentIds())
        if (const auto board = gamestate()->SeasonLeaderboards().Season().GetLeaderboard(id, ServerTime::UtcNow()))
            GetTournamentTeams(tournaments, id, *board);
}

void RoutineTaskManager::GetTournamentTeams(const SeasonTournamentFunctions::SeasonTournament& tournamentFunctions,
                                            const std::string& tournamentId,
                                            const SeasonLeaderboardFunctions::SeasonLeaderboardData& lb)
{
    if (HasPendingTournamentTeamRequest(tournamentId) || !NetworkConnectionManager::Instance()->IsOnline(false))
        return;
    if (const auto teams = tournamentFunctions.GetLeaderboardTeamInfo(tournamentId))
        return TeamInfoFunctions::UpdateLeaderboardTeamInfo(*teams, false);
    if (!tournamentFunctions.IsActive(tournamentId) && !tournamentFunctions.IsComplete(tournamentId))
        return;

    s_leaderboardTeamsRequests.insert(tournamentId);
    GameNimbusRequests::GetWeeklyTournamentTeams(
        lb.id, lb.actualSize, [=, boardId = lb.id](bool success, const Json& answer) {
            s_leaderboardTeamsRequests.erase(tournamentId);
            if (!success)
                return;
            const auto teams = ReadJson<MatchmakeResultData>(answer, Dialect::Rules);
            TeamInfoFunctions::UpdateLeaderboardTeamInfo(teams);
            tournamentFunctions.SetLeaderboardTeamInfoList(teams, boardId);
        });
}

bool RoutineTaskManager::HasPendingTournamentTeamRequest(const std::string& tournamentId)
{
    return s_leaderboardTeamsRequests.contains(tournamentId);
}
