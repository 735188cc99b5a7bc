#include "client/rules/core/state/MessageData.h"
#include "client/rules/economy/UserFunctions.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(User, TellsTheProfileAndTheFirstSteps)
{
    RichPlayer player;
    player.Do("SetAllowPushNotifications", true);
    const UserFunctions user = player.api.User();

    const std::vector questions{
        ASK(user.GetName(), "Slugger", ""),
        ASK(user.HasChangedName(), "true", "false"),
        ASK(user.GetProfilePicture().first, "PlayerPicture", "Facebook"),
        ASK(user.GetProfilePortrait(), "portrait_gold", ""),
        ASK(user.GetOwnedPortraits(), "[portrait_rookie,portrait_laurel,portrait_gold]", "[]"),
        ASK(user.GetNewPortraits(), "[portrait_rookie,portrait_laurel,portrait_gold]", "[]"),
        ASK(user.HasPurchasedSeasonPass(), "true", "false"),
        ASK(user.GetProfilePictureData(),
            "{FacebookID:,Name:,ProfilePicture:Pitcher1,ProfileFrame:portrait_gold,HasSeasonPass:true}",
            "{FacebookID:,Name:,ProfilePicture:,ProfileFrame:,HasSeasonPass:false}"),
        ASK(user.GetAnalyticsId().empty(), "false", "true"),
        ASK(user.GetUserInstallCountry(), "international", ""),
        ASK(user.GetAccountCreationTime(), "1736164800.0", "0.0"),
        ASK(user.GetAllowLocalNotifications(), "true", "false"),
        ASK(user.GetCalloutState().has_value(), "true", "false"),
        ASK(user.GetBlockingTutorialProgress(), "-1", "0"),
    };
    ExpectAnswers(player, questions);

    const UserDataCalloutState callouts = user.GetCalloutState().value();
    EXPECT_TRUE(callouts.SwappedBat && !callouts.OpenedFreeCrate);

    EXPECT_EQ(user.GetNewPortraitsCount(), 3);
    player.Do("SetViewedNewProfilePortraits");
    EXPECT_EQ(user.GetNewPortraitsCount(), 0);
}

TEST(User, APictureIsACardUnlessItIsOneOfTwoWords)
{
    using enum ProfileType;
    const std::pair<ProfileType, std::string> pictures[] = {
        {Facebook, ""}, {Facebook, "FaceBook"}, {None, "NONE"}, {PlayerPicture, "Pitcher1"}};
    for (const auto& picture : pictures)
        EXPECT_EQ(UserFunctions::ParseProfilePicture(picture.second), picture);
}

} // namespace
} // namespace GameServer
