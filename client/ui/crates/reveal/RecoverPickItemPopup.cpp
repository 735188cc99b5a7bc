#include "client/ui/crates/reveal/RecoverPickItemPopup.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(RecoverPickItemPopup);

void RecoverPickItemPopup::ShowCards(const std::string& pendingRewardId, const ChoiceReward& choice,
                                     const OnPickRewardCallback& callback)
{
    if (const Ref<RecoverPickItemPopup> popup = Open())
        popup->m_pickRewardDisplay->SetupCards(gamestate(), pendingRewardId, choice.choice1, choice.choice2,
                                               choice.amount, ClosingAfter(callback));
}

void RecoverPickItemPopup::ShowBats(const std::string& pendingRewardId, const ChoiceReward& choice,
                                    const OnPickRewardCallback& callback)
{
    if (const Ref<RecoverPickItemPopup> popup = Open())
        popup->m_pickRewardDisplay->SetupBats(gamestate(), pendingRewardId, choice.choice1, choice.choice2,
                                              choice.amount, ClosingAfter(callback));
}

void RecoverPickItemPopup::Show(const std::string& pendingRewardId, const GameServer::GrantedRewards& rewards,
                                const OnPickRewardCallback& callback)
{
    if (!rewards.batChoiceReward.empty())
        ShowBats(pendingRewardId, rewards.batChoiceReward.begin()->second, callback);
    else if (!rewards.cardChoiceReward.empty())
        ShowCards(pendingRewardId, rewards.cardChoiceReward.begin()->second, callback);
}

RecoverPickItemPopup::OnPickRewardCallback RecoverPickItemPopup::ClosingAfter(const OnPickRewardCallback& callback)
{
    return [callback](const std::string& selection, const GameServer::CommandApi::ClaimPendingReward::Result& result) {
        callback(selection, result);
        Close();
    };
}
