#pragma once

#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/GameMenu.h"

class CalloutItem;

// The last step before a game mode's match: the player picks a bat, and the entry is paid.
class GameModeBatSelectScreen : public GamePopup<GameModeBatSelectScreen> {
public:
    void PressPlayButton();

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnOpen() override;
    void OnRefresh() override;

    void Populate();
    void OnBatSelected(const BatSelectWidget::BatSelectedEvent&);
    void AskForBat() const;
    void GoToField();

    // The player's own bat, then the mode's.
    std::vector<Ref<BatSelectWidget>> m_batCardWidgets;
    Ref<CalloutItem> m_selectBatCallout;

    // The run for which it was opened.
    std::string m_gameModeId;
    std::string m_selectedBat;

    BOOST_DESCRIBE_CLASS(GameModeBatSelectScreen, (GamePopup), (PressPlayButton), (),
                         (m_batCardWidgets, m_selectBatCallout))
};
