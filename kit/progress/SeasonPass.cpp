// Season tickets climb a track of tiers. Each tier has a free reward and one for the owners of the pass.

#include "kit/progress/SeasonPass.h"

#include "kit/core/Rule.h"
#include "kit/progress/Quests.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {
namespace {

constexpr Text kTicket = "SeasonTicket";
constexpr Text kFree = "Free";
constexpr Text kPremium = "Premium";

Node Rules(const Game& game)
{
    return game.Tuning("kitrules")["SeasonPass"];
}

Node Tiers(const Game& game)
{
    return Rules(game)["Tiers"];
}

auto Record(auto& game)
{
    return game.Kit("Season");
}

int64_t Tickets(const Game& game)
{
    return Balance(game, kTicket);
}

bool HasPass(const Game& game)
{
    return game.Data("SeasonPass")["SeasonPassPurchased"].Bool();
}

int64_t MatchesStillRequired(const Game& game)
{
    return std::max<int64_t>(Rules(game)["RequiredMatches"].Int() - GamesPlayed(game), 0);
}

bool IsOpen(const Game& game)
{
    return AreSeasonsEnabled(game) && MatchesStillRequired(game) == 0;
}

bool HasJoined(const Game& game)
{
    return Record(game)["Seasons"].Int() > 0;
}

bool IsUpdateRequired(const Game& game)
{
    return AreSeasonsEnabled(game) && game.Now() >= Record(game)["End"].Int();
}

void Update(Game& game)
{
    if (IsUpdateRequired(game))
        StartSeason(game);
}

int64_t TiersReachedBy(const Game& game, int64_t tickets)
{
    return std::ranges::count_if(Tiers(game).Children(),
                                 [&](const Node& tier) { return tier["Tickets"].Int() <= tickets; });
}

int64_t Level(const Game& game)
{
    return TiersReachedBy(game, Tickets(game));
}

bool IsComplete(const Game& game)
{
    return Level(game) == Tiers(game).Size();
}

bool IsClaimed(const Game& game, Text lane, const Node& tier)
{
    return std::ranges::count(Record(game)[lane].Ints(), tier["Tickets"].Int()) > 0;
}

bool CanClaim(const Game& game, Text lane, const Node& tier)
{
    return tier["Tickets"].Int() <= Tickets(game) && (lane == kFree || HasPass(game)) && IsOpen(game) &&
           !IsClaimed(game, lane, tier);
}

int64_t CountClaimable(const Game& game)
{
    int64_t count = 0;
    for (const Node& tier : Tiers(game).Children())
        count += CanClaim(game, kFree, tier) + CanClaim(game, kPremium, tier);
    return count;
}

Rewards Unclaimed(const Game& game)
{
    Rewards rewards;
    for (const Node& tier : Tiers(game).Children())
        for (const Text lane : {kFree, kPremium})
            if (CanClaim(game, lane, tier))
                rewards += Rewards::FromBundle(tier[lane]);
    return rewards;
}

int64_t TemporaryCap(const Game& game)
{
    return Rules(game)["TemporarySalaryCap"].Int();
}

bool RaisesCapForSeason(const Game& game)
{
    return TemporaryCap(game) > 0;
}

void LeaveSeason(Game& game)
{
    // The tickets of the last quests still belong to this season.
    UpdateQuests(game);
    LeaveForHub(game, Unclaimed(game));

    const Edit record = Record(game);
    SetBalance(game, kTicket, 0);
    if (HasPass(game) && RaisesCapForSeason(game))
        record["ShowRosterSalaryCapDrop"].Set(true);
    game.Data("SeasonPass")["SeasonPassPurchased"].Set(false);
    for (const Text member : {kFree, kPremium})
        record[member].Set(json::array());
    record["Accelerator"].Set(json::object());
    record["Shown"].Set(false);
}

json::array DescribeLane(const Game& game, Text lane)
{
    json::array rewards;
    for (const Node& tier : Tiers(game).Children())
        rewards.push_back({{"Claimed", IsClaimed(game, lane, tier)},
                           {"Available", CanClaim(game, lane, tier)},
                           {"HighlightGoal", tier["HighlightGoal"].Bool(false)},
                           {"Tickets", tier["Tickets"].Int()},
                           {"Threshold", tier["Tickets"].Int()},
                           {"Rewards", CompleteBundle(tier[lane])}});
    return rewards;
}

json::object DescribeLevel(const Game& game, int64_t level)
{
    return {{"PrevTarget", Tiers(game)[level - 1]["Tickets"].Int(0)},
            {"NextTarget", Tiers(game)[level]["Tickets"].Int(-1)}};
}

json::object DescribeProgress(const Game& game)
{
    json::object progress = DescribeLevel(game, Level(game));
    progress.insert({{"Current", Tickets(game)},
                     {"Target", Tiers(game).AtOrLast(INT64_MAX)["Tickets"].Int()},
                     {"CurrentLevel", Level(game)},
                     {"FreeRewards", DescribeLane(game, kFree)},
                     {"PremiumRewards", DescribeLane(game, kPremium)}});
    return progress;
}

PendingId Claim(Game& game, Text lane, int64_t tickets)
{
    const Node tier = Tiers(game)[TiersReachedBy(game, tickets) - 1];
    Require(tier.Exists() && tier["Tickets"].Int() == tickets, "No such tier");
    Require(CanClaim(game, lane, tier), "This reward cannot be claimed");
    Record(game)[lane].Append(tickets);
    return AddPending(game, PendingType::SeasonPassReward, Rewards::FromBundle(tier[lane]));
}

Bag SkipCost(const Game& game)
{
    return Bag(Rules(game)["SkipTierCost"]);
}

void SkipTier(Game& game)
{
    Require(IsOpen(game) && !IsUpdateRequired(game), "No season runs");
    Require(!IsComplete(game), "No tier is left");
    Pay(game, SkipCost(game));
    SetBalance(game, kTicket, Tiers(game)[Level(game)]["Tickets"].Int());
}

bool RaisesCapForGood(const Game& game)
{
    return std::ranges::any_of(Tiers(game).Children(),
                               [](const Node& tier) { return tier[kPremium]["SalaryCapIncrease"].Int(0) > 0; });
}

// What is paid for after a season's end belongs to the next one.
void CatchUp(Game& game)
{
    if (HasJoined(game))
        Update(game);
}

void GrantPass(Game& game)
{
    CatchUp(game);
    game.Data("SeasonPass")["SeasonPassPurchased"].Set(true);
    Record(game)["ShowRosterSalaryCapDrop"].Set(false);
    Announce(game, SeasonPassGranted{});
}

// A product's tickets are in its crate, which is where the client reads them too.
int64_t TicketsIn(const Game& game, const Node& product)
{
    return game.Tuning("crates")["Crates"][product["CrateKey"].Text("")]["Rewards"]["Currency"][kTicket].Int(0);
}

void OnPurchase(Game& game, const PurchaseCompleted& purchase)
{
    if (Rules(game)["Products"].Contains(purchase.product.Key()))
        GrantPass(game);
    else if (TicketsIn(game, purchase.product) > 0)
        CatchUp(game);
}

bool OffersNewPlayerPass(const Game& game)
{
    return Record(game)["Seasons"].Int() <= 1 && !HasPass(game);
}

int64_t NewPlayerTickets(const Game& game)
{
    for (const std::string& key : Rules(game)["Products"].Texts())
        if (const Node product = game.Tuning("catalog")["Items"][key]; product["NewPlayer"].Bool(false))
            return TicketsIn(game, product);
    return 0;
}

// Only for analytics: the tickets that the player had right after the purchase.
auto AcceleratorMark(auto& game, bool isWithPass)
{
    return Record(game)["Accelerator"][isWithPass ? "WithPass" : "Alone"];
}

// The client loads a season's look by its id, and all seasons look the same.
std::string VisualKey(const Game& game)
{
    return Rules(game)["VisualKey"].Text();
}

// Left to itself, the hub would announce the season some matches before its screen opens.
bool NeedsNoAnnouncement(const Game& game)
{
    return Record(game)["Shown"].Bool() || !IsOpen(game);
}

const Defaults kDefaults{R"({"KitData": {"Season": {
    "Seasons": 0, "End": 0, "StartingDivision": 0, "Free": [], "Premium": [], "Shown": false,
    "ShowRosterSalaryCapDrop": false, "Accelerator": {}
}}})"};

