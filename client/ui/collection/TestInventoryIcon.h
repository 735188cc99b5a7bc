#pragma once

#include "client/ui/collection/CollectionTile.h"
#include "engine/math/Color.h"
#include "engine/tween/Tween.h"

namespace engine {
class Button;
class Graphic;
class Image;
class Text;
} // namespace engine

class RosterBadges;

// The tile of one player card, wherever cards are listed: the pieces CardTile and LargeCardTile. The screen that fills
// it decides what a tap does.
class TestInventoryIcon : public CollectionTile {
public:
    static void MarkFields(Marks<TestInventoryIcon>&);

    // Fills all of it, and takes the line-up's marker off. Throws a LookupError for an unknown card.
    void SetCardId(GameState, std::string cardId);
    // A card as another team has it, on a tile without a bar.
    void SetOpponentsCard(GameState, std::string cardId, int level);
    const std::string& GetCardId() const { return m_cardId; }
    // Keeps the marker.
    void Refresh();
    void SetRosterPlayer(bool showActiveBadge, bool incrementViewed);

    // For a card to be won: in colour, and with its rarity in place of what only counts for a card that the player has.
    void Advertise();

    void SetCardCost(int cost);
    // Labels it with the stadium in which the card can be found.
    void ShowUnlockWorld(Color textColor);
    void SetProgressBarAndBeginnerPlayer(bool show);

    void SetCardLevelProgress(int duplicates, int required);
    // As if the player held that many duplicates fewer.
    void DecrementCardLevelProgress(int decrementBy);
    float AnimateCardLevelProgress(int duplicates, int required, float timeToAnimateFull, Callback<> onFull = {});
    void SetNewBadge(bool show) { ShowPart(newBadge, show); }
    float AnimateNewBadge() { return PopIn(newBadge); }

    // Offers the card for a swap, if the player has it.
    void SetSwapState(bool active);
    // The arrow shows with enough cards, and bounces with enough coins too.
    void SetUpgradeState(bool hasCards, bool canAfford);
    void SetLockedState(bool locked, bool stadiumLocked);
    void SetFoundState(bool found) { ShowPart(foundState, !found); }
    void SetComingSoonState(bool comingSoon);
    void SetInteractable(bool);
    void ClearTweens();

    // Empty for a tile that is only looked at.
    Ref<Button> Selectable() const;
    bool SwapIconActive() const;
    Ref<RosterBadges> GetRosterBadges() const { return rosterBadges; }
    Ref<Transform> GetCalloutLocation() const { return calloutLocation ? calloutLocation : GetTransform(); }
    Ref<Transform> GetHighlightTransform() const { return highlightTransform ? highlightTransform : GetTransform(); }

    Ref<Image> playerImage;
    Ref<Text> playerNameText;
    Ref<Text> cardPositionText;
    // Grey, or once the card is found of its rarity's colour, which shines through the level's band.
    Ref<Graphic> frame;
    Ref<SceneObject> sparkles;
    Ref<SceneObject> LevelTextImage;
    Ref<Text> CostText;
    Ref<SceneObject> CostContainer;
    Ref<SceneObject> RosterPlayer;
    Ref<RosterBadges> rosterBadges;
    // These three move about the origin of their parents.
    Ref<Transform> newBadge;
    Ref<Transform> upgradeState;
    Ref<Transform> swapState;
    Ref<SceneObject> lockedState;
    Ref<SceneObject> foundState;
    Ref<SceneObject> comingSoonState;
    Ref<SceneObject> PlayerLockPanel;
    Ref<SceneObject> PlayerLockIcon;
    Ref<SceneObject> beginnerPlayer;
    Ref<Text> beginnerPlayerText;
    Ref<Transform> calloutLocation;
    Ref<Transform> highlightTransform;

private:
    void OnDisable() override { ClearTweens(); }

    void ShowIdentity();
    void ShowRarity(bool isFound);
    void ShowBadges(bool isNew, bool canUpgrade, bool shouldSwap);
    void StopArrow();
    void StopSwapShake();

    std::string m_cardId;
    bool m_isRosterPlayer = false;
    // Such a card is never upgraded, so it has no bar.
    bool m_isBeginner = false;

    BOOST_DESCRIBE_CLASS(TestInventoryIcon, (CollectionTile),
                         (playerImage, playerNameText, cardPositionText, frame, sparkles, LevelTextImage, CostText,
                          CostContainer, RosterPlayer, rosterBadges, newBadge, upgradeState, swapState, lockedState,
                          foundState, comingSoonState, PlayerLockPanel, PlayerLockIcon, beginnerPlayer,
                          beginnerPlayerText, calloutLocation, highlightTransform),
                         (), ())
};
