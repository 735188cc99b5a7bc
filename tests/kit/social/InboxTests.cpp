#include "tests/kit/social/Social.h"

namespace kit::test {
namespace {

using namespace testing;

void FillInbox(Kit& kit)
{
    kit.EditSave(R"({"KitData": {"Inbox": [
        {"MsgId": "gift", "ReadStatus": false, "_expiresat": 1,
         "Payload": {"Category": "ServerRewards",
                     "Parameters": {"Rewards": {"currency": {"Premium": 7}, "cards": {"retired": 1}}}}},
        {"MsgId": "news", "ReadStatus": false, "_expiresat": 1, "Payload": {"Category": "Global", "Parameters": {}}},
        {"MsgId": "note", "ReadStatus": false, "Payload": {"Category": "Message", "Parameters": {}}}]}})"_json);
    kit.SetBalance("Premium", 0);
}

json::value ClaimPending(Kit& kit, const json::value& id)
{
    kit.Command("ClaimPendingReward", id);
    return kit.Post("ClaimPendingReward");
}

TEST(Inbox, APrizeIsGrantedOnceAndToldToTheCommandAndItsPost)
{
    Kit kit;
    FillInbox(kit);
    EXPECT_THAT(kit.Request("RetrieveInbox", 0, false).node, Includes(R"([{"MsgId": "note"}])"_json));

    const json::value answer = kit.Command("InboxReadMsg", "gift");
    EXPECT_EQ(answer.at("currency"), R"({"Premium": 7})"_json);
    EXPECT_EQ(kit.Post("EndMatch"), json::object());
    EXPECT_EQ(kit.Post("OpenInboxReward"), answer);
    EXPECT_EQ(kit.Ask("inbox_manager", "IsMessageRead", "gift"), 1);
    EXPECT_THAT(Unread(kit, "Reward"), IsEmpty());
    EXPECT_THAT(kit.Call("Inbox_GetRewardMessages", true), Includes(R"([{"MsgId": "gift"}])"_json));

    for (const char* id : {"gift", "unknown"}) {
        EXPECT_EQ(kit.Command("InboxReadMsg", id), json::object());
        EXPECT_EQ(kit.Post("OpenInboxReward"), json::object());
    }
    EXPECT_EQ(kit.Balance("Premium"), 7);
}

TEST(Inbox, APrizeIsRevealedInTheNextSessionWhenThisOneEndedFirst)
{
    Kit kit;
    kit.Call("Debug_AddMessage", "ClanDonation", "INBOX_DONATION", R"({"Rewards": {"cards": {"Pitcher1": 2}}})"_json);
    const json::value told = kit.Command("InboxReadMsg", Unread(kit, "ClanDonation").at(0).at("MsgId"));
    ASSERT_TRUE(kit.Relaunch());
    const json::array atHub = kit.ClaimAtHub();
    ASSERT_THAT(atHub, SizeIs(1));
    EXPECT_EQ(atHub[0].at("cards"), told.at("cards"));
}

TEST(Inbox, DismissingLosesNoPrizeAndSeeingInTheHubIsNotReading)
{
    Kit kit;
    FillInbox(kit);
    kit.Command("InboxReadMsgInHub", "news");
    EXPECT_EQ(kit.Call("GetIsMessageReadInHub", "news"), 1);
    EXPECT_THAT(Unread(kit, "Global"), SizeIs(1));

    for (const char* id : {"news", "gift", "gift"})
        kit.Command("InboxReadMsgNoRewards", id);
    EXPECT_THAT(Unread(kit, "Global"), IsEmpty());
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"),
                Includes(R"([{"type": 32, "currency": {"Premium": 7}}])"_json));
}

TEST(Inbox, OldMessagesMakeRoomUnlessTheyHoldAPrize)
{
    Kit kit;
    FillInbox(kit);
    PlayLeagueMatch(kit, true);
    kit.Wait(kRestOfWeek);
    kit.Request("RetrieveInbox", 0, false);
    EXPECT_THAT(Unread(kit, "Global"), IsEmpty());
    EXPECT_THAT(Unread(kit, "Reward"), SizeIs(1));
}

TEST(News, EachItemComesOnceAndInItsTime)
{
    Kit kit;
    const auto news = [&] {
        kit.Request("RetrieveInbox", 0, false);
        return Unread(kit, "Global");
    };
    EXPECT_THAT(news(), IsEmpty());
    for (int match = 0; match < 5; ++match)
        PlayLeagueMatch(kit, true);
    const json::array welcome = news();
    ASSERT_THAT(welcome, SizeIs(1));
    EXPECT_EQ(kit.Command("InboxReadMsg", welcome[0].at("MsgId")).at("currency"), R"({"Premium": 5})"_json);
    EXPECT_THAT(news(), IsEmpty());
}

