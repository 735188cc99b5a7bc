#pragma once

#include "client/rules/competition/MatchResult.h"
#include "client/rules/core/EquipmentType.h"
#include "client/rules/economy/CardRarities.h"
#include "client/session/GameStateApi.h"
#include "engine/math/Color.h"

// What the buttons of the debug screen do, and with them the entries that the cheat pages share with it.
namespace DebugButtonFunctions {

using Action = std::function<void()>;

struct Operation {
    std::string name;
    Action action;
    std::optional<Color> tint;
};

// In the order of the screen's buttons.
std::vector<Operation> Catalogue();
// Throws a LookupError when no button has that name.
Action ActionOf(std::string_view button);

// These three make the rows of a table.
template<class Command>
Action Executes(Command command)
{
    return [command] { gamestate()->ExecuteCommand(Command(command)); };
}
Action Grants(std::string currency, int amount);
Action Travels(TimeSpan);

// DebugGrants.cpp: what only changes the player.

// Of each card, what its last level takes.
inline constexpr int kMaxCardCopies = 1855;

// A negative amount takes away.
void GrantCurrency(std::string_view currency, int64_t amount);
void GrantTeamXP(int amount);
void AddSeasonPassTicketsNext();
void AddSeasonPassTicketsAll();
void PurchaseSeasonPass();
void StartDailyRewards(size_t offerIndex);
void GrantAllBats(int amount);
void GrantAllCardsOfRarity(GameServer::CardRarities);
void GrantMaxEquipmentOfType(GameServer::EquipmentType, size_t itemsLeftOut);
void Grant199Equipment();
void AddCrateToQueue(int slotIndex);
void RemoveCrateFromQueue(int slotIndex);
void OffsetWeeklyRank(int offset);

// The first stadium whose trophies are not all won, or the last.
int GetDefaultDebugWinWorldIndex();
// Whoever plays one has the caches refreshed afterwards.
void PlayMatch(GameServer::MatchResult, int worldIndex);
void AllowRecentOpponents(bool allow);
void MM_ClearHistory();

// DebugFlows.cpp: what opens screens or waits for the backend.

void ScreenshotMode();
void AbilityProc();
void SetClanLeague(int division);
void RejectClanLeague(std::string_view input);
void DebugGrantAllCrates();
// Reveals the rewards in the crate of that look.
void GrantGacha(const std::string& poolId, const std::string& visualKey);
void SimulateCardOpening();
void PostBulkCommands();
void FB_Login();
void FB_GetLinkedTeams();
void RecoverTeam(const std::string& privateCode);
// These three do nothing until the debug screen has been opened. The first goes on for as long as it finds a crate.
void TestOpenCardPack();
void DebugMatchTeamID();
void DeeplinkTest();

void DeleteDir(const std::string& path, bool recursive);

} // namespace DebugButtonFunctions
