#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/UserDataCalloutState.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/progression/leagues/GameModeLeaderboardScreen.h"
#include "client/ui/progression/leagues/LeaderboardEntries.h"
#include "client/ui/progression/leagues/LeaderboardScreen.h"
#include "client/ui/progression/leagues/League.h"
#include "client/ui/progression/leagues/WeeklyLeaderboardPopups.h"
#include "client/ui/progression/leagues/WeeklyLeagueCardBonusWidget.h"
#include "engine/base/Strings.h"
#include "engine/controls/ScrollView.h"
#include "engine/data/JsonMapping.h"
#include "engine/device/Input.h"
#include "engine/device/InputScript.h"
#include "engine/text/Text.h"
#include "platform/social_network/LocalSocialNetwork.h"
#include "tests/support/Clubs.h"
#include "tests/support/GameStage.h"
#include "tests/support/Leagues.h"
#include "tests/support/LocalService.h"
#include "tests/support/TopScreen.h"

#include <gmock/gmock.h>

using GameServer::TeamLeaderboardData;
using Leagues::Weekly;

namespace {

struct Board {
    int teams = 6;
    // 0 for a player whose row is missing.
    int ownRank = 3;
    int league = 2;
    int promote = 2;
    int demote = 4;
};

// Its teams are "a", "b" and so on, and arrive in the wrong order.
League::Board Make(const Board& board)
{
    TeamLeaderboardData data{.BucketDemote = board.demote, .BucketPromote = board.promote, .eventId = "week"};
    for (int rank = board.teams; rank >= 1; --rank) {
        const std::string id(1, 'a' + rank - 1);
        data.Leaderboard.push_back({id, rank, board.league, 0, GameServer::TeamMetaData{.Name = id}});
    }
    data.MyTeam = {"", board.ownRank, board.league, 0, GameServer::TeamMetaData{.Name = "*"}};
    return std::make_shared<TeamLeaderboardData>(data);
}

// The own team is in capitals, and the lines are "+" and "-".
std::string Rows(const Board& board)
{
    const LeagueStandings standings = LeagueStandings::Of(*Make(board), 5, std::string(1, 'a' + board.ownRank - 1));
    std::string text;
    for (int row = 0; row < standings.rows.Count(); ++row) {
        const std::optional<int> entry = standings.rows.EntryAt(row);
        const std::string id = entry                                ? standings.sortedTeams.at(*entry).user_id
                               : row == standings.rows.promotionRow ? "+"
                                                                    : "-";
        text += entry && entry == standings.userLeagueIndex ? ToUpper(id) : id;
    }
    return text;
}

// The rows and lines of the popup on top, from the top down: each team by its "title", or by the "label" of its rank.
std::string PopupRows(std::string_view part = "title")
{
    const auto row = MenuManager::GetTopMenu()->Owner()->GetComponentInChildren<WeeklyLeaderboardEntry>();
    std::string text;
    for (const Ref<Text>& each : row->Owner()->Parent()->GetComponentsInChildren<Text>()) {
        const std::string shown = each->GetText();
        text += shown == "PROMOTION" ? "+" : shown == "DEMOTION" ? "-" : each->Owner()->Name() == part ? shown : "";
    }
    return text;
}

int64_t Coins()
{
    return GameStage::State()->Currency().GetBalance("Regular");
}

} // namespace

TEST(WeeklyLeague, EveryTeamHasOneRowBetweenTheLines)
{
    const std::pair<Board, const char*> cases[] = {
        {{.ownRank = 1}, "Ab+cd-ef"}, {{.ownRank = 2}, "aB+cd-ef"},      {{.ownRank = 3}, "ab+Cd-ef"},
        {{.ownRank = 4}, "ab+cD-ef"}, {{.ownRank = 5}, "ab+cd-Ef"},      {{.ownRank = 6}, "ab+cd-eF"},
        {{.ownRank = 0}, "ab+cd-ef"}, {{.teams = 1, .ownRank = 1}, "A"}, {{.teams = 2, .ownRank = 1}, "Ab+"},
        {{.league = 0}, "ab+Cdef"},   {{.league = 4}, "abCd-ef"},        {{.promote = 0}, "abCd-ef"},
        {{.demote = 2}, "ab+-Cdef"},  {{.demote = 1}, "ab+-Cdef"},
    };
    for (const auto& [board, rows] : cases)
        EXPECT_EQ(Rows(board), rows);
}

