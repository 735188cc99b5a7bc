#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/competition/SeasonLeaderboardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/startup/BootManager.h"
#include "client/ui/crates/results/MatchResultsScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/modes/EventUnlockedScreen.h"
#include "client/ui/modes/elimination/EliminationTournamentScreen.h"
#include "client/ui/modes/season/SeasonLeaderboardResultsPopupScreen.h"
#include "client/ui/modes/season/SeasonLeaderboardResultsWidget.h"
#include "client/ui/modes/season/SeasonLeaderboardUpdatePopupScreen.h"
#include "client/ui/modes/season/SeasonTournamentRows.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Files.h"
#include "engine/base/Strings.h"
#include "engine/device/Folders.h"
#include "engine/device/InputScript.h"
#include "engine/text/Text.h"
#include "tests/support/Balance.h"
#include "tests/support/GameModes.h"
#include "tests/support/MatchStage.h"
#include "tests/support/Progression.h"
#include "tests/support/ServiceCalls.h"
#include "tests/support/TopScreen.h"
#include "tests/support/Tournaments.h"

#include <gmock/gmock.h>

namespace {

using namespace GameServer;
using namespace TournamentSteps;
using testing::ElementsAre;

class TournamentTest : public testing::Test {
protected:
    void Retune(const std::string& file, std::string_view from, std::string_view to)
    {
        const std::string text = Files::ReadText(Folders::Packaged() / "tuning" / file);
        ASSERT_TRUE(ContainsText(text, from)) << from;
        game.WriteContent("tuning/" + file, Replace(text, from, to));
        game.Restart();
    }

    void SpendAll(const char* currency)
    {
        RulesStage::Do("Debug_GrantCurrency", currency, std::to_string(-Balance(currency)));
    }

    void Await(std::string_view screen, double seconds = 20)
    {
        ASSERT_TRUE(game.RunUntil([&] { return TopScreen() == screen; }, seconds)) << TopScreen();
    }

    // Also the token that a crate has left.
    static bool IsRevealing() { return TopScreen() == "OpenCrateScreen" || TopScreen() == "TokenConvertPopupScreen"; }

    // Whatever the days that went by have brought.
    void ClosePopupsUntil(std::string_view screen)
    {
        for (int popup = 0; popup < 20; ++popup) {
            game.Run(1);
            if (TopScreen() == screen)
                return;
            if (IsRevealing())
                Progression::Collect(game);
            else if (TopScreen() != "HubScreen")
                MenuManager::CloseTopMenu();
        }
        FAIL() << TopScreen();
    }

    void TapTileOnHub()
    {
        if (TopScreen() == "HubScreen")
            HubScreen::Show();
        ClosePopupsUntil("HubScreen");
        for (const Ref<DynamicImage>& icon : HubScreen::Instance()->Owner()->GetComponentsInChildren<DynamicImage>())
            if (icon->spriteName() == "knockout_banner" || icon->spriteName() == "series_banner")
                icon->Owner()->Parent()->SetName("tournamentTile");
        game.Tap("#tournamentTile");
    }

    void WinOnTheField(TimeSpan meanwhile = {})
    {
        using enum ScoreTypes;
        Await("MatchLoadingScreen", 60);
        game.Before().inningsPerMatch = 1;
        game.Before().startingPlayerIndex = 0;
        game.Join();
        game.Wait(meanwhile);
        game.Pitch({TRIPLE, TRIPLE, OUT, OUT, OUT, OUT, OUT, OUT});
        ASSERT_TRUE(game.PlayToEnd().victory());
    }

    void WatchTheReveal()
    {
        Await("OpenCrateScreen");
        ASSERT_TRUE(Progression::Collect(game));
        if (TopScreen() == "AdBonusCrateScreen")
            game.PressBack();
    }

    MatchStage game{Player::Rich};
};

class EliminationTournamentTest : public TournamentTest {
protected:
    static EliminationTournamentFunctions Cup() { return GameStage::State()->EliminationTournament(); }
};

class SeasonTournamentTest : public TournamentTest {
protected:
    static SeasonTournamentFunctions Season() { return GameStage::State()->SeasonTournament(); }

    static int Rank()
    {
        return GameStage::State()->SeasonLeaderboards().Season().GetLeaderboard("", ServerTime::UtcNow())->userRank;
    }

