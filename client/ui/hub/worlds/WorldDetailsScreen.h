#pragma once

#include "client/ui/framework/GameMenu.h"

class DynamicImage;
class ItemPanel;
class OverrideShader;
class TestInventoryIcon;

// Writes a world's name and number and shows its picture. Answers the index that it took: the last world for a negative
// one, and round again past the end.
int ShowWorldHeading(int worldIndex, Ref<Text> name, Ref<Text> number, Ref<DynamicImage> picture);

// A card of a world, or the place of one that is still to come.
class WorldPanelCardItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const std::shared_ptr<GameServerManager::GameStateApi>&);
    void SetComingSoonDisplay(bool);

    std::string cardId;
    bool isComingSoon = false;

private:
    Ref<SceneObject> m_comingSoonDisplay;
    Ref<TestInventoryIcon> m_cardItem;

    BOOST_DESCRIBE_CLASS(WorldPanelCardItem, (Component), (), (), (m_comingSoonDisplay, m_cardItem))
};

// A world with the cards that it unlocks: the template WorldPanel.
class WorldPanelWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static constexpr auto COMING_SOON = "comingsoon";

    // Makes the items, which Refresh fills.
    void CreateWorld(const std::shared_ptr<GameServerManager::GameStateApi>&, int worldIndex);
    void PopulateItemsPanel(const std::vector<std::string>& cardIds);
    void Refresh();
    void SetLocked(bool);
    // Empty for a card of another world.
    Ref<WorldPanelCardItem> GetCardItem(std::string_view cardId) const;

private:
    Ref<DynamicImage> m_worldImage;
    Ref<SceneObject> m_lockedState;
    Ref<Text> m_worldUnlockTrophyCountText;
    Ref<Text> m_worldNameText;
    Ref<Text> m_worldIndexText;
    Ref<ItemPanel> m_itemsPanel;
    Ref<OverrideShader> m_overrideShader;

    std::shared_ptr<GameServerManager::GameStateApi> m_gamestate;
    int m_worldIndex = 0;
    std::vector<Ref<WorldPanelCardItem>> m_cardWidgets;

    BOOST_DESCRIBE_CLASS(WorldPanelWidget, (Component), (), (),
                         (m_worldImage, m_lockedState, m_worldUnlockTrophyCountText, m_worldNameText, m_worldIndexText,
                          m_itemsPanel, m_overrideShader))
};

class WorldDetailsScreen : public GameMenu<WorldDetailsScreen> {
public:
    // An unknown id or a negative index stands for the player's current world.
    static void Show(const std::string& worldId);
    static void Show(int worldIndex);

private:
    Ref<WorldPanelWidget> m_worldsPanel;

    BOOST_DESCRIBE_CLASS(WorldDetailsScreen, (GameMenu), (), (), (m_worldsPanel))
};
