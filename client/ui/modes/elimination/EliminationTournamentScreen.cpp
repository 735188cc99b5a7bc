#include "client/ui/modes/elimination/EliminationTournamentScreen.h"

#include "client/common/Localization.h"
#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/economy/CardFunctions.h"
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
#include "client/ui/modes/difficulty/SelectDifficulty.h"
#include "client/ui/modes/elimination/EliminationTournament.h"
#include "client/ui/modes/elimination/EliminationTournamentMatchResultsScreen.h"
#include "client/ui/modes/elimination/EliminationTournamentRows.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Layout.h"

REGISTER_CLASS(EliminationTournamentScreen);

using namespace GameServer;

namespace {

constexpr float kHowToSeconds = 0.3f;

OpEventInfo s_currentEvent;

const StartupHook kReload{StartupHook::Reset, [] { s_currentEvent = {}; }};

} // namespace

void EliminationTournamentScreen::Show(const std::string& eventKey, const std::string& eventId, OpsTuningType eventType)
{
    s_currentEvent = {.modeKey = eventKey, .modeId = eventId, .modeType = eventType};
    Open();
}

void EliminationTournamentScreen::OnOpen()
{
    GameMenu::OnOpen();
    Init();
}

// The store may have covered the screen, which ends its routines, and may have sold the player coins.
void EliminationTournamentScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    if (!m_isCountingDown)
        return;
    SelectDifficulty(m_selectedDifficulty);
    if (!m_timer.IsRunning())
        m_timer = StartRoutine(UpdateTimeLeft());
}

// Also from its rules, which lie over it.
void EliminationTournamentScreen::OnBackPressed()
{
    m_howToPopupRoot->SetActive(false);
    ModeSelectScreen::Show();
}

void EliminationTournamentScreen::Init()
{
    const EliminationTournamentFunctions run = gamestate()->EliminationTournament();
    const bool hasEntered = run.IsParticipatingInEvent(s_currentEvent.modeId);
    m_hasForfeited = hasEntered && run.HasForfeited();
    const bool isOnLadder = hasEntered && !m_hasForfeited;
    const bool mustBuyBack = isOnLadder && run.HasToBuyBack(s_currentEvent.modeId);

    m_timer.Stop();
    m_isCountingDown = !isOnLadder;
    m_participatingContainer->SetActive(isOnLadder);
    m_notParticipatingContainer->SetActive(!isOnLadder);
    m_buyBackButton->SetActive(mustBuyBack);
    for (const Ref<DynamicImage>& banner : m_eventBanners)
        banner->SetSpriteName(EliminationTournament::BannerOf(s_currentEvent.modeKey));

    if (isOnLadder)
        PopulateParticipating();
    else
        PopulateNotParticipating();
    if (mustBuyBack)
        EliminationTournamentMatchResultsScreen::ShowEliminated();
}

void EliminationTournamentScreen::PopulateNotParticipating()
{
    const auto difficulties = gamestate()->EliminationTournament().GetAllDificulties(s_currentEvent.modeKey);
    m_difficultyTabs.clear();
    m_difficultyButtonsPanel->Populate(difficulties, [&](const std::string& difficulty, Ref<SceneObject> tab) {
        m_difficultyTabs.push_back(tab->GetComponent<SelectDifficultyButtonWidget>());
        m_difficultyTabs.back()->Setup(difficulty, difficulties.size() < 2 ? "" : difficulty,
                                       {this, &EliminationTournamentScreen::SelectDifficulty});
    });
    SelectDifficulty(First(difficulties));
    m_timer = StartRoutine(UpdateTimeLeft());
}

void EliminationTournamentScreen::SelectDifficulty(const std::string& difficulty)
{
    m_selectedDifficulty = difficulty;
    const CurrencyDict cost = EntryCost();
    const CurrencyType shown =
        cost.ValueOr(CurrencyType::Regular, 0) > 0 ? CurrencyType::Regular : CurrencyType::Premium;
    m_eventCostText->SetPrice(shown, cost.ValueOr(shown, 0));
    m_eventCostButtonText->SetPrice(shown, cost.ValueOr(shown, 0), gamestate()->Currency().CanAfford(cost));
    ShowRequirement();
    ShowRewards();
    for (const Ref<SelectDifficultyButtonWidget>& tab : m_difficultyTabs)
        tab->SetSelected(tab->GetDifficulty() == m_selectedDifficulty);
}

void EliminationTournamentScreen::ShowRequirement()
{
    const int required = gamestate()->EliminationTournament().GetRequiredTeamLevelForDifficulty(s_currentEvent.modeKey,
                                                                                                m_selectedDifficulty);
    const bool isBlocked = m_hasForfeited || gamestate()->Cards().GetTeamLevel() < required;
    m_requirementText->SetText(m_hasForfeited
                                   ? Localization::Get("ELIMINATION_TOURNAMENT_ELIMINATED")
                                   : Tournaments::RequirementText("BOSS_HUNT_XP_REQUIREMENT_TEXT", required));
    m_entryButton->SetActive(!isBlocked);
    m_requirementDisplay->SetActive(isBlocked);
}

