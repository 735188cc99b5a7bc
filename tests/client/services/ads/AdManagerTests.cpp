/*
 * Checks that videos, interstitials and the offerwall end once for the caller and leave sound and
 * game status as they were. The Ads fixture plays videos through AdManager against a local network
 * whose behaviour each test sets, and gathers the endings as words in heard. Its tests mostly set
 * the network, show an ad, let time pass and compare both heard and the pair from
 * SilentAndWatching. The offerwall tests use stages of their own.
 */
#include "client/rules/core/tuning/AdsTuning.h"
#include "client/services/ads/AdManager.h"
#include "client/services/ads/TapJoyManager.h"
#include "client/session/AutocheckRefresher.h"
#include "platform/ads/LocalAdNetwork.h"
#include "platform/offerwall/LocalOfferwall.h"
#include "tests/client/services/ServiceStage.h"
#include "tests/support/RulesStage.h"
#include "tests/support/Sounds.h"

#include <gmock/gmock.h>

using namespace platform;
using namespace testing;

namespace {

using Video = LocalAdNetwork::Video;
using Texts = std::vector<std::string>;

struct Ads : Test {
    // Both callbacks are tied to caller, so resetting it silences them. The routine itself runs on
    // the manager and goes on without the caller.
    void Show(const char* placement = "GearAdPack")
    {
        const auto onFailure = [this](AdManager::Failure failure) {
            // The words are picked by the number of the failure, so their order has to follow that
            // of AdManager::Failure.
            heard.push_back(std::array{"no video", "not finished", "another"}[static_cast<int>(failure)]);
        };
        ads->StartRoutine(
            ads->ShowAd({caller.get(), [this] { heard.push_back("paid"); }}, placement, {caller.get(), onFailure}));
    }

    static std::pair<bool, bool> SilentAndWatching()
    {
        return {Sounds().IsSuspended(), AutocheckRefresher::Instance()->IsSet(GameStatus::WATCHING_AD)};
    }

