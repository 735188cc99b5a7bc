#pragma once

#include "client/session/GameNimbusRequests.h"

// What follows every request that changes a club or who is in it: the loading screen, a message that tells how it went,
// and fresh caches. Titles and messages may be terms.
//
//     GameNimbusRequests::JoinClan(id, ClubRequest{.title = "CLUB_JOIN_TITLE", ...}.AwaitAnswer());
struct ClubRequest {
    // For the success of joining or founding.
    static void CountJoinForQuests();

    // Shows the loading screen. The handler outlives the screen that asked.
    GameNimbusRequests::AnswerCallback AwaitAnswer() const;

    // Of a success.
    std::string title;
    std::string message;
    std::string disabledTitle = "ERROR_TITLE_GENERIC";
    // For the report of an error.
    std::string clubId;
    std::string playerId;
    bool refreshesSearch = false;
    bool refreshesAfterError = true;

    // Before the message shows, whatever the answer: a popup closes itself here.
    Callback<> onAnswer;
    // These two find the message showing, and may give it a confirm action.
    Callback<> onSuccess;
    Callback<> onDisabled;
    Callback<> onRefreshed;
};
