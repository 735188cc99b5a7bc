/*
 * Prepares the field for a pitch in one coroutine, which OnStart launches and whose last step lets
 * OnUpdate leave the phase. One pass serves a new half-inning, a new batter or merely the next
 * pitch, told apart by the half-inning count, an empty plate and the strike count. The order
 * matters: calling up a batter clears the strikes that the at-bat test reads further down, and
 * fielders' spots are drawn before figures are spawned on them. Field draws come from the match's
 * shared random sources, so both peers have to take the same branches.
 */
#include "client/match/engine/phases/MatchTurnSetup.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/bot/Bot.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/CardVersusHud.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/match/presentation/tutorial/TutorialHUD.h"
#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/base/Lists.h"

void MatchTurnSetup::OnStart()
{
    m_match->StartRoutine(SetUpTurn());
}

Routine MatchTurnSetup::SetUpTurn()
{
    MatchManager& m = *m_match;
    Clock::SetTimeScale(1);
    m.RetractRemoteSwingEvents();
    m.RetractRemotePitchSelection();
    m.RetractRemoteSwingResults();

    // The exchange stores the present count and hands back the one before, so the test holds once
    // per half-inning. Starting from 0, the first pass that sees 1 opens the half, and the next
    // pass that still sees 1 does not. OnEnd leaves this count alone.
    const bool opensHalfInning =
        std::exchange(m_previousTotalInnings, m.HalfInningsStarted()) != m.HalfInningsStarted();
    if (opensHalfInning)
        BeginHalfInning();
    // A batter still at the plate keeps its strikes and its place in the order.
    if (!m.currentBatter) {
        CallUpBatter();
        co_await Seconds{0.5f};
    }
    TakePositions();
    // Awaited before BeginAtBat, because it may draw the spots that BeginAtBat then fills with
    // fielders.
    if (opensHalfInning)
        co_await PresentHalfInning();
    if (m.strikes == 0) {
        BeginAtBat();
        if (GameState()->Game().SkipVersusPresentation())
            m.Field->DoAllDoorsPresentation();
        else
            co_await PresentVersus();
    }
    co_await m.RunBoostWindow();
    // Set after the boost window has closed, since OnUpdate polls it and moves on to TURN as soon
    // as it is true.
    m_done = true;
}

void MatchTurnSetup::BeginHalfInning() const
{
    MatchManager& m = *m_match;
    if (m.HalfInningsStarted() == 1)
        Tuning::gameplayAudioEvents()->announcerPlayBall.Play();
    m.ShowPitcherCard();
    m.MatchHud->UpdateCardsActionText(m.currentPlayerIndex);
    m.MatchHud->ShowActiveBorder(m.currentPlayerIndex);
    m.MatchHud->UpdateInningCountText(m.CurrentInning());
    // The count starts at 1, so an odd one is the first half of an inning and an even one the
    // second: 3 passes false and 4 passes true.
    m.MatchHud->UpdateInningArrow(m.HalfInningsStarted() % 2 == 0);
    m.MatchHud->ShowPlayerEquippedBat(m.currentPlayerIndex);
    m.IncreasePitcherStats(GameServer::PitcherStatKey::InningsPitchCount, 1);
    ReportTutorialProgress();
}

// The step is found by its distance from the first one of that match: the third half-inning of
// match 2 gives match_2_start_half_inning_1 plus 2. The steps of a match must therefore lie in a
// row in FtueStep, and the count must be at least 1, as it is once a half-inning has opened.
void MatchTurnSetup::ReportTutorialProgress() const
{
    constexpr int kReportedHalfInnings = 6;
    const int matchCount = Tutorial::GetMatchCount();
    if ((matchCount != 1 && matchCount != 2) || m_match->HalfInningsStarted() > kReportedHalfInnings)
        return;
    const FtueStep first =
        matchCount == 1 ? FtueStep::match_1_start_half_inning_1 : FtueStep::match_2_start_half_inning_1;
    Analytics::ftueStep(static_cast<FtueStep>(static_cast<int>(first) + m_match->HalfInningsStarted() - 1));
}

void MatchTurnSetup::CallUpBatter() const
{
    MatchManager& m = *m_match;
    // Moves on to the next batter first, as the card images below are looked up from the current
    // and the next one.
    m.CycleBatter(m.currentPlayerIndex);
    m.MatchHud->SetPlayerCardImage(m.currentPlayerIndex, m.GetCurrentBatterId(), m.GetNextBatterId(),
                                   m.GetCurrentBatterLevel(), m.GetNextBatterLevel(), m.IsBotTurn());
    // SetUpTurn tests this later in the same pass and so begins a new at-bat.
    m.strikes = 0;
    Analytics::startTurn(m);
    // With this rule on, each batter gets freshly drawn fielders here. With it off,
    // PresentHalfInning draws the spots once per half-inning and BeginAtBat fills them.
    if (!GameState()->Game().RefreshFieldersPerBatting())
        return;
    m.pitcher->ResetBall(m.Ball);
    m.RandomizeFielders();
    m.UpdateFielders();
}