    // The top screen's list from the top down: each row's rank, and a dash for a marker.
    static std::vector<std::string> Lines()
    {
        const auto row = MenuManager::GetTopMenu()->Owner()->GetComponentInChildren<SeasonTournamentLeaderboardEntry>();
        std::vector<Ref<SceneObject>> lines = row->Owner()->Parent()->Children();
        std::erase_if(lines, [](Ref<SceneObject> line) { return !line->IsActiveSelf(); });
        std::ranges::sort(lines, std::greater(),
                          [](Ref<SceneObject> line) { return line->GetTransform()->Position().y; });
        std::vector<std::string> ranks;
        for (const Ref<SceneObject>& line : lines) {
            const Ref<SceneObject> rank = line->FindChild("entryBg/rankBg/label");
            ranks.push_back(rank ? rank->GetComponent<Text>()->GetText() : "-");
        }
        return ranks;
    }
};

TEST_F(EliminationTournamentTest, APlayerEntersLosesBuysBackAndWinsACrateAsTheCupEnds)
{
    WaitForEvent(game, OpsTuningType::EliminationTournament);
    TapTileOnHub();
    game.Tap("#howToButton");
    game.PressBack();
    Await("ModeSelectScreen");
    TapTileOnHub();
    const int64_t coins = Balance("Regular");
    const int64_t gems = Balance("Premium");
    game.Tap("Enter");
    game.Tap("#okButton");
    game.See("Win round 1 first");
    EXPECT_EQ(Balance("Regular"), coins - 200);

    PlayRung(game, 1, 2);
    game.See("You lost round 1");
    game.PressBack();
    game.Tap("Buy Back In");
    EXPECT_EQ(Balance("Premium"), gems - 20);

    game.Before().startingMatchPhase = MatchPhases::BOSS_HUNT_MATCH_SETUP;
    game.Tap("PLAY");
    EXPECT_EQ(game.Before().players[1].name, "Dizzy Ducklings");
    ServiceCalls calls;
    WinOnTheField(TimeSpan::FromDays(3));
    game.See("You won round 1!");
    EXPECT_THAT(calls.Take(), testing::Contains(testing::HasSubstr("Instance=endMatch")).Times(1));
    const int64_t coinsWithCrate = Balance("Regular");
    EXPECT_GE(coinsWithCrate, coins - 200 + 50);
    game.Tap("Claim");
    WatchTheReveal();
    game.See("Beaten!");
    EXPECT_EQ(Cup().GetWins(), 1);
    EXPECT_EQ(Balance("Regular"), coinsWithCrate);

    game.Tap("PLAY");
    Await("GenericPopupScreen");
    EXPECT_FALSE(GameStage::State()->Match().HasMatchInProgress());
}

TEST_F(EliminationTournamentTest, AWinWhoseResultsNeverCameCountsOnceAndItsCrateWaitsAtTheHub)
{
    EnterCup(game);
    game.Tap("PLAY");
    game.Frame(2);
    GameStage::State()->DecideMatch({.score = 2}, {.score = 1});
    game.Restart();
    game.See("Match Won");
    game.Tap("OK");
    ClosePopupsUntil("OpenCrateScreen");
    EXPECT_EQ(Cup().GetWins(), 1);
}

TEST_F(EliminationTournamentTest, GivingUpAMatchWhileAheadLosesItAndQuittingEndsTheCup)
{
    EnterCup(game);
    game.Tap("PLAY");
    game.Frame(2);
    game.After().Reset().playersMatchStats[0].score = 5;
    game.After().forfeitedByPlayerIndex = 0;
    EliminationTournamentMatchResultsScreen::Show();
    game.See("Knocked Out!");
    EXPECT_EQ(Cup().GetWins(), 0);

    game.Restart();
    TapTileOnHub();
    game.Tap("Quit");
    game.See("You are out of this cup");
    EXPECT_FALSE(game.CanTap("Enter"));
}

TEST_F(EliminationTournamentTest, ABuyBackCostsMoreEachTimeAndIsNotGivenOnCredit)
{
    EnterCup(game);
    PlayRung(game, 0, 1);
    game.Tap("Buy Back In");
    PlayRung(game, 0, 1);
    game.See("40");
    SpendAll("Premium");
    game.Tap("Buy Back In");
    game.Run(1);
    EXPECT_THAT(TopScreen(), testing::Not(testing::StartsWith("Elimination")));
    EXPECT_EQ(Cup().GetBuyBackCount(), 1);
}

TEST_F(EliminationTournamentTest, ABuyBackForCoinsOffersTheCoinsThatAreMissingAndThenGoesOn)
{
    Retune("eliminationtournament.json", R"({"Premium": 20})", R"({"Regular": 700})");
    EnterCup(game);
    PlayRung(game, 0, 1);
    game.See("700");
    SpendAll("Regular");

    // The ladder's own button, which the results cover.
    EliminationTournamentScreen::Instance()->_OnBuyBackButtonPressed();
    game.See("Short of Coins");
    game.PressBack();
    EXPECT_EQ(Cup().GetBuyBackCount(), 0);

    game.Tap("Buy Back In");
    game.Tap("#CurrencyConversionDynamicOfferPopupScreen/buyButton");
    Await("EliminationTournamentScreen");
    EXPECT_EQ(Cup().GetBuyBackCount(), 1);
    EXPECT_EQ(Balance("Regular"), 0);
    game.Tap("PLAY");
}

TEST_F(EliminationTournamentTest, TheHeaderCountsTheCoinsOfACrateOnceItIsOpen)
{
    const auto shown = [](int64_t coins) { return ToText(coins, "#,##0"); };
    EnterCup(game);
    const int64_t coins = Balance("Regular");
    PlayRung(game, 2, 1);
    game.See("Claim");
    game.Run(1);
    ASSERT_GT(Balance("Regular"), coins);
    game.See(shown(coins), 0);
    game.Tap("Claim");
    Progression::Collect(game);
    game.See(shown(Balance("Regular")));
}

TEST_F(EliminationTournamentTest, ARewardOfCoinsAloneFliesIntoTheHeader)
{
    Retune("crates.json", R"({"ROOKIE": 6, "PRO": 3})", "{}");
    EnterCup(game);
    const int64_t coins = Balance("Regular");
    PlayRung(game, 2, 1);
    game.Tap("Claim");
    Await("EliminationTournamentScreen", 2);
    EXPECT_GT(Balance("Regular"), coins);
}

TEST_F(EliminationTournamentTest, ALossWithLossesToSpareLeadsBackToTheSameRung)
{
    Retune("eliminationtournament.json", R"("LossesAllowed": 1)", R"("LossesAllowed": 2)");
    EnterCup(game);
    PlayRung(game, 0, 1);
    game.See("You are still in the cup");
    game.Tap("Continue");
    PlayRung(game, 0, 1);
    game.See("You lost round 1");
}

TEST_F(EliminationTournamentTest, AWinWithoutARewardIsStillAWin)
{
    Retune("eliminationtournament.json", R"("RewardCrate": "cup_steel")", R"("RewardCrate": "")");
    EnterCup(game);
    PlayRung(game, 2, 1);
    game.See("Victory!");
    game.Tap("Continue");
    game.See("Beaten!");
}

TEST_F(EliminationTournamentTest, TheCupEndsUnderAPlayerWhoHesitatesAndTakesNoFee)
{
    EventEntry::Open(WaitForEvent(game, OpsTuningType::EliminationTournament));
    const int64_t coins = Balance("Regular");
    game.Wait(TimeSpan::FromDays(3));
    Await("GenericPopupScreen");
    game.PressBack();
    game.Run(3);
    game.Tap("Enter");
    game.Tap("#okButton");
    game.See("it has cost you nothing");
    EXPECT_EQ(Balance("Regular"), coins);
}

TEST_F(SeasonTournamentTest, APlayerEntersQualifiesInTheLastMinuteAndTakesTheTitle)
{
    WaitForEvent(game, OpsTuningType::SeasonTournament);
    TapTileOnHub();
    game.Tap("Choose Difficulty");
    game.Tap("Select");
    game.Tap("Enter");
    game.See("Qualifier 1/2");
    game.See("0/5");
    PlaySeasonMatches(game, 4);

    const int64_t coins = Balance("Regular");
    game.Tap("PLAY");
    Await("MatchLoadingScreen", 60);
    EXPECT_EQ(Balance("Regular"), coins - 50);
    WinOnTheField(TimeSpan::FromDays(1));
    game.Tap("No thanks");
    game.Run(5);
    game.Tap("Tap to continue");
    ClosePopupsUntil("SeasonLeaderboardResultsPopupScreen");
    game.See("You qualified!");
    EXPECT_EQ(Season().GetMatchesPlayedForRound(0), 5);
    const int64_t tokens = Balance("EventToken");
    game.Tap("Continue");
    WatchTheReveal();
    game.SeeNo("You qualified!");
    EXPECT_EQ(Balance("EventToken"), tokens);

    // The second qualifier goes on without him, and he watches until his season begins.
    TapTileOnHub();
    game.See("Qualifier 2/2");
    EXPECT_FALSE(game.Sees("0s"));
    game.Wait(TimeSpan::FromDays(1));
    game.See("0/10");
    PlaySeasonMatches(game, 10);
    game.See("All matches played!");
    EndRound(game);
    game.See("You qualified!");
    game.See("Playoffs");
    game.Tap("#closeButton");

    TapTileOnHub();
    PlaySeasonMatches(game, 5);
    EndRound(game);
    game.See("You finished");
    EXPECT_FALSE(game.Sees("PROMOTION"));
    game.Tap("Claim");
    WatchTheReveal();
    EXPECT_FALSE(Season().ShouldFinalizeRound(ServerTime::UtcNow()));
}

TEST_F(SeasonTournamentTest, APlayerWhoMissesTheCutSeesTheLineAndTheBackKeyPassesOverTheReveal)
{
    EnterSeason(game);
    PlaySeasonMatches(game, 0, 3);
    const int64_t coins = Balance("Regular");
    EndRound(game);
    game.See("You did not qualify");
    game.Run(1);
    EXPECT_THAT(Lines(), ElementsAre("25", "-", "26", "27", testing::Gt("27")));

    game.PressBack();
    game.Run(3);
    EXPECT_NE(TopScreen(), "OpenCrateScreen");
    EXPECT_GE(Balance("Regular"), coins + 50);
    // Nor does the hub open it at the next start.
    EXPECT_FALSE(GameStage::State()->PendingRewards().HasPendingRewards(PendingReward::Type::NoType));
}

TEST_F(SeasonTournamentTest, ResultsThatAreOpenedLateAnnounceNoRoundThatIsOver)
{
    EnterSeason(game);
    PlaySeasonMatches(game, 0, 3);
    game.Wait(TimeSpan::FromDays(2));
    game.See("You did not qualify");
    game.Run(1);
    EXPECT_FALSE(game.Sees("The next round has begun!"));
    EXPECT_FALSE(game.Sees("Try again!"));
}

TEST_F(SeasonTournamentTest, WhoMissesTheFirstQualifierMayEnterTheNextForTheSameFee)
{
    Retune("seasontournaments.json", R"("RequiredTeamLevel": 0, "EntryCost": {})",
           R"("RequiredTeamLevel": 0, "EntryCost": {"Regular": 300})");
    EnterSeason(game);
    PlaySeasonMatches(game, 0, 3);
    EndRound(game);
    game.See("Try again!");
    game.See("The next round has begun!");
    game.PressBack();

    TapTileOnHub();
    game.Tap("Choose Difficulty");
    game.Tap("Select");
    game.See("2/2");
    game.See("Chances to qualify: 1");
    game.See("Free");
    const int64_t coins = Balance("Regular");
    game.Tap("Enter");
    game.See("Qualifier 2/2");
    EXPECT_EQ(Balance("Regular"), coins);
    game.See("0/5");
}

TEST_F(SeasonTournamentTest, ATileThatHasOutlivedItsSeasonMayBeTappedWhileAnotherEventRuns)
{
    EnterSeason(game);
    const OpEventInfo season = ActiveEvent::Any();
    PlaySeasonMatches(game, 0, 1);
    game.PressBack();
    game.Wait(TimeSpan::FromDays(8));
    ASSERT_NE(ActiveEvent::Any().modeType, OpsTuningType::SeasonTournament);
    EXPECT_NO_THROW(EventEntry::Open(season));
}

TEST_F(SeasonTournamentTest, ASeasonIsAnnouncedOnlyWhileOneMayStillEnter)
{
    game.Wait(TimeSpan::FromDays(21));
    for (const int daysLate : {3, 0}) {
        const OpEventInfo season = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::SeasonTournament);
        game.Wait(OpScheduler::GetEventTimeLeftToStart(season) + TimeSpan::FromDays(daysLate));
        EXPECT_EQ(EventUnlockedScreen::AttemptShowEventUnlockedScreen(GameStage::State(), false), daysLate == 0);
    }
}

