/*
 * Plays the shared question dialog, loading screen, toasts, error overlay and touch blocker
 * against a simulated stage. The Dialogs fixture builds a canvas with a MenuManager, and the
 * callbacks made by Note append to one list, so comparing that list shows which actions ran, how
 * often and in what order. An empty MenuManager stack at the end shows that no dialog was left
 * behind or came back. Stage time moves as the tests run it, which lets them act in the middle of
 * a closing animation.
 */
#include "client/common/BuildConfig.h"
#include "client/spare/SmallControls.h"
#include "client/ui/framework/ErrorPopupScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/InGameNotification.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/TouchBlocker.h"
#include "engine/assets/Templates.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/InputScript.h"
#include "engine/onlooker/Onlooker.h"
#include "tests/support/Sounds.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using engine::Ref;

// A screen with no behaviour of its own. Tests open it to cover a dialog or the loading screen.
class FullScreen : public GameMenu<FullScreen> {
    BOOST_DESCRIBE_CLASS(FullScreen, (GameMenuBase), (), (), ())
};

REGISTER_CLASS(FullScreen);

// The scene starts with the error overlay and FullScreen inactive, so the stack is empty until a
// test opens something. The members are initialised before the constructor body runs, so the stage
// already exists when the template is instantiated.
struct Dialogs : Test {
    explicit Dialogs(const char* buildConfig = "Local")
    {
        BuildConfig::Init(buildConfig);
        stage.Add<EventSystem>();
        Instantiate(Templates::Parse(R"({"look": "Canvas", "MenuManager": {}, "children": [
            {"template": "ErrorPopupScreen", "active": false}, {"id": "FullScreen", "FullScreen": {}, "active": false},
            {"template": "InGameNotification"}]})"));
    }

    // The answer is copied into the callback, but the fixture is captured by pointer, so a
    // callback must not run after its test has ended.
    Callback<> Note(std::string answer)
    {
        return [this, answer] { answers.push_back(answer); };
    }

    // The time before the tap lets a dialog that was just opened become ready for input, and the
    // time after it lets the dialog finish closing before the next step.
    void Answer(std::string_view label)
    {
        stage.Run(0.3);
        stage.Tap(label);
        stage.Run(0.3);
    }

    Stage stage{Stage::Content::Shipped};
    std::vector<std::string> answers;
};

// The same scene under the "Development" configuration, in which logged errors open the overlay.
// Under "Local" they leave the stack empty.
struct DialogsOfDevelopers : Dialogs {
    DialogsOfDevelopers()
        : Dialogs("Development")
    {}
};

TEST_F(Dialogs, EachButtonRunsItsOwnActionAndTheBackKeyNone)
{
    // The third round closes the dialog by its corner button and must add nothing, so the three
    // rounds leave just "a" and "b".
    for (const char* label : {"Left", "Right", "#closeButton"}) {
        GenericPopupScreen::DoubleOptionDialog("Title", "Which?", "Left", "Right", Note("a"), Note("b"), true, {});
        Answer(label);
    }
    GenericPopupScreen::OkCancelDialog("GENERIC_INFO", "Sure?", Note("ok"), Note("cancel"));
    // The title was passed as a key, and what must appear is the text that belongs to it.
    stage.See("Heads Up");
    EXPECT_FALSE(stage.CanTap("#closeButton"));
    Answer("Cancel");

    GenericPopupScreen::Show("", "Sure?", true, true);
    // The cancel action is set after the dialog is shown, and the close button must still run it.
    GenericPopupScreen::SetOnCancelAction(Note("cancel by closing"));
    Answer("#closeButton");
    GenericPopupScreen::DoubleConfirmationDialog("", "Sure?", Note("ok"), false);
    // The back key closes the dialog without running its action, so "ok" must be missing from the
    // list although the stack ends up empty.
    stage.PressBack();
    stage.Run(1);

    EXPECT_THAT(answers, ElementsAre("a", "b", "cancel", "cancel by closing"));
    EXPECT_THAT(MenuManager::Stack(), IsEmpty());
}

