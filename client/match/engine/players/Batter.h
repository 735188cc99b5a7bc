#pragma once

#include "client/match/engine/players/BaseballPlayer.h"

class Bat;

// At the plate, and then as a runner.
class Batter : public BaseballPlayer {
public:
    // It picks that bat up at the plate, swings with it, and drops it when it leaves.
    void TakeBat(Ref<Bat>);

    static constexpr int kThirdBase = 3;
    static constexpr int kHome = 4;
    // 0 at the plate, 1 to 3 on a base, kHome when it has scored.
    int currentBase = 0;
    // Added to its next advance.
    int walkExtraBases = 0;
    bool destroyAfterWalk = false;

private:
    void OnStartedWalking() override;
    void OnFinishedWalking() override;
    bool IsBatting() const;
    void OnSwing();

    Ref<Bat> m_bat;

    BOOST_DESCRIBE_CLASS(Batter, (BaseballPlayer), (), (), ())
};
