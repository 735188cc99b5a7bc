#pragma once

#include "client/ui/framework/GameMenuWidget.h"
#include "engine/data/Marks.h"

namespace engine {
class Image;
class ScrollView;
class Text;
} // namespace engine

class BatterDragHandler;
class ItemPanel;
class PlayerGameStatPanel;
class ProgressBar;
class TestInventoryIcon;

// A batter's row, with the card's ability and the chance that it fires.
class BattingPosition : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<BattingPosition>&);

    void SetUp(const std::string& cardName);
    // Counted from 1.
    void UpdatePosition(int pos);
    void ShowPlayerDetails();
    void ShowStats();

private:
    Ref<TestInventoryIcon> m_icon;
    Ref<Image> m_ability;
    Ref<Text> m_abilityName;
    Ref<Text> m_description;
    Ref<SceneObject> m_noAbilityDescription;
    Ref<SceneObject> m_abilityPanel;
    Ref<ProgressBar> m_progressBar;
    Ref<Text> m_positionText;

    std::string m_cardName;

    BOOST_DESCRIBE_CLASS(BattingPosition, (Component), (ShowPlayerDetails, ShowStats), (),
                         (m_icon, m_ability, m_abilityName, m_description, m_noAbilityDescription, m_abilityPanel,
                          m_progressBar, m_positionText))
};

// A fixed place in the batting order.
class Slot : public Component {
public:
    static constexpr bool kNeedsRect = true;

    Ref<BattingPosition> Batter() const;
    // The row comes to rest in it.
    void Take(Ref<BatterDragHandler> row);

    // Counted from 0.
    int Position = 0;
    Ref<BatterDragHandler> containedObject;

private:
    BOOST_DESCRIBE_CLASS(Slot, (Component), (Position, containedObject), (), ())
};

// The line-up's tab in which batters change places. Every change is saved at once.
class BattingOrderScreen : public GameMenuWidget {
public:
    void GetBatters();
    void SwapBattingOrder(int positionOne, int positionTwo);
    void ReleaseAllDrag();
    void ShowBatterStats(const std::string& cardName);
    void HideBatterStats() { m_batterStatsScreen->SetActive(false); }

private:
    void OnEnable() override;
    void OnRefresh() override { GetBatters(); }

    std::vector<Ref<Slot>> m_slots;
    Ref<ScrollView> m_scrollRect;
    // Where a lifted row lies over all others.
    Ref<SceneObject> m_dragParent;
    Ref<SceneObject> m_batterStatsScreen;
    Ref<TestInventoryIcon> m_battingStatsIcon;
    Ref<PlayerGameStatPanel> m_statPanel;
    Ref<ItemPanel> m_hitPossiblityPanel;

    std::vector<std::string> m_battingOrder;

    BOOST_DESCRIBE_CLASS(BattingOrderScreen, (GameMenuWidget), (ReleaseAllDrag, HideBatterStats), (),
                         (m_slots, m_scrollRect, m_dragParent, m_batterStatsScreen, m_battingStatsIcon, m_statPanel,
                          m_hitPossiblityPanel))
};
