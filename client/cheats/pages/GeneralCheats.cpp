/*
 * Gathers the cheats for time, instant matches, win tracks, reward crates, offers and purchases.
 * Entries() ties the buttons to the helpers above it, and the buttons for matches and game modes
 * read their settings from fields that neighbouring entries fill in. Helpers that change the game
 * state run commands or play matches first and refresh the local cache afterwards. Those that
 * bring up another screen close the cheat window so that it doesn't cover the result.
 */
#include "client/cheats/pages/CheatBase.h"
#include "client/cheats/window/CheatUi.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/EventRewardsCommands.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/services/ads/TapJoyManager.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKManager.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/worlds/WorldSelectScreen.h"
#include "client/ui/modes/GameModeEndPopup.h"
#include "client/ui/store/Purchases.h"
#include "engine/base/Strings.h"
#include "engine/core/Clock.h"

using namespace GameServer;
using namespace GameServer::CommandApi;

namespace Vantor::ScorcherCheats {

namespace {

// Stands for no choice: PlayQuickMatch then asks GetDefaultDebugWinWorldIndex. It can't clash with
// a real division, as those start at 0.
constexpr int kDefaultWorld = -1;

// If the popup can't be shown, the message goes to the log and the cheat window stays open.
// Otherwise the window closes, and confirming the popup opens it again.
void ShowAndComeBack(const std::string& title, const std::string& message)
{
    if (!GenericPopupScreen::DisplayMessageAndShow(title, message, false, false))
        return Log::Info(message);
    GenericPopupScreen::SetOnConfirmAction({CheatUi::Instance().Get(), &CheatUi::Open});
    CheatUi::Instance()->Close();
}

void PrintTime()
{
    const DateTime utc = ServerTime::UtcNow();
    // The two clocks are read one after the other, so their difference is slightly off. Rounding
    // to whole minutes repairs that: 119.9999 becomes 120, a zone of two hours. The zone comes
    // from the device, while the time it is added to is the server's.
    const TimeSpan zone = TimeSpan::FromMinutes(std::round((Clock::LocalNow() - Clock::UtcNow()).TotalMinutes()));
    ShowAndComeBack("Time", Format("UTC: {0}\nLocal: {1}", utc, utc + zone));
}

// Grants just what is missing: with a fee of 10 and 4 energy left, 6. A fee in another currency is
// not topped up.
void GrantEnergyForMatch(int division)
{
    const MatchFunctions match = gamestate()->Match();
    if (!match.CanAffordEntryFee(division) && match.GetEntryFeeCurrencyType() == "Energy")
        GrantCurrency("Energy", match.GetEntryFee(division) - gamestate()->Energy().EnergyAllCount());
}

// Valid divisions run from 0 to the highest world index, both included; with a highest index of
// 11, 12 is refused with an error and nothing is played. The energy has to be granted before the
// match, which charges the entry fee.
void PlayQuickMatch(MatchResult result, int worldIndex)
{
    const int division = worldIndex == kDefaultWorld ? GetDefaultDebugWinWorldIndex() : worldIndex;
    if (division < 0 || division > gamestate()->Trophies().GetMaxWorldIndex())
        return Log::Error(Format("Division {0} does not exist!", division));
    GrantEnergyForMatch(division);
    PlayMatch(result, division);
    QSDKLocalCache::ForceUpdateAll(true);
}

// Plays a fixed 200 wins, whatever world the player reaches on the way.
void DebugWinToStadium12()
{
    for (int match = 0; match < 200; ++match) {
        // Read again for each match, since a win can move the player to another world with a
        // different fee.
        const int division = gamestate()->Trophies().GetCurrentWorldIndex();
        GrantEnergyForMatch(division);
        PlayMatch(MatchResult::Win, division);
    }
    // Once after the loop rather than after each match, which would refresh the cache 200 times.
    QSDKLocalCache::ForceUpdateAll(true);
}

// Does nothing when no game mode is active, which shows as an empty id.
void PlayGameMode(int score)
{
    if (const ActiveGameMode mode = gamestate()->GameModes().GetActiveGameMode(); !mode.Id.empty())
        gamestate()->ExecuteCommand(Debug_PlayGameMode{.gameModeId = mode.Id, .finalScore = score});
}

void ResetWinTracks()
{
    gamestate()->ExecuteCommand(Crates::ResetWinTracks{});
    // Opening the top screen refreshes it.
    if (MenuManager::PeekMenuStack().As<WorldSelectScreen>())
        WorldSelectScreen::Open();
}

// The command comes first, as it produces the rewards awaited below. The crate screen opens when
// they arrive.
void DebugEventRewardCrate()
{
    gamestate()->ExecuteCommand(EventRewardsCommands::OpenEventRewardCrate{});
    CheatUi::Instance()->Close();
    RewardClaims::AwaitRewards("OpenMatchWinCrate", [](const Purchases::Rewards& rewards) {
        // Without rewards, or with rewards that have no visual of their own, the screen falls back
        // to the look of the "Free" crate.
        const OpenCrateScreen::RewardVisual* visual = rewards ? OpenCrateScreen::GetRewardVisualKey(*rewards) : nullptr;
        OpenCrateScreen::Show(rewards, visual ? visual : Tuning::crateVisual()->GetRewardVisuals("Free"),
                              &OpenCrateScreen::ReturnToHubAfterComplete, PendingReward::Type::NoType);
    });
}

// The callback reports a failure only; when the offerwall does appear, nothing more is needed
// here.
void ShowOfferwall()
{
    TapJoyManager::Instance()->ShowOfferwall([](bool isShown) {
        if (!isShown)
            GenericPopupScreen::Show("TAPJOY_ERROR_TITLE", "TAPJOY_ERROR_BODY", false, false);
    });
    CheatUi::Instance()->Close();
}

// The second half of PurchaseIAP, run once payment has a result. The key is captured by value
// because the claim may be answered after this function has returned.
void ClaimPurchase(const std::string& tuningKey, const Purchases::IAPResult& result)
{
    Purchases::Claim(result.pendingRewardId, [tuningKey](const Purchases::Rewards& rewards) {
        const std::string visualKey = gamestate()->IAPs().GetIAPVisualKey(tuningKey);
        OpenCrateScreen::Show(rewards, Tuning::crateVisual()->GetRewardVisuals(visualKey), {},
                              PendingReward::Type::NoType);
    });
}

void PurchaseIAP(const std::string& key)
{
    // An unknown product is expected here, as the key is typed by hand. The window closes only
    // after Pay has returned without an error; otherwise the player gets a message and then comes
    // back to the window to try again.
    try {
        Purchases::Pay(gamestate()->IAPs().GetIAPProduct(key), &ClaimPurchase, {});
        CheatUi::Instance()->Close();
    } catch (const Error&) {
        ShowAndComeBack("Error", "Invalid product.");
    }
}

// Builds a made-up leaderboard message, first place with a score of 1000, to show the popup
// without finishing a real event. Typing 25 adds 25 event tokens as the reward. Text that is no
// number, zero or a negative number gives a popup whose rewards hold no currency.
void DebugGameModeEndPopup(const std::string& tokens)
{
    GameModeLeaderboardMessageData message;
    message.MsgId = "debug";
    GameModeLeaderboardMessageParameters& result = message.Payload.Parameters;
    result.FinalPlacing.Score = 1000;
    result.FinalPlacing.Rank = 1;
    result.GameModeKey = "pennant_race";
    result.Rewards.emplace();
    if (const int amount = TryParseNumber<int>(tokens).value_or(0); amount > 0)
        result.Rewards->currency = CurrencyDict::Create("EventToken", amount);
    GameModeEndPopup::Show(message);
}

// The sorting works on the cached data, so the update has to come first.
void DebugForceMetagameStateDataRefresh()
{
    QSDKLocalCache::ForceUpdate<MetagameLeaderboardStateData>(false);
    MetagameLeaderboardStateData::UpdateSortedTeams();
}

} // namespace

// The two numbers are settings for other buttons, while the two strings belong to entries that act
// as soon as they are typed.
class GeneralCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override;

