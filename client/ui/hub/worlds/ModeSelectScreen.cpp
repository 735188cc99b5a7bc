#include "client/ui/hub/worlds/ModeSelectScreen.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/audio/MenuAudioEvents.h"
#include "client/common/events/AppEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/rules/economy/EventRewardsFunction.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/startup/LoadingTips.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/hub/worlds/ModeSelectButtons.h"
#include "client/ui/hub/worlds/WorldSelectScreen.h"
#include "engine/assets/SceneLoader.h"
#include "engine/controls/PageSnap.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Canvas.h"

#include <algorithm>

REGISTER_CLASS(ModeSelectScreen);

void ModeSelectScreen::Show(bool focusOnVerses)
{
    if (const Ref<ModeSelectScreen> screen = Open())
        screen->SetupScreen(focusOnVerses);
}

void ModeSelectScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    for (int page = 0; page < m_modeButtonContent->ChildCount(); ++page) {
        const Ref<SceneObject> tile = m_modeButtonContent->Child(page);
        if (const Ref<Button> button = tile->GetComponent<Button>())
            button->onClick.Add(this, [this, page] { ModeSelectButtonPressed(page); });
        if (const Ref<ModeSelectButtonBase> mode = tile->GetComponent<ModeSelectButtonBase>()) {
            mode->SetButtonIndex(page);
            m_modeSelectButtons.push_back(mode);
        }
        if (tile->GetComponent<ModeSelectButtonVersus>())
            m_versusPage = page;
    }
}

void ModeSelectScreen::OnOpen()
{
    GameMenu::OnOpen();
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent("EventToken"));
}

void ModeSelectScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    StartRoutine(CheckCallouts());
    HeaderPanelWidget::SetUserInfoWidgetVisible(true);
}

void ModeSelectScreen::SetupScreen(bool focusOnVerses)
{
    HeaderPanelWidget::SetUserInfoWidgetVisible(true);
    m_eventCardPackWidget->SetActive(gamestate()->EventRewards().IsUnlocked());
    StartRoutine(CheckCallouts());
    audioEvents()->CheckAndStartMenuMusic();
    Tweens::Scale(m_controlRoot, 0.2f, 0.3f).From().With(Ease::OutBack);
    // Every road to a match starts here, and none may find what the last one left.
    GameManager::PreMatch().Reset();

    ChooseFocus(focusOnVerses);
    StartRoutine(ScrollToSelection(m_lastSelected));
    Canvas::UpdateAll();
}

void ModeSelectScreen::ChooseFocus(bool focusOnVerses)
{
    for (const Ref<ModeSelectButtonBase> mode : m_modeSelectButtons)
        mode->UpdateButtonState();
    std::ranges::stable_sort(m_modeSelectButtons, std::greater(), [](auto mode) { return mode->GetPriority(); });

    const auto begun = std::ranges::find_if(m_modeSelectButtons, [](auto mode) { return mode->ShouldShow(); });
    if (begun != m_modeSelectButtons.end())
        m_lastSelected = (*begun)->GetButtonIndex();
    if (focusOnVerses || m_lastSelected == -1)
        m_lastSelected = m_versusPage;
}

Routine ModeSelectScreen::ScrollToSelection(int page)
{
    co_await NextFrame{};
    m_scrollSnap->ChangePage(page);
}

Routine ModeSelectScreen::CheckCallouts()
{
    co_await NextFrame{};
    if (MenuManager::GetTopMenu() == Instance() &&
        (CalloutManager::MatchPromptCheck() || CalloutManager::MatchPrompt2Check()))
        CalloutScreen::ShowHighlight(GetVersusButton()->GetComponent<RectTransform>(), 0, CalloutScreen::kTapToDismiss);
}

Ref<ModeSelectButtonVersus> ModeSelectScreen::GetVersusButton() const
{
    return m_modeButtonContent->Child(m_versusPage)->GetComponent<ModeSelectButtonVersus>();
}

void ModeSelectScreen::DisableScrollAndFocusBlockingArea()
{
    StartRoutine(DisableScrollInTutorial());
}

Routine ModeSelectScreen::DisableScrollInTutorial()
{
    co_await NextFrame{};
    m_scrollSnap->ChangePage(m_versusPage, PageMove::Snap);
    co_await NextFrame{};
    m_scrollSnap->SetEnabled(false);
    m_scrollSnap->GetComponent<ScrollView>()->SetEnabled(false);
}

void ModeSelectScreen::OnVersusButtonClicked()
{
    if (RosterScreen::CheckSalaryCap(gamestate()))
        return;
    m_lastSelected = m_versusPage;
    WorldSelectScreen::Show();
}

void ModeSelectScreen::OnPracticeButtonCLicked()
{
    EventManager::Raise(GameEvents::GameStatusChangedEvent(GameStatus::PLAYING_MATCH, true));
    PreMatchData& match = GameManager::PreMatch();
    match.FaceTrainer(MatchType::PRACTICE);

    SceneLoader::LoadAsync(match.fieldScene);
    AudioManagerBehaviour::FadeMusic(1);
    MenuManager::Hide();
}

void ModeSelectScreen::OnClickXPUnlockInfo()
{
    LoadingTipPopupScreen::Show("loading_xp");
}

void ModeSelectScreen::OnBackPressed()
{
    HubScreen::Show();
}
