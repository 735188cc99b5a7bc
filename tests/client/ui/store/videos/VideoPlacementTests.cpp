#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/ads/AdManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/modes/gamemode/GameModeStartScreen.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/videos/ChainVideoRewards.h"
#include "client/ui/store/videos/PostMatchVideoOffers.h"
#include "engine/device/InputScript.h"
#include "engine/onlooker/Onlooker.h"
#include "platform/ads/LocalAdNetwork.h"
#include "tests/support/Absence.h"
#include "tests/support/Balance.h"
#include "tests/support/BossHunts.h"
#include "tests/support/GameModes.h"
#include "tests/support/LocalService.h"
#include "tests/support/ResultsStage.h"
#include "tests/support/RulesStage.h"

#include <gtest/gtest.h>

using namespace GameServer;
using Video = platform::LocalAdNetwork::Video;

namespace {

void SetVideo(Video video)
{
    Local<platform::LocalAdNetwork>().video = video;
}

void ShowChain(GameStage& game)
{
    const Ref<SceneObject> sheet = Results::ShowWidgets(R"({"template": "ChainVideoRewardsPanel"})");
    sheet->GetComponentInChildren<ChainVideoRewardsPanel>()->Setup(game.State());
}

void RunOutOfEnergy(GameStage& game)
{
    while (Balance("Energy") > 3)
        Results::Play();
    game.Tap("PLAY");
    game.Tap("One on One");
}

void RevealCrateWithBonus(GameStage& game)
{
    RulesStage::Do("Debug_GrantCrate", "matchwin_silver_1", true);
    RewardClaims::AwaitRewards("Debug_GrantCrate", [](const std::optional<GrantedRewards>& rewards) {
        OpenCrateScreen::Show(rewards, {}, PendingReward::Type::NoType);
    });
    game.Play(InputScript().TapUntilText("Collect"));
    game.Run(1);
    game.Tap("Collect");
    game.Tap("Continue");
}

void OpenDamageBoost(GameStage& game)
{
    EnterHunt(game, OpsTuningType::BossHunt);
    game.Run(2);
    game.Tap("Boost");
}

int64_t EndOfDamageBoost()
{
    return GameStage::State()->BossHunt().GetParticipatingHuntVideoBoostEndTime().WholeUnixSeconds();
}

void UseUpFreeEntries(GameStage& game)
{
    GameModes::RunOutOfEntries(game);
    GameModeStartScreen::Show();
}

int64_t FreeEntries()
{
    return GameModes::Rules().NumFreeEntriesAvailable(GameModes::RunId(), GameModes::kPennantRace);
}

struct Placement {
    const char* name;
    Player player;
    void (*open)(GameStage&);
    const char* button;
    // Of what the video pays, and by how much it must grow. With 0, by anything.
    int64_t (*count)();
    int64_t gain;
};

// clang-format off
const Placement kPlacements[] = {
    {"DefaultRewardedVideo", Player::Calm, RunOutOfEnergy, "#watchAdButton", [] { return Balance("Energy"); }, 10},
    {"ChainRewards", Player::Calm, ShowChain, "Watch", [] { return Balance("Regular"); }, 40},
    {"OpenAdBonusCrate", Player::Calm, RevealCrateWithBonus, "Watch", [] { return Balance("Regular"); }, 0},
    {"RegainTrophies", Player::Rich, [](GameStage&) { Results::Show({.score = 2}); }, "Watch",
     [] { return Balance("Trophy"); }, 0},
    {"DoubleMatchRewards", Player::Calm,
     [](GameStage&) { RulesStage::WinMatch(), DoubleMatchRewardsSpecialOfferPopupScreen::Show({}); }, "Watch",
     [] { return Balance("Regular"); }, 0},
    {"GearAdPack", Player::Rich, [](GameStage& game) { game.Tap("Roster"), game.Tap("Gear"); }, "#adCrate",
     [] { return -int64_t{GameStage::State()->Crates().GetCrateCurrentQueueSize(CrateFunctions::kEquipmentAd)}; }, 1},
    {"TimedBoostVideo", Player::Rich, OpenDamageBoost, "#watchButton", EndOfDamageBoost, 0},
    {"GameModeEventReward", Player::Rich, UseUpFreeEntries, "#adButton", FreeEntries, 1},
};
// clang-format on

struct VideoPlacement : testing::TestWithParam<Placement> {};

TEST_P(VideoPlacement, PaysOnceForAWatchedVideoAndStaysUsableWithoutOne)
{
    const Placement& placement = GetParam();
    GameStage game(placement.player);
    SetVideo(Video::ClosedEarly);
    placement.open(game);
    ASSERT_TRUE(game.RunUntil([&] { return game.CanTap(placement.button); }, 20)) << Onlooker().Describe();
    game.Run(1);
    const int64_t before = placement.count();

    game.Tap(placement.button);
    game.Run(3);
    EXPECT_EQ(placement.count(), before) << "closed early";

    // A button either says that there is none, or takes no tap.
    SetVideo(Video::None);
    game.Frame(2);
    if (game.CanTap(placement.button)) {
        game.Tap(placement.button);
        game.See("There are no videos right now");
        game.Tap("OK");
    }
    EXPECT_EQ(placement.count(), before) << "without a video";

    SetVideo(Video::Watched);
    game.Tap(placement.button);
    game.Run(3);
    const int64_t after = placement.count();
    EXPECT_GT(after, before);
    if (placement.gain != 0) {
        EXPECT_EQ(after - before, placement.gain);
    }

    game.Restart();
    EXPECT_EQ(placement.count(), after);
}

TEST_P(VideoPlacement, PaysAnOwnerOfTheAdPassWithoutOne)
{
    const Placement& placement = GetParam();
    GameStage game(placement.player);
    Plugin::CallQSDKFunction("RegisterIAP", "user", "diamondrally.ad_pass", "ad_pass", "receipt", "token", "", "", "",
                             false);
    game.Frame();
    SetVideo(Video::None);
    placement.open(game);
    ASSERT_TRUE(game.RunUntil([&] { return game.CanTap(placement.button); }, 20)) << Onlooker().Describe();
    game.Run(1);
    const int64_t before = placement.count();
    game.Tap(placement.button);
    game.Run(1);
    EXPECT_GT(placement.count(), before);
}

INSTANTIATE_TEST_SUITE_P(, VideoPlacement, testing::ValuesIn(kPlacements),
                         [](const auto& info) { return info.param.name; });

TEST(BonusCrate, IsStillOfferedToWhoComesBackAfterHours)
{
    GameStage game(Player::Calm);
    RevealCrateWithBonus(game);
    game.See("Watch");
    StayAway(game, TimeSpan::FromHours(4));
    SetVideo(Video::Watched);
    game.Tap("Watch");
    EXPECT_TRUE(game.RunUntil([] { return MenuManager::GetTopMenu() == OpenCrateScreen::Instance(); }, 5));
}

TEST(FreeEnergy, IsOfferedAsLongAsAVideoPays)
{
    GameStage game(Player::Calm);
    RunOutOfEnergy(game);
    game.Run(2);
    ASSERT_TRUE(game.CanTap("#watchAdButton"));
    while (GameStage::State()->Ads().HasRewardToday())
        RulesStage::Do("GetAdViewReward", "AdViewReward");
    game.Run(2);
    EXPECT_FALSE(game.CanTap("#watchAdButton"));
}

TEST(DamageBoost, IsOfferedAsLongAsItsHuntRuns)
{
    GameStage game(Player::Rich);
    OpenDamageBoost(game);
    game.Run(1);
    ASSERT_TRUE(game.CanTap("#watchButton"));
    game.Wait(OpScheduler::GetEventTimeLeft(OpScheduler().GetActiveEventMode(OpsTuningType::BossHunt)) +
              TimeSpan::FromSeconds(1));
    game.See("This event is over");
}

TEST(ChainVideoRewards, TakesItsLastRewardsInOrder)
{
    GameStage game(Player::Calm);
    const int inOrder = game.State()->Ads().GetChainVideoNumberOfAdsInOrderAtEnd();
    ASSERT_GE(inOrder, 2);
    RulesStage::Do("RefreshChainVideoRewards");
    for (int index = 0; index < 5 - inOrder; ++index)
        RulesStage::Do("ClaimNextChainVideoReward", index);
    const Ref<SceneObject> sheet = Results::ShowWidgets(R"({"template": "ChainVideoRewardsPanel"})");
    sheet->GetComponentInChildren<ChainVideoRewardsPanel>()->Setup(game.State());
    game.Frame(2);

    std::vector<bool> isOpen;
    for (const auto& row : sheet->GetComponentsInChildren<ChainVideoRewardWidget>())
        if (const Ref<Button> button = row->Owner()->GetComponentInChildren<Button>())
            isOpen.push_back(button->IsInteractable());
    std::vector<bool> onlyTheFirst(inOrder);
    onlyTheFirst[0] = true;
    EXPECT_EQ(isOpen, onlyTheFirst);
}

TEST(ChainVideoRewards, ComeAnewUnderTheirScreen)
{
    GameStage game(Player::Calm);
    ChainVideoRewardsScreen::Show();
    for (int index = 0; index < 5; ++index)
        RulesStage::Do("ClaimNextChainVideoReward", index);
    game.PressBack();
    ChainVideoRewardsScreen::Show();
    game.Run(1);
    EXPECT_FALSE(game.CanTap("Watch"));
    game.Wait(TimeSpan::FromDays(1));
    EXPECT_TRUE(game.RunUntil([&] { return game.CanTap("Watch"); }, 2));
}

TEST(ChainVideoRewards, HaveTheirThumbnailUntilTheLastMilestoneIsClaimed)
{
    GameStage game(Player::Calm);
    RulesStage::Do("RefreshChainVideoRewards");
    for (int index = 0; index < 5; ++index)
        RulesStage::Do("ClaimNextChainVideoReward", index);
    for (int milestone = 0; milestone < 3; ++milestone) {
        HubScreen::Show();
        game.See("Free Rewards", 90);
        RulesStage::Do("ClaimRewardTrackReward", milestone);
    }
    HubScreen::Show();
    EXPECT_FALSE(game.RunUntil([&] { return game.Sees("Free Rewards"); }, 90));
}

TEST(ChainVideoRewards, TheStoresButtonCountsThemWhenTheirPopupCloses)
{
    GameStage game(Player::Calm);
    StoreScreen::Show(false, StoreScreen::StoreSection::FreeStuff, false);
    game.Tap("0/5 Rewards");
    RulesStage::Do("ClaimNextChainVideoReward", 0);
    game.PressBack();
    game.See("1/5 Rewards");
}

TEST(RegainTrophies, TakesTheLossOutOfTheResults)
{
    GameStage game(Player::Rich);
    SetVideo(Video::Watched);
    const int64_t before = Balance("Trophy");
    Results::Show({.score = 2});
    game.See("Second Wind");
    const int64_t after = Balance("Trophy");
    game.Tap("Watch");
    game.Tap("Collect");
    game.See("Tap to continue");
    EXPECT_FALSE(game.Sees(std::to_string(after)));
    EXPECT_FALSE(game.Sees(std::to_string(after - before)));
}

TEST(RegainTrophies, CannotBeDeclinedWhileAWatchedVideoHasYetToPay)
{
    GameStage game(Player::Rich);
    SetVideo(Video::WatchedCloseFirst);
    Results::Show({.score = 2});
    game.See("Second Wind");
    game.Run(1);
    const int64_t before = Balance("Trophy");
    game.Tap("Watch");
    for (int press = 0; press < 200 && Balance("Trophy") == before; ++press)
        game.PressBack();
    EXPECT_GT(Balance("Trophy"), before);
}

TEST(DoubleMatchRewards, EndsWhenTheRulesHaveNothingToPayAfterTheVideo)
{
    GameStage game(Player::Calm);
    RulesStage::WinMatch();
    int ends = 0;
    DoubleMatchRewardsSpecialOfferPopupScreen::Show([&](const auto& granted) { ends += !granted; });
    game.Run(1);
    SetVideo(Video::Watched);
    RulesStage::Do("DismissPostGameVideoReward");
    game.Tap("Watch");
    game.Run(3);
    EXPECT_EQ(ends, 1) << Onlooker().Describe();
}

TEST(DamageBoost, IsOfferedOnlyWhileItsWholeTimeFits)
{
    GameStage game(Player::Rich);
    OpenDamageBoost(game);
    game.See("+5m 30s");
    const TimeSpan most = game.State()->BossHunt().GetMaxVideoBoostDuration();
    RulesStage::Do("AddVideoDamageBoostTime", most.Ticks());
    game.Frame(2);
    EXPECT_FALSE(game.CanTap("#watchButton"));
    game.Wait(TimeSpan::FromMinutes(6));
    game.Tap("#watchButton");
}

TEST(RegainTrophies, IsDeclinedByTheBackKeyAndTheResultsGoOn)
{
    GameStage game(Player::Rich);
    Results::Show({.score = 2});
    game.See("Second Wind");
    game.Run(1);
    game.PressBack();
    game.See("Tap to continue");
    EXPECT_FALSE(
        game.State()->Ads().GetPostGameAdOfferRewardCategory("RegainTrophies").HasCurrency(CurrencyType::Trophy));
}

} // namespace
