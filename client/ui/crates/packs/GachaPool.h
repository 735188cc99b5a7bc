#pragma once

#include "client/ui/crates/packs/GachaItemType.h"
#include "engine/base/OrderedMap.h"

#include <string>
#include <vector>

namespace QSDK {
class JSONNode;
}

struct GachaItem {
    bool IsValid() const { return !ID.empty() && Type != GachaItemType::Invalid; }
    bool HasRarity() const { return Type == GachaItemType::Cards || Type == GachaItemType::Equipment; }
    // Throws unless both have the same id and kind.
    GachaItem operator+(const GachaItem&) const;
    bool operator==(const GachaItem&) const = default;

    std::string ID;
    GachaItemType Type = GachaItemType::Invalid;
    // That of equipment for a piece of gear, else that of cards.
    int64_t Rarity = 0;
    // 1 or more is certain.
    double Chance = 0;
    double Amount = 0;
    bool Featured = false;
};

// All that a pack draws from, as the rules tell it. Entries of one id and kind are summed.
struct GachaPool {
    using Items = std::vector<GachaItem>;

    explicit GachaPool(const QSDK::JSONNode&);

    // By kind, and within it the rarest first.
    static Items InDisplayOrder(Items);
    // By chance, but the rarer ones tend to the front.
    static Items Shuffled(const Items&);

    int64_t Pulls = 0;
    // In the order of their first entries.
    Items AllItems;
    Items GuaranteedItems;
    Items FeaturedItems;
    // Both have every kind as a key.
    OrderedMap<GachaItemType, Items> AllItemsByType;
    OrderedMap<GachaItemType, Items> GuaranteedItemsByType;
};
