/*
 * Follows matches from start to end through gamestate and checks what each step does to both
 * sides, to posting and to the reports. Starting a match pauses posting; an end, a reboot or a
 * failed start has to leave it running, which IsPosting finds out by a real save. The callbacks of
 * EndMatch arrive only in later frames, so tests run frames before they read posts. Event tests
 * first use WaitFor to open everything, fill the purse and move on to the event's start.
 */
#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/modes/GameModeData.h"
#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/core/state/OpEventInfo.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/Tuning.h"
#include "client/ui/modes/GameModeTuning.h"
#include "tests/client/session/PlayerStage.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/ServiceCalls.h"

namespace {

using namespace GameServer;
using namespace testing;

constexpr const char* kRivals = R"({"FullResults": true, "Matches": [{"id": "rivals", "playerInfo": {
    "Name": "Rivals", "TeamLevel": 7, "MaxTrophyCount": 300, "Currencies": {"Trophy": 250}, "FacebookId": "fb",
    "Decks": [["Pitcher0", "1", "2", "3", "4", "5", "6", "7", "8", "9"]], "ActiveEquipment": [],
    "MatchResult": {"result": {"Wins": 3}}}}]})";

struct Matches : PlayerStage {
    // StartMatch needs an opponent's state and throws without one, so each test begins with a bot.
    Matches() { gamestate->CreateBotOpponent(std::nullopt, 1); }

    // The kit delivers a crate with a post only while posting is not paused.
    bool IsPosting()
    {
        // The crate gives the save something to deliver. The kit's answer then has children, and
        // an answer without any means that posting is paused.
        RulesStage::Do("Debug_GrantCrate", "bronze", 1);
        std::optional<bool> delivered;
        GameServerManager::Save("Test",
                                [&](bool, const JSONNode& answer, auto&) { delivered = answer.GetChildCount(); });
        // The callback comes in both cases, so a timeout here is a failure of its own and not a
        // sign of a pause.
        EXPECT_TRUE(RunUntil([&] { return delivered.has_value(); }));
        return delivered == true;
    }

    // Returns the key of the next event of that kind once it has begun. The experience and
    // currencies are granted beforehand so that neither level nor price keeps the player out.
    std::string WaitFor(OpsTuningType kind)
    {
        RulesStage::PlayUntilAllIsOpen();
        RulesStage::Do("Debug_AddTeamXP", 1000);
        RulesStage::Do("Debug_GrantCurrency", "Regular", "100000");
        RulesStage::Do("Debug_GrantCurrency", "Premium", "5000");
        const OpEventInfo event = OpScheduler().GetNextUpcomingEventMode(kind);
        Wait(OpScheduler::GetEventTimeLeftToStart(event));
        return event.modeKey;
    }
};

TEST_F(Matches, BothSidesPlayAndNothingIsPostedMeanwhile)
{
    RulesStage::Do("Debug_GrantBats", "maple_bat", 3);
    ASSERT_TRUE(StartMatch(1, "", "maple_bat"));
    // Three bats were granted and the match has used up one.
    EXPECT_EQ(gamestate->Bats().GetBatCount("maple_bat"), 2);
    EXPECT_EQ(gamestate->Match().GetMatchWorldIndex(), 1);
    EXPECT_TRUE(opponent->Match().HasMatchInProgress());
    EXPECT_FALSE(IsPosting());

    const auto [mine, theirs] = EndMatch(1, 4).value();
    EXPECT_EQ(gamestate->Match().Losses(), 1);
    EXPECT_GT(mine.opponent.rewards.currency.ValueOr("Regular", 0), 0);
    // The bot's own result must agree with what the player's result says about the opponent.
    EXPECT_EQ(theirs.value().rewards.currency, mine.opponent.rewards.currency);
    EXPECT_TRUE(IsPosting());
    // IsPosting has run frames until its own save was answered, so the callback of EndMatch has
    // been called by now.
    EXPECT_THAT(posts, ElementsAre(true));
}

TEST_F(Matches, TheEndPostsAndThenRefreshesWhatIsPolled)
{
    // A listener that does nothing is enough to have the leaderboard polled.
    QSDKLocalCache::Listen<TeamLeaderboardStateData>([](auto&) {});
    ASSERT_TRUE(StartMatch());
    Frame();
    // Drops the requests made up to the start, so that the list below holds only what the end
    // causes, in its order.
    backend.TakeRequests();
    EndMatch(2, 1);
    Frame();
    EXPECT_THAT(backend.requests, ElementsAre("PostBulkCommands(EndMatch)", "GetTeamsLeagueLeaderboard(0)"));
}

