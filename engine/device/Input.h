#pragma once

#include "engine/math/Vector.h"

#include <boost/describe/enum.hpp>

#include <span>
#include <string>
#include <variant>
#include <vector>

// Positions are screen pixels from the bottom left. A pointer is a finger, numbered from 0, or the mouse.
namespace engine {

constexpr int kMousePointer = -1;

enum class TouchPhase { Began, Moved, Resting, Ended, Cancelled };

struct Touch {
    int id = 0;
    Vector2 position;
    TouchPhase phase = TouchPhase::Began;

    bool IsHeld() const { return phase != TouchPhase::Ended && phase != TouchPhase::Cancelled; }
};

struct PointerState {
    Vector2 position;
    // In this frame. A press is also held; a cancelled pointer counts as released.
    bool pressed = false;
    bool held = false;
    bool released = false;
};

struct PointerChange {
    // Only the mouse moves without being down. A cancelled pointer is up and must not click.
    enum class Kind { Down, Move, Up, Cancel };

    Kind kind = Kind::Move;
    int pointer = 0;
    Vector2 position;

    bool operator==(const PointerChange&) const = default;
};

// Escape is the back key. FourFingers stands for the gesture that a mouse cannot make.
enum class Key { Space, Escape, Tab, FourFingers, Enter, Backspace, Delete, Left, Right, Home, End };
BOOST_DESCRIBE_ENUM(Key, Space, Escape, Tab, FourFingers, Enter, Backspace, Delete, Left, Right, Home, End)

// A key, or typed text.
using Keystroke = std::variant<Key, std::string>;

// This frame's input. It changes only in FrameStep::Input.
namespace Input {

// Those who ask once a frame see every press and every release: a pointer that goes down and up within one frame
// shows as pressed in that frame and as released in the next.
std::vector<Touch> Touches();
int HeldTouchCount();
// With its first button.
PointerState Mouse();
// The first touch, or without any the mouse.
PointerState PrimaryPointer();
// Notches; away from the player and to the right are positive.
Vector2 WheelTurn();
// Where the pointer was when the wheel turned.
Vector2 WheelPosition();

bool WentDown(Key);
// The same, but only for the first who asks: for a press that must not act twice, such as the back key's.
bool TakePress(Key);

// All that happened since the last frame, in order. Each Down is followed by one Up or Cancel, in this frame or later.
std::span<const PointerChange> PointerChanges();
std::span<const Keystroke> Keystrokes();

// While it is off, a finger that comes down beside another is ignored. It is on at first.
void SetMultiTouchEnabled(bool);

// For the window and for scripts. What is fed shows from the next FrameStep::Input on.
void Feed(const PointerChange&);
void Feed(Keystroke);
void FeedWheel(Vector2 notches, Vector2 position);
void CancelPointers();

} // namespace Input

} // namespace engine
