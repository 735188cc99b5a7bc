/*
 * Turns the JSON of a pack into a list of distinct items and several views of it. The constructor
 * parses each entry, drops inactive or invalid ones and merges repeats; only then does it pick out
 * guaranteed and featured items and group by kind, because merging can change both properties. The
 * two static functions order a copy for display and leave the pool untouched.
 */
#include "client/ui/crates/packs/GachaPool.h"

#include "client/backend_kit/JSONNode.h"
#include "engine/base/Lists.h"
#include "engine/core/Random.h"

#include <algorithm>
#include <stdexcept>

namespace {

constexpr GachaItemType kItemsOrder[] = {GachaItemType::Currency, GachaItemType::Tokens, GachaItemType::Bats,
                                         GachaItemType::ClubMedals, GachaItemType::Cards};

// Of a range, the most.
double AmountOf(const JSONNode& amount)
{
    if (!amount.IsArray())
        return amount.GetDouble();
    const int64_t count = amount.GetChildCount();
    // The last element is the upper bound: [3, 7] gives 7 and [4] gives 4. An array of another
    // length gives 0.
    return count == 1 || count == 2 ? amount[count - 1].GetDouble() : 0;
}

GachaItem ItemOf(const JSONNode& entry)
{
    return {.ID = entry["item"].GetString(),
            .Type = TryParseEnum<GachaItemType>(entry["type"].GetString()).value_or(GachaItemType::Invalid),
            .Rarity = entry["rarity"].GetLong(),
            .Chance = entry["chance"].GetDouble(),
            .Amount = AmountOf(entry["amount"]),
            .Featured = entry["featured"].GetBool()};
}

bool IsSameThing(const GachaItem& a, const GachaItem& b)
{
    return a.ID == b.ID && a.Type == b.Type;
}

void Merge(GachaPool::Items& items, const GachaItem& item)
{
    const auto known = std::ranges::find_if(items, [&](const GachaItem& other) { return IsSameThing(item, other); });
    if (known == items.end())
        items.push_back(item);
    else
        *known = *known + item;
}

OrderedMap<GachaItemType, GachaPool::Items> ByType(const GachaPool::Items& items)
{
    OrderedMap<GachaItemType, GachaPool::Items> groups;
    // Each listed kind gets an empty list first, so kinds that the pack lacks can still be looked
    // up.
    for (const GachaItemType type : EnumValues<GachaItemType>())
        groups.Add(type, {});
    for (const GachaItem& item : items)
        groups.FindOrAdd(item.Type).push_back(item);
    return groups;
}

} // namespace

GachaItem GachaItem::operator+(const GachaItem& other) const
{
    if (!IsSameThing(*this, other))
        throw std::invalid_argument("Attempting to sum mismatching GachaItems");
    // The rarity is taken from the left item, so a merged item keeps that of its first entry.
    return {ID, Type, Rarity, Chance + other.Chance, Amount + other.Amount, Featured || other.Featured};
}

GachaPool::GachaPool(const JSONNode& node)
    : Pulls(node["pulls"].GetLong())
{
    const JSONNode entries = node["items"];
    for (int64_t i = 0; i < entries.GetChildCount(); ++i)
        if (const GachaItem item = ItemOf(entries[i]); entries[i]["active"].GetBool() && item.IsValid())
            Merge(AllItems, item);

    for (const GachaItem& item : AllItems) {
        // Tests the summed chance: two entries of 0.5 for one item make it guaranteed, though
        // neither is so alone.
        if (item.Chance >= 1)
            GuaranteedItems.push_back(item);
        if (item.Featured)
            FeaturedItems.push_back(item);
    }
    AllItemsByType = ByType(AllItems);
    GuaranteedItemsByType = ByType(GuaranteedItems);
}

GachaPool::Items GachaPool::InDisplayOrder(Items items)
{
    // A kind missing from kItemsOrder gets the place after the last one, 5, and so comes at the
    // end.
    const auto place = [](const GachaItem& item) { return std::ranges::find(kItemsOrder, item.Type) - kItemsOrder; };
    SortBy(items, place, Descending{&GachaItem::Rarity});
    return items;
}

GachaPool::Items GachaPool::Shuffled(const Items& items)
{
    using Drawn = std::pair<int64_t, GachaItem>;
    std::vector<Drawn> drawn;
    // The lowest key comes first. Rarity 4 with a draw of 3 gives -1, ahead of rarity 1 with a
    // draw of 2, which gives 1. On equal keys the rarer item goes first.
    for (const GachaItem& item : items)
        drawn.emplace_back(Random().Integer(0, 5) - item.Rarity, item);
    SortBy(drawn, &Drawn::first, Descending{[](const Drawn& each) { return each.second.Rarity; }});

    Items shuffled;
    for (const Drawn& each : drawn)
        shuffled.push_back(each.second);
    return shuffled;
}
