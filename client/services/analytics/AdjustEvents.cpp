#include "client/services/analytics/AdjustEvents.h"

#include "client/common/BuildConfig.h"
#include "client/services/analytics/Firebase.h"
#include "client/services/analytics/Reports.h"

using namespace Reports;

namespace {

using Alias = Analytics::AdjustEventAlias;
using Events = Analytics::AdjustEvents;

struct Milestone {
    int number;
    Alias alias;
};

constexpr Milestone kVideosWatched[] = {
    {3, Events::WatchAdTimes3}, {5, Events::WatchAdTimes5}, {10, Events::WatchAdTimes10}};
constexpr Milestone kGamesFinished[] = {
    {1, Events::FinishGames1}, {2, Events::FinishGames2}, {3, Events::FinishGames3}, {5, Events::FinishGames5}};
constexpr Milestone kAdjustStadiumUnlockEvents[] = {{2, {"U_ST2"}}, {3, {"U_ST3"}}, {4, {"U_ST4"}}, {5, {"U_ST5"}},
                                                    {6, {"U_ST6"}}, {7, {"U_ST7"}}, {8, {"U_ST8"}}};
constexpr Milestone kAdjustTeamLevelUnlockEvents[] = {
    {2, {"R_TL2"}}, {3, {"R_TL3"}}, {4, {"R_TL4"}}, {5, {"R_TL5"}}, {6, {"R_TL6"}}};

constexpr Text kPlainEvent = "adjustEventAlias";

void Send(const Alias& alias, Text eventType = kPlainEvent, const Parameters& details = {})
{
    Guard([&] {
        if (BuildConfig::IsDevBuild())
            Entry("Adjust_" + BuildConfig::AdjustEventCode(alias.eventName), "Adjust", details)
                .AddParameter("event_type", eventType)
                .Record();
        Firebase::LogEvent(alias.eventName);
    });
}

void SendIfReached(std::span<const Milestone> milestones, int number, Text eventType = kPlainEvent,
                   const Parameters& details = {})
{
    if (const auto reached = std::ranges::find(milestones, number, &Milestone::number); reached != milestones.end())
        Send(reached->alias, eventType, details);
}

} // namespace

void Analytics::FireAdjustEvent(const AdjustEventAlias& alias)
{
    Send(alias);
}

void Analytics::TrackVideoWatch(int videosWatched)
{
    SendIfReached(kVideosWatched, videosWatched);
}

void Analytics::AdjustMatchFinishedEvent(int allMatchesPlayed)
{
    // The first match is the tutorial.
    const int games = allMatchesPlayed - 1;
    SendIfReached(kGamesFinished, games);
    if (games > 0 && games % 10 == 0)
        Send(AdjustEvents::FinishEvery10Games);
}

void Analytics::AdjustStadiumUnlockEvent(int stadium)
{
    SendIfReached(kAdjustStadiumUnlockEvents, stadium, "StadiumUnlock", {{"stadium", stadium}});
}

void Analytics::AdjustTeamLevelUnlockEvent(int teamLevel)
{
    SendIfReached(kAdjustTeamLevelUnlockEvents, teamLevel, "TeamLevelUnlock", {{"teamLevel", teamLevel}});
}

void Analytics::AdjustPurchase(Text currencyType, double amount, Text transactionId, const AdjustEventAlias* alias)
{
    Send(alias ? *alias : AdjustEvents::Purchase, kPlainEvent,
         {{"revenue", ToText(amount)}, {"currency_type", currencyType}, {"transaction_id", transactionId}});
}
