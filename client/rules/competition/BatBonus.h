#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"

namespace GameServer {

// The two numbers that an event tunes for a bat. What they mean is the event's affair.
using BatBonus = std::pair<float, float>;

// None for a bat without an entry. A number that the entry lacks is 0.
inline std::optional<BatBonus> FindBatBonus(const vtDictionary<std::string, std::vector<float>>& bonuses,
                                            std::string_view batId)
{
    const std::vector<float>* values = bonuses.Find(batId);
    if (!values)
        return std::nullopt;
    const auto value = [&](size_t index) { return index < values->size() ? (*values)[index] : 0; };
    return BatBonus(value(0), value(1));
}

} // namespace GameServer
