// Reads the answer in which commands and posts tell what they granted.

#include "client/backend_kit/JSONNode.h"
#include "client/rules/core/util/Debug.h"
#include "client/rules/economy/GrantedRewards.h"

namespace GameServer {

namespace {

using Rewards = GrantedRewards;

// The template argument is a pointer to a member, so one body serves each text field and every
// instance has the signature that Element::read needs.
template<auto text>
void ReadText(Rewards& rewards, const JSONNode& node)
{
    rewards.*text = node.GetString();
}

template<auto number>
void ReadInteger(Rewards& rewards, const JSONNode& node)
{
    rewards.*number = node.ToInt();
}

// Just the keys of the node matter here, and its values are not read.
template<auto ids>
void ReadIds(Rewards& rewards, const JSONNode& node)
{
    rewards.*ids = node.GetKeys();
}

void ReadAdBonus(Rewards& rewards, const JSONNode& node)
{
    rewards.canShowAdBonus = node.GetBool();
}

void ReadCurrency(Rewards& rewards, const JSONNode& node)
{
    rewards.currency = CurrencyDict::Create(node);
}

void ReadBats(Rewards& rewards, const JSONNode& node)
{
    for (const std::string& id : node.GetKeys())
        rewards.AddBat(id, node[id].GetInt());
}

// Set replaces the count of an id, where ReadBats goes through AddBat instead.
void ReadBoosts(Rewards& rewards, const JSONNode& node)
{
    for (const std::string& id : node.GetKeys())
        rewards.boosts.Set(id, node[id].ToInt());
}

// The argument is the member function that adds one item, which lets cards and equipment share the
// loop.
template<auto add>
void ReadItems(Rewards& rewards, const JSONNode& node)
{
    for (const std::string& id : node.GetKeys())
        (rewards.*add)(id, node.Get(id, "isNew").GetBool(), node.Get(id, "count").GetInt());
}

template<auto add>
void ReadChoices(Rewards& rewards, const JSONNode& node)
{
    for (const std::string& id : node.GetKeys()) {
        const JSONNode choice = node[id];
        (rewards.*add)(id, choice["choice1"].GetString(), choice["choice2"].GetString(), choice["amount"].GetInt());
    }
}

// The values of ICard are given in order: whether it is new, its count, and the card it is
// exchanged for. Each id gets a list of exactly one such entry.
template<auto exchanges>
void ReadExchanges(Rewards& rewards, const JSONNode& node)
{
    for (const std::string& id : node.GetKeys()) {
        const JSONNode item = node[id];
        const Rewards::ICard given{item["isNew"].GetBool(), item["count"].GetInt(), item["exchange_card"].GetString()};
        (rewards.*exchanges).Set(id, {given});
    }
}

// Each amount is booked to its own item, and an exchange currency is also summed over all items.
// Two items that each give 5 of one such currency keep 5 apiece and add 10 to
// totalExchangeRewards. Cards and equipment both pass through here and share that total.
template<auto conversions>
void ReadConversions(Rewards& rewards, const JSONNode& node)
{
    for (const std::string& id : node.GetKeys()) {
        Rewards::MaxDupeCardReward& conversion = (rewards.*conversions).FindOrAdd(id);
        conversion.count = node.Get(id, "count").GetInt();
        for (const auto& [key, amount] : CurrencyDict::Create(node.Get(id, "reward_amount"))) {
            conversion.rewardAmount.ChangeCurrency(key, amount);
            if (Rewards::IsExchangeReward(key))
                rewards.totalExchangeRewards.FindOrAdd(key) += amount;
        }
    }
}

// One key that an answer may hold, with the way to read it and its weight in deciding whether the
// answer is a reward at all.
struct Element {
    std::string_view key;
    // Null for what is read after all the others, or by someone else.
    void (*read)(Rewards&, const JSONNode&) = nullptr;
    // Whether this key alone makes an answer a reward.
    bool tellsOfReward = true;
};

// Rows are found by key, so their order carries no meaning, but each key should stand here once as
// the first match wins. A key without a row is reported as unknown, which is why even keys that
// need no reading are listed.
constexpr Element kElements[] = {
    {"rewardId", ReadText<&Rewards::rewardId>},
    {"crateVisualKey", ReadText<&Rewards::crateVisualKey>, false},
    {"_reward_error", ReadText<&Rewards::rewardError>},
    {"receipt", ReadText<&Rewards::receipt>, false},
    {"canShowAdBonus", ReadAdBonus},
    {"currency", ReadCurrency},
    {"bats", ReadBats},
    {"boosts", ReadBoosts},
    {"cards", ReadItems<&Rewards::AddCard>},
    {"equipment", ReadItems<&Rewards::AddEquipment>},
    {"emotes", ReadIds<&Rewards::emotes>},
    {"portraits", ReadIds<&Rewards::portraits>},
    {"homeRuns", ReadIds<&Rewards::homeRuns>},
    {"ballTrails", ReadIds<&Rewards::ballTrails>},
    {"salaryCapIncrease", ReadInteger<&Rewards::salaryCapIncrease>},
    {"clubmedals", ReadInteger<&Rewards::clubMedals>},
    {"maxdupecardreward", ReadConversions<&Rewards::duplicateCardConversionReward>},
    {"maxdupeequipmentreward", ReadConversions<&Rewards::duplicateEquipmentConversionReward>},
    {"exchangecardrewards", ReadExchanges<&Rewards::cardExchangeReward>},
    {"exchangeequipmentrewards", ReadExchanges<&Rewards::equipmentExchangeReward>},
    {"choiceCards", ReadChoices<&Rewards::AddChoiceCard>},
    {"choiceBats", ReadChoices<&Rewards::AddChoiceBat>},
    {"grantedCardsOrder", nullptr, false},
    {"grantedEquipmentOrder", nullptr, false},
    {"totalCardCount"},
    {"totalEquipmentCount", nullptr, false},
    {"totalBats"},
    {"totalEmotes"},
    {"totalPortraits"},
    {"totalHomeRuns", nullptr, false},
    {"totalBallTrails"},
    // Purchases answer these beside the reward, for their commands to read.
    {"cost", nullptr, false},
    {"currencyCost", nullptr, false},
    {"offerType", nullptr, false},
    {"success", nullptr, false},
    {"Success", nullptr, false},
};

// Null for a key that has no row.
const Element* FindElement(std::string_view key)
{
    const Element* found = std::ranges::find(kElements, key, &Element::key);
    return found == std::end(kElements) ? nullptr : found;
}

// An unknown key does not count as a sign of a reward, so an answer made up of such keys alone is
// turned down before anything is logged about them.
bool TellsOfReward(std::string_view key)
{
    const Element* element = FindElement(key);
    return element && element->tellsOfReward;
}

// An unknown key is logged together with the whole answer and then skipped, so the rest is still
// read. A known key without a reader is passed over in silence.
void ReadElement(Rewards& rewards, const JSONNode& answer, const std::string& key)
{
    const Element* element = FindElement(key);
    if (!element) {
        Util::Debug::LogError("GrantedRewards: Unknown element '" + key + "' in QSDK Reward Data");
        Util::Debug::Log(answer.WriteJson());
    } else if (element->read) {
        element->read(rewards, answer[key]);
    }
}

// Puts the items in the order of the listed ids by swapping, so none is lost or doubled. With
// items a, b, c and the order c, a, b, the first swap gives c, b, a and the second c, a, b.
template<class Item>
void SortTo(const JSONNode& order, std::vector<Item>& items)
{
    // A list of another length does not describe these items, so they keep the order in which they
    // were read.
    if (order.GetChildCount() != std::ssize(items))
        return;
    // An id that matches no item leaves its place as it is, and the loop goes on with the next.
    for (int64_t place = 0; place < std::ssize(items); ++place)
        if (const auto found = std::ranges::find(items, order[place].GetString(), &Item::id); found != items.end())
            std::iter_swap(items.begin() + place, found);
}

// The answer's own totals take the place of what the additions counted.
void ReadTotals(Rewards& rewards, const JSONNode& answer)
{
    rewards.totalCardCount = answer["totalCardCount"].GetInt();
    rewards.totalEquipmentCount = answer["totalEquipmentCount"].GetInt();
    rewards.totalBats = answer["totalBats"].GetInt();
    rewards.totalEmotes = answer["totalEmotes"].GetInt();
    rewards.totalPortraits = answer["totalPortraits"].GetInt();
    rewards.totalHomeRuns = answer["totalHomeRuns"].GetInt();
    rewards.totalBallTrails = answer["totalBallTrails"].GetInt();
}

} // namespace

// Empty when no key tells of a reward: an answer with just "success" and "cost" gives nothing, and
// one that also has "currency" gives a record. This test comes first, so plain answers cost no
// reading.
std::optional<GrantedRewards> GrantedRewards::FromJSONNode(const JSONNode& answer)
{
    Util::Debug::Assert(static_cast<bool>(answer), "rewards_node is null");
    const std::vector<std::string> keys = answer.GetKeys();
    if (std::ranges::none_of(keys, TellsOfReward))
        return std::nullopt;

    GrantedRewards rewards;
    for (const std::string& key : keys)
        ReadElement(rewards, answer, key);
    // Sorting waits until all keys are read, since the order list may come before the items it
    // sorts.
    SortTo(answer["grantedCardsOrder"], rewards.cards);
    SortTo(answer["grantedEquipmentOrder"], rewards.equipment);
    // Must come last, as AddCard and its like would otherwise change the totals after they were
    // set.
    ReadTotals(rewards, answer);
    return rewards;
}

} // namespace GameServer
