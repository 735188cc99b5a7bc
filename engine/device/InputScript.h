#pragma once

#include "engine/device/Input.h"

#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

class Transform;

// A player for tests and for runs without a window. Each step begins when the one before it is over:
//
//     InputScript().At(2).Tap("Hub/Play").Wait(0.5).Press(Key::Escape).Play();
//
// Seconds are real ones and frames are counted in a pause too. A step that fails is logged, and the script goes on.
class InputScript {
public:
    // A point in pixels, or the centre of an active rectangle, found when the step runs as by Scenes::FindObject.
    class Place {
    public:
        Place(const char* path);
        Place(std::string path);
        Place(Vector2 point);
        Place(float x, float y);

        Vector2 OnScreen() const;

    private:
        std::variant<std::string, Vector2> m_where;
    };

    // Declared as a constant by the module that knows canvases and cameras. Without it, world units are pixels.
    struct Projection {
        explicit Projection(Vector2 (*localToScreen)(const Transform&, Vector2));
    };

    // A list of steps, each an object with one key, the name of a call below:
    //     [{"at": 2}, {"tap": "Hub/Play"}, {"drag": [[540, 300], "Hub/Shop", 0.5]}, {"press": "Escape"},
    //      {"leave": true}]
    // Raises a FormatError that names the faulty step.
    static InputScript FromJson(std::string_view text);

    // Both count from Play; the first frame after it is number 1.
    InputScript& At(double seconds);
    InputScript& AtFrame(int frame);
    InputScript& Wait(double seconds);
    InputScript& WaitFrames(int count);

    // These four last into the frame after their last input, so the next step finds what they have opened.
    // A finger goes down in one frame and up in the next. It reaches whatever lies on top at that place.
    InputScript& Tap(Place);
    // At an even pace; the finger lifts in the frame after it has arrived.
    InputScript& Drag(Place from, Place to, double seconds = 0.25);
    InputScript& Press(Key);
    InputScript& Type(std::string text);
    InputScript& Leave();
    InputScript& Return();
    InputScript& Quit();

    // From the next frame on, or when the scripts that are playing have ended.
    void Play() const;
    static bool IsPlaying();

private:
    struct Progress;
    class Player;
    // Runs once a frame until it answers true.
    using Step = std::function<bool(Progress&)>;

    InputScript& Add(Step);
    InputScript& Do(std::function<void()>);

    std::vector<Step> m_steps;
};

} // namespace engine
