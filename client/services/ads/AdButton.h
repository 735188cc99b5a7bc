#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

class LoadingAnimation;

// Beside a button that plays a video. It blocks the button while none is ready.
class AdButton : public Component {
public:
    static void MarkFields(Marks<AdButton>&);

    Ref<SceneObject> available;
    Ref<SceneObject> unavailable;
    Ref<LoadingAnimation> loading;
    // A video counts as ready.
    bool IgnoreAds = false;
    // Off, it never makes the button interactable.
    bool Interactable = true;

private:
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(AdButton, (Component), (available, unavailable, loading), (), ())
};
