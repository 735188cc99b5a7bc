/*
 * Checks the stack of screens and popups: its order, which of them show, and which lifecycle steps
 * each receives. The test menus append their steps to one shared list, and TakeSteps empties it,
 * so each comparison covers what happened since the list was last taken. ScreenStack builds a
 * scene whose start menu is Home, and Screens describes the stack as text from the top down.
 * Further tests cover reboots, queued actions and the touch blocker.
 */
#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/GameMenuWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/assets/Templates.h"
#include "engine/base/Error.h"
#include "engine/controls/ClosesOnBack.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Canvas.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using engine::Ref;

// Global because the menus are created from templates and have no way to reach the fixture.
std::vector<std::string> s_steps;

std::vector<std::string> TakeSteps()
{
    return std::exchange(s_steps, {});
}

// The step is noted after the base class has done its work. Steps that the base passes on to
// widgets are therefore listed first, as in "Shelf close" before "Notice close".
template<class Base>
class Recording : public Base {
    void OnFirstOpen() override { Base::OnFirstOpen(), Note("first"); }
    void OnOpen() override { Base::OnOpen(), Note("open"); }
    void OnRefresh() override { Base::OnRefresh(), Note("refresh"); }
    void OnClose() override { Base::OnClose(), Note("close"); }
    void Note(const char* step) const { s_steps.push_back(this->Name() + " " + step); }
};

class Home : public Recording<GameMenu<Home>> {
    BOOST_DESCRIBE_CLASS(Home, (GameMenuBase), (), (), ())
};

class Shop : public Recording<GameMenu<Shop>> {
    BOOST_DESCRIBE_CLASS(Shop, (GameMenuBase), (), (), ())
};

class Offer : public Recording<GamePopup<Offer>> {
    void OnApplicationPaused(bool) override { s_steps.push_back("Offer paused"); }
    BOOST_DESCRIBE_CLASS(Offer, (GamePopupBase), (), (), ())
};

class Notice : public Recording<GamePopup<Notice>> {
    BOOST_DESCRIBE_CLASS(Notice, (GamePopupBase), (), (), ())
};

class Shelf : public Recording<GameMenuWidget> {
    BOOST_DESCRIBE_CLASS(Shelf, (GameMenuWidget), (), (), ())
};

// It is neither registered nor given a template, so showing it has to fail.
class Undrawn : public SimpleMenu<Undrawn> {};

REGISTER_CLASS(Home);
REGISTER_CLASS(Shop);
REGISTER_CLASS(Offer);
REGISTER_CLASS(Notice);
REGISTER_CLASS(Shelf);

// The popup templates lie in different subfolders but are found by the class name alone. The steps
// of the setup are dropped at the end, so a test starts with Home open and an empty list.
struct ScreenStack : Test {
    ScreenStack()
    {
        stage.WriteContent("resources/Shop.template", R"({"Shop": {}})");
        stage.WriteContent("resources/a/Offer.template", R"({"Offer": {}})");
        stage.WriteContent("resources/b/Notice.template",
                           R"({"Notice": {}, "children": [{"id": "Shelf", "Shelf": {}, "active": false}]})");
        LoadScene();
        EventManager::Raise(GameEvents::BootCompleteEvent());
        TakeSteps();
    }

    // Stands for a change of scene: the old menus are destroyed, while what the classes hold
    // statically carries over. Several tests depend on that difference.
    void LoadScene()
    {
        if (menus)
            menus->DestroyNow();
        menus = Instantiate(Templates::Parse(R"({"MenuManager": {}, "children": [
            {"id": "Home", "Home": {"ClearNavigationStack": true}},
            {"id": "touchBlocker", "Button": {}},
            {"id": "rebootLoadingScreen", "active": false}]})"));
        stage.Frame();
    }

    // From the top: "Offer 100", and a screen that does not show in brackets.
    static std::vector<std::string> Screens()
    {
        std::vector<std::string> screens;
        for (const Ref<Menu>& menu : MenuManager::Stack()) {
            const std::string text = menu->Name() + " " + std::to_string(menu->GetCanvas()->SortOrder());
            // A menu can be on the stack without showing, for example when a full screen covers
            // it. The brackets make that visible in the comparisons.
            screens.push_back(MenuManager::IsActive(menu) ? text : "(" + text + ")");
        }
        return screens;
    }

    Stage stage;
    Ref<SceneObject> menus;
};

