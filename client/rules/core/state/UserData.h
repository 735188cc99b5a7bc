/*
 * Holds the stored record of one user as a plain struct, whose members Boost.Describe lists by
 * name for generic code. FixUp is a separate step, not run by construction, that fills in an unset
 * first log-in time.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/economy/UserDataCalloutState.h"
#include "engine/base/DateTime.h"

namespace GameServer {

struct UserData {
    std::string AnalyticsId;
    std::string ClubId;
    // The player's name.
    std::string Id;
    std::string ProfilePicture;
    std::string ProfilePortrait;
    bool HasChangedName = false;
    DateTime FirstLogIn;
    UserDataCalloutState CalloutState;
    int FriendInvitesSent = 0;
    int FriendGiftsSent = 0;

    void FixUp();
};
BOOST_DESCRIBE_STRUCT(UserData, (),
                      (AnalyticsId, ClubId, Id, ProfilePicture, ProfilePortrait, HasChangedName, FirstLogIn,
                       CalloutState, FriendInvitesSent, FriendGiftsSent))

} // namespace GameServer
