#include "client/ui/modes/season/SeasonLeaderboardResultsPopupScreen.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/CoroutineManager.h"
#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/season/SeasonDisplay.h"
#include "client/ui/modes/season/SeasonLeaderboardResultsWidget.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(SeasonLeaderboardResultsPopupScreen);

using namespace GameServer;

namespace {

constexpr int kRowsShown = 3;

void PlayIfSet(FMODEventWrapper& sound)
{
    if (!sound.Event.empty())
        sound.Play();
}

// While only others play a further qualifier, the rules answer Qualifier too.
bool IsUnderWay(SeasonTournamentFunctions::RoundFormat format)
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    return season.IsUserEntered(ActiveEvent::Any().modeId) && season.GetActiveRoundType(ServerTime::UtcNow()) == format;
}

void AfterReveal(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate, const GrantedRewards& rewards)
{
    // What followed the reveal may have led home already.
    if (MenuManager::IsActive(SeasonLeaderboardResultsPopupScreen::Instance()))
        SeasonLeaderboardResultsPopupScreen::Close();
    OpenCrateScreen::AttemptReturnToHubAfterComplete(gamestate, rewards);
}

} // namespace

void SeasonLeaderboardResultsPopupScreen::Show(const std::vector<Result>& results)
{
    if (results.empty())
        return;
    const Ref<SeasonLeaderboardResultsPopupScreen> popup = Open();
    popup->m_presentation.Stop();
    // Not its own routine, which a screen that covers the popup would end.
    popup->m_presentation = CoroutineManager::StartCoroutine(popup->PresentResults(results.front()));
}

// A team's profile that covered the popup has ended its countdown.
void SeasonLeaderboardResultsPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    if (m_nextRoundInfoContainer->IsActiveSelf())
        AwaitRound(m_awaitedRound);
}

void SeasonLeaderboardResultsPopupScreen::OnCloseButtonClicked()
{
    // Whoever leaves now does not want to see the crate later, either.
    if (m_presentation.IsRunning() && m_rewards)
        RewardClaims::ConfirmSeen(*m_rewards);
    m_presentation.Stop();
    Close();
}

Routine SeasonLeaderboardResultsPopupScreen::PresentResults(Result result)
{
    m_isOkPressed = false;
    m_rewards = result.rewards;
    const std::string crateId = result.rewards ? result.rewards->rewardId : "";
    // Its place is there from the start, so that nothing moves when the crate comes.
    m_rewardContainer->SetActive(!crateId.empty());
    m_rewardImage->Owner()->SetActive(false);
    ShowStandings(result, ShowVerdict(result));
    m_extraText->Owner()->SetActive(!m_extraText->GetText().empty());
    SeasonDisplay::ReportPlacement(result.finalRank);
    co_await PanelMotion::PopIn(m_contentPanel);

    if (!crateId.empty())
        co_await PresentCrate(crateId);
    co_await Until([&] { return m_isOkPressed; });

    Analytics::seasontournamentClaimRewards(result);
    if (crateId.empty())
        co_return Close();
    OpenCrateScreen::Show(result.rewards, Tournaments::VisualOfCrate(crateId), &AfterReveal,
                          PendingReward::Type::NoType);
}

bool SeasonLeaderboardResultsPopupScreen::ShowVerdict(const Result& result)
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    const RoundFormat format = season.GetRoundFormat(season.GetRoundIndexFromLeaderboarId(result.tournamentId));
    SeasonTournamentTuning& visual = *SeasonDisplay::VisualOf(result.eventKey);
    SeasonDisplay::ShowArt(visual, m_eventBorder, m_eventBG, m_eventBanner);
    SeasonDisplay::ShowRound(visual.GetVisualRoundInfo(format), m_roundTitleText, m_roundTitleBG);
    m_nextRoundInfoContainer->SetActive(false);
    m_roundInProgressContainer->SetActive(false);
    m_continueButtonText->SetText(Localization::Get("CONTINUE_TEXT"));

    if (format == RoundFormat::Qualifier)
        return ShowQualifierVerdict(result, visual);
    if (format == RoundFormat::Season)
        return ShowSeasonVerdict(visual);
    ShowFinalVerdict(result, visual);
    return false;
}

