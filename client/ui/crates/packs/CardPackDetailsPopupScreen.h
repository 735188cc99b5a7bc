#pragma once

#include "client/ui/framework/GameMenu.h"

class CardDetailsWidget;
class CardPackContents;
class CardPackImageWidget;
class ChanceCardPackContents;
class ItemPanel;
class PerksInfoWidget;
class ScrollResetToTop;

// A pack's picture and all that it may hold. Another screen can have one in its own template.
class CardPackDetailsPopup : public Component {
public:
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<CardPackDetailsPopup>&);

    void Show();
    // Shrinks away, and then calls back.
    void Hide();
    void ForceHide();
    void SetOnHideCallback(Callback<> onHide) { m_onHideCallback = onHide; }
    void Populate(const GameState&, const std::string& packId);

    Ref<Graphic> fade;
    Ref<SceneObject> mainContainer;
    Ref<CardPackImageWidget> packImage;
    Ref<CardPackContents> cardpackContents;
    Ref<ChanceCardPackContents> chanceCardpackContents;
    Ref<PerksInfoWidget> perkInfoWidget;
    Ref<SceneObject> tokenContainer;
    Ref<ItemPanel> guaranteedTokens, chanceOfTokens;
    Ref<ScrollResetToTop> resetScroll;

private:
    Callback<> m_onHideCallback;

    BOOST_DESCRIBE_CLASS(CardPackDetailsPopup, (Component),
                         (fade, mainContainer, packImage, cardpackContents, chanceCardpackContents, perkInfoWidget,
                          tokenContainer, guaranteedTokens, chanceOfTokens, resetScroll, Hide),
                         (), ())
};

class CardPackDetailsPopupScreen : public GamePopup<CardPackDetailsPopupScreen> {
public:
    static void Show(const std::string& cardPackId);

    Ref<CardPackDetailsPopup> popup;

private:
    void OnClose() override;
    void SetupScreen(const std::string& cardpackId);

    std::string m_currentCrateKey;

    BOOST_DESCRIBE_CLASS(CardPackDetailsPopupScreen, (GamePopup), (popup), (), ())
};

// All about one card of a pack, without the way to its upgrade.
class CardPackPlayerCardPopupScreen : public GamePopup<CardPackPlayerCardPopupScreen> {
public:
    static void Show(const std::string& cardId);
    void OnOkButtonClicked() override {}

    Ref<Text> titleText;
    Ref<CardDetailsWidget> cardDetailsWidget;
    Ref<Graphic> dimmerPanel;
    Ref<Transform> dialogPanel;

private:
    void OnRefresh() override;
    void SetupScreen(std::string cardId, bool animateScreenTransition);

    std::string m_cardId;

    BOOST_DESCRIBE_CLASS(CardPackPlayerCardPopupScreen, (GamePopup),
                         (titleText, cardDetailsWidget, dimmerPanel, dialogPanel), (), ())
};
