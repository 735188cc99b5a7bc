#pragma once

#include "client/ui/framework/GameMenu.h"
#include "engine/math/Color.h"

class BatCardWidget;
class DynamicImage;

// The two pages that explain the running game mode: its rules, and what its bats add.
class GameModeInfoPopupDialog : public Component {
public:
    void Show();
    void OnOkButtonClicked();

    // Past the last page.
    Callback<> onFinished;

private:
    void ShowBats();
    void SetPage(int page);

    Ref<Text> m_titleText;
    Ref<Text> m_rulesText;
    Ref<DynamicImage> m_rulesImage;
    Ref<Text> m_okButtonText;
    // These two in pairs. A card's parent is the row of both.
    std::vector<Ref<BatCardWidget>> m_batCardWidgets;
    std::vector<Ref<Text>> m_bonusTexts;
    std::vector<Ref<SceneObject>> m_pages;
    std::vector<Ref<Graphic>> m_pageIndicators;
    Color m_selectedPage = Colors::kBlack;
    Color m_nonSelectedPage = Colors::kBlack.WithAlpha(0.3f);

    int m_currentPage = 0;

    BOOST_DESCRIBE_CLASS(GameModeInfoPopupDialog, (Component), (OnOkButtonClicked), (),
                         (m_titleText, m_rulesText, m_rulesImage, m_okButtonText, m_batCardWidgets, m_bonusTexts,
                          m_pages, m_pageIndicators, m_selectedPage, m_nonSelectedPage))
};

class GameModeInfoPopupScreen : public GamePopup<GameModeInfoPopupScreen> {
public:
    static void Show(bool showCloseButton);

    void OnOkButtonClicked() override {}

private:
    void OnClose() override;

    Ref<GameModeInfoPopupDialog> m_gameModeInfoPopupDialog;

    BOOST_DESCRIBE_CLASS(GameModeInfoPopupScreen, (GamePopup), (), (), (m_gameModeInfoPopupDialog))
};
