#pragma once

#include "client/Prelude.h"
#include "client/match/engine/phases/MatchManager.h"
#include "engine/core/Component.h"

// The innings' score grid between two half innings and at the end. So far only what the match calls.
class MatchScoreHud : public Component {
public:
    void SetFirstPlayer(int pIndex);
    void ForceActive(bool);
    void FadeIn(bool endGame);
    void ShowGameOverContainer(bool show);
    void ShowExtraInningsContainer(bool show);
    void ShowNextupCardsContainer(bool show);
    void SetupNextUpText(int playerIndex);
    void SetupNextupCards(int playerIndex, const std::vector<MatchManager::BatterCard>& cards);
    void UpdateScoreGrid(MatchManager&);
    void ShowSkipContainer();
    void HideSkipContainer();
    Routine WaitForCompletion();
    void EndSequence(Callback<> halfwayCallback, Callback<> endCallback);

    BOOST_DESCRIBE_CLASS(MatchScoreHud, (Component), (), (), ())
};
