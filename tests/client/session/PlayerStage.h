/*
 * Gives tests a booted session with the views of player and opponent, and records what reaches a
 * screen from outside: balance changes and the results of ended matches. Both records fill through
 * callbacks, so a test acts, runs frames where a post is involved, and then reads them.
 */
#pragma once

#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "tests/support/RulesStage.h"
#include "tests/support/SessionStage.h"

#include <gmock/gmock.h>

// A booted session, seen as a screen sees it.
struct PlayerStage : testing::Test, SessionStage {
    using Changes = std::vector<GameServer::CurrencyDict>;

    PlayerStage() { Listen(); }

    void Listen()
    {
        // Fetched once and kept like a screen would; tests that reboot go on using the same two
        // views.
        gamestate = GameServerManager::GetGameStateApi();
        opponent = GameServerManager::GetOpponentStateApi();
        GameServer::CurrencyFunctions::onCurrencyBalanceChanged.Add(
            [this](const std::string& teamId, const auto& before, const auto& after, const auto& change) {
                // These checks run at every balance event, so they also guard tests that never
                // call TakeChanges.
                EXPECT_EQ(teamId, kTeamId);
                EXPECT_EQ(before + change, after);
                m_changes.push_back(change);
            });
    }

    // One for each balance event since the last call.
    Changes TakeChanges() { return std::exchange(m_changes, {}); }

    // It fails without an answer, and without a dialog of the session's.
    void FailNextPost() { Plugin::CallQSDKFunction("DebugCommandError", "Client"); }
    void ExpectTheFailedPostInTheLog()
    {
        // Takes the errors out of the list, so they do not count against the test later. Each also
        // passes on an empty list: this rules out other errors but does not prove that one was
        // logged.
        EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("A cheat ordered")));
    }

    // An empty opKey starts an ordinary match and an event's key one that belongs to the event.
    // The result is empty when the start is refused.
    GameServerManager::GameStateApi::StartResult StartMatch(int world = 1, const std::string& opKey = {},
                                                            const std::string& bat = {})
    {
        return gamestate->StartMatch("match", "BOT", GameServer::OpsTuningType::Invalid, world, bat, "", opKey, false);
    }

    // Returns the results at once, while the callback adds to posts in a later frame, also when
    // the end is refused or its post fails.
    auto EndMatch(int score, int opponentsScore)
    {
        return gamestate->EndMatch({.score = score}, {.score = opponentsScore},
                                   [this](bool success, auto&, auto&) { posts.push_back(success); });
    }

    std::shared_ptr<GameServerManager::GameStateApi> gamestate;
    std::shared_ptr<GameServerManager::OpponentStateApi> opponent;
    // What the callback of each EndMatch was told.
    std::vector<bool> posts;

private:
    Changes m_changes;
};