TEST_F(SeasonTournamentTest, EachDifficultyShowsItsOwnFeesAndLeavesNoPreviewBehind)
{
    Retune("seasontournaments.json", R"("RequiredTeamLevel": 5)", R"("RequiredTeamLevel": 0)");
    EventEntry::Open(WaitForEvent(game, OpsTuningType::SeasonTournament));
    game.Tap("Choose Difficulty");
    game.Tap("Select");
    game.See("50");
    game.PressBack();
    EXPECT_FALSE(SeasonTournamentFunctions::HasUnregisteredTournament());

    MenuManager::GetTopMenu()
        ->Owner()
        ->GetComponentsInChildren<SeasonTournamentDifficultyWidget>()[1]
        ->OnSelectClicked();
    game.See("Pot per win");
    game.See("200");
    game.Wait(TimeSpan::FromDays(2));
    game.SeeNo("Pot per win");

    const int64_t coins = Balance("Regular");
    game.Tap("Select");
    game.Tap("Enter");
    game.See("it has cost you nothing");
    EXPECT_EQ(Balance("Regular"), coins);
}

TEST_F(SeasonTournamentTest, TheStandingsDrawBothLinesAmongTheRows)
{
    Retune("seasontournaments.json", R"("qualifier": [25, 50])", R"("qualifier": [2, 4])");
    EnterSeason(game);
    PlaySeasonMatches(game, 5);
    game.Run(3);
    std::vector<std::string> lines = Lines();
    // The rows of the list that give their place to a marker.
    std::erase(lines, "");
    lines.resize(7);
    EXPECT_THAT(lines, ElementsAre("1", "2", "-", "3", "-", "4", "5"));
    game.See("DEMOTION");
}

