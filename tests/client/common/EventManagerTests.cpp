/*
 * Follows events from Raise to the functions and methods that were added for them. Listeners
 * append a letter to a shared text, so the order and number of calls can be read off it. The later
 * tests cover a routine that waits for an event, which must take its listener away again, and the
 * loading event, whose copies share their progress.
 */
#include "client/common/EventManager.h"
#include "client/common/events/AppEvents.h"
#include "client/common/events/BootEvents.h"
#include "client/match/engine/MatchEvents.h"
#include "client/spare/WaitForEvent.h"
#include "engine/base/Error.h"
#include "engine/core/Component.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace EventManager {
namespace {

using namespace GameEvents;

struct Ping : BaseEvent {};
// Derived from Ping to show that an event reaches the listeners of its own class, not those of its
// base.
struct LoudPing : Ping {};

// Being Tracked lets the manager notice that a listener has been destroyed.
struct Listener : Tracked {
    Listener(std::string& calls, char letter)
        : calls(calls)
        , letter(letter)
    {}

    void Hear(const Ping&) { calls += letter; }
    void Notice() { calls += letter; }

    std::string& calls;
    char letter;
};

// The text stands before the listeners because they refer to it. One listener lives on the heap so
// that a case can destroy it in the middle of a raise.
struct Scenario {
    Stage stage;
    std::string calls;
    std::unique_ptr<Listener> b = std::make_unique<Listener>(calls, 'b');
    Listener c{calls, 'c'};
};

// The bar separates two raises. "ab|abc" means that a listener added during the first is heard
// from the second on, and "ab|a" that a removed one still hears the raise under way. A destroyed
// one is skipped at once, giving "a|a". An exception ends the raise, hence "a!", but keeps the
// listeners.
TEST(EventManager, ARaiseWalksTheListenersAsTheyWereWhenItBegan)
{
    const struct {
        const char* duringFirstRaise;
        void (*change)(Scenario&);
        const char* calls;
    } cases[] = {
        {"add", [](Scenario& s) { AddListener(&s.c, &Listener::Hear); }, "ab|abc"},
        {"add again", [](Scenario& s) { AddListener(s.b.get(), &Listener::Hear); }, "ab|ab"},
        {"remove", [](Scenario& s) { RemoveListener(s.b.get(), &Listener::Hear); }, "ab|a"},
        {"remove a stranger", [](Scenario& s) { RemoveListener(&s.c, &Listener::Hear); }, "ab|ab"},
        {"destroy the owner", [](Scenario& s) { s.b.reset(); }, "a|a"},
        {"raise again", [](Scenario&) { Raise(Ping()); }, "aabb|ab"},
        {"raise a derived class", [](Scenario&) { Raise(static_cast<const Ping&>(LoudPing())); }, "ab|ab"},
        {"throw", [](Scenario&) { throw Error("no"); }, "a!|ab"},
        {"reload", [](Scenario&) { Reload(); }, "ab|"},
    };
    for (const auto& [name, change, expected] : cases) {
        Scenario s;
        AddListener<Ping>([&, change = change] {
            s.calls += 'a';
            // True only for the very first call, so the change happens once. In "raise again" the
            // inner raise adds "ab" after the first "a", then the outer one goes on with "b":
            // "aabb".
            if (s.calls == "a")
                change(s);
        });
        AddListener(s.b.get(), &Listener::Hear);
        try {
            Raise(Ping());
        } catch (const Error&) {
            s.calls += '!';
        }
        s.calls += '|';
        Raise(Ping());
        EXPECT_EQ(s.calls, expected) << name;
    }
}

TEST(EventManager, AListenerRemovedByItsHandleCanBeAddedAgain)
{
    Scenario s;
    const EventListenerHandle handle = AddListener<Ping>(&s.c, &Listener::Notice);
    AddListener<LoudPing>(&s.c, &Listener::Notice);
    // Adding the same method twice gives the same handle and one entry, so a single Remove is
    // enough.
    EXPECT_EQ(AddListener<Ping>(&s.c, &Listener::Notice), handle);
    handle.Remove();
    Raise(Ping());
    EXPECT_EQ(s.calls, "");

    AddListener<Ping>(&s.c, &Listener::Notice);
    Raise(Ping());
    Raise(LoudPing());
    // One letter comes from the Ping listener added again, the other from the LoudPing listener,
    // which the handle did not touch.
    EXPECT_EQ(s.calls, "cc");
}

void NoteCurrency(const SetDynamicHeaderCurrencyEvent& event, Tracked* target)
{
    static_cast<Listener*>(target)->calls += event.currencyType;
}

TEST(EventManager, AFunctionHearsTheEventAndItsTargetOnce)
{
    Scenario s;
    AddListener(&NoteCurrency);
    AddListener(&NoteCurrency);
    // The number 26 is turned into the text "Energy". It appears once although the function was
    // added twice, and "Regular" comes after the removal.
    Raise(SetDynamicHeaderCurrencyEvent(GameServer::CurrencyType(26)), &s.c);
    RemoveListener(&NoteCurrency);
    Raise(SetDynamicHeaderCurrencyEvent("Regular"), &s.c);
    EXPECT_EQ(s.calls, "Energy");
}

TEST(WaitForEvent, EndsInTheStepAfterTheAcceptedEvent)
{
    Stage stage;
    const RoutineHandle wait = stage.Add<Component>()->StartRoutine(WaitForEvent<Match::CameraToggledEvent>(
        {}, [](const Match::CameraToggledEvent& event, Tracked*) { return event.IsOn; }));
    Raise(Match::CameraToggledEvent(false));
    stage.Frame();
    Raise(Match::CameraToggledEvent(true));
    // A refused event after the accepted one does not take the acceptance back.
    Raise(Match::CameraToggledEvent(false));
    EXPECT_TRUE(wait.IsRunning());
    stage.Frame();
    EXPECT_FALSE(wait.IsRunning());
}

TEST(WaitForEvent, LeavesNoListenerHoweverItEnds)
{
    Stage stage;
    const Ref<Component> owner = stage.Add<Component>();
    int heard = 0;
    const auto destroyOwner = [&](const Ping&, Tracked*) {
        owner->Owner()->DestroyNow();
        return ++heard > 0;
    };
    // The condition already holds, so the routine ends without waiting and its filter, which would
    // destroy the owner, is not called.
    EXPECT_FALSE(owner->StartRoutine(WaitForEvent<Ping>([] { return true; }, destroyOwner)).IsRunning());
    // The first Ping destroys the owner from within the filter. A listener left behind would count
    // the second Ping too.
    owner->StartRoutine(WaitForEvent<Ping>({}, destroyOwner));
    Raise(Ping());
    Raise(Ping());
    EXPECT_EQ(heard, 1);
}

TEST(LoadingEvent, AKeptCopyFollowsTheBootThroughItsSteps)
{
    LoadingEvent raised(LoadingStep::NONE);
    // The copy is made before the first step and still reports each later one, so the state is
    // shared between copies.
    const LoadingEvent kept = raised;
    for (int percent : {0, 4, 40, 90, 92, 93, 97, 98, 100, -1}) {
        raised.SetCurrentStep(raised.NextStep());
        EXPECT_EQ(static_cast<int>(kept.CurrentStep()), percent);
    }
    // 50 is not one of the steps, so nothing follows it.
    EXPECT_EQ(LoadingEvent(LoadingStep(50)).NextStep(), LoadingStep::NONE);
}

} // namespace
} // namespace EventManager
