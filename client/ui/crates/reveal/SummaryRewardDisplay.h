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
    void Show();

private:
    Ref<ItemPanel> m_rewardItems;

    BOOST_DESCRIBE_CLASS(SummaryRewardDisplay, (Component), (), (), (m_rewardItems))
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
