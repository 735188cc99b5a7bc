#include "client/rules/core/tuning/SpecialOfferTuningData.h"

namespace GameServer {

void SpecialOfferTuningData::SpecialOffer::MarkFields(Marks<SpecialOffer>& marks)
{
    marks[&SpecialOffer::HubTitle].LeaveOutOf(Dialect::Node);
}

void SpecialOfferTuningData::SpecialOfferGroup::MarkFields(Marks<SpecialOfferGroup>& marks)
{
    marks[&SpecialOfferGroup::MinGP].Default(20);
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::SpecialOfferTuningData>();
