// Rewards for single videos, the offers after a match, and the pass that removes advertisements.

#include "kit/core/Rule.h"
#include "kit/events/GameModes.h"
#include "kit/match/Trophies.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Player.h"
#include "kit/store/CardOffers.h"

#include <algorithm>

namespace kit {
namespace {

constexpr Text kRegainTrophies = "RegainTrophies";

void CountVideo(Game& game, const VideoWatched&)
{
    game.Data("Ad")["TotalVideoAdsWatched"].Add(1);
}

// It holds for one video, and then has to recharge.
bool HasMultiplier(const Game& game)
{
    const int64_t lastUse = game.Data("Ad")["LastMultipliedRewardedAdSeen"].Int();
    return game.Now() >= lastUse + game.Tuning("ads")["AdViewMultiplierRefreshTimer"].Int();
}

double UseMultiplier(Game& game)
{
    if (!HasMultiplier(game))
        return 1;
    game.Data("Ad")["LastMultipliedRewardedAdSeen"].Set(game.Now());
    return game.Tuning("ads")["AdViewMultiplier"].Number();
}

bool HasRewardToday(const Game& game)
{
    const Node today = game.Kit("Video")["Today"];
    const int64_t paid = today["Day"].Int(-1) < DayOf(game.Now()) ? 0 : today["Rewards"].Int();
    return paid < game.Tuning("kitrules")["Videos"]["RewardsPerDay"].Int();
}

bool TakeRewardOfToday(Game& game)
{
    if (!HasRewardToday(game))
        return false;
    const Edit today = game.Kit("Video")["Today"];
    if (today["Day"].Int(-1) < DayOf(game.Now()))
        today.Set({{"Day", DayOf(game.Now())}, {"Rewards", 0}});
    today["Rewards"].Add(1);
    return true;
}

// No refusal, because the client reads the amounts without asking whether they are there.
json::object NothingOf(const Node& prize)
{
    json::object amounts;
    for (const std::string& currency : prize.Keys())
        amounts[currency] = 0;
    return {{"currency", amounts}};
}

// A key that names no reward is that of a game mode.
json::object RewardVideo(Game& game, Text key)
{
    Rewards rewards{.rewardId = std::string(key)};
    if (const Node prize = game.Tuning("ads")["Rewards"][key]; !prize.Exists())
        GrantVideoEntry(game, key);
    else if (TakeRewardOfToday(game))
        rewards.currency = Bag(prize).Scaled(UseMultiplier(game));
    else
        return NothingOf(prize);
    if (rewards.currency["Regular"] > 0)
        SetCallout(game, "GotFreeCoins");
    Announce(game, VideoWatched{});
    return Grant(game, rewards);
}

auto CoinOffer(auto& game)
{
    return game.Data("Ad")["PostMatchRewards"];
}

auto OffersByCategory(auto& game)
{
    return game.Kit("Video")["Offers"];
}

int64_t MostTrophiesRegained(const Game& game)
{
    return game.Tuning("kitrules")["Match"]["MaxTrophiesRegained"].Int();
}

void DismissCoins(Game& game)
{
    CoinOffer(game)["Reward"].Set(Bag());
}

// The video raises what the match has paid already to the multiple that the button shows.
void OfferCoins(Game& game, const MatchEnded& match)
{
    const Node rules = game.Tuning("ads")["PostGameBonusAdOffer"];
    const double multiplier = rules["Multiplier"].Number();
    const Bag bonus = Bag{{"Regular", match.earned["Regular"]}}.Scaled(multiplier - 1);
    if (!rules["Enabled"].Bool() || GamesPlayed(game) < rules["MinGP"].Int() || bonus.Total() <= 0)
        return;
    CoinOffer(game)["Reward"].Set(bonus);
    CoinOffer(game)["Multiplier"].Set(multiplier);
    match.answer["bonusRewardOffer"] = ToJson(bonus);
}

void OfferTrophies(Game& game, const MatchEnded& match)
{
    const Bag trophies{{"Trophy", std::min(-match.earned["Trophy"], MostTrophiesRegained(game))}};
    if (trophies.Total() <= 0)
        return;
    OffersByCategory(game)[kRegainTrophies].Set(trophies);
    game.Kit("Video")["World"].Set(match.world);
    match.answer["regainTrophyOffer"] = ToJson(trophies);
}

void ReplaceOffers(Game& game, const MatchEnded& match)
{
    DismissCoins(game);
    OffersByCategory(game).Set(json::object());
    OfferCoins(game, match);
    OfferTrophies(game, match);
}

json::object ClaimCoins(Game& game)
{
    const Edit offer = CoinOffer(game);
    const Bag coins(offer["Reward"]);
    Require(!coins.IsEmpty(), "No coins are on offer");
    DismissCoins(game);
    offer["LastRewardedAdSeen"].Set(game.Now());
    offer["VideoViewCount"].Add(1);
    Announce(game, VideoWatched{});
    return Grant(game, {.currency = coins});
}

void ClaimTrophies(Game& game)
{
    const Edit offer = OffersByCategory(game)[kRegainTrophies];
    Require(offer.Exists(), "No trophies are on offer");
    EarnTrophies(game, game.Kit("Video")["World"].Int(), offer["Trophy"].Int());
    offer.Erase();
    Announce(game, VideoWatched{});
}

void GrantAdPass(Game& game, const PurchaseCompleted& purchase)
{
    if (purchase.product["AdPass"].Bool(false))
        game.Kit("Video")["AdPass"].Set(true);
}

const Defaults kDefaults{R"({"KitData": {"Video": {"Offers": {}, "AdPass": false}}})"};

const Listener<VideoWatched> kCountVideo{CountVideo};
const Listener<MatchEnded> kReplaceOffers{ReplaceOffers};
const Listener<PurchaseCompleted> kGrantAdPass{GrantAdPass};

const Module<"ads_manager"> kManager{
    {"get_total_video_ads_watched", [](const Game& game) { return game.Data("Ad")["TotalVideoAdsWatched"].Int(); }},
    {"has_reward_multiplier", HasMultiplier},
    {"has_reward_today", HasRewardToday},
    {"has_purchased_ad_pass", [](const Game& game) { return game.Kit("Video")["AdPass"].Bool(); }},
    {"get_store_free_item_claims_remaining", FreeItemVideoClaimsLeft},
    {"get_post_game_ad_offer_reward", [](const Game& game) { return Bag(CoinOffer(game)["Reward"]); }},
    {"get_post_game_ad_offer_reward_category",
     [](const Game& game, Text category) { return Bag(OffersByCategory(game)[category]); }},
    {"get_max_trophies_rewarded_from_after_match_ad", MostTrophiesRegained},
};

const Commands kCommands{
    {"IncrementTotalVideoAdsWatched", [](Game& game) { Announce(game, VideoWatched{}); }},
    {"GetAdViewReward", RewardVideo, kRefusedReward},
    {"ClaimPostGameVideoReward", ClaimCoins, kRefusedReward},
    {"ClaimPostMatchTrophyReward", ClaimTrophies},
    {"DismissPostGameVideoReward", DismissCoins},
    {"DismissPostGameVideoRewardCategory", [](Game& game, Text category) { OffersByCategory(game)[category].Erase(); }},
};

} // namespace
} // namespace kit
