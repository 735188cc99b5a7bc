#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/ui/social/chat/ChatInterface.h"
#include "client/ui/social/clubs/ClubManagement.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/Chat.h"
#include "tests/support/Clubs.h"
#include "tests/support/GameStage.h"
#include "tests/support/Leagues.h"

#include <gmock/gmock.h>

using namespace GameServer;
using namespace testing;

namespace {

TeamLeaderboardEntry Stranger(int nth)
{
    std::vector<TeamLeaderboardEntry> teams = Leagues::Weekly::Instance->Current->Leaderboard;
    std::erase_if(teams, [](const TeamLeaderboardEntry& team) {
        return ClubStateData::Instance->isInClub(team.user_id) || !team.team_metadata->club_metadata;
    });
    return teams.at(nth);
}

void ShowByClubId(const TeamLeaderboardEntry& team)
{
    UserStatsScreen::Show(team.user_id, team.team_metadata->club_metadata->ClanId);
}

// The player founds a club which its first applicant joins.
std::string FoundWithAMember(GameStage& game)
{
    Clubs::Found(game);
    ChatInterface::Instance()->UIChangeClanStatus(true, ClubStateData::Instance->ClanChatChannelName());
    game.Run(1);
    game.Wait(TimeSpan::FromHours(6));
    QSDKLocalCache::ForceUpdate<ClubStateData>(false);
    game.Run(1);
    return ChatMate::IdOfMember(0);
}

void Manage(GameStage& game, const std::string& name, const std::string& action)
{
    game.Tap(name);
    game.Tap("Manage");
    game.Tap(action);
    game.Tap("OK");
}

} // namespace

TEST(Profile, EachRankHasItsPowers)
{
    using enum ClubManagement::Option;
    ClubStateData club{.ClanId = "club"};
    for (const auto& [id, rank] : {std::pair("owner", 100), {"coach", 30}, {"other coach", 30}, {"player", 0}})
        club.Members.FindOrAdd(id).Rank = rank;
    const auto options = [&](const char* viewer, const char* member) {
        return ClubManagement::OptionsFor(club, viewer, member);
    };
    EXPECT_THAT(options("owner", "coach"), ElementsAre(Promote, Demote, Kick, Ban));
    EXPECT_THAT(options("coach", "player"), ElementsAre(Kick));
    EXPECT_THAT(options("coach", "other coach"), IsEmpty());
    EXPECT_THAT(options("coach", "owner"), IsEmpty());
    EXPECT_THAT(options("owner", "stranger"), IsEmpty());

    club.Members.FindOrAdd("manager").Rank = 90;
    EXPECT_THAT(options("owner", "coach"), ElementsAre(Demote, Kick, Ban));
    EXPECT_THAT(options("owner", "manager"), ElementsAre(Demote, Kick, Relinquish));
    EXPECT_THAT(options("manager", "player"), ElementsAre(Promote, Kick, Ban));
}

TEST(Profile, TheOwnerPromotesAndKicksAndOnlyWhatWasDoneIsAnnounced)
{
    GameStage game(Player::Rich);
    const std::string id = FoundWithAMember(game);
    const std::string name = ClubStateData::Instance->Members.At(id).Name;
    game.Tap("Clubs");
    Manage(game, name, "Promote");
    game.See("has been promoted");
    game.Tap("OK");
    game.See("Coach");
    EXPECT_TRUE(ClubStateData::Instance->isCoach(id));

    // Another member is gone by the time that the owner has made up their mind.
    const std::string otherId = ChatMate::IdOfMember(1);
    const std::string otherName = ClubStateData::Instance->Members.At(otherId).Name;
    for (const std::string& label : {otherName, std::string("Manage"), std::string("Kick")})
        game.Tap(label);
    Clubs::Update(game, "Kick", ClubStateData::Instance->ClanId, R"({"TeamId": ")" + otherId + R"("})");
    game.Tap("OK");
    game.See("Oops!");
    game.Tap("OK");
    ClubManagement::Ask(ClubManagement::Option::Promote, otherId, otherName, {});
    game.Tap("OK");
    game.See("Oops!");
    game.Tap("OK");

    Manage(game, name, "Kick");
    game.See("has been removed");
    game.Tap("OK");
    game.SeeNo(name);
    game.Tap("#messagesTab");
    game.See("promoted");
    game.See("removed " + name);
    EXPECT_FALSE(game.Sees("removed " + otherName));
}

