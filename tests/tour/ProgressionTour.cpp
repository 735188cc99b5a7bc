#include "client/ui/hub/HubScreen.h"
#include "client/ui/progression/logins/DailyLoginPopupDialog.h"
#include "client/ui/progression/logins/DailyLoginRewardsScreen.h"
#include "client/ui/progression/pass/SeasonPassPopups.h"
#include "client/ui/progression/pass/SeasonPassScreen.h"
#include "client/ui/progression/quests/AchievementsScreen.h"
#include "tests/support/Progression.h"
#include "tests/tour/Tour.h"

using namespace Progression;

namespace {

using Tab = DailyLoginRewardsScreen::TabScreen;

Tour::Story Track(int tickets, const char* thenTap = nullptr)
{
    return [=](GameStage& game) {
        OpenThePass(tickets);
        RulesStage::Do("GrantSeasonPassFreeReward", 10);
        SeasonPassScreen::Show();
        if (thenTap)
            game.Tap(thenTap);
    };
}

template<class Screen>
void Open(GameStage&)
{
    Screen::Show();
}

Tour::Story Popup(int days)
{
    return [=](GameStage& game) {
        SkipLoginDays(game, days);
        DailyLoginPopupDialog::Show();
    };
}

Tour::Story Rewards(int days, Tab tab)
{
    return [=](GameStage& game) {
        SkipLoginDays(game, days);
        DailyLoginRewardsScreen::Show(tab);
    };
}

Tour::Story Quests(const char* tab, int points = 0)
{
    return [=](GameStage& game) {
        SetBalance("WeeklyQuestPoint", points);
        game.Tap("#questButton");
        game.Tap(tab);
    };
}

void Claim(GameStage& game)
{
    game.Tap("#claimButton");
    Collect(game);
}

// For the screens that a waiting day would keep the player from leaving.
void ClaimAndLeave(GameStage& game)
{
    RulesStage::Do("GrantFirstTimeActiveDailyReward");
    RulesStage::Do("GrantActiveDailyReward");
    game.PressBack();
}

// clang-format off
const Tour kPass{"Progression", {
    {"SeasonPassScreen", "locked", Player::Calm, [](GameStage& game) { game.Tap("#seasonPassWidget"); }},
    {"SeasonPassScreen", "without the pass", Player::Calm, Track(24)},
    {"SeasonPassScreen", "with the pass", Player::Rich, Track(24)},
    {"SeasonPassScreen", "complete", Player::Rich, Track(300)},
    {"SeasonPassScreen", "challenges", Player::Rich, Track(24, "Challenges")},
    {"SeasonPassScreen", "skipping a tier", Player::Rich, Track(24, "Skip"), [](GameStage& game) {
        game.PressBack();
        game.SeeNo("Skip a Tier");
        game.PressBack();
    }},
    {"SeasonPassInfoPopupScreen", "explains", Player::Rich, Track(24, "#infoButton")},
    {"SeasonPassStartedPopupScreen", "announces", Player::Rich, [](GameStage&) { SeasonPassStartedPopupScreen::Show(); }},
    {"SeasonPassUnlockedPopupScreen", "celebrates", Player::Rich, [](GameStage&) { SeasonPassUnlockedPopupScreen::Show(); },
     [](GameStage& game) { game.Run(2); }, 1.4},
    {"SeasonPassSalaryCapInfoPopupScreen", "explains", Player::Rich, Open<SeasonPassSalaryCapInfoPopupScreen>,
     [](GameStage& game) { game.Tap("OK"); }},
    {"SeasonPassExpiredPopupScreen", "offers the pass", Player::Calm, Open<SeasonPassExpiredPopupScreen>},
    {"SeasonPassHubWidget", "locked", Player::Calm, [](GameStage& game) { game.Run(3); }, [](GameStage& game) { game.Tap("Roster"); }},
    {"SeasonPassHubWidget", "with rewards", Player::Rich, [](GameStage& game) { game.Run(3); }, [](GameStage& game) { game.Tap("Roster"); }},

    {"DailyLoginPopupDialog", "third day", Player::Calm, Popup(2), Claim},
    {"DailyLoginPopupDialog", "after the first week", Player::Calm, Popup(17), Claim},
    {"DailyLoginRewardsScreen", "first week", Player::Calm, Rewards(6, Tab::Day7LoginRewards), ClaimAndLeave},
    {"DailyLoginRewardsScreen", "daily", Player::Calm, Rewards(9, Tab::DailyLogin), ClaimAndLeave},
    {"DailyLoginRewardsScreen", "videos", Player::Calm, Rewards(0, Tab::VideoRewards)},
    {"DailyLoginRewardsScreen", "goals", Player::Calm, [](GameStage& game) {
        DailyLoginRewardsScreen::Show(Tab::VideoRewards);
        game.Tap("Goals");
    }},

    {"DailyQuestScreen", "goals", Player::Calm, Quests("Goals")},
    {"DailyQuestScreen", "daily", Player::Rich, Quests("Daily")},
    {"DailyQuestScreen", "weekly chest ready", Player::Rich, Quests("Weekly", 100)},
    {"AchievementsScreen", "some to claim", Player::Rich, [](GameStage&) { AchievementsScreen::Show(); }},
}};
// clang-format on

} // namespace
