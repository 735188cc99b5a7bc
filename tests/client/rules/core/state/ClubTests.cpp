#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/state/SearchClanStateData.h"
#include "engine/data/JsonMapping.h"
#include "tests/support/KitStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

ClubStateData Club()
{
    return ReadJson<ClubStateData>(Json::Parse(R"({"ClanId": "c1",
        "Members": {"owner": {"Rank": 100}, "manager": {"Rank": 90}, "another manager": {"Rank": 90},
                    "coach": {"Rank": 30}, "test-team": {"Rank": 0}},
        "Attributes": {"MemberCount": 5, "MinLevel": 2, "Division": 3, "Banned": {"cheat": 0}}})"),
                                   Dialect::Plain);
}

TEST(Club, MembersClimbFromPlayerToManagerAndNoFurther)
{
    Stage stage;
    const ClubStateData club = Club();
    const struct {
        const char* teamId;
        int higher, lower;
        std::vector<std::string> errors;
    } cases[] = {
        {"test-team", 30, -1, {"There is no valid lower rank for PLAYER"}},
        {"coach", 90, 0, {}},
        {"manager", -1, 30, {"There is no valid higher rank for MANAGER"}},
        {"owner", -1, -1, {"There is no valid higher rank for OWNER", "There is no valid lower rank for OWNER"}},
        {"stranger",
         -1,
         -1,
         {"There is no valid higher rank for NONMEMBER", "There is no valid lower rank for NONMEMBER"}},
    };
    for (const auto& [teamId, higher, lower, errors] : cases) {
        EXPECT_EQ(club.GetHigherRank(teamId), higher) << teamId;
        EXPECT_EQ(club.GetLowerRank(teamId), lower) << teamId;
        EXPECT_EQ(stage.TakeErrors(), errors);
    }
    EXPECT_EQ(club.FindManager(), "manager");
    EXPECT_FALSE(club.isPlayer("stranger"));
}

TEST(Club, InvitesThoseWhoQualifyWhileItHasRoom)
{
    const struct {
        int members;
        const char* teamId;
        int league;
        bool isInvited;
    } cases[] = {{49, "new", 2, true},
                 {50, "new", 2, false},
                 {0, "new", 2, false},
                 {1, "new", 1, false},
                 {1, "cheat", 2, false}};
    ClubStateData club = Club();
    for (const auto& [members, teamId, league, isInvited] : cases) {
        club.Attributes.MemberCount = members;
        EXPECT_EQ(club.CanInvitePlayer(teamId, league), isInvited) << members << " " << teamId << " " << league;
    }
}

TEST(Club, ThePlayerIsInTheFetchedClubOnlyAsOneOfItsMembers)
{
    KitStage stage;
    EXPECT_FALSE(ClubStateData::IsCurrentPlayerInClub());
    EXPECT_EQ(ClubStateData::GetCurrentDivision(), -1);

    ClubStateData::Instance = std::make_shared<ClubStateData>(Club());
    EXPECT_TRUE(ClubStateData::IsCurrentPlayerInClub());
    EXPECT_EQ(ClubStateData::GetCurrentDivision(), 3);
    ClubStateData::Instance->Members.Remove(KitStage::kTeamId);
    EXPECT_FALSE(ClubStateData::IsCurrentPlayerInClub());
}

TEST(Club, AStandInForDisplayNeedsAnIdAndClubsSwitchedOn)
{
    Stage stage;
    const ClubMetaData owls{"c1", "Owls", std::nullopt};
    EXPECT_TRUE(ClubStateData::CreateDummyIncompleteClubStateData(owls)->isValid());
    EXPECT_FALSE(ClubStateData::CreateDummyIncompleteClubStateData(ClubMetaData{}));
    EXPECT_FALSE(ClubStateData::CreateDummyIncompleteClubStateData(std::nullopt));
    ClubStateData::Enabled = false;
    EXPECT_FALSE(ClubStateData::CreateDummyIncompleteClubStateData(owls));
}

TEST(Club, EmblemColoursAreKeptAsTexts)
{
    ClubEmblem emblem;
    emblem.SetForegroundColor({2, -1, 0.5f, 1});
    EXPECT_EQ(emblem.ForegroundColor, "#FF0080FF");
    EXPECT_EQ(emblem.GetForegroundColor(), Color::FromBytes(255, 0, 128));
    EXPECT_EQ(emblem.GetOutlineColor(), Colors::kWhite);
}

TEST(Club, ASearchSendsItsFlagsAsNumbers)
{
    Stage stage;
    const auto sent = [] { return WriteJson(SearchClanStateData::param, Dialect::Plain).ToText(); };

    SearchClanStateData::PerformAdvancedSearch("owl", 3, false, true, false, "NO");
    EXPECT_EQ(sent(), R"({"MinLeague":3,"Location":"NO","MaxResults":50,"IncludeFullClubs":0,"IncludeInviteOnly":1,)"
                      R"("IncludeDontQualify":0})");
    SearchClanStateData::CancelAdvancedSearch();
    EXPECT_EQ(SearchClanStateData::searchString, "");
    EXPECT_EQ(sent(), R"({"MinLeague":0,"Location":"ANY","MaxResults":50,"IncludeFullClubs":1,"IncludeInviteOnly":1,)"
                      R"("IncludeDontQualify":1})");
}

} // namespace
} // namespace GameServer