TEST(Friends, LinkingAndFollowingPayOnceAndTheTokenIsDropped)
{
    Kit kit;
    const json::value id = kit.Command("ConnectFacebook", "me", "secret-token").at("pendingRewardId");
    EXPECT_EQ(ClaimPending(kit, id).at("currency"), R"({"Premium": 20})"_json);
    EXPECT_EQ(kit.Command("ConnectFacebook", "other", "secret-token").at("pendingRewardId"), "");
    EXPECT_EQ(kit.Ask("social_manager", "get_facebook_id"), "other");
    EXPECT_THAT(ReadFile(kit.SaveFile()), Not(HasSubstr("secret-token")));

    EXPECT_NE(kit.Command("ClaimSocialFollowReward").at("pendingRewardId"), "");
    EXPECT_EQ(kit.Command("ClaimSocialFollowReward").at("pendingRewardId"), "");
    EXPECT_EQ(kit.Request("FetchFriends", "secret-token").node.at_pointer("/FriendDoc/Friends/facebook"),
              json::array());
}

TEST(Friends, OneInvitationEverAndOneGiftADay)
{
    Kit kit;
    const auto send = [&](const char* kind) {
        return kit.Command("SendAppRequest", "facebook", kind, "pal", "request").at("success").as_bool();
    };
    EXPECT_TRUE(send("Invite"));
    EXPECT_TRUE(send("Gift"));
    EXPECT_FALSE(send("Gift"));
    EXPECT_EQ(kit.Ask("social_manager", "get_time_until_next_gift_can_be_sent", "pal", kit.Now()), 12 * kHour);
    kit.Wait(12 * kHour);
    EXPECT_TRUE(send("Gift"));
    EXPECT_FALSE(send("Invite"));
    EXPECT_THAT(kit.Document("/GameData/User"), Includes({{"FriendGiftsSent", 2}, {"FriendInvitesSent", 1}}));
}

TEST(Friends, AMessageBecomesARewardThatIsClaimedOnce)
{
    Kit kit;
    kit.Command("Debug_CreateAppRequestMessage", "key",
                R"({"Reason": "Invite", "NimbusSenderId": "pal", "Reward": {"Currency": {"Premium": 5}}})");
    EXPECT_EQ(kit.Request("CheckForSupportItems").node, R"({"HasRewards": false, "HasUpdates": true})"_json);
    EXPECT_EQ(kit.Command("ProcessAppRequestMessages"), R"({"messages": ["key"]})"_json);
    EXPECT_EQ(kit.Ask("social_manager", "has_app_request_messages"), 0);
    EXPECT_EQ(kit.Ask("social_manager", "get_gift_from_friend", "pal", "", "Invite"), "key");
    EXPECT_EQ(kit.Ask("social_manager", "get_gift_from_friend", "pal", "", "Gift"), "");

    const json::value id = kit.Command("ClaimAppRequestReward", "key").at_pointer("/PendingRewardIds/0");
    EXPECT_EQ(kit.Ask("pending_rewards_core", "get_count", 8), 1);
    EXPECT_EQ(ClaimPending(kit, id).at("currency"), R"({"Premium": 5})"_json);
    EXPECT_EQ(kit.Command("ClaimAppRequestReward", "key"), R"({"PendingRewardIds": []})"_json);
}

TEST(Support, GrantsBecomePendingRewardsOnce)
{
    Kit kit({.tuning = R"({"catalog": {"Items": {"sorry": {"Product": "sorry", "Price": 1.0,
                                                           "CurrencyRewards": {"Premium": 30}}}}})"_json});
    kit.EditSave(R"({"GameData": {"SupportItems": {"Grants": {"ticket": {
        "Currency": {"Premium": 1}, "Cards": {"Catcher1": 2}, "Crate": ["gold", 1], "IAP": ["sorry", 2]}}}}})"_json);
    EXPECT_EQ(kit.Request("CheckForSupportItems").node.at("HasRewards"), true);
    kit.Command("ConsumeSupportItems");
    kit.Command("ConsumeSupportItems");
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values"), Includes(R"([{"type": 32, "currency": {"Premium": 61},
        "cards": {"Catcher1": 2}, "crates": {"gold": 1}}])"_json));
    EXPECT_EQ(kit.Request("CheckForSupportItems").node.at("HasRewards"), false);
}

} // namespace
} // namespace kit::test