TEST_F(ScreenStack, ACoveredScreenIsClosedAndComesBackRefreshed)
{
    Shop::Show();
    Offer::Show();
    // Showing an open popup again refreshes it and does not stack it twice.
    Offer::Show();
    // Screens count up from 10 and popups from 100. A full screen closes the one below it, while a
    // popup leaves it active.
    EXPECT_THAT(Screens(), ElementsAre("Offer 100", "Shop 11", "(Home 10)"));
    EXPECT_THAT(TakeSteps(),
                ElementsAre("Home close", "Shop first", "Shop open", "Offer first", "Offer open", "Offer refresh"));
    EventManager::Raise(GameEvents::ApplicationPaused(true, 0));
    EXPECT_THAT(TakeSteps(), ElementsAre("Offer paused"));

    // Two presses close the popup and the shop. The third finds only Home, which stays. An
    // uncovered screen gets a refresh, not another open.
    for (int presses = 0; presses < 3; ++presses)
        stage.PressBack();
    EXPECT_THAT(Screens(), ElementsAre("Home 10"));
    EXPECT_THAT(TakeSteps(), ElementsAre("Offer close", "Shop refresh", "Shop close", "Home refresh"));
}

TEST_F(ScreenStack, TheStartMenuClearsTheStackAlsoFromUnderItsOwnPopup)
{
    Offer::Show();
    // Home is already on the stack below the popup. Its ClearNavigationStack flag must remove what
    // lies above it and not add a second Home.
    Home::Show();
    EXPECT_THAT(Screens(), ElementsAre("Home 10"));
    EXPECT_FALSE(MenuManager::IsActive(Offer::Instance()));
}

TEST_F(ScreenStack, ADiscardedScreenStillCountsForTheOrder)
{
    // GetInstance creates the popup without showing it, so the flag can be set before it reaches
    // the stack.
    Offer::GetInstance()->DiscardFromNavigationStack = true;
    Offer::Show();
    Notice::Show();
    // The discarded popup is no longer listed, but its order of 100 still counts, so the next
    // popup gets 101 and lies above it.
    EXPECT_THAT(Screens(), ElementsAre("Notice 101", "Home 10"));
}

TEST_F(ScreenStack, AScreenThatIsClosedUnderADialogDoesNotComeBack)
{
    Offer::Show();
    Notice::Show();
    // Hiding a popup that is not on top leaves it in place for now. It goes together with the one
    // above, so the steps below contain "Offer close" but no "Offer refresh".
    Offer::Hide();
    EXPECT_THAT(Screens(), ElementsAre("Notice 101", "Offer 100", "Home 10"));

    TakeSteps();
    Notice::Hide();
    EXPECT_THAT(Screens(), ElementsAre("Home 10"));
    EXPECT_THAT(TakeSteps(), ElementsAre("Shelf close", "Notice close", "Offer close", "Home refresh"));
}

TEST_F(ScreenStack, AScreenIsKeptRunningOrDestroyedAsItsFlagsSay)
{
    Home::Instance()->AlwaysActiveSelf = true;
    const Ref<Shop> first = Shop::Open();
    // The flag keeps the object of the covered screen running, although the manager still counts
    // it as not active and Screens puts it in brackets.
    EXPECT_TRUE(Home::Instance()->IsActiveAndEnabled());
    EXPECT_THAT(Screens(), ElementsAre("Shop 11", "(Home 10)"));

    first->DestroyWhenClosed = true;
    Shop::Hide();
    EXPECT_THAT(Screens(), ElementsAre("Home 10"));
    // Shown again before the frame has passed, the shop must come from a new instance and not from
    // the one about to be destroyed.
    Shop::Show();
    stage.Frame();
    EXPECT_FALSE(first);
    EXPECT_THAT(Screens(), ElementsAre("Shop 11", "(Home 10)"));
}

TEST_F(ScreenStack, GoingBackClosesWhatLiesOverAScreenBeforeTheScreen)
{
    Shop::Show();
    for (const char* name : {"list", "question"}) {
        const Ref<SceneObject> part = SceneObject::Create(name, Shop::Instance()->Owner());
        // The part added last is closed first. Each handler hides its own part, which lets the
        // next press reach the one before it, and the third press closes the shop itself.
        part->AddComponent<ClosesOnBack>()->onBack.Add([part] {
            s_steps.push_back("no more " + part->Name());
            part->SetActive(false);
        });
    }
    TakeSteps();
    for (int press = 0; press < 3; ++press)
        MenuManager::CloseTopMenu();
    EXPECT_THAT(TakeSteps(), ElementsAre("no more question", "no more list", "Shop close", "Home refresh"));
}

TEST_F(ScreenStack, MistakesAreNamedAndLeaveTheStackAlone)
{
    EXPECT_THAT([] { Undrawn::Show(); }, ThrowsMessage<MissingReferenceError>(HasSubstr("Undrawn")));
    // Hide reports an error when there is no instance, and also when the instance is not on top.
    // CloseIfOpen is silent in both cases, so these calls log two errors, and the second copy
    // below adds a third.
    Shop::Hide();
    Shop::CloseIfOpen();
    Shop::GetInstance();
    Shop::CloseIfOpen();
    Shop::Hide();
    MenuManager::Instance()->CreateInstance("Shop");
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("Trying to close menu Shop but Instance is null",
                                                "Shop cannot be popped because it is not on top of stack. Stack=Home",
                                                "Attempting to instantiate multiple copies of Singleton 'Shop'"));
    EXPECT_THAT(Screens(), ElementsAre("Home 10"));
}

