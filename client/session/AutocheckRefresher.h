#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"
#include "client/common/events/GameStatus.h"

// When the player comes back to an idle game, it reboots silently: after a long absence, or when the backend is gone.
class AutocheckRefresher : public PersistentSingleton<AutocheckRefresher> {
public:
    // Any of its bits.
    bool IsSet(GameStatus flag) const { return (m_currentStatus & flag) != GameStatus::NONE; }
    void Set(GameStatus flag) { m_currentStatus = m_currentStatus | flag; }
    void Unset(GameStatus flag) { m_currentStatus = m_currentStatus & ~flag; }
    bool shouldCheck() const { return m_currentStatus == GameStatus::NONE; }

private:
    void OnAwake() override;
    void OnFocus(bool focused) override;

    void OnBootStarted();
    void CallIfStillIdle(float seconds, std::function<void()> action);
    void DelayedInternetCheck();
    void ConnectionCheckResult(bool success);

    GameStatus m_currentStatus = GameStatus::NONE;
    float m_focusStateChangeAtTime = 0;

    BOOST_DESCRIBE_CLASS(AutocheckRefresher, (PersistentSingleton<AutocheckRefresher>), (), (), ())
};
