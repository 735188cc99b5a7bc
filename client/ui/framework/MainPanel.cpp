#include "client/ui/framework/MainPanel.h"

#include "client/common/Localization.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/progression/leagues/LeaderboardScreen.h"
#include "client/ui/social/clubs/ClubsScreen.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/base/Format.h"
#include "engine/controls/PageSnap.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(MainPanel);

namespace {

using GameServer::ClubStateData;
using StoreSection = StoreScreen::StoreSection;

constexpr float kPunchAmount = 0.2f;
constexpr float kPunchSeconds = 0.1f;

constexpr void (*kPageActions[])() = {
    [] { ClubsScreen::Show(); },
    [] { RosterScreen::Show(); },
    [] { HubScreen::Show(); },
    [] { LeaderboardScreen::Show(); },
    [] { StoreScreen::AttemptShow(true, StoreSection::None); },
};

bool AreClubsOpen()
{
    return ClubStateData::Enabled && gamestate()->Clubs().IsUnlocked();
}

// Only the clubs' page explains itself: the check of the salary cap already has.
void PageFail(int page)
{
    if (page == MainPanel::Clubs && !AreClubsOpen())
        MainPanel::ExplainClosedClubs();
}

} // namespace

void MainPanel::ExplainClosedClubs()
{
    const std::string term = ClubStateData::Enabled ? "CLUB_FEATURE_NOTOPEN" : "CLUB_FEATURE_DISABLED";
    const int level = gamestate()->Clubs().ClubFeatureUnlockRequiredXPLevel();
    GenericPopupScreen::Show("GENERIC_INFO", Format(Localization::Get(term), level), false, false);
}

void MainPanel::OnAwake()
{
    for (const Ref<Menu>& menu : m_mainPanelMenus)
        menu->InitializeSingleton();
    m_mainPanelSnap->RecomputePages();
    m_mainPanelSnap->onPageChanged.Add(this, &MainPanel::OnPageChange);
}

bool MainPanel::PageActive(int page)
{
    return !RosterScreen::CheckSalaryCap(gamestate()) && (page != Clubs || AreClubsOpen());
}

void MainPanel::PageClick(int page)
{
    Click(page, kPageActions[page]);
}

void MainPanel::ShowPremium()
{
    Click(Store, [] { StoreScreen::AttemptShow(true, StoreSection::PremiumOffers); }, Target::Section);
}

void MainPanel::ShowRegular()
{
    Click(Store, [] { StoreScreen::AttemptShow(true, StoreSection::RegularOffers); }, Target::Section);
}

void MainPanel::Click(int page, const Callback<>& open, Target target)
{
    if (!s_instance)
        return;
    if (PageActive(page))
        s_instance->PageSelect(page, open, target);
    else
        PageFail(page);
}

void MainPanel::PageSelect(int page, const Callback<>& open, Target target)
{
    CalloutScreen::Hide();
    if (page != m_selectedPage) {
        m_buttonAnimation.Complete();
        m_buttonAnimation =
            Tweens::PunchScale(m_mainPanelButtons[page]->GetTransform(), kPunchAmount, kPunchSeconds).OnComplete(open);
    } else if (target == Target::Section || MenuManager::GetTopMenu() != m_mainPanelMenus[page]) {
        open();
    }
    Highlight(page);
}

void MainPanel::Highlight(int page)
{
    if (!s_instance)
        return;
    const std::vector<Ref<SceneObject>>& buttons = s_instance->m_mainPanelButtons;
    buttons[std::exchange(s_instance->m_selectedPage, page)]->FindChild("selected")->SetActive(false);
    buttons[page]->FindChild("selected")->SetActive(true);
    buttons[page]->MoveToLast();
}

void MainPanel::SnapToMenu(Ref<Menu> menu)
{
    if (!s_instance)
        return;
    for (int page = Clubs; page <= Store; ++page)
        if (s_instance->m_mainPanelMenus[page] == menu)
            s_instance->SnapTo(page);
}

void MainPanel::SnapTo(int page)
{
    m_snapChangePageIgnored = true;
    m_mainPanelSnap->ChangePage(page);
    m_snapChangePageIgnored = false;
    m_previousPage = page;
}

void MainPanel::OnPageChange(int page)
{
    if (m_snapChangePageIgnored || m_previousPage < 0)
        return;
    if (PageActive(page))
        kPageActions[page]();
    else
        PageFail(page);
    // The store also stays shut while the game is offline.
    SnapTo(MenuManager::IsActive(m_mainPanelMenus[page]) ? page : m_previousPage);
}

Vector3 MainPanel::Center()
{
    if (!s_instance)
        return {};
    const Ref<RectTransform> panel = s_instance->GetRectTransform();
    return panel->PointToWorld(WithZ(panel->GetRect().Center()));
}
