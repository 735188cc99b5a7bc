#pragma once

#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/economy/GrantedRewards.h"
#include "client/session/GameServerManager.h"
#include "engine/base/TimeSpan.h"
#include "engine/core/Component.h"

#include <limits>

enum class CalloutItemOrientation;

// What the widgets share whose crates come by themselves and wait in a queue. It is compiled for the free, the home-run
// and the equipment crate.
template<class AddCmd, class OpenCmd>
class CrateUIBase : public Component {
public:
    static constexpr bool kNeedsRect = true;
    // None when nothing was opened.
    using RewardCallback = Callback<const std::optional<GameServer::GrantedRewards>&>;

    struct NextCrate {
        bool isSlotAvailable = false;
        // Negative for one that was due, and has been added.
        TimeSpan wait;
    };

    static bool IsServerReady() { return GameServerManager::IsReady(); }
    static NextCrate CrateAddCheck(std::string_view crateType);
    // A failed post ends in the dialog that reboots, and not in the callback.
    static void OpenCrate(std::string_view crateType, const RewardCallback&);
    static std::string GetCrateSpriteAsset(std::string_view crateType);

protected:
    // True at the first call, and then once a second.
    bool TakeTurnToCheck();
    // A bubble for whoever taps a crate that is not ready. It goes by itself, and with the crate.
    void Explain(CalloutItemOrientation, const std::string& textKey);
    void EndExplanation();
    void OnDisable() override { EndExplanation(); }

private:
    bool m_isExplaining = false;
    double m_lastCheckedTime = std::numeric_limits<float>::lowest();

    BOOST_DESCRIBE_CLASS(CrateUIBase, (Component), (), (), ())
};

using FreeCrateUIBase =
    CrateUIBase<GameServer::CommandApi::Crates::AddFreeCrate, GameServer::CommandApi::Crates::OpenFreeCrate>;
using HomeRunCrateUIBase =
    CrateUIBase<GameServer::CommandApi::Crates::AddHomeRunCrate, GameServer::CommandApi::Crates::OpenHomeRunCrate>;
