#pragma once

#include "client/Prelude.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"

class DictionaryAddParameter;

namespace GameServer {
struct GrantedRewards;
}

namespace AnalyticsEventExtensions {

// The texts of the items, or of what `part` makes of each.
template<class List, class Part = std::identity>
std::string ToAnalyticsString(const List& list, std::string_view separator, Part part = {})
{
    std::vector<std::string> texts;
    for (const auto& item : list)
        texts.push_back(ToText(std::invoke(part, item)));
    return Join(texts, separator);
}

// Unlike the transactions of earnings, these tell of cosmetics and the salary cap, and not of equipment, boosts,
// exchanges or losses.
DictionaryAddParameter& AddTransactionsForGrantedRewards(DictionaryAddParameter&, const GameServer::GrantedRewards&);

} // namespace AnalyticsEventExtensions
