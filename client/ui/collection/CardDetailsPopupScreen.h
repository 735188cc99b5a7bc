#pragma once

#include "client/ui/framework/GameMenu.h"

#include <string>

class CardDetailsWidget;
class CompareStatsPanelWidget;

// All about one card, and the way to its upgrade.
class CardDetailsPopupScreen : public GamePopup<CardDetailsPopupScreen> {
public:
    // Does nothing while it is the top screen.
    static void Show(const std::string& cardId);

    Ref<Text> titleText;
    Ref<CardDetailsWidget> cardDetailsWidget;
    Ref<Graphic> dimmerPanel;
    Ref<Transform> dialogPanel;

private:
    void OnRefresh() override;

    void SetupScreen(std::string cardId, bool animate);

    std::string m_cardId;

    BOOST_DESCRIBE_CLASS(CardDetailsPopupScreen, (GamePopup), (titleText, cardDetailsWidget, dimmerPanel, dialogPanel),
                         (), ())
};

// A card of the line-up beside one that could take its place.
class CardComparePopupScreen : public GamePopup<CardComparePopupScreen> {
public:
    static void Show(const std::string& selectedId, const std::string& swapInId);
    // Empty while the popup does not exist.
    static Ref<RectTransform> GetBlockingArea(int index);

    void OnSwapPlayerButtonClicked();

    Ref<Text> titleText;
    Ref<CardDetailsWidget> selectedCardDetailsWidget;
    Ref<CardDetailsWidget> swapInCardDetailsWidget;
    Ref<CompareStatsPanelWidget> compareStatsPanelWidget;
    Ref<SceneObject> hitPossibilityPanel;
    // Both or neither show, so that the two columns stay level.
    std::vector<Ref<SceneObject>> upgradeAreas;
    Ref<Transform> dialogPanel;
    Ref<Button> swapButton;
    Ref<Transform> calloutLocation;
    std::vector<Ref<RectTransform>> blockingAreas;

private:
    void OnRefresh() override;
    void OnClose() override;

    void SetupScreen(std::string selectedId, std::string swapInId);
    void CalloutCheck();

    std::string m_cardIdSelected;
    std::string m_cardIdSwapIn;

    BOOST_DESCRIBE_CLASS(CardComparePopupScreen, (GamePopup),
                         (titleText, selectedCardDetailsWidget, swapInCardDetailsWidget, compareStatsPanelWidget,
                          hitPossibilityPanel, upgradeAreas, dialogPanel, swapButton, calloutLocation, blockingAreas,
                          OnSwapPlayerButtonClicked),
                         (), ())
};
