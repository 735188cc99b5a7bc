#pragma once

#include "client/common/Singleton.h"
#include "engine/math/Vector.h"
#include "engine/tween/Tween.h"

#include <vector>

class Menu;

namespace engine {
class PageSnap;
}

// The five main screens, side by side, and their buttons in the bottom bar. It goes with the master scene, as they do.
// In a scene without it the operations do nothing.
class MainPanel : public Singleton<MainPanel> {
public:
    static constexpr bool kNeedsRect = true;

    enum Page { Clubs, Roster, Hub, Leaderboard, Store };

    // A team over its salary cap gets no page: asking sends the player to the roster.
    static bool PageActive(int page);
    static void PageClick(int page);
    static void ShowPremium();
    static void ShowRegular();
    // Tells the player what opens them.
    static void ExplainClosedClubs();

    // A page's screen calls both when it opens and refreshes. Neither opens a screen.
    static void Highlight(int page);
    static void SnapToMenu(Ref<Menu>);

    // In the world: where rewards start to fly from.
    static Vector3 Center();

private:
    void OnAwake() override;

    // A page that is open already is left alone, but it may show another section than the one asked for.
    enum class Target { Page, Section };

    static void Click(int page, const Callback<>& open, Target = Target::Page);
    void PageSelect(int page, const Callback<>& open, Target);
    void OnPageChange(int page);
    void SnapTo(int page);

    std::vector<Ref<Menu>> m_mainPanelMenus;
    // Each has a child "selected".
    std::vector<Ref<SceneObject>> m_mainPanelButtons;
    Ref<PageSnap> m_mainPanelSnap;

    int m_selectedPage = Hub;
    // The last one that was open. Until the hub has been, swipes open nothing.
    int m_previousPage = -1;
    Tween m_buttonAnimation;
    bool m_snapChangePageIgnored = false;

    BOOST_DESCRIBE_CLASS(MainPanel, (Singleton<MainPanel>), (), (),
                         (m_mainPanelMenus, m_mainPanelButtons, m_mainPanelSnap))
};
