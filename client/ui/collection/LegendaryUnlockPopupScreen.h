#pragma once

#include "client/ui/framework/GameMenu.h"

#include <string>

class CardDetailsWidget;
class DynamicImage;
class DynamicImageSlamPresentation;
class WorldPanelWidget;

// Shows the stadium in which a new legend can be found, and then the legend. It cannot be left before that.
class LegendaryUnlockPopupScreen : public GamePopup<LegendaryUnlockPopupScreen> {
public:
    static void MarkFields(Marks<LegendaryUnlockPopupScreen>&);
    static void Show(const std::string& cardId);

    void OnBackPressed() override;

    Ref<WorldPanelWidget> worldsPanel;
    Ref<SceneObject> legendaryPresentationDisplay;
    Ref<DynamicImageSlamPresentation> slamPresentation;
    Ref<DynamicImage> cardDisplayImage;
    Ref<CardDetailsWidget> cardDetails;
    Ref<Text> descriptionText;
    Ref<Graphic> particleBurstEffect;
    Ref<Button> tapArea;

private:
    void ShowPresentation(std::string cardId);
    Routine Presentation();
    Routine UnveilInWorld();
    void Burst(Vector3 position);

    std::string m_cardId;
    bool m_isAnimating = false;

    BOOST_DESCRIBE_CLASS(LegendaryUnlockPopupScreen, (GamePopup),
                         (worldsPanel, legendaryPresentationDisplay, slamPresentation, cardDisplayImage, cardDetails,
                          descriptionText, particleBurstEffect, tapArea),
                         (), ())
};
