#pragma once

#include "client/match/engine/players/BaseballPlayer.h"

class Ball;

// Catches a ball that flies into it, unless the ball burns.
class Fielder : public BaseballPlayer {
public:
    // Sways along x until it is stopped.
    void Osciallate(float amount);
    void StopOscilation();
    float GetSize() const;
    void RandomizePosition();
    // It catches nothing on the way, and is destroyed there.
    void WalkOff(Ref<Transform> exit);

    Ref<Particles> catchParticle;

    Event<> OnBallCatch;

private:
    void OnTriggerEnter(const Contact&) override;
    void OnFinishedWalking() override;
    void Catch(Ball&);

    Tween m_oscillationSequence;
    bool m_isLeaving = false;

    BOOST_DESCRIBE_CLASS(Fielder, (BaseballPlayer), (catchParticle), (), ())
};