const Listener<PurchaseCompleted> kOnPurchase{OnPurchase};

const Module<"seasonpass_core"> kCore{
    {"get", [](const Game& game, Text name) { return Plain(Record(game)[name]); }},
    {"get_season_for_timestamp", VisualKey},
    {"get_temporary_season_pass_salary_cap_amount", TemporaryCap},
    {"can_advertise_salary_cap", RaisesCapForSeason},
    {"get_show_salary_cap_temporary", RaisesCapForSeason},
    {"get_show_salary_cap_increase", RaisesCapForGood},
};

const Module<"seasonpass_manager"> kManager{
    {"is_enabled", AreSeasonsEnabled},
    {"can_grant_tickets", AreSeasonsEnabled},
    {"has_active_season_pass", [](const Game& game) { return AreSeasonsEnabled(game) && !IsUpdateRequired(game); }},
    {"is_update_required", IsUpdateRequired},
    {"get_matches_required", MatchesStillRequired},
    {"get_shown", NeedsNoAnnouncement},
    {"get_end_time", [](const Game& game) { return static_cast<double>(CurrentSeason(game).end); }},
    {"get_theme", [](const Game& game) { return Rules(game)["Theme"].Text(); }},
    {"get_active_visual_key", VisualKey},
    {"get_starting_tickets", [](const Game& game) { return Rules(game)["StartingTickets"].Int(); }},

    {"get_progress", DescribeProgress},
    {"get_progress_requirements_for_index", DescribeLevel},
    {"has_completed_all_progress", IsComplete},
    {"get_available_rewards_count", CountClaimable},
    {"get_skip_tier_cost", SkipCost},
    {"get_skip_tiers",
     [](const Game& game, int64_t more) { return TiersReachedBy(game, Tickets(game) + more) - Level(game); }},

    {"has_purchased_season_pass", HasPass},
    {"get_special_offer", [](const Game& game) { return Rules(game)["Offer"].Text(); }},
    {"get_crate_open_time_scale", [](const Game& game) { return Rules(game)["CrateOpenTimeScale"].Number(); }},
    {"can_show_new_player_season_pass", OffersNewPlayerPass},
    {"get_new_player_pass_ticket_reward_amount", NewPlayerTickets},
    {"get_accelerator_purchased",
     [](const Game& game, bool isWithPass) { return AcceleratorMark(game, isWithPass).Int(0); }},
};

