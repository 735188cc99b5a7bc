#include "client/ui/modes/season/SeasonLeaderboardUpdatePopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/modes/season/SeasonDisplay.h"
#include "client/ui/modes/season/SeasonLeaderboardResultsWidget.h"
#include "client/ui/modes/season/SeasonTournamentRows.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/LineLayout.h"

REGISTER_CLASS(SeasonLeaderboardUpdateWidget);
REGISTER_CLASS(SeasonLeaderboardUpdatePopupScreen);

using namespace GameServer;

namespace {

constexpr int kRowsInUpdate = 6;

auto Rounds()
{
    return gamestate()->SeasonTournament().Season();
}

auto Boards()
{
    return gamestate()->SeasonLeaderboards().Season();
}

// Where the row at `index` ends when the one at `from` is taken out and put in at `to`.
int IndexAfterMove(int index, int from, int to)
{
    return index == from ? to : to > from ? index - 1 : index + 1;
}

} // namespace

bool SeasonLeaderboardUpdateWidget::ShouldShow()
{
    const auto rounds = Rounds();
    const std::string id = rounds.GetActiveTournament();
    const DateTime now = ServerTime::UtcNow();
    if (!rounds.HasLeaderboardTeamInfo(id) || !rounds.IsActive(id, now))
        return false;

    const MatchRecord record = rounds.GetLastViewedLeaderboardRecord();
    const auto current = Boards().GetLeaderboard(id, now);
    const auto last = rounds.GetLastViewedTournamentId() == id
                          ? Boards().GetLeaderboard(id, rounds.GetLastViewedTournamentTime(),
                                                    rounds.GetLastViewedLeaderboardPoints(), record)
                          : Boards().GetLeaderboard(id, rounds.GetStartTime(id), 0, record);
    if (!current || !last || std::min(current->actualSize, last->actualSize) < kRowsInUpdate)
        return false;
    m_currentLeaderboard = *current;
    m_lastLeaderboard = *last;
    return current->userRank != last->userRank || Boards().ShouldAlwaysShowAtRank(current->userRank);
}

void SeasonLeaderboardUpdateWidget::Show(Ref<Transform> closeButton, const Callback<>& onRoundEnded)
{
    StopAllRoutines();
    m_leaderboardResults->Owner()->GetComponent<ColumnLayout>()->SetEnabled(true);
    const Leaderboard display =
        Boards().CreateDisplayLeaderboard(m_lastLeaderboard, m_currentLeaderboard, kRowsInUpdate);
    m_leaderboardResults->Populate(display, Rounds().GetTournamentTuningId(display.id));
    StartRoutine(Animate(display.userIndex, display.userRank - m_currentLeaderboard.userRank, closeButton));
    StartRoutine(UpdateTimeRemain(onRoundEnded));
}

void SeasonLeaderboardUpdateWidget::SetVisualData(const std::string& banner, const std::string& message,
                                                  const std::string& headerSpriteName)
{
    m_bannerText->SetText(banner);
    m_messageText->SetText(message);
    m_headerImage->SetSpriteName(headerSpriteName);
}

Routine SeasonLeaderboardUpdateWidget::Animate(int from, int rankChange, Ref<Transform> closeButton)
{
    closeButton->Owner()->SetActive(false);
    co_await PanelMotion::PopIn(m_dialogPanel);
    co_await Seconds{1};

    const int to = m_currentLeaderboard.userIndex;
    co_await MoveRows(from, to);
    auto& sounds = Tuning::menuAudio()->leaderboardScreen;
    (rankChange > 0 ? sounds.placeUp : sounds.placeDown).Play();
    m_leaderboardResults->OverrideLeaderboad(m_currentLeaderboard);
    for (int index = std::min(from, to); index <= std::max(from, to); ++index)
        m_leaderboardResults->SetData(IndexAfterMove(index, from, to),
                                      m_leaderboardResults->GetLeaderboardEntry(index));
    m_leaderboardResults->GetLeaderboardEntry(from)->PlayVFXEffect();

    co_await Seconds{0.5f};
    closeButton->Owner()->SetActive(true);
    PanelMotion::PopIn(closeButton);
}

Routine SeasonLeaderboardUpdateWidget::MoveRows(int from, int to)
{
    const auto rowAt = [&](int index) { return m_leaderboardResults->GetLeaderboardEntry(index)->GetTransform(); };
    m_leaderboardResults->Owner()->GetComponent<ColumnLayout>()->SetEnabled(false);
    const Ref<SceneObject> userRow = rowAt(from)->Owner();
    const Ref<SceneObject> list = userRow->Parent();
    const int siblingIndex = userRow->SiblingIndex();
    userRow->SetParent(m_placeholder);

    Tweens::NewSequence()
        .Append(Tweens::Scale(rowAt(from), 1.2f, 0.5f).With(Ease::OutCubic))
        .Append(Tweens::Scale(rowAt(from), 1, 0.5f).With(Ease::InCubic));
    if (from != to) {
        const Sequence moves = Tweens::NewSequence();
        for (int index = std::min(from, to); index <= std::max(from, to); ++index)
            moves.Insert(0, Tweens::Move(rowAt(index), rowAt(IndexAfterMove(index, from, to))->Position(), 1));
        co_await moves;
    }
    userRow->SetParent(list);
    userRow->SetSiblingIndex(siblingIndex);
}

Routine SeasonLeaderboardUpdateWidget::UpdateTimeRemain(Callback<> onRoundEnded)
{
    const DateTime end = Rounds().GetEndTime(m_currentLeaderboard.id);
    for (DateTime now = ServerTime::UtcNow(); now < end; now = ServerTime::UtcNow()) {
        m_TimeRemainText->SetTime(end - now);
        co_await Seconds{1};
    }
    m_TimeRemainText->SetText("Complete");
    onRoundEnded();
}

bool SeasonLeaderboardUpdatePopupScreen::AttemptShow(const Callback<>& onCloseCallback)
{
    const Ref<SeasonLeaderboardUpdatePopupScreen> popup = GetInstance();
    const Ref<SeasonLeaderboardUpdateWidget> widget = popup->m_leaderboardUpdateWidget;
    if (!widget->ShouldShow()) {
        onCloseCallback();
        return false;
    }
    Open();
    popup->m_onCloseCallback = onCloseCallback;
    popup->SetVisualData();
    widget->Show(popup->okButton->GetTransform(), &Close);
    SeasonDisplay::ReportPlacement(widget->GetDisplayingUserRank());
    return true;
}

void SeasonLeaderboardUpdatePopupScreen::SetVisualData()
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    const Ref<SeasonTournamentTuning> visual = SeasonDisplay::VisualOf(season.GetTuningKey());
    const auto& round = visual->GetVisualRoundInfo(season.GetRoundFormat(SeasonTournamentFunctions::kActiveRound));
    SeasonDisplay::ShowArt(*visual, m_eventBorder, m_eventBG);
    m_leaderboardUpdateWidget->SetVisualData(Localization::Get(round.TitleLoc), Localization::Get(round.DescLoc),
                                             Localization::Get(visual->eventBanner));
}

// A profile that covered the popup has ended the move that would have brought the button.
void SeasonLeaderboardUpdatePopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    okButton->Owner()->SetActive(true);
}

void SeasonLeaderboardUpdatePopupScreen::OnClose()
{
    GamePopup::OnClose();
    std::exchange(m_onCloseCallback, nullptr)();
    gamestate()->ExecuteCommand(CommandApi::SeasonTournament::UpdateLeaderboardLastViewed{});
}