TEST(WeeklyLeague, TheResultsPutThePlayerAmongTheTeamsAtTheLines)
{
    GameStage game(Player::Calm);
    const std::pair<Board, const char*> cases[] = {
        {{9, 1, 2, 3, 6}, "*c+d-g"},  {{9, 2, 2, 3, 6}, "a*c+d-g"}, {{9, 3, 2, 3, 6}, "a*+d-g"},
        {{9, 4, 2, 3, 6}, "ac+*-g"},  {{9, 6, 2, 3, 6}, "ac+d*-g"}, {{9, 7, 2, 3, 6}, "ac+d-*"},
        {{9, 9, 2, 3, 6}, "ac+d-g*"}, {{9, 5, 0, 3, 6}, "ac+d*g"},  {{9, 5, 4, 3, 6}, "acd*-g"},
        {{9, 4, 2, 3, 3}, "ac+-*"},   {{9, 5, 2, 1, 6}, "a+b*-g"},  {{1, 1, 2, 3, 6}, "*+"},
    };
    GameServer::LeaderboardMessageData message;
    message.Payload.Parameters = {.Rewards = {{"crateKey", "gold"}}, .EventId = "another week"};
    Weekly::Instance->Prev = Make({});
    WeeklyLeaderboardResultsPopupScreen::Show(message);
    EXPECT_EQ(TopScreen(), "HubScreen");

    message.Payload.Parameters.EventId = "week";
    for (const auto& [board, rows] : cases) {
        Weekly::Instance->Prev = Make(board);
        WeeklyLeaderboardResultsPopupScreen::Show(message);
        EXPECT_EQ(PopupRows(), rows);
    }
}

TEST(WeeklyLeague, AnUpdateShowsTheBetterRankAboveAndOnlyWhatIsNews)
{
    GameStage game(Player::Calm);
    Leagues::Play(game, 2, 0);
    const auto moveTo = [](int rank) {
        Weekly::Instance->Current = std::make_shared<TeamLeaderboardData>(*Weekly::Instance->Current);
        Weekly::Instance->Current->MyTeam->rank = rank;
        return WeeklyLeaderboardUpdatePopupScreen::AttemptShow() ? PopupRows("label") : "no news";
    };
    Weekly::SetLastViewed(nullptr);
    EXPECT_THAT(moveTo(12), testing::StartsWith("12Every game")) << "and what to do";
    EXPECT_EQ(moveTo(12), "no news");
    EXPECT_EQ(moveTo(7), "7+12");
    EXPECT_EQ(moveTo(40), "740");
    EXPECT_EQ(moveTo(41), "40-41");
}

TEST(WeeklyLeague, AnUpdateWhoseWeekEndsClosesItselfAndNoOther)
{
    GameStage game(Player::Calm);
    Weekly::SetLastViewed(nullptr);
    ASSERT_TRUE(WeeklyLeaderboardUpdatePopupScreen::AttemptShow());
    GenericPopupScreen::Show("Question", "Still here?", false, false);
    Weekly::Instance->Current->EndTime = Weekly::Instance->Current->StartTime;
    game.Run(1);
    EXPECT_TRUE(game.Sees("Still here?"));
    game.Tap("OK");
    game.Run(1);
    EXPECT_EQ(TopScreen(), "HubScreen");
}

TEST(WeeklyLeague, ThePageLeadsToItsHelpItsLadderACrateAndTheOwnProfile)
{
    GameStage game(Player::Rich);
    Leagues::Play(game, 1, 3);
    game.Tap("#leaderboardButton");
    game.See("Bronze League");
    EXPECT_FALSE(WeeklyLeaderboardUpdatePopupScreen::AttemptShow());

    game.Tap("#infoButton");
    game.See("How Leagues Work");
    game.PressBack();
    game.SeeNo("How Leagues Work");
    game.Tap("Details");
    game.See("Weekly Leagues");
    game.PressBack();
    game.Run(2);
    game.Tap("Slugger");
    game.See("Achievements");
    game.PressBack();
    game.Run(2);
    game.Tap("#rewardImage");
    EXPECT_EQ(TopScreen(), "CardPackDetailsPopupScreen");
    game.PressBack();

    game.Tap("Global");
    game.See("Top Teams");
    game.See("Summit Society");
    game.Tap("Details");
    game.See("Champions");
}

