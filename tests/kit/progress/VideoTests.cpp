#include "tests/kit/progress/Progress.h"

namespace kit::test {
namespace {

using namespace testing;

constexpr std::string_view kAds = "ads_manager";

const Options kOffers{.tuning = R"({
    "ads": {"PostGameBonusAdOffer": {"Enabled": true, "Multiplier": 1.5, "MinGP": 2}},
    "energy": {"CoinRewards": [50, 100, 200, 400]},
    "rank": {"TrophyRewards": [[1, 0, -1], [12, 0, -8], [1, 0, -1], [1, 0, -1]]},
    "kitrules": {"Match": {"MaxTrophiesRegained": 5}}})"_json};

TEST(Videos, OneVideoInAWhileIsMultiplied)
{
    Kit kit;
    const std::pair<int64_t, int> energyAfterWait[] = {{0, 10}, {0, 5}, {4 * kHour - 1, 5}, {1, 10}};
    for (const auto& [wait, energy] : energyAfterWait) {
        Travel(kit, wait);
        EXPECT_EQ(kit.Ask(kAds, "has_reward_multiplier", kit.Now()), energy == 10 ? 1 : 0);
        EXPECT_EQ(kit.Command("GetAdViewReward", "AdViewReward").at_pointer("/currency/Energy"), energy);
    }
    EXPECT_EQ(kit.Command("GetAdViewReward", "unknown"), json::object());
    kit.Command("IncrementTotalVideoAdsWatched");
    EXPECT_EQ(kit.Ask(kAds, "get_total_video_ads_watched"), 5);
}

TEST(Videos, OnlySoManyArePaidEachDay)
{
    Kit kit({.tuning = R"({"kitrules": {"Videos": {"RewardsPerDay": 2}}})"_json});
    const std::pair<int64_t, int> energyAfterWait[] = {{0, 10}, {0, 5}, {0, 0}, {12 * kHour - 1, 0}, {1, 10}};
    for (const auto& [wait, energy] : energyAfterWait) {
        kit.Wait(wait);
        EXPECT_EQ(kit.Ask(kAds, "has_reward_today"), energy > 0 ? 1 : 0);
        EXPECT_EQ(kit.Command("GetAdViewReward", "AdViewReward").at_pointer("/currency/Energy"), energy);
    }
}

TEST(Videos, AVideoGivesOneMoreEntryIntoTheRunningMode)
{
    json::value tuning = R"({"gamemodes": {"RequiredMatches": 0, "RequiredTeamLevel": 0}})"_json;
    Kit kit({.tuning = tuning});
    const auto mode = [&] { return kit.Ask("game_modes_manager", "get_active_game_mode", kit.Now()).as_object(); };
    for (int day = 0; day < 7 && !mode().contains("Key"); ++day)
        kit.Wait(kDay);
    const json::value key = mode().at("Key");
    const auto entries = [&] {
        return kit.Ask("game_modes_manager", "get_remaining_free_entries_available", mode().at("Id"), key).as_int64();
    };

    const int64_t before = entries();
    EXPECT_THAT(kit.Command("GetAdViewReward", key), Includes({{"rewardId", key}}));
    EXPECT_EQ(entries(), before + 1);
}

TEST(Videos, AWinOffersMoreCoinsOnce)
{
    Kit kit(kOffers);
    EXPECT_EQ(PlayFreeMatch(kit, 1, 0).at("bonusRewardOffer"), nullptr);
    EXPECT_THAT(PlayFreeMatch(kit, 1, 0),
                Includes(R"({"bonusRewardOffer": {"Regular": 50}, "regainTrophyOffer": null})"_json));
    EXPECT_EQ(kit.Ask(kAds, "get_post_game_ad_offer_reward"), R"({"Regular": 50})"_json);
    EXPECT_EQ(kit.Command("ClaimPostGameVideoReward").at("currency"), R"({"Regular": 50})"_json);
    EXPECT_EQ(kit.Command("ClaimPostGameVideoReward"), json::object());

    PlayFreeMatch(kit, 1, 0);
    kit.Command("DismissPostGameVideoReward");
    EXPECT_EQ(kit.Command("ClaimPostGameVideoReward"), json::object());
    PlayFreeMatch(kit, 1, 0);
    PlayFreeMatch(kit, 1, 1);
    EXPECT_EQ(kit.Command("ClaimPostGameVideoReward"), json::object());
}

TEST(Videos, ALossOffersTheLostTrophiesBackUpToALimit)
{
    Kit kit(kOffers);
    EXPECT_EQ(PlayFreeMatch(kit, 0, 1).at("regainTrophyOffer"), nullptr);
    PlayFreeMatch(kit, 1, 0);
    EXPECT_THAT(PlayFreeMatch(kit, 0, 1),
                Includes(R"({"bonusRewardOffer": null, "regainTrophyOffer": {"Trophy": 5}})"_json));
    EXPECT_EQ(kit.Ask(kAds, "get_post_game_ad_offer_reward_category", "RegainTrophies"), R"({"Trophy": 5})"_json);
    kit.Command("ClaimPostMatchTrophyReward");
    kit.Command("ClaimPostMatchTrophyReward");
    EXPECT_EQ(kit.Ask("trophies_manager", "get_trophy_progress_for_world", 1), 12 - 8 + 5);

    PlayFreeMatch(kit, 0, 1);
    kit.Command("DismissPostGameVideoRewardCategory", "RegainTrophies");
    kit.Command("ClaimPostMatchTrophyReward");
    EXPECT_EQ(kit.Balance("Trophy"), 1);
}

TEST(Videos, OnlyItsProductsBringTheAdPass)
{
    Kit kit;
    BuyProduct(kit, "season_pass");
    EXPECT_EQ(kit.Ask(kAds, "has_purchased_ad_pass"), 0);
    BuyProduct(kit, "ad_pass");
    EXPECT_EQ(kit.Ask(kAds, "has_purchased_ad_pass"), 1);
}

TEST(VideoChain, RewardsGoInAnyOrderButTheLastAndFillTheTrack)
{
    Kit kit;
    EXPECT_EQ(kit.Ask(kAds, "has_chain_reward_videos_active", kit.Now()), 0);
    kit.Command("RefreshChainVideoRewards");
    EXPECT_EQ(kit.Ask(kAds, "has_chain_reward_videos_active", kit.Now()), 1);
    EXPECT_EQ(kit.Ask("ad_core", "get_chain_video_rewards_current_reward_id"), "chain_1");
    EXPECT_EQ(Collect(kit, kit.Command("ClaimNextChainVideoReward", 3)).at("currency"), R"({"Premium": 5})"_json);
    EXPECT_EQ(kit.Command("ClaimRewardTrackReward", 0), kNoPendingReward);

    const std::pair<int, bool> claims[] = {{3, false}, {5, false}, {-1, false}, {0, true},
                                           {2, true},  {4, false}, {1, true},   {4, true}};
    for (const auto& [index, isGranted] : claims)
        EXPECT_EQ(kit.Command("ClaimNextChainVideoReward", index) != kNoPendingReward, isGranted) << index;
    EXPECT_EQ(kit.Ask(kAds, "get_total_video_ads_watched"), 5);
    EXPECT_EQ(Collect(kit, kit.Command("ClaimRewardTrackReward", 0)).at("currency"), R"({"Regular": 60})"_json);
    for (const int index : {0, 3})
        EXPECT_EQ(kit.Command("ClaimRewardTrackReward", index), kNoPendingReward);

    Travel(kit, 23 * kHour);
    kit.Command("RefreshChainVideoRewards");
    // Two milestones wait.
    EXPECT_EQ(kit.Ask(kAds, "has_chain_reward_videos_left", kit.Now()), 1);
    EXPECT_EQ(kit.Ask(kAds, "get_current_chain_reward_time_left", kit.Now()), 1.0 * kHour);

    Travel(kit, kHour);
    kit.Command("Debug_UnlockWorld", 2);
    kit.Command("RefreshChainVideoRewards");
    EXPECT_EQ(kit.Ask("ad_core", "get_chain_video_rewards_current_reward_id"), "chain_2");
    EXPECT_EQ(kit.Ask(kAds, "get_chain_video_reward_claimed", 3, kit.Now()), 0);
    EXPECT_EQ(kit.Ask(kAds, "get_reward_track_items_claimed"), 0);
    // The milestones that were reached but not claimed.
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values").as_array(),
                Contains(Includes(R"({"type": 32, "boosts": {"power_surge": 1}, "crates": {"bronze": 1}})"_json)));
}

} // namespace
} // namespace kit::test