TEST_F(SeasonTournamentTest, APrizeShowsItsSureCardOrWhatItsPoolHolds)
{
    game.WriteContent("tuning/gacha.json", R"({"Gacha": {"gold": {"pulls": 1, "items": [
        {"item": "comet_bat", "type": "Bats", "chance": 0.5, "amount": 7},
        {"item": "Regular", "type": "Currency", "chance": 0.25, "amount": 111},
        {"item": "Premium", "type": "Currency", "chance": 0.25, "amount": 777}]}}})");
    Retune("seasontournaments.json", "event_pack_big", "login_legend");
    EventEntry::Open(WaitForEvent(game, OpsTuningType::SeasonTournament));
    game.Tap("Choose Difficulty");
    game.See("DH");
    game.Tap("Select");
    game.Tap("Enter");
    game.Tap("Prizes");
    game.See("777");
    game.See("x7");
    EXPECT_FALSE(game.Sees("111"));
}

TEST_F(SeasonTournamentTest, TheResultsEndWithTheirScene)
{
    EnterSeason(game);
    PlaySeasonMatches(game, 1);
    EndRound(game);
    Await("SeasonLeaderboardResultsPopupScreen");
    game.Run(3);
    SceneLoader::LoadAsync(BootManager::Instance()->masterSceneName);
    EXPECT_TRUE(game.RunUntil([] { return !SeasonLeaderboardResultsPopupScreen::Instance(); }));
    game.Run(1);
}

