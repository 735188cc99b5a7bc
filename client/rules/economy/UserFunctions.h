#pragma once

#include "client/Prelude.h"
#include "client/rules/economy/UserDataCalloutState.h"
#include "engine/base/Enum.h"

namespace GameServer {

struct GameStateData;
struct ProfilePictureData;

// A PlayerPicture is the art of a card, and its text that card's id.
BOOST_DEFINE_ENUM_CLASS(ProfileType, Facebook, None, PlayerPicture)

// Who plays on either side of a match.
class IUserFunctions {
public:
    virtual ~IUserFunctions() = default;

    virtual std::string GetName() const = 0;
    virtual std::pair<ProfileType, std::string> GetProfilePicture() const = 0;
    // The frame around the picture.
    virtual std::string GetProfilePortrait() const = 0;
    virtual std::string GetAnalyticsId() const = 0;
    virtual bool HasChangedName() const = 0;
};

// The player's profile, account and first steps.
class UserFunctions final : public IUserFunctions {
public:
    static UserFunctions Create(const std::shared_ptr<GameStateData>&) { return {}; }

    std::string GetName() const override;
    bool HasChangedName() const override;
    std::pair<ProfileType, std::string> GetProfilePicture() const override;
    // The text comes back as it is.
    static std::pair<ProfileType, std::string> ParseProfilePicture(std::string profilePicture);
    std::string GetProfilePortrait() const override;
    std::vector<std::string> GetOwnedPortraits() const;
    std::vector<std::string> GetNewPortraits() const;
    int GetNewPortraitsCount() const;
    bool HasPurchasedSeasonPass() const;
    // As the sender of a club's message, without the name.
    ProfilePictureData GetProfilePictureData() const;

    std::string GetAnalyticsId() const override;
    std::string GetUserInstallCountry() const;
    // In unix seconds.
    double GetAccountCreationTime() const;
    bool GetAllowLocalNotifications() const;

    // Every sound player's document has one.
    std::optional<UserDataCalloutState> GetCalloutState() const;
    int GetBlockingTutorialProgress() const;
};

} // namespace GameServer
