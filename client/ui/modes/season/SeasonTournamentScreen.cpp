#include "client/ui/modes/season/SeasonTournamentScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/BuildConfig.h"
#include "client/common/Localization.h"
#include "client/common/StringFormatExtensions.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/pvp/matchmaking/MatchmakingScreen.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/results/MatchResultsScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/RoutineTaskManager.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/season/SeasonDisplay.h"
#include "client/ui/modes/season/SeasonLeaderboardResultsWidget.h"
#include "client/ui/modes/season/SeasonTournamentEntryScreens.h"
#include "client/ui/modes/season/SeasonTournamentRows.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "engine/base/Format.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(SeasonTournamentScreen);

using namespace GameServer;

namespace {

using RoundFormat = SeasonTournamentFunctions::RoundFormat;

constexpr int kActiveRound = SeasonTournamentFunctions::kActiveRound;
constexpr int kStandingsTab = 0;

OpEventInfo s_season;

const StartupHook kReload{StartupHook::Reset, [] { s_season = {}; }};

} // namespace

void SeasonTournamentScreen::Show(const std::string& eventKey, const std::string& eventId, OpsTuningType eventType)
{
    s_season = {.modeKey = eventKey, .modeId = eventId, .modeType = eventType};
    Open();
}

void SeasonTournamentScreen::OnOpen()
{
    GameMenu::OnOpen();
    audioEvents()->CheckAndStartMenuMusic();
    SetupScreen();
}

// A full screen that covered this one has ended its timers and its watch for the round's end.
void SeasonTournamentScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    if (!m_isSetUp)
        SetupScreen();
}

void SeasonTournamentScreen::OnClose()
{
    GameMenu::OnClose();
    m_isSetUp = false;
    StopAllRoutines();
}

void SeasonTournamentScreen::SetupScreen()
{
    m_isSetUp = true;
    StopAllRoutines();
    StartRoutine(RoutineTaskManager::CheckForSeasonTournamentResults([] { HubScreen::Show(); }));
    m_debugButtons->SetActive(BuildConfig::IsDevBuild());
    ShowRound();

    const std::string leaderboardId =
        gamestate()->SeasonTournament().GetLastQualifiedTournamentLeaderboardId(ServerTime::UtcNow());
    if (leaderboardId.empty())
        return OnBackPressed();
    m_tabs->SetTab(kStandingsTab);
    StartRoutine(ShowLeaderboard(leaderboardId));
    ShowPrizesAndRounds();
    UpdatePlayButton();
    StartRoutine(AwaitRoundEnd());
    gamestate()->ExecuteCommand(CommandApi::SeasonTournament::UpdateLeaderboardLastViewed{});
}

void SeasonTournamentScreen::ShowRound()
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    const std::string& key = s_season.modeKey;
    const std::string difficulty = season.GetDifficulty();
    // Also of a round that the player sits out.
    const OpEventInfo event = OpScheduler().GetActiveEventMode(OpsTuningType::SeasonTournament);
    m_roundEnd = season.GetEndTimeForActiveRound(ServerTime::UtcNow(), event);
    m_matchEntryCost = season.GetTournamentMatchEntryCost(key, difficulty);
    m_costText->SetPrice(CurrencyType::Regular,
                         StringFormatExtensions::FormatPrice(m_matchEntryCost.ValueOr(CurrencyType::Regular, 0)));
    m_matchesPlayedText->SetText(
        Format("{0}/{1}", season.GetMatchesPlayedForRound(kActiveRound), season.GetMaxMatchesForRound(kActiveRound)));

    const Ref<SeasonTournamentTuning> visual = SeasonDisplay::VisualOf(key);
    const RoundFormat format = season.GetRoundFormat(kActiveRound);
    SeasonDisplay::ShowArt(*visual, m_eventBorder, m_eventBG, m_eventBanner);
    SeasonDisplay::ShowDifficulty(visual->GetVisualDifficultyInfo(difficulty), m_difficultyText, m_difficultyBG);
    SeasonDisplay::ShowRound(visual->GetVisualRoundInfo(format), m_roundTitleText, m_roundTitleBG);
    if (format != RoundFormat::Qualifier)
        return;
    const int qualifiers = season.GetNumberOfQualifyingRounds(key, difficulty);
    const int current = season.GetCurrentQualifyingRoundIndex(ServerTime::UtcNow(), key, difficulty) + 1;
    m_roundTitleText->SetText(SeasonDisplay::TriesText("QUALIFYING_ROUND_PROGRESS_TEXT", current, qualifiers));
}

Routine SeasonTournamentScreen::ShowLeaderboard(std::string leaderboardId)
{
    const auto leaderboard =
        gamestate()->SeasonLeaderboards().Season().GetLeaderboard(leaderboardId, ServerTime::UtcNow());
    if (!leaderboard)
        co_return;
    const std::string tuningId = gamestate()->SeasonTournament().Season().GetTournamentTuningId(leaderboardId);
    co_await m_leaderboardItemPanel->PopulateRoutine(*leaderboard, tuningId);
    SeasonDisplay::ReportPlacement(leaderboard->userRank);
    m_leaderboardItemPanel->AttemptScrollToUser();
}

