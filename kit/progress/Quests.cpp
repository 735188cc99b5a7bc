// Six sets of quests, each drawn from its pool for a time, and the chests that the daily and weekly ones fill.

#include "kit/progress/Quests.h"

#include "kit/core/Rule.h"
#include "kit/progress/SeasonPass.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {
namespace {

struct QuestSet {
    enum Renewal { Never, ByCalendar, WithinSeason };

    Text name;
    Text clientName;
    Renewal renewal;
    // The currency that counts only for the set's own time, and the tuning's list of the chests that it opens.
    Text points = "";
    Text chests = "";
};

constexpr QuestSet kFirstDay{"FirstDay", "ActiveFirstDayQuests", QuestSet::Never};
constexpr QuestSet kDaily{"Daily", "ActiveDailyQuests", QuestSet::ByCalendar, "DailyQuestPoint", "DailyChests"};
constexpr QuestSet kWeekly{"Weekly", "ActiveWeeklyQuests", QuestSet::ByCalendar, "WeeklyQuestPoint", "WeeklyChests"};
constexpr QuestSet kSeasonDay{"SeasonDay", "SeasonPassDailyQuests", QuestSet::WithinSeason, "SeasonTicket"};
constexpr QuestSet kSeasonWeek{"SeasonWeek", "SeasonPassWeeklyQuests", QuestSet::WithinSeason, "SeasonTicket"};
constexpr QuestSet kSeason{"Season", "SeasonPassQuests", QuestSet::WithinSeason, "SeasonTicket"};
constexpr QuestSet kSets[] = {kFirstDay, kDaily, kWeekly, kSeasonDay, kSeasonWeek, kSeason};
constexpr QuestSet kSeasonSets[] = {kSeasonDay, kSeasonWeek, kSeason};

// The client reports keys that begin so at every visit of a screen. They count once a day.
constexpr Text kRepeatedKeys[] = {"Login", "MinLeaguePlacement_", "MinSeasonPlacement_"};

Node Rules(const Game& game)
{
    return game.Tuning("kitrules")["Quests"];
}

// {"End", "ChestsClaimed", "Items": {id: {"Count", "Claimed"}}}. A quest that is done has its "Rewards" too, which an
// update may drop with it.
auto Record(auto& game, const QuestSet& set)
{
    return game.Kit("Quests")[set.name];
}

struct Quest {
    Node rules;
    Node state;

