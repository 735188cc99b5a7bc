#include "engine/device/Input.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using enum PointerChange::Kind;
using testing::ElementsAre;
using testing::ElementsAreArray;

std::string Describe(const PointerState& state)
{
    return std::string(state.pressed ? "P" : "") + (state.held ? "H" : "") + (state.released ? "R" : "");
}

std::vector<PointerChange> Changes()
{
    return {Input::PointerChanges().begin(), Input::PointerChanges().end()};
}

TEST(Input, ThePrimaryPointerShowsEveryPressAndRelease)
{
    struct Case {
        std::vector<std::vector<PointerChange::Kind>> fedByFrame;
        std::vector<std::string> seen;
    };
    const Case cases[] = {
        {{{Down}, {}, {Move}, {Up}, {}}, {"PH", "H", "H", "R", ""}},
        {{{Down, Move, Up}, {}, {}}, {"PH", "R", ""}},
        {{{Down, Up}, {Down}, {Up}}, {"PH", "PHR", "R"}},
        {{{Down}, {Up, Down}, {}, {Cancel}}, {"PH", "PHR", "H", "R"}},
        {{{Up}, {Down}, {Down}, {Up, Up}, {}}, {"", "PH", "H", "R", ""}},
    };
    for (const int pointer : {0, kMousePointer}) {
        for (const Case& each : cases) {
            Stage stage;
            std::vector<std::string> seen;
            for (const auto& kinds : each.fedByFrame) {
                for (const PointerChange::Kind kind : kinds)
                    Input::Feed({kind, pointer, {5, 6}});
                stage.Frame();
                seen.push_back(Describe(Input::PrimaryPointer()));
            }
            EXPECT_EQ(seen, each.seen) << "pointer " << pointer;
        }
    }
}

TEST(Input, ChangesArriveInOrderAndForOneFrameOnly)
{
    Stage stage;
    const PointerChange twoTaps[] = {
        {Move, kMousePointer, {9, 9}}, {Down, 0, {1, 1}}, {Up, 0, {2, 2}}, {Down, 0, {3, 3}}, {Up, 0, {4, 4}}};
    for (const PointerChange& change : twoTaps)
        Input::Feed(change);
    Input::Feed({Move, 3, {7, 7}});
    Input::FeedWheel({0, 1}, {});
    Input::FeedWheel({0, 2}, {});
    EXPECT_THAT(Changes(), ElementsAre());

    stage.Frame();
    EXPECT_THAT(Changes(), ElementsAreArray(twoTaps));
    EXPECT_EQ(Input::Mouse().position, (Vector2{9, 9}));
    EXPECT_EQ(Input::WheelTurn(), (Vector2{0, 3}));

    stage.Frame();
    EXPECT_THAT(Changes(), ElementsAre());
    EXPECT_EQ(Input::WheelTurn(), Vector2());
}

TEST(Input, ATouchGoesBeforeTheMouseAndKeepsItsPhases)
{
    Stage stage;
    Input::Feed({Down, kMousePointer, {1, 1}});
    Input::Feed({Down, 4, {2, 2}});
    Input::Feed({Down, 5, {3, 3}});
    Input::Feed({Down, 6, {4, 4}});
    stage.Frame();
    Input::Feed({Move, 4, {8, 8}});
    Input::Feed({Cancel, 6, {4, 4}});
    stage.Frame();

    using testing::FieldsAre;
    EXPECT_THAT(Input::Touches(), ElementsAre(FieldsAre(4, Vector2{8, 8}, TouchPhase::Moved),
                                              FieldsAre(5, Vector2{3, 3}, TouchPhase::Resting),
                                              FieldsAre(6, Vector2{4, 4}, TouchPhase::Cancelled)));
    EXPECT_EQ(Input::HeldTouchCount(), 2);
    EXPECT_EQ(Input::PrimaryPointer().position, (Vector2{8, 8}));
}

TEST(Input, WithoutMultiTouchASecondFingerIsIgnoredToItsEnd)
{
    Stage stage;
    Input::SetMultiTouchEnabled(false);
    for (const PointerChange& change : {PointerChange{Down, 0}, {Down, 1}, {Up, 0}, {Move, 1}, {Up, 1}, {Down, 2}})
        Input::Feed(change);
    stage.Frame();
    EXPECT_THAT(Changes(), ElementsAre(PointerChange{Down, 0}, PointerChange{Up, 0}, PointerChange{Down, 2}));
}

TEST(Input, OnePressOfTheBackKeyIsTakenOnce)
{
    Stage stage;
    Input::Feed(Key::Escape);
    stage.Frame();
    EXPECT_FALSE(Input::TakePress(Key::Space));
    EXPECT_TRUE(Input::TakePress(Key::Escape));
    EXPECT_FALSE(Input::TakePress(Key::Escape));
    EXPECT_TRUE(Input::WentDown(Key::Escape));

    Input::Feed(Key::Space);
    stage.Frame(2);
    EXPECT_FALSE(Input::WentDown(Key::Space));
    EXPECT_FALSE(Input::TakePress(Key::Space));
}

TEST(Input, TypedTextAndKeysKeepTheirOrder)
{
    Stage stage;
    const std::vector<Keystroke> typed = {"ab", Key::Backspace, "é", Key::Enter};
    for (const Keystroke& keystroke : typed)
        Input::Feed(keystroke);
    stage.Frame();
    EXPECT_TRUE(std::ranges::equal(Input::Keystrokes(), typed));
}

} // namespace
} // namespace engine
