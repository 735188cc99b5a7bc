#pragma once

#include "client/match/engine/phases/MatchPhase.h"
#include "engine/base/TimeSpan.h"

enum class DisconnectReasons;

// From the ready field to the release of the ball: abilities, the choice of the pitch, and the waits for a peer.
class MatchTurn : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override;
    MatchPhases OnUpdate() override { return m_ballPitched ? MatchPhases::TURN_RESOLUTION : MatchPhases::TURN; }
    void OnEnd() override { m_ballPitched = false; }
    void OnBallPitched() override;

private:
    Routine PlayTurn();
    void SetBonusPitchWall() const;
    Routine SelectPitch();
    float OpenPitchSelection() const;
    void Throw() const;

    Routine AwaitPeer(bool (MatchManager::*isAwaited)() const, TimeSpan warningTime, TimeSpan disconnectTime);
    // What is wrong with the peer's move, if anything. A sound pitch becomes the pitcher's.
    std::optional<std::string> TakePeersMove() const;
    bool IsDisconnected() const;
    void DisconnectWithReason(DisconnectReasons);

    bool m_ballPitched = false;
    DisconnectReasons m_matchDisconnectReason{};
};
