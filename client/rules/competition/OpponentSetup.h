#pragma once

#include "client/Prelude.h"

namespace GameServer {

class GameStateApi;
struct MatchmakeTeamData;
struct OpponentStateData;

// The steps that bots, matchmade teams and teams in a profile share. A team without its info raises an
// InvalidCommandException.
namespace OpponentSetup {

// Name, picture, looks, equipment and season pass.
void TakeIdentity(OpponentStateData&, const MatchmakeTeamData&);
// The opponent keeps its own when the team has none.
void TakeEmotes(OpponentStateData&, const MatchmakeTeamData&);
// Cards, levels, balance and records.
void TakeSquad(OpponentStateData&, const MatchmakeTeamData&);
// Everyone but the pitcher, in the order of the deck.
void ResetBattingOrder(OpponentStateData&);
// Enough for any match that the player may ask for.
void FundEntryFees(OpponentStateData&, const GameStateApi& userApi);

} // namespace OpponentSetup

} // namespace GameServer
