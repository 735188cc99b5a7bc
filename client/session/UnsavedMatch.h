#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/MatchStats.h"

#include <memory>

class PostMatchData;

// A match that was played out but whose end could not be saved, as on a full disk. It outlives the reboot that follows,
// where the kit still holds the match and would take it for one that was left.
struct UnsavedMatch {
    // None once a match's end is saved.
    static std::optional<UnsavedMatch>& Last();

    GameServer::MatchStats playerMatchStats;
    GameServer::MatchStats opponentMatchStats;
    std::shared_ptr<const PostMatchData> postMatchData;
};
