#include "client/services/Analytics.h"

#include "client/common/NotYetBuilt.h"
#include "client/rules/economy/UserFunctions.h"

std::string Analytics::GetUserId()
{
    return GameServer::UserFunctions().GetAnalyticsId();
}

void Analytics::HTTPResponseLog(int64_t, int64_t, const vtDictionary<std::string, int64_t>&,
                                const vtDictionary<std::string, std::string>&)
{
    NotYetBuilt("Analytics.HTTPResponseLog");
}