TEST_F(SeasonTournamentTest, TheHubTellsOfEveryEventAndOfNoneTwice)
{
    // The popups of the events among all that one start brings.
    const auto startAgain = [&] {
        game.Restart();
        std::vector<std::string> told;
        for (int popup = 0; popup < 40 && game.RunUntil([] { return TopScreen() != "HubScreen"; }, 3); ++popup) {
            game.Run(3);
            const std::string top = TopScreen();
            if (top.starts_with("SeasonLeaderboard") || top == "EventUnlockedScreen" || top == "GameModeEndPopup")
                told.push_back(top);
            if (top == "GameModeEndPopup")
                game.Tap("Claim"), game.Tap("Close");
            else if (top.ends_with("UnlockedScreen"))
                game.Tap("#" + top);
            else if (IsRevealing())
                Progression::Collect(game);
            else if (top != "HubScreen")
                game.PressBack();
        }
        return told;
    };
    // Past the runs of which the player has heard already.
    game.Wait(TimeSpan::FromDays(21));
    GameModes::WaitFor(game, GameModes::kDerby);
    RulesStage::Do("Debug_PlayGameMode", GameModes::RunId(), 1);
    game.Wait(TimeSpan::FromDays(4));
    const auto next = OpScheduler().GetNextUpcomingEventMode(OpsTuningType::SeasonTournament);
    game.Wait(OpScheduler::GetEventTimeLeftToStart(next) + TimeSpan::FromHours(1));
    RulesStage::Do("CreateSeasonTournament", next.modeKey, "Rookie");
    EventEntry::Open(ActiveEvent::Any());
    PlaySeasonMatches(game, 5);
    EndRound(game);

    // Who has entered the season needs no announcement of it.
    EXPECT_THAT(startAgain(), testing::UnorderedElementsAre("SeasonLeaderboardResultsPopupScreen", "GameModeEndPopup"));
    game.Wait(TimeSpan::FromDays(1));
    EventEntry::Open(ActiveEvent::Any());
    PlaySeasonMatches(game, 2);
    game.Wait(TimeSpan::FromHours(30));
    EXPECT_THAT(startAgain(), ElementsAre("SeasonLeaderboardUpdatePopupScreen"));
}

