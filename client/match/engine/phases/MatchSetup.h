#pragma once

#include "client/match/engine/phases/MatchPhase.h"

// The one frame in which an ordinary match, a practice or the tutorial is made ready.
class MatchSetup : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override;
    MatchPhases OnUpdate() override;

private:
    void CompleteRecords() const;
    void PopulatePostMatchCards(int playerIndex) const;
    void SetUpField() const;
    void IntroduceSides() const;
    void DressHudForFirstHalfInning() const;
};