    int64_t Count() const { return state["Count"].Int(); }
    int64_t Start() const { return rules["StartValue"].Int(0); }
    int64_t Target() const { return rules["TargetCount"].Int(); }
    bool CountsDown() const { return Target() < Start(); }
    bool IsReached() const { return CountsDown() ? Count() <= Target() : Count() >= Target(); }
    bool IsClaimed() const { return state["Claimed"].Bool(); }
    bool IsReady() const { return IsReached() && !IsClaimed(); }
    bool Tracks(Text key) const { return rules["Key"].Text() == key && !IsReached(); }
};

std::vector<Quest> QuestsOf(const Game& game, const QuestSet& set)
{
    const Node items = Record(game, set)["Items"];
    std::vector<Quest> quests;
    for (const Node& rules : Rules(game)[set.name]["Pool"].Children())
        if (const Node state = items[rules["Id"].Text()]; state.Exists())
            quests.push_back({rules, state});
    return quests;
}

std::optional<Quest> FindQuest(const Game& game, const QuestSet& set, Text id)
{
    for (const Quest& quest : QuestsOf(game, set))
        if (quest.state.Key() == id)
            return quest;
    return std::nullopt;
}

Edit StateOf(Game& game, const QuestSet& set, const Quest& quest)
{
    return Record(game, set)["Items"][quest.state.Key()];
}

const QuestSet& SetCalled(Text clientName)
{
    const auto* set = std::ranges::find(kSets, clientName, &QuestSet::clientName);
    if (set == std::end(kSets))
        throw Error("There is no set of quests " + Quoted(clientName));
    return *set;
}

// Renewing.

int64_t NextEnd(const Game& game, const QuestSet& set)
{
    const Node duration = Rules(game)[set.name]["Duration"];
    if (set.renewal == QuestSet::Never)
        return game.Now() + duration.Int();
    if (set.renewal == QuestSet::ByCalendar)
        return PeriodAround(game.Now(), Rules(game)["Start"].Date(), duration).end;
    const Period season = CurrentSeason(game);
    return std::min(PeriodAround(game.Now(), season.start, duration).end, season.end);
}

// Adds what is missing to those that are there.
json::object DrawItems(Game& game, const QuestSet& set, int64_t end, json::object items = {})
{
    const Node rules = Rules(game)[set.name];
    const int64_t daysLeft = DayOf(end - 1) - DayOf(game.Now()) + 1;
    std::vector<Node> pool = rules["Pool"].Children();
    std::erase_if(pool, [&](const Node& quest) {
        const bool isTooLong = quest["Key"].Text() == "Login" && quest["TargetCount"].Int() > daysLeft;
        return isTooLong || quest["RequiredLevel"].Int(0) > TeamLevel(game) || items.contains(quest["Id"].Text());
    });

    for (int64_t left = rules["Count"].Int() - std::ssize(items); left > 0 && !pool.empty(); --left) {
        const Node quest = game.Pool("Quests").Take(pool);
        items[quest["Id"].Text()] = {{"Count", quest["StartValue"].Int(0)}, {"Claimed", false}};
    }
    return items;
}

void Draw(Game& game, const QuestSet& set)
{
    const int64_t end = NextEnd(game, set);
    Record(game, set).Set({{"End", end}, {"ChestsClaimed", 0}, {"Items", DrawItems(game, set, end)}});
    if (!set.chests.empty())
        SetBalance(game, set.points, 0);
}

bool IsOverForGood(const Game& game, const QuestSet& set)
{
    return set.renewal == QuestSet::Never ? Record(game, set).Exists()
                                          : set.renewal == QuestSet::WithinSeason && !AreSeasonsEnabled(game);
}

bool IsDue(const Game& game, const QuestSet& set)
{
    const Node record = Record(game, set);
    return game.Now() >= record["End"].Int(0) && (!IsOverForGood(game, set) || record["Items"].Size() > 0);
}

bool IsUpdateRequired(const Game& game)
{
    return std::ranges::any_of(kSets, [&](const QuestSet& set) { return IsDue(game, set); });
}

bool IsBarFull(const Game& game, const QuestSet& set, int64_t morePoints = 0)
{
    return Balance(game, set.points) + morePoints >= Rules(game)[set.chests].AtOrLast(INT64_MAX)["Points"].Int();
}

// Nothing unless the bar is full, as on the screen.
Rewards ChestsDue(const Game& game, const QuestSet& set, int64_t morePoints)
{
    const Node chests = Rules(game)[set.chests];
    Rewards rewards;
    if (IsBarFull(game, set, morePoints))
        for (int64_t index = Record(game, set)["ChestsClaimed"].Int(0); index < chests.Size(); ++index)
            rewards += Rewards::FromBundle(chests[index]["Rewards"]);
    return rewards;
}

Rewards Unclaimed(const Game& game, const QuestSet& set)
{
    Rewards rewards;
    for (const Quest& quest : QuestsOf(game, set))
        if (quest.IsReady())
            rewards += Rewards::FromBundle(quest.rules["Rewards"]);
    if (!set.chests.empty())
        rewards += ChestsDue(game, set, rewards.currency.Take(set.points));
    return rewards;
}

void PayUnclaimed(Game& game, const QuestSet& set, Rewards owed)
{
    for (const Text currency : {Text("XP"), set.points})
        Earn(game, {{std::string(currency), owed.currency.Take(currency)}});
    LeaveForHub(game, owed);
}

// The set is replaced before anything is paid, since earning counts for quests and so leads back here.
void Renew(Game& game, const QuestSet& set)
{
    const Rewards owed = Unclaimed(game, set);
    if (IsOverForGood(game, set))
        Record(game, set)["Items"].Set(json::object());
    else
        Draw(game, set);
    PayUnclaimed(game, set, owed);
}

// An update may have dropped some. Another takes the place of one that was not done.
void ReplaceDropped(Game& game, const QuestSet& set)
{
    const Edit items = Record(game, set)["Items"];
    const int64_t before = items.Size();
    for (const Edit& state : items.Children())
        if (!state["Claimed"].Bool() && !state.Has("Rewards") && !FindQuest(game, set, state.Key()))
            state.Erase();
    if (items.Size() < before)
        items.Set(DrawItems(game, set, Record(game, set)["End"].Int(), items.Json().as_object()));
}

// No screen shows them any more. What they owe comes by itself.
void PayDropped(Game& game, const QuestSet& set)
{
    for (const Edit& state : Record(game, set)["Items"].Children()) {
        if (!state.Has("Rewards") || state["Claimed"].Bool() || FindQuest(game, set, state.Key()))
            continue;
        state["Claimed"].Set(true);
        PayUnclaimed(game, set, Rewards::FromBundle(state["Rewards"]));
    }
}

// Counting.

bool IsTracking(const Game& game, Text key)
{
    return std::ranges::any_of(kSets, [&](const QuestSet& set) {
        return std::ranges::any_of(QuestsOf(game, set), [&](const Quest& quest) { return quest.Tracks(key); });
    });
}

using Combine = int64_t (*)(int64_t count, int64_t value);

void Report(Game& game, Text key, int64_t value, Combine combine)
{
    // A match that ends after midnight counts for the new day.
    UpdateQuests(game);
    const bool isRepeated = std::ranges::any_of(kRepeatedKeys, [&](Text prefix) { return key.starts_with(prefix); });
    for (const QuestSet& set : kSets) {
        for (const Quest& quest : QuestsOf(game, set)) {
            if (!quest.Tracks(key) || (isRepeated && quest.state["Day"].Int(0) == DayOf(game.Now())))
                continue;
            const Edit state = StateOf(game, set, quest);
            const int64_t count = combine(quest.Count(), value);
            state["Count"].Set(quest.CountsDown() ? count : std::min(count, quest.Target()));
            if (isRepeated)
                state["Day"].Set(DayOf(game.Now()));
            if (quest.IsReached())
                state["Rewards"].Set(quest.rules["Rewards"]);
        }
    }
}

void Increment(Game& game, Text key, int64_t amount)
{
    Report(game, key, amount,
           [](int64_t count, int64_t more) { return count + std::clamp<int64_t>(more, 0, INT32_MAX); });
}

void ReportBest(Game& game, Text key, int64_t value)
{
    Report(game, key, value, [](int64_t count, int64_t best) { return std::max(count, best); });
}

void ReportLowest(Game& game, Text key, int64_t value)
{
    Report(game, key, value, [](int64_t count, int64_t lowest) { return std::min(count, lowest); });
}

// Showing.

template<const QuestSet& set>
json::array Describe(const Game& game)
{
    json::array quests;
    for (const Quest& quest : QuestsOf(game, set)) {
        json::object entry = quest.rules.Json().as_object();
        entry["Count"] = quest.Count();
        entry["Claimed"] = quest.IsClaimed();
        entry["Rewards"] = CompleteBundle(quest.rules["Rewards"]);
        quests.push_back(std::move(entry));
    }
    return quests;
}

template<const QuestSet& set>
double EndTime(const Game& game)
{
    return Record(game, set)["End"].Number(0);
}

bool IsLastChestWaiting(const Game& game, const QuestSet& set)
{
    return !set.chests.empty() && IsBarFull(game, set) &&
           Record(game, set)["ChestsClaimed"].Int(0) < Rules(game)[set.chests].Size();
}

// For the badges. A bar's chests open with one tap, and so count as one.
template<const QuestSet&... sets>
int64_t CountReady(const Game& game)
{
    return ((std::ranges::count_if(QuestsOf(game, sets), &Quest::IsReady) + IsLastChestWaiting(game, sets)) + ...);
}

int64_t CountUnclaimed(const Game& game)
{
    int64_t count = 0;
    for (const QuestSet& set : kSets)
        count += std::ranges::count(QuestsOf(game, set), false, &Quest::IsClaimed);
    return count;
}

template<const QuestSet& set>
int64_t XpOf(const Game& game, Text id)
{
    const std::optional<Quest> quest = FindQuest(game, set, id);
    return quest ? quest->rules["Rewards"]["Currency"]["XP"].Int(0) : 0;
}

int64_t MatchesStillRequired(const Game& game)
{
    return std::max<int64_t>(Rules(game)["RequiredMatches"].Int() - GamesPlayed(game), 0);
}

template<const QuestSet& set>
bool IsOpen(const Game& game)
{
    return MatchesStillRequired(game) == 0 && !QuestsOf(game, set).empty();
}

bool AreFirstDayQuestsDone(const Game& game)
{
    return std::ranges::all_of(QuestsOf(game, kFirstDay), &Quest::IsClaimed);
}

// Whether another draw follows this one. A season's last has none, since the season ends with it.
bool HasMoreToCome(const Game& game, const QuestSet& set)
{
    return !IsOverForGood(game, set) &&
           (set.renewal != QuestSet::WithinSeason || Record(game, set)["End"].Int(0) < CurrentSeason(game).end);
}

double TimeUntilMore(const Game& game, const QuestSet& set)
{
    const int64_t left = Record(game, set)["End"].Int(0) - game.Now();
    return HasMoreToCome(game, set) && left > 0 ? static_cast<double>(left) : 0.0;
}

template<const QuestSet& set>
json::object DescribeTimer(const Game& game)
{
    const bool hasMore = HasMoreToCome(game, set);
    return {{"has_additional_quests", hasMore ? 1 : 0},
            {"end_time", hasMore ? TimeUntilMore(game, set) : EndTime<set>(game)}};
}

json::object DescribeSeasonTimers(const Game& game)
{
    return {{"timeRemaining", static_cast<double>(CurrentSeason(game).end)},
            {"daily", DescribeTimer<kSeasonDay>(game)},
            {"weekly", DescribeTimer<kSeasonWeek>(game)},
            {"quests", DescribeTimer<kSeason>(game)}};
}

template<const QuestSet& set>
json::object DescribeBar(const Game& game)
{
    const Node chests = Rules(game)[set.chests];
    json::array rewards;
    for (const Node& chest : chests.Children())
        rewards.push_back({{"Claimed", chest.Index() < Record(game, set)["ChestsClaimed"].Int(0)},
                           {"Points", chest["Points"].Int()},
                           {"Rewards", CompleteBundle(chest["Rewards"])}});
    return {{"Current", Balance(game, set.points)},
            {"Target", chests.AtOrLast(INT64_MAX)["Points"].Int()},
            {"Rewards", rewards}};
}

// Claiming.

template<const QuestSet& set>
PendingId Claim(Game& game, Text id)
{
    const std::optional<Quest> quest = FindQuest(game, set, id);
    Require(quest && quest->IsReady(), "This quest cannot be claimed");
    StateOf(game, set, *quest)["Claimed"].Set(true);
    // Despite its name, that hint leads to the first goal.
    if (&set == &kFirstDay)
        SetCallout(game, "GetLoginReward");

    // Experience counts at once, for nothing reveals it. The points the screen takes from the post, to fill its bar,
    // but once the set is over they would fill the next one's.
    Rewards rewards = Rewards::FromBundle(quest->rules["Rewards"]);
    if (IsDue(game, set))
        Earn(game, {{std::string(set.points), rewards.currency.Take(set.points)}});
    EarnTeamXp(game, rewards.currency.Take("XP"));
    return AddPending(game, PendingType::QuestReward, rewards);
}

// The screen has a button only for the last chest, so a chest brings those before it along.
template<const QuestSet& set>
PendingId ClaimChests(Game& game, int64_t last)
{
    const Node chests = Rules(game)[set.chests];
    const Edit claimed = Record(game, set)["ChestsClaimed"];
    Require(chests[last].Exists(), "No such chest");
    const auto isNextDue = [&] {
        return claimed.Int() <= last && chests[claimed.Int()]["Points"].Int() <= Balance(game, set.points);
    };
    Require(isNextDue(), "No chest is due");

    Rewards rewards;
    for (; isNextDue(); claimed.Add(1))
        rewards += Rewards::FromBundle(chests[claimed.Int()]["Rewards"]);
    return AddPending(game, PendingType::QuestReward, rewards);
}

// Cheats.

void Complete(Game& game, const QuestSet& set, int64_t stepsShort = 0)
{
    for (const Quest& quest : QuestsOf(game, set))
        if (!quest.IsClaimed())
            StateOf(game, set, quest)["Count"].Set(quest.Target() + (quest.CountsDown() ? stepsShort : -stepsShort));
}

void Rewind(Game& game, Text clientName)
{
    const QuestSet& set = SetCalled(clientName);
    for (const Quest& quest : QuestsOf(game, set))
        StateOf(game, set, quest).Set({{"Count", quest.Start()}, {"Claimed", false}});
}

void CompleteSeason(Game& game)
{
    for (const QuestSet& set : kSeasonSets)
        Complete(game, set);
}

void RestartSeason(Game& game)
{
    StartSeason(game);
    for (const QuestSet& set : kSeasonSets)
        Draw(game, set);
}

const Defaults kDefaults{R"({"KitData": {"Quests": {}}})"};

const Listener<SessionStarted> kUpdate{[](Game& game, const SessionStarted&) { UpdateQuests(game); }};
const Listener<StatCounted> kCount{[](Game& game, const StatCounted& stat) { Increment(game, stat.key, stat.amount); }};

const Module<"dailyquests_manager"> kManager{
    {"is_update_required", IsUpdateRequired},
    {"is_tracking_stat", IsTracking},
    {"get_matches_required_for_daily_quest_screen", MatchesStillRequired},
    {"get_active_quest_count", CountUnclaimed},
    {"get_available_rewards_count", CountReady<kFirstDay, kDaily, kWeekly>},
    {"has_additional_quests", [](const Game& game, Text set) { return HasMoreToCome(game, SetCalled(set)); }},
    {"get_time_until_more_quests", [](const Game& game, Text set) { return TimeUntilMore(game, SetCalled(set)); }},

    {"is_first_time_quest_available", [](const Game& game) { return !QuestsOf(game, kFirstDay).empty(); }},
    {"get_active_first_day_quests", Describe<kFirstDay>},
    {"get_active_first_day_end_time", EndTime<kFirstDay>},
    {"get_available_first_day_rewards_count", CountReady<kFirstDay>},
    {"get_first_day_quests_complete", AreFirstDayQuestsDone},

    {"is_daily_quest_available", IsOpen<kDaily>},
    {"get_active_daily_quests", Describe<kDaily>},
    {"get_active_daily_end_time", EndTime<kDaily>},
    {"get_available_daily_rewards_count", CountReady<kDaily>},
    {"get_daily_quest_xp", XpOf<kDaily>},
    {"get_daily_quest_progress", DescribeBar<kDaily>},

    {"is_weekly_quest_available", IsOpen<kWeekly>},
    {"get_active_weekly_quests", Describe<kWeekly>},
    {"get_active_weekly_end_time", EndTime<kWeekly>},
    {"get_available_weekly_rewards_count", CountReady<kWeekly>},
    {"get_weekly_quest_xp", XpOf<kWeekly>},
    {"get_weekly_quest_progress", DescribeBar<kWeekly>},

    {"get_seasonpass_update_info", DescribeSeasonTimers},
    {"get_active_season_pass_day_quests", Describe<kSeasonDay>},
    {"get_active_season_pass_day_end_time", EndTime<kSeasonDay>},
    {"get_available_season_daily_rewards_count", CountReady<kSeasonDay>},
    {"get_active_season_pass_week_quests", Describe<kSeasonWeek>},
    {"get_active_season_pass_week_end_time", EndTime<kSeasonWeek>},
    {"get_available_season_weekly_rewards_count", CountReady<kSeasonWeek>},
    {"get_active_season_pass_quests", Describe<kSeason>},
    {"get_active_season_pass_end_time", EndTime<kSeason>},
    {"get_available_season_rewards_count", CountReady<kSeason>},
};

const Commands kCommands{
    {"AttemptUpdateQuests", UpdateQuests},
    {"IncrementQuestProgress", Increment},
    {"SetMaxQuestProgress", ReportBest},
    {"SetMinQuestProgress", ReportLowest},
    {"GrantFirstTimeQuestReward", Claim<kFirstDay>},
    {"GrantDailyQuestReward", Claim<kDaily>},
    {"GrantWeeklyQuestReward", Claim<kWeekly>},
    {"GrantSeasonPassDayQuestReward", Claim<kSeasonDay>},
    {"GrantSeasonPassWeekQuestReward", Claim<kSeasonWeek>},
    {"GrantSeasonPassSeasonQuestReward", Claim<kSeason>},
    {"GrantDailyProgressReward", ClaimChests<kDaily>},
    {"GrantWeeklyProgressReward", ClaimChests<kWeekly>},

    {"DEBUG_CompleteQuests", [](Game& game, Text set) { Complete(game, SetCalled(set)); }},
    {"DEBUG_AlmostFinishQuests", [](Game& game, Text set) { Complete(game, SetCalled(set), 1); }},
    {"DEBUG_SetQuestsToZero", Rewind},
    {"DEBUG_ForceCompleteAllSeasonPassChallenges", CompleteSeason},
    {"DEBUG_ForceUpdateSeasonPass", RestartSeason},
};

} // namespace

void UpdateQuests(Game& game)
{
    for (const QuestSet& set : kSets) {
        ReplaceDropped(game, set);
        PayDropped(game, set);
        if (IsDue(game, set))
            Renew(game, set);
    }
}

} // namespace kit