void MatchTurnSetup::TakePositions() const
{
    MatchManager& m = *m_match;
    m.Bot->canSwing = m.IsBotTurn();
    m.Bot->SetEmoteDelay(GameState()->Game().GetBotEmoteCooldown());
    m.UpdateBatter(false, false);
    m.UpdatePitcher();
    // Drawn on each pass, even in the middle of an at-bat, so both peers use up PitchSelect at the
    // same pace.
    m.pitcher->RandomizePitch(m.NetRandom().PitchSelect);
    // The ball's place is reckoned from where the pitcher stands at this moment.
    m.pitcher->ResetBall(m.Ball);
    m.MatchHud->UpdateOutText(m.outs);
    m.MatchHud->UpdateStrikesText(m.strikes);
    m.MatchHud->emotePanel->ShowToggleButton(true);
    m.Field->homerunDoor->Open();
}

Routine MatchTurnSetup::PresentHalfInning()
{
    MatchManager& m = *m_match;
    m.pitcher->DoDropEffect();
    // Zero or less in the regular innings. In a match of 3 innings, the fourth gives 1.
    const int extraInning = m.CurrentInning() - m.PreMatchData->inningsPerMatch;
    if (const int loaded = GameState()->Match().GetNumLoadedBasesForExtraInning(extraInning); loaded > 0) {
        co_await Seconds{0.5f};
        LoadExtraInningRunners(loaded);
    }
    if (m.HalfInningsStarted() == 1) {
        m.SetShowScoreSequence(true);
        m.ShowTurnStartMessage();
    }
    co_await Seconds{1.7f};
    m.SetShowScoreSequence(false);
    // The banner of the sides has made room.
    if (MatchManager::AreBallGuidesOffered() && !m.IsBotTurn() && m.innings[0] == 1)
        m.MatchHud->tutorial->ShowBallGuide(true);
    if (!GameState()->Game().RefreshFieldersPerBatting())
        m.RandomizeFielders();
}

// They are those who bat before the one at the plate, the nearest on the first free base.
void MatchTurnSetup::LoadExtraInningRunners(int count) const
{
    MatchManager& m = *m_match;
    const std::vector<std::string>& order = m.Side(m.currentPlayerIndex).battingOrder;
    int64_t place = m.currentBatterCardIndex[m.currentPlayerIndex];
    for (int base = 0; base < Field::kHomePlate && count > 0; ++base) {
        // The two calls count bases differently: the base that is 1 here is 0 for
        // LoadRunnerAtBase. An occupied base uses up neither the count nor a batter.
        if (m.HasRunnerAtBaseIndex(base + 1))
            continue;
        // Steps back through the order and wraps at its start: with nine batters and place 0 at
        // the plate, the runners come from places 8 and then 7.
        place = (place > 0 ? place : std::ssize(order)) - 1;
        m.LoadRunnerAtBase(base, At(order, place));
        --count;
    }
}

void MatchTurnSetup::BeginAtBat() const
{
    MatchManager& m = *m_match;
    // Comes before ShowBattingAids, which hands the field's doors to the ball guides.
    m.RandomizeDoors();
    if (!GameState()->Game().RefreshFieldersPerBatting())
        m.UpdateFielders();
    ShowBattingAids();
    m.IncreaseBatterStats(GameServer::BatterStatKey::AtBatCount, 1);
}

void MatchTurnSetup::ShowBattingAids() const
{
    if (!MatchManager::AreBallGuidesOffered())
        return;
    Bat& bat = *m_match->Bat;
    if (m_match->IsBotTurn())
        bat.HideBallGuides();
    else
        bat.ShowBallGuides(m_match->Field->fieldDoors);
    if (Tutorial::GetMatchCount() < Tuning::tutorial()->matchesToShowArrowHelper)
        bat.useHelperArrow = true;
}

// The batter's card brings the doors that score, and the pitcher's those that do not.
Routine MatchTurnSetup::PresentVersus()
{
    MatchHud& hud = *m_match->MatchHud;
    Field& field = *m_match->Field;
    GameplayAudioEvents& sounds = *Tuning::gameplayAudioEvents();
    co_await hud.versusHud->I_DoVsPresentation(hud.GetPlayerCardTransform(0), hud.GetPlayerCardTransform(1));
    co_await Seconds{0.5f};

    // Muted until both halves are shown, so the one doorsRefreshing sound for each side stands for
    // its doors.
    field.SetAllDoorsMute(true);
    // The batting side comes first, so the comparison below yields true for the first round and
    // false for the second.
    const std::array sides{m_match->currentPlayerIndex, m_match->GetNextPlayerIndex()};
    for (const int side : sides) {
        hud.PunchScaleCard(side, 0.5f);
        co_await Seconds{0.2f};
        field.DoDoorTypePresentation(side == m_match->currentPlayerIndex, 0);
        sounds.doorsRefreshing.Play();
        co_await Seconds{0.5f};
    }
    sounds.cardsDown.Play();
    hud.ResetCardPosition(0);
    hud.ResetCardPosition(1);
    // Not awaited, so the cards leave while SetUpTurn goes on to the boost window.
    m_match->StartRoutine(hud.versusHud->I_DoExitVsPresentation());
    field.SetAllDoorsMute(false);
}
