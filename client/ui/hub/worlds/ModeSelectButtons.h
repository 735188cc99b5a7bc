#pragma once

#include "client/ui/framework/GameMenuWidget.h"

// Beside a tile of the ModeSelectScreen: notices when its mode has begun, so that the screen can turn to it.
class ModeSelectButtonBase : public GameMenuWidget {
public:
    enum class ModeState { Locked, InActive, Active };

    // The highest comes first.
    virtual int GetPriority() const { return priority; }
    void UpdateButtonState();
    // Whether the last update found it newly active.
    bool ShouldShow() const { return m_shouldShow; }
    void SetButtonIndex(int index) { m_buttonIndex = index; }
    // Its page, or -1 unless it should show.
    int GetButtonIndex() const { return m_shouldShow ? m_buttonIndex : -1; }

    int priority = 0;

protected:
    ModeState currentModeState = ModeState::Locked;

private:
    virtual ModeState ReadState() = 0;

    int m_buttonIndex = 0;
    bool m_shouldShow = false;

    BOOST_DESCRIBE_CLASS(ModeSelectButtonBase, (GameMenuWidget), (priority), (), ())
};

// Always active. A bat tournament, which is played in versus matches, puts it ahead of all others.
class ModeSelectButtonVersus : public ModeSelectButtonBase {
public:
    int GetPriority() const override { return m_isBatBlitz ? 99 : priority; }

private:
    ModeState ReadState() override;

    bool m_isBatBlitz = false;

    BOOST_DESCRIBE_CLASS(ModeSelectButtonVersus, (ModeSelectButtonBase), (), (), ())
};

class ModeSelectButtonEvent : public ModeSelectButtonBase {
    ModeState ReadState() override;

    BOOST_DESCRIBE_CLASS(ModeSelectButtonEvent, (ModeSelectButtonBase), (), (), ())
};

class ModeSelectButtonGameMode : public ModeSelectButtonBase {
    ModeState ReadState() override;

    BOOST_DESCRIBE_CLASS(ModeSelectButtonGameMode, (ModeSelectButtonBase), (), (), ())
};
