#include "kit/shared/Rewards.h"

namespace kit {
namespace {

template<class T>
struct Member {
    Text key;
    T Rewards::* field;
};

constexpr Member<Bag> kBags[] = {
    {"currency", &Rewards::currency},   {"cards", &Rewards::cards},       {"equipment", &Rewards::equipment},
    {"bats", &Rewards::bats},           {"boosts", &Rewards::boosts},     {"emotes", &Rewards::emotes},
    {"portraits", &Rewards::portraits}, {"homeRuns", &Rewards::homeRuns}, {"ballTrails", &Rewards::ballTrails},
    {"crates", &Rewards::crates},
};
constexpr Member<std::vector<Choice>> kChoices[] = {{"choiceCards", &Rewards::choiceCards},
                                                    {"choiceBats", &Rewards::choiceBats}};
constexpr Member<int64_t> kNumbers[] = {{"salaryCapIncrease", &Rewards::salaryCapIncrease},
                                        {"clubMedals", &Rewards::clubMedals}};
constexpr Member<std::string> kTexts[] = {
    {"rewardId", &Rewards::rewardId}, {"crateVisualKeyOverride", &Rewards::crateVisualKey}, {"error", &Rewards::error}};

Bag OneOfEach(const Node& ids)
{
    Bag bag;
    for (const std::string& id : ids.Texts())
        bag.Add(id, 1);
    return bag;
}

} // namespace

Choice::operator json::value() const
{
    return {{"choice1", first}, {"choice2", second}, {"amount", amount}};
}

Rewards Rewards::FromBundle(const Node& bundle)
{
    Rewards rewards{
        .currency = Bag(bundle["Currency"]),
        .bats = Bag(bundle["BatRewards"]),
        .boosts = Bag(bundle["Boosts"]),
        .emotes = OneOfEach(bundle["EmoteRewards"]),
        .portraits = OneOfEach(bundle["PortraitRewards"]),
        .homeRuns = OneOfEach(bundle["HomeRunRewards"]),
        .salaryCapIncrease = bundle["SalaryCapIncrease"].Int(0),
    };
    if (const std::string crate = bundle["CrateKey"].Text(""); !crate.empty())
        rewards.crates.Add(crate, 1);
    return rewards;
}

Rewards Rewards::FromJson(const Node& stored)
{
    Rewards rewards{.canShowAdBonus = stored["canShowAdBonus"].Bool(false)};
    for (const auto& [key, field] : kBags)
        rewards.*field = Bag(stored[key]);
    for (const auto& [key, field] : kChoices)
        for (const Node& choice : stored[key].Children())
            (rewards.*field).push_back({choice["choice1"].Text(), choice["choice2"].Text(), choice["amount"].Int()});
    for (const auto& [key, field] : kNumbers)
        rewards.*field = stored[key].Int(0);
    for (const auto& [key, field] : kTexts)
        rewards.*field = stored[key].Text("");
    return rewards;
}

Rewards::operator json::value() const
{
    json::object stored{{"canShowAdBonus", canShowAdBonus}};
    const auto store = [&](const auto& members) {
        for (const auto& [key, field] : members)
            stored[key] = ToJson(this->*field);
    };
    store(kBags);
    store(kChoices);
    store(kNumbers);
    store(kTexts);
    return stored;
}

bool Rewards::IsEmpty() const
{
    return ToJson(*this) == ToJson(Rewards());
}

Rewards& Rewards::operator+=(const Rewards& other)
{
    for (const auto& [key, field] : kBags)
        this->*field += other.*field;
    for (const auto& [key, field] : kChoices)
        (this->*field).insert((this->*field).end(), (other.*field).begin(), (other.*field).end());
    for (const auto& [key, field] : kNumbers)
        this->*field += other.*field;
    for (const auto& [key, field] : kTexts)
        if (!(other.*field).empty())
            this->*field = other.*field;
    canShowAdBonus |= other.canShowAdBonus;
    return *this;
}

json::value CompleteBundle(const Node& bundle)
{
    return {{"CrateKey", bundle["CrateKey"].Text("")},
            {"BatRewards", Bag(bundle["BatRewards"])},
            {"Currency", Bag(bundle["Currency"])},
            {"EmoteRewards", ToJson(bundle["EmoteRewards"].Texts())},
            {"PortraitRewards", ToJson(bundle["PortraitRewards"].Texts())},
            {"HomeRunRewards", ToJson(bundle["HomeRunRewards"].Texts())},
            {"SalaryCapIncrease", bundle["SalaryCapIncrease"].Int(0)},
            {"Boosts", Bag(bundle["Boosts"])}};
}

json::object CurrencyRecord(const Bag& currency)
{
    constexpr Text kUnused =
        "cardsMap equipmentMap duplicateCardConversionReward duplicateEquipmentConversionReward cardExchangeReward "
        "equipmentExchangeReward batChoiceReward cardChoiceReward boosts cards equipment bats emotes portraits "
        "homeRuns ballTrails totalExchangeRewards";
    json::object rewards{{"currency", currency}};
    for (const std::string& member : Split(kUnused))
        rewards[member] = nullptr;
    return rewards;
}

} // namespace kit
