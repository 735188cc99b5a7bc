/*
 * Runs the cheats one by one for a new and for a rich player and checks that the game stays
 * usable. Try carries out a single use: it answers an opened input dialog, compares the logged
 * errors with what is allowed and restores the menus before the next use. What cannot be undone by
 * restarting the menus is followed by a restart of the whole game. The match page has its own
 * test, since its cheats are used while a match is running.
 */
#include "client/cheats/DebugButtonFunctions.h"
#include "client/startup/BootFlow.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/assets/Resources.h"
#include "tests/client/cheats/Tester.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

#include <ranges>

using namespace Vantor::ScorcherCheats;

namespace {

// What is typed into a field or a dialog. Everything else gets "1".
const std::map<std::string, std::string> kInputs{
    {"PurchaseIAP", "gems_100"},
    {"PurchaseCrate", "store_crate_rookie"},
    {"GrantGacha", "event_pack"},
    {"ViewGacha", "store_equipment_1"},
};

// They leave the menus, end the session or wait for a tap for ever.
const std::set<std::string> kFollowedByRestart{
    "PurchaseIAP",       "DebugMatchTeamID", "TestOpenCardPack",    "Reboot", "ForceReboot", "DeleteInstall",
    "Error500GameError", "Error500KeyError", "Error500ClientError",
};

class EveryCheat : public testing::TestWithParam<Player> {
protected:
    EveryCheat()
        : game(GetParam())
    {
        // Every test begins with a finished boot, so that there is a home menu to come back to.
        Arrive();
    }

    // A new team is led from match to match until it has played three.
    void Arrive()
    {
        if (BootFlow::BootComplete)
            return;
        game.AnswerFirstQuestions();
        for (int match = 0; match < 3; ++match)
            RulesStage::WinMatch();
        // The restart boots the team that now has its three matches behind it.
        game.Restart();
    }

    static std::string InputFor(const std::string& name) { return kInputs.contains(name) ? kInputs.at(name) : "1"; }

    // An entry without a value is a plain action. Texts come from kInputs, and a number is 1,
    // except that an entry with a StringArrayProperty gets 0.
    void Use(const CheatEntry& entry)
    {
        if (!entry.value)
            entry.action();
        else if (const auto* text = std::get_if<CheatValue<std::string>>(&*entry.value))
            text->write(InputFor(entry.name));
        else
            std::get<CheatValue<int>>(*entry.value).write(entry.property.StringArrayProperty ? 0 : 1);
    }

    void Try(const std::string& name, const std::function<void()>& use)
    {
        SCOPED_TRACE(name);
        // The top of the stack before the use is the yardstick: if another menu lies there later,
        // the cheat has moved the player and the way back is needed.
        const Ref<Menu> home = MenuManager::PeekMenuStack();
        // Guard turns an exception into a logged error, so it shows up in TakeErrors below instead
        // of ending the whole walk.
        Guard(use);
        if (const Ref<DebugScreen> screen = DebugScreen::Instance();
            screen && screen->debugInputDialog->IsActiveSelf()) {
            screen->debugInputDialogInputField->SetText(InputFor(name));
            screen->debugInputDialogCofirmBtn->Press();
        }
        game.Frame(2);
        if (MenuManager::PeekMenuStack() != home || kFollowedByRestart.contains(name))
            game.Run(1);
        // The errors are taken before the way back, so that those of a restart are not blamed on
        // this cheat.
        const std::vector<std::string> errors = game.TakeErrors();
        // Without a team the hub cannot claim what it was about to present.
        if (!name.starts_with("Error500") && name != "DeleteInstall") {
            EXPECT_THAT(errors, testing::IsEmpty());
            EXPECT_FALSE(MenuManager::PeekMenuStack() != home && game.Sees("Connection Lost"));
        }

        if (kFollowedByRestart.contains(name))
            StartAgain();
        else if (MenuManager::PeekMenuStack() != home)
            GoHome();
    }

    // Waits for the loading screens to leave the stack before the menus are restarted. If one is
    // still there when the wait runs out, the whole game is restarted instead.
    void GoHome()
    {
        const auto isWaiting = [](Ref<Menu> menu) { return static_cast<bool>(menu.As<LoadingScreen>()); };
        if (!game.RunUntil([&] { return std::ranges::none_of(MenuManager::Stack(), isWaiting); }, 2))
            return StartAgain();
        BootFlow::RestartMenuSystem();
    }

    void StartAgain()
    {
        game.Restart();
        // Does nothing if the boot went through; a player who is new again plays the three matches
        // once more.
        Arrive();
        EXPECT_TRUE(BootFlow::BootComplete);
    }

    Tester game;
};

// A restart makes the pages anew, so they are found by their places.
std::vector<CheatEntry> EntriesOf(size_t page)
{
    return CheatUi::Instance()->cheats[page]->Entries();
}

TEST_P(EveryCheat, OfThePagesLeavesAGameThatStarts)
{
    // Page count and entries are asked for anew in each round, because Try may have restarted the
    // game and with it replaced the pages.
    for (size_t page = 0; page < CheatUi::Instance()->cheats.size(); ++page) {
        for (size_t index = 0; index < EntriesOf(page).size(); ++index) {
            // A copy, which stays valid when the cheat itself causes the pages to be rebuilt.
            const CheatEntry entry = EntriesOf(page)[index];
            Try(entry.name, [&] {
                if (entry.name == "TestOpenCardPack" || entry.name == "DebugMatchTeamID")
                    DebugScreen::Show();
                Use(entry);
            });
        }
    }
    StartAgain();
}

TEST_P(EveryCheat, OfTheMatchPageWorksInAMatch)
{
    // The entries are fetched once and serve for all the matches below.
    std::vector<CheatEntry> entries = Resources::Find<Cheat>("MatchCheats")->Entries();
    // Entries whose names end in "Match", such as WinMatch, finish the match. Each gets a match of
    // its own, in which all the others are used first.
    const auto endsMatch = [](const CheatEntry& entry) { return entry.name.ends_with("Match"); };
    for (const CheatEntry& ending : entries | std::views::filter(endsMatch)) {
        game.Start();
        game.AwaitRelease();
        for (const CheatEntry& entry : entries)
            if (!endsMatch(entry))
                Use(entry);
        game.Pitch({ScoreTypes::SINGLE});
        Use(ending);
        ASSERT_TRUE(game.RunUntil([&] { return !game.match; }));
        // WinMatch is the one ending that counts as a victory; any other must give a defeat.
        EXPECT_EQ(game.After().victory(), ending.name == "WinMatch");
        game.Run(1);
    }
    StartAgain();
}

TEST_P(EveryCheat, OfTheCatalogueLeavesAGameThatStarts)
{
    for (const DebugButtonFunctions::Operation& operation : DebugButtonFunctions::Catalogue()) {
        // The previous use may have closed the debug screen. The second check is needed because an
        // empty stack and a missing screen would compare as equal.
        if (MenuManager::PeekMenuStack() != DebugScreen::Instance() || !DebugScreen::Instance())
            DebugScreen::Show();
        Try(operation.name, [&] { Tester::Control(operation.name)->GetComponent<Button>()->Press(); });
    }
}

// The prefix is empty and the lambda supplies the suffix, so a test is called
// EveryCheat.OfThePagesLeavesAGameThatStarts/New, for example.
INSTANTIATE_TEST_SUITE_P(, EveryCheat, testing::Values(Player::New, Player::Rich),
                         [](const auto& info) { return info.param == Player::New ? "New" : "Rich"; });

} // namespace
