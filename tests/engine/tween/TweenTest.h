#pragma once

#include "engine/tween/Tweens.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {

class TweenTest : public testing::Test {
protected:
    Tween MoveX(float x, float seconds = 1) { return Tweens::MoveLocal(moved, Axes::X(x), seconds).With(Ease::Linear); }
    float X() const { return moved->LocalPosition().x; }
    void SetX(float x) { moved->SetLocalPosition({x, 0, 0}); }

    Callback<> Note(std::string word)
    {
        return [this, word] { notes += word + " "; };
    }

    void NoteEndOfWait(Tween tween) { stage.Add<Component>()->StartRoutine(Await(tween)); }

    Routine Await(Tween tween)
    {
        co_await tween;
        notes += "waited ";
    }

    std::string notes;
    Stage stage;
    Ref<Transform> moved = SceneObject::Create("Moved")->GetTransform();
};

} // namespace engine
