/*
 * Keeps copies of stat tables in one list, sorted by name without regard to case. AddStat and
 * MergeUpgrades both ask Find before they call Insert, which keeps each name unique.
 */
#include "client/match/engine/cards/CardUpgrades.h"

#include "engine/base/Lists.h"
#include "engine/base/Strings.h"

void CardUpgrades::AddStat(NumericUpgrade& table, const std::string& name)
{
    if (!table.HasData())
        return;
    if (Find(name))
        throw vtArgumentException(name);
    // Written to the caller's table first, so the original and the copy both carry the name.
    table.name = name;
    table.valueFormat = NumericUpgrade::ValueFormat::Int;
    Insert(table);
}

void CardUpgrades::MergeUpgrades(const CardUpgrades& other)
{
    for (const std::string& name : other.GetNames())
        if (!Find(name))
            Insert({.upgradeValues = {}, .name = name});
}

const NumericUpgrade& CardUpgrades::operator[](int position) const
{
    return At(m_upgrades, position);
}

std::vector<std::string> CardUpgrades::GetNames() const
{
    std::vector<std::string> names;
    for (const NumericUpgrade& upgrade : m_upgrades)
        names.push_back(upgrade.name);
    return names;
}

std::string CardUpgrades::GetUpgradeValue(const std::string& id, int level) const
{
    return Named(id).GetUpgradeValueAsString(level);
}

const NumericUpgrade* CardUpgrades::Find(const std::string& name) const
{
    // The match is exact, unlike the sorting. The pointer holds only until the next Insert, which
    // moves the elements.
    const auto found = std::ranges::find(m_upgrades, name, &NumericUpgrade::name);
    return found == m_upgrades.end() ? nullptr : &*found;
}

const NumericUpgrade& CardUpgrades::Named(const std::string& name) const
{
    if (const NumericUpgrade* upgrade = Find(name))
        return *upgrade;
    throw vtKeyNotFoundException(name);
}

void CardUpgrades::Insert(const NumericUpgrade& upgrade)
{
    m_upgrades.push_back(upgrade);
    SortBy(m_upgrades, [](const NumericUpgrade& each) { return ToLower(each.name); });
}
