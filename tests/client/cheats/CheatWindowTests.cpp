#include "client/cheats/overlays/DebugForceDoorAbilityButton.h"
#include "client/cheats/overlays/DebugOverlays.h"
#include "client/cheats/window/CheatTabs.h"
#include "client/match/engine/field/Door.h"
#include "client/match/presentation/modes/boss/BossHuntHud.h"
#include "client/pvp/matchmaking/MatchmakingScreen.h"
#include "client/pvp/session/PvpClient.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "engine/core/RectTransform.h"
#include "engine/device/InputScript.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "tests/client/cheats/Tester.h"
#include "tests/support/BossHunts.h"

#include <gmock/gmock.h>

using namespace Vantor::ScorcherCheats;
using testing::ElementsAre;

namespace {

struct Page : Cheat, ICheatUiRefresher {
    std::vector<CheatEntry> Entries() override { return ++builds, entries; }

    std::vector<CheatEntry> entries;
    int builds = 0;
};

template<class T>
CheatValue<T> Bound(T& value)
{
    return {[&value] { return value; }, [&value](const T& written) { value = written; }};
}

// The shipped window with pages of the test's own.
class CheatWindow : public testing::Test {
protected:
    Ref<Page> AddPage(std::string name, std::vector<CheatEntry> entries)
    {
        const Ref<Page> page = CreateAsset<Page>();
        page->SetName(name + "Cheats");
        page->entries = std::move(entries);
        m_pages.push_back(page);
        return page;
    }

    void Open()
    {
        CheatUi::Instance()->Owner()->DestroyNow();
        window = Instantiate(Resources::Find<CheatUi>("CheatUi"));
        window->cheats = m_pages;
        window->lookupTable = {{"Money", Resources::Find<Sprite>("coin")}};
        window->spacing = 15;
        window->cellWidth = 415;
        game.Frame();
        game.PressKey();
    }

    template<class T>
    static Ref<T> PartOf(std::string_view caption)
    {
        return Tester::Control(caption)->GetComponentInChildren<T>();
    }

