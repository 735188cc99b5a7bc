// Apart from Stage.cpp, because the tests of the engine's lower modules link nothing that could read a screen.

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/device/InputScript.h"
#include "engine/device/Screen.h"
#include "engine/onlooker/Onlooker.h"
#include "tests/support/Stage.h"

namespace engine {

namespace {

constexpr double kLongestScriptSeconds = 3600;
constexpr double kPatienceSeconds = 20;
constexpr int kMostSwipes = 60;

[[noreturn]] void EndStory(Stage::Where where, std::string_view why)
{
    throw Error(Format("{0}:{1}: {2}", where.file_name(), where.line(), why));
}

} // namespace

void Stage::Tap(std::string_view label, Where where)
{
    Play(InputScript().TapText(std::string(label), kPatienceSeconds), where);
}

void Stage::See(std::string_view text, double atMostSeconds, Where where)
{
    if (!Sees(text))
        Play(InputScript().UntilText(std::string(text), atMostSeconds), where);
}

void Stage::SeeNo(std::string_view text, double atMostSeconds, Where where)
{
    if (!RunUntil([&] { return !Sees(text); }, atMostSeconds))
        EndStory(where, Format("'{0}' does not go away\n{1}", text, Onlooker().Describe()));
}

void Stage::ScrollTo(std::string_view text, Where where)
{
    const Vector2 from = Screen::Size() * Vector2{0.5f, 0.4f};
    const Vector2 to = Screen::Size() * Vector2{0.5f, 0.55f};
    for (int swipes = 0; !Sees(text); ++swipes) {
        if (swipes == kMostSwipes)
            EndStory(where, Format("Scrolling does not bring '{0}'\n{1}", text, Onlooker().Describe()));
        Play(InputScript().Drag(from, to, 0.5).Wait(0.5), where);
    }
}

void Stage::Type(std::string_view text, Where where)
{
    Play(InputScript().Type(std::string(text)), where);
}

void Stage::PressBack(Where where)
{
    Play(InputScript().Press(Key::Escape), where);
}

void Stage::Play(const InputScript& script, Where where)
{
    script.Play();
    if (!RunUntil([] { return !InputScript::IsPlaying(); }, kLongestScriptSeconds))
        EndStory(where, "The script does not end");
    if (InputScript::HasFailed())
        EndStory(where, Join(TakeErrors(), "\n"));
}

bool Stage::Sees(std::string_view text) const
{
    return Onlooker().Sees(text);
}

bool Stage::CanTap(std::string_view label) const
{
    return Onlooker().FindControl(label).has_value();
}

} // namespace engine
