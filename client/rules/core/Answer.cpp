/*
 * Implements the readings that need the server's clock or a fixed value type, the latter through
 * the header's templates or CurrencyDict.
 */
#include "client/rules/core/Answer.h"

#include "client/rules/core/ServerTime.h"

namespace GameServer {

TimeSpan Answer::GetTimeLeft() const
{
    return std::max(GetDate() - ServerTime::UtcNow(), TimeSpan());
}

std::vector<std::string> Answer::GetTexts() const
{
    return GetList<std::string>();
}

CurrencyDict Answer::GetCurrency() const
{
    return CurrencyDict::Create(GetJSONNode());
}

vtDictionary<std::string, int64_t> Answer::GetIntegers() const
{
    return GetDictionary<int64_t>();
}

} // namespace GameServer
