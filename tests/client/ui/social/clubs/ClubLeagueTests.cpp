#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/social/clubs/ClubContributionUpdatePopupScreen.h"
#include "client/ui/social/clubs/ClubEntries.h"
#include "client/ui/social/clubs/ClubLeaderboardWidgets.h"
#include "client/ui/social/clubs/ClubsScreen.h"
#include "engine/assets/Templates.h"
#include "engine/base/Strings.h"
#include "tests/support/Clubs.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"
#include "tests/support/ServiceCalls.h"

#include <gmock/gmock.h>

using namespace GameServer;
using namespace testing;

namespace {

// Six clubs, "a" to "f", which arrive in the wrong order. The own one is in capitals, and the lines are "+" and "-".
std::string Rows(const std::string& ownId, int league, int promote, int demote, bool isTopTier = false)
{
    ClanLeaderboardStateData data{.BucketDemote = demote, .BucketPromote = promote};
    for (int rank = 6; rank >= 1; --rank)
        data.Leaderboard.push_back(
            {std::string(1, 'a' + rank - 1), rank, league, 0, std::make_shared<ClubStateData>()});
    data.Leaderboard.push_back({.user_id = "without a record"});
    data.CapstoneLeaderboard = data.Leaderboard;
    ClubStateData own{.ClanId = ownId};
    own.Attributes.Division = league;

    const ClubStandings standings = ClubStandings::Of(data, own, 5, isTopTier);
    std::string text;
    for (int row = 0; row < standings.rows.Count(); ++row) {
        const std::optional<int> entry = standings.rows.EntryAt(row);
        if (!entry) {
            text += row == standings.rows.promotionRow ? "+" : "-";
            continue;
        }
        EXPECT_EQ(standings.rows.RowOf(*entry), row);
        const std::string& id = standings.sortedClans.at(*entry).user_id;
        text += entry == standings.userClubIndex ? ToUpper(id) : id;
    }
    return text;
}

} // namespace

TEST(ClubLeague, EveryClubHasOneRowBetweenTheLines)
{
    EXPECT_EQ(Rows("c", 2, 2, 6), "ab+Cd-ef");
    EXPECT_EQ(Rows("c", 0, 2, 6), "ab+Cdef");
    EXPECT_EQ(Rows("c", 4, 2, 6), "abCde-f");
    EXPECT_EQ(Rows("c", 2, 2, 3), "ab+-Cdef");
    EXPECT_EQ(Rows("c", 2, 6, 9), "abCdef+");
    EXPECT_EQ(Rows("stranger", 2, 2, 6), "ab+cd-ef");
    EXPECT_EQ(Rows("stranger", 2, 2, 6, true), "ab+cd-ef");
    EXPECT_EQ(Rows("c", 4, 2, 5), "abCd-ef");
    EXPECT_EQ(Rows("c", 4, 2, 5, true), "ab+Cd-ef");
}

TEST(ClubLeague, ASmallClubLooksUpToTheTopLeague)
{
    GameStage game(Player::Rich);
    for (const char* label : {"Clubs", "League", "Top League"})
        game.Tap(label);
    game.See("Diamond Club League");
    game.See("Summit Society");
    EXPECT_FALSE(game.Sees("Willow Wallopers"));
    game.PressBack();
    game.See("Willow Wallopers");
}

TEST(ClubLeague, AWeekThatEndsBeforeThePlayersEyesBringsItsResultAndPennantOnce)
{
    GameStage game(Player::Rich);
    ServiceCalls calls;
    Clubs::Found(game);
    Clubs::WinMedals();
    game.Tap("Clubs");
    game.Tap("League");
    game.See("PROMOTION");

    game.Wait(TimeSpan::FromDays(7));
    game.See("Fetching the standings");
    game.See("Promoted!");
    game.Tap("Promoted!");
    game.See("Welcome to the Bronze Club League");
    game.Run(3);
    game.Tap("Tap to continue");
    game.See("in the Sandlot Club League");
    game.Tap("Club Pennant");
    game.See("DEMOTION");
    game.Tap("Members");
    game.Tap("League");
    game.Run(2);
    EXPECT_TRUE(game.Sees("Bronze Club League"));
    EXPECT_THAT(calls.Take("records"), Contains(HasSubstr("ClanLeaguePromoted")).Times(1));

    game.Tap("#pennantClubBadge");
    game.See("Club Pennant");
}