TEST(Profile, TheOwnerDemotesAManagerAndHandsTheClubOverToOne)
{
    GameStage game(Player::Rich);
    const std::string id = FoundWithAMember(game);
    const std::string name = ClubStateData::Instance->Members.At(id).Name;
    game.Tap("Clubs");
    using enum ClubMemberRank;
    const std::pair<const char*, ClubMemberRank> steps[] = {
        {"Promote", COACH}, {"Promote", MANAGER}, {"Demote", COACH}, {"Promote", MANAGER}, {"Hand Over", OWNER}};
    for (const auto& [action, rank] : steps) {
        Manage(game, name, action);
        game.Tap("OK");
        game.Run(1);
        ASSERT_EQ(ClubStateData::Instance->GetRank(id), rank) << action;
    }
    EXPECT_NE(ClubStateData::Instance->GetRank(Plugin::GetTeamId()), OWNER);
}

TEST(Profile, ABannedTeamIsPardonedAndThenInvited)
{
    GameStage game(Player::Rich);
    const std::string id = FoundWithAMember(game);
    game.Tap("Clubs");
    Manage(game, ClubStateData::Instance->Members.At(id).Name, "Ban");
    for (const char* button : {"Lift Ban", "Invite to Club"}) {
        game.Tap("OK");
        game.Run(1);
        UserStatsScreen::Show(id);
        game.Tap(button);
        game.Tap("OK");
    }
    game.See("invitation is on its way");
}

TEST(Profile, ItNeverShowsOneTeamUnderAnothersId)
{
    GameStage game(Player::Rich);
    const TeamLeaderboardEntry first = Stranger(0), second = Stranger(1), third = Stranger(2);
    ShowByClubId(first);
    game.See(first.team_metadata->Name);
    game.See(first.team_metadata->club_metadata->ClanName);
    game.See("Position: ");
    EXPECT_FALSE(game.Sees("Not a member"));

    backend.holds = true;
    ShowByClubId(second);
    game.Run(1);
    EXPECT_FALSE(game.Sees(first.team_metadata->Name));
    EXPECT_FALSE(game.CanTap("Invite to Club"));

    backend.holds = false;
    UserStatsScreen::Show(third.user_id);
    game.See(third.team_metadata->Name);
    backend.PassOn();
    game.Run(1);
    EXPECT_TRUE(game.Sees(third.team_metadata->Name));
    EXPECT_TRUE(game.Sees("No club"));
}

TEST(Profile, ATeamThatCannotBeFoundSaysSo)
{
    GameStage game(Player::Calm);
    UserStatsScreen::Show("nobody");
    game.See("Mystery Team");
    game.Tap("OK");
    game.SeeNo("Team Profile");

    UserStatsScreen::ShowForRow(false, "<client generated>");
    game.See("Looking for this team");
    game.See("Mystery Team");
}

TEST(Profile, TheOwnShowsTheRecordAndLeadsOn)
{
    GameStage game(Player::Calm);
    game.Tap("#userInfo");
    game.See("100.00%");
    game.See("4-1");
    game.Tap("Customize");
    game.See("Your Emotes");
    game.PressBack();
    game.Tap("Settings");
    game.See("High camera");
}

TEST(Profile, AnOddRecordDoesNoHarm)
{
    GameStage game(Player::Rich);
    const TeamLeaderboardEntry team = Stranger(0);
    UserStatsScreen::Show(team.user_id);
    game.See("Games played");
    const TeamInfoFunctions::Team known = TeamInfoFunctions::GetTeamData(team.user_id);
    known->opponentGamestate = nullptr;
    known->playerInfo->Name = "<b>Newt";
    known->playerInfo->ProfilePicture = "no such card";
    known->playerInfo->ProfilePortrait = "no such frame";
    known->playerInfo->MatchResult->result = {};
    UserStatsScreen::Show(team.user_id);
    game.See("<b>Newt");
    game.See("0.00%");

    backend.holds = true;
    UserStatsScreen::Show("deckless");
    backend.holds = false;
    backend.Answer(true, R"({"Payload": {"Matches": [{"id": "deckless", "playerInfo": {}}]}})", "0");
    EXPECT_THAT(game.TakeErrors(), SizeIs(1));
    game.See("Mystery Team");
}
