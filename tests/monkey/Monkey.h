#pragma once

#include "engine/math/RandomGenerator.h"
#include "engine/onlooker/Onlooker.h"
#include "tests/monkey/Witness.h"
#include "tests/support/GameStage.h"

#include <deque>
#include <map>
#include <set>

// A player without sense, in a world without mercy. Everything that he does follows from his seed.
//
// He has broken the game when it logs an error, when a balance is negative, when the hub is more than a minute away or
// its header disagrees with the rules, when a screen stays empty, when a frame takes a visible moment, when it grows
// from hour to hour, when a second tap pays for what the first one has uncovered, and when its parts contradict each
// other (Witness.h).
class Monkey : private GameStage {
public:
    Monkey(Player, int seed);

    // Throws what broke, with the last steps.
    void PlayFor(TimeSpan);
    // A new team's first matches, with all that the coach has to say. Each ends at once, and a while of his own
    // follows.
    void PlayMatches(int count);

    // The classes of the screens that any monkey of this program has had on top.
    static const std::set<std::string>& ScreensSeen() { return s_screensSeen; }

private:
    using Control = Onlooker::SeenControl;

    void Report(const std::function<void()>& play);
    void Act();
    void TapControl();
    void TapTwice();
    void TapTwoControls();
    void TapAnywhere();
    void Drag();
    void TypeSomething();
    void PressKey();
    void Back();
    void Idle();
    void LeaveAndReturn();
    void EndGame();
    void MeetUpdate();
    void MoveClock();
    void BreakService();
    void BreakBackend();

    void ReceiveGift();
    void PlayMatch();
    void StartAgain();
    void GoHome();
    void StepTowardsHome(int stepsOnThisScreen);
    void CheckHeader();
    void Check();
    void CheckFootprint();
    void CheckForContent(const Onlooker&);
    void WatchFrames();

    std::optional<Control> PickControl();
    void TapOn(const Control&, int framesAfter);
    void Do(std::string step, const InputScript&);
    void Note(std::string step);
    void Pass(double seconds);
    Vector2 AnyPlace();

    template<class T, size_t count>
    const T& OneOf(const T (&choices)[count])
    {
        return choices[m_random.Integer(0, count)];
    }

    static inline std::set<std::string> s_screensSeen;

    RandomGenerator m_random;
    // Some never do, so that whatever a game leaves behind adds up.
    bool m_endsGames;
    // The others let him stand in the hub.
    bool m_followsCoach = false;
    // Over all runs of the game, and without the time that he skips.
    double m_secondsPlayed = 0;
    // In this run of the game.
    bool m_hasMadeTrouble = false;
    // When he last saw a text or something to tap.
    double m_lastSight = 0;
    double m_frameStart = 0;
    double m_longestFrame = 0;
    Witness m_witness;
    std::map<std::string, int> m_taps;
    std::deque<std::string> m_lastSteps;
};
