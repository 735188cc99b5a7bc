#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/results/MatchResultsScreen.h"
#include "client/ui/modes/battournament/BatTournamentPopupScreen.h"
#include "engine/core/Scene.h"
#include "tests/support/Absence.h"
#include "tests/support/ResultsStage.h"
#include "tests/support/Tournaments.h"

#include <gtest/gtest.h>

using namespace GameServer;
using TournamentSteps::WaitForEvent;

namespace {

TEST(BatTournamentPopup, ItIntroducesItsBatsOnTheWayToAMatchAndAWinWithOnePaysMore)
{
    GameStage game(Player::Rich);
    const OpEventInfo event = WaitForEvent(game, OpsTuningType::BatTournament);
    game.Tap("PLAY");
    game.Tap("One on One");
    for (const char* text : {"Bat Bonanza", "Maple Bat", "Thunder Bat", "100-300%", "Ends in 3d 22h"})
        game.See(text);
    game.Tap("OK");
    game.SeeNo("100-300%");

    // The event ends while the match runs, and its results wait for a player who is away for hours.
    Results::Play({.bat = "maple_bat", .eventKey = event.modeKey});
    game.Wait(OpScheduler::GetEventTimeLeft(event) + TimeSpan::FromMinutes(1));
    MatchResultsScreen::Show();
    game.Run(1);
    StayAway(game, TimeSpan::FromHours(4));
    game.See("+100% to +300% coins", 40);
    game.Tap("More coins");
    EXPECT_TRUE(game.RunUntil([] { return static_cast<bool>(Scenes::FindComponent<BatBonusRewardWidget>()); }));
}

TEST(BatTournamentPopup, ItsButtonLeavesTheStadiumsWhenItEnds)
{
    GameStage game(Player::Rich);
    const OpEventInfo event = WaitForEvent(game, OpsTuningType::BatTournament);
    game.Tap("PLAY");
    game.Tap("One on One");
    game.Tap("OK");
    game.Run(2);
    EXPECT_TRUE(game.CanTap("#opBanner"));
    game.Wait(OpScheduler::GetEventTimeLeft(event) + TimeSpan::FromMinutes(1));
    game.Run(1);
    EXPECT_FALSE(game.CanTap("#opBanner"));
}

TEST(BatTournamentPopup, ItTellsOfTheEndThoughTheNextEventBeginsAtOnce)
{
    GameStage game(Player::Rich);
    const OpEventInfo event = WaitForEvent(game, OpsTuningType::BatTournament);
    EventEntry::Open(event);
    game.See("Bat Bonanza");
    game.Wait(OpScheduler::GetEventTimeLeft(event) + TimeSpan::FromMinutes(1));
    game.See("Time's Up!");

    game.PressBack();
    game.PressBack();
    EventEntry::Open(event);
    game.See("Time's Up!");
}

} // namespace
