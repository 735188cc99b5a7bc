/*
 * Brings the hub, and the screens that open around it, into the states listed in kHub. Stories for
 * events wait until the next event of a kind starts and show the hub again afterwards; InASeason
 * and PageDuring both build on During. Stories for hints reset the callouts first and then show
 * the hub.
 */
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/OpsTuningType.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"

namespace {

using GameServer::OpScheduler;
using GameServer::OpsTuningType;

Tour::Story During(OpsTuningType kind)
{
    return [kind](GameStage& game) {
        // The wait is as long as the next event of this kind still needs to start, so it fits any
        // date the stage begins with.
        game.Wait(OpScheduler::GetEventTimeLeftToStart(OpScheduler().GetNextUpcomingEventMode(kind)));
        HubScreen::Show();
    };
}

// The race has ended meanwhile, and its prizes come first.
void InASeason(GameStage& game)
{
    During(OpsTuningType::SeasonTournament)(game);
    game.Tap("Claim");
    game.Tap("Close");
    // The number of prizes isn't fixed: the loop taps until no further "Collect" turns up in time,
    // and no prize at all is fine too.
    while (game.RunUntil([&] { return game.CanTap("Collect"); }, 2))
        game.Tap("Collect");
}

// Those hints are due again, unless an earlier one is in the way.
Tour::Story Unseen(std::string skipped = {})
{
    return [skipped](GameStage&) {
        RulesStage::Do("Debug_ResetCallouts");
        // Skipping comes after the reset, which could otherwise make the skipped hint due again.
        // Plain Unseen() runs no second command.
        if (!skipped.empty())
            RulesStage::Do(skipped);
        HubScreen::Show();
    };
}

Tour::Story PageDuring(OpsTuningType kind)
{
    return [kind](GameStage& game) {
        During(kind)(game);
        ModeSelectScreen::Show();
        ModeSelectScreen::Instance()->ModeSelectButtonPressed(0);
        // Shown once more, so that the story ends on this screen whatever the press has opened.
        ModeSelectScreen::Show();
    };
}

// clang-format off
const Tour kHub{"Hub", {
    {"HubScreen", "calm", Player::Calm, [](GameStage&) {}},
    {"HubScreen", "after the free pegball game", Player::Calm, [](GameStage&) {
        // The inner command runs first, and the UID in its reply tells End_Pegball which game to
        // end.
        RulesStage::Do("End_Pegball", RulesStage::Do("Start_Pegball").GetJSONNode()["UID"].GetString(), 0);
        HubScreen::Show();
    }},
    {"HubScreen", "in a boss hunt", Player::Rich, During(OpsTuningType::BossHunt)},
    {"HubScreen", "in a season", Player::Rich, InASeason},
    {"CalloutScreen", "the mascot leads to a match", Player::Calm, Unseen()},
    {"CalloutScreen", "at the screen's edge", Player::Calm, [](GameStage& game) {
        RulesStage::WinMatch();
        Unseen()(game);
    }},
    {"CalloutScreen", "a bubble", Player::Calm, Unseen("SkipMatchPrompt2")},
    {"SettingsScreen", "as it begins", Player::Calm, [](GameStage& game) { game.Tap("#settingsButton"); }},
    {"SpecialGameEventButtonWidget", "locked", Player::Calm, PageDuring(OpsTuningType::EliminationTournament)},
    {"SpecialGameEventButtonWidget", "a season", Player::Rich, PageDuring(OpsTuningType::SeasonTournament)},
    {"SpecialGameEventButtonWidget", "a club hunt", Player::Rich, PageDuring(OpsTuningType::ClanBossHunt)},
}};
// clang-format on

} // namespace
