#include "tests/monkey/Days.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/pvp/matchmaking/MatchmakingScreen.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/ui/collection/CardDetailsPopupScreen.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "client/ui/progression/leagues/GameModeLeaderboardScreen.h"
#include "client/ui/progression/pass/SeasonPassPopups.h"
#include "client/ui/social/chat/SelectCardRequestScreen.h"
#include "client/ui/store/videos/PostMatchVideoOffers.h"
#include "engine/core/Scene.h"
#include "tests/support/BossHunts.h"
#include "tests/support/Clubs.h"
#include "tests/support/GameModes.h"
#include "tests/support/Inbox.h"
#include "tests/support/Leagues.h"
#include "tests/support/Offers.h"
#include "tests/support/Progression.h"
#include "tests/support/Purchases.h"
#include "tests/support/Race.h"
#include "tests/support/ResultsStage.h"
#include "tests/support/Seasons.h"
#include "tests/support/Tournaments.h"

using GameServer::OpsTuningType;

namespace {

// The way to the field, which he is spared, ends the menus' music.
void ShowResults(const Results::Match& match = {})
{
    AudioManagerBehaviour::StopMusic();
    Results::Show(match);
}

// From here on he hears of everything at once: the day's gift, the season, and every offer.
void HearAllNews(GameStage& game)
{
    Progression::ResumeNews(game);
    RulesStage::Do("Debug_RefreshStoreOffers", true, "");
}

void PlayInCup(GameStage& game)
{
    TournamentSteps::EnterCup(game);
    TournamentSteps::WinRungs(2);
}

void OwnClub(GameStage& game)
{
    Clubs::Found(game);
    game.Wait(TimeSpan::FromDays(1));
}

void WinClubWeek(GameStage& game)
{
    Clubs::Found(game);
    Clubs::WinMedals();
    game.Tap("Clubs");
    game.Wait(TimeSpan::FromDays(7));
}

void EndWeek(GameStage& game)
{
    Leagues::Play(game, 1, 40);
    game.Wait(TimeSpan::FromDays(7));
}

void EndSeasonWithPass(GameStage& game)
{
    Progression::OpenThePass(60);
    Progression::ResumeNews(game);
    game.Wait(TimeSpan::FromDays(31));
}

void OutliveThePassThatRaisedTheCap(GameStage& game)
{
    BuyPass();
    FieldCostlyTeam();
    EndSeason(game);
}

void Race(GameStage& game)
{
    Results::JoinRace();
    RaceSteps::Win(game, 3);
    // Nothing tells the header of coins that are won without a match.
    game.Restart();
}

void EndGameMode(GameStage& game)
{
    GameModes::WaitFor(game, GameModes::kPennantRace);
    RulesStage::Do("Debug_PlayGameMode", GameModes::RunId(), 12'350);
    game.Wait(GameModes::Rules().GetCurrentGameModeTimeLeft().second);
}

void EmptyPurse(GameStage& game)
{
    for (const char* currency : {"Regular", "Premium", "Energy"})
        Progression::SetBalance(currency, 0);
    // Nothing tells the header of a cheat.
    game.Restart();
    CardDetailsPopupScreen::Show("Pitcher1");
    game.Tap("UPGRADE");
}

void CollectEverything(GameStage& game)
{
    for (const char* card : {"Catcher8", "Pitcher2", "Catcher2", "FirstBase1", "FirstBase2"})
        RulesStage::Do("Debug_GrantCards", card, 1);
    RulesStage::Do("Debug_GrantCurrency", "RookieToken", "8");
    Inbox::Send(game, "Global", "INBOX_EVENT_RESULT", R"({"Rewards": {"currency": {"Premium": 5}}})");
}

void PutOffChoice(GameStage& game)
{
    // After the sixth match the hub offers it again.
    RulesStage::WinMatch();
    GameStage::EditSavedTeam([](Json& team) {
        team.Find("GameData")->Find("PendingRewards")->Set("pending", Json::Parse(R"([{"id": "pick", "type": 8192,
            "crateKey": "", "choiceBats": [{"choice1": "comet_bat", "choice2": "thunder_bat", "amount": 2}]}])"));
    });
    game.Restart();
}

void GoToTrainingCamp(GameStage& game)
{
    Offers::Open("MultiDayOffer");
    game.Tap("$2.99");
    PayInTheSheet(game);
    game.Run(3);
    game.Wait(TimeSpan::FromDays(1));
}

// The next win is his eighth match, which opens the game modes, and the team level that opens the clubs.
void GrowUp(GameStage&)
{
    constexpr int kXPBelowClubs = 745;
    for (int match = 0; match < 4; ++match)
        RulesStage::WinMatch();
    RulesStage::Do("Debug_AddTeamXP", kXPBelowClubs - GameStage::State()->Cards().GetCurrentTeamXP());
    ShowResults();
}

void WinTenthMatch(GameStage&)
{
    while (GameStage::State()->Match().Wins() < 9)
        RulesStage::WinMatch();
    ShowResults();
}

void LackCoinsForEntry(GameStage& game)
{
    GameModes::RunOutOfEntries(game);
    game.Restart();
    GameModes::Open();
    game.Tap("#videoButton");
}

// The hub shows its thumbnails one after another, and this one last.
void FindVideos(GameStage& game)
{
    constexpr const char* kThumbnail = "Free Rewards";
    if (!game.RunUntil([&] { return game.CanTap(kThumbnail); }, 300))
        throw Error("The hub offers no videos.");
    game.Tap(kThumbnail);
}

// The race asks for it between the line-up and the search. One of the three is not his.
void ChooseBatForRace(GameStage& game)
{
    MatchSetupScreen::Show(1, OpsTuningType::Invalid, true);
    game.Tap("#MatchSetupScreen/playButton");
    game.Tap("#BoostSelectScreen/playButton");
}

void WinMatch(GameStage& game)
{
    MatchmakingScreen::Show(1, OpsTuningType::Invalid, true);
    Ref<MatchManager> match;
    const auto isPlaying = [&] {
        match = Scenes::FindComponent<MatchManager>();
        return match && match->CurrentMatchPhase == MatchPhases::TURN;
    };
    if (!game.RunUntil(isPlaying, 120))
        throw Error("No match begins.");
    match->PreMatchData->inningsPerMatch = 1;
    match->innings = {2, 1};
    match->scores = {3, 0};
    match->scoreTracker = {{{3}, {0}}};
    match->TryChangePhase(MatchPhases::SCORE_INTRO);
}

void FillCrateSlots(GameStage& game)
{
    Results::SetSlots(game, {"matchwin_golden_1", "matchwin_silver_1", "matchwin_golden_1"});
}

// Nothing in the game leads to these today.
void MeetEventLeague(GameStage&)
{
    GameModeLeaderboardScreen::Show();
    // As if he had not seen it yet.
    GameServer::GameModeLeaderboardStateData::SetLastViewed(nullptr);
    GameModeLeaderboardUpdatePopupScreen::AttemptShow();
    Leagues::ShowEventResults();
}

// Nor to these.
void MeetSpareDialogs(GameStage&)
{
    RulesStage::WinMatch();
    DoubleMatchRewardsSpecialOfferPopupScreen::Show({});
    CardRequestCooldownScreen::Show("UI_CLUB_REQUESTCARDS_COOLDOWN_TITLE", "UI_CLUB_REQUESTCARDS_NOTIFICATION01", true);
    SeasonPassSalaryCapInfoPopupScreen::Show();
}

const struct {
    const char* name;
    std::function<void(GameStage&)> begin;
    Player player = Player::Rich;
} kDays[] = {
    {"an ordinary day", [](GameStage&) {}},
    {"all the news", HearAllNews},
    {"a cup", PlayInCup},
    {"a season tournament", TournamentSteps::EnterSeason},
    {"a bat tournament", [](GameStage& game) { TournamentSteps::WaitForEvent(game, OpsTuningType::BatTournament); }},
    {"a boss hunt", [](GameStage& game) { EnterHunt(game, OpsTuningType::BossHunt); }},
    {"a club's hunt", [](GameStage& game) { EnterHunt(game, OpsTuningType::ClanBossHunt); }},
    {"a pennant race", [](GameStage& game) { GameModes::WaitFor(game, GameModes::kPennantRace); }},
    {"a derby", [](GameStage& game) { GameModes::WaitFor(game, GameModes::kDerby); }},
    {"the big swing race", Race},
    {"a club of his own", OwnClub},
    {"a club that won its week", WinClubWeek},
    {"the end of a week", EndWeek},
    {"the end of a season", EndSeasonWithPass},
    {"a cap that the pass no longer raises", OutliveThePassThatRaisedTheCap},
    {"the end of a game mode", EndGameMode},
    {"his tenth win", WinTenthMatch},
    {"a match that he lost", [](GameStage&) { ShowResults({.score = 2, .opponentScore = 3}); }},
    {"an empty purse", EmptyPurse},
    {"a legend, tokens and mail", CollectEverything},
    {"a choice that he put off", PutOffChoice},
    {"a training camp", GoToTrainingCamp},
    {"coins for gems", [](GameStage&) { RulesStage::Do("Debug_RefreshStoreOffers", true, "UnlockTeamLevel_3"); }},
    {"the match that opens clubs and game modes", GrowUp, Player::Calm},
    {"no coins for a game mode", LackCoinsForEntry},
    {"the chain of videos", FindVideos},
    {"the league of the game modes", MeetEventLeague},
    {"spare dialogs", MeetSpareDialogs},
    {"a bat for the race", ChooseBatForRace},
    {"the end of a match that he won", WinMatch},
    {"crates to unlock", FillCrateSlots},
};

const auto& DayOf(int seed)
{
    return kDays[seed % std::size(kDays)];
}

} // namespace

Player PlayerOfDay(int seed)
{
    return DayOf(seed).player;
}

std::string BeginDay(GameStage& game, int seed)
{
    DayOf(seed).begin(game);
    game.Run(1);
    return DayOf(seed).name;
}
