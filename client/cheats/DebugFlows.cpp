/*
 * Runs the debug actions that take more than one step: they open dialogs, popups or crate reveals,
 * or wait for an answer from the backend. The usual path is to run a command or send a request,
 * then finish in a callback that hides the loading screen, reveals rewards or reports an error.
 * These callbacks can run after the function has returned, so they capture what they need by
 * value. Crate rewards go through RewardClaims and then Reveal, and TestOpenCardPack closes that
 * path into a loop.
 */
#include "client/cheats/DebugButtonFunctions.h"
#include "client/cheats/DebugOverrides.h"
#include "client/cheats/DebugScreen.h"
#include "client/cheats/overlays/DebugWidgets.h"
#include "client/pvp/matchmaking/Prematch.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/ClubCommands.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/UserCommands.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/services/links/DeepLinkManager.h"
#include "client/services/logins/FacebookManager.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKManager.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/startup/BootFlow.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/ErrorPopupScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/LoadingScreen.h"
#include "engine/base/Log.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Text.h"

#include <filesystem>

using namespace GameServer;
using namespace GameServer::CommandApi;

namespace DebugButtonFunctions {

namespace {

using Rewards = std::optional<GrantedRewards>;

// Parsed at run time by SimulateCardOpening, so a slip in the JSON isn't caught by the compiler.
// The amounts agree with each other: the duplicates pay 10 and 40 RookieExchange, which is the 50
// under "currency".
constexpr std::string_view kSampleRewards = R"({
    "cards": {"RightField1": {"count": 0, "isNew": false}},
    "currency": {"RookieExchange": 50},
    "grantedCardsOrder": ["RightField1"],
    "maxdupecardreward": {"RightField1": {"count": 10, "reward_amount": {"RookieExchange": 10}},
                          "RookieToken": {"count": 40, "reward_amount": {"RookieExchange": 40}}},
    "rewardId": "upgradecardsalecrate_1",
    "rewardSource": {"choiceBats": [], "choiceCards": [], "crateKey": "upgradecardsalecrate_1", "dailyRewardKey": "",
                     "iapResult": {"DollarCost": 4.99, "iapTuningKey": "special_0499_Upgrade",
                                   "pendingRewardId": "special_0499_Upgrade",
                                   "specialOfferKey": "special_Upgrade3Tile"},
                     "id": "special_0499_Upgrade_upgradecardsalecrate_1_0",
                     "limitNewCards": false, "seasonPass": false, "type": "IAP"},
    "totalCardCount": 50})";

// Shared last step of the reveals. The visual key selects only the look of the crate, while the
// rewards come from the caller; without onClosed nothing is chained after the screen.
void Reveal(const Rewards& rewards, const std::string& visualKey, const RevealCallback& onClosed = {})
{
    OpenCrateScreen::Show(rewards, Tuning::crateVisual()->GetRewardVisuals(visualKey), onClosed,
                          PendingReward::Type::NoType);
}

// False when the first slot has no crate that can be opened.
bool OpenFirstCrateSlot()
{
    using enum CrateFunctions::MatchWinSlotState;
    // A function and not a stored value, because the commands below change the slot. Each call
    // reads the state afresh at the current time.
    const auto state = [] { return gamestate()->Crates().GetMatchWinSlotState(0, ServerTime::UtcNow()); };
    if (state() == ReadyToStart)
        gamestate()->ExecuteCommand(Crates::StartMatchWinCrate{.slotIndex = 0});
    // Tested after the start command, so a crate that is ready as soon as it starts is opened here
    // without a skip.
    if (state() == ReadyToOpen) {
        gamestate()->ExecuteCommand(Crates::OpenMatchWinCrate{.slotIndex = 0});
        return true;
    }
    // Only a filled or started slot can still be forced open. Any other state ends here, before
    // currency is granted.
    if (state() != Filled && state() != Started)
        return false;
    const CurrencyDict cost = gamestate()->Crates().ComputeSkipCost(0, ServerTime::UtcNow());
    // Pays the skip in advance, so the player's own gems aren't needed: a cost of 12 Premium
    // grants 12 first. A cost without Premium grants 0. This has to come before the forced
    // opening, which is what the gems are for.
    GrantCurrency("Premium", cost.ValueOr(CurrencyType::Premium, 0));
    gamestate()->ExecuteCommand(Crates::ForceOpenMatchWinCrate{.slotIndex = 0});
    return true;
}

