#pragma once

#include "client/ui/collection/CollectionTile.h"

#include <functional>

namespace engine {
class Graphic;
class Text;
} // namespace engine

class CardXPIcon;
class DynamicImage;
class ItemPanel;
class NumericUpgrade;
class PlayerGameStatPanel;
class SpecialAbilityPanel;

// The large view of one player card: the template CardDetailsTile, to which a screen adds the panels that it has room
// for. Every part but the portrait may be left out.
class CardDetailsWidget : public UpgradeableTile {
public:
    using RowFiller = std::function<void(const NumericUpgrade&, Ref<SceneObject> row)>;

    static void MarkFields(Marks<CardDetailsWidget>&);
    // For the rows of an ItemPanel, each a CardStatItem.
    static RowFiller getAddUpgradeItemFunc(GameState, const std::string& cardId, bool canUpgrade);

    // Fills all of it. Throws a LookupError for an unknown card.
    void SetupWidget(std::string cardId);
    // Only what is the same whoever owns the card.
    void ShowFace(std::string cardId);
    const std::string& CardId() const { return m_cardId; }

    void SetLockedState(bool locked, bool isBeginner);
    // The count and the cost take each other's place.
    void SetCardCount(int64_t count);
    void SetPlayerCost(int cost);
    void SetNewBadge(bool show) { ShowPart(newBadge, show); }
    // As if the player held that many duplicates fewer.
    void DecrementCardLevelProgress(int decrementBy);
    float AnimateNewBadge() { return PopIn(newBadge); }
    float AnimateAbility();

    void OnUpgradeButtonClicked();

    Ref<DynamicImage> playerImage;
    // It takes the rarity's colour.
    Ref<Graphic> frame;
    Ref<Text> playerNameText;
    Ref<Text> cardPositionText;
    Ref<Text> rarityText;
    // Each of these three shows and hides with its parent.
    Ref<Text> countText;
    Ref<Text> costText;
    Ref<Text> lockedText;
    Ref<CardXPIcon> cardXpIcon;
    Ref<Transform> newBadge;
    Ref<SceneObject> beginnerPlayer;
    Ref<SceneObject> activePlayer;
    // The banner that a reveal slides in, and the section of the panel.
    Ref<SpecialAbilityPanel> specialAbilityDisplay;
    Ref<SpecialAbilityPanel> specialAbilityPanel;
    Ref<ItemPanel> statsPanel;
    // Its grandparent hides for a pitcher.
    Ref<ItemPanel> hitPossiblityPanel;
    Ref<PlayerGameStatPanel> playerGameStatPanel;
    bool showXPBadge = true;

private:
    // Answers whether the player can pay for the next level.
    bool ShowUpgrade();
    void ShowPanels(bool canUpgrade);

    std::string m_cardId;

    BOOST_DESCRIBE_CLASS(CardDetailsWidget, (UpgradeableTile),
                         (playerImage, frame, playerNameText, cardPositionText, rarityText, countText, costText,
                          lockedText, cardXpIcon, newBadge, beginnerPlayer, activePlayer, specialAbilityDisplay,
                          specialAbilityPanel, statsPanel, hitPossiblityPanel, playerGameStatPanel, showXPBadge,
                          OnUpgradeButtonClicked),
                         (), ())
};