void EliminationTournamentScreen::ShowRewards()
{
    const auto crates =
        gamestate()->EliminationTournament().GetAllMatchRewardCrate(s_currentEvent.modeKey, m_selectedDifficulty);
    const auto& rungs = EliminationTournament::LadderOf(s_currentEvent.modeKey, m_selectedDifficulty).Matches;
    const auto fill = [&](int rung, Ref<SceneObject> row) {
        row->GetComponent<EliminationTournamentRewardContainer>()->Init(crates[rung], rung + 1,
                                                                        At(rungs, rung).botInfo.GetName());
    };
    m_rewardItems->PopulateCount(static_cast<int>(crates.size()), fill, true);
}

Routine EliminationTournamentScreen::UpdateTimeLeft()
{
    const OpEventInfo running = ActiveEvent::Any();
    const DateTime end = running.modeId == s_currentEvent.modeId ? running.endTime : DateTime();
    co_await Tournaments::CountDown(m_timeLeftText, end, Localization::Get("ELIMINATION_TOURNAMENT_ENDS_IN"));
    m_isCountingDown = false;
    Tournaments::ShowTimeUp();
}

void EliminationTournamentScreen::PopulateParticipating()
{
    const EliminationTournamentFunctions run = gamestate()->EliminationTournament();
    m_selectedDifficulty = run.GetCurrentSelectedDifficulty();
    const int rungs = run.GetTotalMatchesCount(s_currentEvent.modeKey, m_selectedDifficulty);
    const int wins = run.GetWins();
    m_roundsCountText->SetText(Format("<size=135%>{0}</size>/{1}", wins, rungs));
    m_championBanner->SetActive(wins >= rungs);

    Ref<RectTransform> nextRung;
    const auto fill = [&](int entryIndex, Ref<SceneObject> row) {
        const auto rung = row->GetComponent<EliminationTournamentEntryContainer>();
        rung->Init(s_currentEvent.modeKey, m_selectedDifficulty, entryIndex);
        if (entryIndex != wins)
            return rung->HideRoster();
        rung->ShowRoster();
        nextRung = row->GetRectTransform();
    };
    m_entriesPanel->PopulateCount(rungs, fill, true);
    if (!nextRung)
        return;
    Layout::RebuildNow(m_ladder->content);
    m_ladder->content->SetAnchoredPosition(m_ladder->PositionToCenter(*nextRung));
}

CurrencyDict EliminationTournamentScreen::EntryCost() const
{
    return gamestate()->EliminationTournament().GetTournamentEntryCost(s_currentEvent.modeKey, m_selectedDifficulty);
}

void EliminationTournamentScreen::_OnBuyEntryButtonPressed()
{
    if (gamestate()->Currency().CanAfford(EntryCost()))
        return _EnterTheEvent();
    CurrencyConversionDynamicOfferPopupScreen::Show(EntryCost(), {this, &EliminationTournamentScreen::_EnterTheEvent});
}

void EliminationTournamentScreen::_EnterTheEvent()
{
    if (m_difficultyTabs.size() < 2)
        return OnConfirmDifficulty(true);
    SelectDifficultyConfirmPopup::Show({this, &EliminationTournamentScreen::OnConfirmDifficulty});
}

void EliminationTournamentScreen::OnConfirmDifficulty(bool confirm)
{
    if (!confirm)
        return;
    gamestate()->ExecuteCommand(CommandApi::EnterEliminationTournament{.tournamentDifficulty = m_selectedDifficulty});
    if (!gamestate()->EliminationTournament().IsParticipatingInEvent(s_currentEvent.modeId))
        return Tournaments::ShowRefusal();
    Analytics::enterEliminationTournament(s_currentEvent.modeId, m_selectedDifficulty, EntryCost());
    Init();
}

void EliminationTournamentScreen::_OnBuyBackButtonPressed()
{
    EliminationTournament::BuyBack({this, &EliminationTournamentScreen::Init});
}

void EliminationTournamentScreen::ShowHowToPopup()
{
    Tweens::KillAll(m_howToPopupBackground);
    Tweens::KillAll(m_howToPopupContainer);
    m_howToPopupRoot->SetActive(true);
    m_howToPopupBackground->SetAlpha(0);
    m_howToPopupContainer->SetLocalScale({});
    Tweens::Fade(m_howToPopupBackground, 0.75f, kHowToSeconds);
    Tweens::Scale(m_howToPopupContainer, 1, kHowToSeconds).With(Ease::OutBounce);
}

void EliminationTournamentScreen::HideHowToPopup()
{
    Tweens::Fade(m_howToPopupBackground, 0, kHowToSeconds);
    Tweens::Scale(m_howToPopupContainer, 0, kHowToSeconds).OnComplete(this, [this] {
        m_howToPopupRoot->SetActive(false);
    });
}
