#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/SocialCommands.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/services/notifications/NotificationManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/base/Strings.h"
#include "platform/notifications/LocalNotificationCenter.h"
#include "tests/client/services/ServiceStage.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

using namespace GameServer;
using namespace platform;
using namespace testing;

namespace {

struct Notifications : Test {
    static const auto& Scheduled() { return Local<LocalNotificationCenter>().Notifications(); }

    // "delay number title / text" of those that mention the word, after leaving the game anew.
    static std::vector<std::string> OnLeaving(std::string_view word = {})
    {
        Engine::Current().SetPaused(false);
        Engine::Current().SetPaused(true);
        std::vector<std::string> lines;
        for (const auto& each : Scheduled()) {
            const std::string line =
                Format("{0} {1} {2} / {3}", each.fireTime - Clock::LocalNow(), each.number, each.title, each.text);
            if (ContainsText(line, word))
                lines.push_back(line);
        }
        return lines;
    }

    static void PlayPastTheTutorial()
    {
        for (int match = 0; match < 25; ++match)
            RulesStage::WinMatch();
        RulesStage::Do("Debug_AddTeamXP", 1000);
    }

    ServiceStage<NotificationManager> stage;
};

TEST_F(Notifications, InTheTutorialThereIsOnlyOneAndComingBackCancelsAll)
{
    Tuning::Init();
    EXPECT_THAT(OnLeaving(), ElementsAre(StartsWith("1.00:00:00 -1 Back to Practice")));
    EXPECT_EQ(Scheduled()[0].id, 0);
    NotificationManager::SetEmptyNotification();
    EXPECT_EQ(Scheduled().at(1).fireTime - Clock::LocalNow(), TimeSpan::FromDays(15));

    Engine::Current().SetPaused(false);
    EXPECT_THAT(Scheduled(), IsEmpty());
}

TEST_F(Notifications, LeavingSchedulesWhatWillHappenInTheOrderOfTheFeatures)
{
    PlayPastTheTutorial();
    RulesStage::Do("AttemptUpdateSeasonPass");
    RulesStage::Do("DEBUG_PurchaseSeasonPass");
    RulesStage::Do("AddFreeCrate");
    const DateTime expiry = ServerTime::UtcNow() + TimeSpan::FromHours(7);
    GameServerManager::GetGameStateApi()->ExecuteCommand(
        CommandApi::SetCurrentCardDonationRequest{.cardId = "Pitcher0", .expireTime = expiry});

    EXPECT_THAT(OnLeaving(),
                ElementsAre(StartsWith("12:00:00 -1 Free Crate / All your free crates are in"),
                            StartsWith("01:00:00 -1 Free Crate / A free crate is still waiting"),
                            AllOf(StartsWith("12:00:00 1"), HasSubstr("is on the mound")),
                            StartsWith("12:00:00 -1 New Cards"), StartsWith("18.11:55:00 1 Season Rewards"),
                            StartsWith("18.09:00:00 1 Season Rewards"), StartsWith("17.12:00:00 1 The Season Ends"),
                            StartsWith("15.12:00:00 1 The Season Ends"), StartsWith("18.12:00:00 1 A New Season"),
                            StartsWith("07:00:00 1 Next Card Request"),
                            StartsWith("1.00:00:00 -1 Your Team Misses You")));
    EXPECT_EQ(Scheduled().back().id + 1, std::ssize(Scheduled()));
}

TEST_F(Notifications, EachFreeCrateIsAnnouncedAndWhatIsAboutToTurnOverComesLater)
{
    PlayPastTheTutorial();
    RulesStage::Do("AttemptUpdateSeasonPass");
    RulesStage::Do("DEBUG_PurchaseSeasonPass");
    const auto gamestate = GameServerManager::GetGameStateApi();
    stage.Wait(gamestate->SeasonPass().GetTimeRemaining() - TimeSpan::FromMinutes(10));
    RulesStage::Do("AddFreeCrate");
    while (gamestate->Crates().CanOpenCrateType("Free"))
        RulesStage::Do("OpenFreeCrate");

    EXPECT_THAT(OnLeaving("Free Crate"), ElementsAre(StartsWith("04:00:00 -1 Free Crate / A free crate has arrived"),
                                                     StartsWith("12:00:00 -1 Free Crate / All")));
    EXPECT_THAT(OnLeaving("New Cards"), ElementsAre(StartsWith("01:00:00")));
    EXPECT_THAT(OnLeaving("Season "),
                ElementsAre(StartsWith("00:05:00 1 Season Rewards"), StartsWith("00:10:00 1 A New Season")));
}

TEST_F(Notifications, TheLastCallsOfAnEventDependOnTheTimeLeft)
{
    PlayPastTheTutorial();
    const auto gamestate = GameServerManager::GetGameStateApi();
    const OpEventInfo event = OpScheduler::Update(ServerTime::UtcNow(), gamestate->OpSchedule().GetSchedule())
                                  .GetNextUpcomingEventMode(OpsTuningType::BatTournament);
    const std::pair<double, std::vector<std::string>> cases[] = {
        {6, {"03:00:00", "05:45:00"}}, {5, {"04:45:00"}}, {1.5, {"01:15:00"}}, {1, {}}};
    for (const auto& [hoursLeft, delays] : cases) {
        stage.Wait(event.endTime - TimeSpan::FromHours(hoursLeft) - ServerTime::UtcNow());
        std::vector<std::string> found = OnLeaving("Bat Bonanza Ends");
        for (std::string& line : found)
            line.resize(8);
        EXPECT_EQ(found, delays) << hoursLeft;
    }
}

TEST_F(Notifications, ThroughTwoMonthsEveryOneHasItsTextsAndLiesAhead)
{
    Tuning::Init();
    PlayPastTheTutorial();
    for (int step = 0; step < 60; ++step) {
        EXPECT_THAT(OnLeaving("{"), IsEmpty()) << "A name was not filled in";
        for (const auto& each : Scheduled())
            EXPECT_TRUE(!each.title.empty() && !each.text.empty() && each.fireTime > Clock::LocalNow())
                << "day " << step << ": " << each.title << " / " << each.text;
        stage.Wait(TimeSpan::FromHours(25));
    }
}

TEST_F(Notifications, DelaysAreCutToSecondsAndTheFiftyFirstIsWarnedOf)
{
    for (int count = 0; count < 51; ++count) {
        EXPECT_FALSE(stage.HasLogged("MAX_NOTIFICATIONS"));
        NotificationManager::Instance()->SendNotification(TimeSpan::FromSeconds(90.9), {.title = "A", .message = "B"});
    }
    EXPECT_TRUE(stage.HasLogged("MAX_NOTIFICATIONS |50| Exceeded.  Increase Limit."));
    EXPECT_TRUE(stage.HasLogged("SendNotification[50] A B 00d 00h 01m 30s"));
    EXPECT_EQ(Scheduled().at(50).fireTime - Clock::LocalNow(), TimeSpan::FromSeconds(90));
}

} // namespace
