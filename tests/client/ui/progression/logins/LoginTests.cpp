#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/progression/logins/DailyLoginPopupDialog.h"
#include "client/ui/progression/logins/DailyLoginRewardsScreen.h"
#include "engine/base/Files.h"
#include "engine/device/Folders.h"
#include "tests/support/Progression.h"

#include <gtest/gtest.h>

using namespace Progression;
using GameServer::CurrencyType;

namespace {

using LoginTab = DailyLoginRewardsScreen::TabScreen;

// So that nothing else waits for the player on later days, or takes the calendar's place on the hub.
void ClaimReadyGoals(GameStage& game)
{
    game.Tap("#questButton");
    for (game.Run(1); game.CanTap("Claim"); Collect(game))
        game.Tap("Claim");
    game.PressBack();
    game.Run(1);
}

// What the goals have paid since the last visit.
void HearOfTheNewLevel(GameStage& game)
{
    HubScreen::Show();
    ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "TeamLevelScreen"; }, 5)) << TopScreen();
    game.PressBack();
}

TEST(Logins, TheFirstWeekIsClaimedDayByDayAndTheDailyCalendarFollows)
{
    GameStage game(Player::Calm);
    ResumeNews(game);
    for (int day = 2; day <= 8; ++day) {
        SCOPED_TRACE(day);
        EXPECT_FALSE(DailyLoginPopupDialog::GetShouldShow());
        game.Wait(TimeSpan::FromDays(1));
        game.Restart();
        // The goals that were left on the first day have paid for one.
        if (game.RunUntil([] { return TopScreen() == "TeamLevelScreen"; }, 1))
            game.PressBack();
        game.See(day <= 7 ? "First Week" : "Days to go: 6");
        const int64_t gems = Balance("Premium");
        game.Tap("#claimButton");
        const bool isRevealed = Collect(game);
        // Coins fly into the header. Day 3 brings a bat and a portrait frame.
        EXPECT_EQ(isRevealed, day != 4 && day != 8);
        EXPECT_NE(TopScreen(), "DailyLoginPopupDialog");
        if (day == 4) {
            // The hub goes on with a goal of the day before.
            EXPECT_EQ(Balance("Premium"), gems + 50 + 10);
        }
    }
    EXPECT_FALSE(DailyLoginPopupDialog::GetShouldShow());
}

TEST(Logins, ADayThatBeginsUnderTheScreenCanBeTappedOnce)
{
    GameStage game(Player::Calm);
    SkipLoginDays(game, 6);
    RulesStage::Do("GrantFirstTimeActiveDailyReward");
    DailyLoginRewardsScreen::Show(LoginTab::DailyLogin);
    game.See("day 7 is legendary");
    EXPECT_FALSE(game.Sees("Daily Gift") || game.Sees("Claim"));

    game.Wait(TimeSpan::FromDays(1));
    game.See("Days to go: 6");
    EXPECT_FALSE(game.Sees("First Week"));
    EXPECT_EQ(Badge("dailyTab"), 1);
    const int64_t coins = Balance("Regular");
    game.Tap("Claim");
    Collect(game);
    EXPECT_EQ(Balance("Regular"), coins + 100);
    EXPECT_EQ(TopScreen(), "DailyLoginRewardsScreen");
    EXPECT_EQ(Badge("dailyTab"), 0);
    EXPECT_FALSE(game.Sees("Claim"));
}

TEST(Logins, ADaysTokensLeaveTheHeaderToTheEnergyAgain)
{
    GameStage game(Player::Calm);
    SkipLoginDays(game, 12);
    HearOfTheNewLevel(game);
    const Ref<CurrencyHeaderWidget> slot = HeaderPanelWidget::GetCurrencyWidget(CurrencyType::Energy);
    DailyLoginPopupDialog::Show();
    game.Tap("#claimButton");
    ASSERT_TRUE(game.RunUntil([&] { return slot->GetCurrencyType() == CurrencyType::EventToken; }, 2));
    EXPECT_EQ(TopScreen(), "HubScreen");
    game.See("20/21");
    EXPECT_EQ(Balance("EventToken"), 20);
}

TEST(Logins, OnItsDayTheBigGiftIsNoLongerOnItsWay)
{
    GameStage game(Player::Calm);
    SkipLoginDays(game, 13);
    DailyLoginRewardsScreen::Show(LoginTab::DailyLogin);
    game.See("Today's big gift");
}

TEST(Logins, TheVideosBadgeGoesOnceTheirTabWasLookedAt)
{
    GameStage game(Player::Calm);
    DailyLoginRewardsScreen::Show(LoginTab::Day7LoginRewards);
    EXPECT_EQ(Badge("videoTab"), 1);
    game.Tap("Videos");
    game.PressBack();
    DailyLoginRewardsScreen::Show(LoginTab::Day7LoginRewards);
    EXPECT_EQ(Badge("videoTab"), 0);
}

TEST(Logins, TheThumbnailWaitsForReadyGoalsAndThenNamesTheDayOfItsPrize)
{
    GameStage game(Player::Calm);
    game.See("Play 3 games", 60);
    ClaimReadyGoals(game);
    EXPECT_EQ(TopScreen(), "TeamLevelScreen");
    game.PressBack();
    game.See("Day 2", 60);
    game.Tap("Day 2");
    game.See("Come back tomorrow");
}

TEST(Logins, AShortFirstWeekShowsTheDaysThatItHas)
{
    GameStage game(Player::Calm);
    constexpr auto kFile = "tuning/kitrules.json";
    Json rules = Json::Parse(Files::ReadText(Folders::Packaged() / kFile));
    rules.Find("Calendars")->Set("NewPlayer", Json::Parse(R"([
        {"Rewards": {"Currency": {"Regular": 1}}}, {"Rewards": {"Currency": {"Premium": 77}}}])"));
    game.WriteContent(kFile, rules.ToText());
    SkipLoginDays(game, 1);
    HearOfTheNewLevel(game);
    game.See("Day 2");
    EXPECT_FALSE(game.Sees("Day 3"));
    const int64_t gems = Balance("Premium");
    game.Tap("#claimButton");
    Collect(game);
    EXPECT_EQ(Balance("Premium"), gems + 77);
}

} // namespace