void SeasonTournamentScreen::ShowPrizesAndRounds()
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    m_prizesDynamicScroll->Populate(season.GetFinalPrizeCrates(s_season.modeKey, season.GetDifficulty()),
                                    [](int index, const std::string& crateId, Ref<SceneObject> row) {
                                        row->GetComponent<SeasonTournamentRewardEntry>()->SetData(crateId, index + 1);
                                    });
    m_roundsItemPanel->Populate(SeasonDisplay::VisualOf(s_season.modeKey)->Rounds,
                                [](const SeasonTournamentTuning::RoundInfo& round, Ref<SceneObject> row) {
                                    row->GetComponent<SeasonTournamentRoundInfoEntry>()->SetData(round);
                                });
}

void SeasonTournamentScreen::UpdatePlayButton()
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    const bool isEligible = season.IsEligibleForRound(ServerTime::UtcNow());
    const bool canPlay = isEligible && season.GetMatchesRemainingForRound(kActiveRound) > 0;
    const bool awaitsSeason = !isEligible && season.GetRoundFormat(kActiveRound) == RoundFormat::Qualifier;

    m_playButton->SetActive(canPlay);
    m_qualifiedText->Owner()->SetActive(!canPlay);
    m_qualifiedText->SetText(Localization::Get(isEligible ? "MATCHES_COMPLETED_TEXT" : "DID_NOT_QUALIFY_TEXT"));
    m_playButtonContainer->SetActive(!awaitsSeason);
    m_qualifiedInfoContainer->SetActive(awaitsSeason);
    if (!awaitsSeason)
        return;
    m_nextRoundStartsText->SetText(Localization::Get(SeasonDisplay::RoundStartsTerm(RoundFormat::Season)));
    StartRoutine(AwaitSeason(season.GetStartTimeForRound(RoundFormat::Season)));
}

// Only a round with a match of the player's ends with results, which take this screen away.
Routine SeasonTournamentScreen::AwaitRoundEnd()
{
    const bool isUnplayed =
        m_playButton->IsActiveSelf() && gamestate()->SeasonTournament().GetMatchesPlayedForRound(kActiveRound) == 0;
    co_await Tournaments::CountDown(m_roundTimeLeftText, m_roundEnd);
    if (!isUnplayed)
        co_return;
    co_await Until([&] { return MenuManager::GetTopMenu() == this; });
    ModeSelectScreen::Show();
    GenericPopupScreen::Show("EVENT_TIME_UP_TITLE", "SERIES_ROUND_UNPLAYED", false, false);
}

Routine SeasonTournamentScreen::AwaitSeason(DateTime start)
{
    const bool isAhead = start > ServerTime::UtcNow();
    co_await Tournaments::CountDown(m_timeToNextRoundText, start);
    if (isAhead)
        SetupScreen();
}

void SeasonTournamentScreen::OnBackPressed()
{
    ModeSelectScreen::Show();
}

void SeasonTournamentScreen::OnRulesButton()
{
    SeasonTournamentRulesPopupScreen::Show(s_season.modeKey, s_season.modeId, s_season.modeType, false);
}

void SeasonTournamentScreen::OnPlayButtonPressed()
{
    if (IsRoundOver())
        return;
    if (gamestate()->Currency().CanAfford(m_matchEntryCost))
        return StartMatch();
    CurrencyConversionDynamicOfferPopupScreen::Show(m_matchEntryCost, {this, &SeasonTournamentScreen::StartMatch});
}

// Then the results or the message are about to take this screen away.
bool SeasonTournamentScreen::IsRoundOver() const
{
    return ServerTime::UtcNow() >= m_roundEnd;
}

void SeasonTournamentScreen::StartMatch()
{
    // While he bought the coins.
    if (IsRoundOver())
        return;
    // From one match's results the player comes straight back here, past every screen that resets the record.
    GameManager::PreMatch().Reset();
    MatchmakingScreen::Show(gamestate()->Trophies().GetCurrentWorldIndex(), OpsTuningType::SeasonTournament, false,
                            SeasonDisplay::VisualOf(s_season.modeKey)->sceneName, m_matchEntryCost);
}

void SeasonTournamentScreen::DebugPlayMatch(MatchResult result, bool showMatchResultsFlow)
{
    if (showMatchResultsFlow)
        OnBackPressed();
    MatchResultsScreen::SetupFakeMatch(result, 0, ActiveEvent::Any(),
                                       SeasonDisplay::VisualOf(s_season.modeKey)->sceneName,
                                       gamestate()->Bats().GetActiveBat(), "default_bat");
    if (showMatchResultsFlow)
        return MatchResultsScreen::Show();
    const auto& stats = GameManager::Instance()->postMatchData->playersMatchStats;
    gamestate()->EndMatch(stats[0], stats[1]);
    SetupScreen();
}
