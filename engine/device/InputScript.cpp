#include "engine/device/InputScript.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/RectTransform.h"
#include "engine/core/Scene.h"
#include "engine/core/SimulatedDate.h"
#include "engine/data/JsonMapping.h"
#include "engine/device/Application.h"
#include "engine/device/Screen.h"
#include "engine/math/RandomGenerator.h"

#include <algorithm>
#include <deque>
#include <iostream>
#include <optional>

namespace engine {

namespace {

Vector2 LocalToWorld(const Transform& element, Vector2 point)
{
    return element.PointToWorld(WithZ(point)).XY();
}

// A control that moves further than this between two frames would slip from under the finger.
constexpr float kMostDrift = 4;
// Reading the whole screen costs more than a frame does, and no text is meant to be read faster.
constexpr int kFramesBetweenLooks = 4;

constinit auto s_localToScreen = &LocalToWorld;
constinit std::optional<InputScript::Eyes> s_eyes;

const InputScript::Eyes& GetEyes()
{
    if (!s_eyes)
        throw Error("This program cannot read its screen");
    return *s_eyes;
}

// A finger's way from going down to lifting. Both places are looked up at its start, since the stroke may move them.
class Stroke {
public:
    Stroke(InputScript::Place from, InputScript::Place to, double seconds)
        : m_from(std::move(from))
        , m_to(std::move(to))
        , m_seconds(seconds)
    {}

    // One change a frame; true with the last.
    bool Advance()
    {
        if (!m_stopwatch) {
            m_start = m_from.OnScreen();
            m_end = m_to.OnScreen();
            m_stopwatch.emplace(TimeBase::Real);
            Feed(PointerChange::Kind::Down, m_start);
            return false;
        }
        const bool isDue = m_stopwatch->HasReached(m_seconds);
        if (isDue && m_position == m_end) {
            Feed(PointerChange::Kind::Up, m_end);
            return true;
        }
        Feed(PointerChange::Kind::Move,
             isDue ? m_end : Lerp(m_start, m_end, static_cast<float>(m_stopwatch->Elapsed() / m_seconds)));
        return false;
    }

private:
    void Feed(PointerChange::Kind kind, Vector2 position)
    {
        m_position = position;
        Input::Feed({kind, 0, position});
    }

    InputScript::Place m_from;
    InputScript::Place m_to;
    double m_seconds;
    std::optional<Stopwatch> m_stopwatch;
    Vector2 m_start;
    Vector2 m_end;
    Vector2 m_position;
};

InputScript::Place PlaceFrom(const Json& json)
{
    if (json.IsText())
        return json.AsText();
    return ReadJson<Vector2>(json, Dialect::Authored);
}

int CountFrom(const Json& json)
{
    return ReadJson<int>(json, Dialect::Authored);
}

void ReadDrag(InputScript& script, const Json& json)
{
    if (json.Items().size() == 2)
        script.Drag(PlaceFrom(json.At(0)), PlaceFrom(json.At(1)));
    else
        script.Drag(PlaceFrom(json.At(0)), PlaceFrom(json.At(1)), json.At(2).AsNumber());
}

// A text, or a text and the seconds to wait for it.
template<InputScript& (InputScript::*Wait)(std::string, double)>
void ReadWaitForText(InputScript& script, const Json& json)
{
    if (json.IsText())
        (script.*Wait)(json.AsText(), InputScript::kPatienceSeconds);
    else
        (script.*Wait)(json.At(0).AsText(), json.At(1).AsNumber());
}

struct StepReader {
    std::string_view key;
    void (*read)(InputScript&, const Json&);
};

constexpr StepReader kStepReaders[] = {
    {"at", [](InputScript& script, const Json& json) { script.At(json.AsNumber()); }},
    {"atFrame", [](InputScript& script, const Json& json) { script.AtFrame(CountFrom(json)); }},
    {"wait", [](InputScript& script, const Json& json) { script.Wait(json.AsNumber()); }},
    {"waitFrames", [](InputScript& script, const Json& json) { script.WaitFrames(CountFrom(json)); }},
    {"later", [](InputScript& script, const Json& json) { script.Later(json.AsNumber()); }},
    {"sleep", [](InputScript& script, const Json& json) { script.Sleep(json.AsNumber()); }},
    {"tap", [](InputScript& script, const Json& json) { script.Tap(PlaceFrom(json)); }},
    {"drag", ReadDrag},
    {"press", [](InputScript& script, const Json& json) { script.Press(ParseEnum<Key>(json.AsText())); }},
    {"type", [](InputScript& script, const Json& json) { script.Type(json.AsText()); }},
    {"leave", [](InputScript& script, const Json&) { script.Leave(); }},
    {"return", [](InputScript& script, const Json&) { script.Return(); }},
    {"quit", [](InputScript& script, const Json&) { script.Quit(); }},
    {"tapText", ReadWaitForText<&InputScript::TapText>},
    {"untilText", ReadWaitForText<&InputScript::UntilText>},
    {"tapUntilText", ReadWaitForText<&InputScript::TapUntilText>},
    {"picture", [](InputScript& script, const Json& json) { script.Picture(json.AsText()); }},
    {"describe", [](InputScript& script, const Json&) { script.Describe(); }},
};

void ReadStep(InputScript& script, const Json& step)
{
    if (step.Members().size() != 1)
        throw FormatError("A step has exactly one key");
    const auto& [key, value] = step.Members().front();
    const auto reader = std::ranges::find(kStepReaders, key, &StepReader::key);
    if (reader == std::end(kStepReaders))
        throw FormatError("There is no such step");
    reader->read(script, value);
}

} // namespace

struct InputScript::Progress {
    struct Since {
        Stopwatch time{TimeBase::Real};
        int frames = 0;
    };

