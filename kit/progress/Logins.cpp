// The login calendars. Each gives one reward a day, and waits for a player who stays away.

#include "kit/core/Rule.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Player.h"

namespace kit {
namespace {

enum Calendar { NewPlayer, Daily, Weekly };
constexpr Text kNames[] = {"NewPlayer", "Daily", "Weekly"};

Node Days(const Game& game, Calendar calendar)
{
    return game.Tuning("kitrules")["Calendars"][kNames[calendar]];
}

// "Day" is the position of today's reward in the list, and "Claimed" tells whether that one is taken.
auto Record(auto& game, Calendar calendar)
{
    return game.Kit("Login")[kNames[calendar]];
}

// The day of the last update, so that no calendar turns under an open screen.
int64_t Today(const Game& game)
{
    return game.Kit("Login")["Today"].Int();
}

template<Calendar calendar>
int64_t Position(const Game& game)
{
    return Record(game, calendar)["Day"].Int();
}

// The daily calendar follows the new player's: the screens never offer both.
template<Calendar calendar>
bool Runs(const Game& game)
{
    if constexpr (calendar == Daily)
        if (Runs<NewPlayer>(game))
            return false;
    return Position<calendar>(game) < Days(game, calendar).Size();
}

template<Calendar calendar>
bool CanClaim(const Game& game)
{
    return Runs<calendar>(game) && !Record(game, calendar)["Claimed"].Bool();
}

// For a player who comes every day.
template<Calendar calendar>
double EndTime(const Game& game)
{
    return static_cast<double>((Today(game) + Days(game, calendar).Size() - Position<calendar>(game)) * kSecondsPerDay);
}

bool IsClaimed(const Game& game, Calendar calendar, int64_t day)
{
    const Node record = Record(game, calendar);
    return day < record["Day"].Int() + record["Claimed"].Bool();
}

template<Calendar calendar>
json::array Describe(const Game& game)
{
    json::array days;
    if (!Runs<calendar>(game))
        return days;
    for (const Node& day : Days(game, calendar).Children())
        days.push_back({{"DayIndex", day.Index()},
                        {"DisplayText", day["DisplayText"].Text("")},
                        {"Highlighted", day["Highlighted"].Bool(false)},
                        {"IsAvailable", day.Index() == Position<calendar>(game)},
                        {"Claimed", IsClaimed(game, calendar, day.Index())},
                        {"Rewards", CompleteBundle(day["Rewards"])}});
    return days;
}

int64_t NextHighlight(const Game& game)
{
    for (const Node& day : Days(game, Daily).Children())
        if (day["Highlighted"].Bool(false) && !IsClaimed(game, Daily, day.Index()))
            return day.Index();
    return Days(game, Daily).Size() - 1;
}

bool IsUpdateRequired(const Game& game)
{
    return DayOf(game.Now()) > Today(game);
}

void Update(Game& game)
{
    if (!IsUpdateRequired(game))
        return;
    game.Kit("Login")["Today"].Set(DayOf(game.Now()));
    for (const Calendar calendar : {NewPlayer, Daily, Weekly}) {
        const Edit record = Record(game, calendar);
        const int64_t day = record["Day"].Int() + record["Claimed"].Bool();
        const bool startsAgain = calendar != NewPlayer && day >= Days(game, calendar).Size();
        record.Set({{"Day", startsAgain ? 0 : day}, {"Claimed", false}});
    }
}

template<Calendar calendar>
PendingId Claim(Game& game)
{
    Require(CanClaim<calendar>(game), "No day of this calendar can be claimed");
    Record(game, calendar)["Claimed"].Set(true);
    const Node day = Days(game, calendar)[Position<calendar>(game)];
    return AddPending(game, PendingType::LoginReward, Rewards::FromBundle(day["Rewards"]));
}

PendingId ClaimWeekly(Game& game, int64_t day)
{
    Require(day == Position<Weekly>(game), "That is not today's reward");
    return Claim<Weekly>(game);
}

// Without the weekly calendar: no screen claims it, so it would keep the hub's badge lit for ever.
int64_t CountClaimable(const Game& game)
{
    return CanClaim<NewPlayer>(game) + CanClaim<Daily>(game);
}

const Defaults kDefaults{R"({"KitData": {"Login": {
    "Today": 0,
    "NewPlayer": {"Day": 0, "Claimed": false},
    "Daily": {"Day": 0, "Claimed": false},
    "Weekly": {"Day": 0, "Claimed": false}
}}})"};

const Listener<SessionStarted> kUpdate{[](Game& game, const SessionStarted&) { Update(game); }};

const Module<"loginrewards_manager"> kManager{
    {"is_update_required", IsUpdateRequired},
    {"get_available_rewards_count", CountClaimable},

    {"is_first_time_login_available", Runs<NewPlayer>},
    {"get_active_first_time_daily_rewards", Describe<NewPlayer>},
    {"get_available_first_day_rewards_count", CanClaim<NewPlayer>},
    {"get_first_time_end_time", EndTime<NewPlayer>},

    {"is_daily_login_available", Runs<Daily>},
    {"get_active_daily_rewards", Describe<Daily>},
    {"get_available_daily_rewards_count", CanClaim<Daily>},
    {"get_daily_end_time", EndTime<Daily>},
    {"get_daily_login_reward_day_index", Position<Daily>},
    {"get_daily_login_highlight_reward_index", NextHighlight},

    {"is_weekly_login_available", Runs<Weekly>},
    {"get_weekly_rewards", Describe<Weekly>},
    {"get_available_weekly_rewards_count", CanClaim<Weekly>},
    {"get_weekly_reward_day_index", Position<Weekly>},
};

const Commands kCommands{
    {"AttemptUpdateRewards", Update},
    {"GrantFirstTimeActiveDailyReward", Claim<NewPlayer>},
    {"GrantActiveDailyReward", Claim<Daily>},
    {"GrantWeeklyReward", ClaimWeekly},
};

} // namespace
} // namespace kit