TEST_F(Dialogs, ASecondTapNeitherActsTwiceNorAnswersTheNextQuestion)
{
    // This answer opens the next question from inside the callback of the first, while the first
    // dialog is still handling its tap.
    const auto askAgain = [&] {
        answers.push_back("first");
        GenericPopupScreen::OkCancelDialog("", "Really?", Note("second"), {});
    };
    GenericPopupScreen::OkCancelDialog("", "Buy?", askAgain, Note("cancel"));
    stage.Run(1);
    // The position is taken once, when the dialog has settled. The later taps hit the same spot
    // whatever is shown there by then.
    const Vector2 ok = Onlooker().FindControl("#okButton").value();
    // The second tap follows at once and must not confirm again. The third comes 0.15 seconds
    // later, when the next question has only just been asked, and must not answer it.
    stage.Play(InputScript().Tap(ok).Tap(ok).Wait(0.15).Tap(ok).Wait(1));
    EXPECT_THAT(answers, ElementsAre("first"));
    EXPECT_TRUE(stage.Sees("Really?"));
}

TEST_F(Dialogs, AMessageThatComesWhileTheLastOneShrinksStaysAndTheAnswerCounts)
{
    GenericPopupScreen::OkCancelDialog("", "Buy?", Note("buy"), {});
    // Confirming directly lets no stage time pass, so the next message is requested while the
    // first is still closing. The end of that closing must not take the new message away.
    GenericPopupScreen::Dialog()->Confirm();
    GenericPopupScreen::OkCancelDialog("", "Connection lost", Note("reboot"), {});
    stage.Run(1);
    EXPECT_THAT(answers, ElementsAre("buy"));
    EXPECT_TRUE(stage.Sees("Connection lost"));
}

TEST_F(Dialogs, AMessageUnderAnotherPopupDoesNotComeBackWithTheWordsOfTheNext)
{
    GenericPopupScreen::OkCancelDialog("", "Buy a boost?", Note("boost"), {});
    // The loading screen now lies over the first question, and the next question opens above both.
    // Once that is cancelled and the loading screen hidden, the stack must be empty: the first
    // question was given up when the dialog was used again.
    LoadingScreen::Show("Waiting", 100, {}, false);
    GenericPopupScreen::OkCancelDialog("", "Buy gems?", Note("gems"), {});
    Answer("Cancel");
    EXPECT_TRUE(LoadingScreen::IsShowing());
    LoadingScreen::Hide();
    stage.Run(1);
    EXPECT_THAT(MenuManager::Stack(), IsEmpty());
}

TEST_F(Dialogs, AnAnsweredMessageDoesNotStayWhenAScreenCoversItWhileItShrinks)
{
    GenericPopupScreen::OkCancelDialog("", "Buy?", Note("buy"), {});
    GenericPopupScreen::Dialog()->Confirm();
    // The screen covers the dialog before its closing animation has had any time. Closing the
    // screen must not bring back a question that was already answered.
    FullScreen::Open();
    stage.Run(1);
    FullScreen::Close();
    EXPECT_THAT(answers, ElementsAre("buy"));
    EXPECT_THAT(MenuManager::Stack(), IsEmpty());
}

TEST_F(Dialogs, TheSharedButtonsClick)
{
    LoadSounds();
    GenericPopupScreen::Show("", "Hello", false, true);
    Answer("Cancel");
    // A list of exactly one sound also proves that opening the dialog is silent and that the click
    // is not doubled.
    EXPECT_THAT(TakePlayedSounds(), ElementsAre("event:/Interface/ButtonGenMed"));
}

TEST_F(Dialogs, TheLoadingScreenIgnoresTheBackKeyAndItsTimerEndsWithIt)
{
    // Both timers would end at 3 seconds. Hiding the first must cancel it, or "early" would be
    // noted along with "done". The checks at 2.5 and 3.5 seconds lie on either side of the end.
    LoadingScreen::Show("Waiting", 3, Note("early"), false);
    LoadingScreen::Hide();
    LoadingScreen::Show("Waiting", 3, Note("done"), true);
    stage.PressBack();
    stage.Run(2.5);
    EXPECT_TRUE(LoadingScreen::IsShowing());
    stage.Run(1);
    EXPECT_FALSE(LoadingScreen::IsShowing());
    EXPECT_THAT(answers, ElementsAre("done"));
}

