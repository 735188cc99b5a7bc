#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// Says whose turn it is, and for whom the match is waiting. So far only what the match calls.
class OpponentAtBatPopup : public Component {
public:
    void ShowOpponentAtBat();
    void AssertLocalConnectionAlert();
    void AssertConnectionAlert(bool localConnectionIsAtFault);
    void RetractConnectionAlert();
    void SetOpponentNameText(const std::string&);

    std::string PlayerNameText;

    BOOST_DESCRIBE_CLASS(OpponentAtBatPopup, (Component), (), (), ())
};

// Announces who bats and who pitches. So far only what the match calls.
class MatchSwapSidesBannerPopup : public Component {
public:
    void Setup(const std::string& playerName, const std::string& opponentName, bool playerBatFirst);
    void ShowSwapSides(bool playerAtBat, bool isFirstTurn);

    BOOST_DESCRIBE_CLASS(MatchSwapSidesBannerPopup, (Component), (), (), ())
};
