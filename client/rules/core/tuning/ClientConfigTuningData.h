/*
 * Holds client settings in one Section: the switches for checking the client's team document and
 * the list of commands tied to its warnings.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct ClientConfigTuningData {
    struct VerifyClientTeamDocTuningData {
        std::vector<std::string> CommandWarningWhitelist;
        // The three switches start at false and are independent here: setting one does not change
        // another.
        bool Active = false;
        bool SyncGameStateDataAfterEachCommand = false;
        bool VerifyBeforeGameStateSync = false;
    };

    Section<VerifyClientTeamDocTuningData> VerifyClientTeamDoc;
};

BOOST_DESCRIBE_STRUCT(ClientConfigTuningData::VerifyClientTeamDocTuningData, (),
                      (CommandWarningWhitelist, Active, SyncGameStateDataAfterEachCommand, VerifyBeforeGameStateSync))
BOOST_DESCRIBE_STRUCT(ClientConfigTuningData, (), (VerifyClientTeamDoc))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::ClientConfigTuningData>();
