#pragma once

#include "engine/device/Input.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

class Transform;

// A player for tests and for runs without a window. Each step begins when the one before it is over:
//
//     InputScript().TapText("Play").UntilText("Victory!").Wait(0.5).Press(Key::Escape).Play();
//
// Seconds are real ones and frames are counted in a pause too. A step that fails is logged with what the screen shows,
// and ends all scripts.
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

    // Declared as a constant by the module that can read the screen (Onlooker.h), for the steps that look at it.
    struct Eyes {
        std::optional<Vector2> (*findControl)(std::string_view label);
        bool (*sees)(std::string_view text);
        std::string (*describe)();
        void (*savePicture)(const std::string& file);

        bool Install() const;
    };

    static constexpr double kPatienceSeconds = 60;

    // A list of steps, each an object with one key, the name of a call below:
    //     [{"at": 2}, {"tap": "Hub/Play"}, {"drag": [[540, 300], "Hub/Shop", 0.5]}, {"press": "Escape"},
    //      {"tapText": "Play"}, {"untilText": ["Victory!", 300]}, {"picture": "won.png"}, {"leave": true}]
    // Raises a FormatError that names the faulty step.
    static InputScript FromJson(std::string_view text);

    // Both count from Play; the first frame after it is number 1.
    InputScript& At(double seconds);
    InputScript& AtFrame(int frame);
    InputScript& Wait(double seconds);
    InputScript& WaitFrames(int count);
    // Sets the date on in place of a long wait. Only on the simulated clock.
    InputScript& Later(double seconds);
    // Closes the laptop for so long, and opens it. Only on the simulated clock.
    InputScript& Sleep(double seconds);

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

    // These two wait as a person does, and fail when their time is up. Onlooker.h says what a text matches.
    InputScript& TapText(std::string label, double atMostSeconds = kPatienceSeconds);
    InputScript& UntilText(std::string text, double atMostSeconds = kPatienceSeconds);
    // Meanwhile taps the middle of the screen every second or two, in no rhythm, so that sooner or later a tap comes at
    // the right moment.
    InputScript& TapUntilText(std::string text, double atMostSeconds = kPatienceSeconds);
    // Writes the last frame as a PNG.
    InputScript& Picture(std::string file);
    // Prints every visible text and every control that a tap would reach.
    InputScript& Describe();

    // From the next frame on, or when the scripts that are playing have ended.
    void Play() const;
    // Drops the steps that are left. Not from inside a step.
    static void StopAll();
    static bool IsPlaying();
    static bool HasFailed();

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
