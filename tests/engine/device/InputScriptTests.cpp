#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/core/RectTransform.h"
#include "engine/device/Application.h"
#include "engine/device/InputScript.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

struct Witness : Component {
    void OnUpdate() override
    {
        constexpr const char* kKinds[] = {"down", "move", "up", "cancel"};
        for (const auto& [kind, pointer, at] : Input::PointerChanges())
            Note(Format("{0} {1:0},{2:0}", kKinds[static_cast<int>(kind)], at.x, at.y));
        for (const Keystroke& keystroke : Input::Keystrokes())
            Note(std::visit([](const auto& value) { return ToText(value); }, keystroke));
    }

    void OnPause(bool paused) override { NoteWithTimes(paused ? "pause" : "resume"); }
    void OnFocus(bool focused) override { NoteWithTimes(focused ? "focus" : "blur"); }

    void Note(const std::string& what) { seen.push_back(Format("{0}: {1}", Clock::FrameCount(), what)); }

    void NoteWithTimes(const char* what)
    {
        seen.push_back(Format("{0} real {1:0.##} game {2:0.##}", what, Clock::RealTime(), Clock::GameTime()));
    }

    std::vector<std::string> seen;
};

std::vector<std::string> Watch(Stage& stage, const InputScript& script)
{
    const Ref<Witness> witness = stage.Add<Witness>();
    script.Play();
    EXPECT_TRUE(stage.RunUntil([] { return !InputScript::IsPlaying(); }, 300));
    return witness->seen;
}

TEST(InputScript, CodeAndJsonGiveTheSameInputsInTheSameFrames)
{
    const InputScript scripts[] = {
        InputScript()
            .AtFrame(3)
            .Tap({10, 20})
            .Wait(0.1)
            .Drag({0, 0}, {300, 30}, 0.05)
            .At(1)
            .Press(Key::Escape)
            .WaitFrames(2)
            .Type("hi")
            .Quit(),
        InputScript::FromJson(R"([{"atFrame": 3}, {"tap": [10, 20]}, {"wait": 0.1}, {"drag": [[0, 0], [300, 30], 0.05]},
            {"at": 1}, {"press": "Escape"}, {"waitFrames": 2}, {"type": "hi"}, {"quit": true}])"),
    };
    for (const InputScript& script : scripts) {
        Stage stage;
        EXPECT_THAT(Watch(stage, script),
                    ElementsAre("3: down 10,20", "4: up 10,20", "11: down 0,0", "12: move 100,10", "13: move 200,20",
                                "14: move 300,30", "15: up 300,30", "60: Escape", "63: hi"));
        EXPECT_TRUE(Engine::Current().IsQuitRequested());
    }
}

TEST(InputScript, APauseOf200SecondsMovesOnlyRealTime)
{
    Stage stage;
    EXPECT_THAT(
        Watch(stage, InputScript().At(1).Leave().Leave().Wait(200).Return()),
        ElementsAre("blur real 1 game 1", "pause real 1 game 1", "resume real 201 game 1", "focus real 201 game 1"));
}

TEST(InputScript, ASleepOfTheMachineIsAnAbsence)
{
    Stage stage;
    // As every program does first.
    Application::SetLaunchLink("");
    const DateTime before = Clock::UtcNow();
    EXPECT_THAT(Watch(stage, InputScript::FromJson(R"([{"at": 1}, {"sleep": 200}, {"wait": 1}])")),
                ElementsAre("blur real 1.02 game 1.02", "pause real 1.02 game 1.02", "resume real 201.02 game 1.02",
                            "focus real 201.02 game 1.02"));
    EXPECT_NEAR((Clock::UtcNow() - before).TotalSeconds(), 202, 0.1);
}

TEST(InputScript, OnlyTheDateMovesInPlaceOfALongWait)
{
    Stage stage;
    const DateTime before = Clock::UtcNow();
    Watch(stage, InputScript::FromJson(R"([{"later": 3600}])"));
    EXPECT_NEAR((Clock::UtcNow() - before).TotalSeconds(), 3600 + Clock::RealTime(), 0.001);
}

TEST(InputScript, ATapByPathHitsTheCentreOfTheRectangleOnScreen)
{
    Stage stage;
    const Ref<SceneObject> canvas = SceneObject::Create("Canvas", {}, TransformKind::Rect);
    canvas->GetTransform()->SetLocalPosition({540, 960, 0});
    canvas->GetTransform()->SetLocalScale({2, 2, 2});
    SceneObject::Create("Play", canvas, TransformKind::Rect)
        ->GetRectTransform()
        ->SetValues({.pivot = {0, 0}, .anchoredPosition = {10, 20}, .sizeDelta = {100, 40}});
    SceneObject::Create("Hidden", canvas, TransformKind::Rect)->SetActive(false);

    EXPECT_THAT(Watch(stage, InputScript().Tap("Canvas/Play").Tap("Canvas/Hidden").Tap("Canvas/Play")),
                ElementsAre("1: down 660,1040", "2: up 660,1040"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("'Canvas/Hidden'")));
}

TEST(InputScript, ASecondScriptWaitsForTheFirst)
{
    Stage stage;
    InputScript().Tap({1, 1}).Play();
    EXPECT_THAT(Watch(stage, InputScript().Tap({2, 2})),
                ElementsAre("1: down 1,1", "2: up 1,1", "3: down 2,2", "4: up 2,2"));
}

TEST(InputScript, AFaultyStepIsNamed)
{
    for (const std::string step : {R"({"tip":"Play"})", R"({"at":1,"tap":"Play"})", R"({"press":"Any"})",
                                   R"({"drag":["Play"]})", R"({"wait":"long"})"})
        EXPECT_THAT([&] { InputScript::FromJson("[" + step + "]"); }, ThrowsMessage<FormatError>(HasSubstr(step)));
}

} // namespace
} // namespace engine
