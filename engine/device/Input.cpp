#include "engine/device/Input.h"

#include "engine/core/Engine.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace engine {

namespace {

using ChangeKind = PointerChange::Kind;

struct Batch {
    std::vector<PointerChange> changes;
    std::vector<Keystroke> keystrokes;
    Vector2 wheel;
    Vector2 wheelPosition;
};

// One stay of a finger on the screen, or of the mouse button down.
struct Press {
    Touch touch;
    // The end of a press that began in this very frame: it shows in the next one.
    std::optional<Touch> end;
};

class InputState {
public:
    InputState()
    {
        Engine::Current().Join(FrameStep::Input, [this] { BeginFrame(); });
    }

    void Accept(const PointerChange&);
    PointerState StateOf(int pointer) const;

    Batch fed;
    // The last change fed of each pointer that is down.
    std::vector<PointerChange> down;
    bool multiTouch = true;

    Batch current;
    std::vector<Press> presses;
    std::vector<Key> untakenKeys;
    Vector2 mousePosition;

private:
    bool MayGoDown(int pointer) const;
    void BeginFrame();
    void AgePresses();
    void Apply(const PointerChange&);
};

// Drops what makes no sense, such as the release of a press that another window got.
void InputState::Accept(const PointerChange& change)
{
    const auto last = std::ranges::find(down, change.pointer, &PointerChange::pointer);
    if (last != down.end()) {
        if (change.kind == ChangeKind::Down)
            return;
        *last = change;
        if (change.kind != ChangeKind::Move)
            down.erase(last);
    } else if (change.kind == ChangeKind::Down && MayGoDown(change.pointer)) {
        down.push_back(change);
    } else if (change.kind != ChangeKind::Move || change.pointer != kMousePointer) {
        return;
    }
    fed.changes.push_back(change);
}

bool InputState::MayGoDown(int pointer) const
{
    const auto isFinger = [](const PointerChange& other) { return other.pointer != kMousePointer; };
    return multiTouch || pointer == kMousePointer || std::ranges::none_of(down, isFinger);
}

void InputState::BeginFrame()
{
    current = std::exchange(fed, {});
    AgePresses();
    for (const PointerChange& change : current.changes)
        Apply(change);

    untakenKeys.clear();
    for (const Keystroke& keystroke : current.keystrokes)
        if (const Key* key = std::get_if<Key>(&keystroke))
            untakenKeys.push_back(*key);
}

void InputState::AgePresses()
{
    std::erase_if(presses, [](const Press& press) { return !press.touch.IsHeld(); });
    for (Press& press : presses)
        press.touch = press.end.value_or(Touch{press.touch.id, press.touch.position, TouchPhase::Resting});
}

void InputState::Apply(const PointerChange& change)
{
    if (change.pointer == kMousePointer)
        mousePosition = change.position;
    if (change.kind == ChangeKind::Down)
        return presses.push_back({{change.pointer, change.position, TouchPhase::Began}});

    const auto press = std::ranges::find_if(presses, [&](const Press& other) {
        return other.touch.id == change.pointer && other.touch.IsHeld() && !other.end;
    });
    if (press == presses.end())
        return;

    const TouchPhase phase = change.kind == ChangeKind::Move ? TouchPhase::Moved
                             : change.kind == ChangeKind::Up ? TouchPhase::Ended
                                                             : TouchPhase::Cancelled;
    const Touch touch{change.pointer, change.position, phase};
    if (press->touch.phase != TouchPhase::Began)
        press->touch = touch;
    else if (touch.IsHeld())
        press->touch.position = touch.position;
    else
        press->end = touch;
}

// Quick taps give a pointer two presses in one frame: the end of one and the beginning of the next.
PointerState InputState::StateOf(int pointer) const
{
    PointerState state{.position = mousePosition};
    for (const auto& [touch, end] : presses) {
        if (touch.id != pointer)
            continue;
        state.position = touch.position;
        state.pressed |= touch.phase == TouchPhase::Began;
        state.held |= touch.IsHeld();
        state.released |= !touch.IsHeld();
    }
    return state;
}

InputState& ThisInput()
{
    return Service<InputState>();
}

} // namespace

std::vector<Touch> Input::Touches()
{
    std::vector<Touch> touches;
    for (const Press& press : ThisInput().presses)
        if (press.touch.id != kMousePointer)
            touches.push_back(press.touch);
    return touches;
}

int Input::HeldTouchCount()
{
    return static_cast<int>(std::ranges::count_if(Touches(), &Touch::IsHeld));
}

PointerState Input::Mouse()
{
    return ThisInput().StateOf(kMousePointer);
}

PointerState Input::PrimaryPointer()
{
    const std::vector<Touch> touches = Touches();
    return ThisInput().StateOf(touches.empty() ? kMousePointer : touches.front().id);
}

Vector2 Input::WheelTurn()
{
    return ThisInput().current.wheel;
}

Vector2 Input::WheelPosition()
{
    return ThisInput().current.wheelPosition;
}

bool Input::WentDown(Key key)
{
    return std::ranges::count(Keystrokes(), Keystroke(key)) > 0;
}

bool Input::TakePress(Key key)
{
    return std::erase(ThisInput().untakenKeys, key) > 0;
}

std::span<const PointerChange> Input::PointerChanges()
{
    return ThisInput().current.changes;
}

std::span<const Keystroke> Input::Keystrokes()
{
    return ThisInput().current.keystrokes;
}

void Input::SetMultiTouchEnabled(bool enabled)
{
    ThisInput().multiTouch = enabled;
}

void Input::Feed(const PointerChange& change)
{
    ThisInput().Accept(change);
}

void Input::Feed(Keystroke keystroke)
{
    ThisInput().fed.keystrokes.push_back(std::move(keystroke));
}

void Input::FeedWheel(Vector2 notches, Vector2 position)
{
    ThisInput().fed.wheel += notches;
    ThisInput().fed.wheelPosition = position;
}

void Input::CancelPointers()
{
    for (const PointerChange& last : std::vector(ThisInput().down))
        Feed({ChangeKind::Cancel, last.pointer, last.position});
}

} // namespace engine