    Since play;
    Since step;
};

class InputScript::Player {
public:
    Player()
    {
        Engine::Current().Join(FrameStep::Platform, [this] { Advance(); });
    }

    void Add(const std::vector<Step>& steps)
    {
        if (!steps.empty())
            m_runs.push_back({{steps.begin(), steps.end()}});
    }

    void Stop() { m_runs.clear(); }
    bool IsPlaying() const { return !m_runs.empty(); }
    bool HasFailed() const { return m_hasFailed; }

private:
    struct Run {
        std::deque<Step> steps;
        Progress progress;
    };

    void Advance()
    {
        for (Run& run : m_runs) {
            ++run.progress.play.frames;
            ++run.progress.step.frames;
        }
        while (IsPlaying() && RunStep(m_runs.front())) {
            m_runs.front().steps.pop_front();
            if (m_runs.front().steps.empty())
                m_runs.pop_front();
            if (IsPlaying())
                m_runs.front().progress.step = {};
        }
    }

    bool RunStep(Run& run)
    {
        try {
            return run.steps.front()(run.progress);
        } catch (const std::exception& error) {
            // The steps after it were written for a screen that has not come.
            m_runs.clear();
            m_hasFailed = true;
            if (s_eyes)
                std::cout << s_eyes->describe() << std::endl;
            Log::Error(error.what());
            return false;
        }
    }