TEST_F(Matches, LosingTheFocusSavesAndLeavesAMatchAsItIs)
{
    // Runs three frames first so that a post under way is answered and logged before the count.
    const auto postsAnswered = [&] {
        Frame(3);
        return std::ranges::count_if(LogEntries(),
                                     [](auto& entry) { return entry.text.starts_with("PostBulkCommands"); });
    };
    ASSERT_TRUE(StartMatch());
    const auto before = postsAnswered();
    Engine::Current().SetFocused(false);
    Engine::Current().SetFocused(true);
    // Losing and regaining the focus together make exactly one more post, and the match goes on
    // with posting still paused.
    EXPECT_EQ(postsAnswered(), before + 1);
    EXPECT_FALSE(IsPosting());
}

TEST_F(Matches, ARebootDuringAMatchResumesPostingAndAllowsTheNextMatch)
{
    ASSERT_TRUE(StartMatch());
    Reboot();
    // The match that was under way has no end to resume posting, so the boot has to do it.
    EXPECT_TRUE(IsPosting());

    gamestate->CreateBotOpponent(std::nullopt, 1);
    ASSERT_TRUE(StartMatch() && EndMatch(2, 1));
    EXPECT_EQ(gamestate->Match().Wins(), 1);
}

TEST_F(Matches, AStartThatFailsLeavesPostingOn)
{
    // World 5 is refused for this player. The bot must not be left in a match that the player
    // never began.
    EXPECT_FALSE(StartMatch(5));
    EXPECT_FALSE(opponent->Match().HasMatchInProgress());
    EXPECT_TRUE(IsPosting());

    PreMatchData match;
    EXPECT_FALSE(gamestate->StartGameModeMatch(match, "over", "pennant_race"));
    EXPECT_TRUE(IsPosting());

    // Without an opponent the start throws instead of returning an empty result, and posting must
    // be on after that way out too.
    GameServerManager::SetOpponentGameState(nullptr);
    EXPECT_THROW(StartMatch(), MissingReferenceError);
    EXPECT_TRUE(IsPosting());
}

TEST_F(Matches, AnEndThatIsRefusedOrNotPostedStillCallsBack)
{
    // No match was started, so the end is refused; its callback still comes, with false.
    EXPECT_FALSE(EndMatch(3, 0));
    Frame(3);
    EXPECT_THAT(posts, ElementsAre(false));

    ASSERT_TRUE(StartMatch());
    FailNextPost();
    // Here the end itself succeeds and the win counts. Only the post fails, which is why the
    // callback says false.
    EXPECT_TRUE(EndMatch(3, 0));
    Frame(3);
    EXPECT_THAT(posts, ElementsAre(false, false));
    EXPECT_EQ(gamestate->Match().Wins(), 1);
    ExpectTheFailedPostInTheLog();
}

TEST_F(Matches, AWinAgainstAnOpponentOfWhomNothingIsKnownCounts)
{
    ASSERT_TRUE(StartMatch());
    // Exchanges the opponent in the middle of the match for a state made from a name alone. It
    // yields no result for that side, but the player's win must still count.
    GameServerManager::AssignUnknownOpponentGameState("Stranger");
    EXPECT_EQ(opponent->User().GetName(), "Stranger");
    EXPECT_FALSE(EndMatch(2, 1).value().opponent);
    EXPECT_EQ(gamestate->Match().Wins(), 1);
}

TEST_F(Matches, InAnEliminationTournamentATieIsALossAndAnOrdinaryMatchIsNothing)
{
    const std::string key = WaitFor(OpsTuningType::EliminationTournament);
    RulesStage::Do("EnterEliminationTournament", "Rookie");
    // Plays one match against 3 runs and returns the tournament's wins and losses so far. An empty
    // opKey makes it an ordinary match.
    const auto play = [&](const std::string& opKey, int score) {
        EXPECT_TRUE(StartMatch(1, opKey) && EndMatch(score, 3));
        Frame(3);
        return std::pair(gamestate->EliminationTournament().GetWins(), gamestate->EliminationTournament().GetLoses());
    };
    ServiceCalls calls;
    // 4 to 3 is a win, so the count is 1 and 0. The ordinary win after it leaves that alone, and
    // the later 3 to 3 adds a loss.
    EXPECT_EQ(play(key, 4), std::pair(1, 0));
    EXPECT_EQ(play("", 4), std::pair(1, 0));

    // The report reads the post's answer, of which a failed one has none.
    FailNextPost();
    EXPECT_EQ(play(key, 3), std::pair(1, 1));
    EXPECT_THAT(posts, ElementsAre(true, true, false));
    // Two reports for three matches: one for each tournament match, the one whose post failed
    // included, and none for the ordinary match.
    EXPECT_THAT(calls.Take(), Contains(StartsWith("eliminationTournament Instance=endMatch")).Times(2));
    ExpectTheFailedPostInTheLog();
}

