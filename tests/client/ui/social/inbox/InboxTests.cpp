#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/social/inbox/InboxPopupScreen.h"
#include "client/ui/social/inbox/MessageRewardScreen.h"
#include "platform/social_network/LocalSocialNetwork.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/Chat.h"
#include "tests/support/Clubs.h"
#include "tests/support/GameStage.h"
#include "tests/support/Inbox.h"
#include "tests/support/LocalService.h"
#include "tests/support/OpenedAddresses.h"
#include "tests/support/Progression.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

using namespace GameServer;
using namespace testing;

namespace {

constexpr const char* kSevenGems = R"({"Rewards": {"currency": {"Premium": 7}}})";

int64_t Gems()
{
    return GameStage::State()->Currency().GetBalance("Premium");
}

void OpenInbox(GameStage& game)
{
    game.Tap("Clubs");
    game.Tap("#inboxButton");
}

TEST(Inbox, ADismissedMessageMovesToTheReadOnesWhichOnlyClose)
{
    GameStage game(Player::Rich);
    Inbox::Send(game, "Message", "INBOX_DONATION");
    OpenInbox(game);
    game.Tap("Open");
    game.See("Your clubmates sent you cards.");
    game.Tap("Dismiss");
    game.See("all caught up");

    game.Tap("#unreadToggle");
    game.Tap("Open");
    game.See("Your clubmates sent you cards.");
    EXPECT_FALSE(game.Sees("Dismiss"));
    game.PressBack();
    game.SeeNo("Your clubmates sent you cards.");
    game.See("Inbox");
    game.PressBack();
    game.Tap("#inboxButton");
    game.See("all caught up");
}

TEST(Inbox, AnInvitationIsAnsweredAfterAQuestion)
{
    for (const bool accepts : {false, true}) {
        GameStage game(Player::Rich);
        Inbox::GetInvited(game);
        OpenInbox(game);
        game.Tap("Open");
        game.Tap(accepts ? "Accept" : "Decline");
        game.Tap("OK");
        game.See(accepts ? "Welcome to your new club!" : "The invitation is declined.");
        game.Tap("OK");
        game.Run(1);
        EXPECT_EQ(ClubStateData::IsCurrentPlayerInClub(), accepts);
        EXPECT_FALSE(game.Sees("Club Invitation"));
    }
}

TEST(Inbox, AnOwnerLetsAnApplicantIn)
{
    GameStage game(Player::Rich);
    Clubs::Leave(game);
    Clubs::Update(game, "Create", "", R"({"ClanName": "Lemon Squad", "Privacy": 1})");
    game.Wait(TimeSpan::FromHours(12));
    QSDKLocalCache::ForceUpdate<InboxStateData>(false);
    InboxPopupScreen::Show();
    game.Tap("Open");
    game.See("would like to join");
    game.Tap("Accept");
    game.Tap("OK");
    game.See("Your club has a new member!");
    game.Run(1);
    EXPECT_EQ(ClubStateData::Instance->Members.size(), 2u);
}

TEST(MessageReward, AGiftIsClaimedOverTheHubOnceAndTheBackKeyDoesNotLoseIt)
{
    GameStage game(Player::Calm);
    const int64_t gems = Gems();
    Inbox::Send(game, "ServerRewards", "INBOX_FIRST_CLUB", kSevenGems);
    const InboxRewardMessageData gift = QSDKManager::GetRewardMessages(false)->front();
    game.Tap("#settingsButton");
    MessageRewardScreen::Show(gift);
    EXPECT_EQ(MenuManager::GetTopMenu()->Name(), "SettingsScreen");

    game.PressBack();
    game.SeeNo("High camera");
    MessageRewardScreen::Show(gift);
    game.See("Welcome to the Club");
    game.PressBack();
    game.Tap("Claim");
    game.Tap("Collect");
    game.Run(2);
    MessageRewardScreen::Show(gift);
    EXPECT_EQ(MenuManager::GetTopMenu()->Name(), "HubScreen");
    EXPECT_THAT(*QSDKManager::GetRewardMessages(false), IsEmpty());
    EXPECT_EQ(Gems(), gems + 7);
}

TEST(MessageReward, ALeagueResultSaysWhereTheTeamGoes)
{
    const struct {
        int64_t rank, division;
        const char* heading;
    } kCases[] = {{1, 0, "Promoted!"},
                  {1, 4, "Holding Steady"},
                  {20, 0, "Holding Steady"},
                  {20, 2, "Demoted"},
                  // In a league that an update has dropped since.
                  {1, 9, "Holding Steady"}};
    GameStage game(Player::Calm);
    for (const auto& [rank, division, heading] : kCases) {
        LeaderboardMessageData message;
        message.Payload.Body = "INBOX_WEEKLY_LEAGUE_BODY";
        message.Payload.Parameters.FinalPlacing = {
            .Rank = rank, .Division = division, .PromoteRank = 3, .DemoteRank = 15};
        MessageRewardScreen::Show(message);
        game.See(heading);
        game.Tap("Open");
        game.SeeNo(heading);
    }
}

TEST(MessageReward, DonatedCardsAreRevealedAndAFailedClaimCountsForNoQuest)
{
    for (const bool fails : {false, true}) {
        GameStage game(Player::Rich);
        Inbox::Send(game, "ClanDonation", "INBOX_DONATION", R"({"Rewards": {"cards": {"Pitcher7": 2}}})");
        OpenMessageBoard(game);
        game.See("Your club has sent you cards!");
        game.Run(1);
        EXPECT_FALSE(MessageRewardScreen::IsRewardsClaimed);
        backend.holds = fails;
        backend.calls.clear();
        game.Tap("Claim");
        ASSERT_TRUE(game.RunUntil([] {
            while (!backend.held.empty())
                backend.Answer(false, "", "Timeout");
            return MessageRewardScreen::IsRewardsClaimed;
        }));
        EXPECT_EQ(Value(backend.calls, Contains(HasSubstr("DonateClub"))), !fails);
        EXPECT_EQ(MenuManager::GetTopMenu()->Name() == "OpenCrateScreen", !fails);
        if (fails)
            game.TakeErrors();
    }
}

TEST(MessageReward, WhoeverHasSeenAClubsGiftIsLeftAtTheClub)
{
    GameStage game(Player::Rich);
    Inbox::Send(game, "ClanDonation", "INBOX_DONATION", R"({"Rewards": {"cards": {"Pitcher7": 2}}})");
    OpenMessageBoard(game);
    game.Tap("Claim");
    ASSERT_TRUE(Progression::Collect(game));
    game.Run(3);
    EXPECT_EQ(TopScreen(), "ClubsScreen");
}

TEST(News, ARewardComesOnceAndItsMessageThenOffersNothingMore)
{
    GameStage game(Player::Calm);
    const int64_t gems = Gems();
    Inbox::Send(game, "Global", "INBOX_EVENT_RESULT",
                R"({"ConfirmButton": "MESSAGE_REWARD_CLAIM", "Rewards": {"currency": {"Premium": 7}}})");
    game.Tap("#socialButton");
    game.Tap("Open");
    EXPECT_EQ(Gems(), gems);
    game.Tap("Claim");
    game.SeeNo("Here is your prize!");
    game.Tap("Open");
    game.See("Here is your prize!");
    EXPECT_FALSE(game.CanTap("#detailButton"));
    EXPECT_EQ(Gems(), gems + 7);
    EXPECT_THAT(backend.calls, Contains(StartsWith("Command_InboxReadMsg(")).Times(1));
}

TEST(News, PlainNewsIsReadByOpeningItAndOnlyWebLinksAreFollowed)
{
    GameStage game(Player::Calm);
    const auto& opened = OpenedAddresses();
    for (const char* url : {"file:///etc/passwd", "https://news.example/1"})
        Inbox::Send(game, "Global", "INBOX_FIRST_CLUB",
                    std::string(R"({"HideOnRead": true, "URL_ANDROID": ")") + url + "\"}");
    game.Tap("#socialButton");
    for (int time = 0; time < 2; ++time) {
        game.Tap("Open");
        game.Tap("Details");
        game.PressBack();
    }
    game.See("No news");
    EXPECT_THAT(opened, ElementsAre("https://news.example/1"));
}

TEST(Friends, ARefusedSignInLeadsBackToTheNewsAndAGoodOnePaysItsReward)
{
    GameStage game(Player::Calm);
    const int64_t gems = Gems();
    game.Tap("#socialButton");
    game.Tap("Friends");
    game.See("Your Friend");
    Local<platform::LocalSocialNetwork>().SetNextReply("LogIn", {.outcome = platform::StandIn::Outcome::Refused});
    game.Tap("#connectButton");
    game.Tap("OK");
    game.See("No news");

    game.Tap("Friends");
    game.Tap("#connectButton");
    game.Tap("Collect");
    game.See("Invite Friends");
    game.SeeNo("Your Friend");
    EXPECT_EQ(Gems(), gems + 20);

    SocialFunctions::SetFriendList(Json::Parse(R"({"Timestamp": 4000000000, "Friends": {"facebook": [
        {"id": "bo", "playerInfo": {"FacebookName": "<b>Bo", "FacebookId": "1", "FacebookIdHashed": "h",
                                    "ProfilePortrait": "unknown", "Currencies": {"Trophy": 900}}}]}})"));
    RulesStage::Do("Debug_CreateAppRequestMessage", "gift",
                   R"({"Reason": "Gift", "NimbusSenderId": "bo", "Reward": {"Currency": {"Premium": 3}}})");
    RulesStage::Do("ProcessAppRequestMessages");
    game.Tap("News");
    game.Tap("Friends");
    game.See("<b>Bo");
    EXPECT_FALSE(game.CanTap("#sendGiftButton"));
    game.Tap("Claim");
    game.Run(2);
    EXPECT_TRUE(game.CanTap("#sendGiftButton"));
    EXPECT_EQ(Gems(), gems + 23);
}

TEST(Community, TheFirstLinkThatIsFollowedPaysTheReward)
{
    GameStage game(Player::Calm);
    const auto& opened = OpenedAddresses();
    const int64_t gems = Gems();
    game.Tap("#socialButton");
    game.Tap("Community");
    game.See("Join the fans");
    game.Tap("Fan Chat");
    game.SeeNo("Join the fans");
    EXPECT_TRUE(game.State()->Social().HasReceivedSocialFollowReward());
    game.Tap("Collect");
    EXPECT_EQ(Gems(), gems + 10);
    game.Tap("Fan Page");
    EXPECT_THAT(opened, ElementsAre("https://diamondrally.example/chat", "https://diamondrally.example/fans"));
}

} // namespace