TEST_F(SeasonTournamentTest, ATieReturnsTheStakeAndTheTapThatEndsItsResultsRisksNoOther)
{
    EnterSeason(game);
    const int64_t coins = Balance("Regular");
    game.Tap("PLAY");
    Await("MatchLoadingScreen", 60);
    game.Frame(2);
    EXPECT_EQ(Balance("Regular"), coins - 50);
    game.After().Reset();
    MatchResultsScreen::Show();
    game.Tap("No thanks");
    game.Tap("Tap to continue");
    game.Play(InputScript().Wait(0.4).Tap(Vector2{540, 100}).Wait(1));
    EXPECT_EQ(TopScreen(), "SeasonTournamentScreen");
    EXPECT_EQ(Balance("Regular"), coins);
}

TEST_F(SeasonTournamentTest, ARoundThatEndsUnplayedSaysSoAndLeadsBackToTheNext)
{
    EnterSeason(game);
    SpendAll("Regular");
    game.Tap("PLAY");
    game.See("Short of Coins");
    EndRound(game);
    game.Tap("#buyButton");
    game.See("This round ended before you played.");
    game.PressBack();
    Await("ModeSelectScreen");
    TapTileOnHub();
    game.Tap("Choose Difficulty");
    game.Tap("Select");
    game.See("2/2");
}

TEST_F(SeasonTournamentTest, TheUpdateMovesThePlayerToTheirNewRankAndEndsWithTheRound)
{
    EnterSeason(game);
    PlaySeasonMatches(game, 1);
    const int before = Rank();
    game.PressBack();
    game.Wait(TimeSpan::FromHours(20));
    const int now = Rank();
    ASSERT_GT(now, before + 6);

    ASSERT_TRUE(SeasonLeaderboardUpdatePopupScreen::AttemptShow({}));
    game.Run(0.5);
    EXPECT_EQ(Lines().front(), std::to_string(before));
    EXPECT_FALSE(game.CanTap("Continue"));
    game.See("Continue");
    const auto rank = [&](int offset) { return std::to_string(now + offset); };
    EXPECT_THAT(Lines(), ElementsAre(rank(-3), rank(-2), rank(-1), rank(0), rank(1), rank(2)));
    game.Tap("Continue");
    EXPECT_LT(ServerTime::UtcNow() - Season().Season().GetLastViewedTournamentTime(), TimeSpan::FromMinutes(1));

    SeasonTournamentScreen::Show(ActiveEvent::Any().modeKey, ActiveEvent::Any().modeId,
                                 OpsTuningType::SeasonTournament);
    PlaySeasonMatches(game, 4);
    game.PressBack();
    ASSERT_TRUE(SeasonLeaderboardUpdatePopupScreen::AttemptShow({}));
    GenericPopupScreen::Show("Something else", "It stays.", false, false);
    EndRound(game);
    game.Run(2);
    game.See("It stays.");
    game.PressBack();
    EXPECT_EQ(TopScreen(), "ModeSelectScreen");
}

} // namespace
