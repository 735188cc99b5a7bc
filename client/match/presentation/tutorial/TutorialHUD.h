#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// The mascot and the hints of the first matches. So far only what the match calls.
class TutorialHUD : public Component {
public:
    void ShowMascotLeft();
    void HideMascotLeft();
    void ShowMascotRight();
    void HideMascotRight();
    // With a time of -1 it stays.
    void ShowMascotMessage(const std::string& message, float timeUntilFadeOut, bool rightSide);
    void HideMascotMessage();
    void ToggleTapToContinue(bool show);
    void ShowBallGuide(bool show);
    void HideBallGuide();

    BOOST_DESCRIBE_CLASS(TutorialHUD, (Component), (), (), ())
};
