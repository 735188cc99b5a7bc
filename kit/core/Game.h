#pragma once

#include "kit/core/Node.h"
#include "kit/core/Random.h"

#include <map>

namespace kit {

constexpr int64_t kSecondsPerDay = 86'400;
constexpr int64_t kTicksPerSecond = 10'000'000;

// What a rule works on: the tuning, the player's document and the time, which stands still during a call. A rule that
// takes a const game cannot write.
class Game {
public:
    Game(Node tuning, Edit team, int64_t realNow);

    Node Tuning(Text root) const { return m_tuning[root]; }

    Node Team() const { return m_team; }
    Edit Team() { return m_team; }
    // A section of "GameData", whose layout the client knows.
    Node Data(Text section) const { return m_team["GameData"][section]; }
    Edit Data(Text section) { return m_team["GameData"][section]; }
    // A section of "KitData", which is the kit's alone.
    Node Kit(Text section) const { return m_team["KitData"][section]; }
    Edit Kit(Text section) { return m_team["KitData"][section]; }

    std::string TeamId() const;

    // Unix seconds, moved by the time-travel cheats.
    int64_t Now() const;
    // Unix seconds, not moved by them: for leagues and chat.
    int64_t RealNow() const { return m_realNow; }

    // The player's own stream of this name, which goes on where it stopped.
    Random Pool(Text name);
    // The prefix, "_" and a number that this team never gets again.
    std::string NewId(Text prefix);

    // For what not even a power cut may take back: the call then waits until its save is on the disk.
    void AskForSafeCopy() { m_wantsSafeCopy = true; }
    bool WantsSafeCopy() const { return m_wantsSafeCopy; }

    // So many seconds from now the client is told what the rule of that name in `Broadcasts` answers then. A later call
    // for the same name takes the place of an earlier one.
    void BroadcastAfter(Text id, int64_t seconds) { m_broadcastDelays[std::string(id)] = seconds; }
    const std::map<std::string, int64_t>& BroadcastDelays() const { return m_broadcastDelays; }

private:
    Node m_tuning;
    Edit m_team;
    int64_t m_realNow;
    bool m_wantsSafeCopy = false;
    std::map<std::string, int64_t> m_broadcastDelays;
};

// Days begin at midnight UTC.
constexpr int64_t DayOf(int64_t time)
{
    return time / kSecondsPerDay;
}

constexpr int64_t NextMidnight(int64_t time)
{
    return (DayOf(time) + 1) * kSecondsPerDay;
}

} // namespace kit
