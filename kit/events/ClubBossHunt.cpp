#include "kit/events/ClubBossHunt.h"

#include "kit/core/Rule.h"
#include "kit/events/Prizes.h"
#include "kit/events/Schedule.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/social/CatchUp.h"
#include "kit/social/Clubs.h"
#include "kit/social/Inbox.h"

#include <algorithm>

namespace kit {
namespace {

using EventKind::kClubBossHunt;

constexpr auto kBroadcastId = "clan_boss_hunt";

Node Rules(const Game& game)
{
    return game.Tuning("kitrules")["ClubBossHunt"];
}

// A difficulty's key is its place in the event's list, which the client reads back as a division.
std::string DifficultyFor(const Game& game, Text key, int64_t division)
{
    return std::to_string(std::max<int64_t>(std::min(division, Rules(game)["Events"][key].Size() - 1), 0));
}

// The client asks with the empty difficulty before the player has entered, and gets the lowest.
Node Bosses(const Game& game, Text key, Text difficulty)
{
    return Rules(game)["Events"][key].AtOrLast(difficulty.empty() ? 0 : ParseInt(difficulty));
}

// An update may drop the event before the player has claimed what it owes him. Then only the save tells of it.
Node OwnBosses(const Game& game)
{
    const Node hunt = Participation(game, kClubBossHunt);
    const Node bosses = Bosses(game, hunt["EventKey"].Text(), hunt["Difficulty"].Text());
    return bosses.Exists() ? bosses : hunt["Bosses"];
}

std::string ClubId(const Game& game)
{
    return OwnClub(game)["ClanId"].Text("");
}

// Older saves do not tell of the bosses of an event that an update has dropped. That hunt is over for good.
bool IsWithOwnClub(const Game& game)
{
    return !ClubId(game).empty() && ClubId(game) == Participation(game, kClubBossHunt)["ClubId"].Text() &&
           OwnBosses(game).Exists();
}

struct Contribution {
    int64_t time;
    std::string member;
    int64_t damage;
};

// Oldest first, and also those to come. The members' matches follow from the event and their ids, so they need no
// saving.
std::vector<Contribution> Contributions(const Game& game)
{
    const Node hunt = Participation(game, kClubBossHunt);
    const int64_t health = OwnBosses(game)["BossHealth"].Int();
    std::vector<Contribution> all;
    for (const std::string& member : hunt["Members"].Texts()) {
        Random luck(SeedFromText(hunt["EventId"].Text() + hunt["ClubId"].Text() + member));
        for (int64_t matches = luck.Between(Rules(game)["MemberMatches"]); matches > 0; --matches) {
            const int64_t time = luck.Between(hunt["StartTime"].Int(), hunt["EndTime"].Int() - 1);
            const int64_t damage = health * luck.Between(Rules(game)["MemberDamagePerMille"]) / 1000;
            all.push_back({time, member, damage});
        }
    }
    for (const Node& match : hunt["OwnMatches"].Children())
        all.push_back({match["Time"].Int(), game.TeamId(), match["Damage"].Int()});
    std::ranges::stable_sort(all, {}, &Contribution::time);
    return all;
}

std::vector<Contribution> ContributionsSoFar(const Game& game)
{
    std::vector<Contribution> all = Contributions(game);
    std::erase_if(all, [&](const Contribution& each) { return each.time > game.Now(); });
    return all;
}

int64_t TotalDamage(const Game& game)
{
    int64_t total = 0;
    for (const Contribution& contribution : ContributionsSoFar(game))
        total += contribution.damage;
    return total;
}

// Damage beyond one boss's health goes to the next.
json::object Tally(const Game& game)
{
    const int64_t health = OwnBosses(game)["BossHealth"].Int();
    const int64_t bossCount = OwnBosses(game)["MascotCount"].Int();
    const json::array zeros(bossCount, 0);
    const json::value newcomer{{"PointContributions", zeros}, {"ContributionCount", zeros}};

    json::array totals = zeros;
    json::object contributors{{game.TeamId(), newcomer}};
    json::array record;
    int64_t dealt = 0;
    for (const auto& [time, member, damage] : ContributionsSoFar(game)) {
        json::value& own = contributors.emplace(member, newcomer).first->value();
        ++own.at("ContributionCount").at(std::min(dealt / health, bossCount - 1)).as_int64();
        for (const int64_t goal = std::min(dealt + damage, health * bossCount); dealt < goal;) {
            const int64_t boss = dealt / health;
            const int64_t part = std::min(goal, (boss + 1) * health) - dealt;
            totals[boss].as_int64() += part;
            own.at("PointContributions").at(boss).as_int64() += part;
            dealt += part;
        }
        record.push_back({{"UserId", member}, {"Contribution", damage}});
    }
    return {{"Contributors", contributors}, {"TotalContributions", totals}, {"ContributionRecord", record}};
}

void BroadcastNextContribution(Game& game)
{
    const std::vector<Contribution> all = Contributions(game);
    const auto next = std::ranges::upper_bound(all, game.Now(), {}, &Contribution::time);
    if (next != all.end())
        game.BroadcastAfter(kBroadcastId, next->time - game.Now());
}

// The client fills a state without a key with zeros of its own.
json::object HuntState(Game& game)
{
    CatchUp(game);
    const Node hunt = Participation(game, kClubBossHunt);
    const bool takesPart = IsWithOwnClub(game);
    if (takesPart)
        BroadcastNextContribution(game);
    json::object state = takesPart ? Tally(game)
                                   : json::object{{"Contributors", json::object()},
                                                  {"TotalContributions", json::array()},
                                                  {"ContributionRecord", json::array()}};
    state["LeagueDivision"] = takesPart ? ParseInt(hunt["Difficulty"].Text()) : 0;
    state["EventKey"] = takesPart ? hunt["EventKey"].Text() : "";
    return state;
}

// Entering again with another club starts on that club's bosses, but gives no reward twice.
void Enter(Game& game)
{
    CatchUp(game);
    const Event event = EnterEvent(game, kClubBossHunt);
    const Edit hunt = Participation(game, kClubBossHunt);
    const bool isSameEvent = hunt["EventId"].Text() == event.id;
    Require(!ClubId(game).empty(), "The player has no club");
    Require(!isSameEvent || !IsWithOwnClub(game), "The player has entered already");

    if (!isSameEvent) {
        hunt["Claimed"].Set(0);
        hunt["HasLeft"].Set(false);
    }
    hunt["EventId"].Set(event.id);
    hunt["EventKey"].Set(event.key);
    hunt["StartTime"].Set(event.start);
    hunt["EndTime"].Set(event.end);
    hunt["ClubId"].Set(ClubId(game));
    hunt["Difficulty"].Set(DifficultyFor(game, event.key, OwnClub(game)["Attributes"]["Division"].Int()));
    hunt["Members"].Set(ClubMates(game));
    hunt["OwnMatches"].Set(json::array());
    hunt["Bosses"].Set(Bosses(game, event.key, hunt["Difficulty"].Text()));
    hunt["RemainingBossHealth"].Set(OwnBosses(game)["BossHealth"]);
}

// The crates that the player may claim now, in order. Claims are counted over the whole row of bosses, each of which
// has the same rewards.
Ids WaitingCrates(const Game& game)
{
    const Node hunt = Participation(game, kClubBossHunt);
    if (!IsWithOwnClub(game) || hunt["HasLeft"].Bool() ||
        hunt["OwnMatches"].Size() < Rules(game)["MinimumContribution"].Int())
        return {};

    const Node bosses = OwnBosses(game);
    const std::vector<Node> rewards = ByFallingHealth(bosses["Rewards"]);
    const int64_t dealt = TotalDamage(game);
    Ids crates;
    for (int64_t next = hunt["Claimed"].Int(); next < std::ssize(rewards) * bosses["MascotCount"].Int(); ++next) {
        const int64_t boss = next / std::ssize(rewards);
        const Node& reward = rewards[next % std::ssize(rewards)];
        if (dealt < (boss + 1) * bosses["BossHealth"].Int() - reward["BossHealth"].Int())
            break;
        crates.push_back(reward["RewardCrate"].Text());
    }
    return crates;
}

void ClaimNextReward(Game& game)
{
    const Ids crates = WaitingCrates(game);
    Require(!crates.empty(), "No reward waits for the player");
    Participation(game, kClubBossHunt)["Claimed"].Add(1);
    EnqueueCrate(game, crates.front());
}

Bag TakeWaitingCrates(Game& game)
{
    Bag crates;
    for (const std::string& crate : WaitingCrates(game)) {
        Participation(game, kClubBossHunt)["Claimed"].Add(1);
        if (!crate.empty())
            crates.Add(crate, 1);
    }
    return crates;
}

// Older saves lack them, and a later update may drop the event.
void KeepBosses(Game& game, const SessionStarted&)
{
    if (const Node bosses = OwnBosses(game); bosses.Exists())
        Participation(game, kClubBossHunt)["Bosses"].Set(bosses);
}

// No tile leads to a hunt that is over. What a match earns that ends later still goes out the next time.
void MailUnclaimedRewards(Game& game, const CaughtUp&)
{
    // Asked of the schedule: a hunt that a new one lacks is over, whenever it should have ended.
    if (IsRunning(game, kClubBossHunt, Participation(game, kClubBossHunt)["EventId"].Text()))
        return;
    if (const Bag crates = TakeWaitingCrates(game); !crates.IsEmpty())
        AddMessage(game, {"ServerRewards", {{"Rewards", json::object{{"crates", crates}}}}, "INBOX_CLUB_HUNT"});
}

// What waits is handed over, for no other club's hunt would pay it. Who has claimed some before was warned that he wins
// no others elsewhere.
void EndWithOwnClub(Game& game)
{
    if (!IsWithOwnClub(game))
        return;
    const Edit hunt = Participation(game, kClubBossHunt);
    const bool wasWarned = hunt["Claimed"].Int() > 0;
    LeaveForHub(game, {.crates = TakeWaitingCrates(game)});
    hunt["HasLeft"].Set(wasWarned);
}

template<ModuleName member>
Value BossMember(const Game& game, Text key, Text difficulty)
{
    return Plain(Bosses(game, key, difficulty)[member.letters]);
}

const Module<"game_modes_manager"> kManager{
    {"get_clan_boss_hunt_difficulty_key_for_division", DifficultyFor},
    {"get_clan_boss_hunt_tuning",
     [](const Game& game, Text key, Text difficulty) { return Plain(Bosses(game, key, difficulty)); }},
    {"get_clan_boss_health", BossMember<"BossHealth">},
    {"get_clan_boss_hunt_mascot_count", BossMember<"MascotCount">},
    {"get_clan_boss_hunt_pitcher", BossMember<"Pitcher">},
    {"get_clan_boss_hunt_pitcher_level", BossMember<"PitcherLevel">},
    {"get_clan_boss_hunt_rewards", BossMember<"Rewards">},
    {"get_clan_match_cost_for_difficulty", BossMember<"EntryCost">},
    {"get_minimum_contribution_amount", [](const Game& game) { return Rules(game)["MinimumContribution"].Int(); }},
    {"get_clan_boss_hunt_damage_increase_per_health_bar_percent",
     [](const Game& game) { return Rules(game)["DamageIncreasePerHealthBarPercent"].Number(); }},
    {"get_clan_boss_hunt_claimed_rewards",
     [](const Game& game) { return Participation(game, kClubBossHunt)["Claimed"].Int(); }},
    {"get_clan_boss_hunt_original_clan_id",
     [](const Game& game) { return Participation(game, kClubBossHunt)["ClubId"].Text(); }},
    {"get_left_clan_during_boss_rush",
     [](const Game& game) { return Participation(game, kClubBossHunt)["HasLeft"].Bool(); }},
};

const Commands kCommands{
    {"EnterClanBossHuntEvent", Enter},
    {"ClaimClanBossHuntNextReward", ClaimNextReward},
    // The client sends it once the club is left, and then there is nothing more to end.
    {"LeftClanDuringBossRush", EndWithOwnClub},
};

const Listener<SessionStarted> kKeepBosses{KeepBosses};
const Listener<CaughtUp> kAfterItsEnd{MailUnclaimedRewards};
const Listener<ClubLeaving> kBeforeLeaving{[](Game& game, const ClubLeaving&) { EndWithOwnClub(game); }};

const Requests kRequests{
    {"GetClanBossHuntState", [](Game& game) { return json::object{{"ClanBossHuntState", HuntState(game)}}; }}};
const Broadcasts kBroadcasts{{kBroadcastId, HuntState}};

const Defaults kDefaults{R"({"KitData": {"ClubBossHunt": {
    "EventId": "", "EventKey": "", "Difficulty": "", "RemainingBossHealth": 0, "VideoBoostEndTime": 0,
    "ClubId": "", "StartTime": 0, "EndTime": 0, "Members": [], "OwnMatches": [], "Claimed": 0, "HasLeft": false
}}})"};

} // namespace

Bag ClubHuntMatchCost(const Game& game)
{
    Require(IsWithOwnClub(game), "The player is not in the hunt's club");
    return Bag(OwnBosses(game)["EntryCost"]);
}

void DamageClubBoss(Game& game, int64_t damage)
{
    const Edit hunt = Participation(game, kClubBossHunt);
    hunt["OwnMatches"].Append({{"Time", game.Now()}, {"Damage", damage}});

    const int64_t health = OwnBosses(game)["BossHealth"].Int();
    const int64_t dealt = TotalDamage(game);
    const bool isRowBeaten = dealt >= health * OwnBosses(game)["MascotCount"].Int();
    hunt["RemainingBossHealth"].Set(isRowBeaten ? 0 : health - dealt % health);
}

void ForgetClubHunt(Game& game)
{
    Participation(game, kClubBossHunt).Erase();
    FillDefaults(game);
}

} // namespace kit