// Receives the text of the dialog in DebugMatchTeamID. Empty input is dropped before a request is
// made.
void PlayAgainst(const std::string& teamId)
{
    if (teamId.empty())
        return;
    const auto onProfile = [teamId](bool success, const Json& profiles) {
        // The order of the tests matters: TakeAsOpponent looks at the profiles only when the
        // request succeeded.
        if (!success || !Prematch::TakeAsOpponent(teamId, profiles))
            ErrorPopupScreen::Show("Unable to find Team Doc",
                                   "Can't find the Team Doc for opponent of Team ID " + teamId);
        DebugScreen::PlayWorld(1);
    };
    GameNimbusRequests::GetTeamProfile(teamId, {DebugScreen::Instance().Get(), onProfile});
}

// The callback gets no result, so it asks the manager whether the login worked. If not, the
// profile picture stays as it was.
void OnFacebookLoginComplete()
{
    if (FacebookManager::IsLoggedIn(true))
        gamestate()->ExecuteCommand(UserCommands::SetProfilePicture{.profilePicture = "Facebook"});
}

void FB_GetLinkedTeamsCallback(Ref<Button>, Ref<Text> label)
{
    // Holds its own Ref to the label, which it writes to when the answer arrives. After a failed
    // request the label keeps its old text.
    const auto onAnswer = [label](bool success, const std::vector<GameNimbusRequests::LinkedTeam>& teams) {
        if (!success)
            return;
        label->SetText(Format("Linked={0}", teams.size()));
        for (const GameNimbusRequests::LinkedTeam& team : teams)
            Log::Info(Format("GetLinkedTeams {0} {1}", team.id, ServerTime::DateTimeFromUnixTime(team.lastUsed)));
    };
    GameNimbusRequests::GetLinkedTeams("", FacebookManager::GetCurrentAccessToken(), "", {label.Get(), onAnswer});
}

} // namespace

void ScreenshotMode()
{
    DebugObject::SetScreenShotMode(!DebugObject::screenShotMode);
}

// Moves the override one step on with each press: from -1, which means the defaults, through 0,
// 0.25, 0.5, 0.75 and 1, then back to -1.
void AbilityProc()
{
    // The closing -1 gives 1 a successor. The search stops at the first -1, so the last element is
    // never the one found and std::next can't reach the end.
    constexpr std::array kSteps{-1.f, 0.f, 0.25f, 0.5f, 0.75f, 1.f, -1.f};
    // A reference, so the assignment below changes the override itself. A value outside the steps
    // is left alone and only reported.
    float& chance = DebugOverrides::ABILITY_PROC_OVERRIDE;
    if (const auto step = std::ranges::find(kSteps, chance); step != kSteps.end())
        chance = *std::next(step);
    const std::string message = chance == -1 ? "Proc Reset To Defaults" : Format("Proc at {0}%", chance * 100);
    // A match has no popups.
    if (!GenericPopupScreen::DisplayMessageAndShow("ABILITY", message, false, false))
        Log::Info(message);
}

void SetClanLeague(int division)
{
    // Divisions count from zero, so with 8 leagues 7 passes and 8 is rejected before the command
    // runs.
    if (division >= gamestate()->Clubs().GetLeagueCount())
        return RejectClanLeague(ToText(division));
    gamestate()->ExecuteCommand(Club::Debug_SetClanDivision{.division = division});
    LoadingScreen::Show(Translations::Text("NIMBUS_WAITING_MESSAGE"), false);
    // Ignores the answer and takes the same steps either way. The loading screen goes first, so
    // that it doesn't cover the popup.
    const auto onPosted = [](bool, const JSONNode&, const std::string&) {
        LoadingScreen::Hide();
        QSDKLocalCache::ForceUpdate<ClubStateData>(true);
        GenericPopupScreen::Show("WARNING", "GIVE IT A FEW SECOND TO REFRESH, YOU MAY WANT TO RESTART THE GAME AS WELL",
                                 false, false);
    };
    QSDKManager::ForcePostBulkCommands("DebugSetClanDivision", onPosted, true);
}

void RejectClanLeague(std::string_view input)
{
    ErrorPopupScreen::Show("Invalid input", Format("You provided {0}, which is not a valid clan division.", input));
}

