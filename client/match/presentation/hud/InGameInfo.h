#pragma once

#include "client/Prelude.h"
#include "engine/base/DateTime.h"
#include "engine/core/Component.h"

class BatInfoPopupDialog;
class CardDetailsWidget;
class DynamicImage;
class ItemPanel;
class ProgressBar;

namespace engine {
class Image;
class Text;
} // namespace engine

// What a card can do, with its owner's level and bat.
class InGameCardInfoPopup : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // A card that cannot be shown is logged, and the popup stays away.
    void Show(const std::string& cardId, bool isYourOwnPlayerCard);
    void Hide() { Owner()->SetActive(false); }

    Ref<Transform> dialogPanel;
    Ref<CardDetailsWidget> playerCard;
    Ref<Text> rarityText, costText, levelText;
    Ref<ItemPanel> statsPanel;
    // Its grandparent is the whole section.
    Ref<ItemPanel> hitPossiblityPanel;

    Ref<Image> icon;
    Ref<Text> abilityName, description;
    Ref<SceneObject> detailsPanel;
    Ref<ProgressBar> progressBar;
    Ref<SceneObject> batBonusContainer;
    Ref<DynamicImage> batImage;
    Ref<Text> batBonusText;

private:
    struct Card {
        std::string id;
        int level;
        std::string bat;
    };

    void SetupWidget(const Card&);
    void ShowAbility(const Card&);
    void ShowStats(const Card&);
    void ShowDoorChances(const Card&);

    BOOST_DESCRIBE_CLASS(InGameCardInfoPopup, (Component),
                         (dialogPanel, playerCard, rarityText, costText, levelText, statsPanel, hitPossiblityPanel,
                          icon, abilityName, description, detailsPanel, progressBar, batBonusContainer, batImage,
                          batBonusText),
                         (), ())
};

// Shows a card's popup for as long as it is held.
class InGameCardInfoButton : public Component {
public:
    void Setup(const std::string& cardId);
    void OnClickCardInfo();
    void OnReleaseCardInfo() { cardInfoPopup->Hide(); }

    Ref<InGameCardInfoPopup> cardInfoPopup;
    bool IsYourOwnPlayerCard = true;

private:
    // A button that is hidden under the finger never hears of the release.
    void OnDisable() override;

    std::string m_cardId;

    BOOST_DESCRIBE_CLASS(InGameCardInfoButton, (Component),
                         (cardInfoPopup, IsYourOwnPlayerCard, OnClickCardInfo, OnReleaseCardInfo), (), ())
};

// Shows a side's bat, and its dialog for as long as it is held.
class InGameBatInfoButton : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const std::string& batId, DateTime startTime);
    void UpdateDisplay();
    // It stays hidden from a player who has no special bats yet.
    void SetVisible(bool isVisible);
    void OnClickBatInfo();
    void OnReleaseBatInfo();

    Ref<DynamicImage> batImage;
    Ref<BatInfoPopupDialog> batInfoPopup;

private:
    // As with a card, a button that is hidden under the finger never hears of the release.
    void OnDisable() override;

    std::string m_batId;
    DateTime m_startTime;

    BOOST_DESCRIBE_CLASS(InGameBatInfoButton, (Component), (batImage, batInfoPopup, OnClickBatInfo, OnReleaseBatInfo),
                         (), ())
};
