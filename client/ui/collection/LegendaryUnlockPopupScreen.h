#pragma once

#include "client/ui/framework/GameMenu.h"

#include <string>

class CardDetailsWidget;
class DynamicImageSlamPresentation;
class WorldPanelWidget;

// Shows the stadium in which a new legend can be found, and then the legend. It cannot be left before that.
class LegendaryUnlockPopupScreen : public GamePopup<LegendaryUnlockPopupScreen> {
public:
    static void Show(const std::string& cardId);

    void OnBackPressed() override;

    Ref<WorldPanelWidget> worldsPanel;
    Ref<SceneObject> legendaryPresentationDisplay;
    Ref<DynamicImageSlamPresentation> slamPresentation;
    Ref<CardDetailsWidget> cardDetails;
    Ref<Text> descriptionText;
    Ref<Graphic> particleBurstEffect;
    Ref<Button> tapArea;

private:
    void ShowPresentation(std::string cardId);
    Routine Presentation();
    void SetAnimating(bool);
    Routine UnveilInWorld();
    void Burst(Vector3 position);

    std::string m_cardId;
    bool m_isAnimating = false;

    BOOST_DESCRIBE_CLASS(LegendaryUnlockPopupScreen, (GamePopup),
                         (worldsPanel, legendaryPresentationDisplay, slamPresentation, cardDetails, descriptionText,
                          particleBurstEffect, tapArea),
                         (), ())
};
