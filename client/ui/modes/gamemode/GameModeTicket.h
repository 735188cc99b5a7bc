#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"

class CurrencyButton;
class GameModeData;

// The way into a game mode for a player who has neither a free entry nor the entry's price.
namespace GameModeTicket {

// Hides the button if the mode sells none. The price is put into the text of `locKey`, if there is one.
void ShowPrice(const GameModeData&, CurrencyButton&, std::string_view locKey);
// Answers whether the player has got one. For a price that cannot be paid it offers what is missing.
bool Buy(const GameModeData&, const Callback<>& onCoinsBought);
// When the rules do not let the player in after all.
void ShowRefusal();

} // namespace GameModeTicket
