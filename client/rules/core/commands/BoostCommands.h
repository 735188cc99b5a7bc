/*
 * Holds the values and results of the boost commands; a caller fills the fields, runs Execute and
 * reads Success, which is false unless an answer sets it.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "client/rules/core/commands/Purchase.h"

namespace GameServer::CommandApi::Boost {

struct PurchaseBoost : BaseCommand {
    // Being a Purchase, this result can go wherever a reference to one is taken.
    struct Result : Purchase {
        bool Success = false;
    };

    std::string _boostID;
    int _amount = 0;
    bool _isCardOffer = false;

    Result Execute() const;
};

struct ActivateBoost : BaseCommand {
    struct Result {
        bool Success = false;
    };

    std::string _boostID;

    Result Execute() const;
};

struct UseBoost : BaseCommand {
    struct Result {
        bool Success = false;
    };

    std::string _boostID;
    int _inning = 0;

    Result Execute() const;
};

} // namespace GameServer::CommandApi::Boost
