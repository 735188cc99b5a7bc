#include "client/rules/economy/GrantedRewards.h"

#include "engine/base/Format.h"
#include "engine/base/Lists.h"

template const engine::Type& engine::TypeOf<GameServer::GrantedRewards>();

namespace GameServer {

namespace {

template<class Item>
void AddItem(vtDictionary<std::string, Item>& byId, std::vector<Item>& list, const GrantedRewards::ICard& added)
{
    Item* item = byId.Find(added.id);
    if (item)
        item->count += added.count;
    else
        item = &byId.Add(added.id, {added});

    std::ranges::replace_if(list, [&](const Item& listed) { return listed.id == added.id; }, *item);
    list.push_back(*item);
}

// The members of one kind of collectable: player cards or equipment.
template<class Item>
struct Collectables {
    std::vector<Item> GrantedRewards::* list;
    vtDictionary<std::string, GrantedRewards::MaxDupeCardReward> GrantedRewards::* conversions;
    vtDictionary<std::string, Item> GrantedRewards::* exchanges;
    void (GrantedRewards::*add)(const std::string& id, bool isNew, int count);

    void AddToSum(GrantedRewards& sum, const GrantedRewards& part) const
    {
        // Each entry of an item that is listed twice already shows the count of both.
        OrderedSet<std::string> counted;
        for (const Item& item : part.*list)
            if (counted.Add(item.id))
                (sum.*add)(item.id, item.isNew, item.count);

        for (const auto& [id, conversion] : part.*conversions) {
            GrantedRewards::MaxDupeCardReward& both = (sum.*conversions).FindOrAdd(id);
            both.rewardAmount.AddCurrency(conversion.rewardAmount);
            both.count += conversion.count;
        }

        // An id has room for one exchange. What a second one gave is listed with the plain items.
        for (const auto& [id, item] : part.*exchanges) {
            if ((sum.*exchanges).Contains(id))
                (sum.*add)(item.id, item.isNew, item.count);
            else
                (sum.*exchanges).Add(id, item);
        }
    }
};

void AddToSum(GrantedRewards& sum, const GrantedRewards& part)
{
    using R = GrantedRewards;
    constexpr Collectables<R::Card> kCards{&R::cards, &R::duplicateCardConversionReward, &R::cardExchangeReward,
                                           &R::AddCard};
    constexpr Collectables<R::Equipment> kEquipment{&R::equipment, &R::duplicateEquipmentConversionReward,
                                                    &R::equipmentExchangeReward, &R::AddEquipment};

    kCards.AddToSum(sum, part);
    kEquipment.AddToSum(sum, part);
    for (const auto& [batId, count] : part.bats)
        sum.AddBat(batId, count);
    for (const auto& [boostId, count] : part.boosts)
        sum.boosts.FindOrAdd(boostId) += count;
    for (const auto bag : {&R::currency, &R::totalExchangeRewards})
        (sum.*bag).AddCurrency(part.*bag);
    for (const auto choices : {&R::cardChoiceReward, &R::batChoiceReward})
        for (const auto& [pendingId, choice] : part.*choices)
            (sum.*choices).Set(pendingId, choice);
    for (const auto ids : {&R::emotes, &R::portraits, &R::homeRuns, &R::ballTrails})
        std::ranges::copy(part.*ids, std::back_inserter(sum.*ids));
    for (const auto number : {&R::totalEmotes, &R::totalPortraits, &R::totalHomeRuns, &R::totalBallTrails,
                              &R::salaryCapIncrease, &R::clubMedals})
        sum.*number += part.*number;
    for (const auto text : {&R::crateVisualKey, &R::rewardError})
        if ((sum.*text).empty())
            sum.*text = part.*text;
}

} // namespace

std::string GrantedRewards::ICard::ToString() const
{
    return Format("{0}: {{ {1}count: {2}}}", id, isNew ? "isNew: True, " : "", count);
}

bool GrantedRewards::IsExchangeReward(std::string_view currencyKey)
{
    static constexpr std::string_view kKeys[] = {"RookieExchange",       "ProExchange",
                                                 "AllstarExchange",      "RookieEquipmentExchange",
                                                 "ProEquipmentExchange", "AllstarEquipmentExchange"};
    return IndexOf(kKeys, currencyKey) >= 0;
}

void GrantedRewards::AddCard(const std::string& cardId, bool isNew, int count)
{
    AddItem(cardsMap, cards, {isNew, count, cardId});
    totalCardCount += count;
}

void GrantedRewards::AddEquipment(const std::string& equipmentId, bool isNew, int count)
{
    AddItem(equipmentMap, equipment, {isNew, count, equipmentId});
    totalEquipmentCount += count;
}

void GrantedRewards::AddBat(std::string_view batId, int count)
{
    if (count < 1)
        return;
    if (!bats.Contains(batId))
        ++totalBats;
    bats.FindOrAdd(batId) += count;
}

void GrantedRewards::AddChoiceCard(std::string_view pendingId, std::string choice1, std::string choice2, int amount)
{
    cardChoiceReward.Set(pendingId, {std::move(choice1), std::move(choice2), amount});
}

void GrantedRewards::AddChoiceBat(std::string_view pendingId, std::string choice1, std::string choice2, int amount)
{
    batChoiceReward.Set(pendingId, {std::move(choice1), std::move(choice2), amount});
}

int64_t GrantedRewards::AddDuplicatedConversionReward(std::string_view cardId, const CurrencyDict& reward, int count)
{
    const int64_t* each = reward.Find(MaxDupeCardReward::rewardCurrencyKey);
    if (!each)
        return 0;
    const int64_t all = *each * count;
    duplicateCardConversionReward.Set(cardId, {CurrencyDict::Create(MaxDupeCardReward::rewardCurrencyKey, all), count});
    totalCardCount += count;
    return all;
}

bool GrantedRewards::HasCurrency() const
{
    int64_t sum = 0;
    for (const auto& [key, amount] : currency)
        sum += amount;
    return sum > 0;
}

bool GrantedRewards::IsOnlyCurrency() const
{
    const bool hasItems = !cards.empty() || !equipment.empty() || !bats.empty();
    const bool hasCosmetics = !emotes.empty() || !portraits.empty() || !homeRuns.empty() || !ballTrails.empty();
    return HasCurrency() && !hasItems && !hasCosmetics && salaryCapIncrease < 1 && clubMedals < 1;
}

bool GrantedRewards::Empty() const
{
    return !HasCurrency() && totalCardCount == 0 && totalEquipmentCount == 0 && totalBats == 0 && totalEmotes == 0 &&
           totalPortraits == 0 && totalHomeRuns == 0 && totalBallTrails == 0;
}

int64_t GrantedRewards::GetCurrencyRewardFromDuplicates() const
{
    int64_t sum = 0;
    for (const auto* conversions : {&duplicateCardConversionReward, &duplicateEquipmentConversionReward})
        for (const auto& [id, conversion] : *conversions)
            sum += conversion.GetRegularCurrencyAmount();
    return sum;
}

GrantedRewards GrantedRewards::operator+(const GrantedRewards& other) const
{
    GrantedRewards sum;
    AddToSum(sum, *this);
    AddToSum(sum, other);
    sum.rewardId = rewardId + "+" + other.rewardId;
    return sum;
}

void GrantedRewards::MarkFields(Marks<GrantedRewards>& marks)
{
    marks[&GrantedRewards::canShowAdBonus].Default(true);
}

} // namespace GameServer