const Commands kCommands{
    {"AttemptUpdateSeasonPass", Update},
    {"GrantSeasonPassFreeReward", [](Game& game, int64_t tickets) { return Claim(game, kFree, tickets); }},
    {"GrantSeasonPassPremiumReward", [](Game& game, int64_t tickets) { return Claim(game, kPremium, tickets); }},
    {"PurchaseNextSeasonTier", SkipTier},
    {"SeasonPassShown", [](Game& game) { Record(game)["Shown"].Set(true); }},
    {"SetSeenSalaryCapDrop", [](Game& game) { Record(game)["ShowRosterSalaryCapDrop"].Set(false); }},
    {"SetAcceleratorPurchased",
     [](Game& game, bool isWithPass) { AcceleratorMark(game, isWithPass).Set(Tickets(game)); }},
    {"DEBUG_PurchaseSeasonPass", GrantPass},
};

} // namespace

bool AreSeasonsEnabled(const Game& game)
{
    return Rules(game)["Enabled"].Bool();
}

Period CurrentSeason(const Game& game)
{
    return PeriodAround(game.Now(), Rules(game)["Start"].Date(), Rules(game)["Duration"]);
}

void StartSeason(Game& game)
{
    if (HasJoined(game))
        LeaveSeason(game);
    const Edit record = Record(game);
    record["Seasons"].Add(1);
    record["End"].Set(CurrentSeason(game).end);
    record["StartingDivision"].Set(CurrentWorld(game));
    Earn(game, {{std::string(kTicket), Rules(game)["StartingTickets"].Int()}});
}

} // namespace kit
