#pragma once

#include "client/rules/economy/PendingReward.h"
#include "engine/core/Component.h"

namespace engine {
class Text;
}

class ItemPanel;

// All that a crate gave, in one grid.
class SummaryRewardDisplay : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Answers the number of entries. One that cannot be shown is left out.
    int Setup(const GameServer::GrantedRewards&, GameServer::PendingReward::Type source);
    // Once it shows: the panel is only as high as its entries, up to its authored height.
    void FitPanel();

private:
    void OnWake() override;

    Ref<ItemPanel> m_rewardItems;
    Ref<RectTransform> m_panel;
    float m_mostHeight = 0;

    BOOST_DESCRIBE_CLASS(SummaryRewardDisplay, (Component), (), (), (m_rewardItems, m_panel))
};

// How many items are still in the crate.
class CardItemCount : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetCount(int count);
    void DecrementCount(int amount) { SetCount(m_currentCount - amount); }
    int GetCurrentCount() const { return m_currentCount; }

private:
    Ref<Text> m_countText;
    int m_currentCount = 0;

    BOOST_DESCRIBE_CLASS(CardItemCount, (Component), (), (), (m_countText))
};
