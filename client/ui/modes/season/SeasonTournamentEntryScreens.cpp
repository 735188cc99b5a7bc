#include "client/ui/modes/season/SeasonTournamentEntryScreens.h"

#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/season/SeasonDisplay.h"
#include "client/ui/modes/season/SeasonTournamentRows.h"
#include "client/ui/modes/season/SeasonTournamentScreen.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(SeasonTournamentRulesPopupScreen);
REGISTER_CLASS(SeasonTournamentSelectDifficultyScreen);
REGISTER_CLASS(SeasonTournamentSelectLevelPopupScreen);

using namespace GameServer;

void SeasonTournamentRulesPopupScreen::Show(const std::string& eventKey, const std::string& eventId,
                                            OpsTuningType eventType, bool isFirstEnteringMode)
{
    const Ref<SeasonTournamentRulesPopupScreen> screen = Open();
    screen->m_event = {.modeKey = eventKey, .modeId = eventId, .modeType = eventType};
    screen->m_selectDifficultyContainer->SetActive(isFirstEnteringMode);
    SeasonDisplay::ShowArt(*SeasonDisplay::VisualOf(eventKey), screen->m_eventBorder, screen->m_eventBG,
                           screen->m_eventBanner);
}

void SeasonTournamentRulesPopupScreen::OnSelectDifficulty()
{
    SeasonTournamentSelectDifficultyScreen::Show(m_event);
}

void SeasonTournamentRulesPopupScreen::Hide()
{
    m_selectDifficultyContainer->IsActiveSelf() ? ModeSelectScreen::Show() : Close();
}

void SeasonTournamentSelectDifficultyScreen::Show(const OpEventInfo& event)
{
    const Ref<SeasonTournamentSelectDifficultyScreen> screen = Open();
    screen->m_event = event;
    screen->SetupScreen();
}

void SeasonTournamentSelectDifficultyScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    SetupScreen();
}

void SeasonTournamentSelectDifficultyScreen::SetupScreen()
{
    SeasonDisplay::ShowArt(*SeasonDisplay::VisualOf(m_event.modeKey), m_eventBorder, m_eventBG);
    m_difficultyList->Populate(gamestate()->SeasonTournament().GetAllDifficulties(m_event.modeKey),
                               [&](const std::string& difficulty, Ref<SceneObject> row) {
                                   row->GetComponent<SeasonTournamentDifficultyWidget>()->Populate(
                                       m_event.modeKey, difficulty,
                                       {this, &SeasonTournamentSelectDifficultyScreen::OnSelectDifficulty});
                               });
}

void SeasonTournamentSelectDifficultyScreen::OnSelectDifficulty(const std::string& difficulty)
{
    // After the event's end there is only the next one to preview, weeks away.
    if (ActiveEvent::Any().modeId != m_event.modeId)
        return Tournaments::ShowTimeUp();
    SeasonTournamentSelectLevelPopupScreen::Show(m_event, difficulty);
}

void SeasonTournamentSelectLevelPopupScreen::Show(const OpEventInfo& event, const std::string& desiredDifficulty)
{
    const Ref<SeasonTournamentSelectLevelPopupScreen> screen = Open();
    screen->m_event = event;
    screen->m_desiredDifficultyKey = desiredDifficulty;
    screen->SetupScreen();
    screen->m_timer.Stop();
    screen->m_timer = screen->StartRoutine(screen->UpdateTimeRemaining());
}

// The store may have covered it, which ends its routines.
void SeasonTournamentSelectLevelPopupScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    if (!m_timer.IsRunning())
        m_timer = StartRoutine(UpdateTimeRemaining());
}

void SeasonTournamentSelectLevelPopupScreen::SetupScreen()
{
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    const DateTime now = ServerTime::UtcNow();
    const std::string& key = m_event.modeKey;
    const std::string& difficulty = m_desiredDifficultyKey;
    const SeasonTournamentFunctions::Preview preview(season, now, key, difficulty);
    const int round = season.GetActiveRound(now);
    m_roundEnd = season.GetEndTimeForActiveRound();

    const Ref<SeasonTournamentTuning> visual = SeasonDisplay::VisualOf(key);
    SeasonDisplay::ShowArt(*visual, m_eventBorder, m_eventBG, m_eventBanner);
    SeasonDisplay::ShowDifficulty(visual->GetVisualDifficultyInfo(difficulty), m_difficultyText, m_difficultyBG);
    m_roundBG->SetColor(visual->GetVisualRoundInfo(season.GetRoundFormat(round)).BGColor);

    const int qualifiers = season.GetNumberOfQualifyingRounds(key, difficulty);
    const int past = season.GetCurrentQualifyingRoundIndex(now, key, difficulty);
    m_roundIndexText->SetText(Format("{0}/{1}", past + 1, qualifiers));
    m_eventInfoText->SetText(SeasonDisplay::TriesText("SEASON_TOURNAMENT_INTRO_TEXT", qualifiers - past,
                                                      season.GetMaxMatchesForRound(round)));
    SeasonDisplay::ShowFee(*m_entryFeeText, season.GetTournamentEntryCost(key, difficulty));
    SeasonDisplay::ShowFee(*m_feePerMatch, season.GetTournamentMatchEntryCost());
    m_rewardPerMatch->SetPrice(season.GetTournamentMatchEntryCost() * 2);
}

Routine SeasonTournamentSelectLevelPopupScreen::UpdateTimeRemaining()
{
    co_await Tournaments::CountDown(m_roundTimeLeftText, m_roundEnd);
    // Never inside the step of the stack that has brought it back.
    co_await NextFrame{};
    Close();
}

void SeasonTournamentSelectLevelPopupScreen::OnSelectDifficulty()
{
    const CurrencyDict fee =
        gamestate()->SeasonTournament().GetTournamentEntryCost(m_event.modeKey, m_desiredDifficultyKey);
    if (gamestate()->Currency().CanAfford(fee))
        return EnterTournament();
    CurrencyConversionDynamicOfferPopupScreen::Show(fee,
                                                    {this, &SeasonTournamentSelectLevelPopupScreen::EnterTournament});
}

void SeasonTournamentSelectLevelPopupScreen::EnterTournament()
{
    const auto result = gamestate()->ExecuteCommand(CommandApi::SeasonTournament::CreateSeasonTournament{
        .difficultyKey = m_desiredDifficultyKey, .tournamentTuningKey = m_event.modeKey});
    if (!result)
        return Tournaments::ShowRefusal();
    Analytics::startNewSeasonTournament(m_event.modeKey, m_desiredDifficultyKey, *result);
    SeasonTournamentScreen::Show(m_event.modeKey, m_event.modeId, m_event.modeType);
}
