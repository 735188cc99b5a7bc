#pragma once

#include "client/rules/core/CurrencyDict.h"
#include "client/ui/modes/EliminationTournamentTuning.h"

// What the ladder and the results of its matches both do.
namespace EliminationTournament {

// The name of a sprite.
std::string BannerOf(std::string_view eventKey);
const EliminationTournamentTuning::DifficultyInfo& LadderOf(std::string_view eventKey, std::string_view difficulty);

// The rest concern the player's run.

// Against the bot of the next rung. After the event's end it only says that the time is up.
void PlayNextMatch();
GameServer::CurrencyDict NextBuyBackCost();
// Offers the currency that is missing, and tells of a refusal. The callback comes once the player is back in.
void BuyBack(const Callback<>& onBoughtBack);

} // namespace EliminationTournament