    // Read by both DebugWin and DebugLose.
    int m_WinLoseDivisionIndex = kDefaultWorld;
    int m_GameModePlayScore = 1;
    std::string m_purchaseIAP;
    std::string m_debugGameModeEndPopup;

    BOOST_DESCRIBE_CLASS(GeneralCheats, (CheatBase), (), (), ())
};

REGISTER_CLASS(GeneralCheats);

// The match and game mode buttons capture this instead of a number, so they use what the field
// holds when pressed, not when the list was built. Typing a new division therefore takes effect at
// once, without building the page again.
std::vector<CheatEntry> GeneralCheats::Entries()
{
    const CommonAttributes win{.Color = "#33cc33"}, bats{.Color = "#ffff00"}, pass{.Color = "#ff00ff"};
    const CommonAttributes daily{.Color = "#33e64c"};
    return {
        Shared("Time_Fwd7d"),
        Shared("Time_Back7d"),
        Shared("Time_Fwd24h"),
        Shared("Time_Back24h"),
        Shared("Time_Fwd1h"),
        Shared("Time_Back1h"),
        Shared("Time_Fwd5m"),
        Shared("Time_Back5m"),
        Shared("Time_Fwd1m"),
        Shared("Time_Reset"),
        {"PrintTime", PrintTime},
        Shared("ScreenshotMode", {.Color = "#ff8066"}),
        {"DebugWin", [this] { PlayQuickMatch(MatchResult::Win, m_WinLoseDivisionIndex); }, win},
        {"DebugLose", [this] { PlayQuickMatch(MatchResult::Loss, m_WinLoseDivisionIndex); }, {.Color = "#cc3333"}},
        {"WinLoseDivisionIndex", Typed(m_WinLoseDivisionIndex), win},
        {"DebugWinToStadium12", DebugWinToStadium12, win},
        {"DebugPlayGameMode", [this] { PlayGameMode(m_GameModePlayScore); }, win},
        {"GameModePlayScore", Typed(m_GameModePlayScore), win},
        Shared("AbilityProc"),
        Shared("ResetBossHunt", {.Color = "#ff0000"}),
        Shared("AddAllBats1x", bats),
        Shared("AddAllBats10x", bats),
        Shared("ForceResetSeasonPass", pass),
        Shared("PurchaseSeasonPass", pass),
        Shared("CompleteSeasonPassChallenges", pass),
        Shared("ClearDailyRewards", daily),
        {"ClearParticipatingGameModes", Executes(Debug_ClearParticipatingGameModes{}), daily},
        {"ResetWinTracks", ResetWinTracks, daily},
        {"DebugEventRewardCrate", DebugEventRewardCrate, InMenus(daily)},
        Shared("GrantTrainer", daily),
        Shared("GrantCoach", daily),
        Shared("GrantManager", daily),
        {"ShowOfferwall", ShowOfferwall},
        {"PurchaseIAP", Typed(m_purchaseIAP, &PurchaseIAP), InMenus()},
        {"DebugGameModeEndPopup", Typed(m_debugGameModeEndPopup, &DebugGameModeEndPopup), InMenus()},
        {"DebugForceMetagameStateDataRefresh", DebugForceMetagameStateDataRefresh},
    };
}

} // namespace Vantor::ScorcherCheats
