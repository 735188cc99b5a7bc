// The store's rotating offers: cards, bats, equipment and boosts with a stock, a few cosmetics, and one free item.

#include "kit/store/CardOffers.h"

#include "kit/collection/Bats.h"
#include "kit/core/Rule.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {
namespace {

constexpr Text kGroups[] = {"PlayerCards", "Bats", "Helmets", "Gloves", "Jerseys", "Boosts"};
constexpr std::pair<Text, Bag Rewards::*> kFreeItemBags[] = {
    {"player_cards", &Rewards::cards}, {"equipment_cards", &Rewards::equipment}, {"bat_cards", &Rewards::bats}};

struct Item : CardOffer {
    std::string group;
    std::string type;
    int64_t stock = 0;
    int64_t sold = 0;

    int64_t Left() const { return std::max<int64_t>(stock - sold, 0); }

    operator json::value() const
    {
        return {{"amount", amount}, {"cost", cost}, {"stock", stock}, {"currentStock", Left()}, {"type", type}};
    }
};

Node Rules(const Game& game)
{
    return game.Tuning("kitrules")["Store"];
}

auto Shelf(auto& game)
{
    return game.Data("Store")["cardOffers"];
}

auto FreeClaims(auto& game)
{
    return game.Kit("Shop")["FreeItem"];
}

int64_t ExpireTime(const Game& game)
{
    return Shelf(game)["StartTime"].Int() + Shelf(game)["Duration"].Int();
}

bool IsDue(const Game& game)
{
    return game.Now() >= ExpireTime(game);
}

// How many times the offers have turned over. Paid refreshes do not count.
int64_t Turn(const Game& game)
{
    return Shelf(game)["StartTime"].Int() / std::max<int64_t>(Shelf(game)["Duration"].Int(), 1);
}

// An id that the tuning no longer has belongs to no group.
Item ItemOf(const Game& game, Text id)
{
    const auto byThePiece = [&](const Node& piece, Text section, std::string group, const char* type) {
        const Node terms = Rules(game)[section];
        const int64_t amount = terms["Amount"].Int();
        return Item{{amount, Bag(piece["Cost"]) * amount}, group, type, terms["Stock"].Int()};
    };
    if (const Node card = Definitions(game, Collection::Cards)[id]; card.Exists()) {
        const Node terms = Rules(game)["CardOffers"]["ByRarity"][card["Rarity"].Int()];
        return {{terms["Amount"].Int(), Bag(terms["Cost"])}, "PlayerCards", "player_cards", terms["Stock"].Int()};
    }
    if (const Node piece = Definitions(game, Collection::Equipment)[id]; piece.Exists())
        return byThePiece(piece, "EquipmentOffers", piece["EquipmentType"].Text() + 's', "equipment_cards");
    if (const Node bat = game.Tuning("bats")["BatConsumables"][id]; bat.Exists())
        return byThePiece(bat, "BatOffers", "Bats", "bat_cards");
    if (const Node boost = game.Tuning("boosts")["Boosts"][id]; boost.Exists())
        return byThePiece(boost, "BoostOffers", "Boosts", "boost_cards");
    return {};
}

int64_t PlaceOnShelf(const Game& game, Text id)
{
    for (const Node& entry : Shelf(game)["Cards"].Children())
        if (entry["id"].Text() == id)
            return entry.Index();
    return -1;
}

Item ItemOnShelf(const Game& game, Text id)
{
    if (!IsOnShelf(game, id))
        return {};
    Item item = ItemOf(game, id);
    item.sold = Shelf(game)["Cards"][PlaceOnShelf(game, id)]["purchaseCount"].Int();
    return item;
}

json::object DescribeShelf(const Game& game)
{
    json::object groups;
    for (const Text group : kGroups)
        groups[group] = json::object();
    for (const Node& entry : Shelf(game)["Cards"].Children()) {
        const std::string id = entry["id"].Text();
        if (const Item item = ItemOnShelf(game, id); groups.contains(item.group))
            groups[item.group].get_object()[id] = ToJson(item);
    }
    return groups;
}

Value DescribeOffer(const Game& game, Text id)
{
    return IsOnShelf(game, id) ? JsonAnswer(ItemOnShelf(game, id)) : Value();
}

// Candidates are weights by id.
void Shelve(Game& game, Text section, Bag candidates)
{
    for (int64_t count = Rules(game)[section]["Count"].Int(); count > 0 && !candidates.IsEmpty(); --count) {
        std::vector<int64_t> weights;
        for (const Bag::Entry& candidate : candidates)
            weights.push_back(candidate.amount);
        const std::string id = candidates.begin()[game.Pool("CardOffers").WeightedIndex(weights)].key;
        candidates.Take(id);
        Shelf(game)["Cards"].Append({{"id", id}, {"purchaseCount", 0}});
    }
}

Bag CardCandidates(const Game& game)
{
    const Node trophiesByDivision = game.Tuning("store")["CardOffers"]["MaxCardDivisionByTrophyCount"];
    Bag weights;
    for (const Node& card : Definitions(game, Collection::Cards).Children())
        if (card["Enabled"].Bool() &&
            trophiesByDivision.AtOrLast(card["Division"].Int()).Int() <= game.Data("Trophies")["Max"].Int() &&
            !game.Tuning("cards")["PlayersInCrateBlacklist"].Contains(card.Key()) &&
            CopiesStillUseful(game, Collection::Cards, card.Key()) > 0)
            weights.Add(card.Key(), Rules(game)["CardOffers"]["ByRarity"][card["Rarity"].Int()]["Weight"].Int());
    return weights;
}

// The store has no place for shoes.
Bag EquipmentCandidates(const Game& game)
{
    Bag weights;
    for (const Node& piece : Definitions(game, Collection::Equipment).Children())
        if (IsEquipmentUnlocked(game) && piece["Enabled"].Bool() && piece["EquipmentType"].Text() != "Shoes" &&
            CopiesStillUseful(game, Collection::Equipment, piece.Key()) > 0)
            weights.Add(piece.Key(), 1);
    return weights;
}

// The aim bat has a place of its own.
Bag BatCandidates(const Game& game)
{
    Bag weights;
    for (const std::string& bat : game.Tuning("store")["BatOffers"]["Bats"].Texts())
        if (!IsFreeBat(game, bat))
            weights.Add(bat, 1);
    weights.Take(Rules(game)["AimBat"].Text());
    return weights;
}

Bag BoostCandidates(const Game& game)
{
    const Node boosts = game.Tuning("boosts");
    Bag weights;
    for (const Node& boost : boosts["Boosts"].Children())
        if (boosts["Settings"]["Enabled"].Bool() && boost["Enabled"].Bool() && !boost["Hidden"].Bool(false))
            weights.Add(boost.Key(), 1);
    return weights;
}

void Restock(Game& game)
{
    Shelf(game)["Cards"].Set(json::array());
    Shelve(game, "CardOffers", CardCandidates(game));
    Shelve(game, "BatOffers", BatCandidates(game));
    Shelve(game, "EquipmentOffers", EquipmentCandidates(game));
    Shelve(game, "BoostOffers", BoostCandidates(game));
}

std::string PickFreeItem(const Game& game)
{
    std::vector<Node> items = Rules(game)["FreeItem"]["Items"].Children();
    std::erase_if(items, [&](const Node& item) {
        const std::string type = item["Type"].Text();
        return (type == "equipment_cards" && !IsEquipmentUnlocked(game)) ||
               (type == "bat_cards" && !CanEquipSpecialBats(game));
    });
    return items.empty() ? "" : items[Turn(game) % items.size()]["Id"].Text();
}

void TurnOverIfDue(Game& game)
{
    if (!IsDue(game))
        return;
    const Node times = game.Tuning("store")["CardOffers"];
    const int64_t interval = times["Interval"].Int();
    Shelf(game)["StartTime"].Set(game.Now() - (game.Now() - times["Offset"].Int()) % interval);
    Shelf(game)["Duration"].Set(interval);
    FreeClaims(game).Set({{"Id", PickFreeItem(game)}, {"Claims", 0}, {"VideoClaims", 0}});
    Restock(game);
}

Bag RefreshCost(const Game& game)
{
    return Bag(Rules(game)["RefreshCost"]);
}

// What is due anyway costs nothing.
Bag Refresh(Game& game, bool isPaid)
{
    if (!isPaid || IsDue(game)) {
        TurnOverIfDue(game);
        return {};
    }
    Restock(game);
    return Pay(game, RefreshCost(game));
}

json::object BuyCard(Game& game, Text card)
{
    Require(Definitions(game, Collection::Cards).Has(card), "No such card");
    const CardOffer offer = TakeCardOffer(game, card);
    json::object answer = Buy(game, offer.cost, {.cards = {{std::string(card), offer.amount}}});
    answer["success"] = true;
    return answer;
}

std::optional<Item> FreeItem(const Game& game)
{
    const Node rules = Rules(game)["FreeItem"];
    for (const Node& item : rules["Items"].Children())
        if (item["Id"].Text() == FreeClaims(game)["Id"].Text())
            return Item{{item["Amount"].Int(), {}},
                        "FreeItem",
                        item["Type"].Text(),
                        rules["Stock"].Int(),
                        FreeClaims(game)["Claims"].Int()};
    return std::nullopt;
}

json::object DescribeFreeItem(const Game& game)
{
    json::object group;
    if (const std::optional<Item> item = FreeItem(game))
        group[FreeClaims(game)["Id"].Text()] = ToJson(*item);
    return group;
}

bool IsFreeItemLeft(const Game& game)
{
    return FreeItem(game).value_or(Item()).Left() > 0;
}

json::object ClaimFreeItem(Game& game, bool isAfterVideo)
{
    Require(isAfterVideo ? FreeItemVideoClaimsLeft(game) > 0 : IsFreeItemLeft(game), "No free item is left");
    const Item item = *FreeItem(game);
    FreeClaims(game)[isAfterVideo ? "VideoClaims" : "Claims"].Add(1);
    if (isAfterVideo)
        Announce(game, VideoWatched{});

    Rewards rewards{.crateVisualKey = Rules(game)["FreeItem"]["CrateVisualKey"].Text()};
    for (const auto& [type, bag] : kFreeItemBags)
        if (type == item.type)
            (rewards.*bag).Add(FreeClaims(game)["Id"].Text(), item.amount);
    json::object answer = KeepUntilSeen(game, Grant(game, rewards));
    answer["offerType"] = item.type;
    return answer;
}

// The list moves on by one with each turn.
Node CosmeticOffer(const Game& game, Text kind, int64_t index)
{
    const Node offers = Rules(game)["CosmeticOffers"][kind];
    return offers[0 <= index && index < offers.Size() ? (index + Turn(game)) % offers.Size() : -1];
}

std::string CosmeticId(const Game& game, Text kind, int64_t index)
{
    return CosmeticOffer(game, kind, index)["Id"].Text("");
}

double CosmeticDiscount(const Game& game, Text kind, int64_t index)
{
    return CosmeticOffer(game, kind, index)["Discount"].Number(0);
}

Bag CosmeticPrice(const Game& game, Text kind, int64_t index)
{
    return Bag(CosmeticOffer(game, kind, index)["Cost"]).Scaled(1 - CosmeticDiscount(game, kind, index));
}

bool OwnsCosmetic(const Game& game, Text kind, Text id)
{
    return game.Kit("Cosmetics")[kind]["Owned"].Contains(id);
}

json::object BuyCosmetic(Game& game, Text kind, Text id, int64_t index)
{
    Require(!id.empty() && CosmeticId(game, kind, index) == id && !OwnsCosmetic(game, kind, id),
            "That is not for sale");
    return Buy(game, CosmeticPrice(game, kind, index), CosmeticRewards(kind, {std::string(id)}));
}

bool IsAvailable(const Game& game, Text id)
{
    for (const Node& kind : Rules(game)["CosmeticOffers"].Children())
        for (const Node& offer : kind.Children())
            if (offer["Id"].Text() == id)
                return !OwnsCosmetic(game, kind.Key(), id);
    return id == Rules(game)["AimBat"].Text() || ItemOnShelf(game, id).Left() > 0;
}

const Defaults kDefaults{R"({"KitData": {"Shop": {"FreeItem": {"Id": "", "Claims": 0, "VideoClaims": 0}}}})"};
const Listener<SessionStarted> kStart{[](Game& game, const SessionStarted&) { TurnOverIfDue(game); }};

const Module<"store_manager"> kManager{
    {"get_all_card_offers", DescribeShelf},
    {"get_card_offer", DescribeOffer},
    {"is_offer_available", IsAvailable},
    {"should_reset_card_offers", IsDue},
    {"get_card_offers_expire_time", ExpireTime},
    {"get_refresh_card_cost", RefreshCost},
    {"get_free_card_offer", DescribeFreeItem},
    {"is_free_item_offer_available", IsFreeItemLeft},
    {"get_cosmetic_offer_id_for_index", CosmeticId},
    {"get_cosmetic_offer_price_for_index", CosmeticPrice},
    {"get_cosmetic_offer_discount_for_index", CosmeticDiscount},
};

const Commands kCommands{
    {"RefreshCardOffers", Refresh, "{}"},
    {"PurchaseCardOffer", BuyCard, R"({"cost": {}, "success": false})"},
    {"ClaimFreeItemOffer", ClaimFreeItem, kRefusedReward},
    {"PurchaseCosmetics", BuyCosmetic, kRefusedCost},
};

} // namespace

// Bats wait there for a newcomer, who sees them as soon as he can use them.
bool IsOnShelf(const Game& game, Text id)
{
    const bool isBat = game.Tuning("bats")["BatConsumables"].Has(id);
    return PlaceOnShelf(game, id) >= 0 && (!isBat || CanEquipSpecialBats(game));
}

CardOffer TakeCardOffer(Game& game, Text id)
{
    const Item item = ItemOnShelf(game, id);
    Require(item.Left() > 0, "That is not in stock");
    Shelf(game)["Cards"][PlaceOnShelf(game, id)]["purchaseCount"].Add(1);
    return item;
}

bool IsFreeBat(const Game& game, Text bat)
{
    return game.Tuning("store")["BatOffers"]["FTUEFreeBats"].Has(bat) &&
           !game.Data("Bats")["FTUEFreeBatsPurchased"].Contains(bat);
}

int64_t FreeItemVideoClaimsLeft(const Game& game)
{
    const int64_t allowed = FreeItem(game) ? Rules(game)["FreeItem"]["VideoClaims"].Int() : 0;
    return std::max<int64_t>(allowed - FreeClaims(game)["VideoClaims"].Int(), 0);
}

} // namespace kit
