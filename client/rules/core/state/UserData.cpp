#include "client/rules/core/state/UserData.h"

#include "client/rules/core/ServerTime.h"

namespace GameServer {

void UserData::FixUp()
{
    // An unset date is stored as 0 seconds, and so comes back as the epoch.
    if (FirstLogIn <= DateTime::UnixEpoch())
        FirstLogIn = ServerTime::UtcNow();
}

} // namespace GameServer
