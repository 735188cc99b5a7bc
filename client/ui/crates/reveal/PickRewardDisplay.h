#pragma once

#include "client/rules/core/commands/RewardCommands.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

class BatItemDisplayWidget;
class CardDetailsWidget;

// A card or a bat on offer. A tap claims it.
class PickRewardItemWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;
    // The id that was picked, and the claim's result, which has no source when the rules refused it.
    using OnPickRewardCallback =
        Callback<const std::string&, const GameServer::CommandApi::ClaimPendingReward::Result&>;

    void SetupCard(const GameState&, const std::string& pendingRewardId, const std::string& cardId, int amount,
                   const OnPickRewardCallback&);
    void SetupBat(const GameState&, const std::string& pendingRewardId, const std::string& batId, int amount,
                  const OnPickRewardCallback&);
    void OnSelect();
    // The one that was taken stands out, and the other leaves.
    void ShowChoice(const std::string& selection);
    void ResetDisplay();

private:
    void Offer(const GameState&, const std::string& pendingRewardId, const std::string& selectionId,
               const OnPickRewardCallback&);

    Ref<CardDetailsWidget> m_cardItem;
    Ref<BatItemDisplayWidget> m_batItem;

    GameState m_gamestate;
    std::string m_pendingRewardId;
    std::string m_selectionId;
    OnPickRewardCallback m_callback;
    bool m_disableChoice = true;

    BOOST_DESCRIBE_CLASS(PickRewardItemWidget, (Component), (OnSelect), (), (m_cardItem, m_batItem))
};

// Two options, of which the player can take one for each setup.
class PickRewardDisplay : public Component {
public:
    static constexpr bool kNeedsRect = true;
    // That it takes to see which one was taken.
    static constexpr float kChoiceSeconds = 0.4f;
    using GameState = PickRewardItemWidget::GameState;
    using OnPickRewardCallback = PickRewardItemWidget::OnPickRewardCallback;

    void SetupCards(const GameState&, const std::string& pendingRewardId, const std::string& card1,
                    const std::string& card2, int amount, const OnPickRewardCallback&);
    void SetupBats(const GameState&, const std::string& pendingRewardId, const std::string& bat1,
                   const std::string& bat2, int amount, const OnPickRewardCallback&);

private:
    void Begin(const OnPickRewardCallback&);
    void OnChoiceSelected(const std::string& selection, const GameServer::CommandApi::ClaimPendingReward::Result&);

    Ref<PickRewardItemWidget> m_option1;
    Ref<PickRewardItemWidget> m_option2;
    // The word between them.
    Ref<SceneObject> m_separator;
    OnPickRewardCallback m_callback;

    BOOST_DESCRIBE_CLASS(PickRewardDisplay, (Component), (), (), (m_option1, m_option2, m_separator))
};
