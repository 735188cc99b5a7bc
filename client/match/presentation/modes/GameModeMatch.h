#pragma once

#include "client/match/engine/DoorState.h"
#include "client/match/engine/phases/MatchPhase.h"
#include "client/match/presentation/modes/GameModeData.h"
#include "client/rules/core/random/vtRandom.h"

class Door;

// The one frame in which the field is made ready for a batter who plays alone.
class GameModeMatchSetup : public MatchPhase {
public:
    using MatchPhase::MatchPhase;

    void OnStart() override;

private:
    void SetUpField() const;
    void SetUpHud() const;
};

// Pitches the mode's rounds, each before a wall of its own, until the pitches are used up or the player gives up. It
// never hands over to another phase: it unloads the field and opens the end screen.
class GameModeMatchLoop : public MatchPhase {
public:
    // A ball that has reached nothing by then is a miss.
    static constexpr double kLongestPlay = 6;

    using MatchPhase::MatchPhase;

    void OnStart() override;
    void OnEnd() override;
    void OnStrike() override;

protected:
    void ConnectDoors();
    std::vector<DoorState> DoorStates(const GameModeData::PitchRound&, size_t count) const;
    void OnDoorScore(Ref<Door>, ScoreTypes);
    void ShowGain(const std::string& gainText) const;

    // What the outcome of this pitch asks for before the next.
    float m_secondsToSinkIn = 0;
    vtRandom m_batBonusRNG{Clock::TickCount()};

private:
    virtual const GameModeData::PitchRound& Round(int index) const = 0;
    virtual void SendInBatter() = 0;
    // Leaves the doors laid out, and still hidden.
    virtual Routine PrepareRound(int index) = 0;
    virtual void Score(Ref<Door>, ScoreTypes) = 0;
    virtual float SecondsAfterStrike() const = 0;
    virtual void AddDebugScore() = 0;

    Routine Flow();
    Routine PlayRounds();
    Routine PresentDoors();
    void Throw(const GameModeData::PitchRound&);
    void ConsumePitch();
    Routine WaitForHit();
    void CloseDoors() const;
    void OnForfeitEvent();
    void EndMatch();

    Ref<GameModeData> m_gameMode;
    RoutineHandle m_flowRoutine;
    int m_pitchesLeft = 0;
    int m_pitchesEarned = 0;
    int m_currentRound = 0;
    bool m_hasStrike = false;
    bool m_hasReachedDoor = false;
};