TEST_F(Matches, ASeasonsMatchReportsItsStanding)
{
    const std::string key = WaitFor(OpsTuningType::SeasonTournament);
    ASSERT_TRUE(gamestate->ExecuteCommand(
        CommandApi::SeasonTournament::CreateSeasonTournament{.difficultyKey = "Pro", .tournamentTuningKey = key}));
    ServiceCalls calls;
    for (const std::string& opKey : {key, std::string()})
        ASSERT_TRUE(StartMatch(1, opKey) && EndMatch(4, 1));
    // Both matches end 4 to 1, but only the one with the event's key is reported, with a
    // difference of 3.
    EXPECT_THAT(calls.Take(), Contains(AllOf(StartsWith("SEASONTOURNAMENT"), EndsWith("Wins=1 ScoreDiff=3"))).Times(1));
}

TEST_F(Matches, AGameModeTakesItsCostAndTheBonusOfTheActiveBat)
{
    Tuning::Init();
    WaitFor(OpsTuningType::EliminationTournament);
    // Modes come and go with time, so the clock moves on in steps of six hours until one is
    // active.
    while (!gamestate->GameModes().IsModeActive())
        Wait(TimeSpan::FromHours(6));
    RulesStage::Do("Debug_GrantBats", "maple_bat", 9);
    RulesStage::Do("Debug_GrantCurrency", "EventToken", "1000");
    RulesStage::Do("SwapActiveBat", "maple_bat");
    const ActiveGameMode mode = gamestate->GameModes().GetActiveGameMode();
    // Uses up the free entries of the day; with one left, the start below would cost nothing. The
    // count is read once, before the first start lowers it.
    for (int free = gamestate->GameModes().GetDailyFreeEntriesCount(mode.Key); free > 0; --free)
        RulesStage::Do("StartGameModeMatch", mode.Id, mode.Key);

    PreMatchData match;
    match.gameModeData = Tuning::gameModes()->GetEventData(mode.Key);
    match.gameModeData->gameModeTuningKey = mode.Key;
    const std::string lastId = match.matchUID;
    Frame();
    ASSERT_TRUE(gamestate->StartGameModeMatch(match, mode.Id, mode.Key));
    EXPECT_EQ(match.matchCost, gamestate->GameModes().GetGameModeEntryCost(mode.Key));
    // The grants above went through RulesStage and raised no balance event, so the only change is
    // the entry cost, as a negative amount.
    EXPECT_THAT(TakeChanges(), ElementsAre(match.matchCost * -1));
    EXPECT_EQ(match.gameModeData->batBonus.value().first, 0.2f);
    EXPECT_NE(match.matchUID, lastId);
    EXPECT_FALSE(IsPosting());
}

TEST_F(Matches, AProfileKeepsItsTeamWhoeverIsTheNextOpponent)
{
    gamestate->CreateOpponentFromMatchmakeResult(Json::Parse(kRivals), 1);
    // This view belongs to the team and not to the seat of the opponent, so it has to outlast the
    // changes of opponent below.
    const auto profile = gamestate->GetGameStateApiFromTeamId("rivals");
    EXPECT_EQ(profile->Match().GetMatchRecord().Wins, 3) << "not those of the bot that plays for it";
    EXPECT_EQ(opponent->User().GetName(), "Rivals");

    gamestate->CreateBotOpponent(std::nullopt, 1);
    EXPECT_NE(opponent->User().GetName(), "Rivals");
    // Brings the team back by its id alone, after a bot has taken its place; the id from the first
    // answer is still known.
    gamestate->SetOpponent("rivals");
    EXPECT_EQ(opponent->Social().GetFacebookId(), "fb");
    GameServerManager::AssignUnknownOpponentGameState("Stranger");
    EXPECT_EQ(profile->I_User()->GetName(), "Rivals");
    EXPECT_EQ(gamestate->I_User()->GetName(), gamestate->User().GetName());
}

TEST_F(Matches, AnAnswerThatMakesNoOpponentGivesABot)
{
    for (const char* answer : {R"({"Matches": []})", R"({"Matches": [null]})", R"({"Matches": [{"id": "blank"}]})",
                               R"({"Matches": 3})", "[]"}) {
        SCOPED_TRACE(answer);
        // Sets a known name before each answer. If an answer left the opponent untouched, the name
        // would still be Stranger.
        GameServerManager::AssignUnknownOpponentGameState("Stranger");
        gamestate->CreateOpponentFromMatchmakeResult(Json::Parse(answer), 1);
        EXPECT_THAT(opponent->User().GetName(), Not(AnyOf("Stranger", "bot", "")));
        // Nine batters show that the bot can play and is not just a name.
        EXPECT_THAT(opponent->Cards().BattingOrder(), SizeIs(9));
    }
}

} // namespace
