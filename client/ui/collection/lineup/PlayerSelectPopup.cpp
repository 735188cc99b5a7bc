/*
 * Slides the choice of a card in over the roster and out again. Show fills the position panel and
 * starts the opening slide; a swap or the back button leads to the closing slide, which ends in
 * Close. The placements recorded on first opening are where the two halves return to. Show and
 * OnBackPressed stop the running routines first, so that an opening and a closing do not work
 * against each other.
 */
#include "client/ui/collection/lineup/PlayerSelectPopup.h"

#include "client/ui/collection/CardIconHosts.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "engine/base/Finally.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(PlayerSelectPopup);

using LineupCards::kSlideInSeconds;
using LineupCards::kSlideOutSeconds;

namespace {

// Moves only the vertical anchors and position and leaves the horizontal ones alone. Earlier
// tweens are killed first, since a half-finished slide would go on writing the same values. The
// three tweens last equally long, so waiting for the returned one covers them all.
Tween Slide(Ref<RectTransform> panel, Vector2 anchorsY, float anchoredY, float seconds)
{
    Tweens::KillAll(panel);
    Tweens::AnchorMin(panel, Axes::Y(anchorsY.x), seconds);
    Tweens::AnchorMax(panel, Axes::Y(anchorsY.y), seconds);
    return Tweens::MoveAnchored(panel, Axes::Y(anchoredY), seconds);
}

Tween Park(Ref<RectTransform> panel, const RectTransform::Values& hidden, float seconds)
{
    return Slide(panel, {hidden.anchorMin.y, hidden.anchorMax.y}, hidden.anchoredPosition.y, seconds);
}

} // namespace

Ref<PlayerSelectPopup> PlayerSelectPopup::Show(Ref<TestInventoryIcon> icon, GameServer::CardFieldPosition pos)
{
    const Ref<PlayerSelectPopup> popup = Open();
    // A closing routine may still be under way, and would otherwise reach Close after the popup
    // has been opened again.
    popup->StopAllRoutines();
    popup->m_positionPanel->Show(icon->GetCardId(), pos, false);
    popup->StartRoutine(popup->ShowPopupPanel(icon));
    return popup;
}

void PlayerSelectPopup::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    // Has to happen before the first slide; later the panels could stand in their shown place, and
    // closing would move them nowhere.
    m_hiddenTopPanel = m_popupTopPanel->GetValues();
    m_hiddenBottomPanel = m_popupBottomPanel->GetValues();
}

void PlayerSelectPopup::OnRefresh()
{
    GameMenu::OnRefresh();
    MainPanel::Highlight(MainPanel::Roster);
    MainPanel::SnapToMenu(this);
    m_positionPanel->Refresh();
}

Routine PlayerSelectPopup::ShowPopupPanel(Ref<TestInventoryIcon> icon)
{
    CalloutScreen::Hide();
    icon->Owner()->SetActive(false);
    // The roster's icon is hidden while its card slides in large, and comes back when this routine
    // ends or is destroyed early. The test is there because the icon itself may be gone by then.
    const Finally showAgain([&] {
        if (icon)
            icon->Owner()->SetActive(true);
    });
    m_bottomPanel->SetActive(true);
    // Not awaited, so both halves move at the same time.
    Slide(m_popupTopPanel, m_popupTopPanelAnchorTargetY, 0, kSlideInSeconds);
    co_await Slide(m_popupBottomPanel, m_popupBottomPanelAnchorTargetY, 0, kSlideInSeconds);
}

void PlayerSelectPopup::PresentSwapCard(const std::string& benchCardId, const std::string& deckCardId)
{
    // The roster is told even when this popup is not the active menu.
    if (RosterScreen::s_InstanceExists())
        RosterScreen::Instance()->SetCardSwap(benchCardId, deckCardId);
    if (MenuManager::IsActive(this)) {
        // The animation looks up both cards in the list, so it starts only when both are there.
        if (m_positionPanel->CanPresentSwap(benchCardId, deckCardId))
            StartRoutine(PresentSwapCardTweenForPopupPanel(benchCardId, deckCardId));
        OnRefresh();
    }
}

Routine PlayerSelectPopup::PresentSwapCardTweenForPopupPanel(std::string benchId, std::string deckId)
{
    co_await m_positionPanel->PresentSwap(benchId, deckId);
    co_await ClosePopupPanelAsync();
}

void PlayerSelectPopup::OnBackPressed()
{
    StopAllRoutines();
    StartRoutine(ClosePopupPanelAsync());
}

Routine PlayerSelectPopup::ClosePopupPanelAsync()
{
    CalloutScreen::Hide();
    m_positionPanel->contextMenuWidget->Hide();
    Park(m_popupTopPanel, m_hiddenTopPanel, kSlideOutSeconds);
    co_await Park(m_popupBottomPanel, m_hiddenBottomPanel, kSlideOutSeconds);
    ClosePopupPanel();
}

void PlayerSelectPopup::ClosePopupPanel()
{
    // Zero seconds puts the halves away at once. After the closing slide they are there already,
    // but this method is also called directly, without a slide.
    Park(m_popupTopPanel, m_hiddenTopPanel, 0);
    Park(m_popupBottomPanel, m_hiddenBottomPanel, 0);
    m_positionPanel->contextMenuWidget->Hide();
    m_bottomPanel->SetActive(false);
    Close();
}
