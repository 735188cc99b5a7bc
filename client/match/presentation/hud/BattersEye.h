#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

class Pitcher;

// Shows the chosen pitch on the field. So far only what the match calls.
class BattersEye : public Component {
public:
    void SetPitcher(Ref<Pitcher>);
    void SetIcon();
    void PresentPitchSelection();
    void ClearSprite();

    bool muteSound = false;
    bool presentationComplete = false;

    BOOST_DESCRIBE_CLASS(BattersEye, (Component), (muteSound), (), ())
};
