#pragma once

#include "tests/support/GameStage.h"

// A new player who goes through the tutorial by taps. Each step ends where the next begins.
class Pupil {
public:
    enum class Timing { Early, Late };

    explicit Pupil(GameStage& game)
        : m_game(game)
    {}

    // From the first question.
    void Arrive();
    void WatchVideo();
    void PractiseSwings();
    void PractiseHits();
    // From the prompt of a wall lesson.
    void HitWall(Timing);
    // From the video until the field is gone.
    void Graduate();

    // Answers the prompt.
    void Continue();
    // At the next pitch. It returns when the ball has had time to reach the wall.
    void Swing(Timing);

private:
    void TapScreen();

    GameStage& m_game;
};