TEST(WeeklyLeague, ANotchOfTheWheelMovesTheLadderByALeague)
{
    GameStage game(Player::Rich);
    Leagues::Play(game, 3, 0);
    game.Tap("#leaderboardButton");
    game.Tap("Details");
    game.Run(3);
    const RectTransform& ladder = *MenuManager::PeekMenuStack()->Owner()->GetComponentInChildren<ScrollView>()->content;
    const float start = ladder.AnchoredPosition().y;
    for (const int notch : {-1, 1}) {
        Input::FeedWheel({0, static_cast<float>(notch)}, {540, 900});
        game.Run(1);
        EXPECT_NEAR(ladder.AnchoredPosition().y, notch < 0 ? start + 340 : start, 100);
    }
}

TEST(WeeklyLeague, AReaderKeepsHisPlaceWhenHeLooksAtAProfileAndWhenStandingsCome)
{
    GameStage game(Player::Rich);
    Leagues::Play(game, 1, 5);
    game.Tap("#leaderboardButton");
    game.Run(2);
    const auto list = LeaderboardScreen::Instance()->Owner()->GetComponentInChildren<ScrollView>();
    for (int swipe = 0; swipe < 2; ++swipe)
        game.Play(InputScript().Drag({540, 700}, {540, 1300}));
    game.Run(2);
    const float place = list->NormalizedPosition().y;
    ASSERT_LT(place, 0.8f);

    game.Play(InputScript().Tap({400, 900}));
    game.See("Team Profile");
    game.PressBack();
    game.Run(2);
    EXPECT_FLOAT_EQ(list->NormalizedPosition().y, place);
    Leagues::Fetch(game);
    game.Run(2);
    EXPECT_FLOAT_EQ(list->NormalizedPosition().y, place);

    game.Tap("Global");
    game.Tap("Weekly League");
    game.Run(2);
    EXPECT_GT(list->NormalizedPosition().y, 0.9f) << "back at the own row";
}

TEST(WeeklyLeague, TheNextWeekSoonFollowsOnThePage)
{
    GameStage game(Player::Rich);
    game.Tap("#leaderboardButton");
    game.Wait(TimeSpan::FromDays(7));
    game.See("A new league begins in a moment");
    game.See("Ends in", 30);
    EXPECT_FALSE(game.Sees("A new league begins in a moment"));
}

TEST(WeeklyLeague, TheGlobalBoardComesAlsoAfterAnotherScreenHasCoveredThePage)
{
    GameStage game(Player::Rich);
    game.Tap("#leaderboardButton");
    TeamLevelScreen::Open();
    game.Run(1);
    TeamLevelScreen::Close();
    game.Tap("Global");
    game.See("Summit Society");
}

TEST(WeeklyLeague, AChosenTabHoldsForOneOpening)
{
    GameStage game(Player::Calm);
    LeaderboardScreen::Show(LeaderboardPage::DisplayState::GlobalLeaderboard);
    game.See("Top Teams");
    game.PressBack();
    game.Tap("#leaderboardButton");
    game.See("Sandlot League");
}

TEST(WeeklyLeague, AWeekEndsInPromotionStayingOrDemotionAndPaysOnce)
{
    const struct {
        int from;
        int wins;
        const char* title;
        const char* league;
    } cases[] = {{1, 40, "Promoted!", "Silver League"},
                 {1, 10, "Holding Steady", "Bronze League"},
                 {4, 1, "Demoted", "Gold League"}};
    for (const auto& [from, wins, title, league] : cases) {
        SCOPED_TRACE(title);
        GameStage game(Player::Rich);
        Leagues::Play(game, from, wins);
        game.Tap("#leaderboardButton");
        game.Wait(TimeSpan::FromDays(7));
        game.See("counting the scores");
        game.See(league, 90);
        game.PressBack();

        game.See("Week's Results");
        game.Tap("Claim");
        game.Tap(title);
        game.See(std::string("the ") + league);
        game.Run(3);
        game.Tap("Tap to continue");

        const int64_t before = Coins();
        game.Tap("Open");
        ASSERT_TRUE(game.RunUntil([] { return TopScreen() == "OpenCrateScreen"; }, 5)) << TopScreen();
        const int64_t paid = Coins();
        EXPECT_GT(paid, before);
        ASSERT_TRUE(game.RunUntil([] {
            OpenCrateScreen::Instance()->OnClaimClick();
            return TopScreen() != "OpenCrateScreen";
        }));
        game.Run(5);
        EXPECT_FALSE(game.Sees("Week's Results"));
        EXPECT_EQ(Coins(), paid);
        // Nor does the next run of the game find a prize.
        EXPECT_TRUE(QSDKManager::GetTeamLeaderboardRewardMessages(false)->empty());
    }
}

