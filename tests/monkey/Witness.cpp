#include "tests/monkey/Witness.h"

#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchScoreHud.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/core/Clock.h"
#include "tests/support/GameStage.h"
#include "tests/support/Sounds.h"

namespace {

// The longest cross-fade takes one.
constexpr double kSecondsOfTwoTunes = 2;

} // namespace

void Witness::Listen()
{
    const std::vector<std::string> tunes = Sounds().AudibleOn("bus:/Music");
    if (tunes.size() < 2)
        m_secondsOfTwoTunes = 0;
    else if (!Sounds().IsSuspended() && (m_secondsOfTwoTunes += Clock::UnscaledFrameTime()) > kSecondsOfTwoTunes)
        m_complaint = Join(tunes, " and ") + " play at once";
}

void Witness::Compare()
{
    if (!m_complaint.empty())
        throw Error(std::exchange(m_complaint, ""));
    ReadBoard();
}

// Whether the player stays for the results or not.
void Witness::ReadBoard()
{
    const GameServer::MatchFunctions rules = GameStage::State()->Match();
    const GameServer::MatchRecord now = rules.GetMatchRecord();
    const Ref<PvpClient> link = PvpClient::Instance();
    const Ref<MatchManager> match = link ? link->MatchManager() : nullptr;
    m_seesFinalBoard =
        match && rules.HasMatchInProgress() && match->MatchHud->scoreHud->gameOverConainer->IsActiveInHierarchy();
    if (m_seesFinalBoard)
        m_board = {match->scores, now};
    if (!m_board || (rules.HasMatchInProgress() && now.GamesPlayed() == m_board->before.GamesPlayed()))
        return;

    const auto [scores, before] = *std::exchange(m_board, std::nullopt);
    // Some events keep records of their own.
    if (now.GamesPlayed() != before.GamesPlayed() + 1)
        return;
    const bool agrees = scores[0] > scores[1]   ? now.Wins > before.Wins
                        : scores[0] < scores[1] ? now.Losses > before.Losses
                                                : now.Draws > before.Draws;
    if (!agrees)
        throw Error(Format("The match ended {0} to {1}, and the records say otherwise", scores[0], scores[1]));
}
