#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "client/rules/economy/GrantedRewards.h"

namespace GameServer::CommandApi {

struct Debug_GrantCurrency : BaseCommand {
    CurrencyDict currency;

    std::optional<GrantedRewards> Execute() const;
};

} // namespace GameServer::CommandApi
