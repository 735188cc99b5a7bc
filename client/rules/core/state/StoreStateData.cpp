/*
 * Excludes the three buy-all fields of a sales offer from the node dialect. They remain in the
 * struct's described list, so the exclusion names that dialect alone.
 */
#include "client/rules/core/state/StoreStateData.h"

namespace GameServer {

void StoreStateData::SalesOffer::MarkFields(Marks<SalesOffer>& marks)
{
    marks[&SalesOffer::AvailableForPurchaseBuyAll].LeaveOutOf(Dialect::Node);
    marks[&SalesOffer::BuyAllPurchased].LeaveOutOf(Dialect::Node);
    marks[&SalesOffer::BuyAllOfferIAP].LeaveOutOf(Dialect::Node);
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::StoreStateData::SalesOffer>();
