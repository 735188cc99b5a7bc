#pragma once

#include "client/rules/core/state/MatchResultStateData.h"

#include <array>
#include <optional>
#include <string>

// Remembers what the game has shown, and notices when a later part of it says otherwise. It outlives runs of the game.
class Witness {
public:
    // Once a frame.
    void Listen();
    // After each step. Throws what does not agree.
    void Compare();

    // As of the last step.
    bool SeesFinalBoard() const { return m_seesFinalBoard; }

private:
    // That of a match's end, and the records from before they have counted it.
    struct FinalBoard {
        std::array<int, 2> scores;
        GameServer::MatchRecord before;
    };

    void ReadBoard();

    std::string m_complaint;
    double m_secondsOfTwoTunes = 0;
    std::optional<FinalBoard> m_board;
    bool m_seesFinalBoard = false;
};
