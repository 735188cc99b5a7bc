/*
 * Holds the table that ties the name of a debug button to what it does and to its tint, and looks
 * actions up in it by name. Rows are made by small factories such as Executes, Grants and Speaks,
 * by plain functions, or by lambdas that fix an argument. Building the table runs none of the
 * actions: amounts and commands are stored in the row, while the game state is fetched at the
 * moment of the press. Helpers that need typed input open a dialog and pass the text on to a
 * function that does the work.
 */
#include "client/cheats/DebugButtonFunctions.h"

#include "client/cheats/DebugScreen.h"
#include "client/rules/core/commands/CosmeticsCommands.h"
#include "client/rules/core/commands/DailyRewardsCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/EmotesCommands.h"
#include "client/rules/core/commands/EventRewardsCommands.h"
#include "client/rules/core/commands/SeasonPassCommands.h"
#include "client/rules/core/commands/UserCommands.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/services/logins/FacebookManager.h"
#include "client/session/QSDKLocalCache.h"
#include "client/startup/BootFlow.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/localisation/Translations.h"

using namespace GameServer;
using namespace GameServer::CommandApi;

namespace DebugButtonFunctions {

namespace {

constexpr Color kEventToken{0.25f, 0.85f, 1, 1};
constexpr Color kEnergy{0.85f, 0.85f, 1, 1};
constexpr Color kCoins{0.85f, 0.85f, 0.2f, 1};
// Tints are shared by look and not strictly by the constant's name: this one also colours the
// trophy and exchange rows, and kLoss colours DebugWinCrate.
constexpr Color kGems{0.75f, 0.2f, 0.75f, 1};
constexpr Color kTickets{0.75f, 0.75f, 0.75f, 1};
constexpr Color kScreenshot{1, 0.5f, 0.4f, 1};
constexpr Color kTeam{0.4f, 0.8f, 1, 1};
constexpr Color kWin{0.2f, 0.8f, 0.2f, 1};
constexpr Color kLoss{0.8f, 0.2f, 0.2f, 1};
constexpr Color kPass{1, 0, 1, 1};
constexpr Color kDaily{0.2f, 0.9f, 0.3f, 1};
constexpr Color kGear{0.658f, 0.196f, 0.576f, 1};
constexpr Color kSocial{0.4f, 0.8f, 0, 1};

// Makes the action of a language button. The name has to match an entry of
// Translations::Languages() exactly, including case and spaces.
Action Speaks(std::string language)
{
    // The language is captured by value because the action outlives this call. The check runs at
    // the press and not while the table is built, so it sees the languages known at that time.
    return [language] {
        // An unknown language is only logged and the current one stays.
        if (std::ranges::count(Translations::Languages(), language) == 0)
            return Log::Warning(Format("No texts are in {0}", language));
        Translations::SetCurrentLanguage(language);
    };
}

// Asks for a division and hands it to SetClanLeague, which checks the upper bound itself. Text
// that is no number never gets that far.
void AskForClanLeague()
{
    const auto onConfirm = [](const std::string& text) {
        const std::optional<int> division = TryParseNumber<int>(text);
        // This tests whether a number was parsed and not its value, so an input of "0" is still a
        // division. Otherwise the raw text goes to RejectClanLeague, which quotes it back to the
        // user.
        division ? SetClanLeague(*division) : RejectClanLeague(text);
    };
    // Divisions count from zero, so the highest is one less than the count: with 8 leagues the
    // title reads "Set League (0-7)".
    DebugScreen::ShowInputDialog(Format("Set League (0-{0})", gamestate()->Clubs().GetLeagueCount() - 1), onConfirm,
                                 "0", InputContent::Integer);
}

// The typed code goes straight to RecoverTeam, which is where the player's own code is turned
// down.
void AskForTeamToRecover()
{
    DebugScreen::ShowInputDialog("Input Private Code of the team that you want to recover", &RecoverTeam);
}

// Wins and losses alike are played in the world that GetDefaultDebugWinWorldIndex picks.
void PlayQuickMatch(MatchResult result)
{
    PlayMatch(result, GetDefaultDebugWinWorldIndex());
    // PlayMatch only runs the command, so the refresh has to come after it; before it, the caches
    // would be brought up to date without this match.
    QSDKLocalCache::ForceUpdateAll(true);
}

// Plays a fixed run of 120 wins. The loop has no early exit and doesn't look at which stadium has
// been reached.
void DebugWinToStadium10()
{
    // The world is asked for again before each match, because the wins so far may have moved the
    // player on. Reading it once before the loop would put all 120 matches in the starting world.
    for (int match = 0; match < 120; ++match)
        PlayMatch(MatchResult::Win, gamestate()->Trophies().GetCurrentWorldIndex());
    // One refresh after the loop serves the whole run, instead of 120 of them.
    QSDKLocalCache::ForceUpdateAll(true);
}

// Opens the crate only when the balance covers the cost of the pack; otherwise the press does
// nothing and shows no message.
void DebugEventRewardCrate()
{
    if (gamestate()->Currency().CanAfford(gamestate()->Crates().GetEventRewardPackCost()))
        gamestate()->ExecuteCommand(EventRewardsCommands::OpenEventRewardCrate{});
}

// Grants all helmets and all gloves but the first. The second argument counts the items left out
// after the empty id that heads each list, so with 5 glove ids the indices 2 to 4 are granted.
void GrantAllButOne()
{
    GrantMaxEquipmentOfType(EquipmentType::Helmet, 0);
    GrantMaxEquipmentOfType(EquipmentType::Glove, 1);
}

} // namespace

// Builds a new table on each call, so callers own what they get and may change it freely. The
// names double as keys for ActionOf: renaming a row makes any lookup by the old name throw, and
// the order of the rows is the order of the buttons.
std::vector<Operation> Catalogue()
{
    using Colors::kBlue, Colors::kRed, Colors::kYellow;
    // Rows without a third value have no tint. Amounts in Grants are int, whose 32-bit limit is
    // 2,147,483,647, so the billion coins fit but three billion would not. Negative amounts take
    // away, as in the rows that subtract energy, coins and gems.
    return {
        {"Time_Fwd7d", Travels(TimeSpan::FromDays(7))},
        {"Time_Back7d", Travels(TimeSpan::FromDays(-7))},
        {"Time_Fwd24h", Travels(TimeSpan::FromDays(1))},
        {"Time_Back24h", Travels(TimeSpan::FromDays(-1))},
        {"Time_Fwd1h", Travels(TimeSpan::FromHours(1))},
        {"Time_Back1h", Travels(TimeSpan::FromHours(-1))},
        {"Time_Fwd5m", Travels(TimeSpan::FromMinutes(5))},
        {"Time_Back5m", Travels(TimeSpan::FromMinutes(-5))},
        {"Time_Fwd1m", Travels(TimeSpan::FromMinutes(1))},
        {"Time_Reset", Executes(Debug_TimeTravelReset{})},

        {"ChangeToEnglish", Speaks("English")},
        {"ChangeToJapanese", Speaks("Japanese")},
        {"ChangeToSpanish", Speaks("Spanish")},
        {"ChangeToChinese_T", Speaks("Chinese (Traditional)")},
        {"ChangeToKorean", Speaks("Korean")},
        {"ChangeToChinese_S", Speaks("Chinese (Simplified )")},

        {"AllowMatchRecent", [] { AllowRecentOpponents(true); }},
        {"NoMatchRecent", [] { AllowRecentOpponents(false); }},
        {"MM_ClearHistory", MM_ClearHistory},
        {"SetClanLeague", AskForClanLeague},

        {"Add1EventToken", Grants("EventToken", 1), kEventToken},
        {"Subtract1Energy", Grants("Energy", -1), kEnergy},
        {"Add1Energy", Grants("Energy", 1), kEnergy},
        {"AddMaxEnergy", Grants("Energy", 10), kEnergy},
        {"Add10KCoins", Grants("Regular", 10'000), kCoins},
        {"Add100KCoins", Grants("Regular", 100'000), kCoins},
        {"Add1MCoins", Grants("Regular", 1'000'000), kCoins},
        {"Add1BCoins", Grants("Regular", 1'000'000'000), kCoins},
        {"AddGems", Grants("Premium", 500), kGems},
        {"AddTrophies10", Grants("Trophy", 10), kGems},
        {"AddTrophies100", Grants("Trophy", 100), kGems},
        {"AddTrophies1000", Grants("Trophy", 1000), kGems},
        {"AddSeasonPassTickets10", Grants("SeasonTicket", 10), kTickets},
        {"AddSeasonPassTickets100", Grants("SeasonTicket", 100), kTickets},
        {"AddSeasonPassTicketsNext", AddSeasonPassTicketsNext, kTickets},
        {"AddSeasonPassTicketsAll", AddSeasonPassTicketsAll, kTickets},
        {"AddRookieExchange10", Grants("RookieExchange", 10), kGems},
        {"AddRookieExchange50", Grants("RookieExchange", 50), kGems},
        {"AddProExchange10", Grants("ProExchange", 10), kGems},
        {"AddAllstarExchange10", Grants("AllstarExchange", 10), kGems},
        {"AddRookieToken10", Grants("RookieToken", 10), kBlue},
        {"AddProToken10", Grants("ProToken", 10), kBlue},
        {"AddAllstarToken10", Grants("AllstarToken", 10), kBlue},
        {"AddLegendaryToken10", Grants("LegendaryToken", 10), kBlue},
        {"ScreenshotMode", ScreenshotMode, kScreenshot},
        {"SubtractCoins", Grants("Regular", -10'000), kCoins},
        {"SubtractGems", Grants("Premium", -500), kGems},

        {"Add50TeamXp", [] { GrantTeamXP(50); }, kTeam},
        {"Add100TeamXp", [] { GrantTeamXP(100); }, kTeam},
        {"Add1000TeamXp", [] { GrantTeamXP(1000); }, kTeam},
        {"GrantMaxSalaryCap", Executes(DEBUG_GrantMaxPermanentSalaryCap{}), kTeam},
        {"Grant10SalaryCap", Executes(DEBUG_GrantPermanentSalaryCap{.amount = 10}), kTeam},

        {"DebugWin", [] { PlayQuickMatch(MatchResult::Win); }, kWin},
        {"DebugLose", [] { PlayQuickMatch(MatchResult::Loss); }, kLoss},
        {"DebugWinCrate", DebugEventRewardCrate, kLoss},
        {"DebugWinToStadium10", DebugWinToStadium10, kWin},
        {"DebugMatchTeamID", DebugMatchTeamID, kWin},
        {"ResetBossHunt", Executes(Debug_ClearBossHuntState{}), kRed},

        {"AddAllBats1x", [] { GrantAllBats(1); }, kYellow},
        {"AddAllBats10x", [] { GrantAllBats(10); }, kYellow},
        {"GrantAllEmotes", Executes(EmotesCommands::DEBUG_GrantAllEmotes{}), kYellow},
        {"GrantAllPortraitFrames", Executes(UserCommands::DEBUG_GrantAllPortraitFrames{}), kYellow},
        {"GrantAllHomeRunEffects", Executes(CosmeticsCommands::DEBUG_GrantAllHomeRuns{}), kYellow},
        {"GrantAllBallTrailEffects", Executes(CosmeticsCommands::DEBUG_GrantAllBallTrails{}), kYellow},
        {"ForceResetSeasonPass", Executes(SeasonPassCommands::DEBUG_ForceUpdateSeasonPass{}), kPass},
        {"PurchaseSeasonPass", PurchaseSeasonPass, kPass},
        {"CompleteSeasonPassChallenges", Executes(SeasonPassCommands::DEBUG_ForceCompleteAllSeasonPassChallenges{}),
         kPass},
        {"ClearDailyRewards", Executes(DailyRewardsCommands::DEBUG_ClearDailyRewards{}), kDaily},
        {"GrantTrainer", [] { StartDailyRewards(0); }, kDaily},
        {"GrantCoach", [] { StartDailyRewards(1); }, kDaily},
        {"GrantManager", [] { StartDailyRewards(2); }, kDaily},

        {"GrantAllCards", Executes(Debug_GrantAllCards{.count = 1})},
        {"GrantAllCardsOneHundredTimes", Executes(Debug_GrantAllCards{.count = 100})},
        {"GrantMaxCards", Executes(Debug_GrantAllCards{.count = kMaxCardCopies})},
        {"GrantMaxRookieCards", [] { GrantAllCardsOfRarity(CardRarities::ROOKIE); }},
        {"GrantMaxProCards", [] { GrantAllCardsOfRarity(CardRarities::PRO); }},
        {"GrantMaxAllStarCards", [] { GrantAllCardsOfRarity(CardRarities::ALLSTAR); }},
        {"TestOpenCardPack", TestOpenCardPack},

        {"GrantAllEquipment", Executes(Debug_GrantAllEquipment{}), kGear},
        {"GrantAllEquipmentOneHundredTimes", Executes(Debug_GrantAllEquipment{.count = 100}), kGear},
        {"GrantMaxEquipment", Executes(Debug_GrantMaxEquipment{}), kGear},
        {"GrantMaxRookieEquipment", Executes(Debug_GrantMaxEquipmentOfRarity{.rarity = EquipmentRarities::ROOKIE}),
         kGear},
        {"Grant199Equipment", Grant199Equipment, kGear},
        {"GrantAllButOne", GrantAllButOne, kGear},
        {"DebugGrantAllCrates", DebugGrantAllCrates},

        {"SimulateCardOpening", SimulateCardOpening},
        {"PostBulkCommands", PostBulkCommands},
        {"FB_Login", FB_Login, kSocial},
        {"FB_Logout", [] { FacebookManager::AttemptLogout(); }},
        {"FB_ShowFriends", FacebookManager::GetFriendsPlayingThisGame, kSocial},
        {"FB_Invite", [] { FacebookManager::FacebookInvite(); }, kSocial},
        {"FB_Gift", [] { FacebookManager::FacebookSendGift(); }, kSocial},
        {"FB_Share", FacebookManager::FacebookShare, kSocial},
        {"FB_GetLinkedTeams", FB_GetLinkedTeams, kSocial},
        {"AbilityProc", AbilityProc},
        {"DeeplinkTest", DeeplinkTest},
        {"RecoverTeam", AskForTeamToRecover, kRed},
        {"Reboot", BootFlow::StartReboot, kRed},
    };
}

// Finds a button by its exact name, so "AddGems" is found and "addgems" throws. Were a name in the
// table twice, the earlier row would win.
Action ActionOf(std::string_view button)
{
    // The table lives only until this function returns. The action is therefore returned as a
    // copy, which stays valid afterwards; a reference or pointer into the table would dangle.
    const std::vector<Operation> buttons = Catalogue();
    const auto found = std::ranges::find(buttons, button, &Operation::name);
    // Throwing here, instead of returning an empty action, makes a misspelt name show at the
    // lookup and not at a later press.
    if (found == buttons.end())
        throw LookupError(Format("The debug screen has no button \"{0}\".", button));
    return found->action;
}

} // namespace DebugButtonFunctions
