/*
 * Holds donation requests by a text key, with one shared instance for the process.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/economy/DonationRequest.h"

namespace GameServer {

struct ClanDonationsData {
    // As last fetched, or null.
    static std::shared_ptr<ClanDonationsData> Instance;
    // Belongs to the type, so replacing Instance does not change it.
    static bool Enabled;

    vtDictionary<std::string, DonationRequest> Requests;
    bool DataReceived = false;

    static void Reload();
};
BOOST_DESCRIBE_STRUCT(ClanDonationsData, (), (Requests, DataReceived))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::ClanDonationsData>();