bool SeasonLeaderboardResultsPopupScreen::ShowQualifierVerdict(const Result& result, SeasonTournamentTuning& visual)
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    const int qualifiers = season.GetNumberOfQualifyingRounds(result.eventKey, result.eventDifficulty);
    const auto qualifiersPast = [&](DateTime time) {
        return season.GetCurrentQualifyingRoundIndex(time, result.eventKey, result.eventDifficulty);
    };
    const bool hasQualified = season.IsEligibleForRound(RoundFormat::Season);
    // The rules know the qualifiers only until the event ends.
    const bool isEventOn = season.IsUserEntered(ActiveEvent::Any().modeId);
    if (isEventOn)
        m_roundTitleText->SetText(SeasonDisplay::TriesText("QUALIFYING_ROUND_PROGRESS_TEXT",
                                                           qualifiersPast(result.tournamentEnd) + 1, qualifiers));
    ShowQualification(hasQualified);

    if (hasQualified && season.GetActiveRoundType(ServerTime::UtcNow()) == RoundFormat::Season) {
        SeasonDisplay::ShowRound(visual.GetVisualRoundInfo(RoundFormat::Season), m_roundTitleText, m_roundTitleBG);
        m_roundInProgressContainer->SetActive(true);
        PlayIfSet(visual.EventSoundEvents.SeasonHasBegun);
    } else if (hasQualified) {
        PlayIfSet(visual.EventSoundEvents.QualifiedForSeason);
        AwaitRound(RoundFormat::Season);
    } else if (isEventOn && qualifiersPast(ServerTime::UtcNow()) < qualifiers) {
        PlayIfSet(visual.EventSoundEvents.DidNotQualify);
        m_extraText->SetText(Localization::Get("TRY_AGAIN_TEXT"));
        AwaitRound(RoundFormat::Qualifier);
    }
    return !hasQualified;
}

bool SeasonLeaderboardResultsPopupScreen::ShowSeasonVerdict(SeasonTournamentTuning& visual)
{
    const bool hasQualified = gamestate()->SeasonTournament().IsEligibleForRound(RoundFormat::Final);
    ShowQualification(hasQualified);
    PlayIfSet(hasQualified ? visual.EventSoundEvents.PlayoffsHaveBegun : visual.EventSoundEvents.SeasonHasEnded);
    if (hasQualified) {
        SeasonDisplay::ShowRound(visual.GetVisualRoundInfo(RoundFormat::Final), m_roundTitleText, m_roundTitleBG);
        AwaitRound(RoundFormat::Final);
    }
    return !hasQualified;
}

void SeasonLeaderboardResultsPopupScreen::ShowFinalVerdict(const Result& result, SeasonTournamentTuning& visual)
{
    PlayIfSet(visual.EventSoundEvents.EventEnded);
    if (!gamestate()->SeasonTournament().IsEligibleForRound(RoundFormat::Final))
        return ShowQualification(false);
    m_continueButtonText->SetText(Localization::Get("CLAIM"));
    m_resultText->SetText(Localization::Get("YOU_RANKED_TEXT"));
    m_extraText->SetText(LocalizationUtility::GetPositionText(result.finalRank));
}

void SeasonLeaderboardResultsPopupScreen::ShowQualification(bool hasQualified)
{
    m_resultText->SetText(
        Localization::Get(hasQualified ? "ELIMINATION_TOURNAMENT_COMPLETE_CONGRATULATION" : "DID_NOT_QUALIFY_TEXT"));
    m_extraText->SetText(hasQualified ? Localization::Get("YOU_QUALIFIED_TEXT") : "");
}

void SeasonLeaderboardResultsPopupScreen::ShowStandings(const Result& result, bool isOut)
{
    m_leaderboardResultsWidget->Owner()->SetActive(result.finalLeaderboard != nullptr);
    if (!result.finalLeaderboard)
        return;
    const auto boards = gamestate()->SeasonLeaderboards().Season();
    auto standings = boards.CreateLeaderboard(*result.finalLeaderboard);
    const int lastPromoted =
        gamestate()->SeasonTournament().Season().GetLeagueChangeThreshold(result.tournamentTuningKey).first;
    const int rows = std::min(kRowsShown, standings.actualSize);
    const int top = std::clamp(isOut ? lastPromoted - 1 : 0, 0, standings.actualSize - rows);
    boards.ModifyLeaderboardWithRanks(standings, top, rows, true);
    m_leaderboardResultsWidget->Populate(std::move(standings), result.tournamentTuningKey);
}

void SeasonLeaderboardResultsPopupScreen::AwaitRound(RoundFormat nextRoundType)
{
    m_awaitedRound = nextRoundType;
    m_countdown.Stop();
    m_countdown = StartRoutine(UpdateTimeToNextRound());
}

Routine SeasonLeaderboardResultsPopupScreen::UpdateTimeToNextRound()
{
    m_nextRoundStartsText->SetText(Localization::Get(SeasonDisplay::RoundStartsTerm(m_awaitedRound)));
    m_nextRoundInfoContainer->SetActive(true);
    co_await Tournaments::CountDown(m_timeToNextRoundText,
                                    gamestate()->SeasonTournament().GetStartTimeForRound(m_awaitedRound));
    m_nextRoundInfoContainer->SetActive(false);
    // For a player who comes late, that round may be over too.
    m_roundInProgressContainer->SetActive(IsUnderWay(m_awaitedRound));
}

Routine SeasonLeaderboardResultsPopupScreen::PresentCrate(std::string crateId)
{
    Tournaments::ShowSmallCrate(m_rewardImage, Tournaments::VisualOfCrate(crateId));
    co_await Seconds{0.75f};
    Tuning::gameplayAudioEvents()->PR_PrizeAppear.Play();
    m_rewardImage->Owner()->SetActive(true);
    PanelMotion::Punch(m_rewardImage->GetTransform(), 0.2f, 0.5f);
    co_await Seconds{1};
}