TEST_F(ScreenStack, TheStartMenuWaitsForABootButNotAfterAMatchAndASilentRebootKeepsTheScreens)
{
    // No boot event is raised here. The boot from the setup is remembered across scenes, so Home
    // opens at once, as it should after a match.
    LoadScene();
    EXPECT_THAT(Screens(), ElementsAre("Home 10"));

    Shop::Show();
    // In a silent reboot the finished boot only hides the loading screen. Home does not open and
    // clear the stack, so the shop stays.
    MenuManager::ShowRebootLoadingScreen(true);
    EventManager::Raise(GameEvents::BootCompleteEvent());
    EXPECT_THAT(Screens(), ElementsAre("Shop 11", "(Home 10)"));
    EXPECT_FALSE(menus->FindChild("rebootLoadingScreen")->IsActiveSelf());

    // A full reboot forgets the earlier boot, so the new scene stays empty until the next boot
    // event.
    MenuManager::GameReboot();
    LoadScene();
    EXPECT_THAT(Screens(), IsEmpty());
}

TEST_F(ScreenStack, HiddenWidgetsTakeTheStepsOfTheirScreenUntilTheyAreDestroyed)
{
    Notice::Show();
    Notice::Show();
    // The widget is inactive all along and has still received the earlier steps. Once destroyed it
    // must no longer be called, so the list has no "Shelf close".
    Notice::Instance()->Owner()->Child(0)->DestroyNow();
    Notice::Hide();
    EXPECT_THAT(TakeSteps(), ElementsAre("Shelf first", "Notice first", "Shelf open", "Notice open", "Shelf refresh",
                                         "Notice refresh", "Notice close", "Home refresh"));
}

TEST_F(ScreenStack, APopupEndsTheScreensOwnQueueAndTheWorkOfOthersWaits)
{
    std::string done;
    // The last argument separates work queued by others (true) from the screen's own (false). The
    // popup opened by the first action ends Home's own queue, so "own" never runs, while "foreign"
    // waits until the popup has gone.
    Home::QueueShowAction([] { Offer::Show(); }, false);
    Home::QueueShowAction([&] { done += "foreign"; }, true);
    Home::QueueShowAction([&] { done += "own"; }, false);
    Home::Show();
    stage.Frame(3);
    Offer::Hide();
    // Hiding the popup does not run the waiting action at once; that happens in the following
    // frames.
    EXPECT_EQ(done, "");
    stage.Frame(2);
    EXPECT_EQ(done, "foreign");
}

TEST_F(ScreenStack, AQueuedActionThatFailsDoesNotKeepTheNextFromRunning)
{
    bool isDone = false;
    // The exception is logged and the queue goes on. The error list must hold this one entry.
    Home::QueueShowAction([] { throw Error("no such offer"); }, false);
    Home::QueueShowAction([&] { isDone = true; }, false);
    Home::Show();
    stage.Frame(2);
    EXPECT_TRUE(isDone);
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("no such offer")));
}

TEST_F(ScreenStack, TheWorkOfOthersOutlivesAMatchAndRunsOnce)
{
    std::string done;
    Shop::Show();
    Home::QueueShowAction([&] { done += "foreign"; }, true);
    Home::QueueShowAction([&] { done += "own"; }, false);
    // Loading the scene drops the screen's own queued work but keeps that of others. The second
    // load below shows that the kept action was removed after it ran.
    LoadScene();
    stage.Frame(2);
    EXPECT_EQ(done, "foreign");
    LoadScene();
    stage.Frame(2);
    EXPECT_EQ(done, "foreign");
}

TEST_F(ScreenStack, ABlockerThatWaitsForATapOutlastsAnEarlierMoment)
{
    const Ref<SceneObject> blocker = menus->FindChild("touchBlocker");
    // Called with true, the blocker goes away by itself and is gone within 0.3 seconds.
    MenuManager::EnableTouchBlocker(true);
    EXPECT_TRUE(blocker->IsActiveSelf());
    stage.Run(0.3);
    EXPECT_FALSE(blocker->IsActiveSelf());

    int taps = 0;
    // The different amounts tell which callback ran: 1 means only the later one, 100 only the
    // earlier and 101 both.
    MenuManager::EnableTouchBlocker(true, [&] { taps += 100; });
    MenuManager::EnableTouchBlocker(false, [&] { ++taps; });
    // One second is well past the end of the first, timed call, which must not switch off the
    // blocker that now waits for a tap.
    stage.Run(1);
    blocker->GetComponent<Button>()->Press();
    EXPECT_EQ(taps, 1);

    MenuManager::DisableTouchBlocker();
    // The earlier callback must be forgotten by now. If it were still set, this press would raise
    // the count to 2.
    MenuManager::EnableTouchBlocker(true);
    blocker->GetComponent<Button>()->Press();
    EXPECT_EQ(taps, 1) << "a tap that is only swallowed";
}

} // namespace