void DebugGrantAllCrates()
{
    gamestate()->ExecuteCommand(Debug_GrantAllCrates{.add_adbonuscrate = DebugScreen::AdBonusCrate});
    RewardClaims::AwaitRewards("Debug_GrantAllCrate", {});
}

void GrantGacha(const std::string& poolId, const std::string& visualKey)
{
    gamestate()->ExecuteCommand(Debug_GrantGacha{.poolId = poolId});
    RewardClaims::AwaitRewards("Debug_GrantGacha", [visualKey](const Rewards& rewards) { Reveal(rewards, visualKey); });
}

// Shows the reveal from the fixed sample, without running a grant command or waiting for a claim.
void SimulateCardOpening()
{
    Reveal(GrantedRewards::FromJSONNode(JSONNode::ParseJSON(kSampleRewards)), "Free");
}

void PostBulkCommands()
{
    GameNimbusRequests::PostBulkCommands("Debug", [](bool success, const JSONNode& answer, const std::string& error) {
        Log::Warning(Format("PostBulkCommands Success={0} Response={1} Error={2}", success, answer.GetString(), error));
    });
}

void FB_Login()
{
    FacebookManager::LoginBehindLoadingScreen(&OnFacebookLoginComplete);
}

// Passes a callback that is given the pressed button's label, since the number of linked teams is
// written there.
void FB_GetLinkedTeams()
{
    DebugScreen::SetDebugButtonCallback(&FB_GetLinkedTeamsCallback);
}

void RecoverTeam(const std::string& privateCode)
{
    // The player's own code is refused before the loading screen appears, so this path has nothing
    // to hide.
    if (privateCode == QSDKManager::GetTeamDocValue("PrivateCode"))
        return GenericPopupScreen::Show("Recovery Error", "Do not recover your own team", false, false);
    LoadingScreen::Show(Translations::Text("ACCOUNT_RETRIEVING"), false);
    GameNimbusRequests::RecoverTeamByPrivateCode(privateCode, [](bool success) {
        LoadingScreen::Hide();
        if (success)
            BootFlow::StartReboot();
        else
            GenericPopupScreen::Show("Recovery Error", "Failed to recover team doc.", false, false);
    });
}

// One round plays a win, opens the crate in the first slot and reveals it; closing the reveal
// starts the next round. It ends when the debug screen is gone, the slot is empty or its crate
// can't be opened.
void TestOpenCardPack()
{
    if (!DebugScreen::Instance())
        return;
    PlayMatch(MatchResult::Win, GetDefaultDebugWinWorldIndex());
    QSDKLocalCache::ForceUpdateAll(true);

    const CrateFunctions crates = gamestate()->Crates();
    if (crates.GetMatchWinSlotState(0, ServerTime::UtcNow()) == CrateFunctions::MatchWinSlotState::Empty)
        return;
    // Read while the crate is still in its slot, because opening it may clear the slot and with it
    // the key.
    const std::string visualKey = crates.GetCrateIconAssetId(crates.GetMatchWinSlotCrateKey(0));
    if (!OpenFirstCrateSlot())
        return;
    RewardClaims::AwaitRewards("DebugOpenMatchWinCrateLoop", [visualKey](const Rewards& rewards) {
        // The next round starts from the closing callback and not from within this call, so the
        // rounds don't nest on the stack.
        Reveal(rewards, visualKey, [](const auto&, const auto&) { TestOpenCardPack(); });
    });
    LoadingScreen::Show("Loading next debug card pack...", false);
}

void DebugMatchTeamID()
{
    DebugScreen::ShowInputDialog("Enter opponent Team ID", &PlayAgainst);
}

void DeeplinkTest()
{
    DebugScreen::ShowInputDialog("Input URL that you want to open",
                                 [](const std::string& url) { DeepLinkManager::Instance()->OnDeeplinkActivated(url); });
}

// A missing path or a plain file is logged but left alone.
void DeleteDir(const std::string& path, bool recursive)
{
    Log::Info("Deleting: " + path);
    if (!std::filesystem::is_directory(path))
        return;
    // Without the flag only an empty directory can go: std::filesystem::remove throws a
    // filesystem_error when there is something in it.
    if (recursive)
        std::filesystem::remove_all(path);
    else
        std::filesystem::remove(path);
}

} // namespace DebugButtonFunctions
