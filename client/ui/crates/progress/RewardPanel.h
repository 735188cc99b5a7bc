#pragma once

#include "client/rules/economy/GrantedRewards.h"
#include "engine/core/Component.h"

#include <deque>

namespace engine {
class Text;
}

class GameModeEndReward;

// Presents the rewards of an event one at a time, each with a button that claims it. A reward of several currencies
// comes once for each.
class RewardPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The first action usually calls TryPresent again.
    void Initialize(const std::vector<GameServer::GrantedRewards>&, const Callback<>& onRewardClaimed,
                    const Callback<>& onClosed);
    // It closes when no reward is left. The presentation runs on the owner, since it begins with the panel hidden.
    bool TryPresent(Ref<Component> owner);
    void OnClaimRewardPressed() { m_claimNext = true; }
    void Close();

private:
    void DropUnknownCurrencies();
    Routine Present();
    void UpdateReward(const GameServer::GrantedRewards&);
    void UpdateProgress();
    void ClaimReward();

    Ref<GameModeEndReward> m_rewardContainer;
    Ref<Transform> m_winContainer;
    Ref<Transform> m_claimButton;
    Ref<Text> m_progressText;

    Callback<> m_onRewardClaimed;
    Callback<> m_onClosed;
    std::deque<GameServer::GrantedRewards> m_rewards;
    size_t m_rewardCount = 0;
    bool m_claimNext = false;

    BOOST_DESCRIBE_CLASS(RewardPanel, (Component), (OnClaimRewardPressed), (),
                         (m_rewardContainer, m_winContainer, m_claimButton, m_progressText))
};
