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

std::optional<std::string> SpecialOfferTuningData::LastGroupSelling(std::string SpecialOffer::* member,
                                                                    std::string_view product) const
{
    std::optional<std::string> last;
    for (const auto& [key, group] : SpecialOffers)
        if (std::ranges::count(group.Offers, product, member) > 0)
            last = key;
    return last;
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::SpecialOfferTuningData>();