TEST_F(Dialogs, TheLoadingScreensTimerGoesOnUnderAScreenThatCoversIt)
{
    LoadingScreen::Show("Waiting", 3, Note("done"), false);
    FullScreen::Open();
    // Four seconds outlast the timer of three, so it has to finish while covered. It also takes
    // the loading screen off the stack, which is why nothing is left after the cover closes.
    stage.Run(4);
    EXPECT_THAT(answers, ElementsAre("done"));
    FullScreen::Close();
    EXPECT_THAT(MenuManager::Stack(), IsEmpty());
}

TEST_F(Dialogs, ToastsTakeTurns)
{
    InGameNotification::TryNotify("First");
    InGameNotification::TryNotify("Second");
    // The checks fall at 2 and 6 seconds, one within the turn of each toast. After 8 seconds the
    // second must go too.
    for (const char* text : {"First", "Second"}) {
        stage.Run(2);
        EXPECT_TRUE(stage.Sees(text)) << text;
        stage.Run(2);
    }
    stage.SeeNo("Second", 1);
}

TEST_F(Dialogs, PlayersNeverSeeTheErrorOverlay)
{
    ErrorPopupScreen::Show("Title", "Reported");
    Log::Error("Logged");
    stage.Run(1);
    EXPECT_THAT(MenuManager::Stack(), IsEmpty());
    // Takes out the error that the test logged on purpose.
    stage.TakeErrors();
}

TEST_F(DialogsOfDevelopers, ARepeatedErrorShowsOnceAndEveryExceptionInItsTurn)
{
    // Six log entries lead to three popups: the warnings open none, the equal errors share one,
    // and the two exceptions get one each.
    for (int times = 0; times < 2; ++times) {
        Log::Warning("Ignored");
        Log::Error("Logged");
        Log::Write(LogType::Exception, "Thrown");
    }
    for (const char* text : {"Logged", "Thrown", "Thrown"}) {
        stage.See(text, 1);
        Answer("OK");
    }
    EXPECT_THAT(MenuManager::Stack(), IsEmpty());
    stage.TakeErrors();
}

TEST_F(Dialogs, SmallControlsTellPressesApartAndGoBack)
{
    GenericPopupScreen::Show("", "Sure?", false, false);
    // The button is placed inside the popup, so that going back has a menu to close. One tap must
    // give a separate press and release and also empty the stack.
    const Ref<SceneObject> button = Instantiate(Templates::Parse(R"({"name": "back", "size": 200, "TouchArea": {},
        "Button": "OnButtonClick", "BottomBarBackButton": {}, "UIOnDownOnUpPressScript": {}})"),
                                                GenericPopupScreen::Instance()->Owner());
    button->GetComponent<UIOnDownOnUpPressScript>()->onClickDown.Add(Note("down"));
    button->GetComponent<UIOnDownOnUpPressScript>()->onClickUp.Add(Note("up"));
    Answer("#back");
    EXPECT_THAT(answers, ElementsAre("down", "up"));
    EXPECT_THAT(MenuManager::Stack(), IsEmpty());
}

TEST_F(Dialogs, DelayedInputLosesNoTap)
{
    stage.Add<DelayedInput>();
    GenericPopupScreen::OkCancelDialog("", "Buy?", Note("buy"), {});
    stage.Run(0.3);
    stage.Tap("OK");
    // Makes sure that the delayed module is really in use. Without this check the test could pass
    // on ordinary input.
    EXPECT_TRUE(EventSystem::Current()->GetComponent<DelayedStandaloneInputModule>());
    stage.Run(0.3);
    EXPECT_THAT(answers, ElementsAre("buy"));
}

TEST(TouchBlockers, BlockUntilTheLastLockIsGone)
{
    Stage stage;
    const Ref<TouchBlocker> blocker = stage.Add<TouchBlocker>();
    {
        TouchBlocker::LockReference first = blocker->Lock();
        const TouchBlocker::LockReference second = blocker->Lock();
        // Disposing the same lock twice must count once. If it counted twice, the second lock
        // would be cancelled as well and the blocker would already be inactive at the check below.
        first.Dispose();
        first.Dispose();
        EXPECT_TRUE(blocker->Owner()->IsActiveSelf());
    }
    // The second lock is released by its destructor at the end of the block, without a call to
    // Dispose.
    EXPECT_FALSE(blocker->Owner()->IsActiveSelf());
}

} // namespace
