#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyType.h"
#include "engine/core/Component.h"

// Shows one reward of an event: an amount of a currency, or a crate.
class GameModeEndReward : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(GameServer::CurrencyType, int amount);
    void Setup(const std::string& crateID);

private:
    BOOST_DESCRIBE_CLASS(GameModeEndReward, (Component), (), (), ())
};
