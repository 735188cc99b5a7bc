/*
 * Checks what happens when handlers, listeners and callbacks change or vanish while in use.
 * Scenario supplies two events, two listeners and a shared string to which each heard call adds a
 * letter, so the order of calls can be compared as text. The listeners derive from Tracked, which
 * lets an Event skip, and a Ref reject, an object that is gone.
 */
#include "engine/base/Error.h"
#include "engine/base/Event.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

struct Listener : Tracked {
    Listener(std::string& calls, char letter)
        : calls(calls)
        , letter(letter)
    {}

    void Hear() { calls += letter; }

    std::string& calls;
    char letter;
};

struct Scenario {
    // Declared first because both listeners hold a reference to it.
    std::string calls;
    Event<> event;
    Event<> other;
    std::unique_ptr<Listener> b = std::make_unique<Listener>(calls, 'b');
    Listener c{calls, 'c'};
};

TEST(Event, ACallWalksTheListAsItWasWhenTheCallBegan)
{
    // The bar separates two calls of the event. An added or removed handler counts from the second
    // call on, so add gives ab|abc; a destroyed owner is skipped at once, giving a|a.
    const struct {
        const char* duringFirstCall;
        void (*change)(Scenario&);
        const char* calls;
    } cases[] = {
        {"nothing", [](Scenario&) {}, "ab|ab"},
        {"add", [](Scenario& s) { s.event.Add(&s.c, &Listener::Hear); }, "ab|abc"},
        {"add again", [](Scenario& s) { s.event.Add(s.b.get(), &Listener::Hear); }, "ab|abb"},
        {"remove", [](Scenario& s) { s.event.Remove(s.b.get(), &Listener::Hear); }, "ab|a"},
        {"remove a stranger", [](Scenario& s) { s.event.Remove(&s.c, &Listener::Hear); }, "ab|ab"},
        {"destroy the owner", [](Scenario& s) { s.b.reset(); }, "a|a"},
        {"take the list over", [](Scenario& s) { s.other = std::move(s.event); }, "ab|"},
    };
    for (const auto& [name, change, expected] : cases) {
        Scenario s;
        s.event.Add([&, change = change] {
            s.calls += 'a';
            // Holds only in the first call, so the change is made once.
            if (s.calls == "a")
                change(s);
        });
        s.event.Add(s.b.get(), &Listener::Hear);
        s.event();
        s.calls += '|';
        s.event();
        EXPECT_EQ(s.calls, expected) << name;
    }
}

TEST(Event, AnErrorEndsTheCallAndReachesTheCaller)
{
    Scenario s;
    const CallbackId failing = s.event.Add([] { throw Error("no"); });
    s.event.Add(&s.c, &Listener::Hear);
    EXPECT_THROW(s.event(), Error);
    EXPECT_EQ(s.calls, "");

    s.event.Remove(failing);
    s.event();
    EXPECT_EQ(s.calls, "c");
}

TEST(Callback, SurvivesBeingReplacedWhileItRuns)
{
    std::string seen;
    Callback<> callback;
    // The handler drops itself before it reads text, so its captures must outlive the assignment.
    // The second call finds an empty callback and does nothing.
    callback = [&, text = std::string(100, 'x')] {
        callback = nullptr;
        seen = text;
    };
    callback();
    callback();
    EXPECT_EQ(seen, std::string(100, 'x'));
}

TEST(Ref, NeverReachesTheObjectThatTookItsSlot)
{
    Scenario s;
    const Ref<Listener> stale = s.b.get();
    s.b.reset();
    Listener successor(s.calls, 'n');

    // Unless the slot is reused, the checks below would prove nothing.
    ASSERT_EQ(successor.GetHandle().slot, stale.GetHandle().slot);
    EXPECT_FALSE(stale);
    EXPECT_EQ(stale, Ref<Listener>());
    EXPECT_NE(stale, Ref(&successor));
    EXPECT_THROW(stale->Hear(), MissingReferenceError);
}

} // namespace
} // namespace engine
