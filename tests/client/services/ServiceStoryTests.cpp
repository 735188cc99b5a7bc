#include "client/services/HelpShiftManager.h"
#include "client/services/ads/AdManager.h"
#include "client/services/links/RatingsPopupScreen.h"
#include "engine/device/Application.h"
#include "engine/device/Preferences.h"
#include "tests/support/GameStage.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(ServiceStories, AVideoPaysAfterThreeSecondsAndNotWhenItIsClosedEarly)
{
    GameStage game(Player::Calm);
    std::vector<std::string> heard;
    const auto watch = [&] {
        const Ref<AdManager> ads = AdManager::Instance();
        ads->StartRoutine(ads->ShowAd([&] { heard.push_back("paid"); }, "GearAdPack",
                                      [&](AdManager::Failure) { heard.push_back("unpaid"); }));
        game.See("Video Break");
    };

    watch();
    game.Tap("#closeButton");
    game.Run(4);
    watch();
    game.Run(2.7);
    EXPECT_THAT(heard, ElementsAre("unpaid"));
    game.SeeNo("Video Break", 0.5);
    EXPECT_THAT(heard, ElementsAre("unpaid", "paid"));
}

TEST(ServiceStories, TheBackKeyClosesANoticeAndLeavesTheScreenBelow)
{
    GameStage game(Player::Calm);
    RatingsPopupScreen::Show();
    HelpShiftManager::ShowFAQ();
    game.See("Help Desk");
    game.PressBack();
    game.SeeNo("Help Desk");
    game.See("Having Fun?");
}

TEST(ServiceStories, TheRatingPromptRemembersARatingForGoodAndARefusalForOneVersion)
{
    GameStage game(Player::Calm);
    RatingsPopupScreen::Show();
    game.Tap("No Thanks");
    game.Tap("Sure");
    game.See("Help Desk");
    game.Tap("OK");
    EXPECT_TRUE(RatingsPopupScreen::ShouldShow());

    RatingsPopupScreen::Show();
    game.Tap("No Thanks");
    game.Tap("Not Now");
    EXPECT_FALSE(RatingsPopupScreen::ShouldShow());
    Preferences::SetText(RatingsPopupScreen::PREF_KEY_FOR_VERSION_WHEN_RATING, "1.0");
    EXPECT_TRUE(RatingsPopupScreen::ShouldShow());

    RatingsPopupScreen::Show();
    game.Tap("Rate It");
    game.SeeNo("Having Fun?");
    EXPECT_FALSE(RatingsPopupScreen::ShouldShow());
}

TEST(ServiceStories, ALinkThatArrivesIsAnnounced)
{
    GameStage game(Player::Calm);
    Application::ReportAppLink("https://links.diamondrally.example/?event_id=7");
    game.See("A link is waiting");
}