    Tester game;
    Ref<CheatUi> window;

private:
    std::vector<Ref<Cheat>> m_pages;
};

TEST(CheatKey, OpensAndClosesTheWindowInTheMenusAndInAMatch)
{
    Tester game;
    for (const bool isInMatch : {false, true}) {
        if (isInMatch)
            game.Start();
        game.Run(1);
        for (const bool isOpen : {true, false, true, false}) {
            game.PressKey();
            EXPECT_EQ(game.CanTap("Currency Cheats"), isOpen);
            EXPECT_EQ(game.CanTap("Debug Screen"), isOpen && !isInMatch);
        }
    }
    game.Tap("#debugScreenButton");
    game.Tap("Developer Cheats");
    game.See("Reboot");
    EXPECT_FALSE(game.Sees("Join Clan")) << "It needs the menus";
}

TEST(CheatKey, FindsNothingInThePlayersConfiguration)
{
    Tester game(Player::Calm, "Local");
    const auto expectNothing = [&] {
        game.PressKey();
        EXPECT_FALSE(CheatUi::Instance() || DebugFPSDisplayer::Instance() || DebugScreen::Instance());
        for (const char* label : {"#debugButton", "#debugScreenButton", "Win", "FPS"})
            EXPECT_FALSE(game.CanTap(label)) << label;
        EXPECT_FALSE(game.Sees("Hit Door Size"));
    };
    expectNothing();
    game.Start();
    game.AwaitRelease();
    expectNothing();
}

TEST_F(CheatWindow, FillsTwoColumnsInTheOrderOfDeclaration)
{
    std::vector<CheatEntry> entries{
        {"A", [] {}},
        {"B", [] {}},
        {"Hidden", [] {}, {.Enabled = false}},
        {"C", [] {}},
        {"Wide", [] {}, {.DoubleWide = true}},
        CheatEntry("D", [] {}).Below({.Height = 40, .Header = "TheRest"}),
    };
    AddPage("Grid", entries);
    Open();

    std::vector<std::string> placed;
    for (const Ref<SceneObject>& control : window->cheatContent->Owner()->Children()) {
        const RectTransform& rect = *control->GetRectTransform();
        placed.push_back(Format("{0} {1} {2} {3}", control->GetComponent<CheatControll>()->label->GetText(),
                                rect.AnchoredPosition().x, -rect.AnchoredPosition().y + 0, rect.Size().x));
    }
    EXPECT_THAT(placed, ElementsAre("A 15 0 415", "B 445 0 415", "C 15 111 415", "Wide 15 222 845",
                                    "The Rest 15 333 845", "D 15 388 415"));
    EXPECT_EQ(window->cheatContent->Size().y, 499);
}

TEST_F(CheatWindow, GivesEachValueItsControlAndWritesItBack)
{
    bool isOn = true;
    int choice = 2, steps = 3, count = 12;
    float speed = 2.5f;
    CheatImage picture{1};
    const CheatValue<CheatImage> icon{[&] { return picture; },
                                      [&](const CheatImage& chosen) {
                                          picture = {chosen.index,
                                                     Resources::Find<Sprite>(chosen.index ? "coin" : "gem")};
                                      }};
    const std::vector<std::string> names{"First", "Second", "TheThird"};
    AddPage("Value", {
                         {"Switch", Bound(isOn)},
                         {"Choice", Bound(choice), {}, {.StringArrayProperty = names, .MinValue = 0, .MaxValue = 2}},
                         {"Steps", Bound(steps), {}, {.MinValue = 0, .MaxValue = 8}},
                         {"Count", Bound(count), {}, {.MaxValue = 8}},
                         {"Speed", Bound(speed)},
                         {"Icon", icon, {}, {.StringArrayProperty = names}},
                     });
    Open();
    for (const char* text : {"The Third", "12", "2.5", "Second"})
        game.See(text);
    const Ref<Image> shown = PartOf<CheatComboBoxImage>("Icon")->image;
    EXPECT_EQ(shown->GetSprite()->Name(), "coin");

    game.Tap("#toggle");
    game.Tap("The Third");
    game.Tap("First");
    PartOf<Slider>("Steps")->SetValue(6.7f);
    PartOf<DropDown>("Icon")->SetValue(0);
    game.Enter("Speed", "-0.5");
    game.Enter("Count", "40");
    EXPECT_EQ(std::tuple(isOn, choice, steps, count, speed), std::tuple(false, 0, 7, 40, -0.5f));
    EXPECT_EQ(shown->GetSprite()->Name(), "gem");

    game.Enter("Count", "-");
    EXPECT_EQ(count, 40);
    EXPECT_EQ(game.TakeErrors().size(), 1);
}

TEST_F(CheatWindow, ShowsWhatAnActionAnswers)
{
    const auto answer = [] { return std::string("SomeAnswer"); };
    AddPage("Action", {{"Rename", answer, {}, {.UpdateLabel = true, .SpriteID = "Money"}},
                       {"Report", answer, {}, {.ShowText = true}}});
    AddPage("Text", {{"Report", answer, {}, {.ShowText = true}}});
    Open();
    EXPECT_TRUE(PartOf<CheatButton>("Rename")->image->IsActiveAndEnabled());
    game.Tap("Rename");
    game.See("Some Answer");
    game.Tap("Report");
    game.See("SomeAnswer");
    game.Tap("Close");
    game.See("Rename");

    game.Tap("Text Cheats");
    game.See("SomeAnswer");
}

TEST_F(CheatWindow, SkipsDisabledPagesAndRebuildsOnlyTheCurrentOne)
{
    const Ref<Page> first = AddPage("First", {{"One", [] {}}});
    AddPage("Second", {{"Two", [] {}}})->Enabled = false;
    const Ref<Page> third = AddPage("Third", {{"Three", [] {}}});
    Open();
    EXPECT_EQ(window->tabsContainer->TabCount(), 2);

    game.Tap("Third Cheats");
    game.See("Three");
    game.Tap("Third Cheats");
    first->NeedsRefresh(first);
    EXPECT_EQ(std::pair(first->builds, third->builds), std::pair(1, 1));
    third->NeedsRefresh(third);
    EXPECT_EQ(third->builds, 2);
}

TEST(CheatUi, TakesTheBackKeyAndMakesWayForWhatAnEntryOpens)
{
    Tester game;
    game.PressKey();
    game.Tap("Debug Screen");
    game.PressKey();
    game.PressBack();
    game.See("Actions");

    game.PressKey();
    game.Tap("Print Time");
    game.See("UTC");
    game.Tap("#okButton");
    game.Tap("Ability Proc");
    game.See("Proc at 0%");
}

TEST(DebugOverlays, DescribeTheAtBatAndStayOutOfScreenshots)
{
    Tester game;
    game.Start();
    game.AwaitRelease();
    for (const char* text : {"Hit Door Size", "BEGINNER", "Fastball", "fps"})
        EXPECT_TRUE(game.Sees(text)) << text;
    game.Tap("FPS");
    game.SeeNo("Hit Door Size");
    game.Tap("FPS");

    for (const bool areShown : {false, true}) {
        game.PressKey();
        game.Tap("Screenshot Mode");
        game.PressKey();
        EXPECT_EQ(game.Sees("Hit Door Size"), areShown);
        EXPECT_EQ(game.Sees("fps"), areShown);
    }
    game.Tap("Win");
    game.See("Victory!");
}

TEST(DebugOverlays, DescribeAnOnlineMatchAndItsSearch)
{
    Tester game;
    game.Start();
    game.AwaitRelease();
    Tester::Before().debugOnlinePvpMatch = true;
    PvpClient::Instance()->Disconnect(DisconnectReasons::Timeout);
    for (const char* text : {"Vireo----", "- Timeout", "- AttackerReady: n/a"})
        game.See(text);
    game.Tap("FPS");
    game.Tap("FPS");
    game.See("ClientStatus: Disconnected");
    Tester::Before().debugOnlinePvpMatch = false;
    game.Tap("Win");
    game.See("Victory!");

    MatchmakingScreen::Show(1, GameServer::OpsTuningType::Invalid, true);
    game.See("Not Using Vireo");
    Tester::Before().debugOnlinePvpMatch = true;
    game.See("Vireo MM Status");
}

TEST(DebugForceDoorAbilityButton, PutsItsAbilityOnADoor)
{
    Tester game(Player::Rich);
    EnterHunt(game, GameServer::OpsTuningType::BossHunt);
    const Ref<BossHuntField> field = StartHuntMatch(game);
    const auto abilities = [&] {
        return std::ranges::count_if(game.match->Field->fieldDoors,
                                     [](Ref<Door> door) { return door->doorState.scoreType == ScoreTypes::ABILITY; });
    };
    const auto before = abilities();
    const auto buttons = field->GetHud()->Owner()->GetComponentsInChildren<DebugForceDoorAbilityButton>();
    ASSERT_FALSE(buttons.empty());
    ASSERT_TRUE(game.RunUntil([&] {
        buttons.front()->GetComponent<Button>()->Press();
        return abilities() == before + 1;
    }));
}

TEST(SmokeTestTapUI, WritesOnceWhereATapReachesItsButton)
{
    Tester game(Player::New, "Local");
    game.Run(1);
    std::vector<std::string> lines;
    for (const LogEntry& entry : game.LogEntries())
        if (entry.text.starts_with("[smoke]"))
            lines.push_back(entry.text);
    ASSERT_EQ(lines.size(), 1);

    Vector2 place;
    ASSERT_EQ(std::sscanf(lines.front().c_str(), "[smoke] continue (%f, %f)", &place.x, &place.y), 2);
    game.Play(InputScript().Tap({place.x * 1080, (1 - place.y) * 1920}));
    game.See("New Team");
}

} // namespace
