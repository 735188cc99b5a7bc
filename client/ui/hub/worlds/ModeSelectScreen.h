#pragma once

#include "client/ui/framework/GameMenu.h"

class ModeSelectButtonBase;
class ModeSelectButtonVersus;

namespace engine {
class PageSnap;
}

// Where the player chooses what to play: a row of pages, one for each mode, and a practice match.
class ModeSelectScreen : public GameMenu<ModeSelectScreen>, public IHideBackButton {
public:
    // It turns to a mode that has begun since the last time, or else to the one that was pressed last.
    static void Show(bool focusOnVerses = false);

    void ModeSelectButtonPressed(int page) { m_lastSelected = page; }
    Ref<ModeSelectButtonVersus> GetVersusButton() const;
    // Pins the row on the versus page, for the first-time guide.
    void DisableScrollAndFocusBlockingArea();

    void OnVersusButtonClicked();
    void OnPracticeButtonCLicked();
    void OnClickXPUnlockInfo();
    void OnBackPressed() override;

private:
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;

    void SetupScreen(bool focusOnVerses);
    void ChooseFocus(bool focusOnVerses);
    Routine ScrollToSelection(int page);
    Routine CheckCallouts();
    Routine DisableScrollInTutorial();

    Ref<RectTransform> m_controlRoot;
    Ref<SceneObject> m_modeButtonContent;
    Ref<SceneObject> m_eventCardPackWidget;
    Ref<PageSnap> m_scrollSnap;

    std::vector<Ref<ModeSelectButtonBase>> m_modeSelectButtons;
    int m_versusPage = 0;
    int m_lastSelected = -1;

    BOOST_DESCRIBE_CLASS(ModeSelectScreen, (GameMenu),
                         (ModeSelectButtonPressed, DisableScrollAndFocusBlockingArea, OnVersusButtonClicked,
                          OnPracticeButtonCLicked, OnClickXPUnlockInfo),
                         (), (m_controlRoot, m_modeButtonContent, m_eventCardPackWidget, m_scrollSnap))
};
