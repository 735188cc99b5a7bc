#pragma once

#include "client/Prelude.h"
#include "engine/base/Log.h"
#include "engine/core/Component.h"

// Flushes GameDebug's counts every few seconds and, if switched on, also has it count the log's other errors.
// It belongs in a scene that stays: without it repeats are never sent.
class ExceptionListener : public Component {
public:
    static constexpr float DEFAULT_LOGS_CLEAR_TIME = 10;

    // Stores the switches, GameDebug's too.
    static void Initialize(bool enableStatsD, bool errorNimbusWarning, bool assertNotification,
                           bool catchUnregisteredError, float clearTime);

    static bool CatchUnregisteredErrors();
    static void SetCatchUnregisteredErrors(bool);
    static float LogsClearTime();
    static void SetLogsClearTime(float seconds);

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void OnLogEntry(const LogEntry&);

    // Not counted at once, because an entry may be written from inside a call of the kit.
    std::vector<LogEntry> m_caught;
    float m_clearTimer = 0;

    BOOST_DESCRIBE_CLASS(ExceptionListener, (Component), (), (), ())
};
