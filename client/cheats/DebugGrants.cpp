/*
 * Changes the player's state through debug commands: currency, cards, equipment, bats, crates,
 * daily rewards and matches. Most functions first read the game state to work out an amount, a
 * list of ids or whether the step applies, and then run one command or one per item. Where a
 * precondition fails they return without a message. The matchmaking helpers at the end go to their
 * managers instead of running a command.
 */
#include "client/backend_kit/Plugin.h"
#include "client/cheats/DebugButtonFunctions.h"
#include "client/pvp/matchmaking/VireoManager.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/core/commands/DailyRewardsCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/SeasonPassCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/QSDKManager.h"

using namespace GameServer;
using namespace GameServer::CommandApi;

namespace DebugButtonFunctions {

namespace {

using SlotState = CrateFunctions::MatchWinSlotState;

// Guards the two queue functions below. The state depends on the time, so it is asked for at the
// current server time.
bool IsSlot(int slotIndex, SlotState state)
{
    return gamestate()->Crates().GetMatchWinSlotState(slotIndex, ServerTime::UtcNow()) == state;
}

} // namespace

Action Grants(std::string currency, int amount)
{
    // Captures by copy, because the action is kept in the table long after the arguments are gone.
    return [=] { GrantCurrency(currency, amount); };
}

Action Travels(TimeSpan span)
{
    return Executes(Debug_TimeTravelAdd{.offset = span});
}

void GrantCurrency(std::string_view currency, int64_t amount)
{
    gamestate()->ExecuteCommand(Debug_GrantCurrency{.currency = CurrencyDict::Create(currency, amount)});
}

void GrantTeamXP(int amount)
{
    gamestate()->ExecuteCommand(Debug_AddTeamXP{.xpAdded = amount});
}

void AddSeasonPassTicketsNext()
{
    // Grants just what is missing to the next target: with a target of 300 and a balance of 120
    // that is 180. Without progress to read, nothing is granted.
    if (const auto progress = gamestate()->SeasonPass().GetProgress())
        GrantCurrency("SeasonTicket", progress->NextTarget - gamestate()->Currency().GetBalance("SeasonTicket"));
}

void AddSeasonPassTicketsAll()
{
    // Grants the full target whatever the balance is, unlike the function above.
    if (const auto progress = gamestate()->SeasonPass().GetProgress())
        GrantCurrency("SeasonTicket", progress->Target);
}

void PurchaseSeasonPass()
{
    if (!gamestate()->SeasonPass().HasPurchasedSeasonPass())
        gamestate()->ExecuteCommand(SeasonPassCommands::DEBUG_PurchaseSeasonPass{});
}

void StartDailyRewards(size_t offerIndex)
{
    const auto offers = gamestate()->DailyRewards().GetAllOffers(ServerTime::UtcNow());
    // The number of offers can vary with the time, so an index past the end does nothing.
    if (offerIndex < offers.size())
        gamestate()->ExecuteCommand(
            DailyRewardsCommands::DEBUG_StartDailyRewards{.iap_id = offers[offerIndex].OfferId});
}

void GrantAllBats(int amount)
{
    for (const std::string& bat : gamestate()->Bats().GetAllBats(false))
        gamestate()->ExecuteCommand(Debug_GrantBats{.batId = bat, .amount = amount});
}

void GrantAllCardsOfRarity(CardRarities rarity)
{
    const CardFunctions cards = gamestate()->Cards();
    std::vector<std::string> ids = cards.CardsInOrder();
    // Drops the ids of other rarities, so that a single command can grant all that remain.
    std::erase_if(ids, [&](const std::string& id) { return cards.GetCardRarity(id) != rarity; });
    gamestate()->ExecuteCommand(Debug_GrantCards{.cards = ids, .count = kMaxCardCopies});
}

void GrantMaxEquipmentOfType(EquipmentType type, size_t itemsLeftOut)
{
    // The list begins with an empty id, which stands for wearing nothing.
    const std::vector<std::string> ids = gamestate()->Equipment().GetAllEquipmentOfType(type);
    // Starts after the empty id and the items left out. With 4 ids and 1 left out, indices 2 and 3
    // are granted; if more are left out than exist, the loop doesn't run.
    for (size_t index = 1 + itemsLeftOut; index < ids.size(); ++index)
        gamestate()->ExecuteCommand(Debug_GrantMaxEquipmentOfCardId{.cardId = ids[index]});
}

void Grant199Equipment()
{
    // Each crate is paired with a step of the opened-crates counter, so the two stay level: 398
    // commands in all.
    for (int crate = 0; crate < 199; ++crate) {
        gamestate()->ExecuteCommand(Debug_GrantCrate{.crateId = "store_equipment_1"});
        gamestate()->ExecuteCommand(IncrementOpenedEquipmentCrates{});
    }
}

void AddCrateToQueue(int slotIndex)
{
    if (IsSlot(slotIndex, SlotState::ReadyToQueue))
        gamestate()->ExecuteCommand(DailyRewardsCommands::DEBUG_AddCrateToQueue{.slot_index = slotIndex});
}

void RemoveCrateFromQueue(int slotIndex)
{
    if (IsSlot(slotIndex, SlotState::Queued))
        gamestate()->ExecuteCommand(DailyRewardsCommands::DEBUG_RemoveCrateFromQueue{.slot_index = slotIndex});
}

void OffsetWeeklyRank(int offset)
{
    // The highest league index is passed, not the count: 8 leagues give 7.
    gamestate()->ExecuteCommand(
        Debug_OffsetWeeklyRank{.rankOffset = offset, .maxLeagues = gamestate()->Clubs().GetLeagueCount() - 1});
}

int GetDefaultDebugWinWorldIndex()
{
    // The search begins at world 1, so world 0 is never returned. With a maximum of 3, worlds 1
    // and 2 are checked, and 3 is returned unchecked if both are full.
    int index = 1;
    for (; index < gamestate()->Trophies().GetMaxWorldIndex(); ++index)
        if (const auto [progress, most] = gamestate()->Match().GetTrophyWorldProgress(index); progress < most)
            break;
    return index;
}

void PlayMatch(MatchResult result, int worldIndex)
{
    gamestate()->ExecuteCommand(Debug_PlayMatch{.result = result, .divisionIndex = worldIndex});
}

void AllowRecentOpponents(bool allow)
{
    VireoManager::Instance()->debugOverrideRecentOpponents = allow;
}

void MM_ClearHistory()
{
    // One constant, so that the function called and the label of the forced post stay the same.
    constexpr const char* kFunction = "DebugCommandClearMatchmakerOpponents";
    Plugin::CallQSDKFunction(kFunction);
    QSDKManager::ForcePostBulkCommands(kFunction, {}, true);
}

} // namespace DebugButtonFunctions
