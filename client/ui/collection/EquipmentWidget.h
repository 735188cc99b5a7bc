#pragma once

#include "client/rules/core/EquipmentType.h"
#include "client/ui/collection/CollectionTile.h"

namespace engine {
class Image;
class Text;
} // namespace engine

namespace GameServer {
struct EquipmentData;
}

class DynamicImage;
class ItemPanel;
class PipWidget;
class SoundEmitter;
struct EquipmentStat;

// The tile of one item of equipment, or of the choice to wear none: the piece EquipmentTile.
class EquipmentWidget : public UpgradeableTile {
public:
    // It is told the item's id.
    using Action = Callback<const std::string&>;

    static void MarkFields(Marks<EquipmentWidget>&);

    // The empty id is the choice to wear nothing. Throws a LookupError for an unknown one.
    void Setup(GameState, std::string cardId, GameServer::EquipmentType, Action onPressed = {},
               Action onUpgradePressed = {});
    void Setup(GameState, const std::string& cardId, Action onPressed = {}, Action onUpgradePressed = {});
    // A bare {} would be taken for the helmets, and the upgrade's action for that of a press. Write Action().
    void Setup(GameState, const std::string& cardId, std::initializer_list<int>, Action = {}) = delete;

    const std::string& CardId() const { return m_cardId; }
    GameServer::EquipmentType EquipmentType() const { return m_equipmentType; }
    // At the level that the item has.
    std::vector<EquipmentStat> Stats() const;

    void OnCardPressed();
    void OnUpgradeCardPressed();

    // As if the player held that many duplicates fewer.
    void DecrementCardLevelProgress(int decrementBy);
    void SetCardCount(int64_t duplicates);
    void ShowUpgradeIcon(bool show) { ShowPart(m_upgradeIcon, show); }
    // An item has no such badge, but its reveal keeps the pace of a card's.
    void SetNewBadge(bool) {}
    float AnimateNewBadge() { return 0.2f; }

    Ref<Text> titleText;
    Ref<Text> countText;
    Ref<DynamicImage> equipmentItem;
    Ref<DynamicImage> cardBackgroundSprite;
    Ref<PipWidget> pip;
    Ref<ItemPanel> statsPanel;
    Ref<SceneObject> salaryCostPanel;
    Ref<Text> salaryCostText;

private:
    void ShowWorn(bool isWorn);
    void ShowLocked(bool isLocked);
    void ShowNothing();
    void ShowItem(const GameServer::EquipmentData&);
    void ShowUpgrade(const GameServer::EquipmentData&);
    void ShowStats(bool canUpgrade);

    Ref<SceneObject> m_noItemPanel;
    Ref<SceneObject> m_highlight;
    Ref<SceneObject> m_activeCheckmark;
    Ref<SceneObject> m_upgradeIcon;
    Ref<SceneObject> m_lockPanel;
    Ref<SoundEmitter> m_enabledSfx;
    Ref<SoundEmitter> m_disabledSfx;

    std::string m_cardId;
    GameServer::EquipmentType m_equipmentType{};
    Action m_onPressed;
    Action m_onUpgradePressed;

    BOOST_DESCRIBE_CLASS(EquipmentWidget, (UpgradeableTile),
                         (titleText, countText, equipmentItem, cardBackgroundSprite, pip, statsPanel, salaryCostPanel,
                          salaryCostText, OnCardPressed, OnUpgradeCardPressed),
                         (),
                         (m_noItemPanel, m_highlight, m_activeCheckmark, m_upgradeIcon, m_lockPanel, m_enabledSfx,
                          m_disabledSfx))
};

// What a jersey does, as one line.
class JerseyStatWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetData(const std::string& jerseyId, const EquipmentStat&);

    Ref<Text> title;
    Ref<Text> description;
    Ref<Image> jerseySprite;

private:
    BOOST_DESCRIBE_CLASS(JerseyStatWidget, (Component), (title, description, jerseySprite), (), ())
};
