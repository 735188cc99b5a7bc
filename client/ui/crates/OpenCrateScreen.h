#pragma once

#include "client/rules/economy/PendingReward.h"
#include "client/ui/crates/RevealCallback.h"
#include "client/ui/framework/GameMenu.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/tween/Tween.h"

// Opens a crate and shows, one after another, the rewards that the player has already been given.
class OpenCrateScreen : public GameMenu<OpenCrateScreen> {
public:
    using GrantedRewards = GameServer::GrantedRewards;
    using Source = GameServer::PendingReward::Type;
    using RewardVisual = CrateVisualTuning::RewardVisual;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // Without rewards nothing opens and nothing is called. A reveal that is running gives way to the new one.
    static void Show(const std::optional<GrantedRewards>&, const RevealCallback& onScreenClosed, Source);
    static void Show(const std::optional<GrantedRewards>&, const RewardVisual*, const RevealCallback& onScreenClosed,
                     Source);
    static void Show(const std::optional<GrantedRewards>&, const std::string& crateSpriteName,
                     const RevealCallback& onScreenClosed = &ReturnToHubAfterComplete, Source = Source::NoType);
    // Null for rewards that came in no known crate.
    static const RewardVisual* GetRewardVisualKey(const GrantedRewards&);

    // The usual end: the currency flies into the header, and the upgrade prompt opens for a player who has changed
    // the line-up before. The second answers whether it did.
    static void ReturnToHubAfterComplete(const GameState&, const GrantedRewards&);
    static bool AttemptReturnToHubAfterComplete(const GameState&, const GrantedRewards&);
    static Sequence ShowCurrencyPresentation(const std::optional<GrantedRewards>&,
                                             std::optional<Vector3> startPosition = {});

private:
    BOOST_DESCRIBE_CLASS(OpenCrateScreen, (GameMenu), (), (), ())
};
