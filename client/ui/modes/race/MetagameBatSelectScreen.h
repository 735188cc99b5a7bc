#pragma once

#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/GameMenu.h"

class CalloutItem;
class MetagameBatSelectWidget;

// The choice of a bat for the big swing race, on the way into a match.
class MetagameBatSelectScreen : public GamePopup<MetagameBatSelectScreen> {
public:
    // In the tutorial, and when no race runs, there is nothing to choose and the action runs at once.
    static void Show(const Callback<>& onPlayPressed);

    void PressPlayButton();

private:
    void OnWake() override;
    void OnOpen() override;
    void OnRefresh() override;

    void Populate();
    void OnBatSelected(const BatSelectWidget::BatSelectedEvent&);

    // The player's own bat, then the race's.
    std::vector<Ref<MetagameBatSelectWidget>> m_batCardWidgets;
    Ref<CalloutItem> m_selectBatCallout;

    std::string m_selectedBat;
    Callback<> m_onPlayPressed;

    BOOST_DESCRIBE_CLASS(MetagameBatSelectScreen, (GamePopup), (PressPlayButton), (),
                         (m_batCardWidgets, m_selectBatCallout))
};
