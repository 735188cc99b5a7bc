#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/FriendList.h"
#include "client/rules/economy/PendingReward.h"
#include "client/rules/economy/SocialFunctions.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;
using enum PendingRewardType;

class Social : public Test {
protected:
    RichPlayer player;
    const SocialFunctions social = player.api.Social();
    SocialTuningData& tuning = *player.tuning->social;
};

TEST_F(Social, TellsWhatFriendsHaveSent)
{
    player.Do("Debug_CreateAppRequestMessage", "invitation", R"({"Reason": "Invite", "NimbusSenderId": "pal"})");
    EXPECT_TRUE(social.HasAppRequestMessages());
    player.Do("ProcessAppRequestMessages");

    const std::vector questions{
        ASK(social.HasAppRequestMessages(), "false"),
        ASK(social.HasAppRequestRewards(), "true", "false"),
        ASK(social.GetAppRequestRewardCount(), "2", "0"),
        ASK(social.GetAppRequestRewardIds(), "[gift,invitation]", "[]"),
        ASK(social.GetReward("gift"), "{Regular:50}", "null"),
        ASK(social.GetReward("invitation"), "null"),
        ASK(social.GetReward("unknown"), "null"),
        ASK(social.GetRewardType("gift"), "FriendGift"),
        ASK(social.GetRewardType("invitation"), "FriendInvite", "FriendGift"),
        ASK(social.GetGiftFromFriend("pal", "", FriendGift), "gift", ""),
        ASK(social.GetGiftFromFriend("", "pal", FriendInvite), "invitation", ""),
        ASK(social.GetGiftFromFriend("pal", "pal", Support), ""),
    };
    ExpectAnswers(player, questions);
}

TEST_F(Social, TellsWhatThePlayerMaySendAndHasEarned)
{
    player.Do("SendAppRequest", "facebook", "Invite", "pal", "request1");
    player.Do("SendAppRequest", "facebook", "Gift", "pal", "request2");
    player.Do("ClaimSocialFollowReward");
    const DateTime midnight = ServerTime::UtcNow().StartOfDay() + TimeSpan::FromDays(1);
    const DateTime evening = midnight - TimeSpan::FromHours(3);
    tuning.FacebookMainPageURL = "page";
    tuning.Rewards.Remove("Invite");

    const std::vector questions{
        ASK(social.GetFacebookId(), "slugger", ""),
        ASK(social.HasReceivedFacebookConnectReward(), "true", "false"),
        ASK(social.HasReceivedSocialFollowReward(), "true", "false"),
        ASK(social.CanViewCommunityPage(), "true", "false"),
        ASK(social.GetFacebookMainPageURL(), "page"),
        ASK(social.GetSocialEventMiniDisplayData()->Enabled, "false"),
        ASK(*social.GetSocialRewardData(SocialTuningData::RewardType::FirstTimeFollow), "{Currency:{Premium:10}}"),
        ASK(social.GetSocialRewardData(SocialTuningData::RewardType::Invite) == nullptr, "true"),
        ASK(social.GenerateAppRequestKey("r1", "t9"), "r1_t9"),
        ASK(social.CanSendInvite("pal"), "false"),
        ASK(social.CanSendInvite("stranger"), "true", "false"),
        ASK(social.CanSendGift("pal", evening), "false"),
        ASK(social.CanSendGift("pal", midnight), "true", "false"),
        ASK(social.GetTimeUntilNextGiftCanBeSent("pal", evening).TotalHours(), "3.0", "0.0"),
        ASK(social.GetAppRequestResetTimeSpan().TotalHours(), "24.0"),
        ASK(social.GetAppRequestResetStartDate().ToIso(), "2024-01-01T00:00:00Z"),
        ASK(social.IsAppRequestResetTimeGlobal(), "true"),
        ASK(social.GetFriendsListRefreshTimeInSeconds(), "300.0"),
    };
    ExpectAnswers(player, questions);

    tuning.AppRequestResetStartDate = {};
    EXPECT_FALSE(social.IsAppRequestResetTimeGlobal());
}

TEST_F(Social, KeepsOneFriendListSortedByTrophiesUntilItIsOld)
{
    const DateTime fetched = DateTime::FromUnixSeconds(1000);
    EXPECT_TRUE(social.ShouldUpdateFriendList(60, fetched));

    social.SetFriendList(Json::Parse(R"({"Timestamp": 1000, "Friends": {"facebook": [
        {"id": "five", "playerInfo": {"Currency": {"Trophy": 5}}},
        {"id": "no trophies", "playerInfo": {"Currencies": {}}},
        {"id": "no wallet", "playerInfo": {}},
        null,
        {"id": "twelve", "playerInfo": {"Currencies": {"Trophy": 12}}}]}})"));

    std::vector<std::string> ids;
    for (const auto& team : player.api.Social().GetFriendList()->Friends.At("facebook"))
        ids.push_back(team->id);
    EXPECT_THAT(ids, ElementsAre("twelve", "five", "no trophies", "no wallet"));
    EXPECT_NE(TeamInfoFunctions::GetTeamData("five"), nullptr);
    EXPECT_FALSE(social.ShouldUpdateFriendList(60, fetched + TimeSpan::FromSeconds(60)));
    EXPECT_TRUE(social.ShouldUpdateFriendList(60, fetched + TimeSpan::FromSeconds(60.5)));

    player.Restart();
    EXPECT_EQ(social.GetFriendList(), nullptr);
}

} // namespace
} // namespace GameServer