TEST(ClubLeague, AWeeksResultWaitsUntilTheStandingsAreReallyShown)
{
    GameStage game(Player::Rich);
    game.Tap("Clubs");
    game.Tap("League");
    game.See("PROMOTION");
    // The page comes back with this tab still on, and turns to the members in the same frame.
    game.Tap("#homeButton");
    game.Run(1);
    game.Wait(TimeSpan::FromDays(7));
    ClubsScreen::Show();
    game.Tap("Great!");
    game.Tap("League");
    game.See("Tap to continue");
}

TEST(ClubLeague, FlyingMedalsAddUpToExactlyWhatWasEarned)
{
    GameStage game(Player::Rich);
    int closings = 0;
    const std::vector<std::string> members = ClubStateData::Instance->Members.Keys();
    EXPECT_FALSE(ClubContributionUpdatePopupScreen::AttemptShow({}, 0, [&] { ++closings; }));
    ASSERT_TRUE(ClubContributionUpdatePopupScreen::AttemptShow({{members[0], 150}, {members[1], 7}, {"gone", 9}}, 166,
                                                               [&] { ++closings; }));
    game.Run(0.3);
    const auto row = ClubContributionUpdatePopupScreen::Instance()
                         ->Owner()
                         ->GetComponentInChildren<ClubLeaderboardSnapshotWidget>()
                         ->GetUserClubEntry();
    const int64_t medals = ClubStateData::Instance->Attributes.Medals;
    EXPECT_EQ(row->GetMedalCount(), medals - 157);
    game.Run(4);
    EXPECT_EQ(row->GetMedalCount(), medals);

    game.Tap("Great!");
    EXPECT_EQ(closings, 2);
    EXPECT_FALSE(ClubContributionUpdatePopupScreen::AttemptShow({{members[0], 1}}, 1));
}

TEST(ClubLeague, APerkLosesNoPercentToFloatingPoint)
{
    GameStage game(Player::Rich);
    const CrateFunctions crates = GameStage::State()->Crates();
    const auto setWeights = [](const CrateFunctions::DropTable& table, int weight) {
        for (auto& row : const_cast<CrateFunctions::DropTable&>(table))
            row.first = weight;
    };
    setWeights(crates.GetBaseDropTable(), 10);
    setWeights(*crates.GetDropTableForLeague(1), 13);
    for (const char* label : {"Clubs", "League", "Details"})
        game.Tap(label);
    game.See("+30%");
}

TEST(ClubLeague, APageShowsItsClubPartsByMembershipAndATeamsClubOpens)
{
    GameStage game(Player::Rich);
    const auto page = Instantiate(Templates::Parse(R"({"look": "Canvas", "Canvas": {"sortOrder": 98}, "children": [
        {"template": "ClubInfo", "ClubLeaderboardSwitch": "SHOW_WHEN_IN_CLUB"},
        {"template": "ClubInfo", "ClubLeaderboardSwitch": "SHOW_WHEN_NOT_IN_CLUB"}]})"));
    const auto club = ClubStateData::Instance;
    ClubAttribute attributes = club->Attributes;
    attributes.ClanName = "Porch Swings";
    page->Child(0)->GetComponent<LeaderboardClubInfoWidget>()->Setup("", std::nullopt);
    page->Child(1)->GetComponent<LeaderboardClubInfoWidget>()->Setup(club->ClanId, attributes);
    game.See("No club");
    EXPECT_FALSE(game.CanTap("No club"));
    EXPECT_FALSE(game.Sees("Porch Swings"));

    Clubs::Leave(game);
    EXPECT_FALSE(page->Child(0)->IsActiveSelf());
    game.Tap("Porch Swings");
    game.See("ArloBunt");
}
