#pragma once

#include "client/match/engine/players/BaseballPlayer.h"

class Bat;

// At the plate, and then as a runner.
class Batter : public BaseballPlayer {
public:
    // Until it leaves the plate, it stands to that bat after each walk and swings with it.
    void TakeBat(Ref<Bat>);

    // 0 at the plate, 1 to 3 on a base, 4 when it has scored.
    int currentBase = 0;
    // Added to its next advance.
    int walkExtraBases = 0;
    bool destroyAfterWalk = false;

private:
    void OnFinishedWalking() override;
    bool IsBatting() const;
    void OnSwing();

    Ref<Bat> m_bat;

    BOOST_DESCRIBE_CLASS(Batter, (BaseballPlayer), (), (), ())
};
