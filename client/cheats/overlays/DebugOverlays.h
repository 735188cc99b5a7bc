/*
 * Declares the debug overlays, which write into text labels given to them from outside. The frame
 * display is a persistent singleton that works in each frame, while the other two start their work
 * in OnEnable and end it in OnDisable.
 */
#pragma once

#include "client/common/Singleton.h"

class FormattedIntIntText;
class MatchManager;

namespace engine {
class Text;
}

// The frame time, and during an online match what each side still waits for.
class DebugFPSDisplayer : public PersistentSingleton<DebugFPSDisplayer> {
public:
    static constexpr std::string_view FpsFormatString = "{0} ms ({1} fps)";

    Ref<Text> pvpText;

private:
    void OnUpdate() override;
    void UpdateFpsBlock();

    Ref<FormattedIntIntText> m_fpsText;
    // A running average in seconds, not the last frame's time.
    float m_deltaTime = 0;

    BOOST_DESCRIBE_CLASS(DebugFPSDisplayer, (PersistentSingleton<DebugFPSDisplayer>), (pvpText), (), (m_fpsText))
};

// The at-bat, or the frame time in its place.
class DebugMatchStatus : public Component {
public:
    void ToggleFramerate();

    Ref<Text> debugText;
    Ref<MatchManager> manager;

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    void OnTurnStart();

    // Decides who writes the label: OnUpdate while it is true, OnTurnStart while it is false.
    bool m_showFramerate = false;
    float m_deltaTime = 0;

    BOOST_DESCRIBE_CLASS(DebugMatchStatus, (Component), (debugText, manager, ToggleFramerate), (), ())
};

class DebugMatchMakingStatus : public Component {
public:
    Ref<Text> debugText;

private:
    void OnEnable() override;
    // Without this the repeated call from OnEnable would go on, and enabling again would add
    // another.
    void OnDisable() override { CancelAllCalls(); }

    BOOST_DESCRIBE_CLASS(DebugMatchMakingStatus, (Component), (debugText), (), ())
};
