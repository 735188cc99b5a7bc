#pragma once

#include "client/ui/crates/reveal/PickRewardDisplay.h"
#include "client/ui/framework/GameMenu.h"

// Offers again a choice that was left open. The callback comes only with a pick, and has to wait for the claim's post.
class RecoverPickItemPopup : public GamePopup<RecoverPickItemPopup> {
public:
    using ChoiceReward = GameServer::GrantedRewards::ChoiceReward;
    using OnPickRewardCallback = PickRewardItemWidget::OnPickRewardCallback;

    static void ShowCards(const std::string& pendingRewardId, const ChoiceReward&, const OnPickRewardCallback&);
    static void ShowBats(const std::string& pendingRewardId, const ChoiceReward&, const OnPickRewardCallback&);
    // The first choice of bats, or else of cards.
    static void Show(const std::string& pendingRewardId, const GameServer::GrantedRewards&,
                     const OnPickRewardCallback&);

private:
    static OnPickRewardCallback ClosingAfter(const OnPickRewardCallback&);

    Ref<PickRewardDisplay> m_pickRewardDisplay;

    BOOST_DESCRIBE_CLASS(RecoverPickItemPopup, (GamePopup), (), (), (m_pickRewardDisplay))
};