    std::deque<Run> m_runs;
    bool m_hasFailed = false;
};

InputScript::Place::Place(const char* path)
    : m_where(path)
{}

InputScript::Place::Place(std::string path)
    : m_where(std::move(path))
{}

InputScript::Place::Place(Vector2 point)
    : m_where(point)
{}

InputScript::Place::Place(float x, float y)
    : m_where(Vector2{x, y})
{}

Vector2 InputScript::Place::OnScreen() const
{
    if (const auto* point = std::get_if<Vector2>(&m_where))
        return *point;
    const auto& path = std::get<std::string>(m_where);
    const Ref<SceneObject> object = Scenes::FindObject(path);
    const Ref<RectTransform> rect = object ? object->GetRectTransform() : nullptr;
    if (!rect)
        throw LookupError(Format("The input script finds no active rectangle '{0}'", path));
    return s_localToScreen(*rect, rect->GetRect().Center());
}

InputScript::Projection::Projection(Vector2 (*localToScreen)(const Transform&, Vector2))
{
    s_localToScreen = localToScreen;
}

bool InputScript::Eyes::Install() const
{
    s_eyes = *this;
    return true;
}

InputScript InputScript::FromJson(std::string_view text)
{
    const Json steps = Json::Parse(text);
    InputScript script;
    for (const Json& step : steps.Items()) {
        try {
            ReadStep(script, step);
        } catch (const Error& error) {
            throw FormatError(Format("Input script, at {0}: {1}", step.ToText(), error.what()));
        }
    }
    return script;
}

InputScript& InputScript::At(double seconds)
{
    return Add([seconds](const Progress& since) { return since.play.time.HasReached(seconds); });
}

InputScript& InputScript::AtFrame(int frame)
{
    return Add([frame](const Progress& since) { return since.play.frames >= frame; });
}

InputScript& InputScript::Wait(double seconds)
{
    return Add([seconds](const Progress& since) { return since.step.time.HasReached(seconds); });
}

InputScript& InputScript::WaitFrames(int count)
{
    return Add([count](const Progress& since) { return since.step.frames >= count; });
}

InputScript& InputScript::Later(double seconds)
{
    return Do([seconds] { Clock::MoveSimulatedDate(TimeSpan::FromSeconds(seconds)); });
}

InputScript& InputScript::Sleep(double seconds)
{
    return Do([seconds] { Clock::SimulateSleep(TimeSpan::FromSeconds(seconds)); }).WaitFrames(1);
}

InputScript& InputScript::Tap(Place place)
{
    return Drag(place, place, 0);
}

InputScript& InputScript::Drag(Place from, Place to, double seconds)
{
    Stroke stroke(std::move(from), std::move(to), seconds);
    return Add([stroke](const Progress&) mutable { return stroke.Advance(); }).WaitFrames(1);
}

InputScript& InputScript::Press(Key key)
{
    return Do([key] { Input::Feed(key); }).WaitFrames(1);
}

InputScript& InputScript::Type(std::string text)
{
    return Do([text = std::move(text)] { Input::Feed(text); }).WaitFrames(1);
}

InputScript& InputScript::Leave()
{
    return Do(Application::Leave);
}

InputScript& InputScript::Return()
{
    return Do(Application::Return);
}

InputScript& InputScript::Quit()
{
    return Do(Application::Quit);
}

InputScript& InputScript::TapText(std::string label, double atMostSeconds)
{
    std::optional<Vector2> lastPlace;
    std::optional<Stroke> stroke;
    Add([=](const Progress& since) mutable {
        if (stroke)
            return stroke->Advance();
        if (since.step.time.HasReached(atMostSeconds))
            throw LookupError(Format("The input script finds no control '{0}' to tap", label));
        if (!lastPlace && since.step.frames % kFramesBetweenLooks != 0)
            return false;
        const std::optional<Vector2> place = GetEyes().findControl(label);
        if (place && lastPlace && Distance(*place, *lastPlace) <= kMostDrift)
            stroke.emplace(*place, *place, 0).Advance();
        lastPlace = place;
        return false;
    });
    return WaitFrames(1);
}

InputScript& InputScript::UntilText(std::string text, double atMostSeconds)
{
    return Add([=](const Progress& since) {
        if (since.step.frames % kFramesBetweenLooks == 0 && GetEyes().sees(text))
            return true;
        if (since.step.time.HasReached(atMostSeconds))
            throw LookupError(Format("The input script does not see '{0}'", text));
        return false;
    });
}

InputScript& InputScript::TapUntilText(std::string text, double atMostSeconds)
{
    UntilText(std::move(text), atMostSeconds);
    m_steps.back() = [isSeen = m_steps.back(), stroke = std::optional<Stroke>(), nextTap = 1.0,
                      rhythm = RandomGenerator()](Progress& since) mutable {
        if (stroke && !stroke->Advance())
            return false;
        stroke.reset();
        if (isSeen(since))
            return true;
        if (since.step.time.HasReached(nextTap)) {
            stroke.emplace(Screen::Size() / 2, Screen::Size() / 2, 0);
            nextTap += rhythm.Between(1, 2);
        }
        return false;
    };
    return *this;
}

InputScript& InputScript::Picture(std::string file)
{
    return Do([file = std::move(file)] { GetEyes().savePicture(file); });
}

InputScript& InputScript::Describe()
{
    return Do([] { std::cout << GetEyes().describe() << std::endl; });
}

void InputScript::Play() const
{
    Service<Player>().Add(m_steps);
}

void InputScript::StopAll()
{
    Service<Player>().Stop();
}

bool InputScript::IsPlaying()
{
    return Service<Player>().IsPlaying();
}

bool InputScript::HasFailed()
{
    return Service<Player>().HasFailed();
}

InputScript& InputScript::Add(Step step)
{
    m_steps.push_back(std::move(step));
    return *this;
}

InputScript& InputScript::Do(std::function<void()> action)
{
    return Add([action = std::move(action)](const Progress&) {
        action();
        return true;
    });
}

} // namespace engine
