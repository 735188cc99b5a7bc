#pragma once

#include "engine/controls/EventSystem.h"
#include "engine/device/InputScript.h"
#include "tests/engine/ui/Screens.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {

// A stage with an event system and a finger.
struct ControlsTest : testing::Test {
    static constexpr Vector2 kMiddle{540, 960};

    void Play(const InputScript& script)
    {
        script.Play();
        ASSERT_TRUE(stage.RunUntil([] { return !InputScript::IsPlaying(); }));
    }

    void Tap(InputScript::Place place) { Play(InputScript().Tap(place)); }

    // These take one frame each. Places count from the middle of the screen.
    void Down(Vector2 place, int finger = 0) { Send(PointerChange::Kind::Down, place, finger); }
    void Move(Vector2 place, int finger = 0) { Send(PointerChange::Kind::Move, place, finger); }
    void Up(Vector2 place, int finger = 0) { Send(PointerChange::Kind::Up, place, finger); }

    void Send(PointerChange::Kind kind, Vector2 place, int finger = 0)
    {
        Input::Feed({kind, finger, kMiddle + place});
        stage.Frame();
    }

    // What has been noted in `log` since the last call.
    std::string TakeLog() { return std::exchange(log, ""); }

    std::string log;
    Stage stage;
    Ref<EventSystem> events = stage.Add<EventSystem>();
};

} // namespace engine
