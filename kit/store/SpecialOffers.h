#pragma once

#include "kit/core/Game.h"

// Groups of products that the player is offered for a time once their trigger fires. A product is an item of the
// catalog or a bundle, which is a conversion item of the store.
namespace kit {

bool IsOfferActive(const Game&, Text group);
// The active group that sells the product now, or "".
std::string OfferSelling(const Game&, Text product);
// The last group that lists the product, active or not, or "".
std::string OfferListing(const Game&, Text product);
// False for a product that groups list but none sells now.
bool IsOnSale(const Game&, Text product);
// Counts a purchase against the limits of the group that holds the product, if any does.
void CountOfferPurchase(Game&, Text product);

} // namespace kit
