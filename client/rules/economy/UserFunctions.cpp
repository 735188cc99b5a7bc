#include "client/rules/economy/UserFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/state/MessageData.h"
#include "engine/base/Strings.h"

namespace GameServer {

using Registry::user_core;
using Registry::user_manager;

std::string UserFunctions::GetName() const
{
    return user_core.Call("get", "Id").GetString();
}

bool UserFunctions::HasChangedName() const
{
    return user_core.Call("get", "HasChangedName").GetBool();
}

std::pair<ProfileType, std::string> UserFunctions::GetProfilePicture() const
{
    return ParseProfilePicture(user_core.Call("get_profile_picture").GetString());
}

std::pair<ProfileType, std::string> UserFunctions::ParseProfilePicture(std::string profilePicture)
{
    const std::string word = ToLower(profilePicture);
    if (word.empty() || word == "facebook")
        return {ProfileType::Facebook, std::move(profilePicture)};
    return {word == "none" ? ProfileType::None : ProfileType::PlayerPicture, std::move(profilePicture)};
}

std::string UserFunctions::GetProfilePortrait() const
{
    return user_core.Call("get_profile_portrait").GetString();
}

std::vector<std::string> UserFunctions::GetOwnedPortraits() const
{
    return user_manager.Call("get_owned_portraits").GetTexts();
}

std::vector<std::string> UserFunctions::GetNewPortraits() const
{
    return user_manager.Call("get_new_portraits").GetTexts();
}

int UserFunctions::GetNewPortraitsCount() const
{
    return static_cast<int>(GetNewPortraits().size());
}

bool UserFunctions::HasPurchasedSeasonPass() const
{
    return Registry::seasonpass_manager.Call("has_purchased_season_pass").IsPositive();
}

ProfilePictureData UserFunctions::GetProfilePictureData() const
{
    return {.ProfilePicture = GetProfilePicture().second,
            .ProfileFrame = GetProfilePortrait(),
            .HasSeasonPass = HasPurchasedSeasonPass()};
}

std::string UserFunctions::GetAnalyticsId() const
{
    return user_core.Call("get", "AnalyticsId").GetString();
}

std::string UserFunctions::GetUserInstallCountry() const
{
    return user_core.Call("get_user_install_country").GetString();
}

double UserFunctions::GetAccountCreationTime() const
{
    return user_manager.Call("get_start_date").GetDouble();
}

bool UserFunctions::GetAllowLocalNotifications() const
{
    return user_manager.Call("get_allow_local_notifications").GetBool();
}

std::optional<UserDataCalloutState> UserFunctions::GetCalloutState() const
{
    return user_core.Call("get", "CalloutState").GetRecord<UserDataCalloutState>();
}

int UserFunctions::GetBlockingTutorialProgress() const
{
    return user_core.Call("get_current_blocking_tutorial_progress").GetInt();
}

} // namespace GameServer
