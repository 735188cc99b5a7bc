#pragma once

#include "client/ui/framework/GameMenu.h"

class DynamicImage;
class MatchPotWidget;
class VersusNameBar;

// Starts the match of the GameManager's record, presents both teams and counts down while the field loads. It never
// closes: the field takes the place of the menus.
class MatchLoadingScreen : public GameMenu<MatchLoadingScreen> {
public:
    static void Show();
    void OnBackPressed() override {}

    Ref<DynamicImage> worldImage;
    Ref<Text> worldNameText;
    Ref<Text> worldIndexText;
    Ref<Text> countdownTimerText;
    Ref<MatchPotWidget> matchPotWidget;
    Ref<VersusNameBar> player1;
    Ref<VersusNameBar> player2;
    Ref<RectTransform> countdownTimerPanel;

private:
    void OnOpen() override;

    Routine PresentScreen();
    void ShowWorld();
    Routine PresentTeams(std::string currency, int64_t entryFee);
    Routine FillPot(int64_t coinsWinAmount);
    Routine LoadLevel();

    Ref<DynamicImage> m_background;

    BOOST_DESCRIBE_CLASS(MatchLoadingScreen, (GameMenu),
                         (worldImage, worldNameText, worldIndexText, countdownTimerText, matchPotWidget, player1,
                          player2, countdownTimerPanel),
                         (), (m_background))
};
