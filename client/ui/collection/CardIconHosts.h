#pragma once

#include "client/Prelude.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

namespace engine {
class Button;
class Text;
} // namespace engine

class TestInventoryIcon;

// A copy of a pressed card that lies over it, with a shortcut to its upgrade.
class CardIconContextMenuWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<CardIconContextMenuWidget>&);

    // The tile becomes its child and fills it.
    void SetInventoryIcon(Ref<TestInventoryIcon>);
    void Show(std::shared_ptr<GameServerManager::GameStateApi>, std::string cardId, Ref<Transform> target);
    // Does nothing before the first Show.
    void Refresh();
    void Hide();

    Ref<Button> button;
    Ref<Text> buttonLabelText;
    Ref<TestInventoryIcon> inventoryIcon;

private:
    void OnStart() override;

    void UpdateContextButton();
    void OnUpgradeButtonClicked();

    std::shared_ptr<GameServerManager::GameStateApi> m_gamestate;
    std::string m_cardId;
    Ref<Transform> m_targetTransform;

    BOOST_DESCRIBE_CLASS(CardIconContextMenuWidget, (Component), (button, buttonLabelText, inventoryIcon), (), ())
};

// A card with a number.
class CardImageDisplayWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetData(std::shared_ptr<GameServerManager::GameStateApi>, const std::string& cardId, int64_t count);

private:
    Ref<TestInventoryIcon> m_inventoryIcon;
    Ref<Text> m_countText;

    BOOST_DESCRIBE_CLASS(CardImageDisplayWidget, (Component), (), (), (m_inventoryIcon, m_countText))
};
