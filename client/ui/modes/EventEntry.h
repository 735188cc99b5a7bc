#pragma once

#include "client/rules/core/state/OpEventInfo.h"

// What every tile of a scheduled event asks: what comes next, whether the player may enter, and where a tap leads.
namespace EventEntry {

struct Lock {
    // With the count in it.
    std::string Text() const;

    bool isLocked = false;
    std::string textId;
    std::string token;
    int count = 0;
};

// Not valid when there is none.
GameServer::OpEventInfo Upcoming();
// A bat tournament is played through ordinary matches, so it has no front of its own to lead to.
bool IsPlayable(const GameServer::OpEventInfo&);

// A season takes newcomers only while its qualifiers run.
bool HasMissedQualification(const GameServer::OpEventInfo&);
// By the games played alone.
Lock LockOf(GameServer::OpsTuningType);
// Also for a season that the player has not qualified for, and for a club's hunt without a club.
Lock LockOf(const GameServer::OpEventInfo&);
// Puts the count in the token's place, and makes "[s]" its plural, in capitals behind one.
std::string WithCount(std::string text, std::string_view token, int count);

void PlayEnterSound(const GameServer::OpEventInfo&);
// The event's screen, or its rules for a player who has not entered yet.
void Open(const GameServer::OpEventInfo&);

} // namespace EventEntry