TEST(WeeklyLeague, AWeekThatEndsOnTheHubShowsItsResultsThoughItsMessageComesFirst)
{
    GameStage game(Player::Calm);
    Leagues::Play(game, 0, 1);
    game.Wait(TimeSpan::FromDays(7));
    QSDKLocalCache::ForceUpdate<GameServer::InboxStateData>(false);
    game.See("Week's Results", 1);
}

TEST(WeeklyLeague, AHintOnThePageLeadsToItsHelpOnce)
{
    GameStage game(Player::Calm);
    Leagues::Play(game, 0, 4);
    RulesStage::Do("Debug_ResetCallouts");
    const Json flags = WriteJson(GameServer::UserDataCalloutState(), Dialect::Plain);
    for (const auto& [flag, value] : flags.Members())
        if (flag != "VisitedWeeklyLeague")
            RulesStage::Do("DEBUG_SetCallouts", std::string(flag));
    game.Tap("#leaderboardButton");
    game.See("Finish near the top");
    game.Play(InputScript().Tap({540, 900}));
    game.See("How Leagues Work");
    game.PressBack();
    game.Tap("Global");
    game.Tap("Weekly League");
    game.Run(1);
    EXPECT_FALSE(game.Sees("Finish near the top"));
}

TEST(WeeklyLeague, TheGlobalBoardSaysWhyItIsEmptyAndAsksForALateWeekAtASteadyPace)
{
    using GameServer::ClanLeaderboardStateData;
    std::function<void(ClanLeaderboardStateData&)> spoil = [](auto& league) { league.GlobalTeamLeaderboard.clear(); };
    int deliveries = 0;
    GameStage game(Player::Rich);
    // It hears of each document before the page does.
    QSDKLocalCache::Listen<ClanLeaderboardStateData>([&](const std::shared_ptr<ClanLeaderboardStateData>& league) {
        if (league)
            spoil(*league);
    });
    game.Tap("#leaderboardButton");
    game.Tap("Global");
    game.See("The scoreboard is dark");
    Clubs::Leave(game);
    QSDKLocalCache::ForceUpdate<ClanLeaderboardStateData>(false);
    game.See("Find a Club");

    spoil = [&](auto& league) {
        league.EndTime = 0;
        ++deliveries;
    };
    QSDKLocalCache::ForceUpdate<ClanLeaderboardStateData>(false);
    game.Run(50);
    // That request and three more, each answered twice, and the cache's own poll.
    EXPECT_GE(deliveries, 8);
    EXPECT_LE(deliveries, 10);
    EXPECT_FALSE(game.Sees("Find a Club"));
    EXPECT_TRUE(game.Sees("Fetching the standings"));

    spoil = [](auto&) {};
    game.SeeNo("Fetching the standings");
}

TEST(WeeklyLeague, TheEventLeaguesFriendsComeWithASignInWhichPaysItsReward)
{
    GameStage game(Player::Calm);
    const int64_t gems = GameStage::State()->Currency().GetBalance("Premium");
    GameModeLeaderboardScreen::Show();
    game.Tap("Friends");
    game.See("Your Friend");
    Local<platform::LocalSocialNetwork>().SetNextReply("LogIn", {.outcome = platform::StandIn::Outcome::Refused});
    game.Tap("#connectButton");
    game.Tap("OK");
    game.SeeNo("Your Friend");

    game.Tap("Friends");
    game.Tap("#connectButton");
    game.Tap("Collect");
    game.Run(3);
    game.See("Invite Friends");
    EXPECT_FALSE(game.Sees("Your Friend"));
    EXPECT_FALSE(game.CanTap("#connectButton"));
    EXPECT_EQ(GameStage::State()->Currency().GetBalance("Premium"), gems + 20);
}

TEST(WeeklyLeague, TheEventLeagueLeavesForTheHubWhenItsTimeIsUp)
{
    GameStage game(Player::Rich);
    GameModeLeaderboardScreen::Show();
    game.See("Sandlot League");
    game.Run(1);
    GameServer::GameModeLeaderboardStateData::Instance->Current->EndTime = 0;
    game.Frame(2);
    EXPECT_EQ(TopScreen(), "HubScreen");
}

TEST(WeeklyLeague, ACardBonusLosesNoPercentToFloatingPoint)
{
    EXPECT_EQ(WeeklyLeagueCardBonusWidget::Percentage(0.29), 29);
    EXPECT_EQ(WeeklyLeagueCardBonusWidget::Percentage(0.29f), 29);
    EXPECT_EQ(WeeklyLeagueCardBonusWidget::Percentage(0.005), 0);
}
