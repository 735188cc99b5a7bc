#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

namespace engine {
class Text;
}

// Keeps its object from players, and out of screenshots.
class DebugObject : public Component {
public:
    // Hides or shows them all.
    static void SetScreenShotMode(bool);
    static void Reload() { screenShotMode = false; }

    static inline bool screenShotMode = false;

    bool displayOnlyDuringDebug = true;

private:
    void OnEnable() override;

    BOOST_DESCRIBE_CLASS(DebugObject, (Component), (displayOnlyDuringDebug), (), ())
};

// Beside a text that only developers see.
class DebugText : public DebugObject {
public:
    const std::string& GetText() const;
    void SetText(std::string_view);

private:
    BOOST_DESCRIBE_CLASS(DebugText, (DebugObject), (), (), ())
};

// Ends the match as a win.
class DebugQuitButton : public Component {
public:
    void OnClick();

private:
    bool m_skipFTUE = false;

    BOOST_DESCRIBE_CLASS(DebugQuitButton, (Component), (OnClick), (), (m_skipFTUE))
};

// Tells a driver outside the game where to tap: one line in the log, as soon as a tap would reach its object.
class SmokeTestTapUI : public Component {
public:
    // Answers whether it wrote the line.
    static bool SmokeTestPublishTap(Ref<SceneObject> element);

private:
    void OnUpdate() override;

    bool m_smokeTestPrinted = false;

    BOOST_DESCRIBE_CLASS(SmokeTestTapUI, (Component), (), (), ())
};
