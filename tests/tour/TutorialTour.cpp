/*
 * Shows the tutorial and the first match after it at chosen moments. A Pupil plays the lessons in
 * their order up to the wanted one, and a last step then brings up the prompt, arrow or message.
 * Many of these pass by themselves, so the seconds to settle are part of what each stop shows.
 */
#include "engine/assets/SceneLoader.h"
#include "tests/support/Pupil.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"

namespace {

using Timing = Pupil::Timing;

// The tutorial has no way out but its end.
void LeaveField(GameStage&)
{
    SceneLoader::Load("ForceShutdown");
}

// Arrive is needed in any case, hence the + 1: 0 plays Arrive alone and stays at the video, 2
// plays Arrive, WatchVideo and PractiseSwings. The list has four lessons, so lessonsBefore must
// lie between 0 and 3.
Tour::Stop At(const char* state, int lessonsBefore, Tour::Story then, double seconds)
{
    const auto open = [=](GameStage& game) {
        Pupil pupil(game);
        const auto lessons = {&Pupil::Arrive, &Pupil::WatchVideo, &Pupil::PractiseSwings, &Pupil::PractiseHits};
        for (const auto lesson : std::span(lessons).first(lessonsBefore + 1))
            (pupil.*lesson)();
        then(game);
    };
    return {lessonsBefore == 0 ? "TutorialVideoPlayer" : "TutorialHUD", state, Player::New, open, LeaveField, seconds};
}

// As a last step it keeps what the lessons left on screen. As a leave story it lets the loading
// screen pass by itself.
void Look(GameStage&) {}

void Continue(GameStage& game)
{
    Pupil(game).Continue();
}

void AwaitPrompt(GameStage& game)
{
    game.See("Tap to continue");
}

// An early swing sends the ball left, which takes the lesson on to the right side.
void HitLeft(GameStage& game)
{
    Pupil(game).HitWall(Timing::Early);
}

// Skips the lessons between arrival and graduation, and sets the name by command instead of typing
// it.
void FirstMatch(GameStage& game)
{
    Pupil pupil(game);
    pupil.Arrive();
    RulesStage::Do("UpdatePlayerName", "Slugger");
    pupil.Graduate();
}

void BatFirst(GameStage& game)
{
    FirstMatch(game);
    game.See("You bat first!");
}

void SeeGuides(GameStage& game)
{
    BatFirst(game);
    Continue(game);
    game.See("blue mark!");
}

// clang-format off
const Tour kTutorial{"Tutorial", {
    At("at the swing", 0, Look, 0.97),
    At("at the door", 0, AwaitPrompt, 3.5),
    At("welcome", 1, AwaitPrompt, 1),
    At("swings", 1, Continue, 2),
    At("a pitch", 2, Continue, 2.3),
    At("after misses", 2, [](GameStage& game) { Continue(game), AwaitPrompt(game); }, 0.75),
    At("left", 3, AwaitPrompt, 1),
    At("left arrow", 3, Continue, 0.5),
    At("left after misses", 3, [](GameStage& game) { Continue(game), AwaitPrompt(game); }, 1.5),
    At("right", 3, [](GameStage& game) { HitLeft(game), AwaitPrompt(game); }, 1),
    At("right arrow", 3, [](GameStage& game) { HitLeft(game), Continue(game); }, 0.5),
    {"MatchLoadingScreen", "the first match", Player::New, FirstMatch, Look, 2.5},
    {"TutorialHUD", "in the first match", Player::New, BatFirst, LeaveField},
    {"TutorialHUD", "ball guides", Player::New, SeeGuides, LeaveField, 1},
}};
// clang-format on

} // namespace
