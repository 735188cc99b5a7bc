#include "tests/support/Pupil.h"

#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/phases/MatchManager.h"
#include "engine/core/Scene.h"
#include "engine/core/Transform.h"
#include "engine/device/InputScript.h"

#include <gtest/gtest.h>

void Pupil::Arrive()
{
    m_game.AnswerFirstQuestions();
    m_game.See("How to Play");
}

void Pupil::WatchVideo()
{
    Continue();
    m_game.See("Welcome, rookie!");
}

void Pupil::PractiseSwings()
{
    Continue();
    for (const char* request : {"3 swings", "2 swings", "1 swing."}) {
        m_game.See(request);
        m_game.Run(1.6);
        TapScreen();
    }
    m_game.See("Now with a ball");
}

void Pupil::PractiseHits()
{
    Continue();
    for (const char* request : {"3 hits", "2 hits", "1 hit to go"}) {
        m_game.See(request);
        Swing(Timing::Early);
    }
    m_game.See("You're a natural!");
}

void Pupil::HitWall(Timing timing)
{
    Continue();
    Swing(timing);
}

void Pupil::Graduate()
{
    WatchVideo();
    PractiseSwings();
    PractiseHits();
    HitWall(Timing::Early);
    HitWall(Timing::Late);
    ASSERT_TRUE(m_game.RunUntil([] { return !Scenes::FindComponent<MatchManager>(); }));
}

void Pupil::Continue()
{
    m_game.See("Tap to continue");
    TapScreen();
    m_game.Run(0.3);
}

void Pupil::Swing(Timing timing)
{
    const Ref<MatchManager> match = Scenes::FindComponent<MatchManager>();
    const float depth = timing == Timing::Early ? 0.22f : -0.14f;
    ASSERT_TRUE(m_game.RunUntil([&] { return !match->IsPitchLive(); }));
    ASSERT_TRUE(m_game.RunUntil([&] {
        return match->IsPitchLive() &&
               match->Ball->GetTransform()->Position().z < match->Bat->GetTransform()->Position().z + depth;
    }));
    TapScreen();
    m_game.Run(1);
}

void Pupil::TapScreen()
{
    m_game.Play(InputScript().Tap({540, 900}));
}
