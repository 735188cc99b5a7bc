#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"

namespace GameServer::CommandApi::IAP {

struct InitiatePurchase : BaseCommand {
    struct Result {
        // Without it the store must not be asked for money: its receipt would buy nothing.
        bool success = false;
    };

    std::string productId;
    std::string iapTuningKey;

    Result Execute() const;
};

// For a purchase whose receipt is registered.
struct CompleteIAP : BaseCommand {
    struct Result {
        // Also the id of the pending reward.
        std::string iapTuningKey;
    };

    std::string productId;

    std::optional<Result> Execute() const;
};

struct FailPurchase : BaseCommand {
    std::string _productID;

    void Execute() const;
};

} // namespace GameServer::CommandApi::IAP