    // Must stay the first member: the manager and the network below are fetched while the fixture
    // is built, in the order of declaration.
    ServiceStage<AdManager> stage;
    const engine::Ref<AdManager> ads = AdManager::Instance();
    LocalAdNetwork& network = Local<LocalAdNetwork>();
    std::unique_ptr<Tracked> caller = std::make_unique<Tracked>();
    Texts heard;
};

TEST_F(Ads, EveryVideoEndsOnceWithTheSoundOnWhateverCameBefore)
{
    // Each row holds a behaviour, the frames between its events and the expected ending. When the
    // close comes before the reward, a gap of 50 frames still pays and one of 70 does not. A video
    // that was watched but never closed pays too.
    const std::tuple<Video, int, const char*> shows[] = {
        {Video::Watched, 1, "paid"},
        {Video::WatchedCloseFirst, 1, "paid"},
        {Video::ClosedEarly, 1, "not finished"},
        {Video::Watched, 600, "paid"},
        {Video::WatchedCloseFirst, 50, "paid"},
        {Video::WatchedCloseFirst, 70, "not finished"},
        {Video::WatchedNeverClosed, 1, "paid"},
        {Video::Never, 1, "not finished"},
        {Video::None, 1, "no video"},
    };
    for (const auto& [video, frames, ending] : shows) {
        SCOPED_TRACE(Format("video {0} with {1} frames", video, frames));
        network.video = video;
        network.framesPerEvent = frames;
        Show();
        // Without a video nothing is muted in the first place.
        EXPECT_EQ(SilentAndWatching(), std::pair(video != Video::None, video != Video::None));
        stage.RunPastEveryLimit();
        // Emptying heard here lets the next row start afresh, and the exact match rules out a
        // second ending.
        EXPECT_THAT(std::exchange(heard, {}), ElementsAre(ending));
        EXPECT_EQ(SilentAndWatching(), std::pair(false, false));
        stage.Reboot();
    }
}

TEST_F(Ads, AfterAnEarlyCloseTheNextVideoPaysOnlyWhenItHasClosed)
{
    network.video = Video::ClosedEarly;
    Show();
    stage.Run(2);
    network.video = Video::Watched;
    // With ten frames per event the reward comes at about frame 10 and the close at about frame
    // 20. Frame 15 lies between them, so nothing is paid yet; by frame 25 it is.
    network.framesPerEvent = 10;
    Show();
    // A second video while one is running is turned down as "another" and does not disturb the
    // first.
    Show("ChainRewards");

    stage.Frame(15);
    EXPECT_THAT(heard, ElementsAre("not finished", "another"));
    stage.Frame(10);
    EXPECT_THAT(heard, ElementsAre("not finished", "another", "paid"));
}

TEST_F(Ads, TheSoundComesBackThoughTheCallerIsGoneAndTimeStandsStill)
{
    // The time limit has to count real time, or a stopped clock would leave the game muted.
    Clock::SetTimeScale(0);
    network.video = Video::Never;
    Show();
    caller.reset();
    stage.RunPastEveryLimit();
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_EQ(SilentAndWatching(), std::pair(false, false));
}

TEST_F(Ads, ConsentComesBeforeTheStartAndRebootsAddNoHandlers)
{
    ServiceCalls calls;
    // The fixture has booted once already, so this is the second boot. One set of calls must
    // follow, with the consent ahead of init.
    stage.Reboot();
    EXPECT_THAT(calls.Take("ads"),
                ElementsAre("setConsent consent=true", "setMetaData do_not_sell=false", StartsWith("setUserId"), "init",
                            "validateIntegration", "loadInterstitial"));

    network.video = Video::Watched;
    network.revenue = 0.25;
    Show();
    stage.Run(1);
    // One video gives one revenue report. A handler added again by the second boot would give two.
    EXPECT_THAT(calls.Take("attribution"), ElementsAre(AllOf(HasSubstr("0.25"), HasSubstr("GearAdPack"))));
}

TEST_F(Ads, AnInterstitialIsDueByTimeOrByMatchesUnlessItIsSwitchedOff)
{
    // The tuning is shared and const, so the cast changes it in place for the manager to see.
    auto& tuning = const_cast<GameServer::AdsTuning&>(*GameServerManager::Tuning()->ads);
    tuning.InterstitialAds->InitialTime = 5;
    stage.Run(4);
    tuning.InterstitialAds->Active = true;
    // Four seconds are short of the initial five. The next 1.5 make 5.5, and time from before the
    // switch to active counts as well.
    EXPECT_FALSE(ads->CanDisplayInterstitialAd());
    stage.Run(1.5);
    EXPECT_TRUE(ads->CanDisplayInterstitialAd());

    for (int match = 0; match < 3; ++match)
        RulesStage::WinMatch();
    // Once matches have been won, the elapsed time alone no longer suffices: three are too few and
    // the fourth makes the ad due.
    EXPECT_FALSE(ads->CanDisplayInterstitialAd());
    RulesStage::WinMatch();
    EXPECT_TRUE(ads->CanDisplayInterstitialAd());

    tuning.InterstitialAds->Active = false;
    EXPECT_FALSE(ads->CanDisplayInterstitialAd());
}

TEST_F(Ads, AnInterstitialShowsOnlyWhenReadyAndLoadsTheNext)
{
    ServiceCalls calls;
    const Callback<> complete = [this] { heard.push_back("complete"); };
    // No interstitial is ready yet. The exact lists in the first round below also show that this
    // call neither displayed anything nor called complete.
    ads->ShowInterstitialAd("PostMatch", complete);
    EXPECT_EQ(SilentAndWatching(), std::pair(false, false));

    // An interstitial that never reports its end must still complete, through the time limit, and
    // the next one is loaded either way.
    for (const auto ending : {LocalAdNetwork::Interstitial::Clicked, LocalAdNetwork::Interstitial::Never}) {
        network.interstitial = ending;
        ads->ShowInterstitialAd("PostMatch", complete);
        EXPECT_EQ(SilentAndWatching(), std::pair(true, true));
        stage.RunPastEveryLimit();
        EXPECT_THAT(std::exchange(heard, {}), ElementsAre("complete"));
        EXPECT_EQ(SilentAndWatching(), std::pair(false, false));
        EXPECT_THAT(calls.Take("ads"), ElementsAre("showInterstitial placement=PostMatch", "loadInterstitial"));
    }
}

TEST(Offerwall, OfTwoRequestsTheFirstGetsFalseAndTheWallOpensOnce)
{
    ServiceStage<TapJoyManager> stage;
    ServiceCalls calls;
    Texts heard;
    // The name is captured by value because it changes with the loop, while the callbacks run
    // later.
    for (const char* name : {"first", "second"})
        TapJoyManager::Instance()->ShowOfferwall(
            [&, name](bool shown) { heard.push_back(Format("{0} {1}", name, shown)); });
    stage.Run(1);

    EXPECT_THAT(heard, ElementsAre("first False", "second True"));
    EXPECT_THAT(calls.Take("offerwall"), Contains("ShowContent placement=FreeRewards").Times(1));
}

TEST(Offerwall, ItConnectsAsTheTeamAndRefusesAtOnceWithoutOne)
{
    // A plain stage without a boot, so there is no team yet.
    SessionStage stage;
    ServiceCalls calls;
    // Empty until an answer comes, which tells no answer from false. The check follows without
    // running a frame, so the refusal must be immediate.
    std::optional<bool> shown;
    stage.Add<TapJoyManager>()->ShowOfferwall([&](bool answer) { shown = answer; });
    EXPECT_EQ(shown, false);
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("TapJoyManager: Attempting to connect with no TeamID."));

    stage.Reboot();
    stage.Run(1);
    // The boot brings the team and the manager connects unasked. The single entry also shows that
    // the refused request never reached the service.
    EXPECT_THAT(calls.Take("offerwall"), ElementsAre("Connect TJC_OPTION_USER_ID=test-team"));
}

} // namespace
